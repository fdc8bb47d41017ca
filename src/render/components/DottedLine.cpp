#include "render/components/DottedLine.h"

#include <QPainter>

namespace render {

constexpr double dotSize = 3;
constexpr double pixelsPerPoint = 2;

DottedLine::DottedLine()
{
    place({.percentWidth = 100, .percentHeight = 100});
    setTouchable(false);
}

void DottedLine::setColour(const QColor& colour)
{
    m_colour = colour;
    invalidateLayout();
}

// A dot, and as much empty space.
static QImage lineSegment(const QColor& colour)
{
    QImage tile((QSizeF(2 * dotSize, dotSize) * pixelsPerPoint).toSize(),
                QImage::Format_ARGB32_Premultiplied);
    tile.fill(Qt::transparent);
    QPainter(&tile).fillRect(QRectF(0, 0, dotSize * pixelsPerPoint, dotSize * pixelsPerPoint), colour);
    return tile;
}

void DottedLine::arrange(QSizeF size)
{
    graphics().clear();
    graphics().beginTileFill(lineSegment(m_colour),
                             QTransform::fromScale(1 / pixelsPerPoint, 1 / pixelsPerPoint));
    graphics().drawRect(0, 0, size.width(), size.height());
}

} // namespace render
