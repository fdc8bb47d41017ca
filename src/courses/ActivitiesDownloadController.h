#pragma once

#include "courses/DownloadQueue.h"
#include "courses/IStudentAssetsService.h"
#include "courses/WrenfoldModel.h"
#include "platform/values/Clock.h"

namespace courses {

// Downloads what the student asks for, one package after another; pauses while there is no connection, and
// tells the central model and the update view how it goes.
class ActivitiesDownloadController : public app::ComponentBaseClass
{
public:
    // Takes its bus from the model.
    ActivitiesDownloadController(IStudentAssetsService& assets, WrenfoldModel& model, values::Clock& clock);

    const DownloadQueue& queue() const { return m_queue; }

    void cleanUp() override;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    using Item = DownloadQueue::Item;

    void downloadSingleActivity(int activityId, const QString& cultureCode);
    void downloadTopicList(const CourseNodes& rows, int topicRowIndex);
    void downloadTestCollectionList(const QStringList& keys);
    void downloadFullList(const CourseNodes& rows);
    // Whether there is a connection to download by; the student is told when there is none.
    bool canDownload(const QString& usageEvent, QVariantMap usage);

    void add(int activityId, const QString& cultureCode);
    void startNext();
    void start(const Item& item);
    void onCompleted(int activityId, const QString& mappedCultureCode, const QString& cultureCode,
                     int errorCode);
    void onCancelled(int activityId, const QString& mappedCultureCode, const QString& cultureCode,
                     bool isBusy);
    void end(const Item& item, bool isComplete);
    void lookAgain(int activityId, const QString& mappedCultureCode);
    void judgeFailure();

    void detectNetworkConnectionStatus(bool hasInternet);
    void pause();
    void resume(bool resume);
    void cancelAll();
    void clear(const QString& reason);

    void mark(const Item& item, bool downloading);
    void refreshDownloadingItems();
    void showStatus();

    IStudentAssetsService& m_assets;
    WrenfoldModel& m_model;
    DownloadQueue m_queue;
    bool m_isStarting = false;
    bool m_isPaused = false;
    bool m_owesQuestion = false; // whether to resume: the connection is back, and an archive not yet finished
    values::Timer m_retry;       // after a busy moment
    values::Timer m_verdict;     // on a download that broke off
};

} // namespace courses
