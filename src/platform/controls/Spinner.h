#pragma once

#include "platform/controls/Styled.h"
#include "platform/values/Clock.h"

namespace controls {

// Turns the picture of its style "image" in ten steps a round, one each "rotationInterval" milliseconds,
// while it is spinning.
class Spinner : public Control
{
    Q_OBJECT

public:
    explicit Spinner(const QString& kind = "Spinner");

    bool isSpinning() const { return m_timer.isRunning(); }
    void start();
    // Sets the picture upright; the next turn goes on where this one ended.
    void stop();

protected:
    QSizeF measure() override;
    void draw(QPainter& painter) override;

private:
    values::Timer m_timer;
    int m_step = 0;
};

} // namespace controls
