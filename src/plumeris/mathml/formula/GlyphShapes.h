#pragma once

#include "plumeris/mathml/formula/Drawing.h"

#include <QRectF>

#include <span>

// How the operators look that no font draws well enough.
namespace formula::shapes {

// Where one glyph is drawn.
struct Canvas
{
    Drawing& drawing;
    QRectF box;
    double inset; // of the ends, in pixels
    QRgb color;
};

// One step of a path: x as a share of the width and a number of insets, y as a share of the height.
// A curve takes two steps: its control point, then its end.
struct Step
{
    enum Kind { Move, Line, Control } kind;
    double x, y;
    double insets = 0;
};

void strokeSteps(const Canvas& canvas, std::span<const Step> steps, double thickness, double shift);

// The heads of arrows; a harpoon has one barb only.
enum Heads { NoHead = 0, RightUpper = 1, RightLower = 2, LeftUpper = 4, LeftLower = 8 };
void arrow(const Canvas& canvas, int heads);
void primes(const Canvas& canvas, int count);
void circledMinus(const Canvas& canvas);
void circledTimes(const Canvas& canvas);

// What an integral carries at its middle.
enum class Decoration {
    None,
    Circle,
    WideCircle,
    WidestCircle,
    CircleDown,
    CircleUp,
    LowerHalfUp,
    UpperHalfDown,
    Bar
};
void integrals(const Canvas& canvas, int count, double step, Decoration decoration, bool mirrored);

void sum(const Canvas& canvas);
void product(const Canvas& canvas);
void coproduct(const Canvas& canvas);
void intersection(const Canvas& canvas);
void unite(const Canvas& canvas);

} // namespace formula::shapes
