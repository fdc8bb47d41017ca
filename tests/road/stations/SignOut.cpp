#include "road/Road.h"

STATION(900, signOut)
{
    road.press("Sign out");
    road.waitFor("Sign in");
    road.settle();
    road.picture("900-signed-out");
}

STATION(910, nextStudent)
{
    road.type("User name", "tom");
    road.type("Password", "river4");
    road.press("Sign in");
    road.waitFor("Tom Okafor");
    road.settle();
    road.picture("910-next-student");
}
