/*
 * Searches the tree of objects from front to back for the one under a point, and notes on the way
 * the nearest object reached by its touch margin. directHit() goes down recursively and calls
 * lookAround() where an object with a margin is missed. objectAt() then chooses between the direct
 * hit and the noted one and moves up to a container touched as a whole.
 */
#include "platform/display/HitTest.h"

#include "platform/display/DisplayObject.h"

#include <ranges>

namespace display {

// Text fields and other items that are no display objects count as a part of the object they lie in.
static bool isForeignHit(const DisplayObject& object, QPointF point)
{
    return std::ranges::any_of(object.childItems(), [point](const QGraphicsItem* item) {
        return !dynamic_cast<const DisplayObject*>(item) && item->isVisible() &&
               item->contains(item->mapFromParent(point));
    });
}

DisplayObject* HitTest::directHit(DisplayObject& object, QPointF point)
{
    if (!object.m_visible || !object.m_touchable || (object.m_mask && !object.m_mask->contains(point)))
        return nullptr;
    const QList<DisplayObject*> order = object.drawingOrder();
    for (DisplayObject* child : order | std::views::reverse) {
        // A child scaled to nothing has no inverse to map the point with, so it is passed over.
        const QTransform transform = child->toContainer();
        if (!transform.isInvertible())
            continue;
        if (DisplayObject* hit = directHit(*child, transform.inverted().map(point)))
            return hit;
    }
    if (object.drawingContains(point) || isForeignHit(object, point))
        return &object;
    if (object.m_touchMargin > 0 && object.m_enabled && !m_isExact)
        lookAround(object, point);
    return nullptr;
}

// Tries points in a spiral, about as dense as a hairline's touch width, until one hits the object.
void HitTest::lookAround(DisplayObject& object, QPointF point)
{
    constexpr double density = 3;
    constexpr double goldenAngle = 2.399963;
    const double margin = object.m_touchMargin;
    const QTransform global = object.globalTransform();
    if (!global.isInvertible())
        return;
    const QTransform inverse = global.inverted();
    // The spiral runs in global coordinates, so the margin stays the same however the object is
    // scaled.
    const QPointF centre = global.map(point);
    const QRectF reach(centre - QPointF(margin, margin), QSizeF(2 * margin, 2 * margin));
    if (!inverse.mapRect(reach).intersects(object.contentBounds()))
        return;
    // The search below calls directHit() again; without the flag that would start further spirals.
    m_isExact = true;
    for (int i = 1;; ++i) {
        // Point i lies at 3 * sqrt(i / pi), which gives each an area of 9: a margin of 10 takes 34
        // points at most.
        const double distance = density * std::sqrt(i / M_PI);
        // An equal distance doesn't replace an earlier find, so the object in front keeps it.
        if (distance > margin || (m_nearest && distance >= m_distance))
            break;
        const QPointF offset(distance * std::cos(i * goldenAngle), distance * std::sin(i * goldenAngle));
        if (DisplayObject* hit = directHit(object, inverse.map(centre + offset))) {
            m_nearest = hit;
            m_distance = distance;
            break;
        }
    }
    m_isExact = false;
}

DisplayObject* HitTest::objectAt(DisplayObject& top, QPointF point)
{
    HitTest test;
    DisplayObject* hit = test.directHit(top, point);
    bool hasMargin = false;
    for (const DisplayObject* object = hit; object && object != top.m_container; object = object->m_container)
        hasMargin |= object->m_touchMargin > 0;
    // A find by margin beats a direct hit such as a plain background, but not a hit that lies in
    // an object with a margin of its own.
    if (test.m_nearest && !hasMargin)
        hit = test.m_nearest;
    // The outermost container that takes touches as a whole stands for what was hit.
    DisplayObject* touched = hit;
    for (DisplayObject* object = hit; object && object != top.m_container; object = object->m_container) {
        if (object->m_touchedAsWhole)
            touched = object;
    }
    return touched;
}

} // namespace display
