#pragma once

#include "plumeris/mathml/formula/Drawing.h"
#include "plumeris/mathml/formula/Style.h"

#include <QPointF>

#include <memory>
#include <vector>

namespace formula {

// What all boxes of one formula are laid out with.
struct Setting
{
    Measure measure;
    bool rtl = false;
};

// One element of a formula. A box knows its extent around its own origin, a point on the axis on which
// neighbours are aligned, and where the origins of its parts lie from there; so moving a box costs nothing.
class Box
{
public:
    virtual ~Box() = default;

    Style style;
    std::vector<std::unique_ptr<Box>> parts;

    // Set by calculate, but for the origin, which the box around it sets.
    QPointF origin; // from the origin of the box around it
    double left = 0;
    double top = 0; // above the axis, so mostly negative
    double width = 0;
    double height = 0;

    double bottom() const { return top + height; }

    // Takes what is unset from the style around, and hands on to the parts.
    virtual void copyParentStyle(const Style& parent);
    // Lays the parts out, then sets this box's extent.
    virtual void calculate(const Setting& setting) = 0;
    // Widens a stretchy operator that is part of an over or under box, once that box has its width.
    virtual void stretchTo(double /*parentWidth*/, const Setting&) {}
    // Places the parts again after one of them has changed its size.
    virtual void moveMyChildren() {}
    // Draws the box with its origin at this point.
    virtual void draw(Drawing& drawing, const QPointF& at) const;

protected:
    // The style that one part inherits from.
    virtual Style styleFor(const Box& /*part*/) const { return style; }
    QRgb color() const { return colorNumber(style.color); }
    // The thickness of bars and roots: as written, or in proportion to the height.
    double lineThickness(double written, double share, double ofHeight) const;
    static void drawWithBackground(const Box& part, Drawing& drawing, const QPointF& parentOrigin);
};

} // namespace formula
