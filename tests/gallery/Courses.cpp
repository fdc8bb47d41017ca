/*
 * Fills a gallery page with single list rows in many states, without a list around them. Plain
 * examples are turned into data records, the records are hung on course nodes, and showRow binds
 * each node to a renderer of its own. The left column holds activities. The right column holds
 * groups and a topic, each drawn by two renderers, with two assessments below. All rows stand in
 * one scaled group, so their coordinates are those before scaling.
 */
#include "courseviews/Classroom.h"
#include "courseviews/CourseItemRenderers.h"
#include "gallery/Pages.h"

using namespace courses;

// A row that shows one item, as a list would.
template <typename Row>
static void showRow(display::Group& page, double x, double y, const QVariant& item, bool isPressed = false)
{
    // Row needs bind(), setPos() and a pressed signal that takes a pointer event.
    auto& row = page.make<Row>();
    row.bind(0, item);
    row.setPos(x, y);
    // The press comes after bind(), so that it meets a row that has its item. No release follows
    // it.
    if (isPressed) {
        display::PointerEvent event;
        emit row.pressed(event);
    }
}

// The defaults describe an unplayed activity that is present on the device, so an example names
// just what differs from that.
struct Example
{
    QString name;
    int score = 0;
    bool isMobile = true;
    bool isMissing = false;
    bool isDownloading = false;
    bool isPressed = false;
};

static std::shared_ptr<ActivityDataMergeInfo> recordOf(const Example& example)
{
    auto record = std::make_shared<ActivityDataMergeInfo>();
    record->IsMobile = example.isMobile;
    record->requireUpdate = example.isMissing;
    record->downloading = example.isDownloading;
    record->mostRecentAttemptScore = example.score;
    return record;
}

void showCourseRows(display::Group& page)
{
    display::Group& rows = page.make<display::Group>();
    rows.setScales(0.62, 0.62);
    // Scores stand in neighbouring pairs, 49 and 50, 84 and 85, 99 and 100, so a look that changes
    // between them shows in adjacent rows.
    const QList<Example> activities{{.name = "Not played yet"},
                                    {.name = "One of a hundred", .score = 1},
                                    {.name = "Nearly half", .score = 49},
                                    {.name = "Half", .score = 50},
                                    {.name = "Not quite great", .score = 84},
                                    {.name = "Great", .score = 85},
                                    {.name = "Nearly perfect", .score = 99},
                                    {.name = "Perfect", .score = 100},
                                    {.name = "Pressed", .score = 60, .isPressed = true},
                                    {.name = "Missing", .isMissing = true},
                                    {.name = "On its way", .isMissing = true, .isDownloading = true},
                                    {.name = "Never on this device", .isMobile = false},
                                    {.name = "Never here, pressed", .isMobile = false, .isPressed = true}};
    double y = 10;
    for (const Example& example : activities) {
        const CourseNode node = Classroom::activity(1, example.name);
        node->data = recordOf(example);
        showRow<courseviews::CourseCategoryItemRenderer>(rows, 40, y, QVariant::fromValue(node),
                                                         example.isPressed);
        y += 76;
    }
    y = 10;
    for (const QString name : {"Test", "Are you ready?", "A topic", "Test, missing"}) {
        const bool isTopic = name == "A topic", isMissing = name.contains("missing");
        // The last group is titled "Test" like the first, so the two differ in their activities'
        // records and not in their caption.
        const CourseNode node =
            isTopic ? Classroom::topic(1, name, {}) : Classroom::group(1, isMissing ? "Test" : name, 2, {});
        std::shared_ptr<IGroupDataMergeInfo> record;
        if (isTopic)
            record = std::make_shared<TopicDataMergeInfo>();
        else
            record = std::make_shared<GroupDataMergeInfo>();
        record->mostRecentAttemptScore = 70;
        for (int i = 0; i < 3; ++i) {
            // The name can stay empty, since recordOf doesn't read it.
            const auto activity = recordOf({.name = {}, .isMissing = isMissing});
            activity->objectId = i;
            record->activities.append(activity);
        }
        node->data = record;
        showRow<courseviews::CourseCategoryItemRenderer>(rows, 1040, y, QVariant::fromValue(node));
        // The second renderer's rows start below the four of the first: those stand at y = 10 to
        // 238, these at 324 to 552.
        showRow<courseviews::AssignTaskItemRenderer>(rows, 1040, y + 4 * 76 + 10, QVariant::fromValue(node));
        y += 76;
    }
    // The loop leaves y at 314, so this gives 648, which is 96 below the last row above. A fifth
    // name in the loop needs a larger factor here and in the offset above.
    y += 4 * 76 + 30;
    for (const bool isReady : {true, false}) {
        auto assessment = std::make_shared<app::wire::EmberwingScheduledChallengeInfo>();
        assessment->AvailableToUTC = QDateTime(QDate(2026, 3, 5), QTime(12, 0), Qt::UTC);
        assessment->IsHtmlReady = isReady;
        showRow<courseviews::AssignAssessmentItemRenderer>(rows, 1040, y, QVariant::fromValue(assessment));
        y += 76;
    }
}
