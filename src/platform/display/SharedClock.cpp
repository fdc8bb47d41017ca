/*
 * Hands out the device's clock, made on first use, or that of the latest ClockScope, which
 * restores its predecessor.
 */
#include "platform/display/SharedClock.h"

namespace display {

static values::Clock* s_clock = nullptr;

values::Clock& clock()
{
    static values::SystemClock deviceClock;
    return s_clock ? *s_clock : deviceClock;
}

ClockScope::ClockScope(values::Clock& clock)
    : m_former(s_clock)
{
    s_clock = &clock;
}

ClockScope::~ClockScope()
{
    s_clock = m_former;
}

} // namespace display
