// What MainConfigModel does with the values that the services hand out.

#include "app/actions/SharedActions.h"
#include "app/communication/EndpointEnum.h"
#include "app/logging/Log.h"
#include "app/models/ConfigurationKeyEnum.h"
#include "app/models/MainConfigModel.h"
#include "app/models/MenuItems.h"
#include "app/models/Product.h"
#include "app/util/ReadText.h"
#include "preferences/DevicePreferenceKeyEnum.h"

namespace app {

namespace Key = preferences::DevicePreferenceKeyEnum;
using Write = preferences::IUserPreferences::Write;

// Takes over a new configuration, saves the values that must outlast it, and then passes the new
// addresses on.
void MainConfigModel::updateConfigSettings(const ConfigurationPointer& configuration)
{
    // A value that is missing now must not live on from an earlier sign-in.
    static const std::pair<QString, QString> kept[] = {
        {Key::BATCH_SIZE, ConfigurationKeyEnum::SYNCBATCHSIZE},
        {Key::MAX_SYNC_RETRIES, ConfigurationKeyEnum::MAXSYNCRETRIES},
        {Key::OFFLINE_EXPIRED_DAYS, ConfigurationKeyEnum::OFFLINEEXPIRYDAY},
        {Key::OFFLINE_WARNING_DAYS, ConfigurationKeyEnum::OFFLINEEXPIRYWARNINGDAY},
        {Key::OFFLINE_TIMEOUT_TIME, ConfigurationKeyEnum::OFFLINETIMEOUT},
        {Key::SKYBACKGROUND, ConfigurationKeyEnum::SKYBACKGROUND},
    };
    // Comes first because the address lookups below read this member.
    m_configuration = configuration;
    // Without a configuration the saved values stay as they are, so those of the last sign-in
    // remain in use.
    if (m_devicePref && configuration) {
        // An absent key yields an undefined value, which is written as well and so replaces the
        // old one.
        for (const auto& [preference, key] : kept)
            m_devicePref->setPreference(preference, configuration->getField(key), Write::Later);
        // One store operation covers all six values that were set with Write::Later.
        m_devicePref->storePreference();
    }
    if (m_syncConfig)
        m_syncConfig->curriculumEndpoint =
            getServiceEndPointUrl(ConfigurationKeyEnum::WRENFOLDSERVICEPATHURL);
    if (m_courseConfig)
        refreshCourseEndpoints();
    updateSpeechAddress();
    // Runs last, so that its handlers find the configurations and the speech address already
    // updated.
    runCommander(SharedActions::UPDATESERVICECONFIGSVALUE);
}

void MainConfigModel::updateSpeechAddress()
{
    // Gives ReadText a null address when there is no configuration, for example after a logout.
    ReadText::textToSpeechUrl = getServiceUrl(ConfigurationKeyEnum::SPEECHSERVICEURL);
}

QString MainConfigModel::getServiceUrl(const QString& key) const
{
    const QString url = m_configuration ? amf::toText(m_configuration->getField(key)) : QString();
    // Turns an empty address into a null one, so that callers have a single form of "missing".
    return url.isEmpty() ? QString() : url;
}

QString MainConfigModel::getServiceEndPointUrl(const QString& key) const
{
    const QString url = getServiceUrl(key);
    // Without this check a missing address would become the gateway suffix alone, which looks like
    // an address but has no host.
    return url.isEmpty() ? QString() : url + EndpointEnum::GATEWAY;
}

QString MainConfigModel::assessmentUrl() const
{
    return getServiceUrl(ConfigurationKeyEnum::ASSESSMENT_URL);
}

QString MainConfigModel::htmlQuorraUrl() const
{
    // In the QA environment testers can switch to an address of their own, kept in the device
    // store; otherwise the service's address applies.
    if (isQAEnvironment() && devicePreference(Key::ENABLE_HTML_PAGE).toBool())
        return amf::toText(devicePreference(Key::HTMLQZURL));
    return getServiceUrl(ConfigurationKeyEnum::HTML_QUORRA_URL);
}

QVariant MainConfigModel::devicePreference(const QString& key) const
{
    return m_devicePref ? m_devicePref->getPreference(key) : QVariant();
}

QString MainConfigModel::newAppUrl() const
{
    return amf::toText(devicePreference(Key::APP_DOWNLOAD_URL));
}

double MainConfigModel::offlineTimeoutTime() const
{
    const QVariant stored = devicePreference(Key::OFFLINE_TIMEOUT_TIME);
    // A missing value becomes 0 here, before any conversion to a number.
    return amf::isNone(stored) ? 0 : amf::toNumber(stored);
}

QString MainConfigModel::conceptSearchAssetUrl() const
{
    return amf::toText(devicePreference(Key::CONCEPT_SEARCH_ASSET_URL));
}

QString MainConfigModel::conceptSearchDataUrl() const
{
    return amf::toText(devicePreference(Key::CONCEPT_SEARCH_DATA_URL));
}

// The handler of "UPDATE_MENU_ITEMS": with items when the student's data came from the service.
void MainConfigModel::updateMenuItems(bool isOffline, const QVariant& menuItems)
{
    // Offline there are no items to take, and the flags saved by the last online sign-in decide
    // which buttons appear.
    if (!isOffline)
        takeMenuItems(menuItems);
    // Must follow takeMenuItems(), which writes the concept search flag that is read here.
    m_headerButtons = makeHeaderButtons(isOffline, devicePreference(Key::SHOW_CONCEPT_SEARCH).toBool());
}

void MainConfigModel::takeMenuItems(const QVariant& menuItems)
{
    if (amf::isNone(menuItems))
        error(QStringLiteral("MenuItems = null"));
    // The addresses have nowhere to go without a device store.
    if (!m_devicePref)
        return;
    // Counts the accepted entries of each group; a group that is not in the map reads as 0.
    QMap<MenuItem::Group, int> taken;
    for (const QVariant& entry : amf::toList(menuItems)) {
        const QString url = amf::toText(amf::member(entry, "Url"));
        const MenuItem* item = findMenuItem(amf::toText(amf::member(entry, "Name")));
        // An entry counts only if its name is known, it has an address, it is enabled and it suits
        // this device.
        if (!item || url.isEmpty() || !amf::member(entry, "IsEnabled").toBool() || !isForThisDevice(*item))
            continue;
        // Several names can share one preference, so an entry accepted later replaces the address
        // of an earlier one.
        m_devicePref->setPreference(item->preference, url, Write::Later);
        ++taken[item->group];
    }
    // Reads the store rather than the entries, so an address from an earlier sign-in is passed on
    // when this one brought none.
    if (faceAssetsFound)
        faceAssetsFound(amf::toText(devicePreference(Key::FACE_MAKER_ASSET_URL)));
    // Each feature needs two of its addresses.
    m_devicePref->setPreference(Key::SHOW_CONCEPT_SEARCH, taken[MenuItem::Group::ConceptSearch] >= 2,
                                Write::Later);
    // This group has three names and any two will do: a game asset address and a games list are
    // enough without the problem solving list. With only one accepted entry the flag becomes
    // false, even if it was true before.
    m_devicePref->setPreference(Key::SHOW_PROBLEMSOLVING, taken[MenuItem::Group::ProblemSolving] >= 2,
                                Write::Later);
    m_devicePref->storePreference();
}

bool MainConfigModel::isForThisDevice(const MenuItem& item) const
{
    // An item without a platform suits every device.
    if (item.platform && device_platform != QLatin1String(item.platform))
        return false;
    const bool isDense = applicationDPI == 320;
    // At 320 a High item always fits, and a Usual one only while nothing is stored. So the dense
    // pictures win in either order: if the usual address comes first it is overwritten, and if it
    // comes second it is refused. At 160 or 240 only the usual address is taken.
    switch (item.density) {
    case MenuItem::Density::Any:
        return true;
    case MenuItem::Density::High:
        return isDense;
    case MenuItem::Density::Usual:
        // A dense screen makes do with the usual pictures while it has no others.
        return !isDense || amf::toText(devicePreference(item.preference)).isEmpty();
    }
    return false;
}

// Makes the object on first use and returns a reference to the one the member holds, so later
// changes reach everyone who shares the pointer.
template <typename Configuration>
static Configuration& made(std::shared_ptr<Configuration>& configuration)
{
    if (!configuration)
        configuration = std::make_shared<Configuration>();
    return *configuration;
}

std::shared_ptr<LoginServiceConfigs> MainConfigModel::loginConfig()
{
    LoginServiceConfigs& config = made(m_loginConfig);
    // The values set here do not depend on the user or the services; refreshLoginConfig() adds the
    // ones that change.
    config.serviceList = qaServiceList();
    config.defaultEntryPoint = liveEntryPoint();
    config.configLocalDir = USER_OFFLINE_DATA_LOC;
    config.prefFileName = USER_PREFERENCE;
    config.authNamespace = EndpointEnum::AUTHENTICATION_NAMESPACE;
    refreshLoginConfig();
    return m_loginConfig;
}

void MainConfigModel::refreshLoginConfig()
{
    // Assumes that the configuration exists; callers make it or check for it first. The same holds
    // for the other refresh methods.
    LoginServiceConfigs& config = *m_loginConfig;
    config.mobileVersion = m_mobileVersion;
    config.productID = Product::Veltrano;
    config.devicePref = m_devicePref;
    config.termsConditionsUrl = getServiceUrl(ConfigurationKeyEnum::TERMS_CONDITIONS_URL);
    config.veltranoTrialUrl = getServiceUrl(ConfigurationKeyEnum::VELTRANO_TRIAL_URL);
    // Without a device store this is false.
    config.testMode = devicePreference(Key::HTML_TEST_MODE).toBool();
    config.htmltesturl = amf::toText(devicePreference(Key::HTML_SERVICE_URL));
    config.htmlQZUrl = amf::toText(devicePreference(Key::HTMLQZURL));
}

std::shared_ptr<CourseServiceConfigs> MainConfigModel::courseConfig()
{
    CourseServiceConfigs& config = made(m_courseConfig);
    config.studentUserProfileNamespace = EndpointEnum::STUDENT_USERPROFILE_NAMESPACE;
    config.duelrixStudentNamespace = EndpointEnum::DUELRIX_SCHEDULER_SERVICE_NAMESPACE;
    config.courseLocalDir = COURSE_OFFLINE_LOC;
    config.configLocalDir = USER_OFFLINE_DATA_LOC;
    config.themeLocalDir = THEME_OFFLINE_LOC;
    config.gameLocalDir = GAME_OFFLINE_LOC;
    refreshCourseConfig();
    return m_courseConfig;
}

void MainConfigModel::refreshCourseEndpoints()
{
    // Kept apart from the full refresh so that a new configuration can replace just these two
    // addresses. Each is null while the service address is unknown.
    m_courseConfig->studentUserProfileEndpoint =
        getServiceEndPointUrl(ConfigurationKeyEnum::WRENFOLDSERVICEPATHURL);
    m_courseConfig->duelrixStudentEndpoint =
        getServiceEndPointUrl(ConfigurationKeyEnum::DUELRIXSTUDENTSERVICEURI);
}

void MainConfigModel::refreshCourseConfig()
{
    CourseServiceConfigs& config = *m_courseConfig;
    refreshCourseEndpoints();
    config.authToken = userToken();
    config.mobileVersion = m_mobileVersion;
    config.userPref = m_userPref;
    config.devicePref = m_devicePref;
    // An encoded file address, unlike the plain relative root that the sync configuration gets.
    config.localFilePath = absoluteRootPath();
    config.characterLocalDir = characterLocalDir();
    config.isOffline = m_isOffline;
    config.hasInternet = m_hasInternet;
    config.isSSO = m_isSSO;
    config.testSettings = testSettings;
    // Reading the course configuration therefore also renews the speech address for the whole
    // program.
    updateSpeechAddress();
}

std::shared_ptr<SyncServiceConfigs> MainConfigModel::syncConfig()
{
    SyncServiceConfigs& config = made(m_syncConfig);
    config.databaseName = OFFLINE_DATABASE;
    config.curriculumNamespace = EndpointEnum::STUDENT_CURRICULUM_NAMESPACE;
    refreshSyncConfig();
    return m_syncConfig;
}

void MainConfigModel::refreshSyncConfig()
{
    SyncServiceConfigs& config = *m_syncConfig;
    config.curriculumEndpoint = getServiceEndPointUrl(ConfigurationKeyEnum::WRENFOLDSERVICEPATHURL);
    // Depends on the environment, and setRootPath() does not pass it on; it arrives with the next
    // refresh.
    config.rootPath = rootPath();
    config.devicePref = m_devicePref;
    config.username = m_userName;
    config.isOffline = m_isOffline;
}

void MainConfigModel::updateConfig()
{
    // Updates only what has been made already and creates nothing. Call it after changing a store,
    // the environment or the test settings, since those setters do not refresh the configurations
    // themselves.
    if (m_loginConfig)
        refreshLoginConfig();
    if (m_courseConfig)
        refreshCourseConfig();
    if (m_syncConfig)
        refreshSyncConfig();
}

} // namespace app
