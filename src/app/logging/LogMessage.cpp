/*
 * Holds what the logging code shares: the names of the levels, the logging bus, created on first
 * use, and the time format.
 */
#include "app/logging/LogMessage.h"

namespace app {

// The level's number is the index: Warn is 3 and gives "WARN_Action" and "WARN". A new or moved
// level needs the same change in both places.
struct LevelNames
{
    const char* action;
    const char* label;
};

// In the order of LogLevel.
static constexpr LevelNames LEVEL_NAMES[] = {
    {"DEBUG_Action", "DEBUG"}, {"SERVICE_Action", "SERVICE DEBUG"}, {"INFO_Action", "INFO"},
    {"WARN_Action", "WARN"},   {"ERROR_Action", "ERROR"},           {"FATAL_Action", "FATAL"},
};

QString actionOf(LogLevel level)
{
    return LEVEL_NAMES[size_t(level)].action;
}

QString labelOf(LogLevel level)
{
    return LEVEL_NAMES[size_t(level)].label;
}

Commander& LogMessage::commander()
{
    static Commander bus;
    return bus;
}

QString LogMessage::timestamp(const QDateTime& time)
{
    return time.toString(QStringLiteral("yyyy-MM-dd HH:mm:ss.zzz"));
}

} // namespace app
