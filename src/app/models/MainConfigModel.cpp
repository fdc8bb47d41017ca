/*
 * Holds the application's state and passes changes on to the service configurations that exist at
 * that moment; those not made yet pick the state up when first read. The environment and the
 * testers' flag together decide the root path, which is also the remote layer's application id, so
 * a change to either sets that id again. A user's preference file is named after the user, so the
 * name must be set before the store. Clean-up empties the configurations before it drops them.
 */
#include "app/models/MainConfigModel.h"

#include "app/actions/SharedActions.h"
#include "app/communication/RemoteSingleton.h"
#include "app/logging/LogMessage.h"
#include "app/models/SSOEnum.h"
#include "app/util/ReadText.h"
#include "platform/device/Descriptor.h"
#include "preferences/UserPreferenceKeyEnums.h"

#include <QUrl>

namespace app {

struct Environment
{
    const char* label;
    const char* setting; // names its entry point in the settings
};

// Shared by the table and liveEntryPoint(), so both read the same setting.
static constexpr const char* LIVE_SETTING = "liveEntryPoint";
static constexpr Environment ENVIRONMENTS[] = {
    {"QA", "qaEntryPoint"}, {"STAGE", "stageEntryPoint"}, {"PRELIVE", "preliveEntryPoint"},
    {"LIVE", LIVE_SETTING}, {"DEMO", "demoEntryPoint"},   {"Input", ""}, // the tester types one
};

MainConfigModel::MainConfigModel(const device::Settings& settings, const QString& storageFolder)
    : m_settings(settings)
    , m_storageFolder(storageFolder)
{
    // These are static members of ReadText, so they apply to the whole program.
    ReadText::iSpeechServiceUrl = settings.text("iSpeechServiceUrl");
    ReadText::iSpeechApiKey = settings.text("iSpeechApiKey");
}

void MainConfigModel::registerLocalCommanderActions(Commander& commander)
{
    commander.registerAction(SharedActions::UPDATE_MENU_ITEMS, this, &MainConfigModel::updateMenuItems);
    commander.registerAction(SharedActions::UPDATE_CONFIG, this, &MainConfigModel::updateConfigSettings);
    commander.registerAction(SharedActions::SWITCH_TO_OFFLINE, this, &MainConfigModel::switchToOffline);
}

void MainConfigModel::setVersionLabel(const QString& label)
{
    // Upper case is for the stored label only; the test for testers below gets the label as it was
    // given.
    m_versionLabel = label.toUpper();
    LogMessage::qaEnvironment = device::isForTesters(label);
    // Must follow the line above, because rootPath() reads the flag that was just set.
    RemoteSingleton::appId = rootPath();
}

void MainConfigModel::setRootPath(const QString& environment)
{
    m_environment = environment;
    RemoteSingleton::appId = rootPath();
}

void MainConfigModel::setMobileVersion(const QString& version)
{
    m_mobileVersion = version;
    if (m_loginConfig)
        m_loginConfig->mobileVersion = version;
    if (m_courseConfig)
        m_courseConfig->mobileVersion = version;
}

QString MainConfigModel::rootPath() const
{
    // A chosen environment counts only in the QA environment. There "STAGE" gives "STAGE/", while
    // "LIVE" or an empty name gives "Veltrano/"; outside it the result is "Veltrano/" whatever was
    // chosen.
    const bool isLive = !LogMessage::qaEnvironment || m_environment.isEmpty() || m_environment == u"LIVE";
    return isLive ? DEFAULT_APPLICATION_ID : m_environment + '/';
}

QString MainConfigModel::fileSystemRootPath() const
{
    return m_storageFolder + rootPath();
}

QString MainConfigModel::absoluteRootPath() const
{
    return QUrl::fromLocalFile(fileSystemRootPath()).toString(QUrl::FullyEncoded);
}

QString MainConfigModel::userPrefFileName() const
{
    // "Anna" and "anna" both give "anna.pref", so names that differ only in case share one file.
    return m_userName.toLower() + USER_PREFERENCE;
}

QVariantList MainConfigModel::qaServiceList() const
{
    QVariantList list;
    for (const Environment& environment : ENVIRONMENTS)
        list.append(QVariantMap{{"label", environment.label}, {"url", m_settings.text(environment.setting)}});
    return list;
}

QString MainConfigModel::liveEntryPoint() const
{
    return m_settings.text(LIVE_SETTING);
}

static void replaceStore(PreferencesPointer& current, const PreferencesPointer& next, const QString& fileName)
{
    // Must happen before the pointer is overwritten. A store replaced by another one is released
    // without this clean-up.
    if (!next && current)
        current->cleanUp();
    current = next;
    if (next)
        next->prepare(fileName, MainConfigModel::USER_OFFLINE_DATA_LOC);
}

void MainConfigModel::setDevicePref(const PreferencesPointer& store)
{
    replaceStore(m_devicePref, store, USER_LIST_FILENAME);
}

void MainConfigModel::setUserPref(const PreferencesPointer& store)
{
    // The file name comes from the current user name, so call setUserName() first.
    replaceStore(m_userPref, store, userPrefFileName());
}

QString MainConfigModel::countryCode() const
{
    return m_userPref
               ? amf::toText(m_userPref->getPreference(preferences::UserPreferenceKeyEnums::COUNTRY_CODE))
               : QString();
}

void MainConfigModel::switchToOffline(bool isOffline)
{
    m_isOffline = isOffline;
    if (m_courseConfig)
        m_courseConfig->isOffline = isOffline;
    if (m_syncConfig)
        m_syncConfig->isOffline = isOffline;
}

void MainConfigModel::setHasInternet(bool hasInternet)
{
    m_hasInternet = hasInternet;
    if (m_courseConfig)
        m_courseConfig->hasInternet = hasInternet;
}

void MainConfigModel::setUserName(const QString& name)
{
    // A name that was never set counts as changed, whatever is given. The comparison is
    // case-sensitive.
    const bool isChanged = m_userName.isNull() || name != m_userName;
    m_userName = name;
    // Set before the refresh below, which copies it into the course configuration.
    m_isSSO = SSOEnum::isUsername(name);
    if (m_courseConfig)
        refreshCourseConfig();
    if (m_syncConfig)
        refreshSyncConfig();
    // The preferences belong to the previous student. The new student's store has to be set after
    // this call, or it would be dropped here.
    if (isChanged)
        setUserPref(nullptr);
}

QString MainConfigModel::userToken() const
{
    // The token is kept by the remote layer, not here; the course configuration gets a copy.
    return RemoteSingleton::instance().userToken();
}

void MainConfigModel::setUserToken(const QString& token)
{
    RemoteSingleton::instance().setUserToken(token);
    if (m_courseConfig)
        m_courseConfig->authToken = token;
}

void MainConfigModel::cleanUp()
{
    ComponentBaseClass::cleanUp();
    setUserPref(nullptr);
    // Done while the course configuration still exists, so that its copy of the token is cleared
    // too.
    setUserToken({});
    for (IServiceConfigs* configuration : std::initializer_list<IServiceConfigs*>{
             m_courseConfig.get(), m_syncConfig.get(), m_loginConfig.get()}) {
        // A configuration that was never read is null here.
        if (configuration)
            configuration->cleanUp();
    }
    // Whoever still holds one of these keeps an emptied object; the next read makes a new one. The
    // device store is left in place, as its values belong to the device.
    m_courseConfig.reset();
    m_syncConfig.reset();
    m_loginConfig.reset();
    m_configuration.reset();
    m_headerButtons.clear(); // they hold the student's points
}

} // namespace app
