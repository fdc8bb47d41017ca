// What the central model knows of the class on the screen: downloads, tasks, assessments, results, points.

#include "app/actions/HeaderActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "courses/DownloadActions.h"
#include "courses/WrenfoldModel.h"

namespace courses {

using namespace app::HeaderActions;
using Recheck = AssetsUtils::Recheck;

// Writes requireUpdate anew from what the utility finds. Its callers here follow it with
// countDownloads, so that the header and the tasks agree with the new flags.
void WrenfoldModel::lookForPackage(ActivityDataMergeInfo& activity, Recheck recheck)
{
    if (!activity.IsMobile)
        return;
    activity.requireUpdate = m_assets && !m_assets->checkIsDownloaded(ActivityPackage::of(activity), recheck);
    // This can only clear the mark, never set it: a row stays marked as downloading while its
    // package is missing and loses the mark as soon as the package is found.
    activity.downloading = activity.downloading && activity.requireUpdate;
}

// Tasks are counted with them: without a connection only those whose packages are there can be played.
void WrenfoldModel::countDownloads()
{
    const int count = m_index.missingPackages();
    if (count != m_totalDownloadNo)
        setTotalDownloadNo(count);
    // Done even when the count is unchanged, since the same number may stand for other packages:
    // one has come, another has gone, and different tasks can be played.
    m_taskCounts = m_index.markTasks(m_tasks);
    if (m_assets)
        m_assets->saveMobileActivities();
}

void WrenfoldModel::setTotalDownloadNo(int count)
{
    m_totalDownloadNo = count;
    runCommander(UPDATE_HEADER_DOWNLOAD, count);
}

// Sets flags on the shared records and nothing else. It neither counts nor redraws, so the caller
// has to see to the display.
ActivityPointer WrenfoldModel::showDownloadingActivity(int activityId, const QString& cultureCode,
                                                       bool downloading)
{
    const ActivityPointer found = m_index.activity(activityId, cultureCode);
    if (!found)
        return {};
    // Other cultures that wait for the same package show it too.
    for (const ActivityPointer& activity : m_index.activitiesOf(activityId)) {
        // If en-GB and en-US are both mapped to en-US, a download asked for by the en-GB row marks
        // both.
        if (activity->mappedCultureCode == found->mappedCultureCode)
            activity->downloading = downloading;
    }
    return found;
}

// Looks at the records first, then counts and redraws, and reads its answer last from the record
// that the loop has brought up to date.
WrenfoldModel::Downloaded WrenfoldModel::showDownloadedActivity(int activityId,
                                                                const QString& mappedCultureCode)
{
    // Comes before every lookup below, and also when no class is loaded, because the utility is
    // kept from one class to the next.
    if (m_assets)
        m_assets->forgetMissingPackages();
    if (!m_hasIndex)
        return Downloaded::NotInClass;
    const ActivityPointer found = m_index.activity(activityId, mappedCultureCode);
    // Goes through the whole class and not just this activity, as HTML rows of other activities
    // may become playable too.
    for (const ActivityPointer& activity : m_index.records()) {
        const bool isThisOne =
            activity->objectId == activityId && activity->mappedCultureCode == mappedCultureCode;
        if (isThisOne) {
            // Cleared by hand, because lookForPackage would keep the mark after a failed download,
            // when the package is still missing.
            activity->downloading = false;
            lookForPackage(*activity, Recheck::Culture);
        } else if (found && found->IsHtml && activity->IsHtml && activity->requireUpdate) {
            // May have waited only for a framework that has come with this one.
            lookForPackage(*activity, Recheck::None);
        }
    }
    countDownloads();
    runCommander(app::StudentAreaActions::SHOW_CURRENT_VIEW_CONTENT, true);

    if (!found)
        return Downloaded::NotInClass;
    return found->requireUpdate ? Downloaded::StillMissing : Downloaded::Yes;
}

QList<app::FileEntry> WrenfoldModel::getActDownloadFiles(const ActivityPackage& package) const
{
    return m_assets ? m_assets->getDownloadFileList(package) : QList<app::FileEntry>();
}

void WrenfoldModel::reDownloadedActivity(int activityId)
{
    // Only the id is known here, so every culture of the activity is looked at again.
    for (const ActivityPointer& activity : m_index.activitiesOf(activityId)) {
        activity->downloading = false;
        lookForPackage(*activity, Recheck::Culture);
    }
    countDownloads();
    // Sent after the count, so that whoever acts on it finds the new flags and numbers.
    runCommander(app::SharedActions::REDOWNLOAD_ACTIVITY);
}

void WrenfoldModel::testDownloadActivities(int count)
{
    if (!m_hasIndex || count == 0)
        return;
    QStringList keys;
    for (const ActivityPointer& activity : m_index.records()) {
        // The size is compared for inequality, so a negative count is never reached: 3 stops after
        // three keys, -1 lists every missing package.
        if (activity->requireUpdate && keys.size() != count)
            keys << activity->key();
    }
    runCommander(DownloadActions::DOWNLOAD_TESTCOLLECTION_LIST, keys);
}

void WrenfoldModel::updateTaskList(const Tasks& tasks)
{
    taskChanged = true;
    // Kept so that countDownloads can mark the same tasks again when packages come or go.
    m_tasks = tasks;
    // Has to precede updateHeaderLock, which decides by these counts.
    m_taskCounts = m_index.markTasks(m_tasks);
    updateHeaderLock();
}

void WrenfoldModel::updateAssessmentDisplay(const Assessments& assessments)
{
    assessmentChanged = true;
    m_assessments = assessments;
    // hasHtmlAssessment reads each entry without a check, so null ones must be gone before the
    // header lock is worked out.
    m_assessments.removeAll(nullptr);
    // Offline the lock depends on downloaded tasks alone, so assessments can't change it.
    if (!isOffline())
        updateHeaderLock();
    // Set before the call below, as the course view waits for this flag when online.
    m_isAssessmentReady = true;
    showCourseViewWithData();
}

bool WrenfoldModel::hasHtmlAssessment() const
{
    return std::any_of(m_assessments.begin(), m_assessments.end(), [](const auto& assessment) {
        return assessment->IsHtmlReady && assessment->AvailableToUTC.isValid();
    });
}

// What is to be done comes before the games of the header.
void WrenfoldModel::updateHeaderLock()
{
    // With two mobile tasks and neither of them downloaded, the header is locked online but free
    // offline, where the tasks can't be played.
    const bool hasWork = isOffline() ? downloadTaskCount() > 0 : mobileTaskCount() > 0 || hasHtmlAssessment();
    runCommander(LOCK_HEADER, hasWork);
}

void WrenfoldModel::showResults(const ActivityResults& activityResults, const TestResults& testResults)
{
    for (const auto& result : activityResults)
        updateActivityMergeItemScore(result);
    for (const auto& result : testResults)
        updateGroupMergeItemScore(result);
}

void WrenfoldModel::updateActivityMergeItemScore(
    const std::shared_ptr<app::wire::StudentActivityResult>& result)
{
    if (result)
        m_index.showResult(result);
}

void WrenfoldModel::updateGroupMergeItemScore(const std::shared_ptr<app::wire::StudentTestResult>& result)
{
    if (result)
        m_index.showResult(result);
}

// The store on the device keeps the result and answers with the record to be shown.
void WrenfoldModel::updateCompletedActivityResult(int percent, int activityId, int classroomId, int taskId)
{
    if (activityId <= 0)
        return;
    runCommander(StudentCourseActions::STORE_OFFLINE_COMPLETED_ACTIVITY_RESULT, activityId, percent);
    if (taskId > 0)
        runCommander(StudentCourseActions::REMOVE_TASK, classroomId, taskId);
}

// A result for another class than the current one is dropped together with its task. An activity's
// result is kept in that case, since it is stored without a class.
void WrenfoldModel::updateCompletedTestResult(int percent, int testCollectionId, int classroomId, int taskId)
{
    if (testCollectionId <= 0 || classroomId != m_classId)
        return;
    runCommander(StudentCourseActions::STORE_OFFLINE_COMPLETED_TEST_RESULT, classroomId, testCollectionId,
                 percent);
    if (taskId > 0)
        runCommander(StudentCourseActions::REMOVE_TASK, classroomId, taskId);
}

// Null is allowed and shows 0 points in the header.
void WrenfoldModel::setWeeklyStats(const WeeklyStatisticsPointer& weeklyStats)
{
    m_weeklyStats = weeklyStats;
    runCommander(UPDATE_HEADER_POINT, weeklyStats ? weeklyStats->WeeklyPoints : 0);
}

void WrenfoldModel::appendWeeklyPoint(double points)
{
    // Written as a negation so that NaN is turned away along with zero and negative points.
    if (!m_weeklyStats || !(points > 0))
        return;
    // Fractions are cut off: 2.9 adds 2, and 0.5 adds nothing. The shared record itself is
    // changed, then sent through setWeeklyStats to refresh the header.
    m_weeklyStats->WeeklyPoints += int(points);
    setWeeklyStats(m_weeklyStats);
}

} // namespace courses
