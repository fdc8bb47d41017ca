#pragma once

#include "app/communication/IFramework.h"
#include "platform/files/Unpacker.h"
#include "platform/net/Network.h"
#include "platform/values/Clock.h"

#include <QTemporaryDir>
#include <QVariant>

namespace app {

// Downloads one list of files, one after another, and unpacks the archives among them. A folder that does not
// exist yet is built aside and put in place only when the whole list is done. Ends with exactly one report,
// completed or failed, and then deletes itself.
class FileManager : public QObject
{
    Q_OBJECT

public:
    // The folder is relative to the storage root and ends in "/".
    FileManager(net::Network& network, values::Clock& clock, const QString& storageFolder,
                const QString& relativePath, QObject* parent);

    void download(const QList<FileEntry>& files);

    // An archive that is being unpacked is finished first; if it was the last file, the download is complete.
    void cancelDownloadItems();
    bool isUnzipping() const { return m_unpacker != nullptr; }

    // What downloads were building when the program was ended. For a time when none is running.
    static void removeLeftovers(const QString& root);

signals:
    // With the bytes of the last file that is no archive; null when there was none.
    void completed(const QVariant& fileData);
    void failed(int errorCode);

private:
    Result<QString> pathOf(const QString& folder, const QString& name) const;
    Result<QString> chooseTarget(const FileEntry& file);
    void startNext();
    void store(const QString& path, const net::Outcome& outcome);
    void startUnpacking(const QString& target);
    void unpackNext();
    void finishEntry();
    void putInPlace();
    void fail(int errorCode);
    void end();

    net::Network& m_network;
    QString m_root;
    QString m_relativePath;
    QList<FileEntry> m_files;
    qsizetype m_next = 0;
    std::unique_ptr<QTemporaryDir> m_staging;
    // The folders that are being built, by where they belong.
    QMap<QString, QString> m_staged;
    net::Network::Transfer m_transfer;
    QString m_archive;
    std::unique_ptr<files::Unpacker> m_unpacker;
    values::Timer m_unpackTimer;
    bool m_isCancelled = false; // to take effect after the archive
    bool m_isEnded = false;
    QVariant m_fileData;
};

} // namespace app
