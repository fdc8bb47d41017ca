#pragma once

#include "app/communication/util/Commander.h"

#include <QDateTime>

namespace app {

enum class LogLevel { Debug, ServiceDebug, Info, Warn, Error, Fatal };

// The action that carries a message of that level on the logging bus, with [message: text].
QString actionOf(LogLevel level);
QString labelOf(LogLevel level);

// The state that all logging shares.
struct LogMessage
{
    static inline bool qaEnvironment = false;

    // A bus of its own, so that a logout, which clears the application's, leaves the log alone.
    static Commander& commander();

    // Local time as 2026-01-05 07:08:09.004.
    static QString timestamp(const QDateTime& time);
};

} // namespace app
