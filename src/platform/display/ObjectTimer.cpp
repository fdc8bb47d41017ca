/*
 * Calls a function back after a delay or at intervals, on the clock from clock(). after() and
 * every() make the timer as a child of the object, tick() counts its calls down, and finish() runs
 * the same ticks without waiting.
 */
#include "platform/display/ObjectTimer.h"

#include "platform/display/SharedClock.h"

#include <QPointer>

namespace display {

ObjectTimer::ObjectTimer(QObject& object, qint64 milliseconds, std::function<void()> callback, int count)
    : QObject(&object)
    , m_callback(std::make_shared<const std::function<void()>>(std::move(callback)))
    , m_left(count)
    , m_timer(
          clock(), [this] { tick(); }, values::Timer::Repeat::Always)
{
    m_timer.start(milliseconds);
}

void ObjectTimer::stop()
{
    m_timer.stop();
    deleteLater();
}

void ObjectTimer::tick()
{
    if (m_left > 0 && --m_left == 0)
        stop();
    // Runs last and is held until then, since it may delete the object and this timer with it.
    const auto callback = m_callback;
    (*callback)();
}

void ObjectTimer::finish()
{
    const QPointer<ObjectTimer> self(this);
    // Read before any tick, since a counted timer also reaches 0 on its last one. The weak pointer
    // above notices when a callback deletes the timer.
    const bool isEndless = m_left == 0;
    while (self && m_timer.isRunning()) {
        tick();
        if (isEndless && self)
            stop();
    }
}

ObjectTimer& after(QObject& object, qint64 milliseconds, std::function<void()> callback)
{
    return every(object, milliseconds, std::move(callback), 1);
}

ObjectTimer& every(QObject& object, qint64 milliseconds, std::function<void()> callback, int count)
{
    return *new ObjectTimer(object, milliseconds, std::move(callback), count);
}

} // namespace display
