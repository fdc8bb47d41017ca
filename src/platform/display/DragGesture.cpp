#include "platform/display/DragGesture.h"

#include "platform/display/DisplayObject.h"
#include "platform/values/EventLoopEntry.h"

#include <cmath>

namespace display {

DragStep DragStep::in(const DisplayObject& object) const
{
    return {object.fromGlobal(start), object.fromGlobal(previous), object.fromGlobal(position)};
}

double DragStep::turnAround(QPointF centre) const
{
    const QPointF before = previous - centre;
    const QPointF now = position - centre;
    // On the centre itself a finger has no direction.
    if (before.isNull() || now.isNull())
        return 0;
    const double angle = std::atan2(now.y(), now.x()) - std::atan2(before.y(), before.x());
    return std::remainder(qRadiansToDegrees(angle), 360);
}

DragGesture::DragGesture(DisplayObject& handle)
{
    connect(&handle, &DisplayObject::pressed, this, &DragGesture::begin);
    connect(&handle, &DisplayObject::moved, this, [this](PointerEvent& event) {
        event.stopped |= m_isDragging;
        follow(event.position);
    });
    connect(&handle, &DisplayObject::released, this, [this](const PointerEvent& event) {
        const QPointer<DragGesture> self(this);
        values::fromEventLoop([&] { follow(event.position); });
        if (self)
            end();
    });
    connect(&handle, &DisplayObject::cancelled, this, &DragGesture::end);
}

void DragGesture::begin(const PointerEvent& event)
{
    m_isDragging = true;
    m_step = {event.position, event.position, event.position};
    emit began(DragStep(m_step));
}

void DragGesture::follow(QPointF position)
{
    if (!m_isDragging || position == m_step.position)
        return;
    m_step.previous = std::exchange(m_step.position, position);
    emit moved(DragStep(m_step));
}

void DragGesture::end()
{
    if (std::exchange(m_isDragging, false))
        emit ended();
}

} // namespace display
