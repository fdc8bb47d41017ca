/*
 * Turns commands from the bus into calls on the ActivityViewer and sends a few commands back. The
 * two opening commands pack their arguments into a model and hand it to open(), which asks for the
 * settings, reports the task status, starts the work and only then switches the selected view. The
 * other handlers close, refresh or go back in that same viewer, or pass on the connection state.
 */
#include "player/ActivityNavController.h"

#include "app/actions/ActivityCommanderEnum.h"
#include "app/actions/PlayerActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "app/models/ViewTypeEnum.h"

namespace player {

namespace Shared = app::SharedActions;
namespace StudentArea = app::StudentAreaActions;

ActivityNavController::ActivityNavController(const Surroundings& surroundings,
                                             display::DisplayObject& parentContainer)
    : m_parentContainer(parentContainer)
    , m_view(surroundings)
{
    m_parentContainer.add(m_view);
    setCommander(&surroundings.commander);
}

void ActivityNavController::registerLocalCommanderActions(app::Commander& commander)
{
    using This = ActivityNavController;
    commander.registerAction(Shared::GET_CONNECTION_STATUS, this, &This::tellConnection);
    commander.registerAction(Shared::OPEN_ACTIVITY_COMMAND, this, &This::openActivity);
    commander.registerAction(Shared::OPEN_GROUP_COMMAND, this, &This::openGroup);
    commander.registerAction(app::PlayerActions::REFRESH_ACTIVITY, this, &This::refresh);
    commander.registerAction(app::PlayerActions::ACTIVITY_BACK, this, &This::goBack);
    commander.registerAction(Shared::LOG_OFF, this, &This::closeActivity);
}

void ActivityNavController::cleanUp()
{
    m_view.closeActivity();
    ComponentBaseClass::cleanUp();
}

void ActivityNavController::open(const UserTaskInfoModel& work, const std::function<void()>& start)
{
    // The student area answers at once with the settings for this student.
    runCommander(StudentArea::RETRIEVE_ACTIVITY_VIEW_SETTINGS);
    // The status is true for work without a task: a taskId of 0 sends true, a taskId of 7 sends
    // false.
    runCommander(Shared::UPDATE_TASK_STATUS, !work.isTask);
    // This runs before open() returns, so the callers' lambdas may capture their local model by
    // reference.
    start();
    runCommander(StudentArea::CHANGE_SELECTED_VIEW, app::ViewTypeEnum::ACTIVITY);
}

static void fill(UserTaskInfoModel& work, int unitId, const QString& topicName, int courseId, int classId,
                 int taskId)
{
    // Only a positive taskId makes the work a task; 0 and negative numbers are stored but count as
    // none.
    work.isTask = taskId > 0;
    work.taskId = taskId;
    work.classId = classId;
    work.courseId = courseId;
    work.unitId = unitId;
    work.topicName = topicName;
}

void ActivityNavController::openActivity(int activityId, int versionNumber, const QString& locale, int unitId,
                                         const QString& topicName, int courseId, int classId, bool isHtml,
                                         const app::HtmlFrameworkVersion& htmlVersion, int taskId)
{
    ActivityInfoModel activity;
    fill(activity, unitId, topicName, courseId, classId, taskId);
    activity.activityId = activityId;
    activity.versionNumber = versionNumber;
    activity.locale = locale;
    activity.isHtml = isHtml;
    activity.htmlVersion = htmlVersion;
    open(activity, [&] { m_view.startActivity(activity); });
}

void ActivityNavController::openGroup(int testCollectionId, const courses::CourseNodes& items, int unitId,
                                      const QString& topicName, int courseId, int classId, int taskId)
{
    TestInfoModel test;
    fill(test, unitId, topicName, courseId, classId, taskId);
    test.testCollectionId = testCollectionId;
    // The order of the items is kept. An empty item, or one with other data than
    // ActivityDataMergeInfo, is left out, so the test may become shorter than the list or even
    // empty, and is started all the same.
    for (const courses::CourseNode& item : items) {
        const auto info = item ? item->dataAs<courses::ActivityDataMergeInfo>() : nullptr;
        if (!info)
            continue;
        // These entries carry only what belongs to the single activity; unit, topic, course, class
        // and task are set on the test alone.
        ActivityInfoModel activity;
        activity.activityId = info->objectId;
        activity.versionNumber = info->Version;
        activity.locale = info->mappedCultureCode;
        activity.isHtml = info->IsHtml;
        activity.htmlVersion = info->htmlVersioning;
        test.activities.append(activity);
    }
    open(test, [&] { m_view.startTest(test); });
}

void ActivityNavController::refresh(bool isOffline)
{
    // A refresh that comes while the container is hidden is dropped, not put off until it shows
    // again.
    if (m_parentContainer.isVisible())
        m_view.refreshActivityView(isOffline);
}

void ActivityNavController::goBack()
{
    // The viewer is asked first, and the switch goes out on the bus only when it answers true.
    if (m_view.hardwareBackBtn())
        runCommander(app::ActivityCommanderEnum::SWITCH_TO_WF_EVENT);
}

void ActivityNavController::tellConnection(bool hasInternet)
{
    runCommander(app::ActivityCommanderEnum::CONNECTION_DETECT, hasInternet);
}

} // namespace player
