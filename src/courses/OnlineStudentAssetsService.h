#pragma once

#include "app/communication/FrameworkEvents.h"
#include "app/communication/util/ComponentBaseClass.h"
#include "courses/IStudentAssetsService.h"
#include "preferences/IFileManager.h"

#include <map>

namespace courses {

// Fetches files and keeps them on the device. Single files are fetched once, what packages lack each time.
class OnlineStudentAssetsService : public app::ComponentBaseClass, public IStudentAssetsService
{
public:
    OnlineStudentAssetsService(app::IFramework& framework, preferences::IFileManager& files,
                               app::Commander& commander);
    ~OnlineStudentAssetsService() override;

    void LoadCourseContent(const QString& courseUrl, int courseId) override;
    void GetThemeXMLData() override;
    void GetThemeAssets(const QString& fileName, bool isTheme) override;
    void GetMyGameData() override;
    void GetProblemSolvingData() override;
    void GetProblemSolvingAssets(const QString& gameId, const QList<app::FileEntry>& files) override;
    void GetCharacterData() override;
    void GetCharacterAssets(int characterId, const QList<app::FileEntry>& files) override;
    bool GetActivityAssets(const ActivityPackage& package, const QString& cultureCode,
                           const QList<app::FileEntry>& files) override;
    // Ends the package that is on its way, and nothing else.
    void cancelDownload() override;
    void downloadCommonHtmlAndJs(const QString& url) override;
    void setConfig(const std::shared_ptr<app::CourseServiceConfigs>& config) override { m_config = config; }

    void cleanUp() override;

private:
    // The content of the file, the last one of a list, or an ErrorCode.
    using Fetched = tl::expected<QByteArray, int>;
    using Receiver = std::function<void(const Fetched&)>;

    QVariantList expect(const Receiver& receiver);
    void fetchOnce(const QString& url, const QString& folder, const Receiver& receiver);
    QPointer<app::FileManager> fetchAll(const QList<app::FileEntry>& files, const QString& folder,
                                        const Receiver& receiver);
    void onLoadAssetHTTPRequestResultHandler(const app::FrameworkResultEvent& event);
    void onLoadAssetHTTPRequestFaultHandler(const app::FrameworkFaultEvent& fault);
    void deliver(const QVariantList& arguments, const Fetched& fetched);

    void fetchCourse(const QString& courseUrl, int courseId);
    bool showCourse(const QByteArray& content, const QString& courseUrl, int courseId);
    template <typename Action>
    void fetchText(const QString& setting, const QString& folder, const Action& action);

    app::IFramework& m_framework;
    preferences::IFileManager& m_files;
    std::shared_ptr<app::CourseServiceConfigs> m_config;
    QPointer<app::FileManager> m_package;
    int m_lastRequest = 0;
    std::map<int, Receiver> m_receivers; // by the number that travels with the request
};

} // namespace courses
