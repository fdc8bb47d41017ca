#pragma once

#include <QString>

// Actions between the synchronisation and the rest of the application.
namespace storage::SynchronizeActions {

inline const QString START_SYNC_OFFLINE_DATA = QStringLiteral("START_SYNC_OFFLINE_DATA");
// Comes once for each start. credit: ShopCredit or null, certificateType: int
inline const QString SYNC_DATA_COMPLETE_ACTION = QStringLiteral("SYNC_DATA_COMPLETE_ACTION");
// fault: FrameworkFaultEvent
inline const QString SYNC_SERVICE_ERROR_ACTION = QStringLiteral("SYNC_SERVICE_ERROR_ACTION");

// Messages to the student.
inline const QString SYNC_DATA_NO_RESPONSE_FAILURE_MSG = QStringLiteral("SYNC_DATA_NO_RESPONSE_FAILURE_MSG");
inline const QString SYNC_DATA_FAILURE_MSG = QStringLiteral("SYNC_DATA_FAILURE_MSG");
inline const QString SYNC_DATA_CORRUPTED_MSG = QStringLiteral("SYNC_DATA_CORRUPTED_MSG");

} // namespace storage::SynchronizeActions
