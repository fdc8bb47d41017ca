#pragma once

#include "app/actions/LoginActions.h"
#include "app/communication/util/ComponentBaseClass.h"
#include "app/models/ConfigService.h"
#include "app/models/ServiceConfigs.h"
#include "login/ILoginView.h"
#include "login/InitialConfig.h"
#include "login/QAPanelController.h"
#include "login/services/OfflineLoginAuthenticationService.h"
#include "login/services/OnlineLoginAuthenticationService.h"
#include "platform/device/Device.h"
#include "platform/values/Clock.h"
#include "preferences/IFileManager.h"

namespace login {

// Decides every sign-in: online, offline, with the token of a single sign-on, and again after a lost session.
// A good one ends in SharedActions::LOGIN_SUCCESS_HANDLER, a failed one in LOGIN_ERROR_HANDLER or, when a
// session was to go on, in SHOW_RELOGIN or LOG_OFF. One for the life of the application.
class LoginViewController : public app::ComponentBaseClass
{
public:
    struct Surroundings
    {
        app::IFramework& framework;
        net::Network& network;
        preferences::IFileManager& files;
        values::Clock& clock;
        device::Device& device;
        const app::TestSettings& testSettings;
        int passwordRounds = PasswordHash::UsualRounds;
    };

    LoginViewController(ILoginView& view, app::Commander& commander, const Surroundings& surroundings,
                        std::shared_ptr<app::LoginServiceConfigs> config, bool hasConnection = true);

    // The names that can be chosen, and empty hands for the next student.
    void reset();
    // The application has come back to the front.
    void activated() { m_initialConfig.complete(); }
    void resetAnimation(bool show) { m_view.showLoginPanel(show); }
    // Whether the key was used.
    bool androidBackButtonHandler() { return m_view.termsConditionsBack(); }
    // The next sign-in goes by this one.
    void setConfig(std::shared_ptr<app::LoginServiceConfigs> config);

    void cleanUp() override;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;
    void registerTestCommanderActions(app::Commander& commander) override;

private:
    struct Credentials
    {
        QString userName;
        QString password;
    };

    // Online.
    void loginOnline();
    void configRetrieved(const app::ConfigurationPointer& configuration);
    void loginAnswered(const app::LoginActions::LoginRequest& request,
                       const app::LoginActions::LoginAnswer& answer);
    void loginWithToken(const QString& token);
    void tokenConfigRetrieved(const app::ConfigurationPointer& configuration);
    // Offline.
    void loginOffline(bool skipChecks);
    void offlineLoginAccepted(const QString& userName, bool isReActivate);
    // Again.
    void relogin(const QString& userName, const QString& password);

    void loginFailed(const QString& code, bool isReActivate, const QString& userName, const QVariant& detail);
    void reloginFailed(const QString& code, const QString& userName);
    void forgetPassword();

    // The screen.
    std::optional<Credentials> readFields();
    void showOfflineUsers();
    void enableFields() { m_view.enableLoginFields(true); }
    void disableFields() { m_view.enableLoginFields(false); }
    void emptyPassword() { m_view.setPasswordInputData({}); }
    void enableOnlineButton(bool hasConnection) { m_view.enableOnlineButton(hasConnection); }
    void noteOffline(bool isOffline) { m_isOffline = isOffline; }
    void showNoInternet();
    // Another environment, in testers' builds.
    void resetServiceType();

    bool applyConfiguration(const app::ConfigurationPointer& configuration);
    void setAuthEndpoint(const QString& address);
    ILoginAuthenticationService& onlineLoginService();
    OfflineLoginAuthenticationService& offlineLoginService();

    ILoginView& m_view;
    Surroundings m_surroundings;
    std::shared_ptr<app::LoginServiceConfigs> m_config;
    app::ConfigService m_configService;
    std::unique_ptr<QAPanelController> m_qaPanel; // in testers' builds
    InitialConfig m_initialConfig;
    std::unique_ptr<OnlineLoginAuthenticationService> m_onlineLogin;
    std::unique_ptr<OfflineLoginAuthenticationService> m_offlineLogin;
    int m_wrongAttempt;
    Credentials m_credentials; // between the configuration's request and its answer
    QString m_token;           // likewise
    bool m_isOffline = false;  // of the student who is signed in: a lost session goes on the same way
};

} // namespace login
