/*
 * Fetches the addresses behind the login screen's extra offers and handles the touches on them. A
 * request goes out through ask() and its answer returns over the bus: take() stores and shows what
 * came, while askLater() starts a timer that leads back to ask(). The addresses live in the shared
 * m_config, where launchTerms() and launchTrial() find them. ask() sends nothing without a
 * connection or while the screen is hidden; start(), complete() or news of the connection then has
 * to set it going again.
 */
#include "login/InitialConfig.h"

#include "app/actions/LoginActions.h"
#include "app/actions/LoginMessageActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/WebBrowserActions.h"
#include "app/logging/Log.h"
#include "app/models/ConfigurationKeyEnum.h"
#include "preferences/DevicePreferenceKeyEnum.h"

namespace login {

namespace Key = preferences::DevicePreferenceKeyEnum;
namespace Message = app::LoginMessageActions;
using namespace app::LoginActions;

// The pauses run 10'000, 20'000, 40'000, 80'000, 160'000 and then stay at 300'000.
static constexpr qint64 FirstPause = 10'000, LongestPause = 5 * 60'000;

// The timer calls ask() and not request(), which would set the pause back to its first length each
// time. View, service and device are held by reference and must outlive this object.
InitialConfig::InitialConfig(ILoginView& view, app::ConfigService& service, values::Clock& clock,
                             device::Device& device, std::shared_ptr<app::LoginServiceConfigs> config,
                             bool hasConnection)
    : m_view(view)
    , m_service(service)
    , m_device(device)
    , m_config(std::move(config))
    , m_hasConnection(hasConnection)
    , m_askAgain(clock, [this] { ask(); })
{
}

void InitialConfig::registerLocalCommanderActions(app::Commander& commander)
{
    using This = InitialConfig;
    const auto on = [&](const auto& action, auto method) { commander.registerAction(action, this, method); };
    on(app::SharedActions::UPDATE_CONNECTION_INDICATOR, &This::noteConnection);
    on(GET_INITIAL_CONFIG, &This::take);
    on(GET_INITIAL_CONFIG_FAILED, &This::askLater);
    on(SHOW_SSO_BUTTONS, &This::showSSOButtons);
    on(KEEP_SSO_SIGN_IN, &This::keepSSOSignIn);
    on(LAUNCH_TERMS_CONDITIONS, &This::launchTerms);
    on(CLOSE_TERMS_CONDITIONS, &This::closeTerms);
    on(LAUNCH_VELTRANO_TRIAL, &This::launchTrial);
}

QString InitialConfig::entryPoint() const
{
    return app::isQAEnvironment() ? m_view.selectedServiceUrl() : m_config->defaultEntryPoint;
}

void InitialConfig::start()
{
    // take() never empties an address, and ask() disables a button only when its address is empty,
    // so the old ones must go before the request.
    m_config->termsConditionsUrl.clear();
    m_config->veltranoTrialUrl.clear();
    m_view.initSSOButtons();
    request();
}

void InitialConfig::complete()
{
    // A request still under way counts as missing too, and is sent again.
    if (!m_isComplete && !entryPoint().isEmpty())
        request();
}

void InitialConfig::noteConnection(bool hasConnection)
{
    m_hasConnection = hasConnection;
    // Without a connection this stops the timer and sends nothing; with one it asks again even if
    // the configuration had come.
    request();
}

void InitialConfig::request()
{
    m_pause = FirstPause;
    ask();
}

void InitialConfig::ask()
{
    // Cleared before the checks below, so that complete() still asks once the screen is back.
    m_isComplete = false;
    m_askAgain.stop();
    // A preference that was never set counts as no.
    m_view.setKeepSignInData(m_config->devicePref->getPreference(Key::SSO_KEEP_SIGN_IN) == QVariant(true));
    if (!m_hasConnection || !m_view.isShown())
        return;
    if (m_config->termsConditionsUrl.isEmpty())
        m_view.enableTermsAndConditions(false);
    if (m_config->veltranoTrialUrl.isEmpty())
        m_view.enableHomeTrialButton(false);
    m_service.GetConfigurations(entryPoint(), app::ConfigurationKeyEnum::appInitConfigList(), {},
                                GET_INITIAL_CONFIG.name(), GET_INITIAL_CONFIG_FAILED.name());
}

void InitialConfig::take(const app::ConfigurationPointer& configuration)
{
    // A null configuration is treated like a failed request.
    if (!configuration)
        return askLater();
    using namespace app::ConfigurationKeyEnum;
    const QString schools = amf::toText(configuration->getField(SSO_CONFIGURATION_URL));
    if (schools.isEmpty())
        m_view.initSSOButtons();
    const QString terms = amf::toText(configuration->getField(TERMS_CONDITIONS_URL));
    // An empty address keeps the one known before.
    if (!terms.isEmpty()) {
        m_config->termsConditionsUrl = terms;
        m_view.enableTermsAndConditions(true);
    }
    const QString trial = amf::toText(configuration->getField(VELTRANO_TRIAL_URL));
    if (!trial.isEmpty()) {
        m_config->veltranoTrialUrl = trial;
        m_view.enableHomeTrialButton(true);
    }
    // Set before the next call, because a failure there runs askLater(), which has to clear it
    // again.
    m_isComplete = true;
    m_service.getSSOConfigs(schools, GET_INITIAL_CONFIG_FAILED.name());
}

void InitialConfig::askLater()
{
    m_isComplete = false;
    // Addresses that came earlier stay usable while the timer runs.
    m_view.enableTermsAndConditions(!m_config->termsConditionsUrl.isEmpty());
    m_view.enableHomeTrialButton(!m_config->veltranoTrialUrl.isEmpty());
    m_askAgain.start(m_pause);
    m_pause = std::min(2 * m_pause, LongestPause);
}

void InitialConfig::keepSSOSignIn(bool keep)
{
    m_config->devicePref->setPreference(Key::SSO_KEEP_SIGN_IN, keep);
}

void InitialConfig::launchTerms()
{
    // Checked first, so that the message comes without internet even if no address is known.
    if (!m_hasConnection)
        return runCommander(Message::TERMS_CONDITION_NO_INTERNET);
    if (m_config->termsConditionsUrl.isEmpty())
        return;
    m_view.showTermsAndConditions();
    runCommander(app::WebBrowserActions::SHOW_BROWSER, m_config->termsConditionsUrl);
}

void InitialConfig::closeTerms()
{
    runCommander(app::WebBrowserActions::HIDE_BROWSER);
}

void InitialConfig::launchTrial()
{
    if (!m_hasConnection)
        return runCommander(Message::REQUIRE_INTERNET);
    if (!m_config->veltranoTrialUrl.isEmpty())
        m_device.openPage(QUrl(m_config->veltranoTrialUrl));
}

} // namespace login
