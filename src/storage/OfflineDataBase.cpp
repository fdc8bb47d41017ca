#include "storage/OfflineDataBase.h"

#include "platform/files/Files.h"
#include "storage/Schema.h"

#include <QFile>
#include <QFileInfo>
#include <QSqlDatabase>
#include <QSqlError>
#include <QSqlRecord>
#include <QUrl>
#include <QUuid>
#include <array>

namespace storage {

// What SQLite answers when a sound file cannot be used now: no permission, busy, locked, no memory,
// interrupted, failed to read or write, full, cannot be opened, not allowed. Whatever else it says, the file
// is damaged; one that can only be read may be.
static constexpr std::array PASSING_ERRORS{3, 5, 6, 7, 9, 10, 13, 14, 23};
static constexpr int SQLITE_READONLY = 8;

static Error::Kind kindOf(const QSqlError& error)
{
    const int code = error.nativeErrorCode().toInt() & 0xff; // without its details
    if (code == SQLITE_READONLY)
        return Error::Kind::Refused;
    return std::ranges::count(PASSING_ERRORS, code) > 0 ? Error::Kind::Unavailable : Error::Kind::Damaged;
}

static constexpr auto REPAIRED = ".repaired";

static constexpr auto OWNER_ONLY = QFile::ReadOwner | QFile::WriteOwner;

OfflineDataBase::OfflineDataBase(QString file)
    : m_file(std::move(file))
    , m_connection(QUuid::createUuid().toString())
{
}

OfflineDataBase::~OfflineDataBase()
{
    closeConnection();
}

Result<void> OfflineDataBase::openConnection()
{
    if (m_isOpen)
        return {};
    m_hasFailedToOpen = false; // the statements of the opening must not start another
    auto opened = openAndCheck();
    if (!opened)
        closeConnection();
    m_hasFailedToOpen = !opened;
    return opened;
}

Result<void> OfflineDataBase::openCopyOf(OfflineDataBase& other)
{
    return connect(":memory:", {}).and_then([this] { return createTables(); }).and_then([&] {
        return copyReadableRows(other);
    });
}

Result<void> OfflineDataBase::openAndCheck()
{
    if (auto taken = takeRepairedFile(); !taken)
        return taken;
    if (auto opened = openFile(); !opened)
        return opened;
    Result<bool> damaged = isDamaged();
    if (damaged && *damaged) {
        if (auto restored = restoreHeader(); !restored)
            return restored;
        damaged = isDamaged();
    }
    if (!damaged)
        return tl::unexpected(damaged.error());
    if (*damaged) {
        if (auto repaired = repair(); !repaired)
            return repaired;
    }
    return createTables();
}

Result<void> OfflineDataBase::createTables()
{
    for (const QString& statement : schema()) {
        if (auto created = run({statement, {}}); !created)
            return created;
    }
    return {};
}

Result<void> OfflineDataBase::openFile()
{
    files::makeFolder(QFileInfo(m_file).absolutePath());
    // Made before SQLite sees it: its journal files take over the permissions.
    QFile file(m_file);
    if (!file.exists() && file.open(QIODevice::WriteOnly))
        file.close();
    file.setPermissions(OWNER_ONLY);

    if (auto connected = connect(m_file, {}); !connected)
        return connected;
    const auto hasJournal = run({"PRAGMA journal_mode = WAL", {}});
    run({"PRAGMA synchronous = FULL", {}});
    if (hasJournal || hasJournal.error().kind == Error::Kind::Damaged)
        return {};
    return openForReading();
}

// Where no journal can be made beside the store, its rows are still there. One with a journal of its own is
// not opened like this: it would show old rows.
Result<void> OfflineDataBase::openForReading()
{
    closeConnection();
    if (QFileInfo(m_file + "-wal").size() > 0)
        return failure(Error::Kind::Unavailable, "The results store cannot be written.");
    auto connected = connect(QUrl::fromLocalFile(m_file).toString(QUrl::FullyEncoded) + "?immutable=1",
                             "QSQLITE_OPEN_URI;QSQLITE_OPEN_READONLY");
    m_isForReading = connected.has_value();
    return connected;
}

Result<void> OfflineDataBase::connect(const QString& name, const QString& options)
{
    QSqlDatabase database = QSqlDatabase::addDatabase("QSQLITE", m_connection);
    database.setDatabaseName(name);
    database.setConnectOptions(options);
    m_isOpen = database.open();
    if (m_isOpen)
        return {};
    const QString reason = database.lastError().text();
    database = {};
    closeConnection();
    return failure(Error::Kind::Unavailable, reason);
}

void OfflineDataBase::closeConnection()
{
    m_isOpen = false;
    m_isForReading = false;
    if (QSqlDatabase::contains(m_connection))
        QSqlDatabase::removeDatabase(m_connection);
}

// An empty text is a text: as NULL it would be refused, or come back as no answer at all.
static QVariant bound(const QVariant& value)
{
    const bool isEmptyText = value.typeId() == QMetaType::QString && value.toString().isNull();
    return isEmptyText ? QVariant(QStringLiteral("")) : value;
}

Result<void> OfflineDataBase::run(const Statement& statement, const RowReader& onRow)
{
    if (m_hasFailedToOpen) {
        if (auto opened = openConnection(); !opened)
            return opened;
    }
    if (!m_isOpen)
        return failure(Error::Kind::Unavailable, "The results store is not open.");
    QSqlQuery query(QSqlDatabase::database(m_connection, false));
    query.setForwardOnly(true);
    bool done = query.prepare(statement.text);
    for (auto value = statement.values.begin(); value != statement.values.end(); ++value)
        query.bindValue(':' + value.key(), bound(value.value()));
    done = done && query.exec();
    while (done && query.next()) {
        if (onRow)
            onRow(query);
    }
    const QSqlError error = query.lastError();
    if (!error.isValid())
        return {};
    m_isForReading |= kindOf(error) == Error::Kind::Refused;
    return failure(kindOf(error), error.text());
}

Result<void> OfflineDataBase::runTogether(const QList<Statement>& statements)
{
    if (m_isForReading) {
        closeConnection();
        if (auto opened = openConnection(); !opened)
            return opened;
    }
    return runAtOnce(statements);
}

Result<void> OfflineDataBase::runAtOnce(const QList<Statement>& statements)
{
    auto done = run({"BEGIN IMMEDIATE", {}});
    if (!done)
        return done;
    for (const Statement& statement : statements) {
        done = run(statement);
        if (!done)
            break;
    }
    if (done)
        done = run({"COMMIT", {}});
    if (!done)
        run({"ROLLBACK", {}});
    return done;
}

Result<bool> OfflineDataBase::isDamaged()
{
    QString verdict;
    const auto checked =
        run({"PRAGMA quick_check(1)", {}}, [&](const QSqlQuery& row) { verdict = row.value(0).toString(); });
    if (!checked && checked.error().kind != Error::Kind::Damaged)
        return tl::unexpected(checked.error());
    if (!checked || verdict != "ok")
        return true;
    m_isForReading |= !QFileInfo(m_file).isWritable();
    if (m_isForReading)
        return false;
    const auto written = tryToWrite();
    return !written && written.error().kind != Error::Kind::Unavailable;
}

// Some damage shows only then. Nothing of it reaches the disk.
Result<void> OfflineDataBase::tryToWrite()
{
    OfflineDataBase sound(":memory:");
    auto done = sound.connect(":memory:", {}).and_then([&] { return sound.createTables(); });
    // Refused here, it is the journal that cannot be written, not the file.
    if (!run({"BEGIN IMMEDIATE", {}}))
        return {};
    if (done)
        done = createTables();
    for (const QString& table : tableNames()) {
        const QStringList columns = sound.columnsOf(table);
        const QString zeros = QStringList(columns.size(), "0").join(", ");
        if (done)
            done =
                run({QString("INSERT INTO %1 (%2) VALUES (%3)").arg(table, columns.join(", "), zeros), {}});
    }
    run({"ROLLBACK", {}});
    return done;
}

QStringList OfflineDataBase::columnsOf(const QString& table)
{
    QStringList names;
    run({"SELECT name FROM pragma_table_info(:table)", {{"table", table}}},
        [&](const QSqlQuery& row) { names << row.value(0).toString(); });
    return names;
}

// The file's first bytes are the same in every store, and one that is wrong hides all rows.
Result<void> OfflineDataBase::restoreHeader()
{
    closeConnection();
    static const QMap<int, QByteArray> usual{
        {0, QByteArray("SQLite format 3", 16)},
        {18, QByteArray("\2\2\0\x40\x20\x20", 6)}, // written with a journal
        {44, QByteArray("\0\0\0\4", 4)},           // the schema's format
        {56, QByteArray("\0\0\0\1", 4)}};          // texts in UTF-8
    QFile file(m_file);
    if (!file.open(QFile::ReadWrite))
        return failure(Error::Kind::Unavailable, "The damaged results store cannot be written.");
    for (auto bytes = usual.begin(); bytes != usual.end(); ++bytes) {
        file.seek(bytes.key());
        file.write(*bytes);
    }
    file.close();
    return openFile();
}

// The damaged file stays in its place until the repaired one is complete on the disk; the name tells that it
// is.
Result<void> OfflineDataBase::repair()
{
    const QString unfinished = m_file + ".repair";
    for (const char* part : {"", "-journal", "-wal", "-shm"})
        QFile::remove(unfinished + part);
    {
        OfflineDataBase repaired(unfinished);
        auto done = repaired.openFile()
                        .and_then([&] {
                            return repaired.run({"PRAGMA journal_mode = DELETE", {}});
                        })
                        .and_then([&] { return repaired.createTables(); })
                        .and_then([&] { return repaired.copyReadableRows(*this); });
        if (!done)
            return done;
    }
    closeConnection();
    if (!QFile::rename(unfinished, m_file + REPAIRED))
        return failure(Error::Kind::Unavailable, "The repaired results store cannot be kept.");
    return takeRepairedFile().and_then([this] { return openFile(); });
}

Result<void> OfflineDataBase::takeRepairedFile()
{
    if (!QFile::exists(m_file + REPAIRED))
        return {};
    QString kept = m_file;
    do
        kept += ".bad";
    while (QFile::exists(kept));
    // The journal belongs to the damaged file and must not meet the new one.
    const bool isAside = (!QFile::exists(m_file + "-wal") || QFile::rename(m_file + "-wal", kept + "-wal")) &&
                         (!QFile::exists(m_file) || QFile::rename(m_file, kept));
    QFile::remove(m_file + "-shm");
    if (!isAside || !QFile::rename(m_file + REPAIRED, m_file))
        return failure(Error::Kind::Unavailable, "The damaged results store cannot be put aside.");
    return {};
}

// What cannot be read is lost; what cannot be written ends the repair.
Result<void> OfflineDataBase::copyReadableRows(OfflineDataBase& damaged)
{
    auto written = run({"BEGIN", {}});
    for (const QString& table : tableNames()) {
        const QStringList columns = columnsOf(table);
        // From both ends, so that one damaged page costs no more than its own rows.
        for (const auto* order : {"ASC", "DESC"}) {
            const QString rows = QString("SELECT * FROM %1 NOT INDEXED ORDER BY rowid %2").arg(table, order);
            damaged.run({rows, {}}, [&](const QSqlQuery& row) {
                if (!written)
                    return;
                QVariantMap values;
                for (int column = 0; column < row.record().count(); ++column) {
                    const QString name = row.record().fieldName(column);
                    // A damaged name is known by its place.
                    values.insert(columns.contains(name) ? name : columns.value(column), row.value(column));
                }
                values.remove({});
                const QString names = values.keys().join(", ");
                const QString places = values.keys().join(", :");
                written =
                    run({QString("INSERT OR IGNORE INTO %1 (%2) VALUES (:%3)").arg(table, names, places),
                         values});
            });
        }
    }
    return written.and_then([this] { return run({"COMMIT", {}}); });
}

} // namespace storage
