/*
 * Shows a message in a box at the middle of a cover, with one button to close it. open() keeps a
 * function beside the text; the button runs confirm(), which closes the panel and then calls that
 * function, while close() drops it uncalled.
 */
#include "player/components/MessagePanel.h"

#include "platform/display/Stage.h"
#include "player/getLocalText.h"

namespace player {

static constexpr QSizeF BOX{620, 300};

MessagePanel::MessagePanel()
{
    setLayout(std::make_unique<display::OwnLayout>([this](QSizeF size) { placeParts(size); }));
    setStyleName("messageCover");
    setTouchBox(true); // nothing below can be touched meanwhile
    add(m_cover);
    add(m_box);
    m_box.setStyleName("questionPanel");
    m_box.setSize(BOX.width(), BOX.height());
    m_box.add(m_title);
    m_title.setStyleName("message");
    m_title.setPos(40, 10);
    m_title.setSize(BOX.width() - 80, 40);
    m_box.add(m_text);
    m_text.setStyleName("message");
    m_text.setMaxLines(5);
    m_text.setPos(40, 30);
    m_text.setSize(BOX.width() - 80, BOX.height() - 140);
    m_box.add(m_button);
    m_button.setName("closeBtn");
    m_button.setLabel(getLocalText("Close"));
    m_button.setPos((BOX.width() - 200) / 2, BOX.height() - 90);
    m_button.setSize(200, 60);
    connect(&m_button, &DisplayObject::tapped, this, &MessagePanel::confirm);
    m_button.answerToEnter();
    // The stage is known only once the panel has been added to it. The unique connection keeps a
    // second adding from connecting twice.
    connect(this, &DisplayObject::addedToStage, this, [this] {
        connect(stage(), &display::Stage::coverChanged, this, &MessagePanel::giveWay, Qt::UniqueConnection);
    });
    hide();
}

// Two boxes would lie across each other; this one comes back when the one above is gone.
void MessagePanel::giveWay()
{
    // While the panel is hidden or off the stage, the box is left visible, ready for the next
    // open().
    m_box.setVisible(!isVisible() || !stage() || stage()->isReachable(*this));
}

void MessagePanel::open(const QString& text, std::function<void()> closed, const QString& title)
{
    m_title.setText(title);
    m_text.setText(text);
    // A message opened over another replaces it, and the earlier function is not called.
    m_closed = std::move(closed);
    show();
}

void MessagePanel::close()
{
    if (!isVisible())
        return;
    hide();
    m_closed = {};
}

void MessagePanel::confirm()
{
    // The function is taken out first because close() empties m_closed. It is called last so that
    // it may open the panel again without the new message being closed here.
    const auto closed = std::exchange(m_closed, {});
    close();
    if (closed)
        closed();
}

void MessagePanel::placeParts(QSizeF size)
{
    m_box.setPos((size.width() - BOX.width()) / 2, (size.height() - BOX.height()) / 2);
}

} // namespace player
