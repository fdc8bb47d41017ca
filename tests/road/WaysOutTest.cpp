/*
 * Makes calls to the school fail at sign-in, on the way back online and when an activity opens or
 * ends, and checks that the app still offers a way on. Tests typically start their own Road, bring
 * the app to a settled state with the shared helpers, and only then announce the trouble, so that
 * earlier calls do not use it up. They press buttons by their text or run commands directly on the
 * app's commander, and judge the outcome by the screen, the offline flag or what the school has
 * recorded.
 */
#include "app/actions/MessageActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "platform/controls/Button.h"
#include "platform/controls/TextInput.h"
#include "road/Playing.h"
#include "road/SchoolPage.h"
#include "shell/components/ConnectionStatusButton.h"
#include "storage/OfflineActions.h"

#include <QtTest>

using controls::Button;
using controls::TextInput;
using service::Trouble;

// Whatever goes wrong at a sign-in, a student is never stuck: by pressing what the screen offers they come
// back to a login screen that works.
class WaysOutTest : public QObject
{
    Q_OBJECT

private:
    // The first text input found stands for the user name here. It has to be enabled and within
    // reach, since a login form that lies under a message or takes no input is no way out.
    static bool isLoginUsable(Road& road)
    {
        TextInput* name = road.findObject<TextInput>();
        return road.application().view().isLogin() && name && name->isEnabled() && road.isTouchable(*name);
    }

    // In a message the button that leaves, else the last one; without a message the way out of the header.
    static Button* wayOut(Road& road)
    {
        QList<Button*> found;
        // The search serves only to visit the buttons: the lambda turns each one down, so the
        // result is null and is dropped.
        static_cast<void>(road.findObject<Button>([&](Button& button) {
            // Prepending reverses the order of the visit, so last() below gives the button that
            // was met first.
            if (road.isTouchable(button) && road.application().view().popUpContainer().contains(button))
                found.prepend(&button);
            return false;
        }));
        // Matches anywhere in the label and in either case, so a longer label such as "Sign in
        // again" counts too.
        static const QRegularExpression leaves("Exit|Sign out|Sign in",
                                               QRegularExpression::CaseInsensitiveOption);
        for (Button* button : found) {
            if (leaves.match(button->label()).hasMatch())
                return button;
        }
        if (!found.isEmpty())
            return found.last();
        // Reached when no message has a button to touch. The header button can bring up this
        // question, so it is looked for before that button is pressed again.
        if (road.isInSight("Do you want to sign out?"))
            return road.findObject<Button>([](Button& button) { return button.label() == "Sign out"; });
        return road.findObject<Button>([](Button& button) { return button.styleName() == "Button_Logout"; });
    }

    // Commands run here skip the buttons that would normally start them, and the same object
    // reports what has run.
    static app::Commander& bus(Road& road) { return road.application().controller().core().commander; }

    // On the way back online the call goes wrong, so many times.
    static void goOfflineAndOnline(Road& road, const QString& call, Trouble trouble, int times)
    {
        bus(road).run(app::SharedActions::SWITCH_TO_OFFLINE, true);
        road.settle();
        // Announced only once the app is offline and quiet, so it is the way back that meets it.
        road.school.expectTrouble(call, trouble, times);
        bus(road).run(app::MessageActions::SHOW_TO_ONLINE_MSG);
        road.press("Go online");
    }

    // Ends with the app settled, so a trouble set next meets the test's own step and not the rest
    // of the sign-in.
    static void signIn(Road& road)
    {
        road.waitUntil("the login screen", [&] { return isLoginUsable(road); });
        road.settle();
        road.signIn("mia", "apple7");
        road.waitFor("Adding");
        road.settle();
    }

    static void loginAgain(Road& road)
    {
        road.waitFor("Log in");
        road.type("", "apple7");
        road.press("Log in");
        // The screen is no proof that the login took effect, so the school is asked whether the
        // token that the app now holds is valid.
        road.waitUntil("a new session", [&] {
            bool isValid = false;
            road.school.visit([&](service::School& school) {
                isValid =
                    school.session(app::RemoteSingleton::instance().userToken()) == service::Session::Valid;
            });
            return isValid;
        });
        road.settle();
    }

private slots:
    void signIn_data()
    {
        QTest::addColumn<QString>("call");
        QTest::addColumn<int>("trouble");
        const auto add = [](const QString& call, Trouble trouble, const char* name) {
            QTest::addRow("%s: %s", qPrintable(call), name) << call << int(trouble);
        };
        add("GetConfigurations", Trouble::HttpError, "failure");
        add("MobileFastLogin", Trouble::ErrorAnswer, "refusal");
        add("MobileFastLogin", Trouble::CutOff, "half an answer");
        add("MobileFastLogin", Trouble::Fault, "fault");
        add("GetMobileInitialisationData", Trouble::ErrorAnswer, "refusal");
        add("GetMobileInitialisationData", Trouble::Fault, "fault");
        add("GetMobileInitialisationData", Trouble::CutOff, "half an answer");
        add("GetMobileInitialisationData", Trouble::SessionTaken, "session taken");
    }
    void signIn()
    {
        QFETCH(QString, call);
        QFETCH(int, trouble);
        Road road;
        road.waitUntil("the login screen", [&] { return isLoginUsable(road); });
        road.settle();
        // So many that repeated calls fail as well: the way out must not depend on the call
        // succeeding at last.
        road.school.expectTrouble(call, Trouble(trouble), 100);
        road.signIn("mia", "apple7");
        // Without this wait the form could still be usable from before, and the loop would end at
        // once without having met the trouble.
        road.waitUntil("the trouble", [&] { return !isLoginUsable(road); });
        for (int step = 0; step < 6 && !isLoginUsable(road); ++step) {
            road.settle();
            // Settling may already have led back to the login screen, and then there is nothing
            // left to press.
            if (Button* button = wayOut(road); button && !isLoginUsable(road))
                road.press(*button);
        }
        QVERIFY(isLoginUsable(road));
    }

    // Results that the school cannot take now keep nobody out, and are sent at the next sign-in.
    void synchronisationFails()
    {
        Road road;
        signIn(road);
        bus(road).run(app::SharedActions::SWITCH_TO_OFFLINE, true);
        open(road);
        answer(road, true);
        road.press("‹ Back");
        road.waitFor("Adding");
        road.school.expectTrouble("SynchronizeOfflineMobileActivities", Trouble::Fault, 1);
        for (int signIns = 1; signIns <= 2; ++signIns) {
            bus(road).run(app::SharedActions::LOG_OFF);
            signIn(road);
            // One call for each sign-in: the failed one is not repeated at once, and the second
            // sign-in does try again.
            QCOMPARE(road.school.calls().count("SynchronizeOfflineMobileActivities"), signIns);
            const QString told = "Some of your results could not be sent. They are safe here, and we "
                                 "will try again.";
            // Checks both ways: the message has to be there after the first sign-in and absent
            // after the second.
            QCOMPARE(road.isInSight(told), signIns == 1);
            if (signIns == 1)
                road.press("Close");
        }
    }

    // The student is told, and works on with the class that they had.
    void goingOnlineFails_data()
    {
        QTest::addColumn<QString>("call");
        QTest::addColumn<int>("trouble");
        QTest::newRow("no configuration") << "GetConfigurations" << int(Trouble::HttpError);
        QTest::newRow("sign-in lost") << "MobileFastLogin" << int(Trouble::CutOff);
        QTest::newRow("no data") << "GetMobileInitialisationData" << int(Trouble::CutOff);
    }
    void goingOnlineFails()
    {
        QFETCH(QString, call);
        QFETCH(int, trouble);
        Road road;
        signIn(road);
        goOfflineAndOnline(road, call, Trouble(trouble), 100);
        road.waitFor("Close");
        road.settle();
        road.picture("000-not-online");
        road.press("Close");
        road.settle();
        // The course could still be on the screen from before; only after the reset does it show
        // that the class data were kept.
        bus(road).run(app::StudentAreaActions::RESET_CLASS_DATA); // as after each activity
        road.settle();
        QVERIFY(road.isInSight("Adding"));
    }

    // One lost answer is asked for again, and then everything is online.
    void goingOnlineLosesAnAnswer()
    {
        Road road;
        signIn(road);
        // Signing in has asked for these data already, so calls are counted from here. If this is
        // 1, the lost answer makes it 2 and the repetition 3.
        const auto asked = road.school.calls().count("GetMobileInitialisationData");
        goOfflineAndOnline(road, "GetMobileInitialisationData", Trouble::CutOff, 1);
        road.waitUntil("the second call",
                       [&] { return road.school.calls().count("GetMobileInitialisationData") == asked + 2; });
        road.waitFor("Adding");
        road.settle();
        QVERIFY(!road.application().controller().core().config.isOffline());
        QVERIFY(road.findObject<Button>(
            [](Button& button) { return button.styleName() == shell::ConnectionStatusButton::ONLINE; }));

        // The app is not told of the end; the refresh is what makes it find out and ask for the
        // password.
        road.school.visit(
            [](service::School& school) { school.endSession("mia", service::Session::Expired); });
        bus(road).run(app::StudentAreaActions::REFRESH_CLASS_DATA, 201, 7);
        loginAgain(road);
    }

    // Who has a password goes offline with the message, and plays there; everybody else is led back.
    void activityIsNotAnswered_data()
    {
        QTest::addColumn<bool>("isConnected");
        QTest::addColumn<bool>("isSingleSignOn");
        QTest::newRow("no answer") << true << false;
        QTest::newRow("connection lost") << false << false;
        QTest::newRow("connection lost, single sign-on") << false << true;
    }
    void activityIsNotAnswered()
    {
        QFETCH(bool, isConnected);
        QFETCH(bool, isSingleSignOn);
        Road road;
        if (isSingleSignOn) {
            enterBySchool(road, "mia", "apple7");
            road.waitFor("Adding");
            road.settle();
        } else {
            signIn(road);
        }
        // Hang keeps the call open until the connection is cut below; CutOff needs no such help.
        // Four times, so that repetitions can meet it too.
        road.school.expectTrouble("GetActivityInfo", isConnected ? Trouble::CutOff : Trouble::Hang, 4);
        open(road);
        road.waitUntil("the call", [&] { return road.school.calls().contains("GetActivityInfo"); });
        if (!isConnected)
            road.setConnected(false);
        road.press("Close");
        // Only a lost connection with a password at hand leads on to the questions; the other two
        // rows go on to the message below.
        if (!isConnected && !isSingleSignOn)
            return road.waitFor("Question 1 of 10");
        road.waitFor("This activity cannot be opened right now. Please go back and try again.");
        road.settle();
        road.picture("000-activity-not-answered");
        road.press("OK");
        road.waitFor("Adding");
    }

    // The end of the attempt meets an ended session, and reaches the school with the next one; and once.
    void longPauseBeforeTheLastAnswer()
    {
        Road road;
        signIn(road);
        const int before = attemptsAtSchool(road, ACTIVITY);
        open(road);
        for (int question = 1; question < 10; ++question) {
            answer(road, true);
            road.press("Next question");
        }
        road.waitFor("Question 10 of 10");
        // A reference, so the change reaches the app: its last request now seems to be 1860
        // seconds, or 31 minutes, ago, without any waiting.
        QDateTime& lastRequest = app::RemoteSingleton::instance().serviceRequestTime;
        lastRequest = lastRequest.addSecs(-31 * 60);
        typeAnswer(road, true);
        loginAgain(road);
        road.waitUntil("the attempt at school",
                       [&] { return attemptsAtSchool(road, ACTIVITY) == before + 1; });
        road.settle();
        road.picture("000-after-a-long-pause");

        bus(road).run(app::SharedActions::LOG_OFF);
        signIn(road);
        // A result still kept as unsent would arrive a second time at this sign-in and make before
        // + 2.
        QCOMPARE(attemptsAtSchool(road, ACTIVITY), before + 1);
    }

    // The list of check-ups comes alone, after everything else.
    void checkUpsMeetAnEndedSession()
    {
        Road road;
        signIn(road);
        road.school.expectTrouble("GetUserScheduledChallengeList", Trouble::TokenRefused);
        road.press("3 Blue");
        road.press("Homework");
        // After the password the app itself has to repeat the refused request; otherwise the
        // check-up would not appear, as nothing more is pressed.
        loginAgain(road);
        road.waitFor("You have a check-up to do");
    }

    // The call of an answer given before fails while the student's data are on their way.
    void goingOnlineOutlivesAnEarlierCall()
    {
        Road road;
        signIn(road);
        const auto asked = road.school.calls().count("GetMobileInitialisationData");
        // Delay keeps the data on their way long enough for the other failure to come in between.
        goOfflineAndOnline(road, "GetMobileInitialisationData", Trouble::Delay, 1);
        road.waitUntil("the call for the data",
                       [&] { return road.school.calls().count("GetMobileInitialisationData") > asked; });
        // Run by hand in place of a real failure: the report names the earlier call, not the one
        // for the data.
        bus(road).run(app::MessageActions::NO_INTERNET_CONNECTION, false, QString("mia"), QString(), false,
                      QString("SubmitActivityAnswer"), true);
        road.waitUntil("the data", [&] { return road.network.isQuiet(); });
        QVERIFY(!road.application().controller().core().config.isOffline());
    }

    void courseLostAtSignIn()
    {
        Road road;
        road.waitUntil("the login screen", [&] { return isLoginUsable(road); });
        road.settle();
        road.school.expectTrouble("numbers.course", Trouble::CutOff, 2); // the first loss mends itself
        road.signIn("mia", "apple7");
        road.press("Close");
        road.settle();
        road.picture("000-course-lost");
        road.press("Try again");
        road.waitFor("Adding");
    }

    // Nothing of the student's came: they ask again, or work with what the tablet has.
    void firstDataLost_data()
    {
        QTest::addColumn<bool>("goesOffline");
        QTest::newRow("try again") << false;
        QTest::newRow("work offline") << true;
    }
    void firstDataLost()
    {
        QFETCH(bool, goesOffline);
        Road road;
        signIn(road); // the tablet knows the course
        bus(road).run(app::SharedActions::LOG_OFF);
        road.waitUntil("the login screen", [&] { return isLoginUsable(road); });
        road.settle();
        // Limited to four, as "Try again" has to succeed in the end.
        road.school.expectTrouble("GetMobileInitialisationData", Trouble::CutOff, 4);
        road.signIn("mia", "apple7");
        road.press("Close");
        road.settle();
        road.picture("000-first-data-lost");
        if (goesOffline) {
            // This button leads to the offer to work offline, which relies on the course that the
            // first sign-in left on the tablet.
            road.pressStyled(shell::ConnectionStatusButton::ONLINE);
            road.press("Work offline");
        } else {
            road.press("Try again");
        }
        road.waitFor("Adding");
        road.waitFor("Mia Novak");
        road.settle();
        road.picture(goesOffline ? "000-first-data-offline" : "000-first-data-again");
        QVERIFY(!road.isInSight("Try again"));
        // Both ways show the same course and name, so the flag tells them apart.
        QCOMPARE(road.application().controller().core().config.isOffline(), goesOffline);
    }

    // Who has no password here is not offered what needs one.
    void firstDataLostAfterTheSchoolPage()
    {
        Road road;
        road.waitUntil("the login screen", [&] { return isLoginUsable(road); });
        road.school.expectTrouble("GetMobileInitialisationData", Trouble::CutOff, 4);
        enterBySchool(road, "mia", "apple7");
        road.waitUntil("the student area", [&] { return road.application().view().isStudent(); });
        road.press("Close");
        road.settle();
        road.picture("000-first-data-lost-school");
        QVERIFY(!road.findObject<shell::ConnectionStatusButton>());
        road.press("Try again");
        road.waitFor("Mia Novak");
        road.waitFor("Adding");
    }

    // Only who works offline is asked for the password after a pause.
    void dictionaryLeftBeforeGoingOnline()
    {
        Road road;
        signIn(road);
        // Follows the last switch that the app made: true offline at the activities, false in the
        // dictionary, true again on return, and false once online and past "Update".
        bool isTimed = false;
        connect(&bus(road), &app::Commander::ran, this,
                [&](const QString& action, const QVariantList& arguments) {
                    // A command without arguments counts as off, since value(0) is then an invalid
                    // variant.
                    if (action == storage::OfflineActions::ENABLE_OFFLINE_TIMEOUT.name())
                        isTimed = arguments.value(0).toBool();
                });
        road.press("Dictionary");
        road.waitFor("4 mathematics terms");
        road.press("Activities");
        road.waitFor("Adding");
        road.settle();
        road.pressStyled(shell::ConnectionStatusButton::ONLINE);
        road.press("Work offline");
        road.settle();
        QVERIFY(isTimed);
        road.press("Dictionary");
        road.waitFor("4 mathematics terms");
        QVERIFY(!isTimed);
        road.press("Activities");
        road.waitFor("Adding");
        road.settle();
        QVERIFY(isTimed);
        road.pressStyled(shell::ConnectionStatusButton::READY_ONLINE);
        road.press("Go online");
        road.waitUntil("the way online",
                       [&] { return !road.application().controller().core().config.isOffline(); });
        road.waitFor("Adding");
        road.settle();
        road.press("Update");
        road.settle();
        QVERIFY(!isTimed);
    }

    // What follows an activity is still on its way when the student is told of an answer that got lost.
    void messageWhileTheSchoolIsSilent()
    {
        Road road;
        signIn(road);
        open(road);
        road.waitFor("Question 1 of 10");
        // Keeps the refresh after the activity unanswered, so the busy sign has a reason to stay
        // until the end of the test.
        road.school.expectTrouble("RefreshData", Trouble::Hang, 100);
        road.press("‹ Back");
        road.waitUntil("the busy sign", [&] { return road.application().view().busyBox().isVisible(); });
        bus(road).run(app::MessageActions::NO_INTERNET_CONNECTION, false, QString("mia"), QString(), false,
                      QString("SubmitActivityAnswer"), true);
        road.waitFor("Close");
        auto* close = road.findObject<Button>([](Button& button) { return button.label() == "Close"; });
        // The button can exist before it can be pressed, so this polls until it is touchable.
        QTRY_VERIFY(road.isTouchable(*close));
        road.press(*close);
        // RefreshData is still open, so closing the message must not take the busy sign away with
        // it.
        QVERIFY(road.application().view().busyBox().isVisible());
    }

    void startWithoutNetwork()
    {
        Road road;
        // The connection goes before the restart, so the app has to come up without it from the
        // beginning.
        road.setConnected(false);
        road.restart();
        road.waitUntil("the login screen", [&] { return isLoginUsable(road); });
        road.settle();
        road.picture("000-without-network");
    }
};

QTEST_MAIN(WaysOutTest)
#include "WaysOutTest.moc"
