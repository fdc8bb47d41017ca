#pragma once

#include "platform/display/Event.h"

#include <QObject>
#include <QRectF>
#include <optional>

namespace display {

// The one finger, or the mouse, over a display tree. The object under a press owns the pointer until the
// release: all moves and the release reach it, wherever they happen. Handlers may delete any object, their
// own included.
class Pointer : public QObject
{
    Q_OBJECT

public:
    explicit Pointer(DisplayObject& root);

    // Positions are in global coordinates.
    void press(QPointF position);
    void move(QPointF position);
    void release(QPointF position);
    // Ends a press without a release or a tap.
    void cancel();
    // For those who hear of a press before its object does: it was meant for them alone.
    void keepPress();
    // The pointer left the screen: nothing lies under it any more.
    void leave();

    // What a press there would reach; none where all is disabled.
    DisplayObject* objectAt(QPointF position) const;
    // Has the pointer until the release; none while nothing is pressed.
    DisplayObject* owner() const { return m_owner; }
    QPointF position() const { return m_position; }

    void takeOver(DisplayObject& object);
    void startDrag(DisplayObject& object, const std::optional<QRectF>& positionBounds);
    void stopDrag() { m_dragged = nullptr; }
    DisplayObject* dragged() const { return m_dragged; }

signals:
    // Told before the object's own handlers hear of it, whatever these do.
    void pressed(QPointF position);
    void moved(QPointF position);
    void released(QPointF position);

private:
    using Signal = void (DisplayObject::*)(PointerEvent&);

    // Up to, but without, the end.
    void send(Signal signal, DisplayObject* target, int swipe = 0, const DisplayObject* end = nullptr);
    void hover();
    void followDrag();
    int swipeDirection() const;

    DisplayObject& m_root;
    QPointer<DisplayObject> m_owner;
    bool m_isPressed = false;
    QPointF m_position;
    QPointF m_pressPosition;
    qint64 m_pressTime = 0;
    bool m_isTakenOver = false;
    QList<QPointer<DisplayObject>> m_hovered;
    QPointer<DisplayObject> m_dragged;
    QPointF m_grip;
    std::optional<QRectF> m_dragBounds;
};

} // namespace display
