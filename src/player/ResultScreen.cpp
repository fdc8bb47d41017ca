/*
 * Shows a finished attempt as a side box with stars, score, praise and a list of the questions,
 * next to the page of the chosen one. showActivity() fills the list from the viewer's answers and
 * renders the first; a tap on a row renders another. Rows and answers share their index, so the
 * list must be filled again when the answers change. The page itself is made by ViewerController,
 * which gets the panel and the answer from render().
 */
#include "player/ResultScreen.h"

#include "platform/display/Tween.h"
#include "player/getLocalText.h"
#include "player/renderers/ResultListRenderer.h"

namespace player {

static constexpr double SIDE_WIDTH = 384, GAP = 12, STAR = 50, SUPPORT_HEIGHT = 64;

ResultScreen::ResultScreen(ViewerController& viewer)
    : m_viewer(viewer)
    , m_activityScreen(viewer.activityModel(), viewer.videoModel(), viewer.specification())
    , m_questionList([] { return std::make_unique<ResultListRenderer>(); })
    , m_support(viewer.activityModel(), viewer.videoModel(), viewer.videoController(), m_activityScreen)
{
    setLayout(std::make_unique<display::OwnLayout>([this](QSizeF size) { placeParts(size); }));
    add(m_resultBox);
    m_resultBox.setStyleName("sideBar");
    m_resultBox.setLayout(std::make_unique<display::OwnLayout>([this](QSizeF size) { placeBoxParts(size); }));
    add(m_activityScreen);
    m_score.setStyleName("score");
    m_score.setSmallestFontSize(14); // a test may have 120 questions
    m_praise.setStyleName("praise");
    // The type is spelled out because the parts are of different classes, and a plain braced list
    // of their pointers would have no common type.
    for (display::DisplayObject* part : std::initializer_list<display::DisplayObject*>{
             &m_stars, &m_score, &m_praise, &m_questionList, &m_support})
        m_resultBox.add(*part);
    connect(&m_questionList, &controls::List::rowTapped, this, [this](int index) {
        m_support.close();
        render(index);
    });
    // The height of the question list depends on whether there are videos, so the box is laid out
    // anew when they change.
    connect(&viewer.videoModel(), &VideoModel::changed, this, [this] { m_resultBox.invalidateLayout(); });
}

void ResultScreen::showActivity()
{
    m_support.close();
    auto rows = std::make_shared<QVariantList>();
    for (const ActivityAnswerModel& answer : m_viewer.GetAllQuestions())
        rows->append(QVariant::fromValue(answer));
    m_questionList.setItems(std::make_shared<controls::Collection>(rows));
    m_questionList.setSelectedIndex(0);
    showScore();
    // Without answers this returns at once and leaves the page as it is.
    render(0);
}

void ResultScreen::removePreview()
{
    m_support.close();
    m_questionList.setItems(std::make_shared<controls::Collection>());
    m_activityScreen.removePreview();
}

void ResultScreen::showNoQuestion()
{
    m_activityScreen.removePreview();
    // The viewer left the panel Disabled when it began to render the answer, so the state has to
    // move on here although no page came.
    m_viewer.activityModel().setCurrentState(PanelState::Result);
}

// Everybody who got to the end has earned a star.
static int starsFor(int percent)
{
    // The lower bounds count: 90 gives three stars, 89 and 60 give two, 59 and 0 give one.
    return percent >= 90 ? 3 : percent >= 60 ? 2 : 1;
}

void ResultScreen::showScore()
{
    const ActivityModel& model = m_viewer.activityModel();
    const int earned = starsFor(model.percentCorrect());
    m_score.setText(
        getLocalText("Score", {QString::number(model.correctCount), QString::number(model.numQuestions)}));
    m_praise.setText(getLocalText(earned == 3 ? "Praise_Best" : earned == 2 ? "Praise_Good" : "Praise_Done"));
    // Three new stars are made on each call, so the old ones must go first.
    m_stars.clear();
    for (int i = 0; i < 3; ++i) {
        auto& star = m_stars.make<controls::Image>(i < earned ? "starEarned" : "starOpen");
        star.setPos(i * (STAR + 4), 0);
        star.setSize(STAR, STAR);
        if (i >= earned)
            continue;
        // With the pivot in the middle the star grows from its centre, not from its corner.
        star.setPivot({STAR / 2, STAR / 2});
        star.setScales(0.01, 0.01);
        // The delays are 0.3, 0.65 and 1.0 seconds, so each star starts before the one before it
        // is done, and the third ends at 1.5.
        display::play({.target = &star,
                       .seconds = 0.5,
                       .values = {{"scaleX", 1}, {"scaleY", 1}},
                       .easing = QEasingCurve::OutBack,
                       .delay = 0.3 + 0.35 * i});
    }
}

void ResultScreen::render(int index)
{
    const QList<ActivityAnswerModel>& answers = m_viewer.GetAllQuestions();
    if (index < 0 || index >= answers.size())
        return;
    // A copy, so that rendering does not depend on the viewer's list staying unchanged.
    const ActivityAnswerModel answer = answers[index];
    m_viewer.videoModel().createVideoList(answer.videos);
    m_viewer.renderResultScreen(m_activityScreen, answer);
}

void ResultScreen::placeParts(QSizeF size)
{
    const QSizeF page = ActivitySpecificationViewer::PAGE;
    // The spare width is split in three: left, between and right. With 90 to spare, the box starts
    // at 30 and ends at 414, and the page starts at 444.
    const double free = (size.width() - page.width() - SIDE_WIDTH) / 3;
    const double y = (size.height() - page.height()) / 2;
    m_resultBox.setPos(free, y);
    m_resultBox.takeSize({SIDE_WIDTH, page.height()});
    m_activityScreen.setPos(2 * free + SIDE_WIDTH, y);
    m_activityScreen.repositionStageView();
}

void ResultScreen::placeBoxParts(QSizeF size)
{
    const double width = size.width() - 2 * GAP;
    m_stars.setPos(GAP + 4, GAP);
    m_score.setPos(GAP + 3 * (STAR + 4) + 8, GAP);
    m_score.takeSize({size.width() - m_score.x() - GAP, STAR});
    m_praise.setPos(GAP, GAP + STAR);
    m_praise.takeSize({width, 32});
    const bool hasVideos =
        m_viewer.videoModel().hasSupportVideos() || m_viewer.videoModel().hasConceptualVideos();
    // The support buttons take 76 from the list when there are videos. In a box 700 high the list
    // starts at 98 and is 514 high with them, 590 without.
    const double bottom = size.height() - GAP - (hasVideos ? SUPPORT_HEIGHT + GAP : 0);
    m_support.setPos(GAP, size.height() - GAP - SUPPORT_HEIGHT);
    m_support.takeSize({width, SUPPORT_HEIGHT});
    m_questionList.setPos(GAP, m_praise.y() + 36);
    m_questionList.takeSize({width, bottom - m_questionList.y()});
}

} // namespace player
