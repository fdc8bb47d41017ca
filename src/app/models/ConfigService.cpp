#include "app/models/ConfigService.h"

#include "app/Orvendel/Configuration.h"
#include "app/communication/RemoteSingleton.h"
#include "app/logging/Log.h"
#include "app/models/ConfigurationKeyEnum.h"
#include "platform/style/Texts.h"
#include "platform/values/EventLoopEntry.h"

#include <QJsonDocument>
#include <QJsonObject>

namespace app {

static const QString Alias = QStringLiteral("CONFIG_SERVICE");
static const QString Retrieved = QStringLiteral("CONFIG_RETRIEVED");
static const QString LoginFailed = QStringLiteral("LOGIN_FAILED");
static const QString Failed = QStringLiteral("ConfigFailed");

ConfigService::ConfigService(IFramework& framework, net::Network& network, Commander& commander)
    : m_framework(framework)
    , m_network(network)
{
    setCommander(&commander);
}

void ConfigService::GetConfigurations(const QString& entryPointUrl, const QStringList& keys,
                                      const ConfigurationPointer& configuration, const QString& successAction,
                                      const QString& failedAction)
{
    if (entryPointUrl.isEmpty() || keys.isEmpty()) {
        error(QStringLiteral("missing entry point url"));
        return runCommander(LoginFailed, {Failed});
    }
    const Request request{entryPointUrl, configuration, successAction.isEmpty() ? Retrieved : successAction,
                          failedAction.isEmpty() ? LoginFailed : failedAction};
    const auto body = std::make_shared<wire::GetConfigurationsRequest>();
    body->Keys = keys;

    (void)m_framework.addSource(
        {.alias = Alias, .serviceType = RemoteSingleton::JSONTYPE, .endPoint = entryPointUrl});
    const QString method = QStringLiteral("GetConfigurations");
    m_framework.setUpCommander(Alias, this, method, &ConfigService::onGetConfigurationsResultHandler,
                               &ConfigService::onGetConfigurationsFaultHandler);
    // Requests can overlap. Each carries what belongs to it as a further argument, which is not sent.
    const QString busyText = request.successAction == Retrieved ? "Busy_Login_Message" : "PrepareDataMessage";
    m_framework.sendRequest({.alias = Alias,
                             .method = method,
                             .arguments = {amf::toValue(body), QVariant::fromValue(request)},
                             .busyMessage = style::text(busyText)});
}

void ConfigService::onGetConfigurationsResultHandler(const QVariant& result, const QVariantList& arguments,
                                                     const QString&, const QString&)
{
    const auto request = arguments.value(1).value<Request>();
    bool isDone = false;
    try {
        isDone = fill(request, result);
    } catch (const std::exception&) {
        // The bus has reported the handler that failed; the screen hears of the failure below.
    }
    if (!isDone)
        fail(request);
}

bool ConfigService::fill(const Request& request, const QVariant& result)
{
    const QVariant list = result.toMap().value("Configurations");
    if (list.typeId() != QMetaType::QVariantList)
        return false;
    ConfigurationPointer configuration = request.configuration;
    if (!configuration) {
        configuration = std::make_shared<ConfigurationVO>();
        configuration->setField(ConfigurationKeyEnum::IS_MOBILE, true);
    }
    configuration->setField(ConfigurationKeyEnum::CURRENT_END_POINT, request.entryPoint);
    for (const QVariant& entry : list.toList()) {
        const QVariantMap pair = entry.toMap();
        const QVariant value = pair.value("Value");
        configuration->setField(pair.value("Key").toString(),
                                amf::isNone(value) ? amf::null() : value.toString());
    }
    runCommander(request.successAction, {QVariant::fromValue(configuration)});
    return true;
}

void ConfigService::onGetConfigurationsFaultHandler(const FrameworkFaultEvent& fault)
{
    fail(fault.args.value(1).value<Request>());
}

void ConfigService::fail(const Request& request)
{
    error(QStringLiteral(
        "Failed to retrieve config from service. The application will initialize with default values"));
    runCommander(request.failedAction, {Failed});
}

void ConfigService::getSSOConfigs(const QString& url)
{
    if (url.isEmpty())
        return;
    m_ssoTransfer = m_network.send(net::get(QUrl(url)), [this](const net::Outcome& outcome) {
        const QVariantMap settings =
            outcome ? QJsonDocument::fromJson(outcome->body).object().toVariantMap() : QVariantMap();
        if (!settings.value("ButtonList").toList().isEmpty())
            values::fromEventLoop([&] { runCommander(QStringLiteral("SHOW_SSO_BUTTONS"), {settings}); });
    });
}

} // namespace app
