#include "storage/OfflineDataBase.h"

#include "platform/files/Files.h"
#include "storage/Schema.h"
#include "storage/StoreFile.h"
#include "storage/StoreRepair.h"

#include <QFile>
#include <QFileInfo>
#include <QSqlDatabase>
#include <QSqlError>
#include <QUrl>
#include <QUuid>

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
    auto opened = takeRepairedStore(m_file).and_then([this] { return openAndCheck(); });
    if (isDamage(opened)) {
        closeConnection();
        opened = repairStore(m_file).and_then([this] { return openAndCheck(); });
    }
    if (!opened)
        closeConnection();
    m_hasFailedToOpen = !opened;
    return opened;
}

Result<void> OfflineDataBase::openAndCheck()
{
    if (StoreFile(m_file).isMisunderstood())
        return failure(Error::Kind::Damaged, "The results store is not read as it was written.");
    auto opened = openFile().and_then([this] { return checkAndComplete(*this); });
    // A program that was killed may have left a large journal, whose room the next answers need.
    if (opened)
        execute({"PRAGMA wal_checkpoint(TRUNCATE)", {}});
    return opened;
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
    // In pages. Each answer changes some seven: the usual thousand would fill a device that has little room
    // left.
    execute({"PRAGMA wal_autocheckpoint = 100", {}});
    // What was deleted must not come back with a repair.
    execute({"PRAGMA secure_delete = ON", {}});
    if (hasJournal || isDamage(hasJournal))
        return hasJournal;
    // Where no journal can be made beside the store, its rows are still there. One with a journal of its own
    // would show old rows.
    closeConnection();
    if (QFileInfo(m_file + "-wal").size() > 0)
        return failure(Error::Kind::Unavailable, "The results store cannot be written.");
    return openUnchanging();
}

Result<void> OfflineDataBase::openUnchanging()
{
    return connect(QUrl::fromLocalFile(m_file).toString(QUrl::FullyEncoded) + "?immutable=1",
                   "QSQLITE_OPEN_URI;QSQLITE_OPEN_READONLY");
}

Result<void> OfflineDataBase::openInMemory()
{
    return connect(":memory:", {}).and_then([this] { return createTables(); });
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
    if (auto copied = whole.openInMemory().and_then([&] { return copyRows(*this, whole); }); !copied)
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
    const auto mended = isDamage(done) ? repairStore(m_file) : Result<void>();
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

} // namespace storage
