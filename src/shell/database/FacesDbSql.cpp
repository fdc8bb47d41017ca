#include "shell/database/FacesDbSql.h"

#include "platform/files/Files.h"
#include "platform/values/Trace.h"

#include <QBuffer>
#include <QImage>
#include <QRegularExpression>
#include <QSqlError>
#include <QSqlQuery>
#include <QUuid>

namespace shell {

using values::Trace;

FacesDbSql::FacesDbSql(const QString& storageFolder, net::Network& network)
    : m_network(network)
    , m_connection("faces-" + QUuid::createUuid().toString(QUuid::Id128))
{
    files::makeFolder(storageFolder);
    QSqlDatabase database = QSqlDatabase::addDatabase("QSQLITE", m_connection);
    database.setDatabaseName(storageFolder + "faces.db");
    if (!database.open())
        Trace::log("Caught an exception opening the database - " + database.lastError().text());
    // Each time: a file without the table may be left from a start that was cut off.
    QSqlQuery(database).exec("CREATE TABLE IF NOT EXISTS components(key VARCHAR(100), png BLOB)");
}

FacesDbSql::~FacesDbSql()
{
    QSqlDatabase::removeDatabase(m_connection);
}

QByteArray FacesDbSql::kept(const QString& key) const
{
    QSqlQuery query(QSqlDatabase::database(m_connection));
    query.prepare("SELECT png FROM components WHERE key = ? COLLATE NOCASE LIMIT 1");
    query.addBindValue(key);
    if (!query.exec())
        Trace::log("Caught an exception executing the statement- " + query.lastError().text());
    return query.next() ? query.value(0).toByteArray() : QByteArray();
}

void FacesDbSql::keep(const QString& key, const QImage& picture)
{
    QByteArray png;
    QBuffer buffer(&png);
    picture.save(&buffer, "PNG");
    QSqlQuery query(QSqlDatabase::database(m_connection));
    query.prepare("INSERT INTO components(key, png) VALUES(?, ?)");
    query.addBindValue(key);
    query.addBindValue(png);
    if (!query.exec())
        Trace::log(query.lastError().text() + " Details: " + query.lastError().databaseText());
}

net::Network::Transfer FacesDbSql::getFaceImageComponent(const QString& key, const Found& found)
{
    // The keys are made of what a service says, and become part of an address.
    static const QRegularExpression plainKey("^[A-Za-z0-9-]+$");
    if (!plainKey.match(key).hasMatch()) {
        found({});
        return {};
    }
    if (const QImage picture = QImage::fromData(kept(key)); !picture.isNull()) {
        found(picture);
        return {};
    }
    if (m_basePath.isEmpty()) {
        found({});
        return {};
    }
    return m_network.send(net::get(QUrl(m_basePath + key + ".png")), [=, this](const net::Outcome& outcome) {
        const QImage picture = outcome ? QImage::fromData(outcome->body) : QImage();
        if (picture.isNull())
            Trace::log("Error loading: " + (outcome ? "no picture" : outcome.error().message));
        else
            keep(key, picture);
        found(picture);
    });
}

} // namespace shell
