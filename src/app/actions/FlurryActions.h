#pragma once

#include <QString>

// Actions of the usage reporter.
namespace app::FlurryActions {

// eventName: text, detail: text or object
inline const QString LOG_ERROR = QStringLiteral("LOG_ERROR");
// eventName: text, parameters: object = null
inline const QString LOG_USAGE = QStringLiteral("LOG_USAGE");
// eventName: text, start: Boolean = false, parameters: object = null
inline const QString LOG_PERIOD = QStringLiteral("LOG_PERIOD");

} // namespace app::FlurryActions
