#pragma once

#include "platform/values/Clock.h"
#include "storage/OfflineMobileDataController.h"
#include "storage/SynchronizeDataService.h"

namespace storage {

// Owns the results store of the signed-in student and, after an online sign-in, sends what was made offline.
//
// A run reads a batch, sends it, clears it once it was accepted, and goes on until nothing is left or a batch
// fails. Each START_SYNC_OFFLINE_DATA ends in exactly one SYNC_DATA_COMPLETE_ACTION, since the application
// waits for it. When the service wants some items again later, a timer starts another run for those.
//
// Attempts completed online whose request was lost are sent in runs of their own, also while the service has
// asked for a pause, until one of them succeeds. Their items have an id by which the service knows them:
// however often they are sent, they count once.
//
// Nobody waits for these two kinds of runs. The student works on, and sees no more of them than the credits
// earned, or that the results could not be sent.
class SynchronizeDataController : public app::ComponentBaseClass
{
public:
    struct Surroundings
    {
        app::IFramework& framework;
        values::Clock& clock;
        QString storageFolder; // the application's, ending in "/"
        std::function<bool()> isNetworkAvailable;
        // Made here, and held from session to session: it may still have answers to write.
        std::shared_ptr<OfflineDataBase>& database;
    };

    SynchronizeDataController(const Surroundings& surroundings, app::Commander& commander);

    // The first one opens the results store.
    void setConfig(const std::shared_ptr<app::SyncServiceConfigs>& config);
    // For the player, who may go on using it: an answer that comes while the student is being signed out is
    // kept like any other.
    std::shared_ptr<OfflineMobileDataController> results() const;

    void cleanUp() override;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    enum class Phase { Idle, Reading, Sending };
    // Once the service has asked for a pause, one more batch goes out before the retry timer ends; then only
    // what was completed online.
    enum class Pause { None, AfterNextBatch, Now };

    using Response = SynchronizeDataService::Response;

    void start();
    void startRetry();
    void studentIdentified(const QString& profileId);
    void completionGivenUp();
    void sendGivenUp();
    void storeWaiting();
    void startRun(SyncOutbox::Completed completed);
    void readNextBatch();
    void sendNextBatch();
    bool isAwaited() const { return m_completed == SyncOutbox::Completed::New; }
    bool maySend(const QString& itemId) const;
    void complete();
    void announceEnd();

    void clear(const SyncOutbox::Batch& batch, const Response& response);
    void addCredits(const Response& response);
    int batchSize() const;

    void setWorkingMode(bool isOffline);
    void setConnection(bool hasInternet);
    void cancelRetry();
    void resetRetryItems();

    Surroundings m_surroundings;
    std::shared_ptr<app::SyncServiceConfigs> m_config;
    SynchronizeDataService m_service;
    struct Store;
    std::shared_ptr<Store> m_store;
    std::unique_ptr<SyncOutbox> m_outbox;

    Phase m_phase = Phase::Idle;
    Pause m_pause = Pause::None;
    SyncOutbox::Completed m_completed = SyncOutbox::Completed::New;
    values::Timer m_reading;
    values::Timer m_retry;
    values::Timer m_givenUp;
    values::Timer m_storing;   // runs while results find no room
    qint64 m_givenUpPause = 0; // until the next repetition
    std::shared_ptr<app::wire::ShopCredit> m_credit;
    int m_certificateType = 0;
};

} // namespace storage
