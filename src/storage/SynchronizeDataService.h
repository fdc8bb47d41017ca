#pragma once

#include "app/Orvendel/Synchronization.h"
#include "app/communication/FrameworkEvents.h"
#include "app/communication/IFramework.h"
#include "app/communication/util/ComponentBaseClass.h"
#include "app/models/ServiceConfigs.h"
#include "storage/SyncOutbox.h"

namespace storage {

// Sends one batch after the other to the curriculum service.
class SynchronizeDataService : public app::ComponentBaseClass
{
public:
    using Response = app::wire::SynchronizeOfflineMobileActivitiesResponse;

    struct Listener
    {
        // The answer to the batch sent last comes once, either way.
        std::function<void(const SyncOutbox::Batch&, const Response&)> accepted;
        std::function<void()> failed;
        // A batch given up as failed was sent again by the student's choice, and has arrived after all.
        std::function<void(const SyncOutbox::Batch&, const Response&)> acceptedLate;
    };

    SynchronizeDataService(app::IFramework& framework, Listener listener);

    // The student waits for the batches of a sign-in, and works on during later ones.
    enum class Wait { Shown, None };
    void SynchronizeOfflineMobileActivities(const app::SyncServiceConfigs& config,
                                            const SyncOutbox::Batch& batch, Wait wait = Wait::Shown);
    // What is still under way is not heard of again.
    void cleanUp() override;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    using Request = app::wire::SynchronizeOfflineMobileActivitiesRequest;

    void onSynchronizeOfflineMobileActivitiesResultHandler(const app::FrameworkResultEvent& event);
    void onSynchronizeOfflineMobileActivitiesFaultHandler(const app::FrameworkFaultEvent& fault);
    void onGlobalFault(const QVariantList& arguments);
    bool isAwaited(const QVariantList& arguments) const;
    void fail(const QVariantList& arguments);
    Result<void> connectSources(const app::SyncServiceConfigs& config);

    app::IFramework& m_framework;
    Listener m_listener;
    std::shared_ptr<Request> m_awaited;
};

} // namespace storage
