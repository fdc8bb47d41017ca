#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "messages/MessageButtonInfo.h"
#include "platform/controls/BorderBox.h"
#include "platform/controls/Label.h"
#include "platform/controls/ScrollArea.h"
#include "platform/display/ObjectTimer.h"

namespace messages {

struct CountDown
{
    double seconds = 0; // none when it is 0, negative or no number
    int defaultIndex = -1;
    QString textKey = {}; // of the text shown from the first tick on
};

// The application's own message box: a title, a text and a row of buttons, which act on the press. With a
// count-down it closes by itself, after the default button's action. One box serves for all messages, one
// after another; without a bus it only hides.
class AlertBox : public controls::BorderBox, public app::ComponentBaseClass
{
    Q_OBJECT

public:
    AlertBox();

    // Title and text are plain text.
    void setMsg(const QString& title, const QString& text, const MessageButtons& buttons = {},
                const CountDown& countDown = {});

private:
    void press(const MessageButtonInfo& button);
    void startMessageCountDown(int seconds, const QString& textKey);
    void tick(const QString& textKey);
    void autoPlayDefaultAction();
    void closePopUp(bool signsOut = false);

    controls::Label m_title;
    controls::Label m_text;
    display::Group m_textMargins;
    controls::ScrollArea m_textArea; // a long text leaves the title and the buttons in sight
    controls::Label m_countDown;
    display::Group m_buttons;
    QPointer<display::ObjectTimer> m_closeTimer;
    QString m_defaultAction;
    int m_secondsLeft = 0;
};

} // namespace messages
