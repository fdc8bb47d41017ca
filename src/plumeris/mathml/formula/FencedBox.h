#pragma once

#include "plumeris/mathml/formula/RowBoxes.h"

namespace formula {

// A row between two fences, drawn as strokes as high as the row. A fence text that is not known leaves its
// place empty.
class FencedBox : public RowBox
{
public:
    QString open = "(";
    QString close = ")";
    double linethickness = 0;

    void calculate(const Setting& setting) override;
    void draw(Drawing& drawing, const QPointF& at) const override;

private:
    double m_openWidth = 0;
    double m_closeWidth = 0;
};

} // namespace formula
