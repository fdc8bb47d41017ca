/*
 * Runs the queue of activity packages to be downloaded. The download actions check the connection,
 * add packages and call startNext(), which hands waiting ones to the assets service; the ends of
 * downloads arrive at onCompleted() and onCancelled(), which settle the item and let the next one
 * start. Of the two timers, m_retry tries again after the service was busy, and m_verdict puts off
 * judging a failed download until the state of the connection can be relied on. Pausing and
 * resuming move items between the queue's states, while the model and the download-all button are
 * kept in step.
 */
#include "courses/ActivitiesDownloadController.h"

#include "app/actions/FlurryActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "courses/DownloadActions.h"
#include "courses/StudentAssetActions.h"

#include <QScopeGuard>

namespace courses {

using namespace app::SharedActions;
using namespace app::FlurryActions;
using namespace DownloadActions;
using app::StudentAreaActions::SHOW_CURRENT_VIEW_CONTENT;
using StudentAssetActions::DOWNLOAD_ACTIVITY_CANCEL;
using StudentAssetActions::DOWNLOAD_ACTIVITY_COMPLETED;
using State = DownloadQueue::State;
namespace Usage = app::FlurryLogTypeEnum;

static constexpr qint64 busyDelay = 1000;
// The device notices a lost connection a little later than the download does.
static constexpr qint64 verdictDelay = 2000;

ActivitiesDownloadController::ActivitiesDownloadController(IStudentAssetsService& assets,
                                                           WrenfoldModel& model, values::Clock& clock)
    : m_assets(assets)
    , m_model(model)
    , m_retry(clock, [this] { startNext(); })
    , m_verdict(clock, [this] { judgeFailure(); })
{
    setCommander(model.commander());
}

void ActivitiesDownloadController::registerLocalCommanderActions(app::Commander& commander)
{
    using Queue = ActivitiesDownloadController;
    commander.registerAction(DOWNLOAD_SINGLE_ACTIVITY, this, &Queue::downloadSingleActivity);
    commander.registerAction(DOWNLOAD_TOPIC_LIST, this, &Queue::downloadTopicList);
    commander.registerAction(DOWNLOAD_TESTCOLLECTION_LIST, this, &Queue::downloadTestCollectionList);
    commander.registerAction(DOWNLOAD_FULL_LIST, this, &Queue::downloadFullList);
    commander.registerAction(SHOW_DOWNLOAD_STATUS, this, &Queue::showStatus);
    commander.registerAction(CANCEL_DOWNLOAD_ACTIVITY, this, &Queue::cancelAll);
    commander.registerAction(REFRESH_DOWNLOADING_ITEMS, this, &Queue::refreshDownloadingItems);
    commander.registerAction(DOWNLOAD_ACTIVITY_COMPLETED, this, &Queue::onCompleted);
    commander.registerAction(DOWNLOAD_ACTIVITY_CANCEL, this, &Queue::onCancelled);
    commander.registerAction(GET_CONNECTION_STATUS, this, &Queue::detectNetworkConnectionStatus);
    commander.registerAction(PAUSE_DOWNLOAD_ACTIVITIES, this, &Queue::pause);
    commander.registerAction(RESUME_DOWNLOAD_ACTIVITIES, this, &Queue::resume);
}

void ActivitiesDownloadController::cleanUp()
{
    // Done before the base class cleans up, since it still runs commands.
    clear("logout");
    ComponentBaseClass::cleanUp();
    m_assets.cancelDownload();
}

// Logs the request even when it is refused, together with the connection state that decided it.
// The usage data is taken by value, so the additions stay in here.
bool ActivitiesDownloadController::canDownload(const QString& usageEvent, QVariantMap usage)
{
    usage["isOffline"] = m_model.isOffline();
    usage["hasInternet"] = m_model.hasInternet();
    runCommander(LOG_USAGE, usageEvent, usage);
    const bool can = !m_model.isOffline() && m_model.hasInternet();
    if (!can)
        runCommander(OFFLINE_DOWNLOAD_ACTIVITIES_MESSAGE);
    return can;
}

void ActivitiesDownloadController::downloadSingleActivity(int activityId, const QString& cultureCode)
{
    if (!canDownload(Usage::DOWNLOAD_ACTIVITY, {{"activityID", activityId}, {"cultureCode", cultureCode}}))
        return;
    add(activityId, cultureCode);
    startNext();
    showStatus();
}

void ActivitiesDownloadController::downloadTopicList(const CourseNodes& rows, int topicRowIndex)
{
    if (rows.isEmpty() || !canDownload(Usage::DOWNLOAD_TOPIC, {{"activityCount", rows.size()}}))
        return;
    // Takes the rows below the topic up to the next one whose data is not an activity, which
    // begins something else. Rows without data are skipped. An index of -1 would start at the
    // first row.
    for (const CourseNode& row : rows.mid(topicRowIndex + 1)) {
        const auto activity = row->dataAs<ActivityDataMergeInfo>();
        if (row->data && !activity)
            break;
        if (activity)
            add(activity->objectId, activity->cultureCode);
    }
    startNext();
    showStatus();
}

void ActivitiesDownloadController::downloadTestCollectionList(const QStringList& keys)
{
    if (keys.isEmpty() || !canDownload(Usage::DOWNLOAD_TEST_COLLECTION, {{"activityCount", keys.size()}}))
        return;
    for (auto key = keys.crbegin(); key != keys.crend(); ++key) {
        const ActivityPointer activity = m_model.currentClassActivityDic().value(*key);
        // Keys that the current class does not know give null and are passed over, as are
        // activities that are up to date.
        if (activity && activity->requireUpdate)
            add(activity->objectId, activity->cultureCode);
    }
    startNext();
    showStatus();
}

void ActivitiesDownloadController::downloadFullList(const CourseNodes& rows)
{
    if (rows.isEmpty() || !canDownload(Usage::DOWNLOAD_ALL, {{"activityCount", rows.size()}}))
        return;
    for (const CourseNode& row : rows) {
        if (const auto activity = row->dataAs<ActivityDataMergeInfo>())
            add(activity->objectId, activity->cultureCode);
    }
    startNext();
    // Packages that lacked nothing have already ended within startNext(). If that emptied the
    // queue, the status is worked out afresh; otherwise everything has just been asked for, and
    // the button can be told so without counting.
    if (m_queue.items().isEmpty())
        return showStatus();
    runCommander(ENABLE_DOWNLOAD_ALL_BUTTON, DownloadAllStatusEnum::DOWNLOADING_ALL);
}

// What the queue needs later is copied now: the student may have gone to another class by then.
void ActivitiesDownloadController::add(int activityId, const QString& cultureCode)
{
    const ActivityPointer activity =
        m_model.currentClassActivityDic().value(m_model.getActivityUniqueName(activityId, cultureCode));
    // The row is marked only if the queue accepted the package. Activities that are unknown to the
    // class or not for mobile devices are left out silently.
    if (activity && activity->IsMobile && m_queue.add(ActivityPackage::of(*activity), cultureCode))
        m_model.showDownloadingActivity(activityId, cultureCode);
}

// A package that lacks nothing ends within its start, so this is a loop.
void ActivitiesDownloadController::startNext()
{
    // start() can reach end(), which calls this method again. The inner call returns here and the
    // loop below takes the next item, so a long run of complete packages does not nest ever
    // deeper.
    if (m_isStarting)
        return;
    {
        // The block ends before the commands below are run, so that a command leading back here
        // finds the flag lowered and can start downloads.
        m_isStarting = true;
        const auto loop = qScopeGuard([this] { m_isStarting = false; });
        std::optional<Item> item;
        // A busy service sets m_retry going and its item back to waiting. Without the check for
        // the timer, the loop would take that same item again at once, without end. The check
        // comes first so that no item is taken from the queue in vain.
        while (!m_retry.isRunning() && (item = m_queue.start()))
            start(*item);
    }
    if (m_queue.count(State::Running) == 0)
        runCommander(LOG_PERIOD, Usage::DOWNLOAD_ACTIVITY_PERIOD, false);
    runCommander(SHOW_CURRENT_VIEW_CONTENT, true);
}

void ActivitiesDownloadController::start(const Item& item)
{
    mark(item, true);
    // Looked up only now, as files may have arrived with another package since this one was
    // queued.
    const auto files = m_model.getActDownloadFiles(item.package);
    if (files.isEmpty())
        return end(item, true);
    runCommander(LOG_PERIOD, Usage::DOWNLOAD_ACTIVITY_PERIOD, true);
    // A true result means that the service is busy: the item is treated as a cancelled one that is
    // to be tried again.
    if (m_assets.GetActivityAssets(item.package, item.cultureCode, files))
        onCancelled(item.package.activityId, item.package.cultureCode, item.cultureCode, true);
}

// Whether the package is complete only its files can tell.
void ActivitiesDownloadController::onCompleted(int activityId, const QString& mappedCultureCode,
                                               const QString&, int errorCode)
{
    const auto item = m_queue.find(activityId, mappedCultureCode);
    // The queue may have been cleared or paused while the download ran; a late result then only
    // refreshes the display.
    if (!item || item->state != State::Running)
        return lookAgain(activityId, mappedCultureCode);
    const bool isComplete = m_model.getActDownloadFiles(item->package).isEmpty();
    // The error code alone does not decide. With all files present the package is complete in
    // spite of an error; with files missing and no error it has failed at once. Only missing files
    // together with an error wait for the verdict, and the item stays Running until then.
    if (!isComplete && errorCode != 0)
        m_verdict.start(verdictDelay);
    else
        end(*item, isComplete);
}

// Without a connection the package is none the worse: it is fetched when there is one again.
void ActivitiesDownloadController::judgeFailure()
{
    // A copy of the list: end() removes the item from the queue while still using the one found
    // here.
    const auto items = m_queue.items();
    const auto failed = std::find_if(items.begin(), items.end(),
                                     [](const Item& item) { return item.state == State::Running; });
    if (failed != items.end() && m_model.hasInternet())
        return end(*failed, false);
    // Needed before pause(), which moves only the waiting items, except while a verdict is
    // pending.
    m_queue.changeAll(State::Running, State::Paused);
    pause();
}

void ActivitiesDownloadController::end(const Item& item, bool isComplete)
{
    // Removed first, so that neither startNext() nor showStatus() below still counts it. A failed
    // package is not queued again by itself; it has to be asked for anew.
    m_queue.remove(item.package);
    m_model.showDownloadedActivity(item.package.activityId, item.package.cultureCode);
    if (!isComplete) {
        const ActivityPackage& package = item.package;
        runCommander(
            LOG_ERROR, Usage::DOWNLOAD_ACTIVITY_FAILED,
            QVariant(QString("actID=%1, mappedCulture=%2").arg(package.activityId).arg(package.cultureCode)));
        runCommander(DOWNLOAD_ACTIVITY_FAILED, package.activityId, package.cultureCode);
    }
    startNext();
    showStatus();
}

void ActivitiesDownloadController::onCancelled(int activityId, const QString& mappedCultureCode,
                                               const QString&, bool isBusy)
{
    const auto item = m_queue.find(activityId, mappedCultureCode);
    if (isBusy && item) {
        // The item keeps its place in the queue's care, and startNext() starts nothing until the
        // timer has run out.
        m_queue.setState(item->package, State::Waiting);
        m_retry.start(busyDelay);
        return;
    }
    // The student may have resumed the queue while the last archive was being finished.
    if (item && item->state == State::Running)
        m_queue.setState(item->package, m_isPaused ? State::Paused : State::Waiting);
    lookAgain(activityId, mappedCultureCode);
    // The exchange settles the debt, so the question is put once, and only if something is paused
    // to be resumed.
    if (std::exchange(m_owesQuestion, false) && m_queue.count(State::Paused) > 0)
        runCommander(RESUME_DOWNLOAD_ACTIVITIES_MSG);
}

// The end of a download that the queue has given up; it may have been asked for again meanwhile.
void ActivitiesDownloadController::lookAgain(int activityId, const QString& mappedCultureCode)
{
    // The mark is taken off first and the refresh then puts back those of queued items, so a
    // package that was asked for again keeps its mark.
    m_model.showDownloadedActivity(activityId, mappedCultureCode);
    refreshDownloadingItems();
    startNext();
    showStatus();
}

void ActivitiesDownloadController::detectNetworkConnectionStatus(bool hasInternet)
{
    if (m_model.isOffline())
        return;
    // The connection can return while the paused download is still being finished, so that nothing
    // is in the state Paused yet. The question is then owed, and onCancelled() puts it once the
    // item has been paused.
    if (!hasInternet)
        pause();
    else if (m_queue.count(State::Paused) > 0)
        runCommander(RESUME_DOWNLOAD_ACTIVITIES_MSG);
    else
        m_owesQuestion = m_isPaused;
}

void ActivitiesDownloadController::pause()
{
    // Set before the download is cancelled, because onCancelled() reads it to choose between
    // Paused and Waiting.
    m_isPaused = true;
    m_owesQuestion = false;
    m_queue.changeAll(State::Waiting, State::Paused);
    m_retry.stop();
    // A pending verdict means that the download has already ended, so no cancellation will follow
    // to pause its item; that is done here.
    if (m_verdict.isRunning()) {
        m_verdict.stop();
        m_queue.changeAll(State::Running, State::Paused);
    }
    // What is being unpacked is finished first, and may be complete by then.
    m_assets.cancelDownload();
    // Only a package still being finished keeps its mark; the paused ones look idle.
    for (const Item& item : m_queue.items())
        mark(item, item.state == State::Running);
    runCommander(SHOW_CURRENT_VIEW_CONTENT, true);
    showStatus();
}

void ActivitiesDownloadController::resume(bool resume)
{
    // A student who declines to resume gives up the whole queue.
    if (!resume)
        return clear("reset");
    // Still without a connection the items stay paused, ready for a later attempt.
    if (m_model.isOffline() || !m_model.hasInternet())
        return;
    m_isPaused = false;
    m_queue.changeAll(State::Paused, State::Waiting);
    refreshDownloadingItems();
    startNext();
    showStatus();
}

void ActivitiesDownloadController::cancelAll()
{
    // The queue is emptied before the service is stopped, so a cancellation that arrives finds no
    // item to set back to waiting. With an empty queue nothing is logged.
    if (!m_queue.items().isEmpty())
        clear("cancel");
    m_assets.cancelDownload();
}

void ActivitiesDownloadController::clear(const QString& reason)
{
    // Logged before anything is removed, so the lengths tell how much was given up.
    runCommander(LOG_USAGE, Usage::CANCEL_DOWNLOAD,
                 QVariantMap{{"type", reason},
                             {"isOffline", m_model.isOffline()},
                             {"hasInternet", m_model.hasInternet()},
                             {"waitingLength", m_queue.count(State::Waiting)},
                             {"pauseLength", m_queue.count(State::Paused)}});
    m_retry.stop();
    m_verdict.stop();
    // The marks go first, since the queue is what tells which rows carry them.
    for (const Item& item : m_queue.items())
        mark(item, false);
    m_queue.clear();
    runCommander(SHOW_CURRENT_VIEW_CONTENT, true);
    showStatus();
}

void ActivitiesDownloadController::mark(const Item& item, bool downloading)
{
    m_model.showDownloadingActivity(item.package.activityId, item.package.cultureCode, downloading);
}

// A class has come to the screen: its rows know nothing of the queue yet.
void ActivitiesDownloadController::refreshDownloadingItems()
{
    for (const Item& item : m_queue.items())
        mark(item, item.state != State::Paused);
}

void ActivitiesDownloadController::showStatus()
{
    const int missing = m_model.totalDownloadNo();
    const auto& rows = m_model.currentClassActivityDic();
    // The queue can hold packages of other classes; only those of the class on the screen are
    // compared with its missing ones.
    const auto queued = std::count_if(m_queue.items().begin(), m_queue.items().end(), [&](const Item& item) {
        return rows.contains(
            m_model.getActivityUniqueName(item.package.activityId, item.package.cultureCode));
    });
    QString status = DownloadAllStatusEnum::HAS_REMAINING;
    // With 5 missing, 3 queued packages give DOWNLOADING_HAS_REMAINING and 5 give DOWNLOADING_ALL.
    // If none is waiting, as after a pause, the status stays HAS_REMAINING, whatever the queue
    // holds.
    if (missing <= 0)
        status = DownloadAllStatusEnum::COMPLETED_ALL;
    else if (m_queue.count(State::Waiting) > 0 && queued > 0)
        status = queued < missing ? DownloadAllStatusEnum::DOWNLOADING_HAS_REMAINING
                                  : DownloadAllStatusEnum::DOWNLOADING_ALL;
    runCommander(ENABLE_DOWNLOAD_ALL_BUTTON, status);
}

} // namespace courses
