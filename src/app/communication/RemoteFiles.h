#pragma once

#include "app/communication/FileManager.h"
#include "app/communication/ServiceEntityCollection.h"

#include <QPointer>

namespace app {

// The files that the application has fetched and keeps below the storage root, and the downloads at work.
class RemoteFiles
{
public:
    // The storage folder is the application's, and ends in "/".
    RemoteFiles(net::Network& network, values::Clock& clock, const QString& storageFolder);

    struct Kept
    {
        QString location; // as an address
        QByteArray content;
    };
    // The source's file, when it was fetched before.
    Result<Kept> kept(const ServiceEntityCollection& source) const;

    // A download that is ready to begin; connect to its reports first. It deletes itself.
    FileManager* newDownload(const QString& relativePath);
    void cancelAllDownloads();
    // Both concern the download made last.
    void cancelDownload();
    bool isUnpacking() const { return m_latest && m_latest->isUnzipping(); }

    bool exists(const QString& folder, const QString& name) const;
    void removeFile(const QString& folder, const QString& name);
    void removeFolder(const QString& folder, const QString& name);

private:
    Result<QString> pathOf(const QString& folder, const QString& name) const;

    net::Network& m_network;
    values::Clock& m_clock;
    QString m_storageFolder;
    QObject m_downloads; // their parent
    QPointer<FileManager> m_latest;
    QString m_cleanedRoot;
};

} // namespace app
