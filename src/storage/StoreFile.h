#pragma once

#include "platform/values/Result.h"

#include <QFile>
#include <QHash>
#include <QVariantList>
#include <optional>

namespace storage {

// A SQLite file read without SQLite, for when that finds it damaged. Every page of a table holds whole rows
// and tells where they begin, so that none needs the file's header, the schema, an index or another page.
// Deleted rows are not met again: the results store overwrites them.
class StoreFile
{
public:
    struct Row
    {
        qint64 key = 0;
        QVariantList values; // none of them is the key
    };
    using Rows = QList<Row>;

    explicit StoreFile(const QString& path);

    // Whether SQLite would pass over some damage without naming it: a journal that is damaged before its end,
    // or one letter that makes the file one of a later format.
    bool isMisunderstood();
    // The rows of each page, also those that only the journal beside the file holds yet. Pages of other kinds
    // may give rows, too, but none that looks like one of a table. Pages have the size that gives most rows:
    // what the file says of it may be damaged.
    Result<QList<Rows>> pages();

private:
    void readAs(qint64 pageSize);
    void readJournal(const QString& path);
    QByteArray page(qint64 number);
    Rows rowsOf(const QByteArray& page);
    std::optional<Row> rowAt(const QByteArray& page, quint16 place);
    QByteArray overflow(quint32 page, qint64 size);

    QFile m_file;
    qint64 m_pageSize = 0;
    qint64 m_pages = 0;
    QHash<qint64, QByteArray> m_newerPages; // of the journal, by number
    bool m_isJournalBroken = false;
};

} // namespace storage
