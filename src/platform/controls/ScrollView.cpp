/*
 * Joins a Scroller to a control and draws the bar that shows the place. A subclass arranges its
 * content and reports the length through setContentLength(); the scroller then knows its range,
 * and each move places the bar and asks for another layout. The helpers for along and across let
 * the same code serve both orientations.
 */
#include "platform/controls/ScrollView.h"

#include <QPainter>

namespace controls {

ScrollView::ScrollView(Qt::Orientation orientation, const QString& kind)
    : Control(kind)
    , m_orientation(orientation)
    , m_scroller(*this, orientation)
{
    // The bar lies above the content and must not catch presses meant for it.
    m_bar.setTouchable(false);
    m_bar.setDepth(1);
    add(m_bar);
    connect(&m_scroller, &Scroller::moved, this, [this] {
        placeBar();
        invalidateLayout();
    });
}

QSizeF ScrollView::sizeOf(double along, double across) const
{
    return m_orientation == Qt::Vertical ? QSizeF(across, along) : QSizeF(along, across);
}

QPointF ScrollView::pointAlong(double along) const
{
    return m_orientation == Qt::Vertical ? QPointF(0, along) : QPointF(along, 0);
}

void ScrollView::setContentLength(double length)
{
    m_scroller.setLengths(along(boxSize()), length);
    placeBar();
}

void ScrollView::arrange(QSizeF size)
{
    // Content reaches beyond the box, so it is cut off at the edges.
    setMask(QRectF({0, 0}, size));
    Control::arrange(size);
}

void ScrollView::draw(QPainter& painter)
{
    if (const QColor background = styleColour("backgroundColor"); background.isValid())
        painter.fillRect(drawingArea(), background);
    Control::draw(painter);
}

void ScrollView::placeBar()
{
    const double room = m_scroller.viewportLength();
    // Returning when hidden also keeps the division by end() below from meeting a zero.
    m_bar.setVisible(m_scroller.end() > 0 && styleFlag("scrollBarVisible", true));
    if (!m_bar.isVisible())
        return;
    constexpr double margin = 3;
    constexpr double thickness = 5;
    // A room of 400 for content of 1600 gives a bar of 100. At position 600 of 1200 it starts at 3
    // + 294 * 0.5 = 150. The clamp holds the bar at its end while the content is pulled beyond.
    const double length = std::max(30.0, room * room / m_scroller.contentLength());
    const double start = margin + (room - length - 2 * margin) *
                                      std::clamp(m_scroller.position() / m_scroller.end(), 0.0, 1.0);
    const QSizeF size = sizeOf(length, thickness);
    m_bar.graphics().clear();
    m_bar.graphics().beginFill(styleColour("scrollBarColor", Qt::gray));
    m_bar.graphics().drawRoundRect(0, 0, size.width(), size.height(), thickness / 2);
    const double side = across(boxSize()) - thickness - margin;
    m_bar.setPos(m_orientation == Qt::Vertical ? QPointF(side, start) : QPointF(start, side));
}

} // namespace controls
