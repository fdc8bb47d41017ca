/*
 * Sends the stored results to the service, batch after batch, until none is left or a call fails.
 * A run goes from startRun() through the event loop to sendNextBatch(), and the answer of the
 * service clears the batch and asks for the next one; m_phase tells where it stands and keeps a
 * second loop from starting beside it. Timers begin further runs: for items that the service wants
 * again, for completions that were given up, and for results that could not be written yet.
 * setConfig() has to provide the store first, as a run without it ends at once.
 */
#include "storage/SynchronizeDataController.h"

#include "app/actions/ActivityCommanderEnum.h"
#include "app/actions/FlurryActions.h"
#include "app/actions/SharedActions.h"
#include "app/communication/RemoteSingleton.h"
#include "app/communication/SessionRule.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "app/logging/Log.h"
#include "app/models/SSOEnum.h"
#include "preferences/DevicePreferenceKeyEnum.h"
#include "storage/Receipts.h"
#include "storage/SynchronizeActions.h"

namespace storage {

using app::FlurryActions::LOG_PERIOD;

static constexpr int USUAL_BATCH_SIZE = 50;
static constexpr int LARGEST_BATCH_SIZE = 10'000;

static constexpr qint64 HOUR = 3'600'000;
static constexpr qint64 SHORTEST_RETRY = 60'000;
// These 24 days are 2'073'600'000 ms, which a signed 32-bit number still holds; 25 days would be
// too many.
static constexpr qint64 LONGEST_RETRY = 24 * 24 * HOUR;

// Half an hour gives 1'800'000 ms, 0 hours the shortest delay, and 1000 hours the longest. The
// limit is applied before the conversion, so that a huge number cannot overflow it.
static qint64 retryDelay(double hours)
{
    const double delay = hours * HOUR;
    // Also what is not a number fails this comparison.
    return delay >= SHORTEST_RETRY ? qint64(std::min<double>(delay, LONGEST_RETRY)) : SHORTEST_RETRY;
}

struct SynchronizeDataController::Store
{
    Store(std::shared_ptr<OfflineDataBase> given, app::Commander& commander, const QString& user)
        : database(std::move(given))
        , results(*database, commander, user)
    {
    }

    // Must stay ahead of results, which is built on the database and has to be destroyed before
    // it.
    const std::shared_ptr<OfflineDataBase> database;
    OfflineMobileDataController results;
};

SynchronizeDataController::SynchronizeDataController(const Surroundings& surroundings,
                                                     app::Commander& commander)
    : m_surroundings(surroundings)
    , m_service(surroundings.framework,
                {.accepted =
                     [this](const SyncOutbox::Batch& batch, const Response& response) {
                         addCredits(response);
                         // Comes before the next read, which would otherwise offer the items of
                         // this batch again.
                         clear(batch, response);
                         if (m_phase == Phase::Sending) // else another run has taken over
                             readNextBatch();
                     },
                 .failed =
                     [this] {
                         if (m_phase == Phase::Sending)
                             complete();
                     },
                 .acceptedLate = [this](const SyncOutbox::Batch& batch,
                                        const Response& response) { clear(batch, response); }})
    , m_reading(surroundings.clock, [this] { sendNextBatch(); })
    , m_retry(surroundings.clock, [this] { startRetry(); })
    , m_givenUp(surroundings.clock, [this] { sendGivenUp(); })
    , m_storing(surroundings.clock, [this] { storeWaiting(); })
{
    setCommander(&commander);
    m_service.setCommander(&commander);
}

void SynchronizeDataController::registerLocalCommanderActions(app::Commander& commander)
{
    using Self = SynchronizeDataController;
    commander.registerAction(SynchronizeActions::START_SYNC_OFFLINE_DATA, this, &Self::start);
    commander.registerAction(SynchronizeActions::STUDENT_IDENTIFIED, this, &Self::studentIdentified);
    commander.registerAction(SynchronizeActions::COMPLETION_GIVEN_UP, this, &Self::completionGivenUp);
    commander.registerAction(app::SharedActions::SWITCH_TO_OFFLINE, this, &Self::setWorkingMode);
    commander.registerAction(app::SharedActions::GET_CONNECTION_STATUS, this, &Self::setConnection);
}

void SynchronizeDataController::setConfig(const std::shared_ptr<app::SyncServiceConfigs>& config)
{
    m_config = config;
    if (!config)
        return;
    // The store is made once and kept until cleanUp(). A later configuration changes the user name
    // but not the file.
    if (!m_store) {
        const QString file = m_surroundings.storageFolder + config->rootPath + config->databaseName;
        // A reference, so that a database made here also replaces the one in m_surroundings.
        std::shared_ptr<OfflineDataBase>& database = m_surroundings.database;
        if (!database || database->file() != file)
            database = std::make_shared<OfflineDataBase>(file);
        m_store = std::make_shared<Store>(database, *commander(), config->username);
        m_outbox = std::make_unique<SyncOutbox>(*database);
        database->closeConnection(); // opened anew, it is checked
        if (const auto opened = database->openConnection(); !opened) {
            app::error("The results store cannot be opened: " + opened.error().message);
            runCommander(app::SharedActions::LOGIN_ERROR_HANDLER, "OFFLINE_DATABASE_OPEN_ERROR");
        }
    }
    OfflineMobileDataService& store = m_store->results.mobileService();
    // Done for each configuration, since a store that was kept may still carry the name of the
    // student before.
    store.setUsername(config->username);
    // What is kept under the shared name itself may be anybody's.
    if (app::SSOEnum::isUsername(config->username)) {
        if (const auto forgotten = store.forgetUser(); !forgotten)
            app::error("The results of an earlier single sign-on stay: " + forgotten.error().message);
    }
}

std::shared_ptr<OfflineMobileDataController> SynchronizeDataController::results() const
{
    // The pointer shares ownership of the whole Store, so the database stays alive for as long as
    // somebody holds the results, even after cleanUp().
    return m_store ? std::shared_ptr<OfflineMobileDataController>(m_store, &m_store->results) : nullptr;
}

// Before the first answer can be given. Nobody waits for what is sent now: the area is already opening.
void SynchronizeDataController::studentIdentified(const QString& profileId)
{
    if (!m_store || !app::SSOEnum::isUsername(m_config->username) || profileId.isEmpty())
        return;
    OfflineMobileDataService& store = m_store->results.mobileService();
    // With a shared name of sso and the profile 42, the results are kept under sso/42, apart from
    // those of others with the same sign-in.
    const QString name = m_config->username + '/' + profileId;
    if (store.username() == name)
        return;
    store.setUsername(name);
    // Looks for what an earlier session of this student has left unsent.
    completionGivenUp();
}

void SynchronizeDataController::start()
{
    runCommander(LOG_PERIOD, app::FlurryLogTypeEnum::USER_LOGIN_PERIOD, true,
                 QVariantMap{{"isOffline", false}, {"isReActivate", false}});
    // A run still under way ends for those who wait for it, and goes on as the new one.
    if (m_phase != Phase::Idle)
        announceEnd();
    // One that nobody waits for may be stuck: this one sends its items too.
    if (!isAwaited())
        m_phase = Phase::Idle;
    // Has to follow announceEnd(), as it resets the credit and certificate type that are reported
    // there.
    startRun(SyncOutbox::Completed::New);
}

// While the session is unused, a call that the student doesn't know of would have them sign in again: the
// repetitions wait for one that they do.
void SynchronizeDataController::startRetry()
{
    // The timer is set again instead of being dropped, so the wish of the service stays pending
    // and its items keep their marks.
    if (m_phase != Phase::Idle || app::isSessionUnused(m_surroundings.clock))
        return m_retry.start(SHORTEST_RETRY);
    // The wait is over, so items that were held back may go out again with this run.
    m_pause = Pause::None;
    startRun(SyncOutbox::Completed::ToRetry);
}

void SynchronizeDataController::completionGivenUp()
{
    // Each new cause brings the pause back to a minute, however long it had grown.
    m_givenUpPause = SHORTEST_RETRY;
    m_givenUp.start(0);
}

void SynchronizeDataController::sendGivenUp()
{
    if (m_store && !m_store->results.mobileService().writeWaiting())
        m_storing.start(SHORTEST_RETRY);
    if (app::isSessionUnused(m_surroundings.clock))
        return m_givenUp.start(SHORTEST_RETRY);
    const bool isOnline = m_config && !m_config->isOffline && m_surroundings.isNetworkAvailable() &&
                          !app::RemoteSingleton::instance().userToken().isEmpty();
    // Without a user token, or while another run is under way, this attempt is skipped and the
    // timer tries again after the same pause.
    const bool canStart = m_phase == Phase::Idle && isOnline;
    // The pause grows with runs that really start: the first is followed by 2 minutes, the next by
    // 4, then 8.
    if (canStart)
        m_givenUpPause *= 2;
    m_givenUp.start(m_givenUpPause); // until a run has sent everything
    if (canStart)
        startRun(SyncOutbox::Completed::NewWithoutUnfinished);
}

// Also offline, and however long the pause between the repetitions has become.
void SynchronizeDataController::storeWaiting()
{
    // What has just been written can now be sent, which the call below starts without waiting for
    // the long pause.
    if (m_store->results.mobileService().writeWaiting())
        completionGivenUp();
    else
        m_storing.start(SHORTEST_RETRY);
}

void SynchronizeDataController::startRun(SyncOutbox::Completed completed)
{
    // What was wanted again and got lost is sent like anything new.
    if (completed != SyncOutbox::Completed::ToRetry && !m_retry.isRunning()) {
        // Not done while m_retry runs: its items would lose their marks and go out as new before
        // their time.
        m_pause = Pause::None;
        resetRetryItems();
    }
    m_completed = completed;
    m_credit.reset();
    m_certificateType = 0;
    // The loop under way continues and takes the new kind from m_completed at its next read.
    if (m_phase != Phase::Idle)
        return;
    // Without an outbox the run starts all the same, so that whoever waits for it still gets its
    // end from sendNextBatch().
    if (m_outbox)
        m_outbox->startRun();
    readNextBatch();
}

// Later, from the event loop: a start returns before its run ends.
void SynchronizeDataController::readNextBatch()
{
    // Set before the timer fires, so that a start in between joins this run and doesn't begin
    // another.
    m_phase = Phase::Reading;
    m_reading.start(0);
}

void SynchronizeDataController::sendNextBatch()
{
    if (!m_outbox || !m_config || m_config->isOffline)
        return complete();
    OfflineMobileDataService& store = m_store->results.mobileService();
    // Results still held in memory are written first, so that this batch can contain them.
    const bool isStored = store.writeWaiting().has_value(); // the rest is left for the next run
    // The name comes from the store and not from the configuration, because studentIdentified()
    // may have extended it.
    const auto batch = m_outbox->nextBatch(store.username(), batchSize(), m_completed,
                                           [this](const QString& itemId) { return maySend(itemId); });
    if (!batch) {
        app::error("The stored results cannot be read: " + batch.error().message);
        return complete();
    }
    if (batch->isEmpty()) {
        // The repetitions end only when nothing is left to write, no item waits for its retry, and
        // this run was of the kind that looks for given-up completions. Otherwise an empty batch
        // doesn't mean that all has arrived.
        if (isStored && !m_retry.isRunning() && m_completed == SyncOutbox::Completed::NewWithoutUnfinished)
            m_givenUp.stop();
        if (m_certificateType > 0)
            runCommander(LOG_PERIOD, app::FlurryLogTypeEnum::SYNC_DATA_PERIOD, false);
        return complete();
    }
    runCommander(LOG_PERIOD, app::FlurryLogTypeEnum::SYNC_DATA_PERIOD, true,
                 QVariantMap{{"shopCredit", amf::toValue(m_credit)}, {"certType", m_certificateType}});
    // After an answer with items to retry, one more batch goes out in full. From the one after
    // that, maySend() lets through just the completions that were given up.
    if (m_pause == Pause::AfterNextBatch)
        m_pause = Pause::Now;
    // Set before the call, since the callbacks continue or end the run in this phase alone.
    m_phase = Phase::Sending;
    using Wait = SynchronizeDataService::Wait;
    m_service.SynchronizeOfflineMobileActivities(*m_config, *batch, isAwaited() ? Wait::Shown : Wait::None);
}

bool SynchronizeDataController::maySend(const QString& itemId) const
{
    // The first condition holds in a pause too: a completion that is at the service is not sent a
    // second time from here.
    return !completionsAtService().contains(itemId) &&
           (m_pause != Pause::Now || completionsGivenUp().contains(itemId));
}

void SynchronizeDataController::complete()
{
    // Idle comes first, so that a listener who starts a new run from the announcement gets one.
    m_phase = Phase::Idle;
    announceEnd();
}

void SynchronizeDataController::announceEnd()
{
    // Whoever waits is told even when there is no credit. Otherwise a message appears only for
    // credit that was earned, and taking it out of m_credit keeps it from being shown twice.
    if (isAwaited())
        runCommander(SynchronizeActions::SYNC_DATA_COMPLETE_ACTION, m_credit, m_certificateType);
    else if (const auto credit = std::exchange(m_credit, {}))
        runCommander(app::ActivityCommanderEnum::SHOW_CREDIT_EVENT, QString::number(credit->total()),
                     m_certificateType, credit);
}

void SynchronizeDataController::clear(const SyncOutbox::Batch& batch, const Response& response)
{
    if (!response.ItemsToRetry.isEmpty()) {
        // A later answer with items to retry replaces the delay of an earlier one.
        m_retry.start(retryDelay(response.HoursToRetryAfter));
        // A pause that has already begun is not set back, or another full batch would slip
        // through.
        if (m_pause == Pause::None)
            m_pause = Pause::AfterNextBatch;
    }
    if (const auto cleared = m_outbox->accepted(batch, response.ItemsToRetry); !cleared)
        app::error("Delivered results cannot be cleared: " + cleared.error().message);
    if (response.DataCorrupted)
        runCommander(SynchronizeActions::SYNC_DATA_CORRUPTED_MSG);
}

void SynchronizeDataController::addCredits(const Response& response)
{
    // The last positive type wins, not the highest; an answer without one leaves it as it is.
    if (response.CertificateType > 0)
        m_certificateType = response.CertificateType;
    const auto& earned = response.ShopCreditDetais;
    // One positive amount is enough for all three to be added. If nothing was earned, m_credit
    // stays null, which announceEnd() takes as nothing to show.
    if (!earned ||
        std::max({earned->CertificateCredit, earned->GamePointCredit, earned->HighScoreCredit}) <= 0)
        return;
    if (!m_credit)
        m_credit = std::make_shared<app::wire::ShopCredit>();
    // The amounts add up over the batches of a run: 5, 0, 0 and then 0, 3, 0 give 5, 3, 0.
    m_credit->CertificateCredit += earned->CertificateCredit;
    m_credit->GamePointCredit += earned->GamePointCredit;
    m_credit->HighScoreCredit += earned->HighScoreCredit;
}

int SynchronizeDataController::batchSize() const
{
    const auto& preferences = m_config->devicePref;
    const double size =
        preferences
            ? amf::toNumber(preferences->getPreference(preferences::DevicePreferenceKeyEnum::BATCH_SIZE))
            : 0;
    // A preference of 20.7 gives 20, and 1'000'000 gives 10'000. Anything below 1, or not a
    // number, gives the usual size.
    return size >= 1 ? int(std::min<double>(size, LARGEST_BATCH_SIZE)) : USUAL_BATCH_SIZE;
}

void SynchronizeDataController::setWorkingMode(bool isOffline)
{
    // Choosing to work online changes nothing as long as the network is missing.
    if (isOffline || !m_surroundings.isNetworkAvailable())
        cancelRetry();
}

void SynchronizeDataController::setConnection(bool hasInternet)
{
    if (!hasInternet)
        return cancelRetry();
    // No repetition is pending, so the return of the connection has nothing to hurry along.
    if (!m_givenUp.isRunning())
        return;
    // The answer to a call from before may never come.
    if (!isAwaited())
        complete();
    // Starts at once and with a short pause again, as the failures before may have been due to the
    // lost connection.
    completionGivenUp();
}

void SynchronizeDataController::cancelRetry()
{
    if (!m_retry.isRunning())
        return;
    m_retry.stop();
    // Without the timer nothing would end the pause, and with their marks taken back the items
    // count as new for the next ordinary run.
    m_pause = Pause::None;
    resetRetryItems();
}

void SynchronizeDataController::resetRetryItems()
{
    if (!m_outbox)
        return;
    if (const auto reset = m_outbox->resetRetryItems(); !reset)
        app::error("Results to send again cannot be released: " + reset.error().message);
}

void SynchronizeDataController::cleanUp()
{
    // The timers stop first, because their callbacks use the store and the outbox that are
    // released below.
    m_retry.stop();
    m_givenUp.stop();
    m_storing.stop();
    m_reading.stop();
    m_phase = Phase::Idle;
    m_service.cleanUp();
    // Must go before the store: its destructor may still run statements on the database, to which
    // it holds a mere reference.
    m_outbox.reset();
    m_store.reset();
    ComponentBaseClass::cleanUp();
}

} // namespace storage
