#include "storage/SynchronizeDataService.h"

#include "app/communication/ErrorCode.h"
#include "app/communication/RemoteSingleton.h"
#include "app/logging/Log.h"
#include "platform/style/Texts.h"
#include "storage/SynchronizeActions.h"

namespace storage {

using app::RemoteSingleton;

SynchronizeDataService::SynchronizeDataService(app::IFramework& framework, Listener listener)
    : m_framework(framework)
    , m_listener(std::move(listener))
{
}

void SynchronizeDataService::cleanUp()
{
    ComponentBaseClass::cleanUp();
    m_awaited.reset();
    m_framework.unregisterAllCommands(RemoteSingleton::CurriculumService, this);
    m_framework.unregisterAllCommands(RemoteSingleton::GLOBAL_SERVICE_COMMAND, this);
}

void SynchronizeDataService::registerLocalCommanderActions(app::Commander& commander)
{
    commander.registerAction(SynchronizeActions::SYNC_SERVICE_ERROR_ACTION, this,
                             &SynchronizeDataService::onSynchronizeOfflineMobileActivitiesFaultHandler);
}

Result<void> SynchronizeDataService::connectSources(const app::SyncServiceConfigs& config)
{
    for (const app::ServiceEntityCollection& source : config.serviceSetting()) {
        if (auto added = m_framework.addSource(source); !added)
            return added;
    }
    m_framework.setUpCommander(RemoteSingleton::CurriculumService, this,
                               RemoteSingleton::SynchronizeOfflineMobileActivities,
                               &SynchronizeDataService::onSynchronizeOfflineMobileActivitiesResultHandler,
                               &SynchronizeDataService::onSynchronizeOfflineMobileActivitiesFaultHandler);
    // Some failures are told to the whole application only, which shows its boxes first.
    m_framework.retrieveCommander(RemoteSingleton::GLOBAL_SERVICE_COMMAND, true)
        ->registerAction(app::FrameworkFaultEvent::SERVICE_ERROR_TYPE, this,
                         &SynchronizeDataService::onGlobalFault);
    return {};
}

void SynchronizeDataService::SynchronizeOfflineMobileActivities(const app::SyncServiceConfigs& config,
                                                                const SyncOutbox::Batch& batch, Wait wait)
{
    m_awaited = std::make_shared<Request>();
    m_awaited->UserAuthToken = RemoteSingleton::instance().userToken();
    m_awaited->setMember("Activities", batch.activities);
    m_awaited->setMember("Tests", batch.tests);
    const QVariantList arguments{amf::toValue(m_awaited)};
    if (const auto connected = connectSources(config); !connected) {
        app::error(connected.error().message);
        return fail(arguments);
    }
    m_framework.sendRequest({.alias = RemoteSingleton::CurriculumService,
                             .method = RemoteSingleton::SynchronizeOfflineMobileActivities,
                             .arguments = arguments,
                             .showBusy = wait == Wait::Shown,
                             .busyMessage = style::text("Busy_Sync_Data_Message")});
}

void SynchronizeDataService::onSynchronizeOfflineMobileActivitiesResultHandler(
    const app::FrameworkResultEvent& event)
{
    const auto response = amf::record<Response>(event.result);
    const auto request = amf::record<Request>(event.args.value(0));
    if (!response || response->IsError || !request)
        return fail(event.args);
    const SyncOutbox::Batch batch{amf::toList(request->member("Activities")),
                                  amf::toList(request->member("Tests"))};
    const bool wasAwaited = isAwaited(event.args);
    if (wasAwaited)
        m_awaited.reset();
    (wasAwaited ? m_listener.accepted : m_listener.acceptedLate)(batch, *response);
}

void SynchronizeDataService::onSynchronizeOfflineMobileActivitiesFaultHandler(
    const app::FrameworkFaultEvent& fault)
{
    if (!isAwaited(fault.args))
        return;
    if (fault.errorCode == app::ErrorCode::SYNC_SERVICE_NO_RESPONSE)
        runCommander(SynchronizeActions::SYNC_DATA_NO_RESPONSE_FAILURE_MSG);
    if (fault.errorCode == app::ErrorCode::SYNC_SERVICE_HTTP_STATUS_ERROR)
        runCommander(SynchronizeActions::SYNC_DATA_FAILURE_MSG);
    fail(fault.args);
}

void SynchronizeDataService::onGlobalFault(const QVariantList& arguments)
{
    const auto fault = arguments.value(0).value<app::FrameworkFaultEvent>();
    if (fault.operation == RemoteSingleton::SynchronizeOfflineMobileActivities)
        fail(fault.args);
}

bool SynchronizeDataService::isAwaited(const QVariantList& arguments) const
{
    return m_awaited && amf::record<Request>(arguments.value(0)) == m_awaited;
}

void SynchronizeDataService::fail(const QVariantList& arguments)
{
    if (!isAwaited(arguments))
        return;
    m_awaited.reset();
    m_listener.failed();
}

} // namespace storage
