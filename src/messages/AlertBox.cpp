/*
 * Builds the box once and refills it for every message. setMsg ends an earlier count-down, sets
 * the texts, makes the buttons anew and may start a new count-down. A message then ends by a press
 * or by the last tick, and both ways lead through closePopUp, which stops the timer, hides the box
 * and reports the close on the bus.
 */
#include "messages/AlertBox.h"

#include "app/actions/AudioActions.h"
#include "messages/PopupActions.h"
#include "platform/controls/Button.h"
#include "platform/style/Texts.h"

namespace messages {

static const QString Sounds = QStringLiteral("ShakeFeatureSounds");

AlertBox::AlertBox()
    : m_textArea(m_textMargins)
{
    setStyleName("AlertBoxStyle");
    const double width = styleNumber("contentWidth", 480);
    const double padding = styleNumber("padding", 32);
    layOutInColumn(Qt::AlignHCenter, {padding, padding, padding, padding});
    setGap(20);
    for (auto* label : {&m_title, &m_text, &m_countDown}) {
        label->setWidth(width);
        label->setMaxLines(0);
    }
    // For the bar that shows the place, and for letters that reach out of the first and last line.
    constexpr double margin = 12;
    m_text.setWidth(width - 2 * margin);
    m_textMargins.layOutInColumn(Qt::AlignHCenter, {margin, 4, margin, 4});
    m_textMargins.add(m_text);
    m_textArea.setMaxLength(styleNumber("textHeight", 440));
    for (DisplayObject* part : std::initializer_list<DisplayObject*>{&m_title, &m_textArea, &m_countDown})
        add(*part);
    m_title.setStyleName("messageTitle");
    m_text.setStyleName("messageText");
    m_countDown.setStyleName("messageCountDown");
    m_buttons.layOutInRow(Qt::AlignVCenter);
    m_buttons.setGap(16);
    add(m_buttons);
}

// The part is the label, or what holds it.
static void showText(controls::Label& label, const QString& text, display::Component& part)
{
    label.setText(text);
    // An empty text takes its part out of the layout as well as out of sight, so that it claims no
    // room.
    part.setVisible(!text.isEmpty());
    part.setIncludeInLayout(!text.isEmpty());
}

void AlertBox::setMsg(const QString& title, const QString& text, const MessageButtons& buttons,
                      const CountDown& countDown)
{
    // A count-down of the message before would tick on and close this one. The QPointer is null
    // before the first count-down and once the timer is destroyed.
    if (m_closeTimer)
        m_closeTimer->stop();
    showText(m_title, title, m_title);
    showText(m_text, text, m_textArea);
    m_textArea.setScrollPosition(0);
    showText(m_countDown, {}, m_countDown);
    m_buttons.clear();
    const MessageButtons shown =
        buttons.isEmpty() ? MessageButtons{{.label = style::text("Close")}} : buttons;
    for (const MessageButtonInfo& info : shown) {
        auto& button = m_buttons.make<controls::Button>(info.label);
        button.setStyleName(info.style.isEmpty() ? "Main_Button" : info.style);
        // A copy: closing may fill this box with the next message before the action runs.
        connect(&button, &DisplayObject::pressed, this, [this, info] { press(MessageButtonInfo(info)); });
        // Enter presses a lone button; among several it takes the style to choose one.
        if (shown.size() == 1 || info.style == u"Go_Button")
            button.answerToEnter();
    }
    // An index out of range, such as the default -1, gives an empty name; the count-down then
    // closes the box without an action.
    m_defaultAction = shown.value(countDown.defaultIndex).actionName;
    // The test also fails for NaN. Clamping comes before the cast: 0.4 becomes 1, 2.9 becomes 2,
    // and a huge value ends at a million, which an int can hold.
    if (countDown.seconds > 0)
        startMessageCountDown(int(std::clamp(countDown.seconds, 1.0, 1e6)), countDown.textKey);
}

void AlertBox::press(const MessageButtonInfo& button)
{
    // A press that comes in after the box has closed must not act a second time.
    if (!isVisible())
        return;
    if (!button.isAction() && button.func)
        button.func();
    closePopUp(button.signsOut());
    if (button.isAction())
        runCommander(button.actionName);
}

void AlertBox::startMessageCountDown(int seconds, const QString& textKey)
{
    m_secondsLeft = seconds;
    showText(m_countDown, QString::number(seconds), m_countDown);
    m_closeTimer = &display::every(
        *this, 1000, [this, textKey] { tick(textKey); }, seconds);
}

void AlertBox::tick(const QString& textKey)
{
    --m_secondsLeft;
    if (!textKey.isEmpty()) {
        m_countDown.setText(QString::number(m_secondsLeft));
        showText(m_text, style::text(textKey), m_textArea);
        // From 3 seconds the ticks leave 2, 1 and 0; the last one closes the box and has no sound.
        if (m_secondsLeft > 0)
            runCommander(app::AudioActions::PLAY_SOUND, Sounds, "countDownSoundEffect");
    }
    if (m_secondsLeft == 0)
        autoPlayDefaultAction();
}

void AlertBox::autoPlayDefaultAction()
{
    if (!m_defaultAction.isEmpty()) {
        runCommander(app::AudioActions::STOP_PLAY_SOUND, Sounds, "refreshSoundEffect");
        runCommander(m_defaultAction);
    }
    closePopUp();
}

void AlertBox::closePopUp(bool signsOut)
{
    if (m_closeTimer)
        m_closeTimer->stop();
    showText(m_countDown, {}, m_countDown);
    // Hidden before the report, because CLOSE may bring the next message into this same box, and
    // hiding afterwards would take that one away.
    hide();
    runCommander(PopupActions::CLOSE, signsOut);
}

} // namespace messages
