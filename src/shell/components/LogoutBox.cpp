/*
 * Runs the sign-out question as a box that fades in on open() and vanishes at once on close().
 * While open on a stage it listens to the pointer's presses, and noteTouch() decides whether a
 * press closes it; m_isOpen keeps a repeated open() from connecting that listener twice.
 */
#include "shell/components/LogoutBox.h"

#include "platform/display/Stage.h"
#include "platform/display/Tween.h"
#include "platform/style/Texts.h"

namespace shell {

LogoutBox::LogoutBox(display::DisplayObject& button)
    : m_opener(button)
    , m_question(style::text("Logout_Question"))
    , m_yes(style::text("Logout_Yes"))
    , m_no(style::text("Logout_No"))
{
    setStyleName("LogoutBox");
    layOutInColumn(Qt::AlignHCenter, {28, 22, 28, 22});
    setGap(18);
    m_buttons.layOutInRow();
    m_buttons.setGap(14);
    m_no.setStyleName("Quiet_Button");
    m_buttons.add(m_no);
    m_buttons.add(m_yes);
    add(m_question);
    add(m_buttons);
    hide();
    connect(&m_yes, &DisplayObject::pressed, this, &LogoutBox::confirmed);
    connect(&m_no, &DisplayObject::pressed, this, &LogoutBox::close);
}

void LogoutBox::open()
{
    // Ends a fade that is still running, so that two never drive alpha together.
    display::stopTweens(*this);
    show();
    fade(1);
    if (!std::exchange(m_isOpen, true) && stage())
        connect(&stage()->pointer(), &display::Pointer::pressed, this, &LogoutBox::noteTouch);
}

void LogoutBox::close()
{
    emit asked();
    if (!std::exchange(m_isOpen, false))
        return;
    if (stage())
        stage()->pointer().disconnect(this);
    hide();
    // The next open() fades in from this 0.
    setAlpha(0);
}

void LogoutBox::fade(double alpha)
{
    display::play({.target = this, .seconds = 0.2, .values = {{"alpha", alpha}}});
}

void LogoutBox::noteTouch(QPointF position)
{
    const auto isOn = [&](const DisplayObject& object) {
        return object.contentBounds().contains(object.fromGlobal(position));
    };
    // A press on the opening button does not close the box here; it is left to that button.
    if (isOn(*this) || isOn(m_opener))
        return emit asked();
    if (stage()->isReachable(*this)) // no message has come up over it
        stage()->pointer().keepPress();
    close();
}

} // namespace shell
