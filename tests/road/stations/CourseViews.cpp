#include "courseviews/CourseAllItemRenderer.h"
#include "road/Playing.h"

// A row that can be played now.
static bool canPlay(Road& road, const QString& name)
{
    return road.findObject<courseviews::CourseAllItemRenderer>(
        [&](auto& row) { return row.labelText() == name && row.status() == "activated"; });
}

// Into a topic, to its harder page, and a download from there.
STATION(300, course)
{
    road.waitFor("Sorting");
    road.settle();
    road.picture("300-topics");
    road.press("Sorting");
    road.settle();
    road.picture("301-topic");
    road.press("Harder");
    road.waitFor("Sorting - harder");
    road.settle();
    road.press("Measuring and sorting");
    road.waitUntil("the download", [&] { return canPlay(road, "Measuring and sorting"); });
    road.settle();
    road.picture("302-harder");
    road.pressStyled("Button_Course_Back");
}

STATION(310, search)
{
    road.type("Find an activity", "ang");
    road.waitFor("Angles");
    road.settle();
    road.picture("310-search");
    road.press("Angles");
    road.press("‹ Back");
    road.waitFor("Angles");
    road.type("Find an activity", " ");
    road.waitFor("Sorting");
}

STATION(320, update)
{
    road.press("Update");
    road.waitFor("Ready to download");
    road.settle();
    road.picture("320-update");
    road.press("Get everything");
    road.waitUntil("everything", [&] { return !road.isInSight("Sorting"); });
    road.settle();
    road.picture("321-updated");
    road.press("Activities");
    road.waitFor("Sorting");
}

// A task lies over the course until it is done; then the row shows the score.
STATION(440, task)
{
    road.press("Maths club");
    road.press("Homework");
    road.waitFor("Adding to 20");
    road.settle();
    road.picture("440-task");
    if (!canPlay(road, "Adding to 20"))
        road.press("Adding to 20");
    road.waitUntil("the download", [&] { return canPlay(road, "Adding to 20"); });
    road.press("Adding to 20");
    for (int question = 1; question <= 10; ++question) {
        road.waitFor(QString("Question %1 of 10").arg(question));
        answer(road, true);
        road.press(question < 10 ? "Next question" : "See how I did");
    }
    road.waitFor("10 of 10 right");
    road.settle();
    road.picture("441-summary");
    road.press("Close"); // the credits for the high score
    road.press("‹ Back");
    road.waitFor("Sharing"); // the panel gives the topics back
    road.settle();
    road.press("Adding");
    road.waitFor("Perfect!");
    road.settle();
    road.picture("442-score");
    road.press("Homework");
    road.press("Maths club");
    road.waitFor("Sorting");
    road.settle();
}
