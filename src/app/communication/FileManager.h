#pragma once

#include "app/communication/IFramework.h"
#include "platform/files/Unpacker.h"
#include "platform/net/Network.h"
#include "platform/values/Clock.h"

#include <QTemporaryFile>
#include <QVariant>

namespace app {

// Downloads one list of files, one after another, and unpacks the archives among them. A folder that does not
// exist yet is built under a temporary name and takes its own only when the whole list is done. Ends with one
// report, completed or failed, and then deletes itself.
class FileManager : public QObject
{
    Q_OBJECT

public:
    // The folder is relative to the storage root and ends in "/".
    FileManager(net::Network& network, values::Clock& clock, const QString& storageFolder,
                const QString& relativePath, QObject* parent);

    void download(const QList<FileEntry>& files);

    // Reports a failure at once. An archive being unpacked is finished nevertheless, and so are the files
    // after it, unless they are cancelled in their turn.
    void cancelDownloadItems();
    bool isUnzipping() const { return m_unpacker != nullptr; }

signals:
    // With the bytes of the last file that is no archive; null when there was none.
    void completed(const QVariant& fileData);
    void failed(int errorCode);

private:
    Result<QString> pathOf(const QString& folder, const QString& name) const;
    QString chooseTarget(const FileEntry& file);
    void startNext();
    void store(const QString& path, const net::Outcome& outcome);
    void startUnpacking(const QString& target);
    void unpackNext();
    void finishEntry();
    void putInPlace();
    void fail(int errorCode);

    net::Network& m_network;
    QString m_root;
    QString m_relativePath;
    QList<FileEntry> m_files;
    qsizetype m_next = 0;
    // Where folders are built, and where they belong.
    QMap<QString, QString> m_staged;
    net::Network::Transfer m_transfer;
    std::unique_ptr<QTemporaryFile> m_archive;
    std::unique_ptr<files::Unpacker> m_unpacker;
    values::Timer m_unpackTimer;
    bool m_isCancelled = false; // while unpacking
    QVariant m_fileData;
};

} // namespace app
