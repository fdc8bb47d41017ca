#pragma once

#include "app/communication/IFramework.h"
#include "app/models/HtmlFrameworkVersion.h"
#include "app/models/ServiceConfigs.h"
#include "preferences/IFileManager.h"

namespace courses {

struct ActivityDataMergeInfo;

// What names an activity's files: the activity in one version, with the questions of one culture.
struct ActivityPackage
{
    int activityId = 0;
    QString cultureCode;
    int version = 0;
    bool isHtml = false;
    app::HtmlFrameworkVersion frameworks = {};

    // The one that serves the record's culture.
    static ActivityPackage of(const ActivityDataMergeInfo& activity);
};

// How activity packages are laid out, on the file hosts and on the device. What was found on the device is
// remembered for all its students, so that a course opens without a look at each file.
class AssetsUtils
{
public:
    enum class Recheck {
        None,
        Culture, // forget what is known of the culture, or all of the package when it was not there
        Package,
    };

    AssetsUtils(preferences::IFileManager& files, std::shared_ptr<app::CourseServiceConfigs> settings);

    // The package's folder below the storage root, ending in "/".
    static QString getStoredParentDirectory(int activityId, int version, const QString& prefix = {});
    static QString getfileNameByURLLink(const QString& url);

    // Whether everything is there that playing without a connection needs.
    bool checkIsDownloaded(const ActivityPackage& package, Recheck recheck = Recheck::None);
    // What is missing, looked up now; empty when nothing is.
    QList<app::FileEntry> getDownloadFileList(const ActivityPackage& package) const;

    // A new package may have brought frameworks that others were waiting for.
    void forgetMissingPackages();
    void saveMobileActivities();

    // What a game or a character lacks.
    QList<app::FileEntry> checkProblemSolvingAssets(const QString& gameId, const QString& folder = {},
                                                    const QString& urlBase = {}) const;
    QList<app::FileEntry> checkCharacterAssets(const QString& name, const QString& folder = {},
                                               const QString& urlBase = {}) const;

private:
    bool isTestMode() const { return m_settings && m_settings->testSettings.isTestMode; }
    bool isHtml(const ActivityPackage& package) const;
    bool isThere(const QString& path) const;
    bool isPackageThere(const ActivityPackage& package) const;
    void loadMobileActivities();
    QString baseAddress(const QString& setting) const;

    preferences::IFileManager& m_files;
    std::shared_ptr<app::CourseServiceConfigs> m_settings;
    std::optional<QVariantMap> m_mobileActivities;
};

} // namespace courses
