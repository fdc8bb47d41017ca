/*
 * Shows a picture that a repeating timer turns step by step. The timer counts the step and asks
 * for a repaint; draw() derives the angle from it, or 0 when the timer stands still.
 */
#include "platform/controls/Spinner.h"

#include "platform/display/SharedClock.h"

#include <QPainter>
#include <cmath>

namespace controls {

constexpr int steps = 10;

Spinner::Spinner(const QString& kind)
    : Control(kind)
    , m_timer(
          display::clock(),
          [this] {
              m_step = (m_step + 1) % steps;
              update();
          },
          values::Timer::Repeat::Always)
{
}

// A repeated call changes nothing while it spins. The interval is read here, so a changed style
// counts from the next start.
void Spinner::start()
{
    // No more than sixty steps a second, whatever the style asks for.
    if (!isSpinning())
        m_timer.start(std::ceil(std::max(16.6, styleNumber("rotationInterval", 50))));
}

void Spinner::stop()
{
    m_timer.stop();
    update();
}

QSizeF Spinner::measure()
{
    return stylePicture("image").size();
}

void Spinner::draw(QPainter& painter)
{
    const QRectF area = drawingArea();
    // The origin moves to the middle because rotate() turns around it; step 3 gives 108 degrees.
    painter.translate(area.center());
    painter.rotate(isSpinning() ? m_step * 360.0 / steps : 0);
    stylePicture("image").draw(painter, area.translated(-area.center()));
}

} // namespace controls
