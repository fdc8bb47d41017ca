#include "storage/preferences/LocalDataCleanUpController.h"

#include "storage/preferences/OfflineFileManager.h"

namespace storage {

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

} // namespace storage
