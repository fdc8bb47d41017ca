#include "road/Road.h"

STATION(200, changeClass)
{
    road.press("3 Blue");
    road.waitFor("Maths club");
    road.settle();
    road.picture("200-classes");
    road.press("Maths club");
    road.waitUntil("the other class", [&] { return !road.isInSight("3 Blue"); });
    road.settle();
    road.picture("201-other-class");
}
