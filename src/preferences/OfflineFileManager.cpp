/*
 * Reads, writes and removes files below the storage folder and root, with values encoded as AMF.
 * File operations get their location from path, whose empty result stands for a refused one. A new
 * root applies to the calls that follow.
 */
#include "preferences/OfflineFileManager.h"

#include "platform/amf/Amf.h"
#include "platform/files/Files.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QStorageInfo>

namespace preferences {

OfflineFileManager::OfflineFileManager(const QString& applicationStorage, const QString& root)
    : m_storage(applicationStorage)
    , m_root(root)
{
}

QString OfflineFileManager::path(const QString& folder, const QString& name) const
{
    return files::safeJoin(m_storage + '/' + m_root, folder, name).value_or(QString());
}

bool OfflineFileManager::checkFile(const QString& folder, const QString& name) const
{
    const QString file = path(folder, name);
    return !file.isEmpty() && QFileInfo::exists(file);
}

bool OfflineFileManager::removeFile(const QString& folder, const QString& name)
{
    // The result tells whether something is left, so a missing file gives false, as a successful
    // removal does.
    if (!checkFile(folder, name))
        return false;
    return !QFile::remove(path(folder, name));
}

bool OfflineFileManager::removeFolder(const QString& folder, const QString& name, bool recursive)
{
    if (!checkFile(folder, name))
        return false;
    QDir directory(path(folder, name));
    // Without recursive only an empty folder goes; rmdir fails on one with contents, and the
    // result is then true.
    return !(recursive ? directory.removeRecursively() : QDir().rmdir(directory.path()));
}

bool OfflineFileManager::storeData(const QString& folder, const QString& name, const QVariant& value)
{
    const QString file = path(folder, name);
    return !file.isEmpty() && files::writeFile(file, amf::encode(value));
}

QVariant OfflineFileManager::retrieveData(const QString& folder, const QString& name) const
{
    const auto content = files::readFile(path(folder, name));
    // A file that cannot be read and content that cannot be decoded both end as an invalid
    // QVariant.
    return content ? amf::decode(*content).value_or(QVariant()) : QVariant();
}

bool OfflineFileManager::putAside(const QString& folder, const QString& name)
{
    const QString file = path(folder, name);
    if (file.isEmpty())
        return false;
    // QFile::rename does not overwrite, so an earlier ".bad" file has to go first.
    QFile::remove(file + ".bad");
    return QFile::rename(file, file + ".bad");
}

double OfflineFileManager::diskSpace() const
{
    return QStorageInfo(m_storage).bytesAvailable();
}

} // namespace preferences
