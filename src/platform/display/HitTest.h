#pragma once

#include <QPointF>

namespace display {

class DisplayObject;

// Finds what a touch means: the topmost object that is hit. Above it, an object with a touch margin is also
// reached from beside its drawing, the nearest of them first; a direct hit on such an object always counts.
class HitTest
{
public:
    // The point is in the object's own coordinates; none where neither it nor its children are hit.
    static DisplayObject* objectAt(DisplayObject& top, QPointF point);

private:
    DisplayObject* directHit(DisplayObject& object, QPointF point);
    void lookAround(DisplayObject& object, QPointF point);

    DisplayObject* m_nearest = nullptr;
    double m_distance = 0;  // to the nearest object that was reached by its margin
    bool m_isExact = false; // margins count for nothing
};

} // namespace display
