/*
 * Listens on the bus for the login screen's actions and drives each sign-in through to its
 * outcome. An online sign-in reads the fields, keeps the credentials while the configuration is
 * fetched, and calls the online service once the addresses are in place. A token takes the same
 * detour but needs no password check, and an offline sign-in goes straight to the offline service.
 * The services answer with bus actions that return here as acceptance or failure. Both services
 * are built on first use and dropped when what they were built with changes, so they are reached
 * through their accessor methods.
 */
#include "login/LoginViewController.h"

#include "app/actions/FlurryActions.h"
#include "app/actions/LoginMessageActions.h"
#include "app/actions/SharedActions.h"
#include "app/communication/EndpointEnum.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "app/logging/Log.h"
#include "app/models/ConfigurationKeyEnum.h"
#include "app/models/ErrorTypeEnum.h"
#include "app/models/SSOEnum.h"
#include "login/services/UserProfileTypes.h"
#include "platform/files/Files.h"
#include "platform/style/Texts.h"
#include "storage/OfflineActions.h"

namespace login {

namespace Code = app::ErrorTypeEnum;
namespace SharedActions = app::SharedActions;
using namespace app::LoginActions;

static constexpr int DEFAULT_WRONG_ATTEMPT = 3;
// 5 * 1024 * 1024 is 5,242,880 bytes. The constructor compares it with the free disk space once,
// and having less only brings up a message; signing in stays possible.
static constexpr double RESTRICT_DISK_SPACE_IN_BYTES = 5 * 1024 * 1024;

// The config is moved into m_config first, and the panel and the initial configuration are then
// built from that member. This relies on m_config being declared before them in the class, since
// members are initialised in the order of declaration.
LoginViewController::LoginViewController(ILoginView& view, app::Commander& commander,
                                         const Surroundings& surroundings,
                                         std::shared_ptr<app::LoginServiceConfigs> config, bool hasConnection)
    : m_view(view)
    , m_surroundings(surroundings)
    , m_config(std::move(config))
    , m_configService(surroundings.framework, surroundings.network, commander)
    , m_qaPanel(app::isQAEnvironment()
                    ? std::make_unique<QAPanelController>(view, surroundings.testSettings, m_config)
                    : nullptr)
    , m_initialConfig(view, m_configService, surroundings.clock, surroundings.device, m_config, hasConnection)
    , m_wrongAttempt(DEFAULT_WRONG_ATTEMPT)
{
    // Has to come before showOfflineUsers(), which builds the offline service from *commander().
    setCommander(&commander);
    enableOnlineButton(hasConnection);
    showOfflineUsers();
    m_initialConfig.start();
    if (m_surroundings.files.diskSpace() < RESTRICT_DISK_SPACE_IN_BYTES)
        runCommander(app::LoginMessageActions::LOW_STORAGE_SPACE);
}

void LoginViewController::registerLocalCommanderActions(app::Commander& commander)
{
    using This = LoginViewController;
    const auto on = [&](const auto& action, auto method) { commander.registerAction(action, this, method); };
    on(ONLINE_LOGIN_CLICKED, &This::loginOnline);
    // A switch from offline to online takes the same path as the button, so it too reads the name
    // and password from the fields.
    on(storage::OfflineActions::SWITCH_ONLINE, &This::loginOnline);
    on(OFFLINE_LOGIN_CLICKED, &This::loginOffline);
    on(SharedActions::LOGIN_WITH_TOKEN, &This::loginWithToken);
    on(RELOGIN_CLICKED, &This::relogin);
    on(CONFIG_RETRIEVED, &This::configRetrieved);
    // Carries a configuration, not a token: loginWithToken() gives this action's name to the
    // configuration request as the one to answer with.
    on(SSO_LOGIN_SUCCESS, &This::tokenConfigRetrieved);
    on(LOGIN_SUCCESS, &This::loginAnswered);
    on(OFFLINE_LOGIN_SUCCESS, &This::offlineLoginAccepted);
    on(LOGIN_FAILED, &This::loginFailed);
    on(SharedActions::UPDATE_CONNECTION_INDICATOR, &This::enableOnlineButton);
    on(SharedActions::SWITCH_TO_OFFLINE, &This::noteOffline);
    on(REENABLE_LOGIN_TEXTINPUT, &This::enableFields);
    on(DISABLE_LOGIN_TEXTINPUT, &This::disableFields);
    on(CLEAN_PASSWORD_DISPLAY, &This::emptyPassword);
    on(CLEAN_OFFLINE_PASSWORD, &This::forgetPassword);
    on(SHOW_ONLINE_NO_INTERNET_MESSAGE, &This::showNoInternet);

    // The bus is set again after every sign-out, and the field still holds the password by then.
    emptyPassword();
    m_view.setCommander(&commander);
    // The panel exists only in a QA environment and the two services only once they have been
    // used, hence the null check. The panel's own constructor sets no commander, so it depends on
    // this loop for it.
    for (ComponentBaseClass* part : std::initializer_list<ComponentBaseClass*>{
             &m_initialConfig, m_qaPanel.get(), m_onlineLogin.get(), m_offlineLogin.get()}) {
        if (part)
            part->setCommander(&commander);
    }
}

void LoginViewController::registerTestCommanderActions(app::Commander& commander)
{
    // The panel listens to the same action and stores the chosen address, while this controller
    // starts the configuration again.
    if (m_qaPanel)
        commander.registerAction(RESET_LOGIN_SERVICE_TYPE, this, &LoginViewController::resetServiceType);
}

void LoginViewController::cleanUp()
{
    ComponentBaseClass::cleanUp();
    m_initialConfig.cleanUp();
    if (m_qaPanel)
        m_qaPanel->cleanUp();
    // Destroying the offline service first finishes a password record that is still being hashed,
    // so the last online user is not lost. Both services are built again at the next use.
    m_onlineLogin.reset();
    m_offlineLogin.reset();
}

void LoginViewController::reset()
{
    showOfflineUsers();
    enableFields();
    emptyPassword();
    m_initialConfig.complete();
}

void LoginViewController::showOfflineUsers()
{
    OfflineLoginAuthenticationService& service = offlineLoginService();
    const QString userName = service.defaultUserName();
    // After a token sign-in the stored default name is the one reserved for single sign-on. No
    // student typed it, so the field is left empty instead.
    m_view.setUsernameInputData(app::SSOEnum::isUsername(userName) ? QString() : userName);
    m_view.setOfflineUserList(service.offlineUserList());
}

std::optional<LoginViewController::Credentials> LoginViewController::readFields()
{
    // The fields stay disabled when a name was found, because a sign-in now follows and
    // loginFailed() enables them again. With an empty name nothing follows, so they are enabled
    // here and the caller gets no credentials. An empty password is let through.
    disableFields();
    const Credentials credentials{offlineLoginService().typedName(m_view.usernameInputData()),
                                  m_view.passwordInputData()};
    if (!credentials.userName.isEmpty())
        return credentials;
    enableFields();
    return {};
}

void LoginViewController::loginOnline()
{
    // Saved before the fields are read, so the panel's settings are kept even when the name is
    // missing and no sign-in starts.
    if (m_qaPanel)
        m_qaPanel->saveSettings();
    const auto credentials = readFields();
    if (!credentials)
        return;
    // The request is answered later through configRetrieved(), so the credentials have to wait in
    // a member until then.
    m_credentials = *credentials;
    runCommander(SharedActions::CLEAR_CLASS_SWITCH_ONLINE);
    m_configService.GetConfigurations(m_initialConfig.entryPoint(),
                                      app::ConfigurationKeyEnum::wrenfoldConfigList());
}

void LoginViewController::configRetrieved(const app::ConfigurationPointer& configuration)
{
    // Empties the member whether or not the configuration can be used, so the password does not
    // stay behind after the request it waited for.
    const Credentials credentials = std::exchange(m_credentials, {});
    if (applyConfiguration(configuration))
        onlineLoginService().login(credentials.userName, credentials.password);
}

// On false, LOGIN_FAILED has already been run, so callers just stop and report nothing themselves.
bool LoginViewController::applyConfiguration(const app::ConfigurationPointer& configuration)
{
    using namespace app::ConfigurationKeyEnum;
    const auto address = [&](const QString& key) {
        return configuration ? amf::toText(configuration->getField(key)) : QString();
    };
    // All three addresses are checked before anything is changed, so an incomplete configuration
    // is not passed on through UPDATE_CONFIG. A null configuration gives empty texts and fails at
    // the first key.
    for (const QString& key :
         {AUTHENTICATIONSERVICEPATHURL, WRENFOLDSERVICEPATHURL, QUORRARESULTSSERVICEPATHURL}) {
        if (address(key).isEmpty()) {
            runCommander(LOGIN_FAILED, Code::CONFIG_NULL_ERROR);
            return false;
        }
    }
    runCommander(SharedActions::UPDATE_CONFIG, configuration);
    setAuthEndpoint(address(AUTHENTICATIONSERVICEPATHURL) + app::EndpointEnum::GATEWAY);
    return true;
}

void LoginViewController::setAuthEndpoint(const QString& address)
{
    if (address == m_config->authEndpoint)
        return;
    // The online service was built for the former address. Dropping it makes onlineLoginService()
    // build a new one for the sign-in that follows, while an unchanged address keeps the existing
    // service.
    m_onlineLogin.reset();
    m_config->authEndpoint = address;
}

// What an account may not be, or nothing when it may come in.
static QString rejectionOf(const app::wire::MobileFastLoginResponse& answer)
{
    using Answer = app::wire::MobileFastLoginResponse;
    // Stands if no profile below says otherwise, as with an empty profile list.
    QString rejection =
        answer.ErrorCode == Answer::WrongCredentials ? Code::WRONG_USERNAME_PASSWORD : Code::UNKNOWN_ERROR;
    // One student or teacher profile is enough, wherever it stands: Parent followed by Teacher
    // first sets IS_PARENT and then returns empty, which means accepted. Without such a profile
    // the last admin or parent decides, so SchoolAdmin followed by Parent gives IS_PARENT. A null
    // entry is read as type 0 instead of being dereferenced.
    for (const auto& profile : answer.ProfileList) {
        switch (profile ? profile->UserProfileTypeEnum : 0) {
        case UserProfileTypes::Student:
        case UserProfileTypes::HomeStudent:
        case UserProfileTypes::Teacher:
            return {};
        case UserProfileTypes::SchoolAdmin:
        case UserProfileTypes::DistrictAdmin:
            rejection = Code::IS_ADMIN;
            break;
        case UserProfileTypes::Parent:
            rejection = Code::IS_PARENT;
            break;
        default:
            break;
        }
    }
    return rejection;
}

void LoginViewController::loginAnswered(const LoginRequest& request, const LoginAnswer& answer)
{
    const QString rejection = rejectionOf(*answer);
    // The request's own IsReActivate goes along, so a rejected attempt to resume a session is
    // counted in reloginFailed() like other failures.
    if (!rejection.isEmpty())
        return loginFailed(rejection, request->IsReActivate, request->Username, {});
    m_wrongAttempt = DEFAULT_WRONG_ATTEMPT;
    // Whoever handles the success reads the user's name from what is stored just before.
    runCommander(SharedActions::SWITCH_TO_OFFLINE, false);
    // The offline service picks this up. The time given here is the one from which it later counts
    // the days that offline sign-in stays possible.
    runCommander(STORE_LOGIN_USER_DATA, request->Username, request->Password, m_surroundings.clock.now(),
                 amf::toValue(answer->Notifications));
    runCommander(SharedActions::LOGIN_SUCCESS_HANDLER, false, request->Username, answer->AuthToken,
                 request->IsReActivate);
}

void LoginViewController::loginWithToken(const QString& token)
{
    disableFields();
    m_token = token;
    // Naming SSO_LOGIN_SUCCESS as the answer leads to tokenConfigRetrieved() instead of
    // configRetrieved(), which would start a sign-in with a name and password.
    m_configService.GetConfigurations(m_initialConfig.entryPoint(),
                                      app::ConfigurationKeyEnum::wrenfoldConfigList(), {},
                                      SSO_LOGIN_SUCCESS.name());
}

void LoginViewController::tokenConfigRetrieved(const app::ConfigurationPointer& configuration)
{
    const QString token = std::exchange(m_token, {});
    if (!applyConfiguration(configuration))
        return;
    runCommander(SharedActions::SWITCH_TO_OFFLINE, false);
    // Only the reserved name is given, without a password or a date. The offline service makes it
    // the default name and creates no offline record for it.
    runCommander(STORE_LOGIN_USER_DATA, app::SSOEnum::USERNAME);
    runCommander(SharedActions::LOGIN_SUCCESS_HANDLER, false, app::SSOEnum::USERNAME, token, false);
}

void LoginViewController::loginOffline(bool skipChecks)
{
    const auto credentials = readFields();
    if (!credentials)
        return;
    // Must run before the login: noteOffline() sets m_isOffline from it, and
    // offlineLoginAccepted() hands that value to the success handler.
    runCommander(SharedActions::SWITCH_TO_OFFLINE, true);
    offlineLoginService().login(credentials->userName, credentials->password, false, skipChecks);
}

void LoginViewController::offlineLoginAccepted(const QString& userName, bool isReActivate)
{
    // A matching password is not enough, since the user's preferences must also be on the device.
    // The file name uses the name in small letters, so different spellings of one name lead to the
    // same file.
    const QVariant preferences = m_surroundings.files.retrieveData(
        m_config->configLocalDir, files::safeName(userName.toLower() + m_config->prefFileName));
    // Sent with isReActivate false, so a resumed session that lacks its preferences ends in the
    // error handler and not in another relogin prompt.
    if (amf::isNone(preferences))
        return runCommander(LOGIN_FAILED, Code::OFFLINE_USER_NOT_FOUND, false, userName);
    m_wrongAttempt = DEFAULT_WRONG_ATTEMPT;
    runCommander(STORE_LOGIN_DEFAULT_USERNAME, userName);
    runCommander(SharedActions::LOGIN_SUCCESS_HANDLER, m_isOffline, userName, QString(), isReActivate);
}

void LoginViewController::relogin(const QString& userName, const QString& password)
{
    runCommander(app::FlurryActions::LOG_USAGE, app::FlurryLogTypeEnum::RELOGIN,
                 QVariantMap{{"isOffline", m_isOffline}});
    ILoginAuthenticationService& service = m_isOffline ? offlineLoginService() : onlineLoginService();
    // typedName() compares with names in capitals, so the name is raised first and comes back as
    // it was once typed. The last argument marks a resumed session, which sends a failure to
    // reloginFailed().
    service.login(offlineLoginService().typedName(userName.toUpper()), password, true);
}

static bool isWrongPassword(const QString& code)
{
    return code == Code::OFFLINE_PASSWORD_NOT_MATCH || code == Code::WRONG_USERNAME_PASSWORD;
}

void LoginViewController::loginFailed(const QString& code, bool isReActivate, const QString& userName,
                                      const QVariant& detail)
{
    // A failure can arrive before the configuration does, and the waiting password or token must
    // not be left for a later answer.
    m_credentials = {};
    m_token.clear();
    // The offline service then removes the user's online date, which keeps the user expired until
    // the next online sign-in. This precedes the branch below, so it holds for resumed sessions
    // too.
    if (!userName.isEmpty() && code == Code::OFFLINE_REQ_SYNC_EXPIRED)
        runCommander(CLEAR_DEFAULTUSER_LOGIN_INFO, userName, code);
    if (isReActivate)
        return reloginFailed(code, userName);
    m_wrongAttempt = DEFAULT_WRONG_ATTEMPT;
    // Other failures leave the password in the field, so the student can try again without typing
    // it anew.
    if (isWrongPassword(code))
        emptyPassword();
    runCommander(SharedActions::LOGIN_ERROR_HANDLER, code.isEmpty() ? Code::UNKNOWN_ERROR : code, detail);
    // The buttons of the warning go on with what stands in the fields.
    if (code != Code::OFFLINE_REQ_SYNC_WARNING)
        runCommander(REENABLE_LOGIN_TEXTINPUT);
}

void LoginViewController::reloginFailed(const QString& code, const QString& userName)
{
    // From 3, three wrong passwords in a row leave 2, 1 and 0, and the third prompt says
    // "Last_Chance". The next failure finds 0 and logs off, whatever its code. An expired user is
    // logged off at once, as no password can help offline.
    if (code == Code::OFFLINE_REQ_SYNC_EXPIRED || m_wrongAttempt <= 0) {
        m_wrongAttempt = DEFAULT_WRONG_ATTEMPT;
        return runCommander(SharedActions::LOG_OFF);
    }
    // Only wrong passwords use up attempts; another kind of failure, such as an unknown error,
    // restores all three.
    m_wrongAttempt = isWrongPassword(code) ? m_wrongAttempt - 1 : DEFAULT_WRONG_ATTEMPT;
    runCommander(SharedActions::SHOW_RELOGIN, style::text(m_wrongAttempt == 0 ? "Last_Chance" : "Try_Again"),
                 userName);
}

void LoginViewController::forgetPassword()
{
    // The code tells the offline service what to remove: with this one it drops the stored
    // password hash but keeps the user's entry and online date.
    runCommander(CLEAR_DEFAULTUSER_LOGIN_INFO, offlineLoginService().typedName(m_view.usernameInputData()),
                 Code::OFFLINE_PASSWORD_NOT_MATCH);
}

void LoginViewController::showNoInternet()
{
    runCommander(app::LoginMessageActions::WAIT_FOR_ONLINE_DETECTION);
}

void LoginViewController::setConfig(std::shared_ptr<app::LoginServiceConfigs> config)
{
    m_config = std::move(config);
    // The online service still holds the former config, so the next sign-in has to build a new
    // one.
    m_onlineLogin.reset();
    m_initialConfig.setConfig(m_config);
    if (m_qaPanel)
        m_qaPanel->setConfig(m_config);
}

void LoginViewController::resetServiceType()
{
    // The services go first, because reset() fills the user list through offlineLoginService() and
    // would otherwise use the old instance. start() then runs the initial configuration again.
    m_onlineLogin.reset();
    m_offlineLogin.reset();
    reset();
    m_initialConfig.start();
}

// The reference is good only until the service is dropped, for instance by setAuthEndpoint() or
// setConfig(), so callers use it at once and do not keep it.
ILoginAuthenticationService& LoginViewController::onlineLoginService()
{
    if (!m_onlineLogin)
        m_onlineLogin = std::make_unique<OnlineLoginAuthenticationService>(m_surroundings.framework,
                                                                           *commander(), m_config);
    return *m_onlineLogin;
}

// Building it needs a commander and a config that are already set. It gets the config's device
// preferences and not the config itself.
OfflineLoginAuthenticationService& LoginViewController::offlineLoginService()
{
    if (!m_offlineLogin)
        m_offlineLogin = std::make_unique<OfflineLoginAuthenticationService>(
            *commander(), m_surroundings.clock, m_config->devicePref, m_surroundings.passwordRounds);
    return *m_offlineLogin;
}

} // namespace login
