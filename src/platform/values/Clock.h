#pragma once

#include <QDateTime>
#include <QObject>
#include <functional>
#include <memory>

namespace values {

// The time of day and all waiting. Whatever waits takes a Clock, so that tests can move time by hand.
class Clock
{
public:
    virtual ~Clock() = default;

    // In local time, and still the same moment when the device's time zone is changed later.
    virtual QDateTime now() const = 0;
    // Milliseconds since an arbitrary start; never jumps when the device's date is changed.
    virtual qint64 elapsed() const = 0;

    // Calls back once after the delay. The call is dropped when the returned handle or the clock is gone.
    using Alarm = std::shared_ptr<void>;
    [[nodiscard]] virtual Alarm callAfter(qint64 milliseconds, std::function<void()> callback) = 0;
};

// The device's own clock; its alarms run from the event loop.
class SystemClock : public Clock
{
public:
    SystemClock();
    QDateTime now() const override;
    qint64 elapsed() const override;
    Alarm callAfter(qint64 milliseconds, std::function<void()> callback) override;

private:
    qint64 m_start;
};

// A timer on a Clock, once or repeating. Stops when destroyed; may be destroyed inside its own callback.
class Timer
{
public:
    enum class Repeat { Once, Always };

    Timer(Clock& clock, std::function<void()> callback, Repeat repeat = Repeat::Once);

    // Starts anew when it was running.
    void start(qint64 milliseconds);
    void stop() { m_alarm.reset(); }
    bool isRunning() const { return m_alarm != nullptr; }

private:
    void fire();

    Clock& m_clock;
    std::shared_ptr<const std::function<void()>> m_callback;
    Repeat m_repeat;
    qint64 m_interval = 0;
    Clock::Alarm m_alarm;
};

} // namespace values
