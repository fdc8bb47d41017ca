/*
 * Moves values between the testers' panel on the login screen and the device preferences, mostly
 * in answer to bus actions. The preferences are reached through the current config, so after
 * setConfig() loads and saves go to that config's store. The login controller calls saveSettings()
 * directly at the start of an online sign-in.
 */
#include "login/QAPanelController.h"

#include "app/actions/LoginActions.h"
#include "app/models/SSOEnum.h"
#include "preferences/DevicePreferenceKeyEnum.h"

namespace login {

namespace Key = preferences::DevicePreferenceKeyEnum;
using namespace app::LoginActions;
using Write = preferences::IUserPreferences::Write;

QAPanelController::QAPanelController(ILoginView& view, const app::TestSettings& settings,
                                     std::shared_ptr<app::LoginServiceConfigs> config)
    : m_view(view)
    , m_settings(settings)
{
    // The panel is created before setConfig() updates it, and the service list is read before
    // config is moved away.
    m_view.createSelectServicesPanel(config->serviceList);
    setConfig(std::move(config));
    loadPage();
}

void QAPanelController::registerLocalCommanderActions(app::Commander& commander)
{
    using This = QAPanelController;
    const auto on = [&](const auto& action, auto method) { commander.registerAction(action, this, method); };
    on(RELOAD_HTML_PAGE, &This::loadPage);
    on(LOAD_INPUT_HTML_PAGE, &This::loadPage);
    on(SAVE_INPUT_HTML_PAGE, &This::savePage);
    on(LOAD_SERVICE_URL, &This::loadEntryPoint);
    on(RESET_LOGIN_SERVICE_TYPE, &This::saveEntryPoint);
    on(SET_USER_LOGIN_DATA, &This::setUserLoginData);
}

void QAPanelController::setConfig(std::shared_ptr<app::LoginServiceConfigs> config)
{
    m_config = std::move(config);
    m_view.updateSelectServicesPanel(m_config->testMode, m_config->htmltesturl);
}

void QAPanelController::saveSettings()
{
    preferences::IUserPreferences& store = *m_config->devicePref;
    store.setPreference(Key::HTMLQZURL, m_view.htmlPageLink(), Write::Later);
    store.setPreference(Key::ENABLE_HTML_PAGE, m_view.isHTMLEnabled(), Write::Later);
    store.setPreference(Key::HTML_SERVICE_URL, m_settings.server, Write::Later);
    store.setPreference(Key::HTML_TEST_MODE, m_settings.isTestMode, Write::Later);
    // The four values above are set with Write::Later, so this single call stores them together.
    store.storePreference();
}

void QAPanelController::loadPage()
{
    // The key shares its name with the action that triggers this method, but here it names the
    // stored page address.
    m_view.setHtmlPageLink(amf::toText(m_config->devicePref->getPreference(Key::LOAD_INPUT_HTML_PAGE)));
}

void QAPanelController::savePage()
{
    m_config->devicePref->setPreference(Key::LOAD_INPUT_HTML_PAGE, m_view.htmlPageLink());
}

void QAPanelController::loadEntryPoint()
{
    m_view.setEntryPointInputData(amf::toText(m_config->devicePref->getPreference(Key::LOGIN_SERVICE_URL)));
}

void QAPanelController::saveEntryPoint()
{
    // Only the address of the "Input" entry is stored; choosing another service leaves the stored
    // one as it was.
    if (m_view.selectedServiceName() == u"Input")
        m_config->devicePref->setPreference(Key::LOGIN_SERVICE_URL, m_view.selectedServiceUrl());
}

void QAPanelController::setUserLoginData(const QString& userName, const QString& password)
{
    // For the name reserved for single sign-on both fields are emptied, since that name and its
    // password are not for typing.
    const bool isStudent = !app::SSOEnum::isUsername(userName);
    m_view.setUsernameInputData(isStudent ? userName : QString());
    m_view.setPasswordInputData(isStudent ? password : QString());
}

} // namespace login
