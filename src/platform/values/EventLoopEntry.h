#pragma once

#include <QDebug>
#include <exception>

namespace values {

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
    }
}

} // namespace values
