/*
 * Works through a list of files one at a time: startNext sends a transfer, its outcome goes to
 * store or, for an archive, to an unpacker driven by a timer, and finishEntry moves on to the next
 * entry. Folders that do not exist yet are built in a temporary folder and renamed into place by
 * putInPlace after the last entry. A failure that stops the list goes through fail, so both ways
 * out pass end before the report is emitted.
 */
#include "app/communication/FileManager.h"

#include "app/communication/ErrorCode.h"
#include "app/communication/RemoteSingleton.h"
#include "platform/files/Files.h"

#include <QDir>

namespace app {

// One entry of an archive a tick, so that the screen stays alive.
static constexpr qint64 UNPACK_INTERVAL = 5;

// Each download builds in a folder of its own, so that several never meet.
static const QString STAGING_NAME = QStringLiteral("download-");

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
    files::makeFolder(m_root);
    // Made under the same root as the final folders, so that putInPlace can move a finished folder
    // with a plain rename. QTemporaryDir replaces the XXXXXX with an ending that is not taken.
    m_staging = std::make_unique<QTemporaryDir>(m_root + STAGING_NAME + "XXXXXX");
    if (!m_staging->isValid())
        return fail(ErrorCode::FLEX_MISSING_FILE);
    m_archive = m_staging->filePath("archive");
    startNext();
}

void FileManager::removeLeftovers(const QString& root)
{
    // Only folders directly below the root are looked at: those named like a download's staging
    // folder and those with the unpacker's mark anywhere in their name.
    const QStringList leftovers =
        QDir(root).entryList({STAGING_NAME + '*', "*" + files::Unpacker::stagingMark + '*'}, QDir::Dirs);
    for (const QString& name : leftovers)
        QDir(root + name).removeRecursively();
}

Result<QString> FileManager::pathOf(const QString& folder, const QString& name) const
{
    return files::safeJoin(m_root, folder, name);
}

// The path of the folder into which the file goes for now.
Result<QString> FileManager::chooseTarget(const FileEntry& file)
{
    const bool hasOwnFolder = !file.localStorage.isEmpty();
    const Result<QString> path = pathOf({}, hasOwnFolder ? file.localStorage : m_relativePath);
    // A lone file without a folder of its own is written straight to its place; with nothing to
    // follow it, there is no half-built list to hide.
    const bool isSingle = m_files.size() == 1 && !hasOwnFolder;
    // What was begun aside ends there, even if another download has put the folder in place meanwhile.
    if (!path || isSingle || (QFileInfo::exists(*path) && !m_staged.contains(*path)))
        return path;
    // The lookup inserts the entry before its size is read, so the first staged folder is named 1
    // and the second 2. Later files for the same place find the name filled and share the folder.
    QString& staged = m_staged[*path];
    if (staged.isEmpty())
        staged = m_staging->filePath(QString::number(m_staged.size()));
    return staged;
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
    // The mark may stand anywhere in the address, so pack.zip?v=2 counts as an archive too.
    const bool isArchive = file.url.contains(".zip");
    const Result<QString> folder = chooseTarget(file);
    const Result<QString> path = folder.and_then([&](const QString& target) {
        return isArchive ? Result<QString>(m_archive) : files::safeJoin(target, {}, nameOf(file.url));
    });
    if (!path || file.url.isEmpty() || !files::makeFolder(QFileInfo(*path).path()))
        return fail(ErrorCode::FLEX_MISSING_FILE);
    m_transfer = m_network.send(net::download(QUrl(file.url), *path),
                                [=, this, target = *folder, name = *path](const net::Outcome& outcome) {
                                    if (!isArchive)
                                        store(name, outcome);
                                    else if (outcome)
                                        startUnpacking(target);
                                    else
                                        fail(ErrorCode::FLEX_MISSING_FILE);
                                });
}

void FileManager::store(const QString& path, const net::Outcome& outcome)
{
    // A transfer that succeeded but whose file cannot be read back counts as failed as well.
    const Result<QByteArray> content =
        outcome ? files::readFile(path) : Result<QByteArray>(failure(Error::Kind::NotFound, {}));
    if (!content)
        return fail(ErrorCode::FLEX_MISSING_FILE);
    m_fileData = *content;
    finishEntry();
}

void FileManager::startUnpacking(const QString& target)
{
    m_unpacker = std::make_unique<files::Unpacker>(m_archive, target);
    m_unpackTimer.start(UNPACK_INTERVAL);
}

void FileManager::unpackNext()
{
    const Result<bool> more = m_unpacker->step();
    // An entry that would leave the folder is passed over.
    const bool goesOn = more ? *more : more.error().kind == Error::Kind::Refused;
    if (goesOn)
        return m_unpackTimer.start(UNPACK_INTERVAL);
    // Dropped before the report, because isUnzipping asks for this pointer: a listener that
    // cancels from its handler would otherwise only set the flag.
    m_unpacker.reset();
    if (more)
        finishEntry();
    else
        fail(ErrorCode::FLEX_MISSING_FILE);
}

void FileManager::finishEntry()
{
    ++m_next;
    // A cancel during the first of three archives finds m_next at 1 and fails here; during the
    // third, m_next is 3 and startNext completes the list.
    if (m_isCancelled && m_next < m_files.size())
        fail(ErrorCode::CANCEL_DOWNLOAD);
    else
        startNext();
}

void FileManager::putInPlace()
{
    for (auto staged = m_staged.begin(); staged != m_staged.end(); ++staged) {
        // A folder that has appeared there since would block the rename, so it gives way to the
        // new one.
        QDir(staged.key()).removeRecursively();
        if (!files::makeFolder(QFileInfo(staged.key()).path()) ||
            !QDir().rename(staged.value(), staged.key()))
            return fail(ErrorCode::FLEX_MISSING_FILE);
    }
    // Ending comes before the signal, so that a handler calling cancelDownloadItems cannot cause a
    // second report. The object outlives the emit, since deleteLater waits for the event loop.
    end();
    emit completed(m_fileData);
}

void FileManager::fail(int errorCode)
{
    m_transfer.reset();
    end();
    emit failed(errorCode);
}

void FileManager::end()
{
    m_isEnded = true;
    // Deletes the temporary folder with everything that was not renamed out of it.
    m_staging.reset();
    deleteLater();
}

void FileManager::cancelDownloadItems()
{
    if (isUnzipping())
        m_isCancelled = true;
    else if (!m_isEnded)
        fail(ErrorCode::CANCEL_DOWNLOAD);
}

} // namespace app
