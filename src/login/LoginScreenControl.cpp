// The part of the login controller that looks after the screen: its names, links and testers' settings.

#include "login/LoginViewController.h"

#include "app/actions/LoginMessageActions.h"
#include "app/actions/WebBrowserActions.h"
#include "app/logging/Log.h"
#include "app/models/ConfigurationKeyEnum.h"
#include "app/models/MainConfigModel.h"
#include "app/models/SSOEnum.h"
#include "preferences/DevicePreferenceKeyEnum.h"

namespace login {

namespace Key = preferences::DevicePreferenceKeyEnum;
namespace Message = app::LoginMessageActions;
using namespace app::LoginActions;
using Write = preferences::IUserPreferences::Write;

// The pause doubles after each failure, from 10'000 up to 160'000, and then takes this limit
// instead of 320'000.
static constexpr qint64 FirstPause = 10'000, LongestPause = 5 * 60'000;

// Makes the screen ready for the next sign-in. The initial configuration is asked for only while
// it is missing, so a reset sends no request once it has come.
void LoginViewController::reset()
{
    showOfflineUsers();
    enableFields();
    emptyPassword();
    completeInitialConfig();
}

void LoginViewController::showOfflineUsers()
{
    OfflineLoginAuthenticationService& service = offlineLoginService();
    const QString userName = service.defaultUserName();
    // The field stays empty for a name that isUsername() accepts, as in setUserLoginData().
    m_view.setUsernameInputData(app::SSOEnum::isUsername(userName) ? QString() : userName);
    m_view.setOfflineUserList(service.offlineUserList());
}

QString LoginViewController::entryPoint() const
{
    // Testers choose the service on the screen, so the result can differ between two calls.
    return app::isQAEnvironment() ? m_view.selectedServiceUrl() : m_config->defaultEntryPoint;
}

void LoginViewController::completeInitialConfig()
{
    // With no address chosen yet, nothing is asked; a later reset() tries again.
    if (!m_hasInitialConfig && !entryPoint().isEmpty())
        requestInitialConfig();
}

void LoginViewController::requestInitialConfig()
{
    // Undoes the growth that initialConfigFailed() causes, so that a fresh request is again
    // followed by short pauses.
    m_pause = FirstPause;
    askForInitialConfig();
}

// Without an answer the screen lacks the schools' own ways in, so it goes on asking as long as it is shown.
void LoginViewController::askForInitialConfig()
{
    // Cleared even when the checks below stop the request, so that completeInitialConfig() asks on
    // a later reset().
    m_hasInitialConfig = false;
    // A retry still pending would otherwise follow on top of this request.
    m_askAgain.stop();
    m_view.setKeepSignInData(m_config->devicePref->getPreference(Key::SSO_KEEP_SIGN_IN) == QVariant(true));
    // No timer is started here; the next try comes with news of the connection, a reset or a
    // change of service.
    if (!m_hasConnection || !m_view.isShown())
        return;
    // A button whose address is known stays enabled during the request.
    if (m_config->termsConditionsUrl.isEmpty())
        m_view.enableTermsAndConditions(false);
    if (m_config->veltranoTrialUrl.isEmpty())
        m_view.enableHomeTrialButton(false);
    // The outcome comes back as one of these two actions, not as a return value.
    configService().GetConfigurations(entryPoint(), app::ConfigurationKeyEnum::appInitConfigList(), {},
                                      GET_INITIAL_CONFIG.name(), GET_INITIAL_CONFIG_FAILED.name());
}

void LoginViewController::takeInitialConfig(const app::ConfigurationPointer& configuration)
{
    // No configuration counts as a failure, so the retry is started from here as well.
    if (!configuration)
        return initialConfigFailed();
    using namespace app::ConfigurationKeyEnum;
    const QString schools = amf::toText(configuration->getField(SSO_CONFIGURATION_URL));
    // Without an address for the schools the buttons go at once, though getSSOConfigs() below is
    // still called with the empty text.
    if (schools.isEmpty())
        m_view.initSSOButtons();
    const QString terms = amf::toText(configuration->getField(TERMS_CONDITIONS_URL));
    // An address left out does not erase the earlier one; resetServiceType() clears both.
    if (!terms.isEmpty()) {
        m_config->termsConditionsUrl = terms;
        m_view.enableTermsAndConditions(true);
    }
    const QString trial = amf::toText(configuration->getField(VELTRANO_TRIAL_URL));
    if (!trial.isEmpty()) {
        m_config->veltranoTrialUrl = trial;
        m_view.enableHomeTrialButton(true);
    }
    // Must come before getSSOConfigs(): when that reports a failure, initialConfigFailed() takes
    // the mark back.
    m_hasInitialConfig = true;
    configService().getSSOConfigs(schools, GET_INITIAL_CONFIG_FAILED.name());
}

void LoginViewController::initialConfigFailed()
{
    m_hasInitialConfig = false;
    // What was learned earlier can still be opened, so each button follows its own address.
    m_view.enableTermsAndConditions(!m_config->termsConditionsUrl.isEmpty());
    m_view.enableHomeTrialButton(!m_config->veltranoTrialUrl.isEmpty());
    // The timer takes the pause before it is doubled, so the first retry waits 10'000 and the
    // second 20'000.
    m_askAgain.start(m_pause);
    m_pause = std::min(2 * m_pause, LongestPause);
}

void LoginViewController::noteConnection(bool hasConnection)
{
    m_hasConnection = hasConnection;
    // This runs when the connection is lost too; it then stops the timer and sends nothing.
    requestInitialConfig();
    m_view.enableOnlineButton(hasConnection);
}

void LoginViewController::showNoInternet()
{
    runCommander(Message::WAIT_FOR_ONLINE_DETECTION);
}

void LoginViewController::keepSSOSignIn(bool keep)
{
    // askForInitialConfig() reads this back and puts it on the screen.
    m_config->devicePref->setPreference(Key::SSO_KEEP_SIGN_IN, keep);
}

void LoginViewController::launchTerms()
{
    // The connection is checked first, so a student who is offline gets the message even where the
    // address is unknown.
    if (!m_hasConnection)
        return runCommander(Message::TERMS_CONDITION_NO_INTERNET);
    if (m_config->termsConditionsUrl.isEmpty())
        return;
    // The frame has to be open before the browser is told to fill it.
    m_view.showTermsAndConditions();
    runCommander(app::WebBrowserActions::SHOW_BROWSER, m_config->termsConditionsUrl);
}

void LoginViewController::closeTerms()
{
    runCommander(app::WebBrowserActions::HIDE_BROWSER);
}

void LoginViewController::launchTrial()
{
    if (!m_hasConnection)
        return runCommander(Message::REQUIRE_INTERNET);
    // With a connection but no address, the touch has no effect.
    if (!m_config->veltranoTrialUrl.isEmpty())
        m_surroundings.device.openPage(QUrl(m_config->veltranoTrialUrl));
}

void LoginViewController::registerTestCommanderActions(app::Commander& commander)
{
    // Outside the testers' environment none of these actions gets a handler here.
    if (!app::isQAEnvironment())
        return;
    using This = LoginViewController;
    commander.registerAction(RELOAD_HTML_PAGE, this, &This::loadTestPage);
    commander.registerAction(LOAD_INPUT_HTML_PAGE, this, &This::loadTestPage);
    commander.registerAction(SAVE_INPUT_HTML_PAGE, this, &This::saveTestPage);
    commander.registerAction(LOAD_SERVICE_URL, this, &This::loadServiceUrl);
    commander.registerAction(RESET_LOGIN_SERVICE_TYPE, this, &This::resetServiceType);
    commander.registerAction(SET_USER_LOGIN_DATA, this, &This::setUserLoginData);
}

void LoginViewController::showTestSettings()
{
    // These values come from m_config, whereas saveTestSettings() takes server and mode from
    // m_surroundings.testSettings.
    m_view.updateSelectServicesPanel(m_config->testMode, m_config->htmltesturl);
}

void LoginViewController::saveTestSettings()
{
    // The four values are set with Write::Later and stored together by the last call, so a further
    // one belongs before storePreference().
    preferences::IUserPreferences& store = *m_config->devicePref;
    store.setPreference(Key::HTMLQZURL, m_view.htmlPageLink(), Write::Later);
    store.setPreference(Key::ENABLE_HTML_PAGE, m_view.isHTMLEnabled(), Write::Later);
    store.setPreference(Key::HTML_SERVICE_URL, m_surroundings.testSettings.server, Write::Later);
    store.setPreference(Key::HTML_TEST_MODE, m_surroundings.testSettings.isTestMode, Write::Later);
    store.storePreference();
}

void LoginViewController::loadTestPage()
{
    // This is the page kept by saveTestPage(), apart from HTMLQZURL, which saveTestSettings()
    // fills from the same field.
    m_view.setHtmlPageLink(amf::toText(m_config->devicePref->getPreference(Key::LOAD_INPUT_HTML_PAGE)));
}

void LoginViewController::saveTestPage()
{
    m_config->devicePref->setPreference(Key::LOAD_INPUT_HTML_PAGE, m_view.htmlPageLink());
}

void LoginViewController::loadServiceUrl()
{
    // Brings back the address that resetServiceType() stored for the service named Input.
    m_view.setEntryPointInputData(amf::toText(m_config->devicePref->getPreference(Key::LOGIN_SERVICE_URL)));
}

// Switches to the service chosen on the screen. Both logins and the screen are reset first; then
// the old environment's addresses are cleared before the new request, as askForInitialConfig()
// disables a button only when its address is empty.
void LoginViewController::resetServiceType()
{
    m_onlineLogin.reset();
    m_offlineLogin.reset();
    reset();
    m_config->termsConditionsUrl.clear();
    m_config->veltranoTrialUrl.clear();
    m_view.initSSOButtons(); // those of the other environment
    // Only the address of this service is stored, for loadServiceUrl() to fetch; choosing another
    // one leaves it as it was.
    if (m_view.selectedServiceName() == u"Input")
        m_config->devicePref->setPreference(Key::LOGIN_SERVICE_URL, m_view.selectedServiceUrl());
    // Asked outright, since reset() skips the request when the old environment's configuration had
    // already come.
    requestInitialConfig();
}

void LoginViewController::setUserLoginData(const QString& userName, const QString& password)
{
    // The password goes with the name: where isUsername() accepts the name, both fields are
    // emptied, so that no password stands there alone.
    const bool isStudent = !app::SSOEnum::isUsername(userName);
    m_view.setUsernameInputData(isStudent ? userName : QString());
    m_view.setPasswordInputData(isStudent ? password : QString());
}

} // namespace login
