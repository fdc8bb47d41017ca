#pragma once

#include "platform/display/Component.h"
#include "plumeris/mathml/formula/Formula.h"

namespace render {

// A drawn formula, all in one colour. Lets touches through.
class FormulaPart : public display::Component
{
    Q_OBJECT

public:
    explicit FormulaPart(const formula::Formula& formula, const QColor& colour);

    void setColour(const QColor& colour);
    // Where the baseline of its main line lies, from the top.
    double baseline() const { return m_formula.baseline(); }

protected:
    QSizeF measure() override { return m_formula.size(); }
    QRectF drawingArea() const override { return {{0, 0}, m_formula.size()}; }
    void draw(QPainter& painter) override { m_formula.paint(painter, m_colour); }

private:
    formula::Formula m_formula;
    QColor m_colour;
};

} // namespace render
