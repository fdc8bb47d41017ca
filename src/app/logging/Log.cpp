/*
 * Sends messages to the logging bus under the action name of their level, and only in QA builds.
 * error() reports to analytics first and in every build, so its text leaves the device even where
 * the log is silent.
 */
#include "app/logging/Log.h"

#include "app/logging/AnalyticsClient.h"
#include "app/logging/LogMessage.h"

namespace app {

static void logAt(LogLevel level, const QString& message)
{
    if (isQAEnvironment())
        LogMessage::commander().run(actionOf(level), {message});
}

void debug(const QString& message)
{
    logAt(LogLevel::Debug, message);
}

void info(const QString& message)
{
    logAt(LogLevel::Info, message);
}

void warn(const QString& message)
{
    logAt(LogLevel::Warn, message);
}

void error(const QString& message, const QString& eventName)
{
    AnalyticsClient::current().logEvent(eventName, {{"errorMessage", message}, {"isQA", isQAEnvironment()}});
    logAt(LogLevel::Error, message);
}

bool isQAEnvironment()
{
    return LogMessage::qaEnvironment;
}

} // namespace app
