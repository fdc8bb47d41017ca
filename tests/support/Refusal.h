#pragma once

#include "storage/OfflineDataBase.h"

// Has a store refuse one kind of change, as a full disk would, such as "INSERT ON ActivityAnswerList"; or
// take it again.
inline Result<void> refuse(storage::OfflineDataBase& store, const QString& change)
{
    return store.run(
        {"CREATE TRIGGER refusal BEFORE " + change + " BEGIN SELECT RAISE(ABORT, 'disk full'); END", {}});
}

inline Result<void> refuseNothing(storage::OfflineDataBase& store)
{
    return store.run({"DROP TRIGGER refusal", {}});
}
