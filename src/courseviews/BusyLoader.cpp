/*
 * Shows a download icon with a count to its left, and a spinner in place of the icon while it
 * turns. Whether it turns is kept in the spinner alone, which draw asks through isRotating.
 */
#include "courseviews/BusyLoader.h"

#include <QPainter>

namespace courseviews {

BusyLoader::BusyLoader()
    : Control("BusyLoader")
{
    setStyleName("downloadIndicatorStyle");
    setTouchable(false);
    m_busyImage.setStyleName("downloadIndicatorStyle");
    m_busyImage.hide();
    m_downloadNo.setStyle("textAlign", "center");
    m_downloadNo.setStyle("verticalAlign", "middle");
    add(m_busyImage);
    add(m_downloadNo);
}

void BusyLoader::startRotation()
{
    m_busyImage.start();
    m_busyImage.show();
    update();
}

void BusyLoader::stopRotation()
{
    m_busyImage.stop();
    m_busyImage.hide();
    update();
}

void BusyLoader::setCounter(int count)
{
    m_downloadNo.setText(count > 0 ? QString::number(count) : QString());
    // The digits can be wider than the picture behind them, so a new count may change the width.
    invalidateSize();
}

double BusyLoader::imageWidth() const
{
    // Half an icon is added as space between the two. Icon 20 and count picture 16 make 30 + 16 =
    // 46.
    return 1.5 * stylePicture("icon").size().width() +
           std::max(stylePicture("counterImage").size().width(), m_downloadNo.preferredSize().width());
}

double BusyLoader::imageHeight() const
{
    return std::max(stylePicture("icon").size().height(), stylePicture("counterImage").size().height());
}

// The icon stands at the right, so that icons line up in all rows; the count hangs on its upper left.
QRectF BusyLoader::iconArea() const
{
    const QSizeF size = stylePicture("icon").size();
    return {QPointF(boxSize().width() - size.width(), (boxSize().height() - size.height()) / 2), size};
}

void BusyLoader::arrange(QSizeF size)
{
    m_busyImage.setPos(iconArea().topLeft());
    m_busyImage.takeSize(iconArea().size());
    const QSizeF counter = stylePicture("counterImage").size();
    // In that width of 46 the icon starts at 26 and the count at 26 - 16 - 6 = 4.
    m_downloadNo.setPos(iconArea().left() - counter.width() - 6, (size.height() - counter.height()) / 2);
    m_downloadNo.takeSize(counter);
    Control::arrange(size);
}

void BusyLoader::draw(QPainter& painter)
{
    Control::draw(painter);
    // The spinner stands on the same spot, so the still icon must not be painted beneath it.
    if (!isRotating())
        stylePicture("icon").draw(painter, iconArea());
    if (!m_downloadNo.text().isEmpty())
        stylePicture("counterImage").draw(painter, {m_downloadNo.pos(), m_downloadNo.boxSize()});
}

} // namespace courseviews
