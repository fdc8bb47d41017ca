/*
 * Walks through the views that hold a web page: the terms, an assessment, the live match and the
 * dictionary. The stations wait until the expected address is shown, then play the page's part
 * themselves by sending its messages through call, or use the program's own buttons and back key.
 * A view has ended once the last entry of road.browser.views is null.
 */
#include "app/actions/SharedActions.h"
#include "platform/web/SilentBrowser.h"
#include "road/Road.h"
#include "webview/BridgeMessage.h"

// Plays the newest page's part.
static void call(Road& road, const QString& method, const QVariantList& arguments = {})
{
    const webview::BridgeMessage message{method, arguments};
    road.browser.views.last()->navigate(QUrl("vevev:[SWVData]" + QString::fromLatin1(message.encoded())));
}

static void waitForPage(Road& road, const QString& part)
{
    // The entry of a closed page stays in the list as null, so a list that is not empty may still
    // have no open page. Both checks must come before the address is read.
    road.waitUntil("the page " + part, [&] {
        const auto& pages = road.browser.views;
        return !pages.isEmpty() && pages.last() && pages.last()->isVisible &&
               pages.last()->address().toString().contains(part);
    });
}

STATION(105, terms)
{
    road.press("terms and conditions");
    waitForPage(road, "/files/terms.html");
    road.settle();
    road.picture("105-terms");
    road.press("Close");
    road.waitUntil("the end of the terms", [&] { return !road.browser.views.last(); });
    road.settle();
}

// The tasks come next.
STATION(205, checkUp)
{
    road.press("Check-up 1, open until 18 Dec 2035");
    waitForPage(road, "/701/app");
    // Assessment 701 has to be finished at the school before the page exits, since the exit is
    // what leads on to the tasks.
    road.school.visit([](service::School& school) {
        school.finishAssessment(app::RemoteSingleton::instance().userToken(), 701);
    });
    call(road, "exit");
    road.waitFor("Your teacher has set you some tasks");
    road.settle();
    road.picture("205-tasks");
}

STATION(500, liveMatch)
{
    road.press("Live match");
    waitForPage(road, "/match?userToken=");
    road.settle();
    road.picture("500-live-match");
    // The points must go first: after exit the last view becomes null, and call has nothing left
    // to navigate.
    call(road, "appendWeeklyPoints", {50});
    call(road, "exit");
    road.waitUntil("the end of the match", [&] { return !road.browser.views.last(); });
    road.waitFor("Live match");
    road.settle();
    road.picture("501-after-the-match");
}

STATION(510, assessment)
{
    const auto open = [&] {
        // Only the id is filled in, and the same 701 must turn up in the address as /701/app.
        const auto assessment = std::make_shared<app::wire::EmberwingScheduledChallengeInfo>();
        assessment->ScheduledChallengeId = 701;
        road.application().controller().commander()->run(app::SharedActions::OPEN_ASSESSMENT, assessment,
                                                         QString());
        waitForPage(road, "/701/app");
    };
    const auto hasClosed = [&] { return !road.browser.views.last(); };
    open();
    call(road, "exit");
    road.waitUntil("the end of the assessment", hasClosed);
    open();
    // The second opening ends by the device's key, without a message from the page, and must leave
    // the same null entry.
    emit road.device.backPressed();
    road.waitUntil("the end of the assessment by the back key", hasClosed);
    road.settle();
    road.picture("510-after-the-assessment");
}

STATION(520, dictionary)
{
    road.press("Dictionary");
    waitForPage(road, "/dictionary/html5/level1/circle.html");
    road.waitFor("4 mathematics terms");
    road.settle();
    if (road.browser.views.last()->rectangle.topLeft() != QPoint(783, 270))
        throw std::runtime_error("The page of the term is not in its place.");
    road.picture("520-dictionary");
    road.press("Level 2");
    road.press("metre");
    waitForPage(road, "metre");
    // Level 2 is the one opened, so the arrival of a level4 sound shows that terms are fetched
    // beyond those looked at.
    road.waitUntil("all terms on the device", [&] {
        return road.network.arrived.contains("/dictionary/sound/terms/GBR/level4/pythagoras'rule.mp3");
    });
    road.settle();
    road.picture("521-dictionary-term");
    road.press("Activities");
    road.waitUntil("the end of the dictionary", [&] { return !road.browser.views.last(); });
}
