#include "storage/Receipts.h"

#include "app/Orvendel/Service.h"
#include "app/communication/RemoteSingleton.h"
#include "storage/OfflineMobileDataController.h"

namespace storage {

using app::RemoteSingleton;

static const QStringList METHODS{"CompleteActivity", "CompleteTestCollection"};
static const QString SUBMIT_ACTIVITY = "SubmitActivityAnswer";
static const QString SUBMIT_TEST = "SubmitTestCollectionAnswer";

static QString itemIdOf(const QVariantList& arguments)
{
    return arguments.isEmpty() ? QString() : arguments.last().toString();
}

Receipts::Receipts(app::IFramework& framework, OfflineMobileDataController& results)
    : m_framework(framework)
    , m_results(results)
{
    for (const QString& method : METHODS)
        m_framework.setUpCommander(RemoteSingleton::CurriculumService, this, method, &Receipts::onResult,
                                   &Receipts::onFault);
    for (const QString& method : {SUBMIT_ACTIVITY, SUBMIT_TEST})
        m_framework.setUpCommander(RemoteSingleton::CurriculumService, this, method, &Receipts::onSubmitted);
    // A lost connection is told to the whole application only.
    m_framework.retrieveCommander(RemoteSingleton::GLOBAL_SERVICE_COMMAND, true)
        ->registerAction(app::FrameworkFaultEvent::SERVICE_ERROR_TYPE, this, &Receipts::onGlobalFault);
}

Receipts::~Receipts()
{
    m_framework.unregisterAllCommands(RemoteSingleton::CurriculumService, this);
    m_framework.unregisterAllCommands(RemoteSingleton::GLOBAL_SERVICE_COMMAND, this);
}

// What these answers hold beside the mark of an error is up to the service.
void Receipts::onSubmitted(const app::FrameworkResultEvent& event)
{
    const auto response = amf::record<app::wire::ServiceResponseBase>(event.result);
    if (response && response->IsError)
        return;
    const qint64 newestAnswer = event.args.isEmpty() ? 0 : event.args.last().toLongLong();
    if (event.operation == SUBMIT_TEST)
        m_results.testAnswersAccepted(newestAnswer);
    else
        m_results.activityAnswersAccepted(newestAnswer);
}

void Receipts::onResult(const app::FrameworkResultEvent& event)
{
    const auto response = amf::record<app::wire::ServiceResponseBase>(event.result);
    if (response && !response->IsError)
        m_results.completionAccepted(itemIdOf(event.args));
    else
        m_results.completionFailed(itemIdOf(event.args));
}

void Receipts::onFault(const app::FrameworkFaultEvent& fault)
{
    m_results.completionFailed(itemIdOf(fault.args));
}

void Receipts::onGlobalFault(const QVariantList& arguments)
{
    const auto fault = arguments.value(0).value<app::FrameworkFaultEvent>();
    if (METHODS.contains(fault.operation))
        onFault(fault);
}

} // namespace storage
