/*
 * Shows a parsed formula at its own size; a new colour needs a repaint but no new measuring.
 */
#include "render/components/FormulaPart.h"

namespace render {

FormulaPart::FormulaPart(const formula::Formula& formula, const QColor& colour)
    : m_formula(formula)
    , m_colour(colour)
{
    setTouchable(false);
}

void FormulaPart::setColour(const QColor& colour)
{
    m_colour = colour;
    drawingChanged();
}

} // namespace render
