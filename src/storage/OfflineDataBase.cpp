#include "storage/OfflineDataBase.h"

#include "platform/files/Files.h"
#include "storage/Schema.h"
#include "storage/StoreFile.h"

#include <QFile>
#include <QFileInfo>
#include <QSqlDatabase>
#include <QSqlError>
#include <QUrl>
#include <QUuid>
#include <algorithm>

namespace storage {

static Error::Kind kindOf(const QSqlError& error)
{
    constexpr int READONLY = 8, CORRUPT = 11, NOTADB = 26;
    const int code = error.nativeErrorCode().toInt() & 0xff; // without its details
    if (code == READONLY)
        return Error::Kind::Refused;
    return code == CORRUPT || code == NOTADB ? Error::Kind::Damaged : Error::Kind::Unavailable;
}

static bool isDamage(const Result<void>& done)
{
    return !done && done.error().kind == Error::Kind::Damaged;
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
    writeWaiting();
    closeConnection();
}

Result<void> OfflineDataBase::openConnection()
{
    if (m_isOpen)
        return {};
    auto opened = takeRepairedFile().and_then([this] { return openAndCheck(); });
    if (isDamage(opened))
        opened = repair().and_then([this] { return openAndCheck(); });
    if (!opened)
        closeConnection();
    m_hasFailedToOpen = !opened;
    return opened;
}

Result<void> OfflineDataBase::openAndCheck()
{
    if (StoreFile(m_file).isMisunderstood())
        return failure(Error::Kind::Damaged, "The results store is not read as it was written.");
    return openFile().and_then([this] { return check(); }).and_then([this] { return createTables(); });
}

Result<void> OfflineDataBase::createTables()
{
    for (const QString& statement : schema()) {
        if (auto created = execute({statement, {}}); !created)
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
    const auto hasJournal = execute({"PRAGMA journal_mode = WAL", {}});
    execute({"PRAGMA synchronous = FULL", {}});
    // What was deleted must not come back with a repair.
    execute({"PRAGMA secure_delete = ON", {}});
    return hasJournal || isDamage(hasJournal) ? hasJournal : openForReading();
}

// Where no journal can be made beside the store, its rows are still there. One with a journal of its own is
// not opened like this: it would show old rows.
Result<void> OfflineDataBase::openForReading()
{
    closeConnection();
    if (QFileInfo(m_file + "-wal").size() > 0)
        return failure(Error::Kind::Unavailable, "The results store cannot be written.");
    return connect(QUrl::fromLocalFile(m_file).toString(QUrl::FullyEncoded) + "?immutable=1",
                   "QSQLITE_OPEN_URI;QSQLITE_OPEN_READONLY");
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
    return insist([&] { return execute(statement, onRow); });
}

Result<void> OfflineDataBase::runTogether(const QList<Statement>& statements)
{
    return insist([&] { return executeTogether(statements); });
}

Result<void> OfflineDataBase::write(const QList<Statement>& statements)
{
    m_waiting.append(statements);
    return writeWaiting();
}

// Strictly in order: an answer that overtook the completion before it would end up in the wrong attempt.
Result<void> OfflineDataBase::writeWaiting()
{
    while (!m_waiting.isEmpty()) {
        if (auto written = runTogether(m_waiting.first()); !written)
            return written;
        m_waiting.removeFirst();
    }
    return {};
}

Result<void> OfflineDataBase::read(const Statement& statement, const RowReader& onRow)
{
    if (writeWaiting())
        return run(statement, onRow);
    if (auto readable = run(statement); !readable)
        return readable;
    OfflineDataBase whole(":memory:");
    if (auto copied = whole.openCopyOf(*this); !copied)
        return copied;
    for (const QList<Statement>& waiting : m_waiting) {
        if (auto written = whole.runTogether(waiting); !written)
            return written;
    }
    return whole.run(statement, onRow);
}

Result<void> OfflineDataBase::insist(const std::function<Result<void>()>& work)
{
    if (m_hasFailedToOpen) {
        if (auto opened = openConnection(); !opened)
            return opened;
    }
    auto done = work();
    if (done || done.error().kind == Error::Kind::Unavailable)
        return done;
    closeConnection();
    m_hasFailedToOpen = true; // until it is open again
    const auto mended = isDamage(done) ? repair() : Result<void>();
    return mended.and_then([this] { return openConnection(); }).and_then(work);
}

Result<void> OfflineDataBase::execute(const Statement& statement, const RowReader& onRow)
{
    if (!m_isOpen)
        return failure(Error::Kind::Unavailable, "The results store is not open.");
    QSqlQuery query(QSqlDatabase::database(m_connection, false));
    bool done = query.prepare(statement.text);
    for (auto value = statement.values.begin(); value != statement.values.end(); ++value)
        query.bindValue(':' + value.key(), bound(value.value()));
    done = done && query.exec();
    // To the end before the first row is given: a later one may turn out to be damaged.
    if (done && query.isSelect())
        query.last();
    if (const QSqlError error = query.lastError(); error.isValid())
        return failure(kindOf(error), error.text());
    query.seek(QSql::BeforeFirstRow);
    while (onRow && query.next())
        onRow(query);
    return {};
}

Result<void> OfflineDataBase::executeTogether(const QList<Statement>& statements)
{
    auto done = execute({"BEGIN IMMEDIATE", {}});
    if (!done)
        return done;
    for (const Statement& statement : statements) {
        done = execute(statement);
        if (!done)
            break;
    }
    if (done)
        done = execute({"COMMIT", {}});
    if (!done)
        execute({"ROLLBACK", {}});
    return done;
}

Result<void> OfflineDataBase::check()
{
    QString verdict;
    const auto checked = execute({"PRAGMA integrity_check(1)", {}},
                                 [&](const QSqlQuery& row) { verdict = row.value(0).toString(); });
    if (!checked)
        return checked;
    // A wrong letter in the schema is no damage to SQLite.
    OfflineDataBase usual(":memory:");
    if (auto made = usual.connect(":memory:", {}).and_then([&] { return usual.createTables(); }); !made)
        return made;
    const Tables usualTables = usual.tables();
    const Tables tables = this->tables();
    const bool isUsual = std::ranges::all_of(
        tables.keys(), [&](const QString& name) { return tables[name] == usualTables.value(name); });
    if (verdict == "ok" && isUsual)
        return {};
    return failure(Error::Kind::Damaged, "The results store is damaged: " + verdict);
}

OfflineDataBase::Tables OfflineDataBase::tables()
{
    Tables tables;
    execute({"SELECT t.name, c.name, c.type, c.\"notnull\", c.dflt_value"
             " FROM sqlite_master t, pragma_table_info(t.name) c WHERE t.type <> 'index'",
             {}},
            [&](const QSqlQuery& row) {
                tables[row.value(0).toString()] << Column{row.value(1).toString(), row.value(2).toString(),
                                                          row.value(3).toBool(), row.value(4).toString()};
            });
    return tables;
}

// The damaged file stays in its place until the repaired one is complete on the disk; the name tells that it
// is.
Result<void> OfflineDataBase::repair()
{
    closeConnection();
    const QString unfinished = m_file + ".repair";
    for (const char* part : {"", "-journal", "-wal", "-shm"})
        QFile::remove(unfinished + part);
    {
        OfflineDataBase repaired(unfinished);
        auto done = repaired.openFile()
                        .and_then([&] {
                            return repaired.execute({"PRAGMA journal_mode = DELETE", {}});
                        })
                        .and_then([&] { return repaired.createTables(); })
                        .and_then([&] { return repaired.takeRowsOf(m_file); });
        if (!done)
            return done;
    }
    if (!QFile::rename(unfinished, m_file + REPAIRED))
        return failure(Error::Kind::Unavailable, "The repaired results store cannot be kept.");
    return takeRepairedFile();
}

Result<void> OfflineDataBase::takeRepairedFile()
{
    if (!QFile::exists(m_file + REPAIRED))
        return {};
    QString kept = m_file;
    do
        kept += ".bad";
    while (QFile::exists(kept));
    // The journals belong to the damaged file and must not meet the new one. It goes last, for a cut between.
    bool isAside = true;
    for (const char* part : {"-wal", "-journal", ""})
        isAside = isAside && (!QFile::exists(m_file + part) || QFile::rename(m_file + part, kept + part));
    QFile::remove(m_file + "-shm");
    if (!isAside || !QFile::rename(m_file + REPAIRED, m_file))
        return failure(Error::Kind::Unavailable, "The damaged results store cannot be put aside.");
    return {};
}

// Texts and numbers stand in their columns; nothing may stand in any.
static bool looksLike(const QList<OfflineDataBase::Column>& columns, const StoreFile::Row& row)
{
    const auto fits = [](const OfflineDataBase::Column& column, const QVariant& value) {
        const bool isText = value.typeId() == QMetaType::QString;
        return value.isNull() || isText == column.type.startsWith("VARCHAR");
    };
    return std::ranges::equal(columns.sliced(1), row.values, fits); // the first is the key
}

static OfflineDataBase::Statement
insertInto(const QString& table, const QList<OfflineDataBase::Column>& columns, const StoreFile::Row& row)
{
    QVariantMap values{{columns.first().name, row.key}};
    for (qsizetype index = 0; index < std::min(columns.size() - 1, row.values.size()); ++index)
        values[columns[index + 1].name] = row.values[index];
    const QStringList names = values.keys();
    return {
        QString("INSERT OR IGNORE INTO %1 (%2) VALUES (:%3)").arg(table, names.join(", "), names.join(", :")),
        values};
}

Result<void> OfflineDataBase::openCopyOf(OfflineDataBase& other)
{
    auto written = connect(":memory:", {}).and_then([this] { return createTables(); });
    const Tables tables = this->tables();
    for (const QString& table : tableNames()) {
        other.run({"SELECT * FROM " + table, {}}, [&](const QSqlQuery& row) {
            StoreFile::Row copy{row.value(0).toLongLong(), {}};
            for (qsizetype column = 1; column < tables[table].size(); ++column)
                copy.values << row.value(int(column));
            if (written)
                written = execute(insertInto(table, tables[table], copy));
        });
    }
    return written;
}

// What cannot be read is lost; what cannot be written ends the repair.
Result<void> OfflineDataBase::takeRowsOf(const QString& damagedFile)
{
    const auto pages = StoreFile(damagedFile).pages();
    if (!pages)
        return tl::unexpected(pages.error());
    const Tables tables = this->tables();
    QMap<QString, StoreFile::Rows> found;
    for (const StoreFile::Rows& rows : *pages) {
        // All of them are of one table: the one that most of them look like.
        const auto likeness = [&](const QString& table) {
            return std::ranges::count_if(
                rows, [&](const StoreFile::Row& row) { return looksLike(tables[table], row); });
        };
        const QString table = std::ranges::max(tableNames(), {}, likeness);
        if (likeness(table) > 0)
            found[table] << rows;
    }
    auto written = execute({"BEGIN", {}});
    for (auto table = found.begin(); table != found.end(); ++table) {
        // Where two rows cannot stand together, the newer one stays.
        std::ranges::stable_sort(*table, std::greater(), &StoreFile::Row::key);
        for (const StoreFile::Row& row : std::as_const(*table)) {
            if (written)
                written = execute(insertInto(table.key(), tables[table.key()], row));
        }
    }
    return written.and_then([this] { return execute({"COMMIT", {}}); });
}

} // namespace storage
