#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "app/models/ConfigService.h"
#include "app/models/ServiceConfigs.h"
#include "login/ILoginView.h"
#include "platform/device/Device.h"
#include "platform/values/Clock.h"

namespace login {

// What the login screen offers beside its fields: the schools' own ways in, the terms and the trial at home.
// Their addresses are the initial configuration. It is asked for until it comes, as long as the screen is
// shown.
class InitialConfig : public app::ComponentBaseClass
{
public:
    InitialConfig(ILoginView& view, app::ConfigService& service, values::Clock& clock, device::Device& device,
                  std::shared_ptr<app::LoginServiceConfigs> config, bool hasConnection);

    void setConfig(std::shared_ptr<app::LoginServiceConfigs> config) { m_config = std::move(config); }
    // Where the configuration service is asked, for a sign-in too.
    QString entryPoint() const;

    // Forgets what another environment offered, and asks this one.
    void start();
    // Asks at once if the configuration is still missing.
    void complete();

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    void noteConnection(bool hasConnection);
    void request();
    void ask();
    void take(const app::ConfigurationPointer& configuration);
    void askLater();

    void showSSOButtons(const QVariantMap& settings) { m_view.initSSOButtons(settings); }
    void keepSSOSignIn(bool keep);
    void launchTerms();
    void closeTerms();
    void launchTrial();

    ILoginView& m_view;
    app::ConfigService& m_service;
    device::Device& m_device;
    std::shared_ptr<app::LoginServiceConfigs> m_config;
    bool m_hasConnection;
    bool m_isComplete = false;
    values::Timer m_askAgain;
    qint64 m_pause = 0; // before the next time; it grows
};

} // namespace login
