/*
 * Sends each request over the transport that its source's service type names, and brings answers
 * to the handlers on a bus. Sources and buses are both kept by alias, and a source must be added
 * before a request for it can go out. Transfers stay in m_underWay until they end. cleanAll closes
 * a session by raising m_generation, which silences the handlers wrapped by ofThisSession, while
 * the transfers themselves run on.
 */
#include "app/communication/RemoteService.h"

#include "app/communication/RemoteSingleton.h"
#include "app/communication/SessionRule.h"
#include "app/util/Trace.h"
#include "platform/values/EventLoopEntry.h"

namespace app {

RemoteService::RemoteService(net::Network& network, values::Clock& clock, const QString& storageFolder)
    : m_network(network)
    , m_clock(clock)
    , m_files(network, clock, storageFolder)
{
}

RemoteService::~RemoteService() = default;

static bool isRemoting(const QString& type)
{
    // Expects the type in upper case; both callers convert it first.
    return type == RemoteSingleton::FLUORINETYPE || type == RemoteSingleton::REMOTETYPE ||
           type == RemoteSingleton::NETCONNECTIONTYPE;
}

// What is missing for the source's transport; empty when nothing is.
static QString problemOf(const ServiceEntityCollection& source)
{
    const QString type = source.serviceType.toUpper();
    if (isRemoting(type) && (source.source.isEmpty() || source.endPoint.isEmpty()))
        return QStringLiteral("Source or End Point for %1 not defined.").arg(source.alias);
    if (type == RemoteSingleton::JSONTYPE && source.endPoint.isEmpty())
        return QStringLiteral("End Point for %1 not defined.").arg(source.alias);
    if (type == RemoteSingleton::HTTPTYPE && (source.httpURL.isEmpty() || source.httpResultFormat.isEmpty()))
        return QStringLiteral("HTTP Service URL or Result Format for %1 not defined.").arg(source.alias);
    if (type == RemoteSingleton::URLSTREAMTYPE && source.httpURL.isEmpty())
        return QStringLiteral("HTTP Service URL for URL Stream: %1 not defined.").arg(source.alias);
    if (type == RemoteSingleton::LOCALTYPE && source.source.isEmpty())
        return QStringLiteral("Source or not defined.");
    return {};
}

Result<void> RemoteService::addSource(const ServiceEntityCollection& source)
{
    const QString problem = problemOf(source);
    if (!problem.isEmpty())
        return failure(Error::Kind::Refused, problem);
    m_sources.insert(source.alias, source);
    return {};
}

void RemoteService::setUpCommander(const QString& alias, const Host& host, const QString& method,
                                   const QList<Handler>& results, const QList<Handler>& faults)
{
    // Creates the bus when needed, so handlers can be registered before the alias has a source.
    Commander* commander = retrieveCommander(alias, true);
    for (const Handler& handler : results)
        commander->registerAction(method + "Action", host, handler);
    for (const Handler& handler : faults)
        commander->registerAction(method + "ActionFault", host, handler);
}

QString RemoteService::sendRequest(const ServiceRequest& request)
{
    const QString resultName = request.method + "ResultEvent";
    // Without a source nothing is sent and no handler runs; the name is returned all the same.
    const auto found = m_sources.constFind(request.alias);
    if (found == m_sources.constEnd())
        return resultName;
    // A copy, because a kept file is delivered before this returns, and its handler may replace
    // the source or add another.
    const ServiceEntityCollection source = *found;
    // Shown before the transport is chosen: a kept file is delivered at once and switches the
    // indicator off, so showing it afterwards would leave it on.
    if (request.showBusy)
        showBusyIndicator(true, request.busyMessage);

    const QString type = source.serviceType.toUpper();
    if (isRemoting(type))
        callService(request, source);
    else if (type == RemoteSingleton::JSONTYPE)
        postJson(request, source);
    else if (type == RemoteSingleton::HTTPTYPE)
        getHttp(request, source);
    else if (type == RemoteSingleton::URLSTREAMTYPE)
        getFile(request, source);
    return resultName;
}

Commander* RemoteService::retrieveCommander(const QString& key, bool create)
{
    if (create && !m_commanders.contains(key))
        m_commanders.insert(key, std::make_shared<Commander>());
    // An unknown key gives null. The pointer is not owned by the caller and must not be kept
    // across cleanAll, which drops the buses.
    return m_commanders.value(key).get();
}

Commander& RemoteService::globalCommander()
{
    return *retrieveCommander(RemoteSingleton::GLOBAL_SERVICE_COMMAND, true);
}

void RemoteService::showBusyIndicator(bool show, const QString& message)
{
    // Does not create the global bus: as long as nobody has set it up, there is nobody to show the
    // message.
    if (const auto global = m_commanders.value(RemoteSingleton::GLOBAL_SERVICE_COMMAND))
        global->run(QStringLiteral("showMessage"), {show, amf::toValue(message)});
}

void RemoteService::cleanAll()
{
    // Raised first, so that whatever the steps below set off already belongs to the old session.
    ++m_generation;
    // Only the submission text is forgotten; the transfer stays in its entry and goes on.
    for (auto& call : m_underWay)
        call.second.submission.clear();
    m_files.cancelAllDownloads();
    // The map is emptied before the buses are cleared, so that a bus asked for meanwhile is a new
    // one and the loop is not disturbed. Clearing is needed besides dropping, since a running
    // deliver may still hold its bus.
    const auto commanders = std::exchange(m_commanders, {});
    for (const auto& commander : commanders)
        commander->clearAll();
}

// The end of the session leaves the request alone: it may carry a student's answers.
void RemoteService::send(const net::Request& request, const net::Network::Handler& handler,
                         const QString& submission)
{
    const quint64 id = ++m_lastTransfer;
    const auto transfer = m_network.send(request, [this, id, handler](const auto& outcome) {
        // Taken out before the handler runs, so the handler no longer finds this transfer under
        // way.
        const auto ended = m_underWay.extract(id); // alive until this function has ended
        values::fromEventLoop([&] { handler(outcome); });
    });
    // Entered only once the network has returned, so this relies on the outcome coming later and
    // not from within send; otherwise the entry would never be taken out.
    m_underWay[id] = {transfer, submission};
}

net::Network::Handler RemoteService::ofThisSession(const net::Network::Handler& handler) const
{
    // The generation is fixed when the handler is wrapped. One wrapped at 4 does nothing after
    // cleanAll has made it 5.
    return [this, handler, generation = m_generation](const net::Outcome& outcome) {
        if (generation == m_generation)
            handler(outcome);
    };
}

void RemoteService::deliver(const QString& key, const QString& action, const QVariantList& arguments)
{
    // Switched off before the handlers run, because a handler may send a request that shows it
    // again.
    showBusyIndicator(false);
    // Holds a share of the bus, so it stays alive even if a handler calls cleanAll.
    if (const auto commander = m_commanders.value(key))
        commander->run(action, arguments);
    else
        Trace::log(QStringLiteral("Remote Service Local Warning: missing action name(%1)").arg(action));
}

void RemoteService::deliverResult(const QString& key, const FrameworkResultEvent& event)
{
    // For RefreshData this runs "RefreshDataAction", the name under which setUpCommander filed the
    // result handlers. The event's type is passed on as the caller set it.
    deliver(key, event.operation + "Action", {QVariant::fromValue(event)});
}

void RemoteService::deliverFault(const QString& key, FrameworkFaultEvent fault, int errorCode)
{
    // The fault is a copy to be completed here, and its operation must already be set: RefreshData
    // gives the type "RefreshDataFaultEvent" and the action "RefreshDataActionFault".
    fault.type = fault.operation + "FaultEvent";
    fault.errorCode = errorCode;
    deliver(key, fault.operation + "ActionFault", {QVariant::fromValue(fault)});
}

void RemoteService::deliverGlobalFault(FrameworkFaultEvent fault, int errorCode, const QVariantList& details)
{
    fault.type = FrameworkFaultEvent::SERVICE_ERROR_TYPE;
    fault.errorCode = errorCode;
    // Handlers get the fault as their first argument and the details after it, in order. If the
    // global bus was not set up, deliver only logs.
    deliver(RemoteSingleton::GLOBAL_SERVICE_COMMAND, FrameworkFaultEvent::SERVICE_ERROR_TYPE,
            QVariantList{QVariant::fromValue(fault)} + details);
}

} // namespace app
