#include "platform/display/SharedClock.h"

namespace display {

static Clock* s_clock = nullptr;

Clock& clock()
{
    static SystemClock deviceClock;
    return s_clock ? *s_clock : deviceClock;
}

ClockScope::ClockScope(Clock& clock)
    : m_former(s_clock)
{
    s_clock = &clock;
}

ClockScope::~ClockScope()
{
    s_clock = m_former;
}

} // namespace display
