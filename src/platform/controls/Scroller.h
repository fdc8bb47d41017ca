#pragma once

#include "platform/display/DisplayObject.h"
#include "platform/values/Clock.h"

namespace controls {

// Moves what a viewport shows along one axis: it follows the finger, runs on after a flick, gives way a
// little at the ends and springs back. The wheel of a mouse moves it too. A press that starts to scroll is
// taken from whatever was pressed.
class Scroller : public QObject
{
    Q_OBJECT

public:
    Scroller(display::DisplayObject& viewport, Qt::Orientation orientation);

    void setLengths(double viewport, double content);
    double contentLength() const { return m_content; }
    double viewportLength() const { return m_room; }

    // How much of the content lies before the viewport.
    double position() const { return m_position; }
    void setPosition(double position);
    // Runs to a place instead of jumping there.
    void glideTo(double position);
    // The content comes to rest at whole multiples of this length; 0 lets it rest anywhere.
    void setSteps(double length) { m_step = length; }
    double end() const { return std::max(0.0, m_content - m_room); }
    bool isMoving() const { return m_isDragging || m_run.isRunning(); }

signals:
    void moved();
    // The content has come to rest after a drag or a glide.
    void rested();

private:
    void press(const display::PointerEvent& event);
    void drag(display::PointerEvent& event);
    void letGo();
    void turn(display::Event& event);
    void runOn();
    void approachGoal();
    void moveTo(double position);
    double along(QPointF point) const { return m_orientation == Qt::Vertical ? point.y() : point.x(); }
    double across(QPointF point) const { return m_orientation == Qt::Vertical ? point.x() : point.y(); }

    display::DisplayObject& m_area;
    Qt::Orientation m_orientation;
    values::Timer m_run;
    double m_room = 0;
    double m_content = 0;
    double m_position = 0;
    QPointF m_pressedAt;
    double m_grip = 0;     // the finger's place plus the position, while dragging
    double m_velocity = 0; // points a millisecond
    qint64 m_lastTime = 0;
    double m_lastPlace = 0;
    double m_step = 0;
    std::optional<double> m_goal; // of a glide
    bool m_isPressed = false;
    bool m_isDragging = false;
};

} // namespace controls
