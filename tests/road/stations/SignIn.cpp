/*
 * Waits for the sign-in page, then signs Mia in, picturing both once settled.
 */
#include "road/Road.h"

STATION(100, start)
{
    road.waitFor("Sign in");
    road.settle();
    road.picture("100-start");
}

STATION(110, signIn)
{
    road.signIn("mia", "apple7");
    road.waitFor("Mia Novak");
    road.settle();
    road.picture("110-signed-in");
}
