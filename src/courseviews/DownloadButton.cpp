/*
 * Lays a spinner over the button's icon area and, each time the button is arranged, lets it turn
 * or rest as the style says.
 */
#include "courseviews/DownloadButton.h"

namespace courseviews {

DownloadButton::DownloadButton(const QString& label)
    : Button(label)
{
    // Otherwise the picture could take presses meant for the button.
    m_iconImage.setTouchable(false);
    add(m_iconImage);
}

void DownloadButton::arrange(QSizeF size)
{
    Button::arrange(size);
    m_iconImage.setStyle("image", styleText("icon"));
    m_iconImage.setStyle("rotationInterval", styleValue("rotationInterval"));
    m_iconImage.setPos(iconArea().topLeft());
    m_iconImage.takeSize(iconArea().size());
    if (styleFlag("isBusy"))
        m_iconImage.start();
    else
        m_iconImage.stop();
}

} // namespace courseviews
