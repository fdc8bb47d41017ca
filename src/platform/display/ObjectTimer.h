#pragma once

#include "platform/values/Clock.h"

namespace display {

// Calls back on the shared clock for as long as its object lives. Made by after() and every(); deletes itself
// after the last call, so keep a QPointer to it if at all.
class ObjectTimer : public QObject
{
    Q_OBJECT

public:
    void stop();
    // Makes all remaining calls at once; an endless timer makes one and stops.
    void finish();

private:
    friend ObjectTimer& every(QObject& object, qint64 milliseconds, std::function<void()> callback,
                              int count);

    ObjectTimer(QObject& object, qint64 milliseconds, std::function<void()> callback, int count);
    void tick();

    std::shared_ptr<const std::function<void()>> m_callback;
    int m_left; // 0 for an endless timer
    values::Timer m_timer;
};

ObjectTimer& after(QObject& object, qint64 milliseconds, std::function<void()> callback);
// A count of 0 goes on for ever.
ObjectTimer& every(QObject& object, qint64 milliseconds, std::function<void()> callback, int count = 0);

} // namespace display
