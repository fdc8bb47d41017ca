/*
 * Hands styles and drawing down the tree of boxes, adding up the origins on the way.
 */
#include "plumeris/mathml/formula/Box.h"

namespace formula {

void Box::copyParentStyle(const Style& parent)
{
    style.inherit(parent);
    for (const auto& part : parts)
        part->copyParentStyle(styleFor(*part));
}

void Box::draw(Drawing& drawing, const QPointF& at) const
{
    for (const auto& part : parts)
        drawWithBackground(*part, drawing, at);
}

double Box::lineThickness(double written, double share, double ofHeight) const
{
    // With a share of 0.03, a height of 20 gives 1 instead of 0.6, 100 gives 3, and 200 gives 4
    // instead of 6.
    return written != 0 ? written : qBound(1.0, share * ofHeight, 4.0);
}

void Box::drawWithBackground(const Box& part, Drawing& drawing, const QPointF& parentOrigin)
{
    const QPointF at = parentOrigin + part.origin;
    if (!part.style.bgcolor.isEmpty())
        drawing.background({at.x() + part.left, at.y() + part.top, part.width, part.height},
                           colorNumber(part.style.bgcolor));
    part.draw(drawing, at);
}

} // namespace formula
