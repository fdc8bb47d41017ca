/*
 * Turns each step of a student's work into statements on two sets of tables, one for activities
 * and one for tests, which WorkTables tells apart. An answer with Attempts 0 belongs to the
 * attempt in progress. complete() numbers the completion and copies the number to those answers;
 * from then on user, course, work, class and number tie them together, until deleteCompletion()
 * removes both by the item id. newestAnswer() and markSent() form a pair: the row key read before
 * sending tells afterwards which answers the service has.
 */
#include "storage/OfflineMobileDataService.h"

#include "platform/amf/Value.h"
#include "storage/Schema.h"
#include "storage/Statements.h"

#include <QUuid>

namespace storage {

using Statement = OfflineDataBase::Statement;

// The hyphens stay and the letters are capitals, 36 characters in all. Ids are compared as text,
// so the same id in another form would not be found.
QString OfflineMobileDataService::newItemId()
{
    return QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
}

OfflineMobileDataService::OfflineMobileDataService(OfflineDataBase& database, QString user)
    : m_database(database)
    , m_username(std::move(user))
{
}

// These columns are the values of a new row and also the condition that finds it again, so a
// change here affects both. The user name is the one set at the time of the call: after
// setUsername() the rows of the former name are no longer found this way.
QVariantMap OfflineMobileDataService::place(const WorkTables& tables, const Attempt& attempt) const
{
    return {{"UserName", m_username},
            {"CourseID", attempt.courseId},
            {tables.work, attempt.workId},
            {"ClassroomID", attempt.classroomId}};
}

Result<void> OfflineMobileDataService::submitActivityData(const Attempt& activity, int questions)
{
    const Columns header{{"UniqueID", newItemId()}, {"TotalNumberOfQuestions", questions}};
    const WorkTables& tables = activityTables();
    return m_database.write({insertInto(tables.headers, joined(place(tables, activity), header))});
}

Result<void> OfflineMobileDataService::submitTestData(const Attempt& test, const TestSize& size)
{
    const Columns header = joined(columnsOf(size), {{"UniqueID", newItemId()}});
    const WorkTables& tables = testTables();
    return m_database.write({insertInto(tables.headers, joined(place(tables, test), header))});
}

Result<void> OfflineMobileDataService::activityAnswerData(const Attempt& activity, const Answer& answer)
{
    const WorkTables& tables = activityTables();
    return m_database.write({insertInto(tables.answers, joined(place(tables, activity), columnsOf(answer)))});
}

Result<void> OfflineMobileDataService::testAnswerData(const Attempt& test, int activityId,
                                                      const Answer& answer, const TestSize& size)
{
    const WorkTables& tables = testTables();
    Columns row = joined(place(tables, test), columnsOf(answer));
    // The saved list puts an answer back under its activity by ActivityID, so each row carries it.
    row = joined(row, joined(columnsOf(size), {{"ActivityID", activityId}}));
    return m_database.write({insertInto(tables.answers, row)});
}

Result<void> OfflineMobileDataService::completeActivityData(const Attempt& activity, const Task& task,
                                                            const QString& itemId)
{
    // complete() takes the item id out of these columns, so UniqueID has to be among them.
    return complete(activityTables(), activity, joined(columnsOf(task), {{"UniqueID", itemId}}));
}

Result<void> OfflineMobileDataService::completeTestData(const Attempt& test, const Task& task,
                                                        const TestSize& size, const QString& itemId)
{
    const Columns columns = joined(columnsOf(task), columnsOf(size));
    return complete(testTables(), test, joined(columns, {{"UniqueID", itemId}}));
}

// Answers count as well as completions: a number still found on any stored answer is never given again.
static Statement numberCompletion(const WorkTables& tables, const QVariantMap& place, const QVariant& itemId)
{
    // The completion is left out of its own count. With 2 as the highest number among the other
    // completions and 3 among the answers it becomes 4; with no rows ifnull gives 0 for both, and
    // it becomes 1.
    const QVariantMap scope = tables.numberedByClass ? place : inAllClasses(place);
    const QString highest = "(SELECT ifnull(max(Attempts), 0) FROM %1" + matching(scope) + "%2)";
    return {QString("UPDATE %1 SET Attempts = 1 + max(%2, %3) WHERE UniqueID = :UniqueID")
                .arg(tables.completions, highest.arg(tables.completions, " AND UniqueID <> :UniqueID"),
                     highest.arg(tables.answers, QString())),
            joined(scope, {{"UniqueID", itemId}})};
}

// The device keeps one header for each activity or test, and without one no answer in progress is sent. When
// it goes with a completion, it is made anew for the latest answers that others have given there.
static Statement passOnHeader(const WorkTables& tables, const QVariantMap& place)
{
    // User and class are absent from this condition, so answers of any user in any class count. A
    // header that is left for the work stops the insert, and without an answer in progress there
    // is no row to copy.
    const QVariantMap work{{"CourseID", place["CourseID"]}, {tables.work, place[tables.work]}};
    return {QString("INSERT INTO %1 (UniqueID, UserName, CourseID, %3, ClassroomID)"
                    " SELECT :UniqueID, UserName, CourseID, %3, ClassroomID FROM %2%4"
                    " AND Attempts = 0 AND NOT EXISTS (SELECT 1 FROM %1%4)"
                    " ORDER BY %5 DESC LIMIT 1")
                .arg(tables.headers, tables.answers, tables.work, matching(work), tables.answerKey),
            joined(work, {{"UniqueID", OfflineMobileDataService::newItemId()}})};
}

Result<void> OfflineMobileDataService::complete(const WorkTables& tables, const Attempt& attempt,
                                                const Columns& completion)
{
    const Columns here = place(tables, attempt);
    const QVariant itemId = completion["UniqueID"];
    // When the completion got number 3, the answers here go from 0 to 3, which leaves 0 free for
    // the next attempt.
    const Statement numberAnswers{
        QString("UPDATE %1 SET Attempts = (SELECT Attempts FROM %2 WHERE UniqueID = :UniqueID)")
                .arg(tables.answers, tables.completions) +
            matching(here) + " AND Attempts = 0",
        joined(here, {{"UniqueID", itemId}})};
    // The order matters: the completion must exist before it is numbered, and have its number
    // before the answers copy it. Only when these answers have left 0 and the header is gone can
    // passOnHeader() find what others have in progress.
    return m_database.write({insertInto(tables.completions, joined(here, completion)),
                             numberCompletion(tables, here, itemId), numberAnswers,
                             deleteFrom(tables.headers, here), passOnHeader(tables, here)});
}

// The columns that tell to which attempt an answer belongs.
static QString attemptColumns(const WorkTables& tables)
{
    return QStringList{"UserName", "CourseID", tables.work, "ClassroomID", "Attempts"}.join(", ");
}

Result<void> OfflineMobileDataService::deleteCompletion(const QString& itemId)
{
    // The id does not tell an activity from a test, so both sets are searched. The completion is
    // deleted last, because its answers are found through its row: for one numbered 2, the answers
    // numbered 2 go and those with 0 stay.
    const Columns item{{"UniqueID", itemId}};
    QList<Statement> deletes;
    for (const WorkTables& tables : {activityTables(), testTables()}) {
        deletes
            << Statement{QString(
                             "DELETE FROM %1 WHERE (%2) IN (SELECT %2 FROM %3 WHERE UniqueID = :UniqueID)")
                             .arg(tables.answers, attemptColumns(tables), tables.completions),
                         item}
            << Statement{releaseNextAttempts(tables, matching(item)), item}
            << deleteFrom(tables.completions, item);
    }
    return m_database.write(deletes);
}

qint64 OfflineMobileDataService::newestAnswer(const WorkTables& tables, const Attempt& attempt)
{
    // Answers still waiting for the disk are written first, so that they count too. Over no rows
    // max() gives null, which is read as 0.
    m_database.writeWaiting();
    qint64 newest = 0;
    const Columns rows = inProgress(place(tables, attempt));
    m_database.run(
        {QString("SELECT max(%1) FROM %2").arg(tables.answerKey, tables.answers) + matching(rows), rows},
        [&](const QSqlQuery& row) { newest = row.value(0).toLongLong(); });
    return newest;
}

// By row keys, which are never used again: an answer given since, or in the next attempt, is not meant.
Result<void> OfflineMobileDataService::markSent(const WorkTables& tables, qint64 newestAnswer)
{
    // With 42 as the newest, row 43 is left alone, and so is an older row of another attempt. A
    // completion in the meantime does not disturb this, as it gives all answers of the attempt the
    // same new number.
    const QString text = "UPDATE %1 SET Synced = 1 WHERE %2 <= :newest"
                         " AND (%3) = (SELECT %3 FROM %1 WHERE %2 = :newest)";
    return m_database.write(
        {{text.arg(tables.answers, tables.answerKey, attemptColumns(tables)), {{"newest", newestAnswer}}}});
}

// The headers stay: answers of others may be sent under them.
Result<void> OfflineMobileDataService::forgetUser()
{
    QList<Statement> deletes;
    for (const WorkTables& tables : {activityTables(), testTables()}) {
        for (const QString& table : {tables.answers, tables.completions})
            deletes << deleteFrom(table, {{"UserName", m_username}});
    }
    return m_database.write(deletes);
}

// The row needs the four columns read here; read() provides them by selecting all. Snapshot is
// null whatever the row holds.
QVariant OfflineMobileDataService::savedAnswer(const QSqlQuery& row)
{
    return QVariantMap{{"Index", row.value("QuestionIndex").toInt()},
                       {"ID", row.value("QuestionID")},
                       {"Answer", row.value("Answer")},
                       {"IsCorrect", row.value("IsCorrect").toBool()},
                       {"Snapshot", amf::null()}};
}

Result<void> OfflineMobileDataService::readActivityAnswers(const Attempt& activity,
                                                           const OfflineDataBase::RowReader& onRow)
{
    return read(activityTables(), activity, onRow);
}

Result<void> OfflineMobileDataService::readTestAnswers(const Attempt& test,
                                                       const OfflineDataBase::RowReader& onRow)
{
    return read(testTables(), test, onRow);
}

Result<void> OfflineMobileDataService::read(const WorkTables& tables, const Attempt& attempt,
                                            const OfflineDataBase::RowReader& onRow)
{
    const Columns rows = inProgress(place(tables, attempt));
    return m_database.read(
        {"SELECT * FROM " + tables.answers + matching(rows) + " ORDER BY " + tables.answerKey, rows}, onRow);
}

} // namespace storage
