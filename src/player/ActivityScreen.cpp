/*
 * Lays out the question panel and the draggable side bar, and ties the keypad, the support buttons
 * and the question text to the model's state. A press on the bar records a Drag, moves shift bar
 * and panel against each other, and the release picks a side, stores it and lets both glide into
 * place. m_side holds the settled side, and m_drag is set only while a drag lasts, which keeps a
 * layout pass from pulling the bar away from the pointer. Opening a support video ends a drag and
 * settles the bar at once.
 */
#include "player/ActivityScreen.h"

#include "app/logging/AnalyticsClient.h"
#include "player/getLocalText.h"

namespace player {

static constexpr double SIDE_BAR_WIDTH = 384, GAP = 12;
static constexpr double QUESTION_TEXT_HEIGHT = 60, SUPPORT_HEIGHT = 64, SUBMIT_HEIGHT = 84;
static const QString KEYPAD_POSITION = QStringLiteral("keypadPosition");

ActivityScreen::ActivityScreen(ViewerController& viewer)
    : m_viewer(viewer)
    , m_model(viewer.activityModel())
    , m_activityScreen(m_model, viewer.videoModel(), viewer.specification())
    , m_keypad(m_model)
    , m_support(m_model, viewer.videoModel(), viewer.videoController(), m_activityScreen)
{
    setLayout(std::make_unique<display::OwnLayout>([this](QSizeF size) { placeParts(size); }));
    add(m_activityScreen);
    add(m_sideBar);
    add(m_wayCover);
    m_wayCover.hide();
    m_sideBar.setStyleName("sideBar");
    m_sideBar.setLayout(
        std::make_unique<display::OwnLayout>([this](QSizeF size) { placeSideBarParts(size); }));
    m_sideBar.setTouchBox(true);
    m_questionText.setStyleName("questionText");
    m_questionText.setMaxLines(2);
    // The submit button is a member of the question panel but is placed in the bar; its taps are
    // still handled by the panel.
    for (display::DisplayObject* part : std::initializer_list<display::DisplayObject*>{
             &m_questionText, &m_keypad, &m_support, &m_activityScreen.submitBtn()})
        m_sideBar.add(*part);

    connect(&m_keypad, &Keypad::keyPressed, &m_activityScreen, &ActivitySpecificationViewer::onKeyPress);
    connect(&m_sideBar, &DisplayObject::pressed, this, &ActivityScreen::press);
    connect(&m_sideBar, &DisplayObject::moved, this, &ActivityScreen::drag);
    connect(&m_sideBar, &DisplayObject::released, this, &ActivityScreen::drop);
    // A cancelled pointer ends the drag as a release does, or the bar would stay where it was,
    // faded and under the cover.
    connect(&m_sideBar, &DisplayObject::cancelled, this, &ActivityScreen::drop);
    connect(&m_activityScreen, &ActivitySpecificationViewer::inputFocused, &m_keypad, &Keypad::attend);
    connect(&m_model, &ActivityModel::currentStateChanged, this, &ActivityScreen::showQuestionText);
    connect(&viewer.specification(), &SpecificationController::answerMissing, this,
            [this] { m_questionText.setText(getLocalText("Answer_Missing")); });
    // Once the student goes on answering, the question's number takes the place of the text about
    // a missing answer.
    connect(&m_activityScreen, &ActivitySpecificationViewer::answerGoesOn, this,
            &ActivityScreen::showQuestionText);
    connect(&viewer, &ViewerController::questionMovesOn, &m_support, &SupportButtons::close);
    connect(&m_support, &SupportButtons::asked, this, &ActivityScreen::supportAsked);
    connect(&m_support, &SupportButtons::changed, this, &ActivityScreen::supportChanged);
    // The support buttons get a row only when there are videos, so a change in the video model
    // needs a new layout of the bar.
    connect(&viewer.videoModel(), &VideoModel::changed, this, [this] { m_sideBar.invalidateLayout(); });
}

void ActivityScreen::startActivity(const std::shared_ptr<preferences::IUserPreferences>& userPreferences)
{
    m_userPreferences = userPreferences;
    // Any stored value other than "left" puts the bar on the right.
    const bool isRight =
        userPreferences && userPreferences->getPreference(KEYPAD_POSITION).toString() != u"left";
    m_side = isRight ? Side::Right : Side::Left;
    invalidateLayout();
    removePreview();
    m_viewer.startActivity(m_activityScreen);
}

void ActivityScreen::removePreview()
{
    m_support.close();
    m_activityScreen.removePreview();
    m_questionText.setText({});
}

void ActivityScreen::placeParts(QSizeF size)
{
    const double height = ActivitySpecificationViewer::PAGE.height();
    const double y = (size.height() - height) / 2;
    m_activityScreen.setY(y);
    m_sideBar.setY(y);
    m_sideBar.takeSize({SIDE_BAR_WIDTH, height});

    // During a drag the pointer decides where the bar stands, and drop() settles it afterwards.
    if (!m_drag)
        placeSideBar(m_side, Move::AtOnce);
}

// The text and the buttons have their heights, the keypad has the rest.
void ActivityScreen::placeSideBarParts(QSizeF size)
{
    const double width = size.width() - 2 * GAP;
    const bool hasVideos =
        m_viewer.videoModel().hasSupportVideos() || m_viewer.videoModel().hasConceptualVideos();
    double bottom = size.height() - GAP;
    // Parts are stacked from the bottom up, and bottom ends a gap above the part just placed. With
    // videos and a height of 800, the submit button starts at 704, support at 628, the keypad at
    // 72 with a height of 544, and the text at 0. Without videos the keypad's height grows to 620.
    const auto put = [&](display::DisplayObject& part, double partHeight) {
        bottom -= partHeight;
        part.setPos(GAP, bottom);
        part.takeSize({width, partHeight});
        bottom -= GAP;
    };
    put(m_activityScreen.submitBtn(), SUBMIT_HEIGHT);
    if (hasVideos)
        put(m_support, SUPPORT_HEIGHT);
    put(m_keypad, bottom - QUESTION_TEXT_HEIGHT - GAP);
    put(m_questionText, QUESTION_TEXT_HEIGHT);
}

// A third of what the panel and the bar leave free.
double ActivityScreen::padding() const
{
    return (boxSize().width() - m_activityScreen.width() - SIDE_BAR_WIDTH) / 3;
}

// With a width of 1600 and a panel of 1000 the padding is 72. On the left the bar stands at 72 and
// the panel at 528; on the right the panel stands at 72 and the bar at 1144.
void ActivityScreen::placeSideBar(Side side, Move move)
{
    m_side = side;
    const bool isLeft = side == Side::Left;
    const double barX = isLeft ? padding() : 2 * padding() + m_activityScreen.width();
    const double contentX = isLeft ? 2 * padding() + SIDE_BAR_WIDTH : padding();
    // Shared by both kinds of move: the web page is positioned and the cover taken away only once
    // the panel stands still.
    const auto arrive = [this, isLeft] {
        // The character looks at the question.
        if (isLeft)
            m_keypad.displayCharacterFacingRight();
        else
            m_keypad.displayCharacterFacingLeft();
        m_activityScreen.repositionStageView();
        m_wayCover.hide();
    };
    if (move == Move::AtOnce) {
        // A glide still running would carry the parts away from the places set here.
        display::stopTweens(m_sideBar);
        display::stopTweens(m_activityScreen);
        m_sideBar.setX(barX);
        m_activityScreen.setX(contentX);
        return arrive();
    }
    display::play({.target = &m_activityScreen, .seconds = 0.5, .values = {{"x", contentX}}});
    // Both glides take the same time, so the end of the bar's stands for both.
    connect(&display::play({.target = &m_sideBar, .seconds = 0.5, .values = {{"x", barX}}}),
            &display::Animation::ended, this, arrive);
}

void ActivityScreen::store(Side side)
{
    if (m_userPreferences)
        m_userPreferences->setPreference(KEYPAD_POSITION, side == Side::Left ? "left" : "right");
}

// A press on a button is never the beginning of a drag.
void ActivityScreen::press(const display::PointerEvent& event)
{
    // Climbs from what was pressed up to the bar. A button on the way, or a chain that ends before
    // the bar, means no drag.
    for (const DisplayObject* object = event.target; object != &m_sideBar; object = object->container()) {
        if (!object || qobject_cast<const controls::Button*>(object))
            return;
    }
    if (!supportMode())
        m_drag = {event.positionIn(*this).x(), m_sideBar.x(), m_activityScreen.x()};
}

void ActivityScreen::drag(const display::PointerEvent& event)
{
    if (!m_drag)
        return;
    m_wayCover.show();
    m_sideBar.setAlpha(0.6);
    // The panel moves by the ratio of the bar's width to its own: with a panel of 960, dragging
    // the bar 100 to the left moves the panel 40 to the right, within its two settled places.
    const double contentWidth = m_activityScreen.width();
    // Measured from the press and not from the last move, so a pointer that overshoots the edge
    // and comes back finds the bar where it expects it.
    const double distance = event.positionIn(*this).x() - m_drag->pointer;
    const double x = std::max(0.0, m_drag->sideBar + distance);
    const double farthest = boxSize().width() - SIDE_BAR_WIDTH;
    m_sideBar.setX(std::min(x, farthest));
    // The question makes room, the opposite way and more slowly.
    m_activityScreen.setX(std::clamp(m_drag->content - distance * SIDE_BAR_WIDTH / contentWidth, padding(),
                                     2 * padding() + SIDE_BAR_WIDTH));
}

void ActivityScreen::drop()
{
    // Empties m_drag and tells whether there was one, so a call without a drag, as
    // supportChanged() may make, changes nothing.
    if (!std::exchange(m_drag, {}))
        return;
    m_sideBar.setAlpha(1);
    // The middle of the bar's free way decides: with a width of 1600 that is 608, so a bar at 600
    // goes left and one at 608 goes right.
    const Side side = m_sideBar.x() < (boxSize().width() - SIDE_BAR_WIDTH) / 2 ? Side::Left : Side::Right;
    store(side);
    placeSideBar(side, Move::Gliding);
}

void ActivityScreen::showQuestionText()
{
    const auto show = [this](const QString& key, const QString& style) {
        m_questionText.setText(getLocalText(
            key, {QString::number(m_model.questionCount), QString::number(m_model.numQuestions)}));
        m_questionText.setStyleName(style);
    };
    // An absent submittedAnswer counts as wrong. In states other than Next, Submit and HtmlView
    // the text stays as it was.
    if (m_model.currentState() == PanelState::Next)
        show(m_model.submittedAnswer.value_or(false) ? "Right" : "Wrong",
             m_model.submittedAnswer.value_or(false) ? "questionRight" : "questionWrong");
    else if (m_model.currentState() == PanelState::Submit || m_model.currentState() == PanelState::HtmlView)
        show("Question", "questionText");
}

void ActivityScreen::supportChanged()
{
    m_keypad.setVisible(!supportMode());
    if (!supportMode())
        return;
    // The film stays where the panel is when it comes.
    drop();
    // drop() may just have begun a glide. Placing at once stops it, and m_side already holds the
    // side that drop() chose.
    placeSideBar(m_side, Move::AtOnce);
}

// Only logs the request; the screen itself changes through supportChanged().
void ActivityScreen::supportAsked(int level)
{
    const bool isConceptual = level == VideoModel::CONCEPTUAL;
    app::AnalyticsClient::current().logEvent(isConceptual ? "Conceptual Video Button Clicked"
                                                          : "Video Support Button Clicked",
                                             {{"level", level},
                                              {"activityId", m_model.activityInfo.activityId},
                                              {"isTest", m_model.isTest},
                                              {"isAdaptive", m_model.isAdaptive}});
}

} // namespace player
