#include "ViewerScreen.h"

#include "platform/controls/Label.h"

#include <QSet>

using controls::BorderBox;
using controls::Button;
using controls::Label;
using State = QuestionSession::State;

constexpr QRectF pageArea(24, 88, 800, 650);
constexpr QRectF sideArea(848, 88, 408, 650);

ViewerScreen::ViewerScreen(QList<SampleActivity> activities)
    : m_activities(std::move(activities))
    , m_session(m_page)
{
    setSize(1280, 752);
    graphics().beginFill(QColor(0xDCEDFB));
    graphics().drawRect(0, 0, 1280, 752);
    makeHeader();

    auto& card = make<BorderBox>();
    card.setStyle("cornerRadius", 14);
    card.setPos(pageArea.topLeft());
    card.setSize(pageArea.width(), pageArea.height());
    m_page.setSize(pageArea.width(), pageArea.height());
    card.add(m_page);

    makeKeypad();
    m_message = &make<Label>();
    m_message->setPos(sideArea.left(), 540);
    m_message->setSize(sideArea.width(), 60);
    m_message->setMaxLines(2);
    m_message->setStyle("fontSize", 23);
    m_message->setStyle("fontWeight", "bold");
    m_message->setStyle("textAlign", "center");
    m_message->setStyle("verticalAlign", "middle");
    m_results = &makeButton(*this, "See results page", {sideArea.left(), 612, sideArea.width(), 52},
                            [this] { m_session.showResults(); });
    m_next = &makeButton(
        *this, "", {sideArea.left(), 676, sideArea.width(), 62}, [this] { goOn(); }, "Go_Button");
    connect(&m_session, &QuestionSession::changed, this, &ViewerScreen::update);
    showQuestion(0, 0);
}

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

void ViewerScreen::makeKeypad()
{
    static const QString keys[] = {"7", "8", "9", "4", "5",   "6",     "1",
                                   "2", "3", "-", "0", "dot", "CLEAR", "DELETE"};
    static const QHash<QString, QString> faces{
        {"dot", "."}, {"-", "+/−"}, {"CLEAR", "Clear"}, {"DELETE", "⌫"}};
    m_keypad = &make<BorderBox>();
    m_keypad->setStyle("cornerRadius", 14);
    m_keypad->setPos(sideArea.topLeft());
    m_keypad->setSize(sideArea.width(), 440);
    constexpr double gap = 12, width = 120, height = 73;
    for (int i = 0; i < int(std::size(keys)); ++i) {
        const QString key = keys[i];
        const bool isLastRow = i >= 12;
        const double wide = isLastRow ? (3 * width + 2 * gap - gap) / 2 : width;
        const QRectF place(gap + (isLastRow ? (i - 12) * (wide + gap) : i % 3 * (width + gap)),
                           gap + i / 3 * (height + gap), wide, height);
        auto& button = makeButton(
            *m_keypad, faces.value(key, key), place, [=, this] { m_session.press(key); }, "button");
        button.setStyle("fontSize", 28);
        if (key == "dot")
            m_point = &button;
    }
}

void ViewerScreen::showQuestion(int activityNumber, int question)
{
    if (m_activities.isEmpty())
        return;
    m_activity = activityNumber;
    m_question = question;
    m_session.start(activity(), activity().questions[question]);
}

void ViewerScreen::step(int questions)
{
    const int count = int(activity().questions.size());
    showQuestion(m_activity, (m_question + questions + count) % count);
}

void ViewerScreen::goOn()
{
    if (m_session.state() != State::Live)
        step(1);
    else if (!m_session.submit())
        m_message->setText("There is still something to answer.");
}

void ViewerScreen::update()
{
    static const QHash<State, QString> messages{
        {State::Loading, "One moment…"},
        {State::Right, "Well done, that is right!"},
        {State::Wrong, "Not quite. Look at the page."},
        {State::Results, "This is the results page."},
        {State::NoPage, "The activity has no page for this question."}};
    const State state = m_session.state();
    const auto& questions = activity().questions;
    m_activityName->setText(activity().name);
    m_questionName->setText(QString("Question %1 of %2").arg(m_question + 1).arg(questions.size()));
    const QStringList missing = m_session.missingWidgets();
    m_message->setText(missing.isEmpty()
                           ? messages.value(state)
                           : "This page needs a widget that is not there yet: " + missing.join(", "));
    m_message->setStyle("color", state == State::Right ? QColor(0x136430) : QColor(0x1F2A44));
    m_keypad->setVisible(state == State::Live && m_session.hasAnswerBoxes());
    m_point->setEnabled(m_session.takesDecimals());
    m_next->setLabel(state == State::Live ? "Check my answer" : "Next question");
    m_results->setVisible(state == State::Right || state == State::Wrong);

    m_levels->clear();
    QSet<int> levels;
    for (int i = 0; i < questions.size(); ++i) {
        const int level = questions[i].level;
        if (levels.contains(level))
            continue;
        const double x = double(levels.size()) * 116;
        levels.insert(level);
        makeButton(
            *m_levels, QString("Level %1").arg(level), {x, 0, 108, 48},
            [=, this] { showQuestion(m_activity, i); },
            level == questions[m_question].level ? "selectedButton" : "button");
    }
}

bool ViewerScreen::pressKey(int key, const QString& text)
{
    static const QHash<int, QString> keys{{Qt::Key_Backspace, "DELETE"},
                                          {Qt::Key_Delete, "CLEAR"},
                                          {Qt::Key_Period, "dot"},
                                          {Qt::Key_Comma, "dot"},
                                          {Qt::Key_Minus, "-"}};
    if (key == Qt::Key_Return || key == Qt::Key_Enter)
        goOn();
    else if (key == Qt::Key_Left || key == Qt::Key_Right)
        step(key == Qt::Key_Left ? -1 : 1);
    else if (keys.contains(key))
        m_session.press(keys[key]);
    else if (text.size() == 1 && text[0].isLetterOrNumber())
        m_session.press(text);
    else
        return false;
    return true;
}
