/*
 * Turns the pointer signals of one handle into began, moved and ended; m_isDragging, set by the
 * press and cleared by the end, keeps moves and ends without a press from being told.
 */
#include "platform/display/DragGesture.h"

#include "platform/display/DisplayObject.h"
#include "platform/values/EventLoopEntry.h"

namespace display {

DragStep DragStep::in(const DisplayObject& object) const
{
    return {object.fromGlobal(position)};
}

DragGesture::DragGesture(DisplayObject& handle)
{
    connect(&handle, &DisplayObject::pressed, this, &DragGesture::begin);
    connect(&handle, &DisplayObject::moved, this, [this](PointerEvent& event) {
        event.stopped |= m_isDragging;
        follow(event.position);
    });
    connect(&handle, &DisplayObject::released, this, [this](const PointerEvent& event) {
        // Following may run handlers that delete this gesture, so end() is called only while it
        // still exists.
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
    m_step = {event.position};
    emit began(DragStep(m_step));
}

void DragGesture::follow(QPointF position)
{
    if (!m_isDragging || position == m_step.position)
        return;
    m_step = {position};
    emit moved(DragStep(m_step));
}

void DragGesture::end()
{
    // Clearing the flag before the signal makes a second end silent.
    if (std::exchange(m_isDragging, false))
        emit ended();
}

} // namespace display
