#pragma once

#include "platform/values/Clock.h"

#include "platform/values/EventLoopEntry.h"

#include <map>

namespace values {

// A clock that stands still until a test moves it. Alarms run in the order in which they fall due.
class ManualClock : public Clock
{
public:
    explicit ManualClock(QDateTime start = QDateTime(QDate(2026, 3, 2), QTime(9, 0), Qt::UTC))
        : m_start(std::move(start))
    {
    }

    QDateTime now() const override { return m_start.addMSecs(m_elapsed); }
    qint64 elapsed() const override { return m_elapsed; }

    // Changes the device's date, as people do; no time passes.
    void set(const QDateTime& now) { m_start = now.addMSecs(-m_elapsed); }

    Alarm callAfter(qint64 milliseconds, std::function<void()> callback) override
    {
        auto alarm = std::make_shared<std::function<void()>>(std::move(callback));
        m_alarms.emplace(m_elapsed + std::max<qint64>(0, milliseconds), alarm);
        return alarm;
    }

    // Runs everything that falls due on the way, alarms set by alarms included.
    void advance(qint64 milliseconds)
    {
        const qint64 target = m_elapsed + milliseconds;
        while (!m_alarms.empty() && m_alarms.begin()->first <= target) {
            const auto due = m_alarms.begin();
            m_elapsed = std::max(m_elapsed, due->first);
            const auto alarm = due->second.lock();
            m_alarms.erase(due);
            if (alarm)
                values::fromEventLoop(*alarm);
        }
        m_elapsed = target;
    }

private:
    QDateTime m_start;
    qint64 m_elapsed = 0;
    std::multimap<qint64, std::weak_ptr<std::function<void()>>> m_alarms;
};

} // namespace values
