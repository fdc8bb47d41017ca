#pragma once

#include "platform/controls/Styled.h"

namespace controls {

// A horizontal track that is highlighted up to its value, with a thumb to drag. Untouchable, and without a
// thumb picture in its style, it is a progress bar.
class Slider : public Control
{
    Q_OBJECT

public:
    explicit Slider(const QString& kind = "Slider");

    double value() const { return m_value; }
    void setValue(double value);
    void setRange(double minimum, double maximum);
    // Values are multiples of the step, counted from the minimum; 0 allows all.
    void setStep(double step);

    const display::PropertyTable& properties() const override { return baseProperties(); }
    static const display::PropertyTable& baseProperties();

signals:
    // By the user's finger alone.
    void slid(double value);

protected:
    QSizeF measure() override;
    void draw(QPainter& painter) override;

private:
    void follow(const display::PointerEvent& event);
    double snapped(double value) const;
    // The stretch on which the middle of the thumb moves.
    QLineF path() const;

    double m_minimum = 0;
    double m_maximum = 100;
    double m_step = 0;
    double m_value = 0;
};

} // namespace controls
