/*
 * Signs the current student out by way of the question, then signs Tom in; pictures are taken only
 * after the display has settled.
 */
#include "road/Road.h"

static void signOut(Road& road, const QString& picture)
{
    road.pressStyled("Button_Logout");
    road.waitFor("Do you want to sign out?");
    road.settle();
    road.picture(picture);
    road.press("Sign out");
    road.waitFor("Sign in");
}

STATION(900, signOut)
{
    signOut(road, "900-sign-out");
    road.settle();
    road.picture("901-signed-out");
}

STATION(910, nextStudent)
{
    road.signIn("tom", "river4");
    road.waitFor("Tom Okafor");
    road.settle();
    road.picture("910-next-student");
}
