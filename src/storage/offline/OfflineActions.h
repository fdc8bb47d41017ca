#pragma once

#include <QString>

// Actions of working offline.
namespace storage::OfflineActions {

inline const QString SWITCH_ONLINE = QStringLiteral("SWITCH_ONLINE");
// on: Boolean
inline const QString ENABLE_OFFLINE_TIMEOUT = QStringLiteral("ENABLE_OFFLINE_TIMEOUT");
// activated: Boolean, isOffline: Boolean
inline const QString ACTIVATE_OFFLINE_TIMEOUT = QStringLiteral("ACTIVATE_OFFLINE_TIMEOUT");

} // namespace storage::OfflineActions
