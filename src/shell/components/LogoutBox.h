#pragma once

#include "platform/controls/BorderBox.h"
#include "platform/controls/Button.h"

namespace shell {

// Asks whether the student really wants to sign out. A touch outside of it and of its button closes
// it, and does nothing else.
class LogoutBox : public controls::BorderBox
{
    Q_OBJECT

public:
    explicit LogoutBox(display::DisplayObject& button);

    void open();
    void close();

signals:
    void confirmed();
    // At each request to close it and at each touch while it is open, whether or not it closes.
    void asked();

private:
    void noteTouch(QPointF position);
    void fade(double alpha);

    display::DisplayObject& m_opener;
    controls::Label m_question;
    display::Group m_buttons;
    controls::Button m_yes;
    controls::Button m_no;
    bool m_isOpen = false;
};

} // namespace shell
