/*
 * Lays out a fixed screen around one QuestionSession and keeps it in step with that session.
 * Choosing an activity, level or question ends in showQuestion, which stores the two indices and
 * then starts the session. The session reports back through its changed signal, and update
 * rewrites names, message and buttons from the session's state and those indices. The indices must
 * therefore be set before the session starts.
 */
#include "ViewerScreen.h"

#include "platform/display/Stage.h"

#include <QSet>

using controls::Button;
using controls::Label;
using State = QuestionSession::State;

// The column beside the page runs from x 848 to 1256. Down it stand the keypad (88 to 518), the
// message (540 to 600), two half-width buttons (612 to 664) and the submit button (676 to 738), so
// changing one height means moving its neighbours.
constexpr QRectF sideArea(848, 88, 408, 650);

// The keypad takes its model from m_session, so m_session must stay declared before m_keypad:
// members are built in the order of the class, not of this list.
ViewerScreen::ViewerScreen(QList<SampleActivity> activities)
    : m_activities(std::move(activities))
    , m_keypad(m_session.model())
{
    setSize(1280, 752);
    graphics().beginFill(QColor(0xDCEDFB));
    graphics().drawRect(0, 0, 1280, 752);
    makeHeader();

    player::ActivitySpecificationViewer& panel = m_session.panel();
    add(panel);
    panel.setPos(24, 88);
    add(m_keypad);
    m_keypad.setPos(sideArea.topLeft());
    m_keypad.setSize(sideArea.width(), 430);
    // Keys go from the keypad to the page, and the focus goes the other way, so the keypad learns
    // which input it serves.
    connect(&m_keypad, &player::Keypad::keyPressed, &panel, &player::ActivitySpecificationViewer::onKeyPress);
    connect(&panel, &player::ActivitySpecificationViewer::inputFocused, &m_keypad, &player::Keypad::attend);
    add(panel.submitBtn());
    panel.submitBtn().setPos(sideArea.left(), 676);
    panel.submitBtn().setSize(sideArea.width(), 62);

    m_message = &make<Label>();
    m_message->setPos(sideArea.left(), 540);
    m_message->setSize(sideArea.width(), 60);
    m_message->setMaxLines(2);
    m_message->setStyle("fontSize", 23);
    m_message->setStyle("fontWeight", "bold");
    m_message->setStyle("textAlign", "center");
    m_message->setStyle("verticalAlign", "middle");
    // Half of 408 less 4 is 200: the buttons cover 848 to 1048 and 1056 to 1256, with a gap of 8.
    const double half = sideArea.width() / 2 - 4;
    m_results = &makeButton(*this, "See results page", {sideArea.left(), 612, half, 52},
                            [this] { m_session.showResults(); });
    // One button leads into the support page and back. It starts without a label because update
    // sets the one that fits the state.
    m_support = &makeButton(*this, {}, {sideArea.right() - half, 612, half, 52}, [this] {
        if (m_session.state() == State::Support)
            m_session.leaveSupport();
        else
            m_session.showSupport();
    });
    // These connections stand before the first showQuestion so that no change of the first
    // question is missed.
    connect(&m_session, &QuestionSession::changed, this, &ViewerScreen::update);
    connect(&m_session, &QuestionSession::nextWanted, this, [this] { step(1); });
    connect(&m_session, &QuestionSession::answerMissing, this,
            [this] { m_message->setText("There is still something to answer."); });
    // There is no stage during construction, so the keys can be connected only once the screen has
    // been added to one.
    connect(this, &DisplayObject::addedToStage, this,
            [this] { connect(stage(), &display::Stage::keyPressed, this, &ViewerScreen::pressKey); });
    showQuestion(0, 0);
}

// The button becomes a child of the given parent, but its action is tied to this screen as the
// receiver. An empty style leaves the button's own default.
Button& ViewerScreen::makeButton(Group& parent, const QString& label, const QRectF& place,
                                 std::function<void()> tapped, const QString& style)
{
    auto& button = parent.make<Button>(label);
    if (!style.isEmpty())
        button.setStyleName(style);
    button.setPos(place.topLeft());
    button.setSize(place.width(), place.height());
    connect(&button, &DisplayObject::tapped, this, tapped);
    return button;
}

void ViewerScreen::makeHeader()
{
    auto& bar = make<Group>();
    bar.setSize(1280, 72);
    bar.graphics().beginFill(Qt::white);
    bar.graphics().drawRect(0, 0, 1280, 72);
    const auto makeName = [&](double x, double width) {
        auto& label = bar.make<Label>();
        label.setPos(x, 12);
        label.setSize(width, 48);
        label.setStyle("textAlign", "center");
        label.setStyle("verticalAlign", "middle");
        label.setStyle("fontWeight", "bold");
        return &label;
    };
    // Adding count before the remainder keeps the index from going negative: with 3 activities,
    // going back from 0 gives (0 - 1 + 3) % 3 = 2. The inner function copies step and count
    // because it outlives this call.
    const auto otherActivity = [this](int step) {
        const int count = int(m_activities.size());
        return [=, this] { showQuestion((m_activity + step + count) % count, 0); };
    };
    makeButton(bar, "‹", {24, 12, 56, 48}, otherActivity(-1));
    m_activityName = makeName(84, 330);
    makeButton(bar, "›", {418, 12, 56, 48}, otherActivity(1));
    m_levels = &bar.make<Group>();
    m_levels->setPos(500, 12);
    makeButton(bar, "‹", {908, 12, 56, 48}, [this] { step(-1); });
    m_questionName = makeName(968, 228);
    makeButton(bar, "›", {1200, 12, 56, 48}, [this] { step(1); });
}

// Both numbers count from 0 and are not checked against the lists, so callers must pass valid
// ones. Without activities nothing is started.
void ViewerScreen::showQuestion(int activityNumber, int question)
{
    if (m_activities.isEmpty())
        return;
    m_activity = activityNumber;
    m_question = question;
    m_session.start(activity(), activity().questions[question]);
}

// Wraps at both ends within the same activity: with 5 questions, going on from index 4 gives (4 +
// 1 + 5) % 5 = 0.
void ViewerScreen::step(int questions)
{
    const int count = int(activity().questions.size());
    showQuestion(m_activity, (m_question + questions + count) % count);
}

void ViewerScreen::update()
{
    // A state without an entry gets an empty text, which also clears a message left from before.
    static const QHash<State, QString> messages{
        {State::Loading, "One moment…"},
        {State::Right, "Well done, that is right!"},
        {State::Wrong, "Not quite. Look at the page."},
        {State::Results, "This is the results page."},
        {State::Support, "This is the support page."},
        {State::NoPage, "The activity has no page for this question."}};
    const State state = m_session.state();
    const auto& questions = activity().questions;
    m_activityName->setText(activity().name);
    m_questionName->setText(QString("Question %1 of %2").arg(m_question + 1).arg(questions.size()));
    // Missing widgets take precedence over the message of the state.
    const QStringList missing = m_session.missingWidgets();
    m_message->setText(missing.isEmpty()
                           ? messages.value(state)
                           : "This page needs a widget that is not there yet: " + missing.join(", "));
    m_message->setStyle("color", state == State::Right ? QColor(0x136430) : QColor(0x1F2A44));
    m_results->setVisible(state == State::Right || state == State::Wrong);
    m_support->setVisible(state != State::Loading && m_session.hasSupport());
    m_support->setLabel(state == State::Support ? "Back to the question" : "See support page");

    m_levels->clear();
    // Each level gets one button, which leads to its first question. Levels 1, 1, 2, 2 give two
    // buttons, at x 0 and 116, for the indices 0 and 2.
    QSet<int> levels;
    for (int i = 0; i < questions.size(); ++i) {
        const int level = questions[i].level;
        if (levels.contains(level))
            continue;
        // The size is read before the level is inserted, so it is the number of buttons already
        // placed.
        const double x = double(levels.size()) * 116;
        levels.insert(level);
        makeButton(
            *m_levels, QString("Level %1").arg(level), {x, 0, 108, 48},
            [=, this] { showQuestion(m_activity, i); },
            level == questions[m_question].level ? "selectedButton" : "button");
    }
}

void ViewerScreen::pressKey(int key)
{
    if (key == Qt::Key_Left || key == Qt::Key_Right)
        step(key == Qt::Key_Left ? -1 : 1);
}
