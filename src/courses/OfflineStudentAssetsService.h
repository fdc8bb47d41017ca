/*
 * Declares a commander component that serves asset requests from stored files and handles the
 * actions for remembered pictures. LoadCourseContent falls back on earlierRecord and
 * recordFromFormerHost. The private storeDefault and load methods are the handlers that
 * registerLocalCommanderActions registers, and they share the preferences of the config. The class
 * adds no state but the file manager and the config, so setConfig has to precede requests that
 * need settings or pictures.
 */
#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "courses/IStudentAssetsService.h"
#include "preferences/IFileManager.h"

namespace courses {

// Answers from the files on the device. In both modes it also remembers, for the student, the pictures behind
// the student area, and has them shown.
class OfflineStudentAssetsService : public app::ComponentBaseClass, public IStudentAssetsService
{
public:
    OfflineStudentAssetsService(preferences::IFileManager& files, app::Commander& commander);

    void LoadCourseContent(const QString& courseUrl, int courseId) override;
    void GetThemeXMLData() override;
    // A picture that is no theme gets no answer.
    void GetThemeAssets(const QString& fileName, bool isTheme) override;
    void GetMyGameData() override;
    void GetProblemSolvingData() override;
    void GetProblemSolvingAssets(const QString& gameId, const QList<app::FileEntry>& files) override;
    void GetCharacterData() override;
    void GetCharacterAssets(int characterId, const QList<app::FileEntry>& files) override;
    bool GetActivityAssets(const ActivityPackage& package, const QString& cultureCode,
                           const QList<app::FileEntry>& files) override;
    // Each request is answered within its own call, so there is nothing to stop.
    void cancelDownload() override {}
    // What to fetch for a character while there are none on the device.
    QList<app::FileEntry> checkCharacterAssets(int characterId) const;
    void setConfig(const std::shared_ptr<app::CourseServiceConfigs>& config) override { m_config = config; }

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    QVariant earlierRecord(const QString& courseUrl, const QString& name) const;
    QVariant recordFromFormerHost(int courseId, const QString& name) const;
    void storeDefaultTheme(const QString& themeName);
    void storeDefaultThemeFile(const QString& fileName);
    void storeDefaultBackground(const QString& fileName);
    void loadBackground(bool isLoaded);
    void loadDefaultBackground(const QString& previousFile, const QString& currentFile);
    void loadTheme(bool isLoaded);

    void store(const QString& key, const QString& value);
    QString stored(const QString& key) const;
    bool isPictureThere(const QString& fileName) const;
    // screenAction is the name of SET_BACKGROUND or SET_THEME.
    void show(const QString& screenAction, const QString& fileName);
    QString readText(const QString& setting, const QString& folder) const;

    // Not owned; it must outlive the service.
    preferences::IFileManager& m_files;
    // Null until setConfig is called, which is why the methods test it before reading settings or
    // preferences.
    std::shared_ptr<app::CourseServiceConfigs> m_config;
};

} // namespace courses
