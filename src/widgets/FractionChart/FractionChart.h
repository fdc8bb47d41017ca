#pragma once

#include "render/IWidget.h"

namespace widgets {

// A circle with equal parts of which some are filled; or, once an angle was given, with one sector and a
// formula in it.
class FractionChart : public render::IWidget
{
    Q_OBJECT

public:
    void initialise() override;

    const display::PropertyTable& properties() const override;

private:
    // The file gives the part of the circle that stays empty.
    void setRadian(double radian);
    void drawFraction(display::Graphics& graphics) const;
    void drawAngle(display::Graphics& graphics) const;
    void addFormula();

    double m_numerator = 0;
    double m_denominator = 0;
    QColor m_fillValueColor = QColor(0xFF, 0x80, 0x80);
    QString m_colorSet;
    double m_sweep = 0; // in degrees; 0 shows a fraction
    QString m_radianText;
};

} // namespace widgets
