/*
 * Lets students follow each other on one device and checks at which question an activity opens and
 * how many unfinished answers the school has for the student signed in. The screen shows what the
 * application believes, answersAtSchool() what the school believes, and the tests compare both
 * after a sign-out, a kill, or an attempt ended elsewhere. Each student must be signed in before
 * the school is asked, since the question goes out under the application's current token.
 */
#include "road/Playing.h"
#include "road/SchoolPage.h"

#include <QtTest>

using service::Trouble;

// Whoever had the tablet before: each student goes on with their own answers, and only theirs reach the
// school.
class SharedTabletTest : public QObject
{
    Q_OBJECT

private:
    // Goes by the buttons, so the course must be in sight: call leave() first when an activity is
    // open.
    static void signOut(Road& road)
    {
        road.pressStyled("Button_Logout");
        road.press("Sign out");
        road.waitFor("No internet");
        road.settle();
    }

    // What the school has of the unfinished attempt of the student who is signed in.
    static int answersAtSchool(Road& road)
    {
        // Only the saved answers of an attempt still open are counted: completing it brings the
        // number back to 0.
        int answers = 0;
        road.school.visit([&](service::School& school) {
            service::wire::ActivityInfoRequest request;
            request.UserAuthToken = app::RemoteSingleton::instance().userToken();
            request.ActivityID = ACTIVITY;
            answers = school.activityInfo(request)->QuestionSaveList.size();
        });
        return answers;
    }

private slots:
    void studentsOfOneSchoolPage_data()
    {
        QTest::addColumn<bool>("isKilled"); // before the school's receipts are back
        QTest::newRow("signed out") << false;
        QTest::newRow("killed") << true;
    }
    void studentsOfOneSchoolPage()
    {
        QFETCH(bool, isKilled);
        Road road;
        enterBySchool(road, "mia", "apple7");
        road.waitFor("Mia Novak");
        road.settle();
        // Three, one for each answer that answerThree() gives, so none of them is confirmed before
        // the restart.
        if (isKilled)
            road.school.expectTrouble("SubmitActivityAnswer", Trouble::Hang, 3);
        answerThree(road);
        if (isKilled) {
            road.restart();
        } else {
            leave(road);
            signOut(road);
        }
        enterBySchool(road, "tom", "river4");
        road.waitFor("Tom Okafor");
        road.settle();
        open(road);
        // The device still holds three answers of mia, which would have taken tom to question 4.
        road.waitFor("Question 1 of 10");
        answer(road, true);
        road.press("Next question");
        road.waitFor("Question 2 of 10");
        // Exactly one: had the answers of mia gone out under his token, there would be four.
        road.waitUntil("the answer at school", [&] { return answersAtSchool(road) == 1; });
        leave(road);
        signOut(road);
        enterBySchool(road, "mia", "apple7");
        road.waitFor("Mia Novak");
        road.settle();
        open(road);
        // Her three answers have outlived tom's turn, and his single one has not been mixed in.
        road.waitFor("Question 4 of 10");
    }

    void attemptEndedOnAnotherDevice()
    {
        Road road;
        road.signIn("mia", "apple7");
        road.waitFor("Mia Novak");
        road.settle();
        answerThree(road);
        leave(road);
        // Tells the school directly, past the application, as another device would. This has to
        // come before the sign-out, while the token is that of mia.
        road.school.visit([&](service::School& school) {
            service::wire::CompleteActivityRequest request;
            request.UserAuthToken = app::RemoteSingleton::instance().userToken();
            request.ActivityID = ACTIVITY;
            school.completeActivity(request);
        });
        signOut(road);
        road.signIn("mia", "apple7");
        road.waitFor("Mia Novak");
        road.settle();
        QCOMPARE(answersAtSchool(road), 0);
        open(road);
        // The three answers on this device belong to an attempt that is over, so they must neither
        // reach the school again nor be gone on with.
        road.waitFor("Question 1 of 10");
    }

    void attemptEndedInAnotherClass()
    {
        Road road;
        const auto signIn = [&] {
            road.signIn("mia", "apple7");
            road.waitFor("Mia Novak");
            road.settle();
        };
        signIn();
        answerThree(road);
        leave(road);
        open(road, 302);
        // Starts at 4 although the class is another: the three answers given in class 301 count
        // for the same attempt.
        for (int question = 4; question <= 10; ++question) {
            road.waitFor(QString("Question %1 of 10").arg(question));
            answer(road, true);
            road.press(question < 10 ? "Next question" : "See how I did");
        }
        road.press("Close"); // the credits
        leave(road);
        // The first round could send answers left over from class 301; the second shows that none
        // come back after that.
        for (int time = 1; time <= 2; ++time) {
            signOut(road);
            signIn();
            road.waitUntil("silence", [&] { return road.network.isQuiet(); });
            QCOMPARE(answersAtSchool(road), 0);
        }
        QStringList attempts;
        road.school.visit([&](service::School& school) { attempts = school.attempts(); });
        // One attempt with ten answers, three from class 301 and seven from 302, filed under the
        // class in which it ended.
        QCOMPARE(attempts, QStringList{"mia: 1001 of class 302, course 501: ++++++++++"});
        // Back in class 301, where the attempt began, nothing of it may be left to go on with.
        open(road);
        road.waitFor("Question 1 of 10");
    }
};

QTEST_MAIN(SharedTabletTest)
#include "SharedTabletTest.moc"
