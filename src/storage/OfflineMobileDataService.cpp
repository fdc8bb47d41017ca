#include "storage/OfflineMobileDataService.h"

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

static QVariant newItemId()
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
    return m_database.run(insertInto(tables.headers, joined(place(tables, activity), header)));
}

Result<void> OfflineMobileDataService::submitTestData(const Attempt& test, const TestSize& size)
{
    const Columns header = joined(columnsOf(size), {{"UniqueID", newItemId()}});
    const WorkTables& tables = testTables();
    return m_database.run(insertInto(tables.headers, joined(place(tables, test), header)));
}

Result<void> OfflineMobileDataService::activityAnswerData(const Attempt& activity, const Answer& answer)
{
    const WorkTables& tables = activityTables();
    return m_database.run(insertInto(tables.answers, joined(place(tables, activity), columnsOf(answer))));
}

Result<void> OfflineMobileDataService::testAnswerData(const Attempt& test, int activityId,
                                                      const Answer& answer, const TestSize& size)
{
    const WorkTables& tables = testTables();
    Columns row = joined(place(tables, test), columnsOf(answer));
    row = joined(row, joined(columnsOf(size), {{"ActivityID", activityId}}));
    return m_database.run(insertInto(tables.answers, row));
}

Result<void> OfflineMobileDataService::completeActivityData(const Attempt& activity, const Task& task,
                                                            WorkingMode mode)
{
    return complete(activityTables(), activity, columnsOf(task), mode);
}

Result<void> OfflineMobileDataService::completeTestData(const Attempt& test, const Task& task,
                                                        const TestSize& size, WorkingMode mode)
{
    return complete(testTables(), test, joined(columnsOf(task), columnsOf(size)), mode);
}

Result<void> OfflineMobileDataService::complete(const WorkTables& tables, const Attempt& attempt,
                                                const Columns& completion, WorkingMode mode)
{
    const Columns here = place(tables, attempt);
    const Statement deleteHeader = deleteFrom(tables.headers, here);
    if (mode == WorkingMode::Online)
        return m_database.runTogether({deleteHeader, deleteFrom(tables.answers, inProgress(here))});

    const Result<int> number = nextAttemptNumber(tables, here);
    if (!number)
        return tl::unexpected(number.error());
    const Columns numbered = joined(here, {{"Attempts", *number}});
    const Columns row = joined(numbered, joined(completion, {{"UniqueID", newItemId()}}));
    const Statement numberAnswers{"UPDATE " + tables.answers + " SET Attempts = :Attempts" + matching(here) +
                                      " AND Attempts = 0",
                                  numbered};
    return m_database.runTogether({insertInto(tables.completions, row), numberAnswers, deleteHeader});
}

// Answers count as well as completions: a number still found on any stored answer is never given again.
Result<int> OfflineMobileDataService::nextAttemptNumber(const WorkTables& tables, Columns scope)
{
    if (!tables.numberedByClass)
        scope.remove("ClassroomID");
    int highest = 0;
    for (const QString& table : {tables.completions, tables.answers}) {
        const auto read =
            m_database.run({"SELECT max(Attempts) FROM " + table + matching(scope), scope},
                           [&](const QSqlQuery& row) { highest = std::max(highest, row.value(0).toInt()); });
        if (!read)
            return tl::unexpected(read.error());
    }
    return highest + 1;
}

Result<void> OfflineMobileDataService::deleteActivityAnswersInProgress(const Attempt& activity)
{
    return m_database.run(
        deleteFrom(activityTables().answers, inProgress(place(activityTables(), activity))));
}

Result<void> OfflineMobileDataService::deleteTestAnswersInProgress(const Attempt& test)
{
    return m_database.run(deleteFrom(testTables().answers, inProgress(place(testTables(), test))));
}

Result<void> OfflineMobileDataService::readActivityAnswers(const Attempt& activity,
                                                           const OfflineDataBase::RowReader& onRow)
{
    const Columns rows = inProgress(place(activityTables(), activity));
    return m_database.run(
        {"SELECT * FROM ActivityAnswerList" + matching(rows) + " ORDER BY ActivityAnswerId", rows}, onRow);
}

Result<void> OfflineMobileDataService::readTestAnswers(const Attempt& test,
                                                       const OfflineDataBase::RowReader& onRow)
{
    const Columns rows = inProgress(place(testTables(), test));
    return m_database.run({"SELECT * FROM TestAnswerList" + matching(rows) + " ORDER BY TestID", rows},
                          onRow);
}

} // namespace storage
