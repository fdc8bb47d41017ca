/*
 * Writes a shape as style lists followed by a stream of edges. Each layer brings its own fills and
 * lines, and each of its paths selects one of them by its place in the list. The edge writer keeps
 * the pen in whole twips and writes every edge as a difference from it, so rounding errors do not
 * add up along a path. Cubic curves are split into quadratic ones, the only curves the format has.
 */
#include "moviewriter/ShapeWriter.h"

#include "moviewriter/BitWriter.h"
#include "platform/movie/ShapePainter.h"

#include <cmath>

namespace movie {

namespace {

constexpr double twipsPerPixel = 20;
// Edges store their width less 2 in 4 bits, so 2 to 17 are possible. 17 signed bits reach 65535
// twips, about 3276 pixels.
constexpr int largestBits = 17;
// A fixed width for style numbers, enough for 32767 of them whatever a layer holds.
constexpr int indexBits = 15;

// The control point of a quadratic curve between two points that keeps the direction at both, so that pieces
// join smoothly; with nearly parallel directions, the one that keeps the middle.
QPointF tangentsMeet(const QPointF& from, const QPointF& way, const QPointF& to, const QPointF& lastWay)
{
    const auto cross = [](const QPointF& a, const QPointF& b) { return a.x() * b.y() - a.y() * b.x(); };
    const double turn = cross(way, lastWay);
    // How far along `way` the two tangents cross. From (0, 0) with (2, 0) to (1, 1) with (0, 2) it
    // is 2 / 4 = 0.5, which puts the control point at (1, 0). Parallel directions have no crossing
    // and get 0, outside the accepted range.
    const double distance = turn == 0 ? 0 : cross(to - from, lastWay) / turn;
    if (distance > 0.2 && distance < 0.8)
        return from + way * distance;
    return (from + to) / 2 + (way - lastWay) / 4;
}

// Expects `begin` before any edge, as that sets the pen and the styles.
class EdgeWriter
{
public:
    explicit EdgeWriter(BitWriter& out)
        : m_out(out)
    {
    }

    // One style only: the right-hand fill or the line.
    void begin(const QPointF& point, int fill, int line)
    {
        m_pen = rounded(point);
        m_start = m_pen;
        m_out.bits(0b001101, 6); // line, right fill, move
        // The move holds the position itself, while edges hold differences.
        const int size = bitsFor({m_pen.x(), m_pen.y()});
        m_out.bits(size, 5);
        m_out.signedBits(m_pen.x(), size);
        m_out.signedBits(m_pen.y(), size);
        // Both numbers are written each time; 0 means none and switches off what the path before
        // had chosen.
        m_out.bits(fill, indexBits);
        m_out.bits(line, indexBits);
    }

    void lineTo(const QPointF& point) { lineTo(rounded(point)); }
    void close() { lineTo(m_start); }

    // In quadratic pieces that stay within half a unit of the cubic curve.
    void cubicTo(const QPointF& control1, const QPointF& control2, const QPointF& end)
    {
        // Starts at the rounded pen rather than the path's exact point, so that the curve joins
        // what is already written.
        const QPointF start = QPointF(m_pen) / twipsPerPixel;
        const QPointF bend = end - 3 * control2 + 3 * control1 - start;
        // The greatest distance, in twips, between the cubic and one quadratic with the same
        // middle. It falls with the cube of the number of pieces: 4 twips need cbrt(4 / 0.5) = 2
        // pieces with 0.5 left. A curve that is quadratic already gives 0 and is raised to one
        // piece.
        const double deviation = std::hypot(bend.x(), bend.y()) * twipsPerPixel * std::sqrt(3.0) / 36;
        const int pieces = std::clamp(int(std::ceil(std::cbrt(deviation / 0.5))), 1, 64);
        const auto at = [&](double t) {
            const double u = 1 - t;
            return u * u * u * start + 3 * u * u * t * control1 + 3 * u * t * t * control2 + t * t * t * end;
        };
        const auto slope = [&](double t) {
            const double u = 1 - t;
            return 3 * (u * u * (control1 - start) + 2 * u * t * (control2 - control1) +
                        t * t * (end - control2));
        };
        const double step = 1.0 / pieces;
        for (int i = 0; i < pieces; ++i) {
            const double from = i * step;
            const double to = from + step;
            // The slopes are scaled by `step` to hold for a piece that runs from 0 to 1 itself, as
            // the fallback in `tangentsMeet` needs.
            const QPointF control = tangentsMeet(at(from), slope(from) * step, at(to), slope(to) * step);
            // The last piece takes the given end, not a computed one that may be slightly off.
            curveTo(rounded(control), rounded(i == pieces - 1 ? end : at(to)));
        }
    }

private:
    static QPoint rounded(const QPointF& point)
    {
        return {int(std::lround(point.x() * twipsPerPixel)), int(std::lround(point.y() * twipsPerPixel))};
    }

    void lineTo(QPoint end)
    {
        const QPoint way = end - m_pen;
        // Also makes `close` write nothing when the path has already returned to its start.
        if (way.isNull())
            return;
        const int size = std::max(2, bitsFor({way.x(), way.y()}));
        // Too long for one edge, so it is halved: 100000 twips need 18 bits, twice 50000 need 17
        // each. The first call moves the pen, so the second covers exactly what is left.
        if (size > largestBits) {
            lineTo(m_pen + way / 2);
            lineTo(end);
            return;
        }
        m_out.bits(0b11, 2);
        m_out.bits(size - 2, 4);
        m_out.bits(1, 1);
        m_out.signedBits(way.x(), size);
        m_out.signedBits(way.y(), size);
        m_pen = end;
    }

    void curveTo(QPoint control, QPoint end)
    {
        const QPoint first = control - m_pen;
        // Counts from the control point, not from the pen.
        const QPoint second = end - control;
        const int size = std::max(2, bitsFor({first.x(), first.y(), second.x(), second.y()}));
        // Becomes a straight line, which can split itself.
        if (size > largestBits) {
            lineTo(end);
            return;
        }
        m_out.bits(0b10, 2);
        m_out.bits(size - 2, 4);
        for (const int value : {first.x(), first.y(), second.x(), second.y()})
            m_out.signedBits(value, size);
        m_pen = end;
    }

    BitWriter& m_out;
    // In twips, as is the start; the point reached by what has been written.
    QPoint m_pen;
    QPoint m_start;
};

void writePath(BitWriter& out, const QPainterPath& path, int fill, int line)
{
    EdgeWriter edges(out);
    for (int i = 0; i < path.elementCount(); ++i) {
        const auto element = path.elementAt(i);
        if (element.isMoveTo()) {
            // Fills need closed outlines, so the previous part is closed before a new one begins.
            // Strokes stay open as they are.
            if (i > 0 && fill)
                edges.close();
            edges.begin(element, fill, line);
        } else if (element.isCurveTo()) {
            // A cubic curve takes three elements of the path; the two after this one are skipped.
            edges.cubicTo(element, path.elementAt(i + 1), path.elementAt(i + 2));
            i += 2;
        } else {
            edges.lineTo(element);
        }
    }
    if (fill && !path.isEmpty())
        edges.close();
}

void writeFill(BitWriter& out, const Fill& fill)
{
    const auto writeMatrix = [&] {
        const QTransform& m = fill.matrix;
        // `BitWriter::matrix` turns only the offset into twips, so the other four are scaled here:
        // a factor of 1 is written as 20.
        out.matrix({m.m11() * twipsPerPixel, m.m12() * twipsPerPixel, m.m21() * twipsPerPixel,
                    m.m22() * twipsPerPixel, m.dx(), m.dy()});
    };
    switch (fill.kind) {
    case Fill::Kind::Color:
        out.u8(0);
        out.color(fill.color);
        break;
    case Fill::Kind::LinearGradient:
    case Fill::Kind::RadialGradient:
        out.u8(fill.kind == Fill::Kind::LinearGradient ? 0x10 : 0x13);
        writeMatrix();
        // The number of stops has the low four bits, so at most 15 fit.
        out.u8(int(fill.gradient.spread) << 6 | int(fill.gradient.linearLight) << 4 |
               int(fill.gradient.stops.size()));
        for (const GradientStop& stop : fill.gradient.stops) {
            out.u8(stop.ratio);
            out.color(stop.color);
        }
        // Radial gradients are written in the kind that ends with a focus, so it must follow even
        // when it is 0.
        if (fill.kind == Fill::Kind::RadialGradient)
            out.u16(int(std::lround(fill.gradient.focus * 256)));
        break;
    case Fill::Kind::Picture:
        out.u8(0x40 + (fill.tiled ? 0 : 1) + (fill.smooth ? 0 : 2));
        out.u16(fill.picture);
        writeMatrix();
        break;
    }
}

void writeLine(BitWriter& out, const LineStyle& line)
{
    const auto cap = [](Qt::PenCapStyle style) {
        return style == Qt::RoundCap ? 0 : style == Qt::FlatCap ? 1 : 2;
    };
    const int join = line.join == Qt::RoundJoin ? 0 : line.join == Qt::BevelJoin ? 1 : 2;
    out.u16(int(std::lround(line.width * twipsPerPixel)));
    // The 8 announces a whole fill style in place of a plain colour, which is why `writeFill` ends
    // the line. The scaling bits are inverted: set means that the width does not scale.
    out.u8(cap(line.startCap) << 6 | join << 4 | 8 | int(!line.scalesHorizontally) << 2 |
           int(!line.scalesVertically) << 1);
    out.u8(cap(line.endCap));
    // Only a mitred join is followed by its limit.
    if (join == 2)
        out.u16(int(std::lround(line.miterLimit * 256)));
    writeFill(out, line.fill);
}

void writeCount(BitWriter& out, qsizetype count)
{
    // 255 announces a 16-bit count; small counts use this form too.
    out.u8(255);
    out.u16(int(count));
}

void writeLayer(BitWriter& out, const ShapeLayer& layer)
{
    writeCount(out, layer.fills.size());
    for (const FilledPath& fill : layer.fills)
        writeFill(out, fill.fill);
    writeCount(out, layer.strokes.size());
    for (const StrokedPath& stroke : layer.strokes)
        writeLine(out, stroke.line);
    // Tells how wide the style numbers in the edges are; `begin` must write them in just these
    // widths.
    out.u8(indexBits << 4 | indexBits);
    // Styles count from 1 within the layer.
    for (qsizetype i = 0; i < layer.fills.size(); ++i)
        writePath(out, layer.fills[i].path, int(i) + 1, 0);
    for (qsizetype i = 0; i < layer.strokes.size(); ++i)
        writePath(out, layer.strokes[i].path, 0, int(i) + 1);
}

} // namespace

QByteArray writtenShape(const Shape& shape)
{
    BitWriter out;
    const QRectF bounds = shapeBounds(shape);
    // One flag holds for the whole shape, so the first fill of the first layer decides the rule.
    const bool hasFill = !shape.layers.isEmpty() && !shape.layers[0].fills.isEmpty();
    const bool winding = hasFill && shape.layers[0].fills[0].path.fillRule() == Qt::WindingFill;
    // The format wants bounds with and without the strokes; the same rectangle serves for both.
    out.rect(bounds);
    out.rect(bounds);
    out.u8(winding ? 4 | 1 : 1);
    // Even an empty shape needs its style lists and widths before the end mark.
    if (shape.layers.isEmpty())
        writeLayer(out, {});
    for (qsizetype i = 0; i < shape.layers.size(); ++i) {
        if (i > 0)
            out.bits(0b010000, 6); // new styles
        writeLayer(out, shape.layers[i]);
    }
    // Six zero bits end the edges.
    out.bits(0, 6);
    return out.data();
}

} // namespace movie
