#include "storage/OfflineMobileDataService.h"

#include "platform/amf/Record.h"
#include "storage/Schema.h"

#include <QUuid>

namespace storage {

using Statement = OfflineDataBase::Statement;

static QVariantMap joined(QVariantMap columns, const QVariantMap& more)
{
    columns.insert(more);
    return columns;
}

// Column names come from this file and the schema only; everything else is bound.
static Statement insertInto(const QString& table, const QVariantMap& columns)
{
    const QStringList names = columns.keys();
    return {QString("INSERT INTO %1 (%2) VALUES (:%3)").arg(table, names.join(", "), names.join(", :")),
            columns};
}

static QString matching(const QVariantMap& columns)
{
    QStringList conditions;
    for (const QString& name : columns.keys())
        conditions << name + " = :" + name;
    return " WHERE " + conditions.join(" AND ");
}

static Statement deleteFrom(const QString& table, const QVariantMap& columns)
{
    return {"DELETE FROM " + table + matching(columns), columns};
}

static QVariantMap inProgress(const QVariantMap& place)
{
    return joined(place, {{"Attempts", 0}});
}

static QVariantMap inAllClasses(QVariantMap place)
{
    place.remove("ClassroomID");
    return place;
}

QString OfflineMobileDataService::newItemId()
{
    return QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
}

static QVariantMap columnsOf(const Answer& answer)
{
    return {{"Score", answer.score},
            {"Answer", answer.answer},
            {"IsCorrect", answer.isCorrect},
            {"QuestionID", answer.questionId},
            {"QuestionIndex", answer.questionIndex}};
}

static QVariantMap columnsOf(const Task& task)
{
    return {{"TaskID", task.taskId}, {"IsTask", task.isTask}};
}

static QVariantMap columnsOf(const TestSize& size)
{
    return {{"NoOfQuestionsPerActivity", size.questionsPerActivity},
            {"TotalNoOfQuestions", size.totalQuestions}};
}

OfflineMobileDataService::OfflineMobileDataService(OfflineDataBase& database, QString user)
    : m_database(database)
    , m_username(std::move(user))
{
}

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
    row = joined(row, joined(columnsOf(size), {{"ActivityID", activityId}}));
    return m_database.write({insertInto(tables.answers, row)});
}

Result<void> OfflineMobileDataService::completeActivityData(const Attempt& activity, const Task& task,
                                                            const QString& itemId)
{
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
    const Statement numberAnswers{
        QString("UPDATE %1 SET Attempts = (SELECT Attempts FROM %2 WHERE UniqueID = :UniqueID)")
                .arg(tables.answers, tables.completions) +
            matching(here) + " AND Attempts = 0",
        joined(here, {{"UniqueID", itemId}})};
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

QVariant OfflineMobileDataService::savedAnswer(const QSqlQuery& row)
{
    return QVariantMap{{"Index", row.value("QuestionIndex").toInt()},
                       {"ID", row.value("QuestionID")},
                       {"Answer", row.value("Answer")},
                       {"IsCorrect", row.value("IsCorrect").toBool()},
                       {"Snapshot", amf::null()}};
}

QString OfflineMobileDataService::givenAnswer(const QVariant& saved)
{
    const QString text = amf::toText(amf::member(saved, "Answer"));
    const qsizetype end = text.lastIndexOf(',');
    const QString last = text.mid(end + 1).toLower();
    // The only piece is the answer, also where that is "True". Rows of the store have no mark, but a
    // snapshot.
    const bool hasMark =
        end >= 0 && (last == u"true" || last == u"false") && !amf::member(saved, "Snapshot").isValid();
    return hasMark ? text.first(end) : text;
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

QList<SavedAnswers> OfflineMobileDataService::resumeActivity(const Attempt& activity,
                                                             const QList<SavedAnswers>& served)
{
    return resume(activityTables(), activity, served, {});
}

QList<SavedAnswers> OfflineMobileDataService::resumeTest(const Attempt& test,
                                                         const QList<SavedAnswers>& served,
                                                         const TestSize& size)
{
    return resume(testTables(), test, served, columnsOf(size));
}

bool isCorrect(const QVariant& saved)
{
    return amf::toText(amf::member(saved, "IsCorrect")).compare("true", Qt::CaseInsensitive) == 0;
}

// Two attempts can hold the same questions, and then tell themselves apart by the marks. The service writes
// the ids of questions with or without hyphens.
static QString answerKey(int activityId, const QVariant& saved)
{
    const QString question = amf::toText(amf::member(saved, "ID")).remove('-').toLower();
    return QString("%1 %2 %3").arg(activityId).arg(question).arg(isCorrect(saved));
}

// The last of several answers that are each "true" or "false" looks like a mark. The store knows better,
// where one of its rows holds the text that the service keeps, with the mark or without.
static QVariant asStored(const QVariant& served, const QVariantList& rows)
{
    const QStringList texts{amf::toText(amf::member(served, "Answer")),
                            OfflineMobileDataService::givenAnswer(served)};
    const auto row = std::ranges::find_if(rows, [&](const QVariant& saved) {
        return answerKey(0, saved) == answerKey(0, served) &&
               texts.contains(OfflineMobileDataService::givenAnswer(saved));
    });
    return row == rows.end() ? served : *row;
}

// The rows that hold what the service has kept, numbered and scored from the first answer on.
static QList<QVariantMap> rowsOf(const QList<SavedAnswers>& served)
{
    QList<QVariantMap> rows;
    int score = 0;
    for (const SavedAnswers& part : served) {
        for (const QVariant& saved : part.answers) {
            score += isCorrect(saved);
            const Answer answer{score, OfflineMobileDataService::givenAnswer(saved), isCorrect(saved),
                                amf::toText(amf::member(saved, "ID")), int(rows.size()) + 1};
            rows << joined(columnsOf(answer), {{"ActivityID", part.activityId}, {"Synced", true}});
        }
    }
    return rows;
}

struct StoredAttempt
{
    int classroomId;
    int number; // 0 while it is in progress
    QStringList answers;
};

static QList<StoredAttempt> attemptsAt(OfflineDataBase& database, const WorkTables& tables,
                                       const QVariantMap& work)
{
    QList<StoredAttempt> attempts;
    const auto addAnswer = [&](const QSqlQuery& row) {
        const int classroomId = row.value("ClassroomID").toInt();
        const int number = row.value("Attempts").toInt();
        if (attempts.isEmpty() || attempts.last().classroomId != classroomId ||
            attempts.last().number != number)
            attempts.append({classroomId, number, {}});
        attempts.last().answers << answerKey(row.value("ActivityID").toInt(),
                                             OfflineMobileDataService::savedAnswer(row));
    };
    database.read(
        {"SELECT * FROM " + tables.answers + matching(work) + " ORDER BY ClassroomID, Attempts", work},
        addAnswer);
    return attempts;
}

static bool holds(QStringList answers, const QStringList& others)
{
    return std::ranges::all_of(others, [&](const QString& key) { return answers.removeOne(key); });
}

// The attempt in progress that the service has, if it stands here in any class. Each may be ahead of the
// other, but what the service has of an attempt that is over is never the beginning of the next.
static const StoredAttempt* attemptServed(const QList<StoredAttempt>& attempts, const QStringList& served,
                                          bool isOver, int classroomId)
{
    const auto common = [&](const StoredAttempt& one) {
        const bool isSame =
            one.number == 0 && (holds(one.answers, served) || (!isOver && holds(served, one.answers)));
        return isSame ? std::min(one.answers.size(), served.size()) : 0;
    };
    // Where several may be meant, the one of this class is left as it is, and of the others the shortest is
    // nearest.
    const auto likeness = [&](const StoredAttempt& one) {
        return std::tuple(common(one), one.classroomId != classroomId, -one.answers.size());
    };
    const auto best = std::ranges::max_element(attempts, {}, likeness);
    return best != attempts.end() && common(*best) > 0 ? &*best : nullptr;
}

// The service keeps one attempt for all classes. When it stands in another class here, it moves to this one,
// unless another is in progress here. Whether to go on with the answers here and not with those served.
bool OfflineMobileDataService::goesOnWithStored(const WorkTables& tables, const Attempt& attempt,
                                                const QStringList& served, int questions)
{
    const QList<StoredAttempt> attempts =
        attemptsAt(m_database, tables, inAllClasses(place(tables, attempt)));
    // The last answer of a test is submitted after its completion, so the service may go on holding them all.
    const bool isOver = (questions > 0 && served.size() >= questions) ||
                        std::ranges::any_of(attempts, [&](const StoredAttempt& completed) {
                            return completed.number > 0 && holds(completed.answers, served);
                        });
    const StoredAttempt* same = attemptServed(attempts, served, isOver, attempt.classroomId);
    if (!same || same->classroomId == attempt.classroomId)
        return isOver;
    const bool hasOwn = std::ranges::any_of(attempts, [&](const StoredAttempt& own) {
        return own.number == 0 && own.classroomId == attempt.classroomId;
    });
    if (hasOwn)
        return true;
    const Columns there = inProgress(place(tables, {attempt.courseId, attempt.workId, same->classroomId}));
    m_database.write({{"UPDATE " + tables.answers + " SET ClassroomID = :here" + matching(there),
                       joined(there, {{"here", attempt.classroomId}})}});
    return isOver;
}

QList<SavedAnswers> OfflineMobileDataService::resume(const WorkTables& tables, const Attempt& attempt,
                                                     const QList<SavedAnswers>& served,
                                                     const Columns& testSize)
{
    // A completion that still waits may have reached the service, and cost it the answers given since.
    const Columns work = inAllClasses(place(tables, attempt));
    m_database.write({{releaseNextAttempts(tables, matching(work)), work}});
    QStringList known;
    QList<SavedAnswers> stored;
    for (const SavedAnswers& part : served) {
        stored << SavedAnswers{part.activityId, {}};
        for (const QVariant& answer : part.answers)
            known << answerKey(part.activityId, answer);
    }
    const bool hasAnother =
        !known.isEmpty() &&
        goesOnWithStored(tables, attempt, known, testSize.value("TotalNoOfQuestions").toInt());
    bool lacksAnswers = false;
    const auto done = read(tables, attempt, [&](const QSqlQuery& row) {
        const int activityId = row.value("ActivityID").toInt();
        const QVariant answer = savedAnswer(row);
        const auto part = std::ranges::find(stored, activityId, &SavedAnswers::activityId);
        if (part != stored.end())
            part->answers << answer;
        const bool isKnown = known.removeOne(answerKey(activityId, answer));
        lacksAnswers |= !isKnown && !row.value("Synced").toBool();
    });
    if (!done)
        return served;
    if (lacksAnswers || hasAnother)
        return stored;

    QList<SavedAnswers> answers = served;
    for (qsizetype part = 0; part < answers.size(); ++part) {
        for (QVariant& answer : answers[part].answers)
            answer = asStored(answer, stored[part].answers);
    }
    const Columns here = place(tables, attempt);
    QList<Statement> statements{deleteFrom(tables.answers, inProgress(here))};
    for (const Columns& row : rowsOf(answers))
        statements << insertInto(tables.answers, joined(joined(row, here), testSize));
    m_database.write(statements);
    return answers;
}

} // namespace storage
