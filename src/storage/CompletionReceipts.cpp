/*
 * Registers for results and faults of the two completion requests and turns each into a call on
 * the results store, with the item id taken from the request's own arguments. Faults come in two
 * ways, for the request itself and through the global service command, and both end in onFault().
 */
#include "storage/CompletionReceipts.h"

#include "app/Orvendel/Service.h"
#include "app/communication/RemoteSingleton.h"
#include "storage/OfflineMobileDataController.h"

namespace storage {

using app::RemoteSingleton;

static const QStringList METHODS{"CompleteActivity", "CompleteTestCollection"};

static QString itemIdOf(const QVariantList& arguments)
{
    // The id must stay the last argument of both requests; without arguments it is empty.
    return arguments.isEmpty() ? QString() : arguments.last().toString();
}

CompletionReceipts::CompletionReceipts(app::IFramework& framework, OfflineMobileDataController& results)
    : m_framework(framework)
    , m_results(results)
{
    for (const QString& method : METHODS)
        m_framework.setUpCommander(RemoteSingleton::CurriculumService, this, method,
                                   &CompletionReceipts::onResult, &CompletionReceipts::onFault);
    // A lost connection is told to the whole application only.
    m_framework.retrieveCommander(RemoteSingleton::GLOBAL_SERVICE_COMMAND, true)
        ->registerAction(app::FrameworkFaultEvent::SERVICE_ERROR_TYPE, this,
                         &CompletionReceipts::onGlobalFault);
}

CompletionReceipts::~CompletionReceipts()
{
    // The registrations hold this object's address, so both services must let go of it before it
    // is gone.
    m_framework.unregisterAllCommands(RemoteSingleton::CurriculumService, this);
    m_framework.unregisterAllCommands(RemoteSingleton::GLOBAL_SERVICE_COMMAND, this);
}

void CompletionReceipts::onResult(const app::FrameworkResultEvent& event)
{
    const auto response = amf::record<app::wire::ServiceResponseBase>(event.result);
    // An answer that cannot be read as a response counts as a failure, just like one that reports
    // an error.
    if (response && !response->IsError)
        m_results.completionAccepted(itemIdOf(event.args));
    else
        m_results.completionFailed(itemIdOf(event.args));
}

void CompletionReceipts::onFault(const app::FrameworkFaultEvent& fault)
{
    m_results.completionFailed(itemIdOf(fault.args));
}

void CompletionReceipts::onGlobalFault(const QVariantList& arguments)
{
    const auto fault = arguments.value(0).value<app::FrameworkFaultEvent>();
    // The global command is not limited to these requests, so faults of other operations are
    // passed over.
    if (METHODS.contains(fault.operation))
        onFault(fault);
}

} // namespace storage
