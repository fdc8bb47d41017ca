/*
 * Turns the stored answers of one student into items for the service, hands them out in batches,
 * and clears from the store what was accepted. Reading fills m_items with records and the keys of
 * their answer rows; accepted() takes them out again by id and turns them into statements, so that
 * the rows cleared are those the item was built from. Statements that fail stay in m_clearing and
 * are tried again before the next batch and on destruction. A series of batches begins with
 * startRun(), which makes postponed items eligible again.
 */
#include "storage/SyncOutbox.h"

#include "app/Orvendel/Synchronization.h"
#include "storage/Schema.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QUuid>

namespace storage {

using Statement = OfflineDataBase::Statement;

// The columns that make an answer of an item; the records name their members the same.
static const QStringList ANSWER_MEMBERS{"Score",      "Answer",        "IsCorrect",
                                        "QuestionID", "QuestionIndex", "ActivityID"};

static std::shared_ptr<amf::Record> makeItem(bool isTest, bool isCompleted)
{
    if (isTest)
        return isCompleted ? std::make_shared<app::wire::CompletedTest>()
                           : std::make_shared<app::wire::Test>();
    return isCompleted ? std::make_shared<app::wire::CompletedActivity>()
                       : std::make_shared<app::wire::Activity>();
}

static QString itemId(const QVariant& item)
{
    return amf::toText(amf::member(item, "SyncItemID"));
}

// One bound value for a list of any length, to be read with json_each.
static QVariant asJson(const QVariantList& values)
{
    return QString::fromUtf8(
        QJsonDocument(QJsonArray::fromVariantList(values)).toJson(QJsonDocument::Compact));
}

// The second argument is the name of the bound parameter, not its values. An empty list is bound
// as [], which json_each turns into no rows, so a statement without ids changes nothing.
static QString isAmong(const QString& column, const QString& list)
{
    return " WHERE " + column + " IN (SELECT value FROM json_each(:" + list + "))";
}

SyncOutbox::SyncOutbox(OfflineDataBase& database)
    : m_database(database)
{
}

SyncOutbox::~SyncOutbox()
{
    if (!m_clearing.isEmpty())
        clear();
}

// With the waiting lists gone, the next batch reads the completed attempts afresh, including those
// that were postponed in the run before.
void SyncOutbox::startRun()
{
    m_postponed.clear();
    m_waiting.clear();
}

Result<SyncOutbox::Batch> SyncOutbox::nextBatch(const QString& user, int size, Completed completed,
                                                const Condition& maySend)
{
    if (!m_clearing.isEmpty())
        clear();
    // The waiting lists hold ids of the user before, whose attempts must not go out under the new
    // name.
    if (std::exchange(m_user, user) != user)
        m_waiting.clear();
    // Counts down the one size that both tables and both kinds of attempt share: with a size of
    // 50, 30 completed activities leave 20 places for all that follows. An id that is passed over
    // leaves the list too, and comes back with the next read at the earliest.
    const auto take = [&](QStringList& waiting, QVariantList& part) {
        while (size > 0 && !waiting.isEmpty()) {
            const QString id = waiting.takeFirst();
            if (m_accepted.contains(id) || m_postponed.contains(id) || (maySend && !maySend(id)))
                continue;
            part << amf::toValue(m_items.value(id).record);
            --size;
        }
    };
    Batch batch;
    for (const WorkTables* tables : {&activityTables(), &testTables()}) {
        QVariantList& part = tables == &testTables() ? batch.tests : batch.activities;
        for (const bool isCompleted : {true, false}) {
            if (size <= 0)
                return batch;
            if (!isCompleted && completed == Completed::NewWithoutUnfinished)
                continue;
            // Completed attempts never change, so one read serves many batches.
            QStringList inProgress;
            // The list of completed attempts outlives this call, while the one for attempts in
            // progress starts empty, so those are read from the store for each batch.
            QStringList& waiting = isCompleted ? m_waiting[tables] : inProgress;
            const auto before = part.size();
            // If the old list gives at least one item, no read follows, even when places are left.
            // A batch may therefore be smaller than asked, but with a positive size it is empty
            // only after a fresh read of each kind wanted.
            take(waiting, part);
            if (part.size() > before)
                continue;
            // None is left of those read before, but others may have come since.
            const auto found = read(*tables, user, isCompleted, completed == Completed::ToRetry);
            if (!found)
                return tl::unexpected(found.error());
            waiting = *found;
            take(waiting, part);
        }
    }
    return batch;
}

// The columns of a read; those of the answer itself follow.
enum Column {
    // The order must be that of both SELECT lists in answersQuery(), as the values are fetched by
    // position. FirstAnswerMember is 8, so Score stands in column 8 and ActivityID in column 13.
    AnswerKey,
    ItemId,
    IsItemOfOther,
    Flag,
    TaskId,
    CourseId,
    WorkId,
    ClassroomId,
    FirstAnswerMember
};

// Each answer gives one row, also where an older release has numbered two completions alike.
static QString answersQuery(const WorkTables& tables, bool isCompleted)
{
    const QString columns =
        QString("a.CourseID, a.%1, a.ClassroomID, a.").arg(tables.work) + ANSWER_MEMBERS.join(", a.");
    // With min(i.rowid), SQLite takes the other columns of i from the row that has the minimum: if
    // completions 4 and 9 match the same answer, it goes to 4. In the second query Attempts = 0
    // picks the answers in progress, and the join leaves out user and class, so the third column
    // tells when the header belongs to another.
    const QString text =
        isCompleted
            ? "SELECT a.%1, i.UniqueID, 0, i.Retry, i.TaskID, %2, min(i.rowid) FROM %3 a JOIN %4 i"
              " ON i.UserName = a.UserName AND i.CourseID = a.CourseID AND i.%5 = a.%5"
              " AND i.ClassroomID = a.ClassroomID AND i.Attempts = a.Attempts"
              " WHERE a.UserName = :user GROUP BY a.%1 ORDER BY a.%1"
            : "SELECT a.%1, i.UniqueID, i.UserName <> a.UserName OR i.ClassroomID <> a.ClassroomID, a.Synced,"
              " 0, %2 FROM %3 a JOIN %4 i ON i.CourseID = a.CourseID AND i.%5 = a.%5"
              " WHERE a.UserName = :user AND a.Attempts = 0 ORDER BY a.%1";
    return text.arg(tables.answerKey, columns, tables.answers,
                    isCompleted ? tables.completions : tables.headers, tables.work);
}

// The device keeps one header for each activity, so a student's answers in progress may be found under that
// of another student or class. The service must not take the two attempts for one: each has an id of its own.
static QString itemIdOf(const QSqlQuery& row, const QString& user)
{
    // The derived id is the same at each read, because a version 5 UUID depends on nothing but the
    // header id, class and user. The checks by id in nextBatch() and accepted() rely on that.
    const QString id = row.value(ItemId).toString();
    if (!row.value(IsItemOfOther).toBool())
        return id;
    const QString place = row.value(ClassroomId).toString() + ' ' + user;
    return QUuid::createUuidV5(QUuid(id), place).toString(QUuid::WithoutBraces).toUpper();
}

static std::shared_ptr<amf::Record> itemOf(const QSqlQuery& row, const QString& id, const WorkTables& tables,
                                           bool isCompleted)
{
    // The kind is told by the address of the tables, so callers must pass the references from
    // activityTables() or testTables(), not a copy.
    const auto item = makeItem(&tables == &testTables(), isCompleted);
    item->setMember("SyncItemID", id);
    item->setMember("CourseID", row.value(CourseId));
    item->setMember(tables.work, row.value(WorkId));
    // Only completed items have these.
    item->setMember("ClassroomID", row.value(ClassroomId));
    item->setMember("TaskID", row.value(TaskId));
    return item;
}

static QVariant answerOf(const QSqlQuery& row, bool isTest)
{
    std::shared_ptr<app::wire::ActivityAnswer> answer =
        isTest ? std::make_shared<app::wire::TestAnswer>() : std::make_shared<app::wire::ActivityAnswer>();
    for (int member = 0; member < ANSWER_MEMBERS.size(); ++member)
        answer->setMember(ANSWER_MEMBERS.at(member), row.value(FirstAnswerMember + member));
    return amf::toValue(answer);
}

Result<QStringList> SyncOutbox::read(const WorkTables& tables, const QString& user, bool isCompleted,
                                     bool retry)
{
    // The hash finds the item of a row, and the separate list keeps the order of the query, which
    // a QHash would lose.
    QHash<QString, Item> items;
    QStringList order;
    const auto addAnswer = [&](const QSqlQuery& row) {
        const QString id = itemIdOf(row, user);
        const bool flag = row.value(Flag).toBool();
        Item& item = items[id];
        if (!item.record) {
            item.record = itemOf(row, id, tables, isCompleted);
            item.isCompleted = isCompleted;
            order << id;
        }
        item.answers << answerOf(row, &tables == &testTables());
        item.answerKeys << row.value(AnswerKey);
        // An attempt in progress is sent whole as long as one of its answers was not.
        item.isWanted |= isCompleted ? flag == retry : !flag;
    };
    if (auto done = m_database.run({answersQuery(tables, isCompleted), {{"user", user}}}, addAnswer); !done)
        return tl::unexpected(done.error());

    QStringList wanted;
    for (const QString& id : order) {
        Item& item = items[id];
        // This is known only after the last row. An unfinished item whose answers have Synced 1,
        // 1, 0 goes out with all three; with 1, 1, 1 it is left out.
        if (!item.isWanted)
            continue;
        // The answers move into the record, and the item keeps their keys, which accepted() needs
        // to find the rows.
        item.record->setMember(tables.answers, std::exchange(item.answers, {}));
        m_items.insert(id, item);
        wanted << id;
    }
    return wanted;
}

Result<void> SyncOutbox::accepted(const Batch& batch, const QStringList& itemsToRetry)
{
    QVariantList toRetry;
    for (const QString& id : itemsToRetry) {
        // Ids are compared as text, so those of the service are brought to the upper case that
        // derived ids have as well.
        toRetry << id.toUpper();
        m_postponed << id.toUpper();
    }
    for (const WorkTables* tables : {&activityTables(), &testTables()}) {
        QVariantList sentHeaders, sentAnswers, deliveredItems, deliveredAnswers;
        for (const QVariant& record : tables == &testTables() ? batch.tests : batch.activities) {
            const QString id = itemId(record);
            // A postponed item keeps its rows and its place in m_items; apart from the Retry mark,
            // nothing of it changes.
            if (!m_items.contains(id) || m_postponed.contains(id))
                continue;
            const Item item = m_items.take(id);
            m_accepted << id;
            (item.isCompleted ? deliveredItems : sentHeaders) << id;
            (item.isCompleted ? deliveredAnswers : sentAnswers) << item.answerKeys;
        }
        // The ids to retry don't tell their table, so both tables get them all, and foreign ones
        // match nothing. Unfinished work is marked as sent and stays, while completed work is
        // deleted. The completions go last, after releaseNextAttempts() has been given their ids.
        m_clearing << Statement{"UPDATE " + tables->completions + " SET Retry = 1" +
                                    isAmong("UniqueID", "ids"),
                                {{"ids", asJson(toRetry)}}}
                   << Statement{"UPDATE " + tables->headers + " SET Synced = 1" + isAmong("UniqueID", "ids"),
                                {{"ids", asJson(sentHeaders)}}}
                   << Statement{"UPDATE " + tables->answers + " SET Synced = 1" +
                                    isAmong(tables->answerKey, "keys"),
                                {{"keys", asJson(sentAnswers)}}}
                   << Statement{"DELETE FROM " + tables->answers + isAmong(tables->answerKey, "keys"),
                                {{"keys", asJson(deliveredAnswers)}}}
                   << Statement{releaseNextAttempts(*tables, isAmong("UniqueID", "ids")),
                                {{"ids", asJson(deliveredItems)}}}
                   << Statement{"DELETE FROM " + tables->completions + isAmong("UniqueID", "ids"),
                                {{"ids", asJson(deliveredItems)}}};
    }
    return clear();
}

Result<void> SyncOutbox::clear()
{
    auto cleared = m_database.runTogether(m_clearing);
    // After a failure the list stays as it is, and later statements are added behind it.
    if (cleared)
        m_clearing.clear();
    return cleared;
}

// There is no condition on the user: the marks of all students in the store are taken back.
Result<void> SyncOutbox::resetRetryItems()
{
    QList<Statement> resets;
    for (const WorkTables* tables : {&activityTables(), &testTables()})
        resets << Statement{"UPDATE " + tables->completions + " SET Retry = 0 WHERE Retry = 1", {}};
    return m_database.runTogether(resets);
}

} // namespace storage
