#include "render/components/DottedLine.h"

#include <QPainter>

namespace render {

constexpr double pixelsPerPoint = 2;

DottedLine::DottedLine()
{
    place({.percentWidth = 100, .percentHeight = 100});
    setTouchable(false);
}

void DottedLine::setDot(const Part& dot)
{
    m_dot = dot;
    invalidateLayout();
}

void DottedLine::setSpacer(const Part& spacer)
{
    m_spacer = spacer;
    invalidateLayout();
}

void DottedLine::setPadding(double padding)
{
    m_padding = padding;
    invalidateLayout();
}

QImage DottedLine::lineSegment() const
{
    constexpr double longest = 1000;
    const double spacerX = m_dot.width + 2 * m_padding;
    const QSizeF size(std::clamp(spacerX + m_spacer.width, 1.0, longest),
                      std::clamp(std::max(m_dot.height, m_spacer.height), 1.0, longest));
    QImage tile((size * pixelsPerPoint).toSize(), QImage::Format_ARGB32_Premultiplied);
    tile.fill(Qt::transparent);
    QPainter painter(&tile);
    painter.scale(pixelsPerPoint, pixelsPerPoint);
    const auto fill = [&](const Part& part, double x) {
        painter.setOpacity(std::clamp(part.alpha, 0.0, 1.0));
        painter.fillRect(QRectF(x, 0, part.width, part.height), part.colour);
    };
    fill(m_dot, m_padding);
    fill(m_spacer, spacerX);
    return tile;
}

void DottedLine::arrange(QSizeF size)
{
    graphics().clear();
    graphics().beginTileFill(lineSegment(), QTransform::fromScale(1 / pixelsPerPoint, 1 / pixelsPerPoint));
    graphics().drawRect(0, 0, size.width(), size.height());
}

} // namespace render
