#include "app/communication/FileManager.h"

#include "app/communication/ErrorCode.h"
#include "app/communication/RemoteSingleton.h"
#include "platform/files/Files.h"

#include <QDir>

namespace app {

// One entry of an archive a tick, so that the screen stays alive.
static constexpr qint64 UnpackInterval = 5;

FileManager::FileManager(net::Network& network, values::Clock& clock, const QString& storageFolder,
                         const QString& relativePath, QObject* parent)
    : QObject(parent)
    , m_network(network)
    , m_root(storageFolder + RemoteSingleton::appId)
    , m_relativePath(relativePath)
    , m_unpackTimer(clock, [this] { unpackNext(); })
{
}

void FileManager::download(const QList<FileEntry>& files)
{
    m_files = files;
    startNext();
}

Result<QString> FileManager::pathOf(const QString& folder, const QString& name) const
{
    return files::safeJoin(m_root, folder, name);
}

// The folder in which the file is stored, relative to the root.
QString FileManager::chooseTarget(const FileEntry& file)
{
    const bool hasOwnFolder = !file.localStorage.isEmpty();
    const QString folder = hasOwnFolder ? file.localStorage : m_relativePath;
    const QString staging = "temp" + folder;
    if (m_staged.contains(staging))
        return staging;
    const auto path = pathOf({}, folder);
    const auto stagingPath = pathOf({}, staging);
    const bool isSingle = m_files.size() == 1 && !hasOwnFolder;
    if (isSingle || !path || !stagingPath || QFileInfo::exists(*path))
        return folder;
    QDir(*stagingPath).removeRecursively(); // what an earlier, failed download left
    m_staged.insert(staging, folder);
    return staging;
}

static QString nameOf(const QString& url)
{
    return url.section('/', -1);
}

void FileManager::startNext()
{
    if (m_next == m_files.size()) {
        putInPlace();
        return;
    }
    const FileEntry file = m_files.at(m_next);
    const QString target = chooseTarget(file);
    const bool isArchive = file.url.contains(".zip");
    const Result<QString> path = isArchive ? pathOf({}, target) : pathOf(target, nameOf(file.url));
    if (!path || !files::makeFolder(isArchive ? m_root : QFileInfo(*path).path()))
        return fail(ErrorCode::FLEX_MISSING_FILE);
    if (!isArchive) {
        m_transfer = m_network.send(net::download(QUrl(file.url), *path),
                                    [this, path = *path](const auto& outcome) { store(path, outcome); });
        return;
    }
    // Downloads can overlap, so each archive has a file of its own.
    m_archive = std::make_unique<QTemporaryFile>(m_root + "download-XXXXXX.zip");
    if (!m_archive->open())
        return fail(ErrorCode::FLEX_MISSING_FILE);
    m_archive->close();
    m_transfer = m_network.send(net::download(QUrl(file.url), m_archive->fileName()),
                                [this, path = *path](const auto& outcome) {
                                    if (outcome)
                                        startUnpacking(path);
                                    else
                                        fail(ErrorCode::FLEX_MISSING_FILE);
                                });
}

void FileManager::store(const QString& path, const net::Outcome& outcome)
{
    const Result<QByteArray> content =
        outcome ? files::readFile(path) : Result<QByteArray>(failure(Error::Kind::NotFound, {}));
    if (!content)
        return fail(ErrorCode::FLEX_MISSING_FILE);
    m_fileData = *content;
    finishEntry();
}

void FileManager::startUnpacking(const QString& target)
{
    m_unpacker = std::make_unique<files::Unpacker>(m_archive->fileName(), target);
    m_unpackTimer.start(UnpackInterval);
}

void FileManager::unpackNext()
{
    const Result<bool> more = m_unpacker->step();
    // An entry that would leave the folder is passed over.
    const bool goesOn = more ? *more : more.error().kind == Error::Kind::Refused;
    if (goesOn)
        return m_unpackTimer.start(UnpackInterval);
    m_unpacker.reset();
    m_archive.reset();
    if (more)
        finishEntry();
    else
        fail(ErrorCode::FLEX_MISSING_FILE);
}

void FileManager::finishEntry()
{
    m_isCancelled = false;
    ++m_next;
    startNext();
}

void FileManager::putInPlace()
{
    for (auto staged = m_staged.begin(); staged != m_staged.end(); ++staged) {
        const auto from = pathOf({}, staged.key());
        const auto to = pathOf({}, staged.value());
        if (!from || !to || !QFileInfo::exists(*from))
            continue;
        QDir(*to).removeRecursively();
        if (!files::makeFolder(QFileInfo(*to).path()) || !QDir().rename(*from, *to))
            return fail(ErrorCode::FLEX_MISSING_FILE);
    }
    deleteLater();
    emit completed(m_fileData);
}

void FileManager::fail(int errorCode)
{
    m_transfer.reset();
    m_archive.reset();
    m_next = m_files.size();
    deleteLater();
    emit failed(errorCode);
}

void FileManager::cancelDownloadItems()
{
    if (isUnzipping() && !std::exchange(m_isCancelled, true))
        emit failed(ErrorCode::CANCEL_DOWNLOAD);
    else if (!isUnzipping() && m_transfer && m_next < m_files.size())
        fail(ErrorCode::CANCEL_DOWNLOAD);
}

} // namespace app
