#pragma once

#include "platform/values/Clock.h"

namespace display {

// What all tweens, timers and animated controls go by: the device's clock, unless a test set another.
values::Clock& clock();

// Sets another clock for its own lifetime.
class ClockScope
{
public:
    explicit ClockScope(values::Clock& clock);
    ~ClockScope();
    ClockScope(const ClockScope&) = delete;
    ClockScope& operator=(const ClockScope&) = delete;

private:
    values::Clock* m_former;
};

} // namespace display
