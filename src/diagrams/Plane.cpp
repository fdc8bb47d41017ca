/*
 * Turns units of a coordinate plane into points of the screen and labels the ticks of axis
 * pictures. at() does the conversion for line() and curve(), which reckon in units until their
 * last step, while slopeAngle() takes a line that is already on the screen. tickStep() gives a
 * step for labelTicks(), and an intercept is divided by such a step before it is drawn.
 */
#include "diagrams/Plane.h"

#include "platform/clips/TextPart.h"
#include "platform/values/Numbers.h"
#include "widgets/parts/Parts.h"

#include <QtMath>
#include <cmath>

namespace diagrams {

QPointF Plane::at(double x, double y) const
{
    return origin + QPointF(widgets::bounded(unit * x), -widgets::bounded(unit * y));
}

std::optional<QLineF> Plane::line(double slope, double intercept) const
{
    // Where the line leaves the square above or below, its end moves to the crossing with that
    // side. For slope 2 and intercept 3, x = -10 gives y = -17, so the end is ((-10 - 3) / 2, -10)
    // = (-6.5, -10). A level line outside divides by zero, and its infinite x is refused below.
    const auto end = [&](double x) {
        const double y = slope * x + intercept;
        const double inside = std::clamp(y, -reach, reach);
        return y == inside ? QPointF(x, y) : QPointF((inside - intercept) / slope, inside);
    };
    const QPointF left = end(-reach);
    const QPointF right = end(reach);
    // The ends of a line that never comes in lie beside the square. NaN does not compare.
    const double edge = reach + 0.001;
    const bool isInside = std::abs(left.x()) <= edge && std::abs(right.x()) <= edge;
    return isInside ? std::optional(QLineF(at(left.x(), left.y()), at(right.x(), right.y()))) : std::nullopt;
}

QPainterPath Plane::curve(const Function& y, double height, double gap) const
{
    constexpr int steps = 100;
    // Each step is a fiftieth of the reach, and step 50 falls exactly on 0, where the gap is cut.
    const auto x = [&](int step) { return reach * (2 * step - steps) / steps; };
    QPainterPath path;
    for (int step = 0; step < steps; ++step) {
        const double left = x(step) == 0 ? gap : x(step);
        const double right = x(step + 1) == 0 ? -gap : x(step + 1);
        const double start = y(left);
        const double end = y(right);
        const bool isSeen = std::min(start, end) <= height && std::max(start, end) >= -height;
        if (std::isnan(start) || std::isnan(end) || !isSeen)
            continue;
        const QPointF from = at(left, start);
        // After the gap or a piece left out, the path starts anew instead of bridging it.
        if (path.isEmpty() || path.currentPosition() != from)
            path.moveTo(from);
        path.lineTo(at(right, end));
    }
    return path;
}

double slopeAngle(const QLineF& line)
{
    if (line.dx() == 0)
        return line.dy() < 0 ? -90 : 90;
    // Both directions give the same quotient, so (10, -10) and (-10, 10) are both -45.
    return qRadiansToDegrees(std::atan(line.dy() / line.dx()));
}

void labelTicks(const display::DisplayObject& axes, const TickValue& value)
{
    for (int arm = 1; arm <= 4; ++arm) {
        for (int tick = 1; tick <= 10; ++tick) {
            const QString name = QStringLiteral("tick%1_%2_mc.tick_txt").arg(arm).arg(tick);
            if (auto* field = axes.find<clips::TextPart>(name))
                field->setText(numbers::toText(numbers::cleaned(value(arm, tick))));
        }
    }
}

void labelTicks(const display::DisplayObject& axes, double step)
{
    labelTicks(axes, [step](int arm, int tick) { return arm <= 2 ? tick * step : -tick * step; });
}

double tickStep(double value)
{
    // At least 1, so callers can divide by it: 10 gives 1, 11 gives 2 and 25 gives 3.
    return std::floor(std::abs(value) / 11) + 1;
}

} // namespace diagrams
