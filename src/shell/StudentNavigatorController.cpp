/*
 * Turns actions from the bus into switches of the student area and into requests to the course
 * data. A switch goes through changeSelectedView, which prepares the content on first use, lets
 * the view switch, and then has showCurrentViewContent fill it if the area is ready and the data
 * are there. m_preparedViews records which contents may be reset or filled, and m_hasData whether
 * the student's data ever came, which decides how failures and offline refreshes are met.
 * Returning from the player or an assessment switches first and then asks for fresh data.
 */
#include "shell/StudentNavigatorController.h"

#include "app/actions/ActivityCommanderEnum.h"
#include "app/actions/FlurryActions.h"
#include "app/actions/HeaderActions.h"
#include "app/actions/MessageActions.h"
#include "app/actions/PlayerActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "app/models/MainConfigModel.h"
#include "app/models/ViewTypeEnum.h"

namespace shell {

namespace View = app::ViewTypeEnum;
using namespace app::StudentAreaActions;
using namespace app::PlayerActions;
namespace Shared = app::SharedActions;
namespace Player = app::ActivityCommanderEnum;

StudentNavigatorController::StudentNavigatorController(StudentNavigatorView& view, const Core& core,
                                                       const Subsystems& subsystems,
                                                       const Subsystems::Results& results)
    : m_view(view)
    , m_config(core.config)
{
    setCommander(&core.commander);
    m_view.setCommander(&core.commander);
    // Without a factory m_parts stays empty, which is why the methods below test courses and
    // player before use. The activity is given its place directly and so is not among the boxes.
    if (subsystems.student)
        m_parts = subsystems.student(core, results, *view.content(View::ACTIVITY));
    QList<std::pair<QString, display::DisplayObject*>> boxes;
    for (const QString& type : {View::COURSE, View::DOWNLOAD, View::PROBLEM_SOLVING}) {
        if (IContentView* content = contentView(type))
            boxes.append({type, &content->box()});
    }
    // The view takes its number of timer ticks from this list when creation starts, so the boxes
    // must be handed over before that.
    m_view.setBoxes(boxes);
    setConfig(core.config.courseConfig());
}

void StudentNavigatorController::registerLocalCommanderActions(app::Commander& commander)
{
    using This = StudentNavigatorController;
    commander.registerAction(CHANGE_SELECTED_VIEW, this, &This::changeSelectedView);
    commander.registerAction(SHOW_CURRENT_VIEW_CONTENT, this, &This::showCurrentViewContent);
    commander.registerAction(INIT_CLASS_DATA_READY, this, &This::initClassDataReady);
    commander.registerAction(REFRESH_CLASS_DATA, this, &This::refreshClassData);
    commander.registerAction(REFRESH_OFFLINE_COURSE_VIEW, this, &This::refreshOfflineCourseView);
    commander.registerAction(LOAD_COURSE_CONTENT, this, &This::loadCourseContent);
    commander.registerAction(Shared::SWITCH_CLASS, this, &This::switchClass);
    commander.registerAction(Shared::UPDATE_USER_TOKEN, this, &This::updateUserToken);
    commander.registerAction(Shared::RETRIEVE_ASSESSMENTS, this, &This::retrieveAssessments);
    commander.registerAction(DOWNLOAD_THEME_FILES, this, &This::downloadThemeFiles);
    // Closing an assessment leads back to the student view last shown; the two actions after it
    // always lead to the course.
    commander.registerAction(Shared::CLOSE_ASSESSMENT, this, &This::returnToStudent);
    commander.registerAction(Shared::CLOSE_QUORRA_WITH_REFRESH, this, &This::returnToCourse);
    commander.registerAction(Player::SWITCH_TO_WF_EVENT, this, &This::returnToCourse);
    commander.registerAction(Player::REDOWNLOADACTIVITYEVENT, this, &This::redownloadActivity);
    commander.registerAction(RETRIEVE_ACTIVITY_VIEW_SETTINGS, this, &This::updatePlayerSettings);
    commander.registerAction(ACTIVATE_STUDENT, this, &This::activate);
    commander.registerAction(Shared::LOGIN_ERROR_HANDLER, this, &This::offerToAskAgain);
    commander.registerAction(app::MessageActions::SERVICECALL_GIVEN_UP, this, &This::offerToAskAgain);
}

IContentView* StudentNavigatorController::contentView(const QString& viewType) const
{
    const auto found = m_parts.views.find(viewType);
    // Null for a view without content of its own. Types in m_preparedViews have passed this test,
    // so their content is used below without another.
    return found == m_parts.views.end() ? nullptr : found->second.get();
}

void StudentNavigatorController::setConfig(const std::shared_ptr<app::CourseServiceConfigs>& config)
{
    if (m_parts.courses)
        m_parts.courses->setConfig(config);
}

void StudentNavigatorController::getHeader(int classId)
{
    if (m_parts.courses)
        m_parts.courses->getMobileInitializationData(classId);
}

void StudentNavigatorController::changeSelectedView(const QString& requested)
{
    QString viewType = requested;
    // STUDENT has no place of its own: it means the view now shown, or, from QUORRA, the one
    // before it. After COURSE and then QUORRA it gives COURSE.
    if (viewType == View::STUDENT)
        viewType = m_view.currentViewType() == View::QUORRA ? m_view.prevState() : m_view.currentViewType();
    runCommander(app::FlurryActions::LOG_PERIOD, app::FlurryLogTypeEnum::COURSE_VIEW_PERIOD,
                 viewType == View::COURSE, QVariantMap{{"isOffline", m_config.isOffline()}});

    // Must be taken before switchView, which makes the new type the current one.
    const bool isChanged = viewType != m_view.currentViewType();
    IContentView* content = contentView(viewType);
    // Each content is prepared once, at its first switch, and before it becomes visible.
    if (content && !m_preparedViews.contains(viewType)) {
        m_preparedViews.insert(viewType);
        content->prepare();
    }
    m_view.switchView(viewType);
    showCurrentViewContent(isChanged, false);
}

void StudentNavigatorController::showCurrentViewContent(bool force, bool reset)
{
    // The reset comes before the test for data, so old content is cleared even when there is
    // nothing new to show yet.
    for (const QString& type : {View::COURSE, View::DOWNLOAD}) {
        if (reset && m_preparedViews.contains(type))
            contentView(type)->resetView();
    }
    const ICourseData* courses = m_parts.courses.get();
    // A call that comes before all boxes are placed may be dropped here: the view asks again, with
    // reset, when it has finished.
    if (!m_view.isReady() || !courses || !courses->courseDataReady())
        return;
    // What was forgotten must be shown anew, or the rows of the former class would stay.
    if (!force && !reset && !courses->taskChanged())
        return;
    const QString viewType = m_view.currentViewType();
    // Types without content, which are never in the set, have nothing to fill.
    if (m_preparedViews.contains(viewType))
        contentView(viewType)->showData();
}

void StudentNavigatorController::initClassDataReady()
{
    // From now on offerToAskAgain does nothing, and an offline refresh resets the data instead of
    // asking for them the first time.
    m_hasData = true;
    setConfig(m_config.courseConfig());
    if (m_parts.courses)
        m_parts.courses->getThemeXMLData();
    // Keeps the student in the view already shown, or opens the course if there has been none.
    changeSelectedView(View::STUDENT);
    runCommander(RETRIEVE_DEFAULT_CLASS);
}

void StudentNavigatorController::switchClass(const ClassRecord& newClass)
{
    if (!newClass)
        return;
    runCommander(SET_DEFAULT_CLASS, newClass);
    // Names the class to load; the other calls of this action pass no class.
    runCommander(RESET_CLASS_DATA, newClass->ClassroomId, newClass->CourseUrl, newClass->CourseID);
}

void StudentNavigatorController::returnTo(const QString& viewType)
{
    // The switch happens even if the data cannot be renewed; under isSSO without internet a
    // message takes the place of the reset.
    changeSelectedView(viewType);
    if (m_config.isSSO() && !m_config.hasInternet())
        runCommander(Shared::LOST_CONNECTION_MSG);
    else
        runCommander(RESET_CLASS_DATA);
}

void StudentNavigatorController::returnToCourse()
{
    returnTo(View::COURSE);
}

void StudentNavigatorController::returnToStudent()
{
    returnTo(View::STUDENT);
}

void StudentNavigatorController::updateUserToken(const QString&, bool isSameSession)
{
    // The token itself is not needed here. Only a running activity within the same session is
    // refreshed.
    if (isSameSession && currentView() == View::ACTIVITY)
        runCommander(REFRESH_ACTIVITY, m_config.isOffline());
}

void StudentNavigatorController::refreshClassData(int classId, int courseId)
{
    if (m_parts.courses)
        m_parts.courses->refreshData(classId, courseId);
}

// The student's data did not come: the course view offers to ask again, and the header the way out.
void StudentNavigatorController::offerToAskAgain()
{
    if (m_hasData)
        return;
    runCommander(app::HeaderActions::SHOW_HEADER);
    // This switch also prepares the course view, so the reset in the next call reaches it even if
    // it was never opened.
    changeSelectedView(View::COURSE);
    showCurrentViewContent(false, true);
}

void StudentNavigatorController::refreshOfflineCourseView()
{
    if (!m_hasData)
        return getHeader(); // from the device
    // Other views are left as they are, so an activity is not disturbed.
    if (currentView() == View::COURSE)
        runCommander(RESET_CLASS_DATA);
}

void StudentNavigatorController::loadCourseContent(const QString& courseUrl, int courseId)
{
    if (m_parts.courses)
        m_parts.courses->loadCourseContent(courseUrl, courseId);
}

void StudentNavigatorController::retrieveAssessments(int classId)
{
    if (m_parts.courses)
        m_parts.courses->getUserScheduledChallengeList(classId);
}

void StudentNavigatorController::downloadThemeFiles(const QString& fileName, bool isTheme)
{
    if (m_parts.courses)
        m_parts.courses->getThemeAssets(fileName, isTheme);
}

void StudentNavigatorController::redownloadActivity(const QString& activityId)
{
    // An id that is not a number is passed on as 0.
    if (m_parts.courses)
        m_parts.courses->reDownloadedActivity(activityId.toInt());
}

void StudentNavigatorController::updatePlayerSettings()
{
    if (m_parts.player && m_parts.courses)
        m_parts.player->updateSettings(m_view.parentSize(), m_parts.courses->activityViewColors());
}

void StudentNavigatorController::activate(bool active)
{
    if (currentView() == View::ACTIVITY)
        runCommander(ACTIVATE_ACTIVITY, active);
}

bool StudentNavigatorController::androidBackButtonHandler()
{
    const QString viewType = currentView();
    // The course decides for itself whether it uses the key, and false is returned if it does not.
    // The other views use it in each case; before the first switch the type is empty and the last
    // branch opens the course.
    if (viewType == View::COURSE) {
        IContentView* course = contentView(View::COURSE);
        return course && course->androidBackButtonHandler();
    }
    if (viewType == View::QUORRA)
        runCommander(Shared::QUORRA_BACK_HANDLER);
    else if (viewType == View::ACTIVITY)
        runCommander(ACTIVITY_BACK);
    else
        runCommander(Shared::SWITCH_VIEW, View::COURSE);
    return true;
}

void StudentNavigatorController::cleanUp()
{
    // The player ends first, then the views, then the course data, and the navigator's own part of
    // the clean-up comes last.
    if (m_parts.player)
        m_parts.player->cleanUp();
    for (const auto& [type, content] : m_parts.views)
        content->cleanUp();
    if (m_parts.courses)
        m_parts.courses->cleanUp();
    ComponentBaseClass::cleanUp();
}

} // namespace shell
