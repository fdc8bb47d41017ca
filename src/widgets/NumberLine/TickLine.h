#pragma once

#include "platform/clips/Clip.h"

namespace widgets {

// What the number lines share: a line of 546 points with ticks on the 501 in its middle.
namespace tickLine {

constexpr double Length = 546;
constexpr double FirstTick = 20;
constexpr double TickY = 8;

// Whole points between two ticks, for a line that is so many steps long.
int spacing(double steps);

// Empties the widget and draws the line; what is white has a shade.
void begin(display::DisplayObject& widget, const QColor& colour);
// The tick is found again by the value that its name ends with.
clips::Clip& addTick(display::DisplayObject& widget, double x, const QString& value, const QColor& colour);
display::DisplayObject* tick(const display::DisplayObject& widget, const QString& value);

} // namespace tickLine

} // namespace widgets
