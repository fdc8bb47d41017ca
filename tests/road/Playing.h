/*
 * Drives an activity through the visible screen: open() copies the package and runs the command,
 * typeAnswer() reads the right answer from the running model and presses it key by key, and
 * answer() also waits for the verdict. The steps rely on the screen reached by the one before, so
 * a caller waits for a question after open() and presses "Next question" after answer().
 * attemptsAtSchool() asks the school directly instead of the screen.
 */
#pragma once

#include "app/actions/SharedActions.h"
#include "model/page/ActivityData.h"
#include "platform/controls/Button.h"
#include "player/ActivityViewer.h"
#include "road/Road.h"

#include <QCoreApplication>
#include <QDirIterator>

// Opens an activity and answers its questions with the keypad.

inline constexpr int ACTIVITY = 1001;

// Puts the package onto the device, as a download would.
inline void install(Road& road, int activityId)
{
    // Activity 1001 gives "1001_1/", both beside the tests and on the device.
    const QString folder = QString("%1_1/").arg(activityId);
    const QString from = QCoreApplication::applicationDirPath() + "/../activities/" + folder;
    const QString to = road.device.storageFolder() + "Veltrano/" + folder;
    for (QDirIterator files(from, QDir::Files, QDirIterator::Subdirectories); files.hasNext();) {
        const QString target = to + QDir(from).relativeFilePath(files.next());
        // QFile::copy() creates no folders, and leaves a file that exists as it is, so opening the
        // activity again on the same device does no harm.
        QDir().mkpath(QFileInfo(target).path());
        QFile::copy(files.filePath(), target);
    }
}

// Returns without waiting for the first question. The class matters only to tests that open the
// same activity from two classes.
inline void open(Road& road, int classId = 301)
{
    install(road, ACTIVITY);
    road.application().controller().commander()->run(app::SharedActions::OPEN_ACTIVITY_COMMAND, ACTIVITY, 1,
                                                     QString("en_AU"), 11, QString("Adding to 20"), 501,
                                                     classId, false, app::HtmlFrameworkVersion());
}

// Needs a visible viewer: the result of the search is used without a check, so wait for something
// of the activity first.
inline player::ActivityModel& attempt(Road& road)
{
    return road.findObject<player::ActivityViewer>()->viewer().activityModel();
}

inline void typeDigit(Road& road, QChar digit)
{
    // '7' is the key "id7", the decimal point "iddot".
    const QString name = digit == '.' ? QString("iddot") : QString("id") + digit;
    const auto key = [&] {
        return road.findObject<controls::Button>(
            [&](controls::Button& button) { return button.name() == name; });
    };
    road.waitUntil("the keypad", [&] { return key(); });
    road.press(*key());
}

// Stops after the press, for tests that step in before the verdict. A wrong answer is always "99",
// which holds as long as no question asks for 99.
inline void typeAnswer(Road& road, bool isRight)
{
    road.waitFor("Check my answer");
    for (const QChar digit : isRight ? attempt(road).currentActivityData->answersLocal[0] : QString("99"))
        typeDigit(road, digit);
    road.press("Check my answer");
}

inline void answer(Road& road, bool isRight)
{
    typeAnswer(road, isRight);
    road.waitFor(isRight ? "Well done!" : "Not quite. Have a look!");
}

// The first three questions of the activity, each of them rightly.
inline void answerThree(Road& road)
{
    // Expects an attempt without answers, as it waits for question 1 first.
    open(road);
    for (int question = 1; question <= 3; ++question) {
        road.waitFor(QString("Question %1 of 10").arg(question));
        answer(road, true);
        road.press("Next question");
    }
    road.waitFor("Question 4 of 10");
}

// Back to the course.
inline void leave(Road& road)
{
    road.press("‹ Back");
    road.waitFor("Live match");
    road.settle();
}

// Of the student who is signed in.
inline int attemptsAtSchool(Road& road, int activityId)
{
    // Stays 0 when the school has no result for the activity.
    int attempts = 0;
    road.school.visit([&](service::School& school) {
        service::wire::RefreshDataRequest request;
        request.UserAuthToken = app::RemoteSingleton::instance().userToken();
        const auto response = school.refreshData(request);
        for (const auto& result : response->Results->Activities) {
            if (result->ActivityID == activityId)
                attempts = result->Attempts;
        }
    });
    return attempts;
}
