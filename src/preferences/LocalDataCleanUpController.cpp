/*
 * Deletes a settings folder with all its contents and one data file below the given storage; where
 * both are gone, nothing happens.
 */
#include "preferences/LocalDataCleanUpController.h"

#include "preferences/OfflineFileManager.h"

namespace preferences {

LocalDataCleanUpController::LocalDataCleanUpController(const QString& applicationStorage)
    : m_storage(applicationStorage)
{
}

void LocalDataCleanUpController::execute()
{
    OfflineFileManager files(m_storage);
    files.removeFolder("Veltrano/", "setting", true);
    files.removeFile("", "userPreferences.data");
}

} // namespace preferences
