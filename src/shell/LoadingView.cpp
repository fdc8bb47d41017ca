/*
 * Builds a centred card holding a spinner over a message, and ties the spinner's run to the
 * visibility of the whole view.
 */
#include "shell/LoadingView.h"

namespace shell {

LoadingView::LoadingView()
{
    add(m_card);
    m_card.setStyleName("BusyIndicatorSize");
    m_card.place({.horizontalCentre = 0, .verticalCentre = 0});
    m_card.layOutInColumn(Qt::AlignCenter, {.left = 40, .top = 28, .right = 40, .bottom = 28});
    // Read from the style, so the style name has to be set before.
    m_card.setGap(m_card.styleNumber("gap"));
    m_card.add(m_spinner);
    m_card.add(m_busyMessage);
    m_busyMessage.setMaxWidth(560);
    setMessage({});
}

void LoadingView::setVisible(bool visible)
{
    Group::setVisible(visible);
    if (visible)
        m_spinner.start();
    else
        m_spinner.stop();
}

void LoadingView::setMessage(const QString& message)
{
    m_busyMessage.setText(message);
    // An empty message leaves the layout, so the card closes around the spinner alone.
    m_busyMessage.setIncludeInLayout(!message.isEmpty());
}

} // namespace shell
