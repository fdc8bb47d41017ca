/*
 * Delivers face pictures by key, first from an SQLite table and then from the network, and stores
 * what was downloaded as PNG. getFaceImageComponent() is the way in; kept() and keep() read and
 * write the table through run(), which makes a damaged file anew and tries the statement once
 * more. A picture that cannot be had arrives as an empty one.
 */
#include "shell/database/FacesDbSql.h"

#include "platform/files/Files.h"
#include "platform/values/Trace.h"

#include <QBuffer>
#include <QFile>
#include <QImage>
#include <QRegularExpression>
#include <QSqlError>
#include <QUuid>

namespace shell {

using values::Trace;

// The random connection name keeps instances apart, since Qt replaces a connection that is added
// again under the same name.
FacesDbSql::FacesDbSql(const QString& storageFolder, net::Network& network)
    : m_network(network)
    , m_connection("faces-" + QUuid::createUuid().toString(QUuid::Id128))
{
    files::makeFolder(storageFolder);
    QSqlDatabase::addDatabase("QSQLITE", m_connection).setDatabaseName(storageFolder + "faces.db");
    open();
}

FacesDbSql::~FacesDbSql()
{
    QSqlDatabase::removeDatabase(m_connection);
}

// Of a sound file the statements are understood.
static bool isDamage(const QSqlError& error)
{
    constexpr int ERROR = 1, CORRUPT = 11, NOTADB = 26;
    // The low byte is SQLite's primary code: the extended code 267 gives 11, CORRUPT. Without an
    // error the text is empty and gives 0.
    const int code = error.nativeErrorCode().toInt() & 0xFF;
    return code == ERROR || code == CORRUPT || code == NOTADB;
}

// Each time with its table: a file without one may be left from a start that was cut off.
void FacesDbSql::open()
{
    QSqlQuery query(QSqlDatabase::database(m_connection));
    if (!query.exec("CREATE TABLE IF NOT EXISTS components(key VARCHAR(100), png BLOB)"))
        Trace::log("Caught an exception opening the database - " + query.lastError().text());
}

// Whatever the file kept can be fetched again.
void FacesDbSql::makeAnew()
{
    QSqlDatabase database = QSqlDatabase::database(m_connection, false);
    database.close();
    // A journal left behind could be rolled back into the new file.
    for (const QString ending : {"", "-journal"})
        QFile::remove(database.databaseName() + ending);
    open();
}

QSqlQuery FacesDbSql::run(const QString& statement, const QVariantList& values)
{
    const auto execute = [&] {
        QSqlQuery query(QSqlDatabase::database(m_connection));
        const bool isPrepared = query.prepare(statement);
        for (const QVariant& value : values)
            query.addBindValue(value);
        if (!isPrepared || !query.exec())
            Trace::log("Caught an exception executing the statement- " + query.lastError().text());
        return query;
    };
    QSqlQuery query = execute();
    if (!isDamage(query.lastError()))
        return query;
    // Lets go of the failed statement before its connection is closed and the file removed.
    query = QSqlQuery();
    makeAnew();
    return execute();
}

QImage FacesDbSql::kept(const QString& key)
{
    QSqlQuery query = run("SELECT png, rowid FROM components WHERE key = ? COLLATE NOCASE LIMIT 1", {key});
    if (!query.next())
        return {};
    const QImage picture = QImage::fromData(query.value(0).toByteArray());
    const QVariant row = query.value(1);
    // Ends the SELECT before the DELETE on the same table; picture and row are already copied out.
    // Dropping an undecodable picture lets the caller download it again.
    query = QSqlQuery();
    if (picture.isNull())
        run("DELETE FROM components WHERE rowid = ?", {row});
    return picture;
}

void FacesDbSql::keep(const QString& key, const QImage& picture)
{
    QByteArray png;
    QBuffer buffer(&png);
    picture.save(&buffer, "PNG");
    run("INSERT INTO components(key, png) VALUES(?, ?)", {key, png});
}

net::Network::Transfer FacesDbSql::getFaceImageComponent(const QString& key, const Found& found)
{
    // The keys are made of what a service says, and become part of an address.
    static const QRegularExpression plainKey("^[A-Za-z0-9-]+$");
    // A key such as "a/b" is answered with an empty picture at once, while "ab-12" passes.
    if (!plainKey.match(key).hasMatch()) {
        found({});
        return {};
    }
    if (const QImage picture = kept(key); !picture.isNull()) {
        found(picture);
        return {};
    }
    if (m_basePath.isEmpty()) {
        found({});
        return {};
    }
    // Only here does the answer come through the network's callback; on the paths that return {}
    // found has already been called.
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
