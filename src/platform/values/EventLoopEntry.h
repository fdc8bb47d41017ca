#pragma once

#include <QDebug>
#include <exception>
#include <functional>

namespace values {

// Hears of every failure below, for the testers' log.
inline std::function<void(const QString& text)> failureHeard;

// Runs handlers on behalf of the event loop, which could not take their exceptions: the failure is reported,
// and the program goes on. Touches, keys, timers, tweens and answers all enter through here, so handlers may
// run actions that throw.
template <typename Function>
void fromEventLoop(const Function& function)
{
    try {
        function();
    } catch (const std::exception& exception) {
        qWarning("A handler failed: %s", exception.what());
        if (failureHeard)
            failureHeard(QString::fromUtf8(exception.what()));
    }
}

} // namespace values
