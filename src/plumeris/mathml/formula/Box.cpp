#include "plumeris/mathml/formula/Box.h"

#include <algorithm>

namespace formula {

void Box::copyParentStyle(const Style& parent)
{
    style.inherit(parent);
    for (const auto& part : parts)
        part->copyParentStyle(styleFor(*part));
}

void Box::resizeFromParent(Box& parent, const Box& row)
{
    constexpr double share = 0.8;
    const auto isParent = [&](const auto& part) { return part.get() == &parent; };
    const auto found = std::find_if(row.parts.begin(), row.parts.end(), isParent);
    if (found == row.parts.end() || std::next(found) == row.parts.end())
        return;
    const Box& next = **std::next(found);
    const double above = (parent.origin.y() + parent.top) - (next.origin.y() + next.top);
    const double below = (next.origin.y() + next.bottom()) - (parent.origin.y() + parent.bottom());
    if (above <= 0 || below <= 0)
        return;
    const double growth = share * qMin(above, below);
    for (Box* box : {&parent, this}) {
        box->top -= growth;
        box->height += 2 * growth;
    }
    parent.moveMyChildren();
}

void Box::draw(Drawing& drawing, const QPointF& at) const
{
    for (const auto& part : parts)
        drawWithBackground(*part, drawing, at);
}

double Box::lineThickness(double written, double share, double ofHeight) const
{
    return written != 0 ? written : qBound(1.0, share * ofHeight, 4.0);
}

void Box::drawWithBackground(const Box& part, Drawing& drawing, const QPointF& parentOrigin)
{
    const QPointF at = parentOrigin + part.origin;
    if (!part.style.bgcolor.isEmpty()) {
        QPainterPath area;
        area.addRect(at.x() + part.left, at.y() + part.top, part.width, part.height);
        drawing.fill(area, colorNumber(part.style.bgcolor));
    }
    part.draw(drawing, at);
}

} // namespace formula
