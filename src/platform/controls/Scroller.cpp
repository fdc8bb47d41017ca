/*
 * Turns pointer and wheel events of a viewport into a position and emits moved() when that
 * changes. A press notes the finger's place, drags update position and velocity, and letting go
 * hands over to a timer. Each tick of it either nears the goal of a glide or lets the flick run
 * out. The position may leave the range from 0 to end() during such movement; setPosition() stops
 * the timer, drops the goal and brings it back inside.
 */
#include "platform/controls/Scroller.h"

#include "platform/display/SharedClock.h"
#include "platform/display/Stage.h"

namespace controls {

using display::DisplayObject;
using display::PointerEvent;

constexpr double dragDistance = 10; // a finger that rests moves less than this
constexpr int frameTime = 16;
constexpr double friction = 0.95; // of the speed that is left after a frame

Scroller::Scroller(DisplayObject& viewport, Qt::Orientation orientation)
    : m_area(viewport)
    , m_orientation(orientation)
    , m_run(
          display::clock(), [this] { runOn(); }, values::Timer::Repeat::Always)
{
    connect(&viewport, &DisplayObject::pressed, this, &Scroller::press);
    connect(&viewport, &DisplayObject::moved, this, &Scroller::drag);
    connect(&viewport, &DisplayObject::released, this, &Scroller::letGo);
    connect(&viewport, &DisplayObject::cancelled, this, &Scroller::letGo);
    viewport.listen(display::Stage::WHEEL_TURNED, this, [this](display::Event& event) { turn(event); });
}

void Scroller::setLengths(double viewport, double content)
{
    m_room = viewport;
    m_content = content;
    // A view may set the lengths again in each layout, also in those caused by moved(). Calling
    // setPosition() then would end the flick at its first frame, so a moving content is left to
    // runOn().
    if (!isMoving())
        setPosition(m_position);
}

void Scroller::setPosition(double position)
{
    m_run.stop();
    m_goal.reset();
    moveTo(std::clamp(position, 0.0, end()));
}

void Scroller::glideTo(double position)
{
    m_goal = std::clamp(position, 0.0, end());
    m_run.start(frameTime);
}

void Scroller::moveTo(double position)
{
    if (position == m_position)
        return;
    m_position = position;
    emit moved();
}

void Scroller::press(const PointerEvent& event)
{
    m_isPressed = true;
    m_pressedAt = event.positionIn(m_area);
    // Must be read before the timer is stopped below: a press on running content counts as a drag
    // at once.
    m_isDragging = m_run.isRunning();
    m_velocity = 0;
    m_lastTime = display::clock().elapsed();
    m_lastPlace = along(m_pressedAt);
    m_grip = m_lastPlace + m_position;
    m_run.stop();
    m_goal.reset();
    // A finger that stops a running list doesn't mean the row that happens to lie there.
    if (m_isDragging)
        event.takeOver(m_area);
}

void Scroller::drag(PointerEvent& event)
{
    if (!m_isPressed || end() == 0)
        return;
    const QPointF place = event.positionIn(m_area);
    const QPointF way = place - m_pressedAt;
    if (!m_isDragging) {
        // Short moves, and moves that go more across than along, are left to whatever was pressed.
        if (std::abs(along(way)) < dragDistance || std::abs(along(way)) < std::abs(across(way)))
            return;
        m_isDragging = true;
        // The grip is taken anew here, so the content doesn't jump by the distance that was needed
        // to start the drag.
        m_grip = along(place) + m_position;
        event.takeOver(m_area);
    }
    event.stopped = true;
    const qint64 now = display::clock().elapsed();
    // Two events in the same millisecond would otherwise divide by zero.
    const double passed = std::max<qint64>(1, now - m_lastTime);
    // Mixes the newest speed with the earlier one to even out jitter: 8 points in 16 ms after a
    // rest give 0.6 * 0.5 = 0.3.
    m_velocity = 0.6 * (m_lastPlace - along(place)) / passed + 0.4 * m_velocity;
    m_lastTime = now;
    m_lastPlace = along(place);
    const double wanted = m_grip - along(place);
    const double inside = std::clamp(wanted, 0.0, end());
    // Beyond an end the content follows at a third of the way: with an end of 1000, a wanted 1030
    // becomes 1010.
    moveTo(inside + (wanted - inside) / 3);
}

void Scroller::letGo()
{
    m_isPressed = false;
    if (!std::exchange(m_isDragging, false))
        return;
    // A finger that rested before it left doesn't flick.
    if (display::clock().elapsed() - m_lastTime > 100)
        m_velocity = 0;
    if (m_step > 0) {
        // Estimates where the flick would run out, then picks the nearest step. From position 100
        // at speed 1 that is about 420, so steps of 100 lead to 400.
        const double rest = m_position + m_velocity * frameTime / (1 - friction);
        return glideTo(std::round(rest / m_step) * m_step);
    }
    // Needed even without speed, since runOn() springs back from beyond the ends and emits
    // rested().
    m_run.start(frameTime);
}

// What has nothing to scroll leaves the wheel to its containers.
void Scroller::turn(display::Event& event)
{
    constexpr double pointsPerUnit = 0.75;
    const double way = -along(event.data.toPointF()) * pointsPerUnit;
    if (way == 0 || end() == 0)
        return;
    event.stopped = true;
    if (m_step == 0)
        return setPosition(m_position + way);
    // Counts from the goal of a running glide, so that quick turns add up: with steps of 100 and a
    // goal of 200, a turn forward aims at 300 although the content may only be at 130.
    const double step = std::round(m_goal.value_or(m_position) / m_step) + (way < 0 ? -1 : 1);
    glideTo(step * m_step);
}

void Scroller::approachGoal()
{
    constexpr double part = 0.15; // of the way that is left, each frame
    const double left = *m_goal - m_position;
    if (std::abs(left) >= 0.5)
        return moveTo(m_position + left * part);
    // Within half a point it lands exactly on the goal, as shrinking parts of the way would never
    // quite arrive.
    setPosition(*m_goal);
    emit rested();
}

void Scroller::runOn()
{
    if (m_goal)
        return approachGoal();
    const double inside = std::clamp(m_position, 0.0, end());
    const double beyond = m_position - inside;
    // Outside the range the speed halves each frame while a fifth of the excess is taken back, so
    // the spring soon wins over the flick.
    m_velocity *= beyond == 0 ? friction : 0.5;
    const double next = m_position + m_velocity * frameTime - beyond * 0.2;
    if (std::abs(m_velocity) >= 0.02 || std::abs(beyond) >= 0.5)
        return moveTo(next);
    setPosition(m_position);
    emit rested();
}

} // namespace controls
