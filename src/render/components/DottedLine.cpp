/*
 * Paints a dot and a spacer into one small image and fills the box with copies of it. A new look
 * asks for a new layout, and arrange() then builds the tile afresh.
 */
#include "render/components/DottedLine.h"

#include <QPainter>

namespace render {

constexpr double pixelsPerPoint = 2;

DottedLine::DottedLine()
{
    place({.percentWidth = 100, .percentHeight = 100});
    setTouchable(false);
}

void DottedLine::setLook(const Look& look)
{
    m_look = look;
    invalidateLayout();
}

QImage DottedLine::lineSegment() const
{
    constexpr double longest = 1000;
    const double spacerX = m_look.dotWidth + 2 * m_look.padding;
    // The default look gives a tile of 6 by 3 points, an image of 12 by 6 pixels. The limits keep
    // it from being empty or huge.
    const QSizeF size(std::clamp(spacerX + m_look.spacerWidth, 1.0, longest),
                      std::clamp(std::max(m_look.dotHeight, m_look.spacerHeight), 1.0, longest));
    QImage tile((size * pixelsPerPoint).toSize(), QImage::Format_ARGB32_Premultiplied);
    // A new QImage holds undefined pixels.
    tile.fill(Qt::transparent);
    QPainter painter(&tile);
    painter.scale(pixelsPerPoint, pixelsPerPoint);
    painter.setOpacity(m_look.dotAlpha);
    painter.fillRect(QRectF(m_look.padding, 0, m_look.dotWidth, m_look.dotHeight), m_look.dotColor);
    painter.setOpacity(m_look.spacerAlpha);
    painter.fillRect(QRectF(spacerX, 0, m_look.spacerWidth, m_look.spacerHeight), m_look.spacerColor);
    return tile;
}

void DottedLine::arrange(QSizeF size)
{
    // Without this, fills from earlier layouts would remain underneath.
    graphics().clear();
    graphics().beginTileFill(lineSegment(), QTransform::fromScale(1 / pixelsPerPoint, 1 / pixelsPerPoint));
    graphics().drawRect(0, 0, size.width(), size.height());
}

} // namespace render
