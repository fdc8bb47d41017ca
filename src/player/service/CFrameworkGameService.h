#pragma once

#include "app/communication/IFramework.h"
#include "app/models/MainConfigModel.h"
#include "player/model/ActivityModel.h"

namespace player {

// The player's client of the curriculum service, and its reader of package files. Answers of the service go
// on as actions of the player's bus, named as the method followed by "ResultEvent" or "FaultEvent"; each
// brings back, after the request, the number of its attempt.
class CFrameworkGameService
{
public:
    CFrameworkGameService(app::IFramework& remote, app::Commander& wfCommander,
                          const app::MainConfigModel& config);

    using Receipt = std::shared_ptr<app::Receipt>;

    // Before each attempt: the service's address may have changed.
    void addSource();

    void GetActivityInfo(const ActivityInfoModel& activity, int attempt);
    void GetTestCollectionInfo(const TestInfoModel& test, int attempt);

    // Each with all answers of the attempt so far. A submission that is lost is not sent again: the next one
    // carries its answers too.
    void SubmitActivityAnswer(const ActivityInfoModel& activity, const QList<ActivityAnswerModel>& answers,
                              int attempt, const Receipt& receipt);
    void SubmitTestCollectionAnswer(const TestInfoModel& test, const QList<ActivityAnswerModel>& answers,
                                    int attempt, const Receipt& receipt);
    // One that is lost is the matter of the synchronisation.
    void CompleteActivity(const ActivityInfoModel& activity, const QList<ActivityAnswerModel>& answers,
                          int attempt, const Receipt& receipt);
    void CompleteTestCollection(const TestInfoModel& test, const QList<ActivityAnswerModel>& answers,
                                int attempt, const Receipt& receipt);

    using Loaded = std::function<void(const Result<QByteArray>&)>;
    // What is on the device is there before the call returns; anything else is fetched. A later load of the
    // same kind takes the place of an earlier one, whose file nobody hears of any more.
    void GetQuestionXml(const PackageFile& file, Loaded loaded);
    void GetActivitySpec(const PackageFile& file, Loaded loaded);
    void GetGuidListXML(const PackageFile& file, Loaded loaded);

    // The addresses of the pictures of a character come as CHARACTER_EVENT.
    void GetCharacterXml(const QString& url);
    static constexpr app::ActionType<void(QStringList mascots)> CHARACTER_EVENT{"CharacterEvent"};

    void removePackage(const ActivityModel& model);

private:
    struct FileKind
    {
        QString alias;
        QString request;
        QString description;
        QString analyticsError;
        int number = 0; // of the latest load
        Loaded loaded = {};
    };

    // Only what brings something is sent again after a loss; it has no receipt.
    template <typename Request>
    void send(const QString& method, const std::shared_ptr<Request>& request, int attempt,
              const Receipt& receipt = {});
    void passOnResult(const app::FrameworkResultEvent& event);
    void passOnFault(const app::FrameworkFaultEvent& event);

    void load(FileKind& kind, const PackageFile& file, Loaded loaded);
    void characterLoaded(const app::FrameworkResultEvent& event);
    void fileLoaded(const app::FrameworkResultEvent& event);
    void fileFailed(const app::FrameworkFaultEvent& event);
    FileKind* waitingFor(const QString& request, const QVariantList& arguments);

    app::IFramework& m_remote;
    app::Commander& m_wfCommander;
    const app::MainConfigModel& m_config;
    FileKind m_questions{"QuestionXML", "HTTPQuestion", "question XML", " Error loading Question XML "};
    FileKind m_specs{"ActivitySpec", "HTTPActivitySpec", "activity spec", " Error loading Activity Spec"};
    FileKind m_guidLists{"GuidListXML", "HTTPGuidListXML", "GUID list", " Error loading Guid List XML"};
    QString m_characterUrl;
};

} // namespace player
