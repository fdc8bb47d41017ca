/*
 * Resolves names below the storage folder and application id, and creates the downloads that write
 * there. Each path goes through safeJoin, and one that it refuses makes the call fail or do
 * nothing. Downloads are children of m_downloads, which is how they are found for cancelling;
 * m_latest becomes null by itself when its download is deleted.
 */
#include "app/communication/RemoteFiles.h"

#include "app/communication/RemoteSingleton.h"
#include "platform/files/Files.h"

#include <QDir>
#include <QUrl>

namespace app {

RemoteFiles::RemoteFiles(net::Network& network, values::Clock& clock, const QString& storageFolder)
    : m_network(network)
    , m_clock(clock)
    , m_storageFolder(storageFolder)
{
}

Result<QString> RemoteFiles::pathOf(const QString& folder, const QString& name) const
{
    return files::safeJoin(m_storageFolder + RemoteSingleton::appId, folder, name);
}

Result<RemoteFiles::Kept> RemoteFiles::kept(const ServiceEntityCollection& source) const
{
    return pathOf(source.relativePath, source.filename).and_then([](const QString& path) {
        return files::readFile(path).map([&](const QByteArray& content) {
            return Kept{QUrl::fromLocalFile(path).toString(), content};
        });
    });
}

FileManager* RemoteFiles::newDownload(const QString& relativePath)
{
    const QString root = m_storageFolder + RemoteSingleton::appId;
    // Cleaning would also take the staging folders of running downloads, so it waits until there
    // are none, and then happens once for a root. A download that has ended still counts until the
    // event loop deletes it.
    if (m_cleanedRoot != root && m_downloads.children().isEmpty()) {
        FileManager::removeLeftovers(root);
        m_cleanedRoot = root;
    }
    m_latest = new FileManager(m_network, m_clock, m_storageFolder, relativePath, &m_downloads);
    return m_latest;
}

void RemoteFiles::cancelAllDownloads()
{
    // The list is a copy, so a download started by a handler during the loop is neither visited
    // nor upsets it.
    for (FileManager* download : m_downloads.findChildren<FileManager*>())
        download->cancelDownloadItems();
}

void RemoteFiles::cancelDownload()
{
    if (m_latest)
        m_latest->cancelDownloadItems();
}

bool RemoteFiles::exists(const QString& folder, const QString& name) const
{
    return pathOf(folder, name).map(qOverload<const QString&>(&QFileInfo::exists)).value_or(false);
}

void RemoteFiles::removeFile(const QString& folder, const QString& name)
{
    if (const auto path = pathOf(folder, name))
        QFile::remove(*path);
}

// A name that means the folder itself or one above it must not take all of it away.
void RemoteFiles::removeFolder(const QString& folder, const QString& name)
{
    // Cleaning comes first so that hidden forms show: "pack/.." comes down to "." and is turned
    // away, while "pack/" becomes "pack" and is removed.
    const QString last = QDir::cleanPath(name).section('/', -1);
    if (last.isEmpty() || last == u"." || last == u"..")
        return;
    if (const auto path = pathOf(folder, name))
        QDir(*path).removeRecursively();
}

} // namespace app
