#pragma once

#include "platform/values/Result.h"

#include <QList>
#include <QSqlQuery>
#include <QVariantMap>
#include <functional>

namespace storage {

// The device's results store and its one SQLite connection. Statements run at once and in order, and what
// they changed is on the disk when the call returns. What could not be written waits here, whosever it is,
// for as long as the program runs.
class OfflineDataBase
{
public:
    struct Statement
    {
        QString text;
        QVariantMap values; // by placeholder, without the colon
    };
    using RowReader = std::function<void(const QSqlQuery&)>;

    explicit OfflineDataBase(QString file);
    ~OfflineDataBase();
    Q_DISABLE_COPY_MOVE(OfflineDataBase)

    // Creates the file and its tables where missing, and repairs a damaged one. After a failure each later
    // statement tries once more, so that a moment without room or access does not cost the answers of the
    // whole session.
    Result<void> openConnection();
    void closeConnection();
    bool isOpen() const { return m_isOpen; }
    const QString& file() const { return m_file; }
    Result<void> createTables();

    // A store that only now turns out to be damaged is repaired and asked again; so is one that could only be
    // read, opened anew. The rows come once all of them are read.
    Result<void> run(const Statement& statement, const RowReader& onRow = {});
    // All of the statements or none.
    Result<void> runTogether(const QList<Statement>& statements);

    // As runTogether(), after all that was written before. What the disk refuses is kept and tried again
    // before whatever comes after it, and at the latest in the end: never repeat a call that failed.
    Result<void> write(const QList<Statement>& statements);
    Result<void> writeWaiting();
    // Reads the store as it will be once everything is written.
    Result<void> read(const Statement& statement, const RowReader& onRow);

    // For who checks, copies and repairs stores: these mend nothing and try nothing again.
    Result<void> openFile();
    Result<void> openUnchanging(); // without the journal, and without a trace
    Result<void> openInMemory();
    Result<void> execute(const Statement& statement, const RowReader& onRow = {});

private:
    Result<void> openAndCheck();
    Result<void> connect(const QString& name, const QString& options);

    Result<void> insist(const std::function<Result<void>()>& work);
    Result<void> executeTogether(const QList<Statement>& statements);

    const QString m_file;
    const QString m_connection;
    bool m_isOpen = false;
    bool m_hasFailedToOpen = false;
    QList<QList<Statement>> m_waiting; // in the order in which they were asked for
};

} // namespace storage
