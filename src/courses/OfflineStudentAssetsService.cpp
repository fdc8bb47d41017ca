/*
 * Answers requests for courses, themes, games and characters from what the device holds, and keeps
 * the chosen pictures in the user's preferences. Answers are run as commander actions from within
 * the call, with no download in between. Game and character texts come through readText, which
 * gives empty text on failure. Theme and background requests remember file names through store and
 * send what is to be shown through show. Both need a config, so setConfig has to come before them.
 */
#include "courses/OfflineStudentAssetsService.h"

#include "app/actions/SharedActions.h"
#include "app/communication/ErrorCode.h"
#include "app/logging/Log.h"
#include "app/models/MainConfigModel.h"
#include "courses/AMFCourse.h"
#include "courses/AssetsUtils.h"
#include "courses/CourseFile.h"
#include "courses/StudentAssetActions.h"
#include "platform/files/Files.h"
#include "preferences/UserPreferenceKeyEnums.h"

#include <QDir>
#include <QUrl>

namespace courses {

using namespace StudentAssetActions;
using app::MainConfigModel;
namespace Key = preferences::UserPreferenceKeyEnums;

OfflineStudentAssetsService::OfflineStudentAssetsService(preferences::IFileManager& files,
                                                         app::Commander& commander)
    : m_files(files)
{
    setCommander(&commander);
}

void OfflineStudentAssetsService::registerLocalCommanderActions(app::Commander& commander)
{
    using Service = OfflineStudentAssetsService;
    commander.registerAction(STORE_DEFAULT_THEME, this, &Service::storeDefaultTheme);
    commander.registerAction(STORE_DEFAULT_THEME_FILE, this, &Service::storeDefaultThemeFile);
    commander.registerAction(STORE_DEFAULT_BACKGROUND, this, &Service::storeDefaultBackground);
    commander.registerAction(LOAD_BACKGROUND, this, &Service::loadBackground);
    commander.registerAction(LOAD_DEFAULT_BACKGROUND, this, &Service::loadDefaultBackground);
    commander.registerAction(LOAD_THEME, this, &Service::loadTheme);
}

// A course that was never loaded online is missing.
void OfflineStudentAssetsService::LoadCourseContent(const QString& courseUrl, int courseId)
{
    const QString name = AssetsUtils::getfileNameByURLLink(courseUrl);
    // Only the error goes out here; LOAD_COURSE_ACTION does not follow.
    if (name.isEmpty())
        return app::error("There is no specified course");
    // Three places are tried, the most exact first: the folder of this address, the common folder
    // of earlier releases, and then any folder that holds the same course id.
    QVariant record = m_files.retrieveData(courseFolder(courseUrl), name);
    if (record.isNull())
        record = earlierRecord(courseUrl, name);
    if (record.isNull())
        record = recordFromFormerHost(courseId, name);
    const bool isTestMode = m_config && m_config->testSettings.isTestMode;
    // A missing or foreign record becomes a null course, which is still sent, so that the request
    // gets its answer.
    const CourseNode course =
        AMFCourse::isCourse(record) ? AMFCourse::populate(record, isTestMode) : CourseNode();
    runCommander(LOAD_COURSE_ACTION, course, courseUrl, courseId);
}

// Earlier releases kept all courses in one folder, the last of them with the address beside each file.
QVariant OfflineStudentAssetsService::earlierRecord(const QString& courseUrl, const QString& name) const
{
    const QVariant source = m_files.retrieveData(MainConfigModel::COURSE_OFFLINE_LOC, name + ".source");
    // A course without a source file is accepted; only a source naming another address rules it
    // out.
    const bool isOfAnother = !source.isNull() && source != courseUrl;
    return isOfAnother ? QVariant() : m_files.retrieveData(MainConfigModel::COURSE_OFFLINE_LOC, name);
}

// A school can move its files while the device is offline: the course last read is still the class's own.
QVariant OfflineStudentAssetsService::recordFromFormerHost(int courseId, const QString& name) const
{
    const QString root = m_config ? QUrl(m_config->localFilePath).toLocalFile() : QString();
    const QDir courses(root + MainConfigModel::COURSE_OFFLINE_LOC);
    // QDir::Time puts the folder changed last in front, so that one wins among several matches.
    for (const QString& folder : courses.entryList(QDir::Dirs | QDir::NoDotAndDotDot, QDir::Time)) {
        QVariant record = m_files.retrieveData(MainConfigModel::COURSE_OFFLINE_LOC + folder + '/', name);
        // Another course may have the same file name at another address, so the id in the record
        // decides.
        if (!record.isNull() && amf::toInt(amf::member(record, "CourseID")) == courseId)
            return record;
    }
    return {};
}

bool OfflineStudentAssetsService::GetActivityAssets(const ActivityPackage& package,
                                                    const QString& cultureCode, const QList<app::FileEntry>&)
{
    // The answer goes out before the return, with the package's culture first and then the one
    // asked for.
    runCommander(DOWNLOAD_ACTIVITY_COMPLETED, package.activityId, package.cultureCode, cultureCode,
                 int(app::ErrorCode::LOST_CONNECTION));
    return false;
}

void OfflineStudentAssetsService::GetThemeXMLData()
{
    runCommander(app::SharedActions::GET_OFFLINE_THEME_ASSETS, stored(Key::DEFAULT_THEME_NAME));
}

void OfflineStudentAssetsService::GetThemeAssets(const QString& fileName, bool isTheme)
{
    if (!isTheme)
        return;
    // Remembered only when the picture is on the device, so a theme that is missing leaves the
    // earlier choice in place.
    if (isPictureThere(fileName))
        storeDefaultThemeFile(fileName);
    // Reads the preference again: it holds either the new file or the earlier one, whose picture
    // may have gone since.
    if (isPictureThere(stored(Key::DEFAULT_THEME_FILE)))
        loadTheme(true);
}

QString OfflineStudentAssetsService::readText(const QString& setting, const QString& folder) const
{
    const QString url = m_config ? amf::toText(m_config->getSettingProperty(setting)) : QString();
    const QString name = AssetsUtils::getfileNameByURLLink(url);
    if (name.isEmpty())
        return {};
    const QString root = QUrl(m_config->localFilePath).toLocalFile();
    // A failed join or read skips the remaining steps and ends as empty text.
    return files::safeJoin(root, folder, name)
        .and_then(files::readFile)
        .map([](const QByteArray& content) { return QString::fromUtf8(content); })
        .value_or(QString());
}

void OfflineStudentAssetsService::GetMyGameData()
{
    // Empty text is sent too, so the requester gets an answer when the file is missing.
    runCommander(GET_MY_GAME_XML, readText("myGameURL", MainConfigModel::GAME_OFFLINE_LOC));
}

void OfflineStudentAssetsService::GetProblemSolvingData()
{
    runCommander(GET_PROBLEM_SOLVING_XML, readText("problemSolvingURL", MainConfigModel::GAME_OFFLINE_LOC));
}

void OfflineStudentAssetsService::GetCharacterData()
{
    runCommander(GET_CHARACTER_XML, readText("myCharacterXMLURL", MainConfigModel::CHARACTER_OFFLINE_LOC));
}

static QString statusOf(bool isGood)
{
    // An empty status means success.
    return isGood ? QString() : QStringLiteral("failed");
}

void OfflineStudentAssetsService::GetProblemSolvingAssets(const QString& gameId,
                                                          const QList<app::FileEntry>& files)
{
    runCommander(GET_PROBLEMSOLVING_CONTENT, gameId, statusOf(!gameId.isEmpty() && !files.isEmpty()));
}

void OfflineStudentAssetsService::GetCharacterAssets(int characterId, const QList<app::FileEntry>& files)
{
    runCommander(GET_CHARACTER_ASSET, characterId, statusOf(characterId > 0 && !files.isEmpty()));
}

QList<app::FileEntry> OfflineStudentAssetsService::checkCharacterAssets(int characterId) const
{
    // Looks for the folder as a whole: once it is there, nothing is listed for any character.
    if (!m_config || m_files.checkFile({}, MainConfigModel::CHARACTER_OFFLINE_LOC))
        return {};
    // The id is appended straight to the setting: for character 12 the two entries end in "12.png"
    // and "12.xml".
    const QString file =
        amf::toText(m_config->getSettingProperty("myCharacterAssetURL")) + QString::number(characterId);
    return {{file + ".png"}, {file + ".xml"}};
}

void OfflineStudentAssetsService::store(const QString& key, const QString& value)
{
    // Without a config or preferences the value is dropped, and stored gives empty text.
    if (m_config && m_config->userPref)
        m_config->userPref->setPreference(key, amf::toValue(value));
}

QString OfflineStudentAssetsService::stored(const QString& key) const
{
    return m_config && m_config->userPref ? amf::toText(m_config->userPref->getPreference(key)) : QString();
}

void OfflineStudentAssetsService::storeDefaultTheme(const QString& themeName)
{
    store(Key::DEFAULT_THEME_NAME, themeName);
}

void OfflineStudentAssetsService::storeDefaultThemeFile(const QString& fileName)
{
    store(Key::DEFAULT_THEME_FILE, fileName);
}

void OfflineStudentAssetsService::storeDefaultBackground(const QString& fileName)
{
    store(Key::DEFAULT_BACKGROUND, fileName);
}

bool OfflineStudentAssetsService::isPictureThere(const QString& fileName) const
{
    return !fileName.isEmpty() && m_files.checkFile(MainConfigModel::THEME_OFFLINE_LOC, fileName);
}

void OfflineStudentAssetsService::show(const QString& screenAction, const QString& fileName)
{
    // The name of the screen action travels as data beside the folder and the file, so
    // BACKGROUND_DATA_READY serves both background and theme.
    if (m_config)
        runCommander(BACKGROUND_DATA_READY, m_config->localFilePath + MainConfigModel::THEME_OFFLINE_LOC,
                     screenAction, fileName);
}

void OfflineStudentAssetsService::loadBackground(bool isLoaded)
{
    const QString fileName = stored(Key::DEFAULT_BACKGROUND);
    // False or no remembered file sends nothing at all, unlike loadTheme.
    if (isLoaded && !fileName.isEmpty())
        show(app::SharedActions::SET_BACKGROUND.name(), fileName);
}

void OfflineStudentAssetsService::loadDefaultBackground(const QString& previousFile,
                                                        const QString& currentFile)
{
    // The current file comes first; the previous one is shown only when the current one is
    // missing, and neither is stored as the default.
    for (const QString& fileName : {currentFile, previousFile}) {
        if (isPictureThere(fileName))
            return show(app::SharedActions::SET_BACKGROUND.name(), fileName);
    }
}

void OfflineStudentAssetsService::loadTheme(bool isLoaded)
{
    // False sends an empty file name rather than nothing.
    show(app::SharedActions::SET_THEME.name(), isLoaded ? stored(Key::DEFAULT_THEME_FILE) : QString());
}

} // namespace courses
