#pragma once

#include <QPointF>
#include <QPointer>
#include <QString>
#include <QVariant>

namespace display {

class DisplayObject;
class Pointer;

// What one object tells itself and all containers above it.
struct Event
{
    QString type;
    QVariant data;
    DisplayObject* target = nullptr; // where it began; none once a handler has deleted it
    bool stopped = false;            // set by a handler to keep it from the containers above
};

// One step of a touch or of the mouse, on its way from the touched object upwards.
struct PointerEvent
{
    DisplayObject* target = nullptr; // the touched object; none once a handler has deleted it
    QPointF position;                // in global coordinates
    bool stopped = false;            // set by a handler to keep it from the containers above
    Pointer* pointer = nullptr;
    int swipe = 0; // direction of a swipe: -1 towards the left, 1 towards the right

    QPointF positionIn(const DisplayObject& object) const;
    // From now on the moves and the release belong to that object. The one that had them is cancelled and
    // gets no tap: a list that starts to scroll does this to the row under the finger.
    void takeOver(DisplayObject& object) const;
};

} // namespace display
