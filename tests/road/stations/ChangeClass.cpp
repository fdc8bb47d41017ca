/*
 * Switches to the class Homework, where a check-up waits, and then back to Maths club; the second
 * station starts from the class the first one left.
 */
#include "road/Road.h"

STATION(200, changeClass)
{
    road.press("3 Blue");
    road.waitFor("Maths club");
    road.settle();
    road.picture("200-classes");
    road.press("Homework");
    road.waitFor("You have a check-up to do");
    road.settle();
    road.picture("201-check-up");
}

STATION(210, changeClassAgain)
{
    road.press("Homework");
    road.press("Maths club");
    road.waitUntil("the other class", [&] { return !road.isInSight("Homework"); });
    road.settle();
    road.picture("210-other-class");
}
