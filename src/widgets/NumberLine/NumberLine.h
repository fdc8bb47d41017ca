#pragma once

#include "render/IWidget.h"
#include "widgets/parts/Parameters.h"

namespace widgets {

// A number line to look at. Scripts let hops run along it from the current number to the answer.
class NumberLine : public render::IWidget
{
    Q_OBJECT

public:
    void initialise() override;
    // Goes on from hop to hop; each run draws over those before it.
    void showCurves();
    // A dot where the number lies; at the nearer end when it lies beside the line. But a fraction that lies
    // beside it, or between ticks that are 1 or more apart, is a share of the line: 0.7 marks the 2.7 of 2 to
    // 3 and the 7 of 0 to 10.
    void DrawSpot(double value);

    const display::PropertyTable& properties() const override;

private:
    // Numbers at the beginning of a text.
    template <double NumberLine::*Member>
    void read(const QString& text);
    int spacing() const; // of the ticks
    void hopFrom(double position);
    void addEnd();

    double m_start = 0;
    double m_end = 10;
    double m_increment = 1;
    double m_current = 0;
    double m_answer = std::numeric_limits<double>::quiet_NaN();
    Given m_isSupport;
};

} // namespace widgets
