/*
 * Plays the parts of the web page and of the surrounding application for the three hosts of pages:
 * the match, the assessment and the browser. Fixture writes the commands run on its bus into
 * heard, while SilentBrowser hands out views whose loading, failing and moving a test can bring
 * about. A page speaks to the application through call(), and called() gives what the application
 * said to the page. Both records are emptied as a test goes on, so a check covers what happened
 * since the last emptying.
 */
#include "app/actions/HeaderActions.h"
#include "app/actions/MessageActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/WebActions.h"
#include "app/actions/WebBrowserActions.h"
#include "app/models/ConfigurationKeyEnum.h"
#include "platform/device/Settings.h"
#include "platform/display/Group.h"
#include "platform/web/SilentBrowser.h"
#include "web/pages/HtmlAssessmentView.h"
#include "web/pages/QuorraNavController.h"
#include "web/pages/QuorraParentActionEnum.h"
#include "web/pages/WebBrowser.h"
#include "webview/BridgeMessage.h"

#include <QTemporaryDir>
#include <QTest>

using namespace app;
using namespace webpages;
namespace Browser = app::WebBrowserActions;

// A bus, a signed-in student's configuration and a browser whose pages the test plays.
struct Fixture
{
    Fixture()
    {
        // The configuration must be on the bus before UPDATE_CONFIG runs, or it would not receive
        // the addresses.
        config.setCommander(&bus);
        const auto values = std::make_shared<ConfigurationVO>();
        values->setField(ConfigurationKeyEnum::HTML_QUORRA_URL, "https://match.test/app?v=2");
        values->setField(ConfigurationKeyEnum::LIVEFEEDSERVICEPATHURL, "https://feed.test/");
        bus.run(SharedActions::UPDATE_CONFIG, values);
        // Holds "+", "/" and "=", which have to be escaped in an address but must reach a page's
        // script unchanged.
        config.setUserToken("a+/b=");
        view.setSize(1280, 752);
        // Connected last, so the setup is not in the record. A command becomes its name and
        // arguments joined by spaces, such as "SHOW_BUSY_CURSOR true Preparing content".
        QObject::connect(&bus, &Commander::ran, &view,
                         [this](const QString& name, const QVariantList& given) {
                             QStringList parts{name};
                             for (const QVariant& argument : given)
                                 parts << argument.toString();
                             heard << parts.join(' ');
                         });
    }

    web::SilentView& page() { return *browser.views.last(); }

    // A page calls the application by going to a special address that carries the encoded message.
    // The host has to take it as a call and not as a move to another page.
    void call(const QString& method, const QVariantList& arguments = {})
    {
        const webview::BridgeMessage message{method, arguments};
        page().navigate(QUrl("vevev:[SWVData]" + QString::fromLatin1(message.encoded())));
    }
    // What the application called in the page since the last time.
    QStringList called()
    {
        // Takes the scripts away as it reads them, so a call is reported once. The encoded message
        // stands between the first two single quotes of a script.
        QStringList calls;
        for (const QString& script : std::exchange(page().scripts, {})) {
            const auto message = webview::BridgeMessage::decoded(script.section('\'', 1, 1).toLatin1());
            calls << (QStringList{message->method} + QVariant(message->arguments).toStringList()).join(' ');
        }
        return calls;
    }

    QTemporaryDir folder;
    device::Settings settings;
    Commander bus;
    // Built from the settings and the folder's path, so both are declared above it.
    MainConfigModel config{settings, folder.path() + '/'};
    web::SilentBrowser browser;
    display::Group view;
    QStringList heard;
};

class PagesTest : public QObject
{
    Q_OBJECT

private slots:
    // STAGE is added to the address as a parameter, while LIVE and the application's own
    // environment add nothing.
    void matchAddress_data()
    {
        QTest::addColumn<QString>("environment");
        QTest::addColumn<QString>("parameter");
        QTest::newRow("own") << "Veltrano"
                             << "";
        QTest::newRow("live") << "LIVE"
                              << "";
        QTest::newRow("stage") << "STAGE"
                               << "&env=STAGE";
    }
    void matchAddress()
    {
        QFETCH(QString, environment);
        QFETCH(QString, parameter);
        Fixture it;
        it.config.setRootPath(environment);
        QuorraNavController controller(it.config, it.browser, it.view);
        controller.setCommander(&it.bus);
        it.bus.run(WebActions::SHOW_QUORRA, 201, 1279.6, 752.0);
        QCOMPARE(it.page().requestedAddress().toString(QUrl::FullyEncoded),
                 "https://match.test/app?v=2?userToken=a%2B%2Fb%3D" + parameter +
                     "&classId=201&isMobile=true");
        // The width of 1279.6 is cut down to 1279 and not rounded up.
        QCOMPARE(it.page().rectangle, QRectF(0, 0, 1279, 752));
        QVERIFY(it.page().isPrivate && it.page().isConfidential);
        QCOMPARE(it.page().student, 1);
    }

    // The page stays hidden behind the busy cursor until it has loaded. Then it is shown, the
    // cursor goes, and the page is told the class and the token, in that order.
    void matchFromStartToEnd()
    {
        Fixture it;
        QuorraNavController controller(it.config, it.browser, it.view);
        controller.setCommander(&it.bus);
        it.bus.run(WebActions::SHOW_QUORRA, 201, 1280.0, 752.0);
        QVERIFY(!it.page().isVisible);
        QVERIFY(it.heard.contains("SHOW_BUSY_CURSOR true Preparing content"));
        QTRY_VERIFY(it.page().isVisible);
        QCOMPARE(it.heard.last(), "SHOW_BUSY_CURSOR false");
        QCOMPARE(it.called(), (QStringList{"classId 201", "userToken a+/b="}));

        const QVariantMap configuration = controller.childConfiguration();
        QCOMPARE(configuration["classId"], 201);
        QVERIFY(configuration.contains(ConfigurationKeyEnum::HTML_QUORRA_URL));
        // The endpoint is the configured feed address with "Gateway.aspx" appended.
        QCOMPARE(controller.childEndpoints()[3].toMap()["value"], "https://feed.test/Gateway.aspx");

        it.bus.run(WebActions::ACTIVATE_QUORRA, false);
        // While the match is shown, the back command is handed to the page, which decides what to
        // do. The match stays open.
        it.bus.run(SharedActions::QUORRA_BACK_HANDLER);
        QCOMPARE(it.called(), (QStringList{"deactivated", "back"}));
        // Points arrive as text. What is not a number, or is missing, counts as 0, and the command
        // still runs.
        for (const auto& [given, points] :
             {std::pair{QVariant("7"), "7"}, {QVariant("abc"), "0"}, {QVariant(), "0"}}) {
            it.call("appendWeeklyPoints", {given});
            QCOMPARE(it.heard.last(), QString("APPEND_WEEKLY_POINT ") + points);
        }

        // The same result when the points come over the bus, where they are the second argument.
        it.bus.run(QuorraParentActionEnum::APPENDUSERPOINTS, QVariant(), 9.0);
        QCOMPARE(it.heard.last(), "APPEND_WEEKLY_POINT 9");

        // The shell answers the switch by closing the match, while the page's own call is still running.
        it.bus.registerAction(SharedActions::SWITCH_VIEW, Host(this),
                              [&](const QVariantList&) { it.bus.run(WebActions::RESET_QUORRA); });
        it.heard.clear();
        it.call("exit");
        // The record also shows the nesting: a command is noted before its handlers act, so
        // RESET_QUORRA, run by the handler of SWITCH_VIEW, comes after it. The header returns once
        // the match is closed.
        QCOMPARE(it.heard, (QStringList{"backToStudent", "SWITCH_VIEW course", "RESET_QUORRA", "showHeader",
                                        "CLOSE_QUORRA_WITH_REFRESH"}));
        QVERIFY(!it.browser.views[0]);
        it.heard.clear();
        // With the match closed, a lost connection no longer concerns the controller. The one
        // entry is the command itself.
        it.bus.run(SharedActions::UPDATE_CONNECTION_INDICATOR, false);
        QCOMPARE(it.heard.size(), 1);
    }

    // A picture of it may come late or never. Pages may only then know what to do with the student.
    void matchIsShownOnceItIsRead()
    {
        Fixture it;
        QuorraNavController controller(it.config, it.browser, it.view);
        controller.setCommander(&it.bus);
        it.bus.run(WebActions::SHOW_QUORRA, 201, 1280.0, 752.0);
        {
            // Keeps the page's signals from the controller while it loads, so the page has its
            // address but the controller has not heard of it. They are let through again at the
            // end of the block.
            const QSignalBlocker silence(it.page());
            QTRY_VERIFY(!it.page().address().isEmpty());
        }
        QVERIFY(!it.page().isVisible);
        // The two messages do different things. This one shows the page and ends the busy cursor,
        // but tells it nothing; ___onDeviceReady is what brings it the class and the token.
        it.call("___onDomReady");
        QVERIFY(it.page().isVisible);
        QCOMPARE(it.heard.last(), "SHOW_BUSY_CURSOR false");
        QCOMPARE(it.called(), QStringList());
        it.call("___onDeviceReady");
        QCOMPARE(it.called(), (QStringList{"classId 201", "userToken a+/b="}));

        // Most pages are both loaded and ready, and are told once.
        emit it.page().loaded(1);
        it.call("___onDeviceReady");
        QCOMPARE(it.called(), QStringList());
    }

    // A page of another place learns nothing of the student, and cannot keep them.
    void matchThatLeadsElsewhere()
    {
        Fixture it;
        QuorraNavController controller(it.config, it.browser, it.view);
        controller.setCommander(&it.bus);
        it.bus.run(WebActions::SHOW_QUORRA, 201, 1280.0, 752.0);
        QTRY_VERIFY(it.page().isVisible);
        it.page().navigate(QUrl("https://else.test/"));
        // Throws away the class and token that the first page was rightly given, so the next check
        // sees only what follows the move.
        it.called();
        it.bus.run(SharedActions::UPDATE_USER_TOKEN, "new", true);
        QCOMPARE(it.called(), QStringList());
        // A foreign page is not asked about going back. The controller leaves the match itself.
        it.bus.run(SharedActions::QUORRA_BACK_HANDLER);
        QVERIFY(it.heard.contains("backToStudent false"));
    }

    // However the match ends before it is there, nothing covers the screen afterwards.
    void matchThatDoesNotCome_data()
    {
        QTest::addColumn<QString>("end");
        for (const char* end : {"failed", "connection", "back", "reset", "logout"})
            QTest::newRow(end) << end;
    }
    // Ends the match before its page has loaded, in five ways. As in the application, SWITCH_VIEW
    // is answered with RESET_QUORRA, so some of them reach the closing code from within their own
    // handling.
    void matchThatDoesNotCome()
    {
        QFETCH(QString, end);
        Fixture it;
        QuorraNavController controller(it.config, it.browser, it.view);
        controller.setCommander(&it.bus);
        it.bus.registerAction(SharedActions::SWITCH_VIEW, Host(this),
                              [&](const QVariantList&) { it.bus.run(WebActions::RESET_QUORRA); });
        it.bus.run(WebActions::SHOW_QUORRA, 201, 1280.0, 752.0);
        // Drops the commands of the start, so the counts below belong to the ending alone.
        it.heard.clear();
        if (end == "failed")
            emit it.page().failed(1);
        else if (end == "connection")
            it.bus.run(SharedActions::UPDATE_CONNECTION_INDICATOR, false);
        else if (end == "back")
            it.bus.run(SharedActions::QUORRA_BACK_HANDLER);
        else if (end == "reset")
            it.bus.run(WebActions::RESET_QUORRA);
        else
            controller.cleanUp();
        // Exactly one of each: closing again by way of SWITCH_VIEW must not repeat them.
        QCOMPARE(it.heard.count("SHOW_BUSY_CURSOR false"), 1);
        QCOMPARE(it.heard.count("showHeader"), 1);
        // A reset or a logout comes from outside the match, so the controller does not ask to go
        // back to the student.
        QCOMPARE(it.heard.contains("backToStudent false"), end != "reset" && end != "logout");
        QVERIFY(!it.browser.views[0]);
    }

    // An empty configuration replaces the one from Fixture. The command is then heard alone, with
    // no busy cursor that nobody would take away.
    void matchWithoutAnAddress()
    {
        Fixture it;
        it.bus.run(SharedActions::UPDATE_CONFIG, std::make_shared<ConfigurationVO>());
        QuorraNavController controller(it.config, it.browser, it.view);
        controller.setCommander(&it.bus);
        it.heard.clear();
        it.bus.run(WebActions::SHOW_QUORRA, 201, 1280.0, 752.0);
        QCOMPARE(it.heard.size(), 1);
    }

    void assessment_data()
    {
        QTest::addColumn<QString>("address");
        QTest::addColumn<QString>("end");
        QTest::addColumn<bool>("hasMessage");
        QTest::newRow("by the page") << "https://tests.test/A/"
                                     << "exit" << false;
        QTest::newRow("by the back key") << "https://tests.test/A/"
                                         << "back" << false;
        QTest::newRow("a page that fails") << "https://tests.test/A/"
                                           << "failed" << true;
        QTest::newRow("no address") << ""
                                    << "" << true;
    }
    // However it ends, the view hides its page and asks once for the class to be refreshed. The
    // message about a failed page comes for a failure or a missing address, but not when the
    // student leaves.
    void assessment()
    {
        QFETCH(QString, address);
        QFETCH(QString, end);
        Fixture it;
        HtmlAssessmentView view(it.browser.makePrivateView(), it.view);
        view.setCommander(&it.bus);
        wire::EmberwingScheduledChallengeInfo challenge;
        challenge.ScheduledChallengeId = 42;
        it.heard.clear();
        view.loadAssessment(challenge, "T", address);
        if (!address.isEmpty()) {
            // Made from the base address, the "T" given to loadAssessment, the challenge's id 42
            // and "app".
            QCOMPARE(it.page().requestedAddress(), QUrl("https://tests.test/A/T/42/app"));
            QVERIFY(it.page().isConfidential);
            QTRY_VERIFY(!it.page().address().isEmpty());
            // Loading alone runs no command.
            QVERIFY(it.heard.isEmpty());
        }
        if (end == "exit")
            it.call("exit", {1, 2});
        else if (end == "back")
            QVERIFY(view.back());
        else if (end == "failed")
            emit it.page().failed(1);
        // back() tells whether there was something to leave. It is true for an open assessment, as
        // in the row for the back key, and false once it has ended.
        QVERIFY(!view.back());
        QVERIFY(!it.page().isVisible);
        QCOMPARE(it.heard.count("REFRESH_CLASS_CLICK"), 1);
        QTEST(it.heard.contains("SHOW_PAGE_FAILED_MSG"), "hasMessage");
    }

    // Follows one page through redirects, attempts to leave, a change of place and hiding. The
    // address it finally arrives at is the one held, and not the one first asked for.
    void browserHoldsItsPage()
    {
        Fixture it;
        WebBrowser browser(it.browser);
        browser.setCommander(&it.bus);
        it.bus.run(Browser::INITIALIZE, QRectF(10, 20, 960, 520));
        // Neither an empty address nor a call with an extra argument makes a view.
        it.bus.run(Browser::SHOW_BROWSER, "");
        it.bus.run(Browser::SHOW_BROWSER, "https://terms.test/old", "more");
        QVERIFY(it.browser.views.isEmpty());
        it.bus.run(Browser::SHOW_BROWSER, "https://terms.test/old");
        QVERIFY(!it.page().isVisible);
        QCOMPARE(it.page().rectangle, QRectF(10, 20, 960, 520));
        // Its host sends it on before it is there: that page is the one to hold.
        it.page().stop();
        it.page().navigate(QUrl("https://terms.test/new"));
        QVERIFY(it.page().isVisible);
        // Once the page is there, moving to another site is refused and the address stays.
        it.page().navigate(QUrl("https://else.test/"));
        QCOMPARE(it.page().address(), QUrl("https://terms.test/new"));

        // A script has changed the place.
        emit it.page().addressChanged(QUrl("https://terms.test/new#part-2"));
        QVERIFY(it.page().isVisible);
        // A script that gets away to another site is brought back by loading the held page anew,
        // with the busy cursor meanwhile. This happens three times.
        for (int restore = 0; restore < 3; ++restore) {
            it.heard.clear();
            emit it.page().addressChanged(QUrl("https://else.test/"));
            QCOMPARE(it.heard.value(0), "WEBVIEW_SHOW_BUSY_CURSOR true");
            QTRY_VERIFY(it.page().isVisible);
        }
        it.heard.clear();
        // The fourth time nothing is done, which keeps a page that always leaves from being loaded
        // without end.
        emit it.page().addressChanged(QUrl("https://else.test/"));
        QVERIFY(it.heard.isEmpty());

        // Another place, for which the page is loaded anew.
        it.bus.run(Browser::INITIALIZE, QRectF(20, 20, 960, 520));
        QVERIFY(!it.page().isVisible);
        QTRY_VERIFY(it.page().isVisible);
        QCOMPARE(it.page().address(), QUrl("https://terms.test/new"));

        // Hiding drops the view but not the rectangle: the next page opens at the place given
        // last, 20 and 20.
        it.bus.run(Browser::HIDE_BROWSER);
        QVERIFY(!it.browser.views[0]);
        it.bus.run(Browser::SHOW_BROWSER, "https://terms.test/old");
        QCOMPARE(it.page().rectangle, QRectF(20, 20, 960, 520));
    }
};

QTEST_MAIN(PagesTest)
#include "PagesTest.moc"
