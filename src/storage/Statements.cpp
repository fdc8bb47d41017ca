/*
 * Turns maps from column name to value into SQL text and the values bound to it. One map gives
 * both, so a key must be a column of the table and doubles as its placeholder.
 */
#include "storage/Statements.h"

namespace storage {

using Statement = OfflineDataBase::Statement;

// Where both maps have a column, the value of the second wins.
QVariantMap joined(QVariantMap columns, const QVariantMap& more)
{
    columns.insert(more);
    return columns;
}

Statement insertInto(const QString& table, const QVariantMap& columns)
{
    const QStringList names = columns.keys();
    return {QString("INSERT INTO %1 (%2) VALUES (:%3)").arg(table, names.join(", "), names.join(", :")),
            columns};
}

// An empty map would leave a bare WHERE, and a null value matches no row, since = NULL is never
// true.
QString matching(const QVariantMap& columns)
{
    QStringList conditions;
    for (const QString& name : columns.keys())
        conditions << name + " = :" + name;
    return " WHERE " + conditions.join(" AND ");
}

Statement deleteFrom(const QString& table, const QVariantMap& columns)
{
    return {"DELETE FROM " + table + matching(columns), columns};
}

QVariantMap inProgress(const QVariantMap& place)
{
    return joined(place, {{"Attempts", 0}});
}

// Takes the column out altogether, as a null class would match nothing.
QVariantMap inAllClasses(QVariantMap place)
{
    place.remove("ClassroomID");
    return place;
}

QVariantMap columnsOf(const Answer& answer)
{
    return {{"Score", answer.score},
            {"Answer", answer.answer},
            {"IsCorrect", answer.isCorrect},
            {"QuestionID", answer.questionId},
            {"QuestionIndex", answer.questionIndex}};
}

QVariantMap columnsOf(const Task& task)
{
    return {{"TaskID", task.taskId}, {"IsTask", task.isTask}};
}

// Only the tables for tests have these columns.
QVariantMap columnsOf(const TestSize& size)
{
    return {{"NoOfQuestionsPerActivity", size.questionsPerActivity},
            {"TotalNoOfQuestions", size.totalQuestions}};
}

} // namespace storage
