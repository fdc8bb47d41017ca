#include "storage/StoreRepair.h"

#include "storage/OfflineDataBase.h"
#include "storage/Schema.h"
#include "storage/StoreFile.h"

#include <QFile>
#include <algorithm>

namespace storage {

struct Column
{
    QString name; // empty: not known here
    QString type; // empty: anything may stand there
    bool isRequired;
    QString usualValue;
    bool operator==(const Column&) const = default;
};
using Columns = QList<Column>;
using Tables = QMap<QString, Columns>;

static Tables tablesOf(OfflineDataBase& store)
{
    Tables tables;
    store.execute({"SELECT t.name, c.name, c.type, c.\"notnull\", c.dflt_value"
                   " FROM sqlite_master t, pragma_table_info(t.name) c WHERE t.type <> 'index'",
                   {}},
                  [&](const QSqlQuery& row) {
                      tables[row.value(0).toString()]
                          << Column{row.value(1).toString(), row.value(2).toString(), row.value(3).toBool(),
                                    row.value(4).toString()};
                  });
    return tables;
}

template <typename T>
static QList<T> without(QList<T> all, const QList<T>& others)
{
    all.removeIf([&](const T& one) { return others.contains(one); });
    return all;
}

// A release adds tables, or lacks them. With a wrong letter in the schema, which is no damage to SQLite, one
// is missing and another is there in its place.
static bool differByRelease(const QStringList& there, const QStringList& needed)
{
    return without(there, needed).isEmpty() || without(needed, there).isEmpty();
}

// A release may also have another column in the place of one. A wrong letter leaves the name as long as it
// was, or cuts it, or joins it to what stands beside it.
static bool differByRelease(const Columns& there, const Columns& needed)
{
    const Columns missing = without(needed, there);
    return std::ranges::none_of(without(there, needed), [&](const Column& added) {
        return std::ranges::any_of(missing, [&](const Column& column) {
            return added.name.size() == column.name.size() || column.name.contains(added.name) ||
                   (added.name + ' ' + added.type).contains(column.name);
        });
    });
}

// Rows are written without the columns that only one side knows.
static bool canBeLeftOut(const Column& column)
{
    return !column.isRequired || !column.usualValue.isEmpty();
}

static bool areUsable(const Columns& there, const Columns& needed)
{
    return differByRelease(there, needed) &&
           std::ranges::all_of(without(there, needed) + without(needed, there), canBeLeftOut);
}

static Result<void> addColumns(OfflineDataBase& store, const QString& table, const Columns& columns)
{
    for (const Column& column : columns) {
        QString text = QString("ALTER TABLE %1 ADD COLUMN %2 %3").arg(table, column.name, column.type);
        if (column.isRequired)
            text += " NOT NULL";
        if (!column.usualValue.isEmpty())
            text += " DEFAULT " + column.usualValue;
        if (auto added = store.execute({text, {}}); !added)
            return added;
    }
    return {};
}

Result<void> checkAndComplete(OfflineDataBase& store)
{
    QString verdict;
    const auto checked = store.execute({"PRAGMA integrity_check(1)", {}},
                                       [&](const QSqlQuery& row) { verdict = row.value(0).toString(); });
    if (!checked)
        return checked;
    if (verdict != "ok")
        return failure(Error::Kind::Damaged, "The results store is damaged: " + verdict);

    OfflineDataBase usual(":memory:");
    if (auto made = usual.openInMemory(); !made)
        return made;
    const Tables needed = tablesOf(usual);
    const Tables there = tablesOf(store);
    const auto isUsable = [&](const QString& table) {
        return !there.contains(table) || areUsable(there[table], needed[table]);
    };
    if (!differByRelease(there.keys(), needed.keys()) || !std::ranges::all_of(needed.keys(), isUsable))
        return failure(Error::Kind::Damaged, "The results store has other tables than those that we need.");

    auto completed = store.createTables();
    for (const QString& table : there.keys()) {
        if (completed)
            completed = addColumns(store, table, without(needed[table], there[table]));
    }
    return completed;
}

static constexpr auto REPAIRED = ".repaired";

static OfflineDataBase::Statement insertInto(const QString& table, const QVariantMap& values)
{
    const QStringList names = values.keys();
    return {
        QString("INSERT OR IGNORE INTO %1 (%2) VALUES (:%3)").arg(table, names.join(", "), names.join(", :")),
        values};
}

Result<void> copyRows(OfflineDataBase& from, OfflineDataBase& to)
{
    Result<void> written;
    const Tables tables = tablesOf(to);
    for (const QString& table : tableNames()) {
        from.run({"SELECT * FROM " + table, {}}, [&](const QSqlQuery& row) {
            QVariantMap values;
            for (const Column& column : tables[table])
                values[column.name] = row.value(column.name);
            if (written)
                written = to.execute(insertInto(table, values));
        });
    }
    return written;
}

static QStringList sortedNames(const Columns& columns)
{
    QStringList names;
    for (const Column& column : columns)
        names << column.name;
    names.sort();
    return names;
}

// As the damaged store has them, where SQLite can still tell: another release may have others, and a column
// that was added later stands last. Where all names are there, none is damaged, and they may have any order
// and type. Otherwise as usual.
static Tables tablesOfDamaged(const QString& file, Tables usual)
{
    OfflineDataBase damaged(file);
    const Tables found = damaged.openUnchanging() ? tablesOf(damaged) : Tables();
    for (const QString& table : usual.keys()) {
        Columns columns = found[table];
        const bool areNamesKnown = sortedNames(columns) == sortedNames(usual[table]);
        if (columns.isEmpty() || !(areNamesKnown || differByRelease(columns, usual[table])))
            continue;
        for (Column& column : columns) {
            if (!areNamesKnown && !usual[table].contains(column))
                column.name = column.type = QString();
        }
        usual[table] = columns;
    }
    return usual;
}

static bool namesOneOf(const QString& type, std::initializer_list<const char*> kinds)
{
    return std::ranges::any_of(kinds, [&](auto kind) { return type.contains(kind, Qt::CaseInsensitive); });
}

// Another release may spell the type otherwise, and where a wrong letter hides it, anything may stand.
static bool mayHold(const Column& column, const QVariant& value)
{
    if (value.isNull())
        return true;
    return value.typeId() == QMetaType::QString ? !namesOneOf(column.type, {"INT", "BOOL"})
                                                : !namesOneOf(column.type, {"CHAR", "TEXT"});
}

// Texts and numbers stand in their columns; nothing may stand in any. Rows older than the last columns end
// before them.
static bool looksLike(const Columns& columns, const StoreFile::Row& row)
{
    for (qsizetype index = 1; index < columns.size(); ++index) { // the first is the key
        const Column& column = columns[index];
        if (index > row.values.size()) {
            if (!canBeLeftOut(column))
                return false;
            continue;
        }
        if (!mayHold(column, row.values[index - 1]))
            return false;
    }
    return true;
}

// All rows of a page are of one table: the one that most of them look like. A row counts the less, the more
// columns it has too many or too few: a damaged one must not take the others along into a shorter table. None
// for a page that holds something else.
static QString tableOf(const StoreFile::Rows& rows, const Tables& tables)
{
    const auto likeness = [&](const QString& table) {
        double sum = 0;
        for (const StoreFile::Row& row : rows) {
            if (looksLike(tables[table], row))
                sum += 1.0 / (1 + qAbs(tables[table].size() - 1 - row.values.size()));
        }
        return sum;
    };
    const QString table = std::ranges::max(tableNames(), {}, likeness);
    return likeness(table) > 0 ? table : QString();
}

static QVariantMap valuesOf(const StoreFile::Row& row, const Columns& columns)
{
    QVariantMap values{{columns.first().name, row.key}};
    for (qsizetype index = 1; index < std::min(columns.size(), row.values.size() + 1); ++index) {
        if (!columns[index].name.isEmpty())
            values[columns[index].name] = row.values[index - 1];
    }
    return values;
}

// What cannot be read is lost; what cannot be written ends the repair.
static Result<void> takeRows(OfflineDataBase& repaired, const QString& damagedFile)
{
    const auto pages = StoreFile(damagedFile).pages();
    if (!pages)
        return tl::unexpected(pages.error());
    const Tables tables = tablesOfDamaged(damagedFile, tablesOf(repaired));
    QMap<QString, StoreFile::Rows> found;
    for (const StoreFile::Rows& rows : *pages) {
        if (const QString table = tableOf(rows, tables); !table.isEmpty())
            found[table] << rows;
    }
    auto written = repaired.execute({"BEGIN", {}});
    for (auto table = found.begin(); table != found.end(); ++table) {
        // Where two rows cannot stand together, the newer one stays.
        std::ranges::stable_sort(*table, std::greater(), &StoreFile::Row::key);
        for (const StoreFile::Row& row : std::as_const(*table)) {
            if (written)
                written = repaired.execute(insertInto(table.key(), valuesOf(row, tables[table.key()])));
        }
    }
    return written.and_then([&] { return repaired.execute({"COMMIT", {}}); });
}

// The damaged file stays in its place until the repaired one is complete on the disk; the name tells that it
// is.
Result<void> repairStore(const QString& file)
{
    const QString unfinished = file + ".repair";
    for (const char* part : {"", "-journal", "-wal", "-shm"})
        QFile::remove(unfinished + part);
    {
        OfflineDataBase repaired(unfinished);
        auto done = repaired.openFile()
                        .and_then([&] {
                            return repaired.execute({"PRAGMA journal_mode = DELETE", {}});
                        })
                        .and_then([&] { return repaired.createTables(); })
                        .and_then([&] { return takeRows(repaired, file); });
        if (!done)
            return done;
    }
    if (!QFile::rename(unfinished, file + REPAIRED))
        return failure(Error::Kind::Unavailable, "The repaired results store cannot be kept.");
    return takeRepairedStore(file);
}

Result<void> takeRepairedStore(const QString& file)
{
    if (!QFile::exists(file + REPAIRED))
        return {};
    QString kept = file;
    do
        kept += ".bad";
    while (QFile::exists(kept));
    // The journals belong to the damaged file and must not meet the new one. It goes last, for a cut between.
    bool isAside = true;
    for (const char* part : {"-wal", "-journal", ""})
        isAside = isAside && (!QFile::exists(file + part) || QFile::rename(file + part, kept + part));
    QFile::remove(file + "-shm");
    if (!isAside || !QFile::rename(file + REPAIRED, file))
        return failure(Error::Kind::Unavailable, "The damaged results store cannot be put aside.");
    return {};
}

} // namespace storage
