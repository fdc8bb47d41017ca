/*
 * Holds the class on display and decides from incoming messages what has to be loaded, rebuilt or
 * shown. A refresh either has a new course file loaded, asks the store for the class data, or
 * updates tasks and results in place. The first two ways end in updateCurrentClassDisplay(), which
 * builds the index. The flags for a course awaited, an index built and data ready link these
 * steps, and the clean-up methods reset them in nested layers.
 */
#include "courses/WrenfoldModel.h"

#include "app/actions/ActivityCommanderEnum.h"
#include "app/actions/HeaderActions.h"
#include "app/actions/PlayerActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "app/actions/TestActions.h"
#include "app/logging/Log.h"
#include "courses/DownloadActions.h"
#include "courses/StudentAssetActions.h"
#include "platform/style/Texts.h"
#include "preferences/UserPreferenceKeyEnums.h"

namespace courses {

namespace Course = StudentCourseActions;
namespace Navigator = app::StudentAreaActions;
namespace Key = preferences::UserPreferenceKeyEnums;
using app::ActivityCommanderEnum::ACTIVITYRESULT;
using app::ActivityCommanderEnum::TESTRESULT;
using app::HeaderActions::UPDATE_HEADER_POINT;
using app::SharedActions::SWITCH_TO_OFFLINE;

WrenfoldModel::WrenfoldModel(app::Commander& commander, std::shared_ptr<AssetsUtils> assets)
    : m_assets(std::move(assets))
{
    setCommander(&commander);
}

void WrenfoldModel::registerLocalCommanderActions(app::Commander& commander)
{
    using namespace app::SharedActions;
    using Model = WrenfoldModel;
    // What is registered here has to match the signature of its action; handlers leave a parameter
    // unnamed where they have no use for it.
    commander.registerAction(Course::UPDATE_ASSESSMENTS, this, &Model::updateAssessmentDisplay);
    commander.registerAction(UPDATE_TASK_STATUS, this, &Model::updateTaskStatus);
    commander.registerAction(APPEND_WEEKLY_POINT, this, &Model::appendWeeklyPoint);
    commander.registerAction(Course::MOBILE_INIT_DATA_READY, this, &Model::mobileInitDataReady);
    commander.registerAction(Course::GET_REFRESH_DATA, this, &Model::updateClassDataResult);
    commander.registerAction(StudentAssetActions::LOAD_COURSE_ACTION, this, &Model::onLoadCourseUpdate);
    commander.registerAction(Course::UPDATE_CURRENT_CLASS_DATA, this, &Model::updateCurrentClassDisplay);
    commander.registerAction(Navigator::RESET_CLASS_DATA, this, &Model::resetClassData);
    commander.registerAction(CLEAR_CLASS_SWITCH_ONLINE, this, &Model::clearCurrentClass);
    commander.registerAction(TESTRESULT, this, &Model::updateCompletedTestResult);
    commander.registerAction(ACTIVITYRESULT, this, &Model::updateCompletedActivityResult);
    commander.registerAction(Course::UPDATE_COMPLETED_ACTIVITY_SCORE_DISPLAY, this,
                             &Model::updateActivityMergeItemScore);
    commander.registerAction(Course::UPDATE_COMPLETED_TEST_SCORE_DISPLAY, this,
                             &Model::updateGroupMergeItemScore);
    commander.registerAction(SWITCH_TO_OFFLINE, this, &Model::switchOfflineStatus);
}

void WrenfoldModel::registerTestCommanderActions(app::Commander& commander)
{
    // Outside a QA environment the action has no handler in this model.
    if (app::isQAEnvironment())
        commander.registerAction(app::TestActions::TEST_DOWNLOAD_ACTIVITIES, this,
                                 &WrenfoldModel::testDownloadActivities);
}

void WrenfoldModel::cleanUp()
{
    // Leaves the base class first, then drops the shared helpers. The ids of class and course are
    // not reset here.
    ComponentBaseClass::cleanUp();
    m_assets.reset();
    m_config.reset();
    cleanCurrentClassData();
}

QVariantList WrenfoldModel::maxQuestionRules() const
{
    // Without user preferences there are no rules, and the year group below is 0.
    return userPref() ? amf::toList(userPref()->getPreference(Key::MAX_QUESTIONS_RULES)) : QVariantList();
}

int WrenfoldModel::YearGroupEnum() const
{
    return userPref() ? amf::toInt(userPref()->getPreference(Key::YEAR_GROUP_ENUM)) : 0;
}

QString WrenfoldModel::currentCourseURL() const
{
    // The address was put there by onLoadCourseUpdate(). It is empty without a course, so any
    // address in the next refresh counts as new and is loaded.
    return m_course ? m_course->objectInformation.toString() : QString();
}

void WrenfoldModel::mobileInitDataReady(int themeId, const QVariantList&,
                                        const WeeklyStatisticsPointer& weeklyStats)
{
    runCommander(DownloadActions::DOWNLOAD_SKY_ASSETS);
    runCommander(DownloadActions::DOWNLOAD_BACKGROUND_ASSETS, themeId);
    setWeeklyStats(weeklyStats);
    runCommander(Navigator::INIT_CLASS_DATA_READY);
}

void WrenfoldModel::updateClassDataResult(int classroomId, const QString& courseUrl, int courseId,
                                          const QVariantList&, const WeeklyStatisticsPointer& weeklyStats,
                                          const ActivityResults& activityResults,
                                          const TestResults& testResults, const Tasks& tasks)
{
    setWeeklyStats(weeklyStats);
    // Has to come before m_awaitedCourse is set: a change of class clears that field, and the file
    // would then be turned away on arrival.
    setCurrentClass(classroomId, courseId);
    // A new address ends the method here. The tasks and results of this message are not used; they
    // come again with UPDATE_CURRENT_CLASS_DATA once the course is loaded.
    if (!courseUrl.isEmpty() && courseUrl != currentCourseURL()) {
        m_awaitedCourse = courseUrl;
        runCommander(Navigator::LOAD_COURSE_CONTENT, courseUrl, courseId);
        return;
    }
    // Happens for instance when another class uses the same course: the course is kept, but
    // setCurrentClass() has thrown the index away.
    if (!m_hasIndex) {
        runCommander(Course::GET_CURRENT_CLASS_DATA);
        return;
    }
    updateTaskList(tasks);
    showResults(activityResults, testResults);
    m_isClassDataReady = true;
    showCourseViewWithData();
}

// The rows of the class before go at once: what is played from them would come under its name.
void WrenfoldModel::setCurrentClass(int classroomId, int courseId)
{
    m_courseId = courseId;
    // The new id is stored in any case, and the rows are cleared only if it differs. A refresh of
    // the same class thus keeps its index.
    if (std::exchange(m_classId, classroomId) == classroomId)
        return;
    cleanUpCurrentClassCourseDisplayData();
    runCommander(Navigator::SHOW_CURRENT_VIEW_CONTENT, false, true);
}

// The student may have gone to another class while the file was on its way.
void WrenfoldModel::onLoadCourseUpdate(const CourseNode& course, const QString& courseUrl, int)
{
    if (courseUrl != m_awaitedCourse)
        return;
    // Also clears m_awaitedCourse, so a second arrival of the same file is ignored. It resets
    // m_isCourseMissing too, which is why that flag is set only afterwards.
    cleanUpCourseDisplayData();
    if (!course) {
        m_isCourseMissing = true;
        runCommander(Navigator::SHOW_CURRENT_VIEW_CONTENT, false, true);
        return;
    }
    m_course = course;
    // Later refreshes compare their address with this one; without it the course would be loaded
    // each time.
    m_course->objectInformation = courseUrl;
    m_course->objectName = style::text("Topics");
    runCommander(Course::GET_CURRENT_CLASS_DATA);
}

void WrenfoldModel::updateCurrentClassDisplay(int classroomId, const QVariantList& excludedUnitIds,
                                              const MobileActivities& mobileActivities,
                                              const ActivityResults& activityResults,
                                              const TestResults& testResults, const Tasks& tasks)
{
    // The message has no course id, so the one known from the last refresh or reset is passed on
    // unchanged.
    setCurrentClass(classroomId, m_courseId);
    // A class without a course shows an empty one.
    if (!m_course) {
        m_course = std::make_shared<GenericCourse>();
        m_course->objectName = style::text("Topics");
    }
    m_course->objectId = m_courseId;
    // The index is built from the course and has to stand before the packages, results and tasks
    // below are matched with its records.
    m_index = CourseIndex(*m_course, classroomId, excludedUnitIds);
    m_hasIndex = true;
    m_index.setMobileActivities(mobileActivities);
    for (const ActivityPointer& activity : m_index.records())
        lookForPackage(*activity, AssetsUtils::Recheck::None);
    countDownloads();
    showResults(activityResults, testResults);
    updateTaskList(tasks);
    runCommander(DownloadActions::REFRESH_DOWNLOADING_ITEMS);
    m_isClassDataReady = true;
    showCourseViewWithData(true);
}

void WrenfoldModel::showCourseViewWithData(bool reset)
{
    // A reset asked for while the class is incomplete is remembered. If true comes first and false
    // completes the class, the view is still reset, once, and the flag is cleared.
    m_isResetPending = m_isResetPending || reset;
    if (isClassComplete())
        runCommander(Navigator::SHOW_CURRENT_VIEW_CONTENT, false, std::exchange(m_isResetPending, false));
}

void WrenfoldModel::resetClassData(int classroomId, const QString& courseUrl, int courseId)
{
    cleanAssessmentDisplayData();
    // A negative id means the current class: its course and index stay, and only assessments and
    // tasks are cleared before the refresh. If no class has been chosen either, nothing is asked.
    if (classroomId < 0) {
        if (m_classId < 0)
            return;
        cleanUpCurrentClassTaskDisplayData();
        runCommander(Navigator::REFRESH_CLASS_DATA, m_classId, m_courseId);
        return;
    }
    // The current class chosen again means: load its course anew.
    if (classroomId == m_classId || courseUrl != currentCourseURL())
        cleanUpCourseDisplayData();
    setCurrentClass(classroomId, courseId);
    // Sent last, so that the answer finds the old data cleared and the new ids in place.
    runCommander(Navigator::REFRESH_CLASS_DATA, classroomId, courseId);
}

void WrenfoldModel::clearCurrentClass()
{
    // With the id at 0, the next class with another id counts as a change, even if it is the one
    // shown before.
    m_classId = 0;
    cleanCurrentClassData();
}

void WrenfoldModel::switchOfflineStatus(bool isOffline)
{
    // Only going offline needs work here; a message that the student is online again changes
    // nothing.
    if (!isOffline)
        return;
    runCommander(DownloadActions::CANCEL_DOWNLOAD_ACTIVITY);
    runCommander(app::PlayerActions::REFRESH_ACTIVITY, true);
    updateHeaderLock();
    runCommander(Navigator::REFRESH_OFFLINE_COURSE_VIEW);
    runCommander(UPDATE_HEADER_POINT, qQNaN());
}

void WrenfoldModel::cleanCurrentClassData()
{
    // The widest of the clean-ups: statistics, assessments and the course with all that hangs on
    // it.
    setWeeklyStats({});
    cleanAssessmentDisplayData();
    cleanUpCourseDisplayData();
}

void WrenfoldModel::cleanAssessmentDisplayData()
{
    m_assessments = {};
    m_isAssessmentReady = false;
}

void WrenfoldModel::cleanUpCourseDisplayData()
{
    // Drops the course itself as well, while the method below keeps it for a class that shares it.
    m_course.reset();
    cleanUpCurrentClassCourseDisplayData();
}

void WrenfoldModel::cleanUpCurrentClassCourseDisplayData()
{
    m_awaitedCourse.clear();
    m_isCourseMissing = false;
    // Comes before the index is emptied, because it still marks the tasks in that index.
    cleanUpCurrentClassTaskDisplayData();
    m_index = {};
    m_hasIndex = false;
    setTotalDownloadNo(0);
}

void WrenfoldModel::cleanUpCurrentClassTaskDisplayData()
{
    m_tasks = {};
    // Marking with the empty list brings the counts into line with m_tasks. The data then count as
    // not ready until a refresh or the store delivers them.
    m_taskCounts = m_index.markTasks(m_tasks);
    taskChanged = true;
    m_isClassDataReady = false;
}

} // namespace courses
