#pragma once

#include "platform/display/Event.h"

#include <QObject>

namespace display {

// One step of a drag.
struct DragStep
{
    QPointF position; // of the finger, in global coordinates

    // The same step as an object sees it.
    DragStep in(const DisplayObject& object) const;
};

// Tells how a finger drags an object that turns, stretches or slides in a way of its own. For one that simply
// goes along there is DisplayObject::startDrag(). A list around the object doesn't scroll meanwhile.
class DragGesture : public QObject
{
    Q_OBJECT

public:
    explicit DragGesture(DisplayObject& handle);

signals:
    void began(const display::DragStep& step);
    void moved(const display::DragStep& step);
    // Once for each that began: by the release, or because something else took the finger over.
    void ended();

private:
    void begin(const PointerEvent& event);
    void follow(QPointF position);
    void end();

    DragStep m_step;
    bool m_isDragging = false;
};

} // namespace display
