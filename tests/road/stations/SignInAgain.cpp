#include "app/actions/StudentAreaActions.h"
#include "road/SchoolPage.h"

static void signOut(Road& road)
{
    road.pressStyled("Button_Logout");
    road.press("Sign out");
    road.waitFor("No internet");
    road.settle();
}

// The session ends while the student is at work, and goes on with the password.
STATION(120, expiredSession)
{
    const auto refresh = [&] {
        road.application().controller().core().commander.run(app::StudentAreaActions::REFRESH_CLASS_DATA, 201,
                                                             7);
    };
    road.school.visit([](service::School& school) { school.endSession("mia", service::Session::Expired); });
    refresh();
    road.waitFor("Log in");
    road.type("", "wrong");
    road.press("Log in");
    road.waitFor("Please try again");
    road.settle();
    road.picture("120-expired-session");
    road.type("", "apple7");
    road.press("Log in");
    const auto isSignedIn = [&] {
        bool isValid = false;
        road.school.visit([&](service::School& school) {
            isValid = school.session(app::RemoteSingleton::instance().userToken()) == service::Session::Valid;
        });
        return isValid;
    };
    road.waitUntil("a new session", isSignedIn);
    road.settle();
    const auto calls = road.school.calls().count("RefreshData");
    refresh();
    road.waitUntil("the refreshed class", [&] { return road.school.calls().count("RefreshData") > calls; });
    road.settle();
}

// However a sign-in fails, the next one can follow.
STATION(905, failedSignIns)
{
    road.type("User name", "tom");
    road.type("Password", "wrong");
    road.press("Sign in");
    road.waitFor("Close");
    road.settle();
    road.picture("905-wrong-password");
    road.press("Close");
    road.settle();
    road.school.setListening(false);
    road.type("User name", "tom");
    road.type("Password", "river4");
    road.press("Sign in");
    road.waitFor("Close");
    road.settle();
    road.picture("906-no-school");
    road.press("Close");
    road.settle();
    road.type("Password", "river4");
    road.press("No internet"); // Tom has never been here
    road.waitFor("Close");
    road.settle();
    road.picture("907-unknown");
    road.press("Close");
    road.school.setListening(true);
}

// The device remembers both students, and shows each their own classes without the school.
STATION(920, signInOffline)
{
    road.press("Close"); // the news that came with the sign-in
    signOut(road);
    road.school.setListening(false);
    road.pressStyled("userListButton");
    road.settle();
    road.picture("920-names");
    road.press("MIA");
    road.settle();
    road.type("Password", "apple7");
    road.press("No internet");
    road.waitFor("Mia Novak");
    road.settle();
    road.picture("921-offline"); // without Tom's news
    signOut(road);
    road.type("User name", "tom");
    road.type("Password", "river4");
    road.press("No internet");
    road.waitFor("Tom Okafor");
    road.press("Close");
    signOut(road);
    road.school.setListening(true);
}

STATION(930, singleSignOn)
{
    road.restart(); // the school offers its own way in when the program starts
    enterBySchool(road, "mia", "apple7");
    road.waitFor("Mia Novak");
    road.settle();
    road.picture("931-signed-in");
    signOut(road);
}
