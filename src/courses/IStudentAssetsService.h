#pragma once

#include "app/communication/IFramework.h"
#include "app/models/ServiceConfigs.h"

namespace courses {

struct ActivityPackage;

// The files of the student area, fetched or read from the device. Answers come as actions of
// StudentAssetActions, some before the call returns.
class IStudentAssetsService
{
public:
    virtual ~IStudentAssetsService() = default;

    virtual void LoadCourseContent(const QString& courseUrl, int courseId) = 0;
    virtual void GetThemeXMLData() = 0;
    virtual void GetThemeAssets(const QString& fileName, bool isTheme) = 0;
    virtual void GetMyGameData() = 0;
    virtual void GetProblemSolvingData() = 0;
    virtual void GetProblemSolvingAssets(const QString& gameId, const QList<app::FileEntry>& files) = 0;
    virtual void GetCharacterData() = 0;
    virtual void GetCharacterAssets(int characterId, const QList<app::FileEntry>& files) = 0;

    // Fetches what the package lacks. True when nothing was started, because the last package is still being
    // unpacked. The culture is the one that was asked for; it comes back with the answer.
    virtual bool GetActivityAssets(const ActivityPackage& package, const QString& cultureCode,
                                   const QList<app::FileEntry>& files) = 0;
    virtual void cancelDownload() = 0;
    // For testers: the files that HTML activities share.
    virtual void downloadCommonHtmlAndJs(const QString& /*url*/) {}

    virtual void setConfig(const std::shared_ptr<app::CourseServiceConfigs>& config) = 0;
};

} // namespace courses
