/*
 * Paints a shape layer by layer, the fills of a layer before its lines, so that a later layer
 * covers both. Fills that lie apart are painted directly; those whose boxes come close are put
 * together in device pixels by adding up their coverage and then drawn at once. Lines are mapped
 * to device space before they are widened. Cost and bounds are worked out from the same paths
 * without painting.
 */
#include "platform/movie/ShapePainter.h"

#include "platform/movie/DeviceLayer.h"
#include "platform/movie/FillBrush.h"

#include <QPainterPathStroker>
#include <cmath>

namespace movie {

namespace {

void paintFill(QPainter& painter, const Fill& fill, const ShapeStyle& style, const QPainterPath& path)
{
    // Pixels on the edge ask for colours up to one pixel outside.
    const QTransform fromDevice = painter.deviceTransform().inverted();
    // The size of a device pixel in the shape's units: at double scale it is 0.5, so the area
    // grows by half a unit on each side.
    const QSizeF pixel = fromDevice.mapRect(QRectF(0, 0, 1, 1)).size();
    const QRectF area =
        path.boundingRect().adjusted(-pixel.width(), -pixel.height(), pixel.width(), pixel.height());
    painter.setRenderHint(QPainter::SmoothPixmapTransform, fill.smooth);
    painter.fillPath(path, fillBrush(fill, style.movie, style.color, area, painter.deviceTransform()));
}

// Gives 0 to 255 for how much of each pixel the path covers. The transform must be the one the
// colours are painted with, or the two images do not line up.
QImage coverageOf(const QPainterPath& path, const QTransform& toPixels, QSize size)
{
    QImage coverage(size, QImage::Format_Alpha8);
    // A new image has undefined contents.
    coverage.fill(0);
    QPainter painter(&coverage);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setWorldTransform(toPixels);
    painter.fillPath(path, Qt::black);
    return coverage;
}

QRgb scaled(QRgb color, int part, int whole)
{
    // Adding half the divisor rounds to nearest. The divisor must not be zero; the largest used
    // here is 255 * 255, and its products with a channel still fit an int.
    const auto channel = [=](int value) { return (value * part + whole / 2) / whole; };
    return qRgba(channel(qRed(color)), channel(qGreen(color)), channel(qBlue(color)), channel(qAlpha(color)));
}

QRgb added(QRgb a, QRgb b)
{
    // Rounding may carry a sum just past the top, where it would spill into the next channel.
    const auto add = [](int x, int y) { return std::min(x + y, 255); };
    return qRgba(add(qRed(a), qRed(b)), add(qGreen(a), qGreen(b)), add(qBlue(a), qBlue(b)),
                 add(qAlpha(a), qAlpha(b)));
}

// Adds to `sum` the colours of one fill, weighted by how much of each pixel the fill covers. It takes what
// the fills below it have left of the pixel, which `free` keeps, and lies over them with the rest. The fill's
// own pictures begin at `offset`.
void addCovered(QImage& sum, QImage& free, const QImage& coverage, const QImage& colors, QPoint offset)
{
    for (int y = 0; y < coverage.height(); ++y) {
        auto* total = reinterpret_cast<QRgb*>(sum.scanLine(y + offset.y())) + offset.x();
        uchar* left = free.scanLine(y + offset.y()) + offset.x();
        const uchar* covered = coverage.constScanLine(y);
        const auto* color = reinterpret_cast<const QRgb*>(colors.constScanLine(y));
        for (int x = 0; x < coverage.width(); ++x) {
            if (covered[x] == 0)
                continue;
            // With 255 free, a fill covering 128 leaves 127, and a neighbour covering 127 takes
            // exactly that: the pixel is full and no background shows.
            const int taken = 255 - left[x];
            // Only coverage beyond the free part lies over earlier fills. If 127 is free and an
            // opaque fill covers 255, the overlap is 128 and so is the part taken, so the earlier
            // colour is scaled to 0. An overlap implies that something was taken, so the divisor
            // is not zero.
            if (const int overlap = covered[x] - left[x]; overlap > 0) {
                const int whole = 255 * taken;
                total[x] = scaled(total[x], whole - qAlpha(color[x]) * overlap, whole);
            }
            total[x] = added(total[x], scaled(color[x], covered[x], 255));
            // Bounded by what is left, since the byte would wrap round below zero.
            left[x] -= std::min(covered[x], left[x]);
        }
    }
}

// Painted one after the other, two fills that share an edge would let the background shine through along it,
// since each covers its pixels there only in part. So their shares of each pixel are added up instead.
void paintTouchingFills(QPainter& painter, const QList<FilledPath>& fills, const ShapeStyle& style)
{
    QRectF area;
    for (const FilledPath& fill : fills)
        area |= fill.path.boundingRect();
    const QRect pixels = reachablePixels(painter, area);
    DeviceLayer sum(painter, pixels);
    if (sum.isEmpty())
        return;
    QImage free(pixels.size(), QImage::Format_Alpha8);
    // At first each pixel is wholly free.
    free.fill(255);
    for (const FilledPath& fill : fills) {
        // Kept within the common area, so that the offset into the sum is not negative and rows
        // stay inside it.
        const QRect own = reachablePixels(painter, fill.path.boundingRect()) & pixels;
        DeviceLayer colors(painter, own);
        if (colors.isEmpty())
            continue;
        // Taken while the painter is still active, since it is ended before the coverage is made.
        const QTransform toPixels = colors.painter().worldTransform();
        if (fill.fill.kind == Fill::Kind::Color) {
            colors.painter().end();
            // A plain colour needs no painting. It is premultiplied like the sum it is added to.
            colors.image().fill(qPremultiply(style.color.map(fill.fill.color)));
        } else {
            QPainterPath everything;
            // The fill is spread over the whole image and one pixel beyond, so that no soft edge
            // gets into the colours; the outline comes in through the coverage alone.
            everything.addPolygon(
                toPixels.inverted().map(QPolygonF(QRectF(colors.image().rect().adjusted(-1, -1, 1, 1)))));
            paintFill(colors.painter(), fill.fill, style, everything);
            colors.painter().end();
        }
        const QImage coverage = coverageOf(fill.path, toPixels, own.size());
        addCovered(sum.image(), free, coverage, colors.image(), own.topLeft() - pixels.topLeft());
    }
    sum.drawOnTarget();
}

bool touch(const QList<FilledPath>& fills)
{
    for (qsizetype i = 1; i < fills.size(); ++i) {
        const QRectF bounds = fills[i].path.boundingRect().adjusted(-1, -1, 1, 1);
        for (qsizetype j = 0; j < i; ++j) {
            if (bounds.intersects(fills[j].path.boundingRect().adjusted(-1, -1, 1, 1)))
                return true;
        }
    }
    return false;
}

double strokeWidth(const LineStyle& line, const QTransform& scale)
{
    // Follows the diagonal (1, 1) through the matrix. A scale of 2 gives x and y of 2 and a factor
    // of 2; a turn by 45 degrees gives 0 and 1.41, and the factor stays 1.
    const double x = std::abs(scale.m11() + scale.m21());
    const double y = std::abs(scale.m12() + scale.m22());
    double factor = 1;
    if (line.scalesHorizontally && line.scalesVertically)
        factor = std::sqrt((x * x + y * y) / 2);
    else if (line.scalesVertically)
        factor = y;
    else if (line.scalesHorizontally)
        factor = x;
    // However small the scale, a line stays at least one unit wide.
    return std::max(1.0, line.width * factor);
}

// Qt gives both ends of a line one cap.
QPainterPath withTwoCaps(const QPainterPath& path, const QPen& pen, const LineStyle& line)
{
    constexpr double shortest = 0.01;
    QPainterPathStroker stroker(pen);
    // The body is outlined without caps, which are then added to each end separately.
    stroker.setCapStyle(Qt::FlatCap);
    QPainterPath outline = stroker.createStroke(path);
    const auto addCap = [&](const QPainterPath& part, double at, double angle, Qt::PenCapStyle cap) {
        if (cap == Qt::FlatCap)
            return;
        const QPointF end = part.pointAtPercent(at);
        // A cap needs a direction, which a single point lacks, so it is put on a stub of
        // negligible length.
        QPainterPath stub(end);
        stub.lineTo(end + QPointF(std::cos(angle), std::sin(angle)) * shortest);
        stroker.setCapStyle(cap);
        outline.addPath(stroker.createStroke(stub));
    };
    const auto finish = [&](const QPainterPath& part) {
        // Where a part returns to its start there are no ends to cap.
        if (part.elementCount() < 2 || part.pointAtPercent(0) == part.pointAtPercent(1))
            return;
        // Qt counts angles counter-clockwise while y points down here, hence the minus.
        const auto radians = [&](double at) { return -part.angleAtPercent(at) * M_PI / 180; };
        addCap(part, 0, radians(0), line.startCap);
        addCap(part, 1, radians(1), line.endCap);
    };
    QPainterPath part;
    for (int i = 0; i < path.elementCount(); ++i) {
        const auto element = path.elementAt(i);
        if (element.isMoveTo()) {
            finish(part);
            part = QPainterPath(element);
        } else if (element.isCurveTo()) {
            part.cubicTo(element, path.elementAt(i + 1), path.elementAt(i + 2));
            // A curve takes up three elements; the two after the first are already used.
            i += 2;
        } else {
            part.lineTo(element);
        }
    }
    // No further move follows the last part, so it is finished here.
    finish(part);
    // Caps overlap the body, and under the odd-even rule the overlap would become a hole.
    outline.setFillRule(Qt::WindingFill);
    return outline;
}

// A line has the same width all round, however the shape is stretched: so the path is mapped first.
void paintStroke(QPainter& painter, const StrokedPath& stroke, const ShapeStyle& style)
{
    const QTransform toDevice = painter.deviceTransform();
    QBrush brush =
        fillBrush(stroke.line.fill, style.movie, style.color, stroke.path.controlPointRect(), toDevice);
    // The brush was made in the shape's units and must follow the path into device space, or
    // gradients and pictures would shift against the line.
    brush.setTransform(brush.transform() * toDevice);
    QPen pen(brush, strokeWidth(stroke.line, style.strokeScale), Qt::SolidLine, stroke.line.startCap,
             stroke.line.join);
    pen.setMiterLimit(stroke.line.miterLimit);
    const QPainterPath path = toDevice.map(stroke.path);
    // The switch to device space must not reach what is painted next.
    painter.save();
    enterDeviceSpace(painter);
    if (stroke.line.startCap == stroke.line.endCap)
        painter.strokePath(path, pen);
    else
        painter.fillPath(withTwoCaps(path, pen, stroke.line), brush);
    painter.restore();
}

} // namespace

void paintShape(QPainter& painter, const Shape& shape, const ShapeStyle& style)
{
    for (const ShapeLayer& layer : shape.layers) {
        if (touch(layer.fills)) {
            paintTouchingFills(painter, layer.fills, style);
        } else {
            for (const FilledPath& fill : layer.fills)
                paintFill(painter, fill.fill, style, fill.path);
        }
        for (const StrokedPath& stroke : layer.strokes) {
            if (style.strokes)
                paintStroke(painter, stroke, style);
        }
    }
}

int costOf(const Shape& shape)
{
    // The division rounds down: 250 points cost 2, and a shape with fewer than 100 costs nothing.
    constexpr qsizetype pointsPerInstance = 100;
    qsizetype points = 0;
    for (const ShapeLayer& layer : shape.layers) {
        for (const FilledPath& fill : layer.fills)
            points += fill.path.elementCount();
        for (const StrokedPath& stroke : layer.strokes)
            points += stroke.path.elementCount();
    }
    return int(points / pointsPerInstance);
}

QRectF shapeBounds(const Shape& shape)
{
    QRectF bounds;
    for (const ShapeLayer& layer : shape.layers) {
        for (const FilledPath& fill : layer.fills)
            bounds |= fill.path.boundingRect();
        for (const StrokedPath& stroke : layer.strokes) {
            // A line reaches half its width to either side of its path, so a width of 4 widens the
            // box by 2 all round.
            const double half = stroke.line.width / 2;
            bounds |= stroke.path.boundingRect().adjusted(-half, -half, half, half);
        }
    }
    return bounds;
}

} // namespace movie
