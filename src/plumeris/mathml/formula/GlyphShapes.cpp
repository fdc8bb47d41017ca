/*
 * Turns glyphs into strokes and fills on a Drawing, measured from the box of a Canvas and so
 * growing with it. strokeSteps plays back a table of steps, while the other entry points compute
 * their outlines. Integrals gather all their signs in two paths, strokes and balls, before
 * anything is drawn; product and coproduct share one helper, as do intersection and union. Nothing
 * is kept between calls.
 */
#include "plumeris/mathml/formula/GlyphShapes.h"

#include <QPolygonF>

namespace formula::shapes {

namespace {

void line(const Canvas& canvas, const QPointF& from, const QPointF& to, double thickness,
          Qt::PenCapStyle cap = Qt::RoundCap)
{
    QPainterPath path(from);
    path.lineTo(to);
    canvas.drawing.stroke(path, thickness, canvas.color, cap);
}

// One integral sign in the rectangle given, its strokes and the balls at its ends; seen in a mirror, it is
// narrower and lower.
void addIntegral(QPainterPath& path, QPainterPath& balls, const QRectF& box, bool mirrored)
{
    // Mirrored, the sign takes 0.8 of the height and half the width, but hooks and balls keep the
    // size they have from the full width.
    const double height = mirrored ? 0.8 * box.height() : box.height();
    const double width = mirrored ? box.width() / 2 : box.width();
    const double top = mirrored ? box.top() + int(height * 0.2 * 3 / 7) : box.top();
    const double hook = 0.1 * box.width();
    // Control points this far to either side of the middle make two curves part, which thickens
    // the stem. At a height of 60 it is 2, and each curve bows out by half of that, 1 pixel.
    const double bulge = 0.1 * height / 3;
    const auto at = [&](double x, double y) {
        return QPointF(mirrored ? box.right() - x : box.left() + x, top + y);
    };
    const auto ball = [&](double x, double y) { balls.addEllipse(at(x, y), hook / 2, hook / 2); };

    const QPointF upper = at(width - 2 * hook, hook);
    const QPointF lower = at(2 * hook, height - hook);
    path.moveTo(at(width, hook));
    path.quadTo(at(width - hook, 0), upper);
    path.quadTo(at(width / 2 + bulge, height / 2), lower);
    path.moveTo(upper);
    path.quadTo(at(width / 2 - bulge, height / 2), lower);
    path.moveTo(upper);
    path.lineTo(lower);
    path.quadTo(at(hook, height), at(0, height - hook));
    ball(width - hook / 2, hook);
    ball(hook / 2, height - hook);
}

void decorate(const Canvas& canvas, Decoration decoration, double signWidth, double thickness)
{
    const QPointF centre = canvas.box.center();
    const double radius = signWidth / 3;
    QPainterPath path;
    // Angles count anticlockwise from the right, so starting at 180 with a sweep of 180 goes
    // through the bottom and gives the lower half.
    const auto halfCircle = [&](double from, double sweep) {
        const QRectF circle(centre - QPointF(radius, radius), QSizeF(2 * radius, 2 * radius));
        path.arcMoveTo(circle, from);
        path.arcTo(circle, from, sweep);
    };
    // An arrowhead at the right end of the circle. With down = 1 the tip lies a pixel below the
    // centre and the barbs rise half a radius above it; -1 turns this over.
    const auto head = [&](int down) {
        const QPointF tip = centre + QPointF(radius, down);
        line(canvas, tip, centre + QPointF(1.5 * radius, -down * radius / 2), 1.7 * thickness);
        line(canvas, tip, centre + QPointF(0.5 * radius, -down * radius / 2), 1.7 * thickness);
    };

    switch (decoration) {
    case Decoration::None:
        return;
    case Decoration::WideCircle:
        path.addEllipse(centre, 1.33 * signWidth / 4, signWidth / 4);
        break;
    case Decoration::WidestCircle:
        path.addEllipse(centre, 1.66 * signWidth / 4, signWidth / 4);
        break;
    case Decoration::LowerHalfUp:
        halfCircle(180, 180);
        break;
    case Decoration::UpperHalfDown:
        halfCircle(0, 180);
        break;
    case Decoration::Bar:
        line(canvas, centre + QPointF(signWidth / 4, 0), centre - QPointF(signWidth / 4, 0), 2 * thickness);
        return;
    default:
        path.addEllipse(centre, radius, radius);
    }
    canvas.drawing.stroke(path, thickness, canvas.color);
    if (decoration == Decoration::CircleDown || decoration == Decoration::UpperHalfDown)
        head(1);
    if (decoration == Decoration::CircleUp || decoration == Decoration::LowerHalfUp)
        head(-1);
}

// The product sign; upside down it is the coproduct.
void productOrCoproduct(const Canvas& canvas, bool upsideDown)
{
    const QRectF& box = canvas.box;
    const double height = 0.9 * box.height();
    const double top = box.top() + int(height * 0.1 * 3 / 7);
    // A height of 60 gives 4 for both unit and thickness; at 15 the unit is 1 but the thickness
    // stays at 2.
    const double unit = qMin(height / 15, 5.0);
    const double thickness = qBound(2.0, unit, 5.0);
    const double upper = top + 2 * unit;
    const double lower = top + height - unit;
    const double barY = upsideDown ? lower : upper;
    const double footY = upsideDown ? upper : lower;

    line(canvas, {box.right(), barY}, {box.left(), barY}, thickness, Qt::FlatCap);
    for (const double share : {0.2, 0.8}) {
        const double x = box.left() + share * box.width();
        line(canvas, {x, upper}, {x, lower}, 2 * thickness, Qt::FlatCap);
        line(canvas, {x - unit, footY}, {x + unit, footY}, thickness, Qt::SquareCap);
    }
}

void arch(const Canvas& canvas, bool opensUpwards)
{
    const double thickness = 0.2 * canvas.box.width();
    // The stroke is centred on this rectangle and reaches half its thickness beyond it, which
    // leaves as much again free inside the box.
    const QRectF inner = canvas.box.adjusted(thickness, thickness, -thickness, -thickness);
    const double diameter = inner.width();
    QPainterPath path;
    if (opensUpwards) {
        path.moveTo(inner.topLeft());
        path.arcTo({inner.left(), inner.bottom() - diameter, diameter, diameter}, 180, 180);
        path.lineTo(inner.topRight());
    } else {
        path.moveTo(inner.bottomLeft());
        path.arcTo({inner.left(), inner.top(), diameter, diameter}, 180, -180);
        path.lineTo(inner.bottomRight());
    }
    canvas.drawing.stroke(path, thickness, canvas.color, Qt::FlatCap);
}

} // namespace

// Expects the steps to begin with a Move and a Control to be followed by a Line, which then
// becomes the end of a curve. Of two Controls in a row the second would win.
void strokeSteps(const Canvas& canvas, std::span<const Step> steps, double thickness, double shift)
{
    const QRectF& box = canvas.box;
    QPainterPath path;
    QPointF control;
    bool curve = false;
    for (const Step& step : steps) {
        // Shares grow with the box, while insets and shift are pixels. The right end with -1
        // insets, a width of 20, an inset of 2 and a shift of 3 lies 21 from the left edge.
        const QPointF point(box.left() + step.x * box.width() + step.insets * canvas.inset + shift,
                            box.top() + step.y * box.height());
        if (step.kind == Step::Move)
            path.moveTo(point);
        else if (step.kind == Step::Control)
            control = point;
        else if (curve)
            path.quadTo(control, point);
        else
            path.lineTo(point);
        curve = step.kind == Step::Control;
    }
    canvas.drawing.stroke(path, thickness, canvas.color);
}

void arrow(const Canvas& canvas, int heads)
{
    const QRectF& box = canvas.box;
    const double inset = canvas.inset;
    const double axis = box.top() + 0.55 * box.height();
    QPainterPath path;
    path.moveTo(box.left() + inset + 6, axis);
    path.lineTo(box.right() - inset + 2, axis);
    // A barb runs back from its tip at 45 degrees, two insets along and two across. With an inset
    // of 3 that is 6 pixels each way, however long the shaft.
    const auto barb = [&](double tip, double across, double down) {
        path.moveTo(tip, axis);
        path.lineTo(tip + across, axis + down);
    };
    if (heads & RightUpper)
        barb(box.right() - inset, -2 * inset, -2 * inset);
    if (heads & RightLower)
        barb(box.right() - inset, -2 * inset, 2 * inset);
    if (heads & LeftUpper)
        barb(box.left() + inset, 2 * inset, -2 * inset);
    if (heads & LeftLower)
        barb(box.left() + inset, 2 * inset, 2 * inset);
    canvas.drawing.stroke(path, 0.1 * box.height(), canvas.color);
}

void primes(const Canvas& canvas, int count)
{
    const QRectF& box = canvas.box;
    // count must not be 0. A stroke leans from the upper right of its share to the lower left: in
    // a width of 30, the first of three goes from x = 10 to x = 0.
    const double step = box.width() / count;
    for (int i = 0; i < count; ++i)
        line(canvas, {box.left() + (i + 1) * step, box.top() + box.height() / 3},
             {box.left() + i * step, box.top() + 2 * box.height() / 3}, 0.03 * box.height());
}

void circledMinus(const Canvas& canvas)
{
    const double radius = canvas.box.width() / 2 - 2;
    const QPointF centre(canvas.box.center().x(), canvas.box.top() + 0.55 * canvas.box.height());
    QPainterPath path(centre - QPointF(radius, 0));
    path.lineTo(centre + QPointF(radius, 0));
    path.addEllipse(centre, radius, radius);
    canvas.drawing.stroke(path, 0.04 * canvas.box.height(), canvas.color);
}

void circledTimes(const Canvas& canvas)
{
    const double radius = canvas.box.width() / 2 - 2;
    // A little less than the radius over the root of 2, so that the cross ends just within the
    // circle: a radius of 14.4 gives arms of 10, which end 14.14 from the centre.
    const double arm = radius / 1.44;
    const QPointF centre(canvas.box.center().x(), canvas.box.top() + 0.55 * canvas.box.height());
    QPainterPath path;
    path.addEllipse(centre, radius, radius);
    path.moveTo(centre - QPointF(arm, arm));
    path.lineTo(centre + QPointF(arm, arm));
    path.moveTo(centre + QPointF(arm, -arm));
    path.lineTo(centre + QPointF(-arm, arm));
    canvas.drawing.stroke(path, 0.04 * canvas.box.height(), canvas.color);
}

void integrals(const Canvas& canvas, int count, double step, Decoration decoration, bool mirrored)
{
    QRectF sign = canvas.box;
    // Takes off what GlyphBox::calculate added for further signs: a width of 20 with two signs 4
    // apart leaves 16 for each.
    sign.setWidth(sign.width() - (count - 1) * step);
    QPainterPath path;
    QPainterPath balls;
    // Where balls overlap, the default odd-even rule would leave holes.
    balls.setFillRule(Qt::WindingFill);
    for (int i = 0; i < count; ++i)
        addIntegral(path, balls, sign.translated(i * step, 0), mirrored);
    const double thickness = (mirrored ? 0.8 : 1) * sign.height() / 45;
    path.addPath(balls);
    canvas.drawing.stroke(path, thickness, canvas.color);
    canvas.drawing.fill(balls, canvas.color);
    // Gets the width of one sign but centres on the whole canvas, so a circle lies across the
    // middle of the group.
    decorate(canvas, decoration, sign.width(), thickness);
}

void sum(const Canvas& canvas)
{
    const double w = canvas.box.width();
    const double h = 0.9 * canvas.box.height();
    const double thin = qMax(1.0, 0.02 * h);
    const double thick = 3 * thin;
    const double serif = h / 6;
    // Runs from the upper serif along the top, down the left side, along the bottom and back up
    // inside. With h = 100, the upper bar lies from 6 to 8 and the lower one from 94 to 100.
    const QPolygonF outline{{w, thick + serif},
                            {w, thick},
                            {0, thick},
                            {w / 2 + 0.7 * thin, thick + h / 2},
                            {0, h},
                            {w, h},
                            {w, h - serif},
                            {w - thick, h - thick},
                            {thick, h - thick},
                            {w / 2 + thick, h / 2},
                            {thick, thick + thin},
                            {w - thick, thick + thin}};
    QPainterPath path;
    path.addPolygon(outline.translated(canvas.box.topLeft() + QPointF(0, int(h * 0.1 * 3 / 7))));
    canvas.drawing.fill(path, canvas.color);
    canvas.drawing.stroke(path, 1, canvas.color);
}

void product(const Canvas& canvas)
{
    productOrCoproduct(canvas, false);
}

void coproduct(const Canvas& canvas)
{
    productOrCoproduct(canvas, true);
}

void intersection(const Canvas& canvas)
{
    arch(canvas, false);
}

void unite(const Canvas& canvas)
{
    arch(canvas, true);
}

} // namespace formula::shapes
