#pragma once

#include <QString>

// What code anywhere calls to report something. In QA builds the message goes to the levelled log; error()
// also tells the analytics service, in every build. Never put a password or a session token into a message.
namespace app {

void debug(const QString& message);
void info(const QString& message);
void warn(const QString& message);
void error(const QString& message, const QString& eventName = QStringLiteral("1"));

// Whether this is a QA build, as its version label tells.
bool isQAEnvironment();

} // namespace app
