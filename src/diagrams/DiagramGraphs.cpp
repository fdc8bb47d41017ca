/*
 * Turns question data into three curves and draws each on its own small plane. The chosen family
 * supplies a function that reads a plane's numbers into a Curve, and outline converts that into a
 * path. Some families take the planes in order, while others first look up in the answers which of
 * the question's curves belongs there. The family has to be set before the drawing, since nothing
 * is redrawn afterwards.
 */
#include "diagrams/DiagramGraphs.h"

#include "diagrams/Plane.h"

#include <cmath>

namespace diagrams {

void DiagramGraphs::setTypeOfGraph(const QString& family)
{
    // An empty name keeps the family chosen earlier.
    if (!family.isEmpty())
        m_family = family;
}

const render::SubTypeOperations& DiagramGraphs::operations() const
{
    static const auto table =
        render::SubTypeOperations().operation("setTypeOfGraph", &DiagramGraphs::setTypeOfGraph);
    return table;
}

const DiagramGraphs::Family& DiagramGraphs::family() const
{
    constexpr int fixed = -1;
    static const Family multiple{&DiagramGraphs::curveOn, 6, 6};
    static const QHash<QString, Family> families{
        {"StraightLine", {&DiagramGraphs::lineOn, 6, 6}},
        {"Parabola", {&DiagramGraphs::parabolaOn, 7, 8}},
        {"CubicGraph", {&DiagramGraphs::cubicOn, 10, 10}},
        {"ExponentialCurve", {&DiagramGraphs::exponentialOn, 11, 12}},
        {"Hyperbola", {&DiagramGraphs::hyperbolaOn, fixed, fixed}},
        {"Circle", {&DiagramGraphs::circleOn, fixed, fixed}}};
    // A name that is not in the table, the initial empty one included, falls back to curves that
    // state their own kind.
    const auto found = families.constFind(m_family);
    return found == families.constEnd() ? multiple : *found;
}

QStringList DiagramGraphs::axisNames() const
{
    const Family& shown = family();
    if (shown.firstName < 0)
        return {"x", "y"};
    // Different places mean one text for each axis, as with 7 and 8 for the parabolas; equal
    // places mean one text that is split into both names.
    if (shown.firstName != shown.secondName)
        return {model().text.value(shown.firstName), model().text.value(shown.secondName)};
    return Texts(model().text.value(shown.firstName));
}

int DiagramGraphs::chosenFor(int plane) const
{
    // Counted from 1. The clamp comes before the cast and keeps the places worked out from it
    // small; 0 leads the callers to places before the first, where value() finds nothing.
    return int(std::clamp(Texts(model().answersEnglish.value(plane)).number(0), 0.0, 1000.0));
}

DiagramGraphs::Curve DiagramGraphs::lineOn(int plane) const
{
    return {Kind::Line, list(plane).number(0), list(plane).number(1)};
}

// Four data for each of three parabolas, but all the linear terms in one.
DiagramGraphs::Curve DiagramGraphs::parabolaOn(int plane) const
{
    const int chosen = chosenFor(plane);
    // The constant term stands at this place and the direction right after it: the second parabola
    // has them at 6 and 7. The linear term goes by the plane, not by the chosen curve.
    const int first = chosen == 1 ? 2 : chosen == 2 ? 6 : 10;
    return {Kind::Parabola, data(first + 1) == "up" ? 1.0 : -1.0, list(16).number(plane + 1), number(first)};
}

// Given by where it meets the axes.
DiagramGraphs::Curve DiagramGraphs::cubicOn(int plane) const
{
    const double root = number(2 * plane);
    const double height = number(2 * plane + 1);
    // Solves a * root³ + height = 0 for a. A root of 2 and a height of 8 give a = -1, so y = -x³ +
    // 8, which is 0 at x = 2.
    return {Kind::Cubic, -height / std::pow(root, 3), height};
}

DiagramGraphs::Curve DiagramGraphs::exponentialOn(int plane) const
{
    const Texts numbers = list(plane);
    // The length of the first number's text decides on the shift: "2" is shifted, "0.5" and "-2"
    // are not.
    return {Kind::Exponential, numbers.number(0), numbers.number(1), 0, numbers.text(0).size() == 1};
}

DiagramGraphs::Curve DiagramGraphs::hyperbolaOn(int plane) const
{
    // The curves' numbers lie four places apart: 1, 2 and 3 read the data at 2, 6 and 10.
    return {Kind::Hyperbola, number(4 * chosenFor(plane) - 2)};
}

DiagramGraphs::Curve DiagramGraphs::circleOn(int plane) const
{
    // Three data for each circle, centre x, centre y and radius: the second one has them at 3, 4
    // and 5.
    const int first = 3 * (chosenFor(plane) - 1);
    return {Kind::Circle, number(first), number(first + 1), number(first + 2)};
}

// Three numbers, then the kind.
DiagramGraphs::Curve DiagramGraphs::curveOn(int plane) const
{
    const Texts numbers = list(plane);
    const double kind = numbers.number(3);
    // The upper bound leaves out circles, which can't be chosen this way. Whatever is out of range
    // becomes None and gives an empty path.
    const bool isKnown = kind >= 1 && kind <= int(Kind::Hyperbola);
    return {isKnown ? Kind(int(kind)) : Kind::None, numbers.number(0), numbers.number(1), numbers.number(2),
            numbers.text(0).size() == 1};
}

QPainterPath DiagramGraphs::outline(const Curve& curve)
{
    const auto [kind, a, b, c, isShifted] = curve;
    const Plane wide;
    QPainterPath path;
    switch (kind) {
    case Kind::None:
        break;
    case Kind::Line:
        if (const auto line = wide.line(a, b)) {
            path.moveTo(line->p1());
            path.lineTo(line->p2());
        }
        break;
    case Kind::Parabola:
        return wide.curve([=](double x) { return a * x * x + b * x + c; }, 10);
    case Kind::Cubic:
        return Plane{.unit = 39, .reach = 5}.curve([=](double x) { return a * x * x * x + b; }, 5);
    case Kind::Exponential: {
        // The sign is kept apart from the power, because a negative base has no real value at
        // fractional exponents: a = -2 and b = 1 give -8 at x = 3. An a of 0 makes each value NaN.
        const double sign = a < 0 ? -1 : a > 0 ? 1 : qQNaN();
        const QPointF origin = isShifted ? QPointF(-2, -5) : QPointF();
        return Plane{.origin = origin, .unit = 40, .reach = 5}.curve(
            [=](double x) { return sign * std::pow(std::abs(a), b * x); }, 4.9);
    }
    case Kind::Hyperbola:
        return wide.curve([=](double x) { return a / x; }, 10, 0.01);
    case Kind::Circle: {
        // addEllipse takes the radius in drawing units, so c is multiplied by the plane's unit.
        const double radius = widgets::bounded(wide.unit * c);
        path.addEllipse(wide.at(a, b), radius, radius);
    }
    }
    return path;
}

void DiagramGraphs::initialise()
{
    static const QRgb colours[]{0xFF0000, 0x00FF00, 0xFF00FF};
    static const double windows[]{-6, 265, 535};
    constexpr double scale = 0.55;
    const Family& shown = family();
    const QStringList names = axisNames();
    for (int plane = 0; plane < 3; ++plane) {
        const double x = 270 * plane;
        auto& window = widget().make<DisplayObject>();
        window.setTouchable(false);
        // Cuts off the parts of a curve that run beyond its plane. The axes below are added to the
        // widget itself, so this mask does not cut them or their names.
        window.setMask(QRectF(windows[plane], 34, 224, 223));
        DisplayObject& grid = widgets::addArtwork(window, "graphs", "grid", {106 + x, 145});
        grid.setScales(scale, scale);
        // A child of the grid, so it shares the grid's scale and origin and the two stay aligned.
        auto& curve = grid.make<DisplayObject>();
        curve.setName("curve");
        curve.graphics().lineStyle(5, QColor::fromRgb(colours[plane]));
        // Kept in a variable because its kind also decides the scale of the tick labels below.
        const Curve drawn = (this->*shown.curve)(plane);
        curve.graphics().drawPath(outline(drawn));

        DisplayObject& axes = widgets::addArtwork(widget(), "graphs", "axes", {-26 + x, 7});
        axes.setTouchable(false);
        axes.setScales(scale, scale);
        // These two are drawn twice as large.
        labelTicks(axes, drawn.kind == Kind::Cubic || drawn.kind == Kind::Exponential ? 0.5 : 1);
        writeHtml(axes, "xtxt", names.value(0));
        writeHtml(axes, "ytxt", names.value(1));
    }
}

} // namespace diagrams
