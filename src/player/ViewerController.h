#pragma once

#include "player/ActivitySpecificationViewer.h"
#include "player/CFrameworkLogic.h"
#include "player/utils/ActivityCreatorConfig.h"
#include "player/videos/VideoController.h"

namespace player {

// Brings the questions of the attempt onto the panel on the screen, and the student's answers to the attempt.
class ViewerController : public QObject
{
    Q_OBJECT

public:
    explicit ViewerController(const Surroundings& surroundings);

    ActivityModel& activityModel() { return m_model; }
    VideoModel& videoModel() { return m_videos; }
    VideoController& videoController() { return m_videoController; }
    SpecificationController& specification() { return m_specification; }
    app::Commander& wfCommander() { return m_wfCommander; }

    // Begins an attempt at the work that the model names.
    void startActivity(ActivitySpecificationViewer& panel);
    void leaveActivity();
    void showCredits() { m_logic.showCredits(); }

    // For the summary.
    const QList<ActivityAnswerModel>& GetAllQuestions() const { return m_logic.activityObjects(); }
    void renderResultScreen(ActivitySpecificationViewer& panel, const ActivityAnswerModel& answer);

    // Makes a question ready for support, in the model's supportActivityData; leaveSupport() goes back.
    void renderSupportScreen(ActivitySpecificationViewer& panel, int level = 1);

    void SubmitAnswer(const QString& answer, bool isCorrect);
    void GetNextQuestion();

    // Known from the first question on that is a web page.
    const std::optional<ActivityCreatorConfig>& activityCreator() const { return m_activityCreator; }

signals:
    // It is submitted or left, perhaps by its web page while a support video lies over it: videos must close
    // at once, or what they give back would be out of date.
    void questionMovesOn();

private:
    void showQuestion();
    void goToSummary();
    void offerTryAgain() { m_model.setShowTryAgain(true); }
    void showHtmlPage(const QStringList& answers);
    void reopenHTMLActivty(const QString& reason, const QStringList& answers);
    void loadAssets();
    void showPage();

    app::Commander& m_wfCommander;
    web::Browser& m_browser;
    const app::MainConfigModel& m_config;
    ActivityModel m_model;
    VideoModel m_videos;
    VideoController m_videoController;
    CFrameworkLogic m_logic;
    SpecificationController m_specification;
    QPointer<ActivitySpecificationViewer> m_panel;
    QStringList m_answers; // to be shown with the question
    std::optional<ActivityCreatorConfig> m_activityCreator;
    int m_reopenings = 0;
};

} // namespace player
