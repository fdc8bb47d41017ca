/*
 * Downloads courses, themes, game and character files and activity packages, and reports how each
 * ended through commander actions. A public method passes a receiver to fetchOnce() or fetchAll(),
 * and expect() files it under a number that travels as the argument of the request. The result and
 * fault handlers both lead to deliver(), which finds the receiver by that number and calls it
 * once. The fetching methods read the alias from m_config, so setConfig() has to come first.
 */
#include "courses/OnlineStudentAssetsService.h"

#include "app/actions/SharedActions.h"
#include "app/communication/ErrorCode.h"
#include "app/communication/FileManager.h"
#include "app/logging/Log.h"
#include "app/models/MainConfigModel.h"
#include "courses/AMFCourse.h"
#include "courses/AssetsUtils.h"
#include "courses/CourseFile.h"
#include "courses/StudentAssetActions.h"
#include "platform/amf/Amf.h"

namespace courses {

using namespace StudentAssetActions;
using app::MainConfigModel;

OnlineStudentAssetsService::OnlineStudentAssetsService(app::IFramework& framework,
                                                       preferences::IFileManager& files,
                                                       app::Commander& commander)
    : m_framework(framework)
    , m_files(files)
{
    setCommander(&commander);
}

OnlineStudentAssetsService::~OnlineStudentAssetsService()
{
    // A virtual call in a destructor reaches this class's own version in any case; the qualified
    // name makes that plain.
    OnlineStudentAssetsService::cleanUp();
}

void OnlineStudentAssetsService::cleanUp()
{
    ComponentBaseClass::cleanUp();
    // Receivers are dropped without being called. An answer that still comes in finds no entry in
    // deliver() and is ignored. m_lastRequest keeps counting, so an old number cannot hit a newer
    // receiver.
    m_receivers.clear();
    if (m_config)
        m_framework.unregisterAllCommands(m_config->httpAssetsAlias, this);
}

QVariantList OnlineStudentAssetsService::expect(const Receiver& receiver)
{
    using Service = OnlineStudentAssetsService;
    const QString alias = m_config->httpAssetsAlias;
    m_framework.setUpCommander(alias, this, alias, &Service::onLoadAssetHTTPRequestResultHandler,
                               &Service::onLoadAssetHTTPRequestFaultHandler);
    // Numbers start at 1. A missing or unreadable number converts to 0 in deliver() and so matches
    // no receiver.
    m_receivers[++m_lastRequest] = receiver;
    return {m_lastRequest};
}

// Calls the receiver at once, before the fetching method returns, so callers must be ready for an
// answer during their own call.
static void refuse(const std::function<void(const tl::expected<QByteArray, int>&)>& receiver)
{
    app::error("No file to download.");
    receiver(tl::unexpected<int>(app::ErrorCode::FLEX_MISSING_FILE));
}

// From the device when the file is there.
void OnlineStudentAssetsService::fetchOnce(const QString& url, const QString& folder,
                                           const Receiver& receiver)
{
    app::debug("loading asset " + url);
    const QString alias = m_config->httpAssetsAlias;
    const auto added = m_framework.addSource({.alias = alias,
                                              .serviceType = app::RemoteSingleton::URLSTREAMTYPE,
                                              .httpURL = url,
                                              .relativePath = folder,
                                              .filename = AssetsUtils::getfileNameByURLLink(url)});
    // No receiver has been filed yet, since expect() runs only when the request is built below. A
    // refused source therefore leaves nothing behind in m_receivers.
    if (!added)
        return refuse(receiver);
    m_framework.sendRequest(
        {.alias = alias, .method = alias, .arguments = expect(receiver), .showBusy = false});
}

QPointer<app::FileManager> OnlineStudentAssetsService::fetchAll(const QList<app::FileEntry>& files,
                                                                const QString& folder,
                                                                const Receiver& receiver)
{
    // With nothing to load the receiver hears of a missing file, and the caller gets a null
    // pointer in place of a file manager.
    if (files.isEmpty()) {
        refuse(receiver);
        return {};
    }
    const QString alias = m_config->httpAssetsAlias;
    return m_framework.sendRequestInBatch({.alias = alias,
                                           .method = alias,
                                           .relativePath = folder,
                                           .files = files,
                                           .arguments = expect(receiver)});
}

void OnlineStudentAssetsService::onLoadAssetHTTPRequestResultHandler(const app::FrameworkResultEvent& event)
{
    deliver(event.args, event.result.toByteArray());
}

void OnlineStudentAssetsService::onLoadAssetHTTPRequestFaultHandler(const app::FrameworkFaultEvent& fault)
{
    deliver(fault.args, tl::unexpected(fault.errorCode));
}

// The arguments of the request come back as the first of the event's.
void OnlineStudentAssetsService::deliver(const QVariantList& arguments, const Fetched& fetched)
{
    // The third request carries the list {3}, which comes back as the first element of the event's
    // arguments, hence the two steps to the number.
    const auto found = m_receivers.find(arguments.value(0).toList().value(0).toInt());
    if (found == m_receivers.end())
        return;
    // The receiver is copied and its entry erased before the call. It may start another request,
    // as the one in LoadCourseContent() does, and a second answer with the same number finds
    // nothing.
    const Receiver receiver = found->second;
    m_receivers.erase(found);
    receiver(fetched);
}

// Tries up to two times: first with the copy on the device if there is one, then with a new
// download when that attempt fails or its content is not a course.
void OnlineStudentAssetsService::LoadCourseContent(const QString& courseUrl, int courseId)
{
    if (AssetsUtils::getfileNameByURLLink(courseUrl).isEmpty() || !m_config)
        return app::error("There is no specified course");
    fetchOnce(courseUrl, courseFolder(courseUrl), [=, this](const Fetched& content) {
        if (!content || !showCourse(*content, courseUrl, courseId))
            fetchCourse(courseUrl, courseId);
    });
}

void OnlineStudentAssetsService::fetchCourse(const QString& courseUrl, int courseId)
{
    const QString folder = courseFolder(courseUrl);
    fetchAll({{courseUrl}}, folder, [=, this](const Fetched& content) {
        if (content && showCourse(*content, courseUrl, courseId))
            return;
        // Content that arrived but is no course is deleted, or fetchOnce() would take the same
        // file from the device next time.
        if (content)
            m_files.removeFile(folder, AssetsUtils::getfileNameByURLLink(courseUrl));
        // The empty course tells listeners that loading has ended, and the failure is reported
        // after it.
        runCommander(LOAD_COURSE_ACTION, CourseNode(), courseUrl, courseId);
        runCommander(app::SharedActions::DOWNLOAD_ACTIVITY_FAILED);
    });
}

bool OnlineStudentAssetsService::showCourse(const QByteArray& content, const QString& courseUrl, int courseId)
{
    // Returns false without sending a command when the content cannot be decoded or is no course,
    // which leaves the next step to the caller.
    const Result<QVariant> record = amf::decode(content);
    if (!record || !AMFCourse::isCourse(*record))
        return false;
    const bool isTestMode = m_config->testSettings.isTestMode;
    runCommander(LOAD_COURSE_ACTION, AMFCourse::populate(*record, isTestMode), courseUrl, courseId);
    return true;
}

bool OnlineStudentAssetsService::GetActivityAssets(const ActivityPackage& package, const QString& cultureCode,
                                                   const QList<app::FileEntry>& files)
{
    // True means that an earlier package is still being unpacked and that nothing was started.
    // False means that this request was taken on, even if it has already failed for want of files.
    if (m_package && m_package->isUnzipping())
        return true;
    const QString folder = AssetsUtils::getStoredParentDirectory(package.activityId, package.version);
    m_package = fetchAll(files, folder, [=, this](const Fetched& fetched) {
        // 0 stands for success. A busy unzip and a cancelled download both go out as a cancel,
        // told apart by isBusy. Other errors go out as completed with their code, so listeners of
        // that action must check it.
        const int errorCode = fetched ? 0 : fetched.error();
        const bool isBusy = errorCode == app::ErrorCode::SERVICE_BUSY_UNZIP;
        if (isBusy || errorCode == app::ErrorCode::CANCEL_DOWNLOAD)
            runCommander(DOWNLOAD_ACTIVITY_CANCEL, package.activityId, package.cultureCode, cultureCode,
                         isBusy);
        else
            runCommander(DOWNLOAD_ACTIVITY_COMPLETED, package.activityId, package.cultureCode, cultureCode,
                         errorCode);
    });
    return false;
}

void OnlineStudentAssetsService::cancelDownload()
{
    // The pointer is null before the first package, and turns null by itself when the file manager
    // is deleted.
    if (m_package)
        m_package->cancelDownloadItems();
}

static QString textOf(const tl::expected<QByteArray, int>& fetched)
{
    // A failed download becomes an empty text, so the command still goes out and listeners are not
    // left waiting.
    return fetched ? QString::fromUtf8(*fetched) : QString();
}

void OnlineStudentAssetsService::GetThemeXMLData()
{
    const QString url = m_config ? amf::toText(m_config->getSettingProperty("themeXMLFile")) : QString();
    if (!url.isEmpty())
        fetchOnce(url, m_config->themeLocalDir,
                  [this](const Fetched& list) { runCommander(GET_THEME_XML, textOf(list)); });
}

void OnlineStudentAssetsService::GetThemeAssets(const QString& fileName, bool isTheme)
{
    if (fileName.isEmpty() || !m_config) {
        runCommander(LOAD_BACKGROUND, false);
        return;
    }
    const QString url = amf::toText(m_config->getSettingProperty("themeAssets")) + fileName;
    fetchOnce(url, m_config->themeLocalDir, [=, this](const Fetched& picture) {
        // The file name is stored only once the picture has arrived, and before the load command
        // that follows. That command goes out in both cases and carries the success.
        if (picture)
            runCommander(isTheme ? STORE_DEFAULT_THEME_FILE : STORE_DEFAULT_BACKGROUND, fileName);
        runCommander(isTheme ? LOAD_THEME : LOAD_BACKGROUND, picture.has_value());
    });
}

template <typename Action>
void OnlineStudentAssetsService::fetchText(const QString& setting, const QString& folder,
                                           const Action& action)
{
    // The setting holds the address of the file. Without a configuration or an address no command
    // is sent; a failed download sends an empty text.
    const QString url = m_config ? amf::toText(m_config->getSettingProperty(setting)) : QString();
    if (!url.isEmpty())
        fetchAll({{url}}, folder,
                 [this, action](const Fetched& content) { runCommander(action, textOf(content)); });
}

void OnlineStudentAssetsService::GetMyGameData()
{
    fetchText("myGameURL", MainConfigModel::GAME_OFFLINE_LOC, GET_MY_GAME_XML);
}

void OnlineStudentAssetsService::GetProblemSolvingData()
{
    fetchText("problemSolvingURL", MainConfigModel::GAME_OFFLINE_LOC, GET_PROBLEM_SOLVING_XML);
}

void OnlineStudentAssetsService::GetCharacterData()
{
    fetchText("myCharacterXMLURL", MainConfigModel::CHARACTER_OFFLINE_LOC, GET_CHARACTER_XML);
}

// None when the files have arrived.
static QString statusOf(bool hasArrived)
{
    return hasArrived ? QString() : QStringLiteral("failed");
}

void OnlineStudentAssetsService::GetProblemSolvingAssets(const QString& gameId,
                                                         const QList<app::FileEntry>& files)
{
    // A missing id or configuration ends without a command. An empty file list does not: refuse()
    // answers it, and the status is "failed".
    if (!gameId.isEmpty() && m_config)
        fetchAll(files, MainConfigModel::GAME_OFFLINE_LOC, [=, this](const Fetched& fetched) {
            runCommander(GET_PROBLEMSOLVING_CONTENT, gameId, statusOf(fetched.has_value()));
        });
}

void OnlineStudentAssetsService::GetCharacterAssets(int characterId, const QList<app::FileEntry>& files)
{
    // Ids of 0 or less name no character and are dropped without a command.
    if (characterId > 0 && m_config)
        fetchAll(files, MainConfigModel::CHARACTER_OFFLINE_LOC, [=, this](const Fetched& fetched) {
            runCommander(GET_CHARACTER_ASSET, characterId, statusOf(fetched.has_value()));
        });
}

void OnlineStudentAssetsService::downloadCommonHtmlAndJs(const QString& url)
{
    if (m_config)
        fetchAll({{url}}, "common/", [this](const Fetched& fetched) {
            // Only success is reported here; a failed download sends nothing.
            if (fetched)
                runCommander(DOWNLOAD_COMMON_HTML_AND_JS);
        });
}

} // namespace courses
