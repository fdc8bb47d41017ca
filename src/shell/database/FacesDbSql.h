#pragma once

#include "platform/net/Network.h"

#include <QImage>
#include <QSqlDatabase>
#include <QSqlQuery>

namespace shell {

// The pictures of face parts by their keys, kept on the device. One that is missing is fetched, and kept when
// it has arrived.
class FacesDbSql
{
public:
    // The folder is the application's storage, and ends in "/".
    FacesDbSql(const QString& storageFolder, net::Network& network);
    ~FacesDbSql();
    Q_DISABLE_COPY_MOVE(FacesDbSql)

    // Where missing pictures lie; a key and ".png" are appended.
    void setFacemakerBasePath(const QString& url) { m_basePath = url; }

    // Calls back with the picture, at once when it is kept here; with a null one when it cannot be had.
    // Dropping the transfer calls nobody.
    using Found = std::function<void(const QImage& picture)>;
    [[nodiscard]] net::Network::Transfer getFaceImageComponent(const QString& key, const Found& found);

private:
    void open();
    void makeAnew();
    // In a new file when this one turns out to be damaged.
    QSqlQuery run(const QString& statement, const QVariantList& values);
    QImage kept(const QString& key);
    void keep(const QString& key, const QImage& picture);

    net::Network& m_network;
    QString m_connection;
    QString m_basePath;
};

} // namespace shell
