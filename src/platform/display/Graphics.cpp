/*
 * Keeps a drawing as a list of shapes, each a filled area with the lines above it, for painting,
 * bounds and hit tests. Setting a style or a fill draws nothing: it marks the current line or
 * shape as ended, and the next drawing call opens a new one through append(). Drawing calls and
 * clear() end in changed(), which drops the cached bounds and then calls the owner's callback.
 */
#include "platform/display/Graphics.h"

#include <QPainter>

namespace display {

Graphics::Graphics(std::function<void()> changed)
    : m_changed(std::move(changed))
{
}

void Graphics::lineStyle(double thickness, const QColor& colour, const QList<double>& dashes)
{
    QPen pen(colour, thickness, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin);
    if (!dashes.isEmpty()) {
        // Pens count dashes in multiples of their thickness, and round ends would close the gaps.
        const double unit = thickness > 0 ? thickness : 1;
        // Thickness 2 with dashes 6 and 4 gives the pattern 3 and 2; a hairline divides by 1
        // instead of 0.
        QList<double> pattern;
        for (const double dash : dashes)
            pattern.append(dash / unit);
        pen.setDashPattern(pattern);
        pen.setCapStyle(Qt::FlatCap);
    }
    lineStyle(pen);
}

void Graphics::lineStyle(const QPen& pen)
{
    m_pen = pen;
    // A pen that arrives cosmetic but with a width above 0 loses the flag here and scales with the
    // drawing.
    m_pen.setCosmetic(pen.widthF() == 0);
    m_lineEnded = true;
}

void Graphics::beginFill(const QBrush& brush)
{
    m_brush = brush;
    m_shapeEnded = true;
}

void Graphics::beginTileFill(const QImage& tile, const QTransform& transform)
{
    QBrush brush(tile);
    brush.setTransform(transform);
    beginFill(brush);
}

void Graphics::endFill()
{
    beginFill(QBrush(Qt::NoBrush));
}

void Graphics::startShape()
{
    Shape shape;
    shape.brush = m_brush;
    m_shapes.push_back(std::move(shape));
    m_shapeEnded = false;
    // The new shape has no lines yet, so append() must open one before it takes lines.back().
    m_lineEnded = true;
}

void Graphics::startLine()
{
    m_shapes.back().lines.push_back({m_pen, {}});
    m_lineEnded = false;
}

// Adds the same figure to the fill and to the line, each only when its brush or pen is there. Both
// paths are brought to m_position first, since they may have missed a moveTo() or earlier figures.
template <typename Draw>
void Graphics::append(Draw draw)
{
    if (m_shapeEnded)
        startShape();
    if (m_lineEnded)
        startLine();
    const auto drawFromPosition = [&](QPainterPath& path) {
        // An empty path already stands at 0, 0, so a drawing from there needs no move.
        if (path.currentPosition() != m_position)
            path.moveTo(m_position);
        draw(path);
    };
    Shape& shape = m_shapes.back();
    if (shape.brush.style() != Qt::NoBrush)
        drawFromPosition(shape.area);
    if (m_pen.style() != Qt::NoPen)
        drawFromPosition(shape.lines.back().path);
    changed();
}

void Graphics::changed()
{
    m_bounds.reset();
    if (m_changed)
        m_changed();
}

void Graphics::moveTo(double x, double y)
{
    m_position = {x, y};
}

void Graphics::lineTo(double x, double y)
{
    append([&](QPainterPath& path) { path.lineTo(x, y); });
    // Moved on after append(), which still needs the old position as the start.
    m_position = {x, y};
}

void Graphics::curveTo(double controlX, double controlY, double x, double y)
{
    append([&](QPainterPath& path) { path.quadTo(controlX, controlY, x, y); });
    m_position = {x, y};
}

void Graphics::drawRect(double x, double y, double width, double height)
{
    append([&](QPainterPath& path) { path.addRect(x, y, width, height); });
}

void Graphics::drawRoundRect(double x, double y, double width, double height, double radius)
{
    append([&](QPainterPath& path) { path.addRoundedRect(x, y, width, height, radius, radius); });
}

void Graphics::drawCircle(double x, double y, double radius)
{
    append([&](QPainterPath& path) { path.addEllipse({x, y}, radius, radius); });
}

void Graphics::drawPath(const QPainterPath& drawn)
{
    append([&](QPainterPath& path) {
        path.addPath(drawn);
        // The rule holds for the whole path, so it also changes how figures drawn earlier into the
        // same fill are filled.
        path.setFillRule(drawn.fillRule());
    });
}

void Graphics::drawImage(const QImage& image, const QRectF& target)
{
    Shape shape;
    shape.area.addRect(target);
    shape.image = image;
    m_shapes.push_back(std::move(shape));
    // Later drawing opens a shape of its own and so lies above the picture.
    m_shapeEnded = true;
    changed();
}

void Graphics::clear()
{
    m_shapes.clear();
    m_position = {};
    m_pen = QPen(Qt::NoPen);
    m_brush = {};
    m_shapeEnded = true;
    changed();
}

QRectF Graphics::bounds() const
{
    if (m_bounds)
        return *m_bounds;
    QRectF bounds;
    for (const Shape& shape : m_shapes) {
        if (!shape.area.isEmpty())
            bounds |= shape.area.boundingRect();
        for (const Line& line : shape.lines) {
            // Half the pen lies outside the path: width 4 widens the rectangle by 2 on each side.
            const double half = line.pen.widthF() / 2;
            if (!line.path.isEmpty())
                bounds |= line.path.boundingRect().adjusted(-half, -half, half, half);
        }
    }
    m_bounds = bounds;
    return bounds;
}

bool Graphics::contains(QPointF point) const
{
    if (!bounds().contains(point))
        return false;
    // A thin line is still something a finger can find.
    constexpr double leastTouchWidth = 4;
    for (const Shape& shape : m_shapes) {
        if (shape.area.contains(point))
            return true;
        for (const Line& line : shape.lines) {
            QPainterPathStroker stroker;
            stroker.setWidth(std::max(line.pen.widthF(), leastTouchWidth));
            if (!line.path.isEmpty() && stroker.createStroke(line.path).contains(point))
                return true;
        }
    }
    return false;
}

void Graphics::paint(QPainter& painter) const
{
    for (const Shape& shape : m_shapes) {
        if (!shape.image.isNull())
            painter.drawImage(shape.area.boundingRect(), shape.image);
        else if (shape.brush.style() != Qt::NoBrush)
            painter.fillPath(shape.area, shape.brush);
        // Lines go over their own shape's fill but under the shapes that follow.
        for (const Line& line : shape.lines) {
            if (line.pen.style() != Qt::NoPen)
                painter.strokePath(line.path, line.pen);
        }
    }
}

} // namespace display
