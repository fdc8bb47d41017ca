/*
 * Lays parts out from left to right around a shared axis at y = 0. RowBox calculates its parts
 * before placing them, because each x depends on the widths before it; PaddedBox then widens the
 * finished row and places the parts again.
 */
#include "plumeris/mathml/formula/RowBoxes.h"

#include "plumeris/mathml/formula/Numbers.h"

namespace formula {

namespace {

int paddedLength(const QString& text, double base)
{
    const qsizetype percent = text.indexOf('%');
    // "150%" of 20 gives 30; without "%", "150" gives 150.
    return percent < 0 ? wholeNumber(text) : int(wholeNumber(text.first(percent)) / 100.0 * int(base));
}

} // namespace

double RowBox::placeParts(double x, double y)
{
    for (const auto& part : parts) {
        part->origin = {x, y};
        x += part->width;
    }
    return x;
}

void RowBox::calculate(const Setting& setting)
{
    for (const auto& part : parts)
        part->calculate(setting);
    width = placeParts(0);
    if (parts.empty())
        return;
    // Starting from the first part instead of 0 keeps the axis out of the extent when no part
    // touches it.
    top = parts.front()->top;
    double lowest = parts.front()->bottom();
    for (const auto& part : parts) {
        top = qMin(top, part->top);
        lowest = qMax(lowest, part->bottom());
    }
    height = lowest - top;
}

SpaceBox::SpaceBox(int spaceWidth, int spaceHeight)
{
    width = spaceWidth;
    height = spaceHeight;
    top = -height / 2;
}

void PaddedBox::calculate(const Setting& setting)
{
    RowBox::calculate(setting);
    // All four are read before width and height change, so percentages refer to the bare content.
    const int before = qMax(0, paddedLength(lspaceS, width));
    const int whole = paddedLength(widthS, width);
    const int below = qMax(0, paddedLength(depthS, height));
    const int high = paddedLength(heightS, height);

    width = qMax(width + before, double(whole));
    height += below;
    // With content 20 high, depth 5 and height 30, the row grows to 25, then 30, and the parts
    // move down by 5.
    const int above = qMax(0, int(high - height));
    height += qMax(0.0, high - height);
    placeParts(before, above);
}

} // namespace formula
