/*
 * Turns commands about the sky and the theme picture into requests for their files, and passes a
 * picture that is ready on to the screen that wants it. The sky's name is settled in the
 * constructor, while the theme's name can arrive later, from an id, a list or the offline command,
 * and is kept in m_themeName. downloadTheme builds its file name from that member, so the name has
 * to be set first.
 */
#include "courses/BackgroundDownloadController.h"

#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "courses/DownloadActions.h"
#include "courses/StudentAssetActions.h"
#include "preferences/DevicePreferenceKeyEnum.h"
#include "preferences/UserPreferenceKeyEnums.h"

namespace courses {

using app::StudentAreaActions::DOWNLOAD_THEME_FILES;

static QString preference(const app::PreferencesPointer& store, const QString& key)
{
    return store ? amf::toText(store->getPreference(key)) : QString();
}

// The sky follows from the stored preference and the local hour. Without a device store the
// preference is passed as a null string.
BackgroundDownloadController::BackgroundDownloadController(WrenfoldModel& model, const values::Clock& clock)
    : m_model(model)
{
    setCommander(model.commander());
    m_themes.calculateTimeStatus(
        preference(model.devicePref(), preferences::DevicePreferenceKeyEnum::SKYBACKGROUND),
        clock.now().toLocalTime().time().hour());
}

void BackgroundDownloadController::registerLocalCommanderActions(app::Commander& commander)
{
    using This = BackgroundDownloadController;
    commander.registerAction(app::SharedActions::SET_DEFAULT_BACKGROUND, this, &This::setDefaultBackground);
    commander.registerAction(DownloadActions::DOWNLOAD_SKY_ASSETS, this, &This::downloadSky);
    commander.registerAction(DownloadActions::DOWNLOAD_BACKGROUND_ASSETS, this, &This::downloadBackground);
    commander.registerAction(StudentAssetActions::GET_THEME_XML, this, &This::updateThemeList);
    commander.registerAction(app::SharedActions::GET_OFFLINE_THEME_ASSETS, this, &This::showOfflineTheme);
    commander.registerAction(StudentAssetActions::BACKGROUND_DATA_READY, this, &This::showPicture);
}

// Null when no sky was determined; adding the extension regardless would give a file name of
// ".png" alone, which downloadSky could not tell from a real one.
QString BackgroundDownloadController::backgroundFile() const
{
    return m_themes.bgStatus().isEmpty() ? QString() : m_themes.bgStatus() + ThemeUtils::PNG;
}

void BackgroundDownloadController::setDefaultBackground()
{
    const QString previous =
        preference(m_model.userPref(), preferences::UserPreferenceKeyEnums::DEFAULT_BACKGROUND);
    runCommander(StudentAssetActions::LOAD_DEFAULT_BACKGROUND, previous, backgroundFile());
}

// The flag sets the two requests apart: false goes with the sky, true with the theme picture.
void BackgroundDownloadController::downloadSky()
{
    if (!backgroundFile().isEmpty())
        runCommander(DOWNLOAD_THEME_FILES, backgroundFile(), false);
}

// The theme is known only when both its id and the list have arrived.
void BackgroundDownloadController::downloadBackground(int themeId, const QString& themeList)
{
    // Tests for null, not for empty, so an empty list still counts as a list. An id of -1 with a
    // null list changes nothing and goes on with the name known so far.
    if (!themeList.isNull())
        m_themeName = m_themes.updateThemeInfo(themeList);
    else if (themeId >= 0)
        m_themeName = m_themes.setThemeID(themeId);
    if (m_themeName.isEmpty())
        return;
    runCommander(StudentAssetActions::STORE_DEFAULT_THEME, m_themeName);
    downloadTheme();
}

void BackgroundDownloadController::downloadTheme()
{
    if (!m_themes.themePrefix().isEmpty())
        runCommander(DOWNLOAD_THEME_FILES, m_themes.themePrefix() + m_themeName + ThemeUtils::PNG, true);
}

// The name is taken as given and not stored as the default. An empty one clears the remembered
// name and requests nothing, not even the sky.
void BackgroundDownloadController::showOfflineTheme(const QString& themeName)
{
    m_themeName = themeName;
    if (themeName.isEmpty())
        return;
    downloadSky();
    downloadTheme();
}

// The request names the command that shows its picture, so one handler serves both pictures.
void BackgroundDownloadController::showPicture(const QString& folderUrl, const QString& screenAction,
                                               const QString& fileName)
{
    if (!fileName.isEmpty() && !screenAction.isEmpty())
        runCommander(screenAction, {folderUrl + fileName});
}

} // namespace courses
