#pragma once

#include "platform/values/Result.h"

#include <QString>

namespace storage {

class OfflineDataBase;

// Finds out whether an open store is sound: SQLite reads it whole, and what we need of it is there. A store
// of an earlier release gets the tables and columns that it lacks; what one of a later release has besides
// stays.
Result<void> checkAndComplete(OfflineDataBase& store);

// Puts a new store with every row that can still be read in the place of a damaged one, which is kept beside
// it. A repair that was cut short begins again.
Result<void> repairStore(const QString& file);
// Ends a repair that was cut off between its last steps.
Result<void> takeRepairedStore(const QString& file);

Result<void> copyRows(OfflineDataBase& from, OfflineDataBase& to);

} // namespace storage
