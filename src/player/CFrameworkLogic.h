#pragma once

#include "player/Surroundings.h"
#include "player/service/CFrameworkGameService.h"
#include "player/videos/VideoModel.h"
#include "storage/OfflineMobileSavedListService.h"

namespace player {

// One attempt at an activity, which has ten questions, or at a test, which has some of each of its
// activities: which question comes next and at which level, what becomes of each answer, and how the attempt
// ends. Answers of an earlier sitting count, and the attempt goes on after them.
//
// An activity is played as a test of one activity. One logic serves all attempts; answers of the service that
// belong to an earlier attempt leave the present one alone.
class CFrameworkLogic
{
public:
    CFrameworkLogic(ActivityModel& activityModel, VideoModel& videoModel, const Surroundings& surroundings);

    // Begins with the work that the model names. QUESTIONLOADEDEVENT tells of each question that has come,
    // GOTOSUMMARYEVENT of the end.
    void startAttempt();
    // The student goes away: nothing more is loaded for the attempt.
    void leaveAttempt();
    // Tells what was earned and not told yet.
    void showCredits();

    void SubmitAnswer(const QString& answer, bool isCorrect);
    void GetNextQuestion();
    const QList<ActivityAnswerModel>& activityObjects() const { return m_answers; }

    // For the summary: makes the answer's activity the present one, and loads its question again.
    void getActivityInfoObject(int activityId);
    void loadResultQuestion(const QString& guid);
    void loadSupportQuestion(int level = 1);

    // The present question cannot be shown: the package goes, and the student is asked to fetch it anew. When
    // that was of no use, the other questions can still be played.
    void replacePackage();

    CFrameworkGameService& service() { return m_cServices; }

private:
    static constexpr int MINIMUM_LEVEL = 1, MAXIMUM_LEVEL = 3;

    // What the service tells about one activity of the attempt.
    struct Part
    {
        int activityId = 0;
        bool isAdaptive = false;
        QVariantList saved; // answers of earlier sittings
        QVariantList questions;
    };
    template <typename Info>
    Part takeInfo(const Info& info, ActivityInfoModel& activity) const;

    void registerActions();
    bool isOfThisAttempt(const QVariantList& arguments) const;
    void OnGetActivityInfoResult(const app::FrameworkResultEvent& event);
    void OnGetTestCollectionInfoResult(const app::FrameworkResultEvent& event);
    void OnInfoFault(const app::FrameworkFaultEvent& event);
    template <typename Response>
    void OnCompleteResult(const app::FrameworkResultEvent& event);

    void resume(QList<Part> parts, int questionsPerActivity);
    void takeUnsentAnswers(QList<Part>& parts);
    void replay(const Part& part);
    void record(const ActivityAnswerModel& answer);
    void refreshQuestionList();
    void enterPart(int index);
    void moveLevel(bool isCorrect);

    void loadQuestion();
    std::optional<QString> GetQuestionList();
    bool checkFileExists(const QString& guid);
    CFrameworkGameService::Loaded ofThisAttempt(std::function<void(const QByteArray&)> loaded);
    void questionFailed();
    void loadQuestionFile(const QString& guid);
    void OnQuestionLoaded(const QByteArray& file);

    bool isLastQuestion() const { return m_model.questionCount >= m_model.numQuestions; }
    void storeProgress();
    void storeAnswer(const ActivityAnswerModel& answer);
    void sendAnswers();
    void complete();
    static bool isTryAgainOffered(int percent);
    void showSummary();

    storage::OfflineMobileDataController& store() { return *m_results; }
    storage::Attempt work() const;
    storage::TestSize testSize() const { return {m_maxQsNumberPerActivity, m_model.numQuestions}; }

    ActivityModel& m_model;
    VideoModel& m_videos;
    app::Commander& m_wfCommander;
    values::Clock& m_clock;
    const std::shared_ptr<storage::OfflineMobileDataController> m_results;
    CFrameworkGameService m_cServices;
    std::optional<storage::OfflineMobileSavedListService> m_savedLists;

    int m_attempt = 0; // its number; 0 while nothing is played
    int m_attempts = 0;
    bool m_isWaitingForInfo = false;
    QList<Part> m_parts;
    int m_part = -1; // the one whose questions are being asked
    int m_maxQsNumberPerActivity = 10;
    QMap<int, QStringList> m_levelQuestions; // those that the service chose, in its order
    bool m_previousCorrect = false;
    QString m_currentQuestionID;
    QHash<QString, QStringList> m_fetchedAnew; // by the package's folder: what cannot be read all the same
    QList<ActivityAnswerModel> m_answers;

    bool m_isOnSummary = false;
    bool m_showTryAgain = false; // decided, but not on the screen before the summary
    int m_shopCredits = 0;       // earned, but not told yet
};

} // namespace player
