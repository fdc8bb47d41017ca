/*
 * Holds the settings of the login, course and sync services as plain fields with defaults, which
 * other code fills in. From some of them serviceSetting() makes the remote sources; the rest are
 * only carried. A field is declared once and named again in the AMF_MEMBERS list of its struct.
 * The preference stores are held by shared pointers, so a configuration that lets go of one leaves
 * it to its other owners.
 */
#pragma once

#include "app/communication/RemoteSingleton.h"
#include "app/models/IServiceConfigs.h"
#include "app/models/TestSettings.h"
#include "preferences/IUserPreferences.h"

// The configurations that MainConfigModel makes and keeps up to date.
namespace app {

using PreferencesPointer = std::shared_ptr<preferences::IUserPreferences>;

// Its one source is made of alias, authNamespace and authEndpoint, and is listed even while these
// are empty.
struct LoginServiceConfigs : IServiceConfigs
{
    QString alias = RemoteSingleton::AuthenticationService;
    QVariantList serviceList; // the environments, for the testers' panel
    QString defaultEntryPoint;
    QString configLocalDir;
    QString prefFileName;
    QString authNamespace;
    QString authEndpoint; // written by the login, which learns it first
    QString mobileVersion;
    int productID = 0;
    PreferencesPointer devicePref;
    QString termsConditionsUrl; // written by the login too, before any sign-in
    QString veltranoTrialUrl;   // likewise
    bool testMode = false;
    QString htmltesturl;
    QString htmlQZUrl;

    QList<ServiceEntityCollection> serviceSetting() const override;

    AMF_MEMBERS(IServiceConfigs, alias, serviceList, defaultEntryPoint, configLocalDir, prefFileName,
                authNamespace, authEndpoint, mobileVersion, productID, devicePref, termsConditionsUrl,
                veltranoTrialUrl, testMode, htmltesturl, htmlQZUrl)
};

// Unlike the other two it can have no source, one or two, and it overrides member() and cleanUp().
struct CourseServiceConfigs : IServiceConfigs
{
    QString httpCourseAlias = QStringLiteral("LoadCourseHTTPRequest");
    QString httpAssetsAlias = QStringLiteral("LoadAssetHTTPRequest");
    QString studentAlias = RemoteSingleton::UserProfileService;
    // Needed together with the endpoint below: if either is empty, serviceSetting() gives no
    // sources at all.
    QString studentUserProfileNamespace;
    QString studentUserProfileEndpoint;
    QString duelrixStudentNamespace;
    // Decides alone whether the Duelrix source is listed; its namespace is not checked.
    QString duelrixStudentEndpoint;
    QString courseLocalDir;
    QString configLocalDir;
    QString themeLocalDir;
    QString gameLocalDir;
    QString localFilePath;
    QString characterLocalDir; // an absolute address, unlike the folders above
    QString authToken;
    QString mobileVersion;
    PreferencesPointer userPref;
    // Where member() finds the addresses of themes, characters, games and activities; these are
    // null as long as this is.
    PreferencesPointer devicePref;
    bool isOffline = false;
    bool hasInternet = false;
    bool isSSO = false;
    TestSettings testSettings;

    // Also "duelrixAlias", null without an endpoint, and the addresses kept in the device store, such as
    // "themeXMLFile".
    QVariant member(const QString& name) const override;
    QList<ServiceEntityCollection> serviceSetting() const override;
    // Puts back the defaults, which also drops the token and both preference stores.
    void cleanUp() override;

    AMF_MEMBERS(IServiceConfigs, httpCourseAlias, httpAssetsAlias, studentAlias, studentUserProfileNamespace,
                studentUserProfileEndpoint, duelrixStudentNamespace, duelrixStudentEndpoint, courseLocalDir,
                configLocalDir, themeLocalDir, gameLocalDir, localFilePath, characterLocalDir, authToken,
                mobileVersion, userPref, devicePref, isOffline, hasInternet, isSSO)
};

// Gives one source whatever its fields hold; isOffline has no influence on it.
struct SyncServiceConfigs : IServiceConfigs
{
    QString alias = RemoteSingleton::CurriculumService;
    QString databaseName;
    QString curriculumNamespace;
    QString curriculumEndpoint;
    QString rootPath;
    QString username;
    PreferencesPointer devicePref;
    bool isOffline = false;

    QList<ServiceEntityCollection> serviceSetting() const override;

    AMF_MEMBERS(IServiceConfigs, alias, databaseName, curriculumNamespace, curriculumEndpoint, rootPath,
                username, devicePref, isOffline)
};

} // namespace app
