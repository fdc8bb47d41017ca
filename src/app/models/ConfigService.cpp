/*
 * Fetches settings over the service framework and reports the outcome by running actions on the
 * bus. Both framework calls go through send(), which attaches a Request to the arguments; the
 * result handlers take it back, turn the answer into key and value pairs and pass them to
 * finish(), while faults and unusable answers end in fail(). The single sign-on settings take a
 * separate path, straight over the network. The only state kept between framework calls is the
 * record given last.
 */
#include "app/models/ConfigService.h"

#include "app/Orvendel/Configuration.h"
#include "app/communication/RemoteSingleton.h"
#include "app/logging/Log.h"
#include "app/models/ConfigurationKeyEnum.h"
#include "platform/style/Texts.h"
#include "platform/values/EventLoopEntry.h"
#include "platform/values/Json.h"

#include <QJsonObject>

namespace app {

static const QString ALIAS = QStringLiteral("CONFIG_SERVICE");
static const QString GET_CONFIGURATIONS = QStringLiteral("GetConfigurations");
static const QString GET_ENTRY_POINTS = QStringLiteral("GetEntryPoints");
static const QString RETRIEVED = QStringLiteral("CONFIG_RETRIEVED");
static const QString LOGIN_FAILED = QStringLiteral("LOGIN_FAILED");
static const QString FAILED = QStringLiteral("ConfigFailed");

ConfigService::ConfigService(IFramework& framework, net::Network& network, Commander& commander)
    : m_framework(framework)
    , m_network(network)
{
    setCommander(&commander);
}

// Checks the input, fills in default action names and sends the request. The answer comes later,
// through the handlers set up here.
void ConfigService::GetConfigurations(const QString& entryPointUrl, const QStringList& keys,
                                      const ConfigurationPointer& configuration, const QString& successAction,
                                      const QString& failedAction)
{
    if (entryPointUrl.isEmpty() || keys.isEmpty()) {
        error(QStringLiteral("missing entry point url"));
        return runCommander(LOGIN_FAILED, {FAILED});
    }
    // Kept for a later GetEntryPoints, which has no record parameter. A call without a record
    // clears it, while one rejected above leaves it as it was.
    m_givenLast = configuration;
    // The defaults are put in here because later steps compare these names: the success action
    // picks the busy text, and the failure action decides whether the busy display is shown at
    // all.
    const Request request{entryPointUrl, configuration, successAction.isEmpty() ? RETRIEVED : successAction,
                          failedAction.isEmpty() ? LOGIN_FAILED : failedAction};
    const auto body = std::make_shared<wire::GetConfigurationsRequest>();
    body->Keys = keys;

    // With the default success action the text is that of a login; with an action of the caller's
    // own it speaks of preparing data.
    const QString busyText = request.successAction == RETRIEVED ? "Busy_Login_Message" : "PrepareDataMessage";
    m_framework.setUpCommander(ALIAS, this, GET_CONFIGURATIONS,
                               &ConfigService::onGetConfigurationsResultHandler,
                               &ConfigService::onGetConfigurationsFaultHandler);
    send(GET_CONFIGURATIONS, body, request, style::text(busyText));
}

// Uses the record of the last GetConfigurations, if there was one, and always the default actions.
// Faults share the handler of GetConfigurations, since both calls carry the same Request.
void ConfigService::GetEntryPoints(const QString& entryPointUrl, const QString& appId)
{
    if (entryPointUrl.isEmpty()) {
        error(QStringLiteral("missing entry point url"));
        return runCommander(LOGIN_FAILED, {FAILED});
    }
    const auto body = std::make_shared<wire::GetEntryPointsRequest>();
    body->AppId = appId;
    m_framework.setUpCommander(ALIAS, this, GET_ENTRY_POINTS, &ConfigService::onGetEntryPointsResultHandler,
                               &ConfigService::onGetConfigurationsFaultHandler);
    send(GET_ENTRY_POINTS, body, {entryPointUrl, m_givenLast, RETRIEVED, LOGIN_FAILED}, {});
}

// Requests can overlap. Each carries what belongs to it as a further argument, which is not sent.
void ConfigService::send(const QString& method, const amf::RecordPointer& body, const Request& request,
                         const QString& busyMessage)
{
    (void)m_framework.addSource(
        {.alias = ALIAS, .serviceType = RemoteSingleton::JSONTYPE, .endPoint = request.entryPoint});
    // Only a sign-in makes the student wait.
    m_framework.sendRequest({.alias = ALIAS,
                             .method = method,
                             .arguments = {amf::toValue(body), QVariant::fromValue(request)},
                             .showBusy = request.failedAction == LOGIN_FAILED,
                             .busyMessage = busyMessage});
}

void ConfigService::onGetConfigurationsResultHandler(const QVariant& result, const QVariantList& arguments,
                                                     const QString&, const QString&)
{
    // Index 0 is the body that was sent, index 1 the Request that send() added. Changing the order
    // there breaks this handler, the other result handler and the fault handler.
    const auto request = arguments.value(1).value<Request>();
    const QVariant list = result.toMap().value("Configurations");
    // A missing or differently typed "Configurations" is a failure. An empty list is not: it gives
    // a record with the end point and no settings from the answer.
    if (list.typeId() != QMetaType::QVariantList)
        return fail(request);
    QList<std::pair<QString, QVariant>> fields;
    for (const QVariant& entry : list.toList()) {
        const QVariantMap pair = entry.toMap();
        fields.append({pair.value("Key").toString(), pair.value("Value")});
    }
    finish(request, fields);
}

void ConfigService::onGetEntryPointsResultHandler(const QVariant& result, const QVariantList& arguments,
                                                  const QString&, const QString&)
{
    using namespace ConfigurationKeyEnum;
    // Left is the key in the configuration record, right the member's name in the answer. To take
    // over another address, add a pair here.
    static const std::pair<QString, QString> members[] = {
        {AUTHENTICATIONSERVICEPATHURL, "AuthenticationServicePathUrl"},
        {WRENFOLDSERVICEPATHURL, "WrenfoldJsonUri"},
        {SPEECHSERVICEURL, "SpeechServiceUrl"},
        {QUORRARESULTSSERVICEPATHURL, "QuorraResultsServicePathUrl"},
        {EVENTSTATSSERVICEPATHURL, "EventStatsServicePathUrl"},
        {LIVEFEEDSERVICEPATHURL, "LiveFeedServicePathUrl"},
        {QUORRAMATCHSERVICEPATHURL, "QuorraMatchServicePathUrl"}};
    const auto request = arguments.value(1).value<Request>();
    const QVariantMap addresses = result.toMap();
    // An answer that is not a map converts to an empty one and so fails here too. If just some
    // members are absent, the request still succeeds.
    if (addresses.isEmpty())
        return fail(request);
    QList<std::pair<QString, QVariant>> fields;
    for (const auto& [key, member] : members)
        fields.append({key, addresses.value(member)});
    finish(request, fields);
}

// Completes either kind of request. A given record is filled in place, so whoever else holds the
// pointer sees the changes, even if the success action then fails.
void ConfigService::finish(const Request& request, const QList<std::pair<QString, QVariant>>& fields)
{
    ConfigurationPointer configuration = request.configuration;
    if (!configuration) {
        configuration = std::make_shared<ConfigurationVO>();
        // Set only on a record created here; a given one keeps its own value.
        configuration->setField(ConfigurationKeyEnum::IS_MOBILE, true);
    }
    configuration->setField(ConfigurationKeyEnum::CURRENT_END_POINT, request.entryPoint);
    // Values are stored as text, so a number 5 becomes "5", while a missing value stays null
    // instead of turning into empty text.
    for (const auto& [key, value] : fields)
        configuration->setField(key, amf::isNone(value) ? amf::null() : value.toString());
    // A handler of the success action may throw. The failure action then runs as well, so one
    // request can lead to both.
    try {
        runCommander(request.successAction, {QVariant::fromValue(configuration)});
    } catch (const std::exception&) {
        fail(request); // the bus has reported the handler; the screen hears of the failure here
    }
}

void ConfigService::onGetConfigurationsFaultHandler(const FrameworkFaultEvent& fault)
{
    fail(fault.args.value(1).value<Request>());
}

// The common end of failed requests. The message goes through error(), so analytics hears of it in
// every build, and then the request's own failure action runs.
void ConfigService::fail(const Request& request)
{
    error(QStringLiteral(
        "Failed to retrieve config from service. The application will initialize with default values"));
    runCommander(request.failedAction, {FAILED});
}

// An empty address ends the call quietly, with neither action run.
void ConfigService::getSSOConfigs(const QString& url, const QString& failedAction)
{
    if (url.isEmpty())
        return;
    // The answer arrives after this function has returned, so the lambda copies failedAction; a
    // reference to the parameter would dangle by then.
    m_ssoTransfer = m_network.send(net::get(QUrl(url)), [=, this](const net::Outcome& outcome) {
        const auto answer = outcome ? values::readJson(outcome->body) : QJsonDocument();
        values::fromEventLoop([&] {
            // A failed transfer leaves an empty document, in which "ButtonList" is undefined, so
            // it takes the failure branch together with unreadable answers. An empty array still
            // counts as success.
            if (answer["ButtonList"].isArray())
                runCommander(QStringLiteral("SHOW_SSO_BUTTONS"), {answer.object().toVariantMap()});
            else
                runCommander(failedAction, {FAILED});
        });
    });
}

} // namespace app
