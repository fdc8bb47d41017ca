/*
 * Joins the long-lived services and components on one bus, m_bus, and answers the commands on it
 * that concern the program as a whole. The constructor sets up the configuration and storage; the
 * login follows once the view reports that it was created. Signals of the device come in as
 * network checks and activations, which are passed on as commands. Signing out runs cleanUp, which
 * empties the bus, and then registers everything anew, so a handler that is to survive a sign-out
 * must be registered again there.
 */
#include "shell/MainNavigatorController.h"

#include "app/actions/FlurryActions.h"
#include "app/actions/HeaderActions.h"
#include "app/actions/LoginActions.h"
#include "app/actions/MessageActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "app/actions/WebActions.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "app/logging/Log.h"
#include "app/models/ViewTypeEnum.h"
#include "platform/device/Device.h"
#include "platform/values/EventLoopEntry.h"
#include "preferences/DataPreferenceManager.h"
#include "preferences/LocalDataCleanUpController.h"
#include "shell/DefaultNetworkInfo.h"
#include "shell/MobileHeaderBox.h"
#include "shell/database/FacesDbSql.h"
#include "storage/OfflineActions.h"
#include "storage/SynchronizeActions.h"

namespace shell {

namespace Shared = app::SharedActions;
namespace Header = app::HeaderActions;
namespace View = app::ViewTypeEnum;
using storage::OfflineActions::ACTIVATE_OFFLINE_TIMEOUT;
using values::fromEventLoop;

// Members are made in the order of the header, not of this list. m_core takes references to
// several of them and therefore comes after the bus, the services and the configuration.
MainNavigatorController::MainNavigatorController(MainNavigatorView& view, FacesDbSql& faces,
                                                 const Surroundings& surroundings,
                                                 const Subsystems& subsystems, const Platform& platform)
    : m_view(view)
    , m_surroundings(surroundings)
    , m_subsystems(subsystems)
    , m_offlineService(surroundings.device.storageFolder())
    , m_config(surroundings.settings, surroundings.device.storageFolder())
    , m_remoteService(surroundings.network, surroundings.clock, surroundings.device.storageFolder())
    , m_core{m_surroundings,
             m_bus,
             m_remoteService,
             m_offlineService,
             m_config,
             faces,
             m_view,
             platform.isLargeScreen,
             [this] { return isNetWorkAvailable(m_surroundings.device, m_surroundings.settings); }}
    , m_audioManager(surroundings.sounds)
    , m_session(m_core, {[this] { return studentViewType(); }, [this] { openStudentArea(); }})
{
    // The login waits for this signal, so m_login is still null while the rest of the constructor
    // runs.
    connect(&view, &display::Component::created, this, &MainNavigatorController::openLogin);
    preferences::LocalDataCleanUpController(surroundings.device.storageFolder()).execute();

    m_config.setMobileVersion(platform.versionNumber);
    m_config.setVersionLabel(platform.versionLabel);
    m_config.device_platform = platform.name;
    m_config.applicationDPI = platform.density;
    m_config.faceAssetsFound = [&faces](const QString& url) { faces.setFacemakerBasePath(url); };
    checkNetwork();
    setCommander(&m_bus);
    // A factory that is not set leaves its component null; the code that uses these pointers
    // checks for that.
    if (m_subsystems.messages)
        m_messages = m_subsystems.messages(m_core);
    if (m_subsystems.browser)
        m_browser = m_subsystems.browser(m_core);

    const auto& device = surroundings.device;
    connect(&device, &device::Device::networkChanged, this,
            [this] { fromEventLoop([this] { checkNetwork(); }); });
    connect(&device, &device::Device::deactivated, this,
            [this] { fromEventLoop([this] { activate(false); }); });
    connect(&device, &device::Device::activated, this, [this] { fromEventLoop([this] { activate(true); }); });
    listenToRemoteService();
    assignMainCommander();
    // The root path has to be set first, since the preference store made next works on this
    // service.
    m_offlineService.setRootPath(m_config.rootPath());
    m_config.setDevicePref(std::make_shared<preferences::DataPreferenceManager>(m_offlineService));
}

MainNavigatorController::~MainNavigatorController() = default;

// Called again by logoutHandler, because cleanUp takes these handlers off the bus.
void MainNavigatorController::registerLocalCommanderActions(app::Commander& commander)
{
    using This = MainNavigatorController;
    commander.registerAction(storage::SynchronizeActions::SYNC_DATA_COMPLETE_ACTION, this,
                             &This::syncDataComplete);
    commander.registerAction(Shared::GET_HEADER_RESULT_ACTION, this, &This::initializeHeader);
    commander.registerAction(Shared::LOG_OFF, this, &This::logoutHandler);
    commander.registerAction(Shared::SWITCH_VIEW, this, &This::switchView);
    commander.registerAction(Header::CLASS_CHANGED, this, &This::classChanged);
    commander.registerAction(Shared::SWITCH_TO_OFFLINE, this, &This::switchToOffline);
    commander.registerAction(Shared::UPDATESERVICECONFIGSVALUE, this, &This::updateServiceConfigsValue);
    commander.registerAction(Shared::CLEAN_OFFLINE_PASSWORD_SWITCH_ONLINE, this, &This::cleanOfflinePassword);
    commander.registerAction(Shared::SHOW_BUSY_CURSOR, this, &This::showBusyCursor);
    commander.registerAction(Shared::OPEN_ASSESSMENT, this, &This::openAssessment);
    commander.registerAction(Shared::OPEN_SSO_LOGIN_VIEW, this, &This::openSSOLoginView);
    commander.registerAction(Shared::CLOSE_SSO_LOGIN_VIEW, this, &This::closeSSOLogin);
}

void MainNavigatorController::registerTestCommanderActions(app::Commander& commander)
{
    if (app::isQAEnvironment())
        commander.registerAction(Shared::UPDATE_QA_SERVICE_TYPE, this,
                                 &MainNavigatorController::updateQaServiceType);
}

// Joins the components to the bus in the order of the list, which is also the order in which their
// handlers run. Null entries are skipped: at start that holds for m_login, while after a sign-out
// it is there and joins again.
void MainNavigatorController::assignMainCommander()
{
    m_usageReports.setIsQAEvnironment(app::isQAEnvironment());
    for (app::ComponentBaseClass* component : std::initializer_list<app::ComponentBaseClass*>{
             &m_config, m_browser.get(), m_messages.get(), m_login.get(), &m_session, &m_audioManager,
             &m_usageReports, &m_view.bgContainer()}) {
        if (component)
            component->setCommander(&m_bus);
    }
}

// The remote service has a commander of its own, apart from m_bus, so this registration is made
// separately, at start and after each sign-out.
void MainNavigatorController::listenToRemoteService()
{
    m_remoteService.globalCommander().registerAction("showMessage", this,
                                                     &MainNavigatorController::showBusyCursor);
}

void MainNavigatorController::openLogin()
{
    // Failures of handlers are reported only from here on.
    connect(&m_bus, &app::Commander::handlerFailed, this, &MainNavigatorController::reportFailedHandler);
    switchView(View::LOGIN);
    if (m_subsystems.login)
        m_login = m_subsystems.login(m_core, m_view.loginScreen());
}

void MainNavigatorController::reportFailedHandler(const QString& report)
{
    // A report that fails itself must not be reported again for ever.
    if (std::exchange(m_isReportingFailure, true))
        return;
    // The lambda holds the report by reference and must therefore run before this method returns.
    // A failure inside it comes back to this method while the flag is still set, and ends at the
    // check above.
    fromEventLoop([&] {
        runCommander(app::FlurryActions::LOG_ERROR, app::FlurryLogTypeEnum::CRASH_APP_DETAIL,
                     QVariant(report));
        if (app::isQAEnvironment())
            runCommander(app::MessageActions::SHOW_QA_CRUSH_REPORT, report);
    });
    m_isReportingFailure = false;
}

// Tells the bus of two separate changes: of the connection itself, and of the offline mode, which
// can change while the connection stays the same.
void MainNavigatorController::checkNetwork()
{
    const bool hasInternet = m_core.isNetworkAvailable();
    // Compared before setHasInternet overwrites the old value.
    const bool hasChanged = hasInternet != m_config.hasInternet();
    if (hasChanged) {
        m_config.setHasInternet(hasInternet);
        runCommander(Shared::GET_CONNECTION_STATUS, hasInternet);
    }
    // The exchange stands left of the "||", so the offline status is stored on every call. If the
    // mode goes from online to offline with the connection unchanged, the indicator is still
    // updated.
    if (std::exchange(m_currentOfflineStatus, m_config.isOffline()) != m_config.isOffline() || hasChanged)
        runCommander(Shared::UPDATE_CONNECTION_INDICATOR, hasInternet);
}

void MainNavigatorController::activate(bool active)
{
    namespace Event = app::FlurryLogTypeEnum;
    runCommander(app::FlurryActions::LOG_USAGE, active ? Event::ACTIVATED_APP : Event::DEACTIVATE_APP,
                 QVariantMap{{"isOffline", m_config.isOffline()}, {"view", m_currentViewType}});
    // The network may have changed while the program was in the background. Checking now lets the
    // timeout command below carry the present offline mode, while the usage entry above holds the
    // one from before.
    if (active)
        checkNetwork();
    runCommander(ACTIVATE_OFFLINE_TIMEOUT, active, m_config.isOffline());
    // Only one of the two hears of it. Without a student area the view type is empty, and the
    // second command is sent.
    if (studentViewType() == View::QUORRA)
        runCommander(app::WebActions::ACTIVATE_QUORRA, active);
    else
        runCommander(app::StudentAreaActions::ACTIVATE_STUDENT, active);
}

// The argument counts: the configuration may hear of the new mode later than the root.
void MainNavigatorController::switchToOffline(bool isOffline)
{
    // Concept search is told of both directions, Quorra is left only when going offline, and other
    // views need nothing.
    const QString viewType = studentViewType();
    if (viewType == View::CONCEPT_SEARCH)
        runCommander(app::WebActions::UPDATE_CONCEPTSEARCH_OFFLINE_STATUS, isOffline);
    else if (viewType == View::QUORRA && isOffline)
        runCommander(app::WebActions::EXIT_QUORRA);
}

void MainNavigatorController::updateServiceConfigsValue()
{
    if (m_student)
        m_student->setConfig(m_config.courseConfig());
}

void MainNavigatorController::showBusyCursor(bool show, const QString& text)
{
    m_view.showBusyIndicator(show, text);
}

void MainNavigatorController::openAssessment(
    const std::shared_ptr<app::wire::EmberwingScheduledChallengeInfo>& assessment)
{
    // The old page goes in any case, so a null assessment just closes the one that is open.
    discard(m_assessment);
    if (m_subsystems.assessment && assessment)
        m_assessment = m_subsystems.assessment(m_core, assessment);
}

void MainNavigatorController::updateQaServiceType(const QString& environment)
{
    const QVariantList known = m_config.qaServiceList();
    const bool isKnown = std::any_of(known.begin(), known.end(), [&](const QVariant& entry) {
        return entry.toMap().value("label") == environment;
    });
    // An environment that is not in the configured list changes nothing.
    if (!isKnown)
        return;
    // The old store writes what it still holds, which belongs into the old folder.
    m_config.setDevicePref(nullptr);
    m_config.setRootPath(environment);
    // The configuration turns the environment into a path, which is read back here. The service
    // must have it before the new store is made on it.
    m_offlineService.setRootPath(m_config.rootPath());
    m_config.setDevicePref(std::make_shared<preferences::DataPreferenceManager>(m_offlineService));
    m_config.updateConfig();
    // Comes after updateConfig, so that the login gets the settings of the new environment.
    if (m_login)
        m_login->setConfig(m_config.loginConfig());
    runCommander(app::LoginActions::RESET_LOGIN_SERVICE_TYPE);
}

// On the login screen the student only types the password again; the name there is still theirs.
void MainNavigatorController::cleanOfflinePassword()
{
    if (m_currentViewType == View::LOGIN)
        return;
    // Has to go out before LOG_OFF, whose handler empties the bus.
    runCommander(app::LoginActions::CLEAN_OFFLINE_PASSWORD);
    runCommander(Shared::LOG_OFF);
}

// The first two commands need the handlers that cleanUp removes. Afterwards the components join
// the bus again, and then the root registers its own handlers itself, since assignMainCommander
// does not include it. The login controller is not discarded and serves the next student too.
void MainNavigatorController::logoutHandler()
{
    runCommander(app::FlurryActions::LOG_PERIOD, app::FlurryLogTypeEnum::USER_LOGIN_PERIOD, false);
    runCommander(Header::HIDE_LOGOUT);
    cleanUp();
    listenToRemoteService();
    assignMainCommander();
    registerTestCommanderActions(m_bus);
    registerLocalCommanderActions(m_bus);
    switchView(View::LOGIN);
}

// Takes down what belongs to one student while the bus still works, since parts of this send
// commands themselves. For that reason the bus is cleared last.
void MainNavigatorController::cleanUp()
{
    m_usageReports.cleanUp();
    m_config.cleanUp();
    // Each page cleans up while it is still whole. discard then puts off its deletion, because the
    // sign-out may have been started by one of its own handlers.
    for (auto* page : {&m_conceptSearch, &m_quorra}) {
        if (*page)
            (*page)->cleanUp();
        discard(*page);
    }
    cleanUpStudentArea();
    // What lies over the login screen would keep the next student from signing in.
    closeSSOLoginView();
    if (m_assessment)
        m_assessment->cleanUp();
    discard(m_assessment);
    if (m_browser)
        m_browser->cleanUp();
    m_session.cleanUp();
    if (m_messages)
        m_messages->cleanUp();
    m_remoteService.cleanAll();
    m_view.showBusyIndicator(false, {});
    m_view.bgContainer().cleanUp();
    // Also ends the run of the action that led here.
    m_bus.clearAll();
}

// Does nothing without a student area. m_studentScreen must exist whenever m_student does.
void MainNavigatorController::cleanUpStudentArea()
{
    if (!m_student)
        return;
    // Sent while the handlers of the student area are still there.
    runCommander(Header::HIDE_HEADER, false);
    m_view.headerPanel()->cleanUp();
    m_student->cleanUp();
    // The screen is deleted only later, through discard, so it is taken out of its container here
    // to vanish at once.
    m_studentScreen->removeFromContainer();
    discard(m_student);
    discard(m_studentScreen);
}

QString MainNavigatorController::studentViewType() const
{
    // The empty text equals none of the view types, so callers can compare it without checking for
    // a student.
    return m_student ? m_student->currentView() : QString();
}

} // namespace shell
