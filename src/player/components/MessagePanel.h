#pragma once

#include "platform/controls/BorderBox.h"
#include "platform/controls/Button.h"
#include "platform/display/Cover.h"

namespace player {

// A sentence for the student over the whole player, until it is closed.
class MessagePanel : public controls::BorderBox
{
    Q_OBJECT

public:
    MessagePanel();

    // The function is called when the student closes the message.
    void open(const QString& text, std::function<void()> closed = {}, const QString& title = {});
    void close();

private:
    void placeParts(QSizeF size);
    void confirm();
    void giveWay();

    controls::BorderBox m_box;
    controls::Label m_title;
    controls::Label m_text;
    controls::Button m_button;
    std::function<void()> m_closed;
    display::Cover m_cover; // the last: when it goes, giveWay() still finds the others
};

} // namespace player
