/*
 * Turns presses, moves and releases into events for display objects. A press picks the owner with
 * objectAt(); later moves and the release go to the owner, from which send() passes them up
 * through its containers until a handler stops them. hover() keeps the list of objects under the
 * pointer, and followDrag() moves a dragged object before the handlers hear of the move. Handlers
 * can delete objects or the pointer itself, so weak pointers are checked again before more events
 * go out.
 */
#include "platform/display/Pointer.h"

#include "platform/display/DisplayObject.h"
#include "platform/display/SharedClock.h"
#include "platform/values/EventLoopEntry.h"

namespace display {

QPointF PointerEvent::positionIn(const DisplayObject& object) const
{
    return object.fromGlobal(position);
}

void PointerEvent::takeOver(DisplayObject& object) const
{
    pointer->takeOver(object);
}

// Innermost first. Taken down before the handlers run, so the path stays the same even if they
// move objects to other containers.
static QList<QPointer<DisplayObject>> withContainers(DisplayObject* object)
{
    QList<QPointer<DisplayObject>> path;
    for (; object; object = object->container())
        path.append(object);
    return path;
}

Pointer::Pointer(DisplayObject& root)
    : m_root(root)
{
}

// What is hit, or the first container above all that is disabled.
DisplayObject* Pointer::objectAt(QPointF position) const
{
    DisplayObject* touched = m_root.objectAt(m_root.fromGlobal(position));
    // The walk goes on past the first disabled object, so the outermost one decides: with a
    // disabled button in a disabled panel, the result is the panel's container.
    for (DisplayObject* object = touched; object; object = object->container()) {
        if (!object->isEnabled())
            touched = object->container();
    }
    return touched;
}

void Pointer::send(Signal signal, DisplayObject* target, int swipe, const DisplayObject* end)
{
    const QPointer<Pointer> self(this);
    const QPointer<DisplayObject> first(target);
    PointerEvent event{target, m_position, false, this, swipe};
    for (const auto& object : withContainers(target)) {
        if (!object)
            continue;
        if (object == end)
            return;
        // Set anew on each round, since an earlier handler may have deleted the target.
        event.target = first;
        values::fromEventLoop([&] { (object->*signal)(event); });
        if (event.stopped || !self)
            return;
    }
}

void Pointer::press(QPointF position)
{
    const QPointer<Pointer> self(this);
    cancel();
    if (!self)
        return;
    m_position = position;
    m_pressPosition = position;
    m_pressTime = clock().elapsed();
    m_isPressed = true;
    m_isTakenOver = false;
    m_owner = objectAt(position);
    hover();
    if (self)
        values::fromEventLoop([&] { emit pressed(position); });
    // A handler of the signal above may have called keepPress(), which clears the owner; then the
    // object hears nothing of the press.
    if (self && m_owner)
        send(&DisplayObject::pressed, m_owner);
}

void Pointer::move(QPointF position)
{
    const QPointer<Pointer> self(this);
    m_position = position;
    followDrag();
    hover();
    if (self)
        values::fromEventLoop([&] { emit moved(position); });
    if (self && m_owner)
        send(&DisplayObject::moved, m_owner);
}

void Pointer::release(QPointF position)
{
    if (!m_isPressed)
        return;
    m_position = position;
    followDrag();
    const QPointer<Pointer> self(this);
    const QPointer<DisplayObject> owner = m_owner;
    DisplayObject* under = objectAt(position);
    // Worked out while the owner, the drag and the press still stand, since swipeDirection() reads
    // them and they are cleared before the handlers run.
    const int swipe = swipeDirection();
    const bool isTap = !swipe && owner && under && (under == owner || owner->contains(*under));
    m_isPressed = false;
    m_owner = nullptr;
    m_dragged = nullptr;
    values::fromEventLoop([&] { emit released(position); });
    if (self && owner)
        send(&DisplayObject::released, owner);
    if (self && owner && isTap)
        send(&DisplayObject::tapped, owner);
    if (self && owner && swipe)
        send(&DisplayObject::swiped, owner, swipe);
}

// Elsewhere a quick finger has only tapped hastily.
static bool hearsSwipes(const DisplayObject* object)
{
    while (object && !object->hearsSwipes())
        object = object->container();
    return object;
}

int Pointer::swipeDirection() const
{
    constexpr double leastDistance = 80;
    constexpr qint64 longestMilliseconds = 600;
    const QPointF way = m_position - m_pressPosition;
    // 100 across and 40 down is sideways enough, as 100 is more than 2 * 40; with 50 down it is
    // not, as the two are then equal.
    const bool isSideways = std::abs(way.x()) >= leastDistance && std::abs(way.x()) > 2 * std::abs(way.y());
    const bool isQuick = clock().elapsed() - m_pressTime <= longestMilliseconds;
    if (m_dragged || m_isTakenOver || !isSideways || !isQuick || !hearsSwipes(m_owner))
        return 0;
    return way.x() < 0 ? -1 : 1;
}

void Pointer::cancel()
{
    DisplayObject* owner = m_owner;
    m_isPressed = false;
    m_owner = nullptr;
    m_dragged = nullptr;
    if (owner)
        send(&DisplayObject::cancelled, owner);
}

void Pointer::keepPress()
{
    m_isPressed = false;
    m_owner = nullptr;
}

void Pointer::leave()
{
    const auto hovered = std::exchange(m_hovered, {});
    for (const auto& object : hovered) {
        if (object)
            values::fromEventLoop([&] { emit object->hovered(false); });
    }
}

void Pointer::takeOver(DisplayObject& object)
{
    if (!m_isPressed || m_owner == &object)
        return;
    DisplayObject* former = m_owner;
    m_owner = &object;
    m_isTakenOver = true;
    m_dragged = nullptr;
    // Sending ends at the new owner if that is among the former one's containers, so neither it
    // nor the containers they share hear of a cancelled press.
    if (former)
        send(&DisplayObject::cancelled, former, 0, &object);
}

void Pointer::hover()
{
    // Both lists are copies, since a handler may come back here and replace m_hovered, or delete
    // the pointer. Objects in both lists hear nothing.
    const auto before = m_hovered;
    m_hovered = withContainers(objectAt(m_position));
    const auto now = m_hovered;
    for (const auto& object : before) {
        if (object && !now.contains(object))
            values::fromEventLoop([&] { emit object->hovered(false); });
    }
    for (const auto& object : now) {
        if (object && !before.contains(object))
            values::fromEventLoop([&] { emit object->hovered(true); });
    }
}

void Pointer::startDrag(DisplayObject& object, const std::optional<QRectF>& positionBounds)
{
    const DisplayObject* container = object.container();
    if (!container)
        return;
    m_dragged = &object;
    // The way from the finger to the object's position, within the container: an object at x 50
    // under a finger at 60 gives -10, so a finger at 80 later puts it at 70.
    m_grip = object.pos() - container->fromGlobal(m_position);
    m_dragBounds = positionBounds;
}

void Pointer::followDrag()
{
    const DisplayObject* container = m_dragged ? m_dragged->container() : nullptr;
    if (!container)
        return;
    QPointF position = container->fromGlobal(m_position) + m_grip;
    // An area smaller than the object holds it at its top left.
    if (m_dragBounds) {
        // The left edge is applied last and so wins when the right one lies before it: with 0 and
        // -20, the result is 0.
        position.setX(std::max(m_dragBounds->left(), std::min(position.x(), m_dragBounds->right())));
        position.setY(std::max(m_dragBounds->top(), std::min(position.y(), m_dragBounds->bottom())));
    }
    m_dragged->setPos(position);
}

} // namespace display
