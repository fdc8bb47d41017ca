#pragma once

#include "app/communication/IFramework.h"
#include "app/communication/util/ComponentBaseClass.h"
#include "app/models/ConfigurationVO.h"
#include "platform/amf/Record.h"
#include "platform/net/Network.h"

namespace app {

// Asks the configuration service, the one address that is built in, for all the others. Answers by actions on
// the bus, to be chosen with each request.
class ConfigService : public ComponentBaseClass
{
public:
    ConfigService(IFramework& framework, net::Network& network, Commander& commander);

    // Runs the success action with [ConfigurationPointer], the given record or a new one filled with the
    // answer, or the failure action with ["ConfigFailed"].
    void GetConfigurations(const QString& entryPointUrl, const QStringList& keys,
                           const ConfigurationPointer& configuration = {}, const QString& successAction = {},
                           const QString& failedAction = {});

    // Asks for the addresses of the services alone, by application. They come into the record that was given
    // last, or a new one; runs "CONFIG_RETRIEVED" or "LOGIN_FAILED" with it.
    void GetEntryPoints(const QString& entryPointUrl, const QString& appId = QStringLiteral("ipad"));

    // Fetches the settings of the single sign-on; runs "SHOW_SSO_BUTTONS" with [the settings], which may
    // list none, or the failure action when they cannot be had.
    void getSSOConfigs(const QString& url, const QString& failedAction = {});

private:
    struct Request
    {
        QString entryPoint;
        ConfigurationPointer configuration;
        QString successAction;
        QString failedAction;
    };

    void send(const QString& method, const amf::RecordPointer& body, const Request& request,
              const QString& busyMessage);
    void onGetConfigurationsResultHandler(const QVariant& result, const QVariantList& arguments,
                                          const QString& method, const QString& alias);
    void onGetConfigurationsFaultHandler(const FrameworkFaultEvent& fault);
    void onGetEntryPointsResultHandler(const QVariant& result, const QVariantList& arguments,
                                       const QString& method, const QString& alias);
    void finish(const Request& request, const QList<std::pair<QString, QVariant>>& fields);
    void fail(const Request& request);

    IFramework& m_framework;
    net::Network& m_network;
    ConfigurationPointer m_givenLast;
    net::Network::Transfer m_ssoTransfer;
};

} // namespace app
