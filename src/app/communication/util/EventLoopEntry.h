#pragma once

#include <QDebug>
#include <exception>

namespace app {

// Runs what the event loop calls (answers, timers) and keeps exceptions of bus handlers from reaching the
// loop, which could not take them.
template <typename Function>
void fromEventLoop(const Function& function)
{
    try {
        function();
    } catch (const std::exception& exception) {
        qWarning("An action's handler failed: %s", exception.what());
    }
}

} // namespace app
