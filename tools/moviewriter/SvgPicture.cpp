/*
 * Turns an SVG picture into movie shapes by letting QSvgRenderer paint on a device that records
 * instead of drawing. shapesOfSvg() opens a QPainter on a RecordingDevice; the paths reach its
 * RecordingEngine, whose add() reads brush, pen, opacity and transform back from the painter. A
 * path with a fill or a line becomes a layer in picture coordinates, and layers gather in one
 * shape as long as the fill rule stays the same. The shapes are read once the painter has ended.
 */
#include "moviewriter/SvgPicture.h"

#include <QPaintDevice>
#include <QPaintEngine>
#include <QPainter>
#include <QPainterPathStroker>
#include <QSvgRenderer>
#include <cmath>

namespace movie {

namespace {

constexpr double gradientRadius = 16384;
constexpr qsizetype mostStops = 15;

// The painter's opacity goes into the alpha of each stop, as it is recorded nowhere else.
// Positions from 0 to 1 become 0 to 255, so 0.5 gives 128. Stops after the fifteenth are dropped.
QList<GradientStop> stopsOf(const QGradient& gradient, double opacity)
{
    QList<GradientStop> stops;
    for (const auto& [position, color] :
         gradient.stops().first(std::min(gradient.stops().size(), mostStops))) {
        QColor shown = color;
        shown.setAlphaF(float(color.alphaF() * opacity));
        stops.append({qRound(position * 255), shown.rgba()});
    }
    return stops;
}

// Maps the file format's gradient square so that its x axis runs along the given vector.
QTransform squareAlong(const QPointF& origin, const QPointF& axis)
{
    // The y axis is the x axis turned by a quarter and equally long, so circles stay circles. With
    // origin (50, 0) and axis (50, 0), x = -16384 lands on 0 and x = 16384 on 100.
    const QPointF unit = axis / gradientRadius;
    return {unit.x(), unit.y(), -unit.y(), unit.x(), origin.x(), origin.y()};
}

Fill fillOf(const QBrush& brush, double opacity, const QTransform& toPicture, const QRectF& object)
{
    Fill fill;
    const QGradient* gradient = brush.gradient();
    if (!gradient) {
        QColor color = brush.color();
        color.setAlphaF(float(color.alphaF() * opacity));
        fill.color = color.rgba();
        return fill;
    }
    fill.gradient.spread = gradient->spread() == QGradient::PadSpread       ? Gradient::Spread::Pad
                           : gradient->spread() == QGradient::ReflectSpread ? Gradient::Spread::Reflect
                                                                            : Gradient::Spread::Repeat;
    fill.gradient.stops = stopsOf(*gradient, opacity);
    if (gradient->type() == QGradient::LinearGradient) {
        const auto& linear = static_cast<const QLinearGradient&>(*gradient);
        // The square is centred on its origin, so the midpoint and half the vector put the
        // gradient's start on the left edge and its end on the right one.
        const QPointF half = (linear.finalStop() - linear.start()) / 2;
        fill.kind = Fill::Kind::LinearGradient;
        fill.matrix = squareAlong(linear.start() + half, half);
    } else {
        const auto& radial = static_cast<const QRadialGradient&>(*gradient);
        const QPointF focus = radial.focalPoint() - radial.center();
        const double distance = std::hypot(focus.x(), focus.y());
        fill.kind = Fill::Kind::RadialGradient;
        // The focus is one number, its distance as a share of the radius: 5 away at radius 10
        // gives 0.5. Its direction has to come from the matrix, whose x axis is therefore turned
        // towards it; at distance 0 there is no direction, and the axis lies flat.
        fill.gradient.focus = radial.radius() > 0 ? distance / radial.radius() : 0;
        fill.matrix = squareAlong(radial.center(), distance > 0 ? focus * (radial.radius() / distance)
                                                                : QPointF(radial.radius(), 0));
    }
    // Factors apply from left to right: the gradient's own coordinates, the brush's transform, the
    // object's box, the picture. Another order would shift the gradient.
    fill.matrix *= brush.transform();
    // Such gradients count in fractions of the object: in a box of 200 by 100 at (10, 20), the
    // point (0.5, 0.5) becomes (110, 70).
    if (gradient->coordinateMode() == QGradient::ObjectMode ||
        gradient->coordinateMode() == QGradient::ObjectBoundingMode)
        fill.matrix *= QTransform(object.width(), 0, 0, object.height(), object.x(), object.y());
    fill.matrix *= toPicture;
    return fill;
}

// Takes down what is painted on it.
class RecordingEngine : public QPaintEngine
{
public:
    RecordingEngine()
        : QPaintEngine(AllFeatures)
    {
    }

    bool begin(QPaintDevice*) override { return true; }
    bool end() override { return true; }
    Type type() const override { return User; }
    void drawPixmap(const QRectF&, const QPixmap&, const QRectF&) override {}
    void drawPolygon(const QPointF* points, int count, PolygonDrawMode mode) override
    {
        QPainterPath path;
        path.addPolygon(QPolygonF(QList<QPointF>(points, points + count)));
        // A polyline stays open and gets no fill, just its pen line.
        if (mode != PolylineMode)
            path.closeSubpath();
        path.setFillRule(mode == WindingMode ? Qt::WindingFill : Qt::OddEvenFill);
        add(path, mode != PolylineMode);
    }
    void drawPath(const QPainterPath& path) override { add(path, true); }
    // The painter itself is asked for its state.
    void updateState(const QPaintEngineState&) override {}

    QList<Shape> shapes;

private:
    void add(const QPainterPath& path, bool filled)
    {
        // Set before anything else because lineOf() and outline() read both members.
        m_pen = painter()->pen();
        m_transform = painter()->combinedTransform();
        const QBrush brush = painter()->brush();
        ShapeLayer layer;
        // Measured before mapping, since fillOf() applies the transform after the box.
        const QRectF object = path.boundingRect();
        if (filled && brush.style() != Qt::NoBrush)
            layer.fills.append(
                {fillOf(brush, painter()->opacity(), m_transform, object), m_transform.map(path)});
        if (m_pen.style() != Qt::NoPen && m_pen.brush().style() != Qt::NoBrush)
            layer.strokes.append({lineOf(object), m_transform.map(outline(path))});
        if (layer.fills.isEmpty() && layer.strokes.isEmpty())
            return;
        // A shape has one rule for all its fills.
        if (shapes.isEmpty() || ruleOf(shapes.last().layers.last()) != path.fillRule())
            shapes.append(Shape());
        // Layers keep the painting order: paths with the rules winding, winding, odd-even give two
        // shapes, of two layers and of one.
        shapes.last().layers.append(layer);
    }

    static Qt::FillRule ruleOf(const ShapeLayer& layer)
    {
        // One of the two lists has an entry, because add() drops layers without either.
        return layer.fills.isEmpty() ? layer.strokes[0].path.fillRule() : layer.fills[0].path.fillRule();
    }

    // Dashes become lines of their own.
    QPainterPath outline(const QPainterPath& path) const
    {
        if (m_pen.style() == Qt::SolidLine)
            return path;
        QPainterPath dashes;
        // ruleOf() judges a layer without fills by this path, so the dashes need the rule of the
        // original.
        dashes.setFillRule(path.fillRule());
        const QList<qreal> pattern = m_pen.dashPattern();
        const double length = path.length();
        // Pattern and offset count in pen widths; even places are dashes, odd ones gaps. Width 2,
        // pattern 3, 2 and offset 1 start at -2: a dash covers 0 to 4, a gap runs to 8, the next
        // dash to 14.
        double at = -m_pen.dashOffset() * m_pen.widthF();
        for (qsizetype i = 0; at < length && dashes.elementCount() < 20'000; ++i) {
            // The least step keeps the loop moving when an entry or the width is zero.
            const double step = std::max(0.05, pattern[i % pattern.size()] * m_pen.widthF());
            if (i % 2 == 0 && at + step > 0) {
                const auto point = [&](double distance) {
                    return path.pointAtPercent(path.percentAtLength(std::clamp(distance, 0.0, length)));
                };
                // Four short lines let a dash follow a curve.
                dashes.moveTo(point(at));
                for (int part = 1; part <= 4; ++part)
                    dashes.lineTo(point(at + step * part / 4));
            }
            at += step;
        }
        return dashes;
    }

    LineStyle lineOf(const QRectF& object) const
    {
        LineStyle line;
        // The path is already mapped, so the width has to be scaled too. Uneven scales are
        // averaged: 2 across and 8 down give 4.
        line.width = m_pen.widthF() * std::sqrt(std::abs(m_transform.determinant()));
        line.startCap = line.endCap = m_pen.capStyle();
        line.join = m_pen.joinStyle();
        line.miterLimit = m_pen.miterLimit();
        line.fill = fillOf(m_pen.brush(), painter()->opacity(), m_transform, object);
        return line;
    }

    QPen m_pen;
    QTransform m_transform;
};

class RecordingDevice : public QPaintDevice
{
public:
    explicit RecordingDevice(QSize size)
        : m_size(size)
    {
    }

    QPaintEngine* paintEngine() const override { return &m_engine; }
    QList<Shape> shapes() const { return m_engine.shapes; }

protected:
    int metric(PaintDeviceMetric metric) const override
    {
        switch (metric) {
        case PdmWidth:
            return m_size.width();
        case PdmHeight:
            return m_size.height();
        case PdmWidthMM:
            // 25.4 millimetres for 96 pixels, in whole numbers: 96 pixels give 25.
            return m_size.width() * 254 / 960;
        case PdmHeightMM:
            return m_size.height() * 254 / 960;
        case PdmDpiX:
        case PdmDpiY:
        case PdmPhysicalDpiX:
        case PdmPhysicalDpiY:
            return 96;
        case PdmDevicePixelRatio:
            return 1;
        case PdmDevicePixelRatioScaled:
            return int(devicePixelRatioFScale());
        case PdmNumColors:
            return 1 << 24;
        case PdmDepth:
            return 32;
        default:
            return QPaintDevice::metric(metric);
        }
    }

private:
    QSize m_size;
    mutable RecordingEngine m_engine;
};

} // namespace

Result<QList<Shape>> shapesOfSvg(const QByteArray& svg)
{
    QSvgRenderer renderer;
    if (!renderer.load(svg))
        return failure(Error::Kind::Damaged, QStringLiteral("This is no SVG picture."));
    RecordingDevice device(renderer.defaultSize());
    QPainter painter(&device);
    // An invisible sheet below the drawing, so that a symbol is as large as its picture, margins included.
    const QSizeF size = renderer.defaultSize();
    const QRectF view = renderer.viewBoxF();
    // With viewBox="-6 -62 12 80" at a size of 24 by 160 the corner is (-12, -124), which leaves
    // the view box's origin at 0, 0. For an empty view box the result is not used.
    const QPointF corner(view.left() * size.width() / view.width(),
                         view.top() * size.height() / view.height());
    const QRectF sheet(view.isEmpty() ? QPointF() : corner, size);
    painter.setPen(Qt::NoPen);
    // A transparent brush still has a solid style, so add() records the sheet; with Qt::NoBrush it
    // would be skipped.
    painter.setBrush(Qt::transparent);
    painter.drawRect(sheet);
    renderer.render(&painter, sheet);
    painter.end();
    return device.shapes();
}

} // namespace movie
