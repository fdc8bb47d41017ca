#include "road/Road.h"

// From the topics into one of them, to its harder page, and back.
STATION(300, course)
{
    road.waitFor("Sorting");
    road.settle();
    road.picture("300-topics");
    road.press("Sorting");
    road.settle();
    road.picture("301-topic");
}

STATION(310, update)
{
    road.press("Update");
    road.settle();
    road.picture("310-update");
}
