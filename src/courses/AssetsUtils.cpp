/*
 * Builds the paths and addresses of an activity's files and answers whether a package can be
 * played offline. checkIsDownloaded answers from a map keyed by package folder, which is read from
 * the device preferences on first use and goes back there only through saveMobileActivities.
 * getDownloadFileList bypasses that map and looks at the storage itself, so after a download the
 * map has to be brought up to date by a recheck.
 */
#include "courses/AssetsUtils.h"

#include "courses/MergeInfo.h"
#include "preferences/DevicePreferenceKeyEnum.h"
#include "preferences/MobileActivityDataLocation.h"

namespace courses {

namespace Key = preferences::DevicePreferenceKeyEnum;

// What is remembered of a package: whether its common files are there, and by culture code whether that
// culture's are.
static const QString isAvailable = QStringLiteral("isAvailable");

// The culture is the mapped one, not the record's own. A record whose mapped culture is empty
// yields a package that checkIsDownloaded turns down.
ActivityPackage ActivityPackage::of(const ActivityDataMergeInfo& activity)
{
    return {.activityId = activity.objectId,
            .cultureCode = activity.mappedCultureCode,
            .version = activity.Version,
            .isHtml = activity.IsHtml,
            .frameworks = activity.htmlVersioning};
}

// Paths below the storage root.
static const preferences::MobileActivityDataLocation layout;

static QString folderOf(const ActivityPackage& package)
{
    return AssetsUtils::getStoredParentDirectory(package.activityId, package.version);
}

// A bare name without a folder, because callers append it to the device folder as well as to the
// host address.
static QString questionList(const ActivityPackage& package)
{
    return layout.guidListFilename(package.activityId, package.cultureCode);
}

// Unlike questionList, this already contains the package folder and must not be prefixed again.
static QString questionFolder(const ActivityPackage& package)
{
    return folderOf(package) + layout.questionFolder(package.cultureCode);
}

static QString activityFile(const ActivityPackage& package)
{
    return layout.specFilename(package.activityId, package.cultureCode);
}

static QString assetLibrary(const ActivityPackage& package)
{
    return layout.assetsFilename(package.activityId, package.cultureCode);
}

// Frameworks lie outside the package folders, one folder per version, so HTML packages that name
// the same version share it.
static QString commonFolder(const ActivityPackage& package)
{
    return QString("common/%1").arg(package.frameworks.common);
}

static QString vendorFolder(const ActivityPackage& package)
{
    return QString("vendor/%1").arg(package.frameworks.vendor);
}

AssetsUtils::AssetsUtils(preferences::IFileManager& files,
                         std::shared_ptr<app::CourseServiceConfigs> settings)
    : m_files(files)
    , m_settings(std::move(settings))
{
}

QString AssetsUtils::getStoredParentDirectory(int activityId, int version, const QString& prefix)
{
    return prefix + layout.packageFolder(activityId, version);
}

// Takes what follows the last slash: "a/b/html.zip" gives "html.zip". Text without a slash comes
// back whole, and an address ending in a slash gives an empty name.
QString AssetsUtils::getfileNameByURLLink(const QString& url)
{
    return url.section('/', -1);
}

// Testers try out HTML activities only.
bool AssetsUtils::isHtml(const ActivityPackage& package) const
{
    return package.isHtml || isTestMode();
}

bool AssetsUtils::isThere(const QString& path) const
{
    return m_files.checkFile({}, path);
}

// Looks at the files that all cultures share; the questions are checked apart from this, in
// checkIsDownloaded.
bool AssetsUtils::isPackageThere(const ActivityPackage& package) const
{
    const QString folder = folderOf(package);
    if (isHtml(package))
        return isThere(folder + "html/index.html") && isThere(commonFolder(package)) &&
               isThere(vendorFolder(package));
    return isThere(folder + activityFile(package)) && isThere(folder + assetLibrary(package));
}

// Reads the preference once. Without a store the map starts empty and still counts as loaded, so a
// later call does not try again.
void AssetsUtils::loadMobileActivities()
{
    if (m_mobileActivities)
        return;
    const auto store = m_settings ? m_settings->devicePref : nullptr;
    m_mobileActivities = store ? store->getPreference(Key::MOBILE_ACTIVITIES).toMap() : QVariantMap();
}

// A remembered "missing" is final until a recheck or forgetMissingPackages, while a remembered
// "there" still has its common files looked up.
bool AssetsUtils::checkIsDownloaded(const ActivityPackage& package, Recheck recheck)
{
    if (package.activityId <= 0 || package.cultureCode.isEmpty() || package.version < 0)
        return false;
    loadMobileActivities();
    // The key is the folder without its closing slash. The reference points into the map, so the
    // map must not be changed before the result is written back through it.
    QVariant& stored = (*m_mobileActivities)[folderOf(package).chopped(1)];
    QVariantMap known = recheck == Recheck::Package ? QVariantMap() : stored.toMap();
    // The default of true keeps a package that was never looked up from passing for a missing one.
    const bool wasMissing = !known.value(isAvailable, true).toBool();
    if (wasMissing && recheck == Recheck::None)
        return false;
    // What was noted for the cultures while the package was missing is dropped too, so a recheck
    // starts from nothing.
    if (wasMissing)
        known.clear();
    else if (recheck == Recheck::Culture)
        known.remove(package.cultureCode);

    known[isAvailable] = isPackageThere(package);
    // Only a culture noted as there is taken from memory. One noted as false is looked up on each
    // call that gets here, so newly arrived questions are noticed.
    if (known[isAvailable].toBool() && !known.value(package.cultureCode).toBool()) {
        const QString folder = folderOf(package);
        known[package.cultureCode] =
            isThere(folder + questionList(package)) && isThere(questionFolder(package));
    }
    stored = known;
    return known[isAvailable].toBool() && known[package.cultureCode].toBool();
}

QString AssetsUtils::baseAddress(const QString& setting) const
{
    return m_settings ? amf::toText(m_settings->getSettingProperty(setting)) : QString();
}

QList<app::FileEntry> AssetsUtils::getDownloadFileList(const ActivityPackage& package) const
{
    const QString folder = folderOf(package);
    // Activity 12 in version 3 gives "12/v3/". No slash is put before it, so the configured base
    // addresses must end in one.
    const QString onHost = QString("%1/v%2/").arg(package.activityId).arg(package.version);
    const QString assets = baseAddress("activityAssetURL") + onHost;
    const QString questions = baseAddress("questionAssetPathURL") + onHost;
    QList<app::FileEntry> missing;
    // The path decides whether the entry is needed, the address is what gets fetched. Only the
    // frameworks pass a folder of their own.
    const auto require = [&](const QString& path, const QString& url, const QString& ownFolder = {}) {
        if (!isThere(path))
            missing << app::FileEntry{url, ownFolder};
    };

    // Test mode wins over the package's own kind. It also implies that the settings exist, which
    // makes the access to the server name valid.
    if (isTestMode()) {
        const QString server = "http://" + m_settings->testSettings.server + '/';
        require(commonFolder(package), server + commonFolder(package) + ".zip", commonFolder(package));
        require(vendorFolder(package), server + vendorFolder(package) + ".zip", vendorFolder(package));
        require(folder + "html/index.html", QString("%1%2/html.zip").arg(server).arg(package.activityId));
    } else if (package.isHtml) {
        const QString frameworks = baseAddress("activityFrameworkURL");
        require(commonFolder(package),
                QString("%1common_v%2.zip").arg(frameworks).arg(package.frameworks.common),
                commonFolder(package));
        require(vendorFolder(package),
                QString("%1vendor_v%2.zip").arg(frameworks).arg(package.frameworks.vendor),
                vendorFolder(package));
        require(folder + "html/index.html", assets + "html.zip");
    } else {
        require(folder + assetLibrary(package), assets + assetLibrary(package));
        require(folder + activityFile(package), assets + activityFile(package));
    }
    // The questions are needed for both kinds of activity and come from the question host even in
    // test mode.
    require(folder + questionList(package), questions + questionList(package));
    require(questionFolder(package), questions + package.cultureCode + ".zip");
    return missing;
}

// Without their entries these packages count as never looked up, so the next check goes to the
// storage. Packages that lack only a culture can stay, since that is looked up again anyway.
void AssetsUtils::forgetMissingPackages()
{
    loadMobileActivities();
    m_mobileActivities->removeIf(
        [](const auto& entry) { return !entry.value().toMap().value(isAvailable).toBool(); });
}

// Writes only when the map was loaded and differs from the stored one, so a session that never
// checked a package cannot replace the stored map with an empty one.
void AssetsUtils::saveMobileActivities()
{
    const auto store = m_settings ? m_settings->devicePref : nullptr;
    if (store && m_mobileActivities && store->getPreference(Key::MOBILE_ACTIVITIES) != *m_mobileActivities)
        store->setPreference(Key::MOBILE_ACTIVITIES, *m_mobileActivities);
}

QList<app::FileEntry> AssetsUtils::checkProblemSolvingAssets(const QString& gameId, const QString& folder,
                                                             const QString& urlBase) const
{
    if (m_files.checkFile(folder, gameId))
        return {};
    return {{urlBase + gameId + ".zip"}};
}

// One look at the name decides for both files: they are requested together or not at all.
QList<app::FileEntry> AssetsUtils::checkCharacterAssets(const QString& name, const QString& folder,
                                                        const QString& urlBase) const
{
    if (m_files.checkFile(folder, name))
        return {};
    return {{urlBase + name + ".png"}, {urlBase + name + ".xml"}};
}

} // namespace courses
