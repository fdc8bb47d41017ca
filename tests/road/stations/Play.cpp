/*
 * Plays activities and a test from the first question to the summary, online and offline, with
 * chosen wrong answers so that the expected score is known. The stations build on each other: one
 * leaves an activity at question 4, the next resumes it there, and a third looks back at its
 * result. The offline station signs in first and compares the number of attempts at school before
 * and after.
 */
#include "app/actions/SharedActions.h"
#include "courses/GenericCourse.h"
#include "road/Playing.h"

// A row of the course opens its activity.
STATION(390, openFromTheCourse)
{
    road.press("Activities");
    road.settle();
    // The topic may be open already, and then its row is in sight without another press.
    if (!road.isInSight("Sorting shapes"))
        road.press("Sorting");
    road.press("Sorting shapes");
    road.waitFor("Question 1 of 10");
    road.settle();
    road.picture("390-opened");
    road.press("‹ Back");
    road.waitFor("Live match");
}

STATION(400, playOnline)
{
    open(road);
    road.waitFor("Question 1 of 10");
    road.picture("400-question");
    road.press("Help me");
    // The film counts as shown only when a view is visible and nothing covers the browser; entries
    // may be null and are skipped.
    road.waitUntil("the film", [&] {
        return !road.browser.isCovered && std::ranges::any_of(road.browser.views, [](const auto& film) {
            return film && film->isVisible;
        });
    });
    road.press("Back to the question");
    for (const bool isRight : {true, true, false}) {
        answer(road, isRight);
        road.press("Next question");
    }
    road.waitFor("Question 4 of 10");
    road.press("‹ Back");
}

STATION(410, resume)
{
    open(road);
    road.waitFor("Question 4 of 10");
    for (int question = 4; question <= 10; ++question) {
        // Question 3 was answered wrongly before the break and 5 is now, which leaves 8 of 10.
        answer(road, question != 5);
        road.press(question < 10 ? "Next question" : "See how I did");
    }
    road.waitFor("8 of 10 right");
    road.settle();
    road.picture("410-summary");
    road.press("Close"); // the credits for the high score
}

STATION(420, lookBackAndTryAgain)
{
    road.press("Question 3");
    road.settle();
    road.picture("420-look-back");
    road.press("Try again");
    road.waitFor("Question 1 of 10");
    road.press("‹ Back");
    road.waitFor("Live match");
}

// A test of two activities with three questions each, begun and ended.
STATION(430, playATest)
{
    const auto activity = [](int id) {
        const auto info = std::make_shared<courses::ActivityDataMergeInfo>();
        info->objectId = id;
        info->Version = 1;
        info->mappedCultureCode = "en_AU";
        const auto node = std::make_shared<courses::GenericCourse>();
        node->data = info;
        return node;
    };
    install(road, 1002);
    // Opens test 3112 in course 31 and class 201 by command, without a row to press.
    road.application().controller().commander()->run(app::SharedActions::OPEN_GROUP_COMMAND, 3112,
                                                     courses::CourseNodes{activity(1001), activity(1002)}, 11,
                                                     QString("Test"), 31, 201);
    for (int question = 1; question <= 6; ++question) {
        road.waitFor(QString("Question %1 of 6").arg(question));
        // Question 4, the first of the second activity, is the one wrong answer: 5 of 6.
        answer(road, question != 4);
        road.press(question < 6 ? "Next question" : "See how I did");
    }
    road.waitFor("5 of 6 right");
    road.settle();
    road.picture("430-test");
    road.press("Close"); // the credits for the high score
    road.press("Try again");
    road.waitFor("Question 1 of 6"); // though the school still has the answers
    road.press("‹ Back");
    road.waitFor("Live match");
}

// Played without a connection; the school hears of it at the next sign-in.
STATION(925, playOffline)
{
    // The button is a parameter because it reads "No internet" while the school cannot be reached.
    const auto signIn = [&](const QString& button) {
        road.type("User name", "mia");
        road.type("Password", "apple7");
        road.press(button);
        road.waitFor("Mia Novak");
        road.settle();
    };
    signIn("Sign in");
    // Counted after an online sign-in, so results left from earlier have had their chance to be
    // sent.
    const int before = attemptsAtSchool(road, ACTIVITY);
    road.pressStyled("Button_Logout");
    road.press("Sign out");
    // Only after signing out, so that the next sign-in is the one that has to do without the
    // school.
    road.school.setListening(false);
    road.waitFor("No internet");
    road.settle();
    signIn("No internet");
    road.press("Adding");
    road.settle();
    road.press("Adding to 20");
    for (int question = 1; question <= 10; ++question) {
        road.waitFor(QString("Question %1 of 10").arg(question));
        answer(road, question > 2);
        road.press(question < 10 ? "Next question" : "See how I did");
    }
    road.waitFor("8 of 10 right");
    road.settle();
    road.picture("925-offline-summary");
    road.press("‹ Back");
    road.pressStyled("Button_Logout");
    road.press("Sign out");
    road.school.setListening(true);
    road.waitFor("Sign in");
    road.settle();
    signIn("Sign in");
    // Waits for exactly one more attempt, as the result is sent after the sign-in has shown the
    // student's name.
    road.waitUntil("the result at school", [&] { return attemptsAtSchool(road, ACTIVITY) == before + 1; });
    road.picture("926-results-sent");
}
