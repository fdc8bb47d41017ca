#include "player/ViewerController.h"

#include "app/actions/ActivityCommanderEnum.h"
#include "app/util/Trace.h"
#include "player/getLocalText.h"
#include "render/ActivityAssets.h"

#include <QUrl>

namespace player {

namespace Actions = app::ActivityCommanderEnum;

ViewerController::ViewerController(const Surroundings& surroundings)
    : m_wfCommander(surroundings.commander)
    , m_browser(surroundings.browser)
    , m_config(surroundings.config)
    , m_model(surroundings.packages)
    , m_videoController(m_model, m_videos, surroundings)
    , m_logic(m_model, m_videos, surroundings)
    , m_specification(m_model)
{
    connect(&m_specification, &SpecificationController::submitted, this, &ViewerController::SubmitAnswer);
    connect(&m_specification, &SpecificationController::nextWanted, this, &ViewerController::GetNextQuestion);
}

void ViewerController::startActivity(ActivitySpecificationViewer& panel)
{
    m_panel = &panel;
    m_answers.clear();
    m_model.refresh();
    m_videos.refresh();
    m_wfCommander.registerAction(Actions::QUESTIONLOADEDEVENT, this, &ViewerController::showQuestion);
    m_wfCommander.registerAction(Actions::GOTOSUMMARYEVENT, this, &ViewerController::goToSummary);
    m_wfCommander.registerAction(Actions::TRYAGAINEVENT, this, &ViewerController::offerTryAgain);
    m_logic.startAttempt();
}

// The student goes: what is still on its way must find nobody.
void ViewerController::leaveActivity()
{
    m_panel.clear();
    m_logic.leaveAttempt();
    m_model.refresh();
    m_videos.refresh();
}

void ViewerController::goToSummary()
{
    m_wfCommander.run(Actions::SWITCHTORESULTEVENT);
}

void ViewerController::showQuestion()
{
    const bool isSupport = m_model.currentMode == ActivityModeEnum::SUPPORT;
    if (!m_panel || (isSupport && m_model.activityInfo.isHtml))
        return;
    if (m_model.activityInfo.isHtml)
        return showHtmlPage(m_answers);
    // The page before may still submit an answer or ask to be reopened, which is not for this question.
    m_panel->closeHtmlActivity();
    m_logic.service().GetActivitySpec(m_model.spec(), [this](const Result<QByteArray>& file) {
        if (!file)
            return m_logic.replacePackage();
        m_model.specification = QString::fromUtf8(*file);
        loadAssets();
    });
}

void ViewerController::showHtmlPage(const QStringList& answers)
{
    auto question = std::make_unique<HtmlActivityView>(m_model, m_browser);
    connect(question.get(), &HtmlActivityView::submitted, this, &ViewerController::SubmitAnswer);
    connect(question.get(), &HtmlActivityView::nextWanted, this, &ViewerController::GetNextQuestion);
    connect(question.get(), &HtmlActivityView::refreshWanted, this, &ViewerController::reopenHTMLActivty);
    if (!m_activityCreator)
        m_activityCreator = ActivityCreatorConfig::read(m_config);
    const auto loaded = question->loadQuestion(answers);
    m_panel->renderHtmlActivity(std::move(question));
    if (!loaded)
        return loaded.error().kind == Error::Kind::NotFound ? m_logic.replacePackage()
                                                            : m_model.giveUp(getLocalText("Question_Failed"));
    // A page that is reopened below a support video comes into sight when the video goes.
    if (m_model.currentMode != ActivityModeEnum::VIDEO_SUPPORT)
        m_model.setCurrentState(m_model.submittedAnswer ? PanelState::Next : PanelState::HtmlView);
}

// A page that fails again and again is left as it is.
void ViewerController::reopenHTMLActivty(const QString& reason, const QStringList& answers)
{
    constexpr int mostReopenings = 6;
    if (!m_panel || m_reopenings >= mostReopenings)
        return;
    ++m_reopenings;
    app::Trace::log("Removing the stage web view and re-opening the activity due to: \n" + reason);
    showHtmlPage(answers);
}

// Each question takes the clips out of its library, so the next one needs a new library. Setting it drops one
// that is still being read, and nobody hears of that any more.
void ViewerController::loadAssets()
{
    // The student may be back at their own question by then, which must stay as it is.
    const bool isSupport = m_model.currentMode == ActivityModeEnum::SUPPORT;
    const auto show = [this, isSupport](render::ActivityAssets&) {
        if (!isSupport)
            showPage();
    };
    const auto fail = [this](render::ActivityAssets&, const Error& error) {
        app::Trace::log(QString("Load of assets for activity %1 failed!  Error was %2")
                            .arg(m_model.activityInfo.activityId)
                            .arg(error.message));
        m_logic.replacePackage();
    };
    const QString file = QUrl(m_model.assetLibrary().url).toLocalFile();
    m_model.assets = std::make_shared<render::ActivityAssets>(file, show, fail);
}

void ViewerController::showPage()
{
    if (!m_panel)
        return;
    if (!m_panel->renderActivity(m_answers.value(0)))
        return m_specification.hasPages() ? m_model.giveUp(getLocalText("Question_Failed"))
                                          : m_logic.replacePackage();
    const bool isResult = m_model.currentMode == ActivityModeEnum::RESULT;
    m_model.setCurrentState(isResult ? PanelState::Result : PanelState::Submit);
}

void ViewerController::SubmitAnswer(const QString& answer, bool isCorrect)
{
    emit questionMovesOn();
    if (m_model.currentMode != ActivityModeEnum::ACTIVITY || m_model.submittedAnswer)
        return;
    m_model.submittedAnswer = isCorrect;
    m_model.setCurrentState(PanelState::Next);
    m_logic.SubmitAnswer(answer, isCorrect);
}

void ViewerController::GetNextQuestion()
{
    emit questionMovesOn();
    if (!m_model.submittedAnswer)
        return;
    m_model.submittedAnswer.reset();
    m_model.setCurrentState(PanelState::Disabled);
    m_logic.GetNextQuestion();
}

// The student's own question serves once it is answered, until then another one of the level.
void ViewerController::renderSupportScreen(ActivitySpecificationViewer& panel, int level)
{
    m_panel = &panel;
    const bool isAnswered = m_model.currentMode == ActivityModeEnum::RESULT ||
                            (m_model.currentMode == ActivityModeEnum::ACTIVITY && m_model.submittedAnswer);
    m_model.enterSupport(ActivityModeEnum::SUPPORT);
    if (isAnswered)
        m_model.supportActivityData = m_model.currentActivityData;
    else
        m_logic.loadSupportQuestion(level);
}

void ViewerController::renderResultScreen(ActivitySpecificationViewer& panel,
                                          const ActivityAnswerModel& answer)
{
    m_panel = &panel;
    m_answers = {answer.answer};
    m_model.submittedAnswer.reset(); // the summary may come before the student has asked for it
    m_model.currentMode = ActivityModeEnum::RESULT;
    m_model.questionCount = answer.questionIndex;
    m_model.setCurrentState(PanelState::Disabled);
    m_model.assets.reset(); // the answer looked at before may still be waiting for its pictures
    m_logic.getActivityInfoObject(answer.activityId);
    // Answers of an earlier sitting come without their question.
    if (!answer.activityData)
        return m_logic.loadResultQuestion(answer.questionId);
    m_model.currentActivityData = answer.activityData;
    m_model.currentLevel = answer.activityData->level;
    showQuestion();
}

} // namespace player
