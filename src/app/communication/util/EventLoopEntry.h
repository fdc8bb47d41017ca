#pragma once

#include <exception>

namespace app {

// Runs what the event loop calls (answers, timers) and keeps exceptions of bus handlers from reaching the
// loop, which could not take them. The bus has reported them already.
template <typename Function>
void fromEventLoop(const Function& function)
{
    try {
        function();
    } catch (const std::exception&) {
    }
}

} // namespace app
