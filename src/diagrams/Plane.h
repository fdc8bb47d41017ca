#pragma once

#include "platform/display/DisplayObject.h"

#include <QLineF>

namespace diagrams {

using Function = std::function<double(double)>;

// A square piece of the coordinate plane around the origin, as it lies on the screen. Points are given in
// units, y upward; what is drawn is in points of the screen.
struct Plane
{
    QPointF origin = {};
    double unit = 20;
    double reach = 10; // units from the origin to each side

    QPointF at(double x, double y) const;
    // The part of y = slope · x + intercept within the square, from left to right; none when it runs past.
    std::optional<QLineF> line(double slope, double intercept) const;
    // A curve over the whole width, without the pieces that lie wholly above or below a height. It breaks off
    // that far on each side of x = 0.
    QPainterPath curve(const Function& y, double height, double gap = 0) const;
};

// Degrees between -90 and 90, clockwise, whichever way the line runs; only of a vertical one does it matter.
double slopeAngle(const QLineF& line);

// The axes of pictures have named ticks, counted outward from 1 on each arm. Arms 1 and 2 are the positive
// ones, 3 and 4 the negative ones. Writes values at the ticks that a picture has.
using TickValue = std::function<double(int arm, int tick)>;
void labelTicks(const display::DisplayObject& axes, const TickValue& value);
void labelTicks(const display::DisplayObject& axes, double step);
// So that a value finds room on axes of ten ticks.
double tickStep(double value);

} // namespace diagrams
