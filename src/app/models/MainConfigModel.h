#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "app/models/ConfigurationVO.h"
#include "app/models/HeaderButtonInfo.h"
#include "app/models/ServiceConfigs.h"
#include "platform/device/Settings.h"

namespace app {

struct MenuItem;

// The application's configuration: where it runs and stores things, who is signed in, and the values that the
// services hand out. One for the life of the application, made and fed by the composition root.
class MainConfigModel : public ComponentBaseClass
{
public:
    // Folders and files below the storage root.
    static inline const QString DEFAULT_APPLICATION_ID = QStringLiteral("Veltrano/");
    static inline const QString USER_OFFLINE_DATA_LOC = QStringLiteral("preferences/");
    static inline const QString USER_LIST_FILENAME = QStringLiteral("users.data");
    static inline const QString USER_PREFERENCE = QStringLiteral(".pref");
    static inline const QString COURSE_OFFLINE_LOC = QStringLiteral("Course/");
    static inline const QString THEME_OFFLINE_LOC = QStringLiteral("backgrounds/");
    static inline const QString GAME_OFFLINE_LOC = QStringLiteral("games/");
    static inline const QString CHARACTER_OFFLINE_LOC = QStringLiteral("characters/");
    static inline const QString CONCEPT_SEARCH_OFFLINE_LOC = QStringLiteral("concept/");
    static inline const QString OFFLINE_DATABASE = QStringLiteral("OfflineMobileData.db");

    // The storage folder is the application's, and ends in "/". The settings name the entry points.
    MainConfigModel(const device::Settings& settings, const QString& storageFolder);

    // Facts about the device, from the composition root.
    QString device_platform = QStringLiteral("SAMSUNG");
    int applicationDPI = 160;  // the density class: 160, 240 or 320
    TestSettings testSettings; // written by the testers' panel
    // Told the base address of the face pictures whenever menu items arrive.
    std::function<void(const QString& url)> faceAssetsFound;

    QString versionLabel() const { return m_versionLabel; }
    // Also turns the QA environment on or off, for the whole program.
    void setVersionLabel(const QString& label);
    void setMobileVersion(const QString& version);

    // The storage root, relative to the storage folder and ending in "/"; each environment has its own.
    // It is the root of all remote files too.
    QString rootPath() const;
    void setRootPath(const QString& environment);
    QString environment() const { return m_environment; } // that a tester chose, or the program's own
    QString absoluteRootPath() const;                     // as an address
    QString fileSystemRootPath() const;
    QString conceptSearchLocalFullPath() const { return fileSystemRootPath() + CONCEPT_SEARCH_OFFLINE_LOC; }
    QString characterLocalDir() const { return absoluteRootPath() + CHARACTER_OFFLINE_LOC; }
    QString userPrefFileName() const;
    QVariantList qaServiceList() const; // [{label, url}]

    // A store that is given is read at once; null cleans up the one before.
    PreferencesPointer devicePref() const { return m_devicePref; }
    void setDevicePref(const PreferencesPointer& store);
    PreferencesPointer userPref() const { return m_userPref; }
    void setUserPref(const PreferencesPointer& store);
    QString countryCode() const;

    bool isOffline() const { return m_isOffline; }
    bool hasInternet() const { return m_hasInternet; }
    void setHasInternet(bool hasInternet);
    bool isSSO() const { return m_isSSO; }
    QString userName() const { return m_userName; }
    void setUserName(const QString& name);
    QString userToken() const;
    void setUserToken(const QString& token);

    // Values of the configuration service; null when missing or empty.
    QString getServiceUrl(const QString& key) const;
    QString getServiceEndPointUrl(const QString& key) const;
    ConfigurationPointer mobileEntryConfig() const { return m_configuration; }
    QString assessmentUrl() const;
    QString htmlQuorraUrl() const;

    // Values kept in the device store.
    QString newAppUrl() const;
    double offlineTimeoutTime() const; // in milliseconds; 0 or not a number when unknown
    QString conceptSearchAssetUrl() const;
    QString conceptSearchDataUrl() const;

    // Each is made when first read, brought up to date by every read, and dropped at clean-up.
    std::shared_ptr<LoginServiceConfigs> loginConfig();
    std::shared_ptr<CourseServiceConfigs> courseConfig();
    std::shared_ptr<SyncServiceConfigs> syncConfig();
    void updateConfig();

    HeaderButtonList headerButtonList() const { return m_headerButtons; }

    // At logout: forgets the student and what the services said.
    void cleanUp() override;

protected:
    void registerLocalCommanderActions(Commander& commander) override;

private:
    void updateMenuItems(bool isOffline, const QVariant& menuItems);
    void takeMenuItems(const QVariant& menuItems);
    bool isForThisDevice(const MenuItem& item) const;
    void updateConfigSettings(const ConfigurationPointer& configuration);
    void switchToOffline(bool isOffline);

    void refreshLoginConfig();
    void refreshCourseConfig();
    void refreshCourseEndpoints();
    void refreshSyncConfig();
    void updateSpeechAddress();
    QVariant devicePreference(const QString& key) const;
    QString liveEntryPoint() const;

    device::Settings m_settings;
    QString m_storageFolder;
    QString m_environment = QStringLiteral("Veltrano");
    QString m_mobileVersion;
    QString m_versionLabel;
    PreferencesPointer m_devicePref;
    PreferencesPointer m_userPref;
    bool m_isOffline = false;
    bool m_hasInternet = false;
    bool m_isSSO = false;
    QString m_userName;
    ConfigurationPointer m_configuration;
    std::shared_ptr<LoginServiceConfigs> m_loginConfig;
    std::shared_ptr<CourseServiceConfigs> m_courseConfig;
    std::shared_ptr<SyncServiceConfigs> m_syncConfig;
    HeaderButtonList m_headerButtons;
};

} // namespace app
