#include "platform/values/Clock.h"

#include "platform/values/EventLoopEntry.h"

#include <QDeadlineTimer>
#include <QTimer>

namespace values {

static qint64 monotonicMilliseconds()
{
    return QDeadlineTimer::current(Qt::PreciseTimer).deadline();
}

SystemClock::SystemClock()
    : m_start(monotonicMilliseconds())
{
}

QDateTime SystemClock::now() const
{
    const QDateTime local = QDateTime::currentDateTime();
    return local.toOffsetFromUtc(local.offsetFromUtc());
}

qint64 SystemClock::elapsed() const
{
    return monotonicMilliseconds() - m_start;
}

Clock::Alarm SystemClock::callAfter(qint64 milliseconds, std::function<void()> callback)
{
    // Deleted later, since the last handle is often given up inside the callback itself.
    std::shared_ptr<QTimer> timer(new QTimer, [](QTimer* finished) {
        finished->stop();
        finished->deleteLater();
    });
    timer->setSingleShot(true);
    timer->setTimerType(Qt::PreciseTimer);
    QObject::connect(timer.get(), &QTimer::timeout, timer.get(),
                     [callback = std::move(callback)] { fromEventLoop(callback); });
    timer->start(std::chrono::milliseconds(std::max<qint64>(0, milliseconds)));
    return timer;
}

Timer::Timer(Clock& clock, std::function<void()> callback, Repeat repeat)
    : m_clock(clock)
    , m_callback(std::make_shared<const std::function<void()>>(std::move(callback)))
    , m_repeat(repeat)
{
}

void Timer::start(qint64 milliseconds)
{
    m_interval = milliseconds;
    m_alarm = m_clock.callAfter(milliseconds, [this] { fire(); });
}

void Timer::fire()
{
    if (m_repeat == Repeat::Always)
        start(m_interval);
    else
        stop();
    // The callback may destroy this timer, so it runs last and is held until then. It is never copied, since
    // it may count its own calls.
    const auto callback = m_callback;
    (*callback)();
}

} // namespace values
