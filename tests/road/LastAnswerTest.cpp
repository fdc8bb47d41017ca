/*
 * Plays the tenth and last question of an activity while the CompleteActivity call meets some
 * trouble, then counts the attempts the sample school holds. Nine answers go straight to the
 * school first, so a single typed answer ends the activity. The trouble has to be announced before
 * that answer is typed, because the answer sets off the call. Later sign-ins give the application
 * its chances to repeat what it kept, and the count shows whether an attempt was lost, doubled or
 * given to the wrong student.
 */
#include "app/actions/MessageActions.h"
#include "road/Playing.h"
#include "road/SchoolPage.h"
#include "support/Refusal.h"

#include <QtTest>

using service::Trouble;

// The last answer of an activity, and whatever becomes of the call that tells the school of the end.
class LastAnswerTest : public QObject
{
    Q_OBJECT

private:
    static void signIn(Road& road)
    {
        road.settle(); // a screen that still moves can take a touch elsewhere
        road.signIn("mia", "apple7");
        road.waitFor("Mia Novak");
        road.settle();
    }

    // Runs the command instead of pressing a button, so it works from inside the activity as well
    // as from the course.
    static void signOut(Road& road)
    {
        road.settle();
        if (road.isInSight("Close")) // the credits, or what happened to the answers
            road.press("Close");
        road.application().controller().commander()->run(app::SharedActions::LOG_OFF);
        road.waitUntil("the login screen", [&] { return road.application().view().isLogin(); });
        road.settle();
    }

    // The school has nine answers of an earlier sitting.
    static void openLastQuestion(Road& road)
    {
        // Needs a signed-in student, since the answers are filed under the token the application
        // holds at this moment.
        road.school.visit([&](service::School& school) {
            service::wire::ActivityAnswerRequest request;
            request.UserAuthToken = app::RemoteSingleton::instance().userToken();
            request.ActivityID = ACTIVITY;
            // Indexes 1 to 9 leave question 10 as the first one without an answer.
            for (int question = 1; question < 10; ++question) {
                const auto answer = std::make_shared<service::wire::ActivityAnswer>();
                answer->QuestionID = QString("earlier-%1").arg(question);
                answer->QuestionIndex = question;
                answer->IsCorrect = true;
                request.ActivityAnswerList << answer;
            }
            school.submitActivityAnswer(request);
        });
        // Only now, with the nine answers at school: opened earlier, the activity would have begun
        // without them.
        open(road);
        road.waitFor("Question 10 of 10");
    }

    // Counts the attempts of all students together, unlike attemptsAtSchool(), which asks for the
    // one who is signed in.
    static int attempts(Road& road)
    {
        int count = 0;
        road.school.visit([&](service::School& school) { count = int(school.attempts().size()); });
        return count;
    }

private slots:
    void isCounted_data()
    {
        QTest::addColumn<int>("trouble");
        // How many calls in a row meet the trouble.
        QTest::addColumn<int>("times");
        QTest::addColumn<QString>("meanwhile");
        QTest::addColumn<int>("attempts");
        using enum Trouble;
        QTest::newRow("request lost once") << int(HttpError) << 1 << "" << 1;
        // Still one attempt: with CompleteActivity failing 100 times it has to reach the school by
        // the repetition, SynchronizeOfflineMobileActivities, which is not disturbed here.
        QTest::newRow("request always lost") << int(HttpError) << 100 << "" << 1;
        // Without an id in that call the school cannot know the second one for the same.
        QTest::newRow("answer lost once") << int(CutOff) << 1 << "" << 2;
        QTest::newRow("answer always lost") << int(CutOff) << 100 << "" << 2;
        // This word has no branch of its own in the test: it skips the wait for the attempt, so
        // that signOut() comes while the answer is still delayed.
        QTest::newRow("answered after the sign-out") << int(Delay) << 1 << "sign-out" << 1;
        QTest::newRow("no answer yet, offline and online") << int(Hang) << 1 << "offline" << 1;
        // Two, because the school has counted the call of the killed run and the next run, which
        // never saw an answer, sends the attempt again.
        QTest::newRow("killed before the answer") << int(Hang) << 1 << "killed" << 2;
    }
    void isCounted()
    {
        QFETCH(int, trouble);
        QFETCH(int, times);
        QFETCH(QString, meanwhile);
        Road road;
        signIn(road);
        openLastQuestion(road);
        road.school.expectTrouble("CompleteActivity", Trouble(trouble), times);
        // Not answer(), which would wait for the praise as well: the test wants to go on as soon
        // as the call is out.
        typeAnswer(road, true);
        road.waitUntil("the call", [&] { return road.school.calls().contains("CompleteActivity"); });
        if (meanwhile == "offline") {
            leave(road);
            road.application().controller().commander()->run(app::SharedActions::SWITCH_TO_OFFLINE, true);
            road.application().controller().commander()->run(app::MessageActions::SHOW_TO_ONLINE_MSG);
            // Counted before the press, because an earlier call of the same name would end the
            // wait at once.
            const auto asked = road.school.calls().count("GetMobileInitialisationData");
            road.press("Go online");
            road.waitUntil("the data that follow the synchronisation",
                           [&] { return road.school.calls().count("GetMobileInitialisationData") > asked; });
            road.settle();
        } else if (meanwhile == "killed") {
            // Ends the application without a sign-out. The storage belongs to the device and
            // stays, so the new run finds what the old one had written.
            road.restart();
            signIn(road);
        } else if (meanwhile.isEmpty()) {
            // More than zero rather than the expected number: a second attempt may still follow,
            // and the comparison at the end is to see it.
            road.waitUntil("the attempt at school", [&] { return attempts(road) > 0; });
            road.settle();
        }
        // Two rounds of signing out and in, with silence between them, let a kept call go out and
        // would show one that is sent once too often. In the offline case the hanging call keeps
        // its handler, so isQuiet() would stay false and the wait would fail.
        if (meanwhile != "offline") { // where the call still waits
            signOut(road);
            signIn(road);
            road.waitUntil("silence", [&] { return road.network.isQuiet(); });
            signOut(road);
            signIn(road);
        }
        QTEST(attempts(road), "attempts");
    }

    // The next student does not wait for what is under way, and finishes the same activity.
    void isCountedWhileTheNextStudentWorks_data()
    {
        QTest::addColumn<int>("trouble");
        // -1 stands for a repetition without trouble, any other value is a Trouble.
        QTest::addColumn<int>("syncTrouble");
        QTest::addColumn<QString>("next");
        using enum Trouble;
        QTest::newRow("late") << int(Delay) << -1 << "tom";
        QTest::newRow("repetition without an answer") << int(HttpError) << int(Hang) << "tom";
        QTest::newRow("session ended") << int(TokenRefused) << -1 << "tom";
        QTest::newRow("lost, the same student") << int(HttpError) << int(HttpError) << "mia";
    }
    void isCountedWhileTheNextStudentWorks()
    {
        QFETCH(int, trouble);
        QFETCH(int, syncTrouble);
        QFETCH(QString, next);
        Road road;
        const auto signInAgain = [&](const QString& name) {
            road.signIn(name, name == "mia" ? "apple7" : "river4");
            road.waitFor(name == "mia" ? "Mia Novak" : "Tom Okafor");
            road.settle();
        };
        // Looks for "Close" after the login screen has come, where signOut() does it before
        // logging off.
        const auto logOff = [&] {
            road.application().controller().commander()->run(app::SharedActions::LOG_OFF);
            road.waitUntil("the login screen", [&] { return road.application().view().isLogin(); });
            road.settle();
            if (road.isInSight("Close"))
                road.press("Close");
        };
        signIn(road);
        openLastQuestion(road);
        road.school.expectTrouble("CompleteActivity", Trouble(trouble));
        if (syncTrouble >= 0)
            road.school.expectTrouble("SynchronizeOfflineMobileActivities", Trouble(syncTrouble));
        typeAnswer(road, true);
        // The call that must be under way when the student leaves. With "late" it is
        // CompleteActivity itself; with a hanging repetition the first call has already failed,
        // and the second is the one to wait for.
        const QString last = syncTrouble < 0 ? "CompleteActivity" : "SynchronizeOfflineMobileActivities";
        road.waitUntil("the call", [&] { return road.school.calls().contains(last); });
        logOff();
        signInAgain(next);
        if (road.isInSight("Close"))
            road.press("Close");
        // Files nine answers again, this time under the token of the student who has just signed
        // in.
        openLastQuestion(road);
        typeAnswer(road, true);
        road.settle();
        logOff();
        // Each student comes back once more, so that what was kept for either can be sent, and mia
        // a second time, after tom, to show anything repeated needlessly.
        for (const QString name : {"mia", "tom", "mia"}) {
            signInAgain(name);
            logOff();
        }
        QStringList names;
        road.school.visit([&](service::School& school) {
            // An attempt begins with the name and a colon: "mia: 1001 of class 301 ..." gives
            // "mia".
            for (const QString& attempt : school.attempts())
                names << attempt.section(':', 0, 0);
        });
        // Which attempt arrives first depends on the trouble, so only the names count: mia and
        // tom, or mia twice when she follows herself.
        names.sort();
        QCOMPARE(names, QStringList({"mia", next}));
    }

    // All who come so share one name, and a session that has ended only leads to the login screen.
    void isCountedForAStudentOfASchoolPage_data()
    {
        QTest::addColumn<bool>("isSessionOver");
        QTest::newRow("call lost") << false;
        QTest::newRow("session ended, another student, back again") << true;
    }
    void isCountedForAStudentOfASchoolPage()
    {
        QFETCH(bool, isSessionOver);
        Road road;
        const auto enter = [&](const QString& name) {
            enterBySchool(road, name, name == "mia" ? "apple7" : "river4");
            road.waitFor(name == "mia" ? "Mia Novak" : "Tom Okafor");
            road.settle();
        };
        enter("mia");
        openLastQuestion(road);
        // The session ends before the last answer is typed, so it is the application's own call
        // that finds it over.
        if (isSessionOver)
            road.school.visit(
                [](service::School& school) { school.endSession("mia", service::Session::Expired); });
        else
            road.school.expectTrouble("CompleteActivity", Trouble::HttpError);
        typeAnswer(road, true);
        if (isSessionOver) {
            road.press("Sign in");
            road.waitUntil("the login screen", [&] { return road.application().view().isLogin(); });
            road.settle();
            enter("tom");
            road.waitUntil("silence", [&] { return road.network.isQuiet(); });
            // The attempt of mia is still on the device while tom is signed in, and must not go
            // out under his token.
            QCOMPARE(attempts(road), 0);
            signOut(road);
            enter("mia");
        }
        road.waitUntil("the attempt at school", [&] { return attempts(road) == 1; });
        // The wait above counted everybody's attempts; this asks for those of mia alone, so the
        // one attempt is hers.
        QCOMPARE(attemptsAtSchool(road, ACTIVITY), 1);
    }

    // Nobody is asked for a password because of a call they don't know of.
    void repetitionMeetsAnEndedSession()
    {
        Road road;
        signIn(road);
        openLastQuestion(road);
        // The first call has to fail for the repetition to be sent at all, and only the repetition
        // then meets the refused token.
        road.school.expectTrouble("CompleteActivity", Trouble::HttpError);
        road.school.expectTrouble("SynchronizeOfflineMobileActivities", Trouble::TokenRefused);
        typeAnswer(road, true);
        // The call is listed once it reaches the school, so the silence is needed too: only then
        // has the application received the refusal it might react to.
        road.waitUntil("the repetition", [&] {
            return road.school.calls().contains("SynchronizeOfflineMobileActivities") &&
                   road.network.isQuiet();
        });
        road.settle();
        QVERIFY(!road.isInSight("Log in"));
        signOut(road);
        signIn(road);
        // The new sign-in brings a fresh token, with which the kept attempt arrives exactly once.
        QCOMPARE(attempts(road), 1);
    }

    // What was answered without room on the device is gone on with.
    void fullDevice()
    {
        Road road;
        signIn(road);
        // Offline, so that the school cannot supply the answers when the activity is opened again.
        road.application().controller().commander()->run(app::SharedActions::SWITCH_TO_OFFLINE, true);
        // A second connection to the application's own database, by which inserts into the table
        // of answers are refused from here on.
        storage::OfflineDataBase store(road.device.storageFolder() + "Veltrano/OfflineMobileData.db");
        QVERIFY(store.openConnection());
        QVERIFY(refuse(store, "INSERT ON ActivityAnswerList"));
        answerThree(road);
        leave(road);
        open(road);
        // Three answers were given and none could be inserted, so question 4 shows that the
        // application still has them from elsewhere.
        road.waitFor("Question 4 of 10");
    }
};

QTEST_MAIN(LastAnswerTest)
#include "LastAnswerTest.moc"
