#pragma once

#include <QStringList>

namespace storage {

// Activities and tests are kept in three tables each, which differ only in names and in a few columns.
struct WorkTables
{
    QString headers;     // the attempt in progress: one row for each course and activity (or test)
    QString answers;     // Attempts is 0 while in progress, else the number of the completed attempt
    QString completions; // completed attempts that the service does not have yet
    QString work;        // the column of the activity or test
    QString answerKey;   // the row key of the answers
    // An activity's attempts are numbered across the classes of a course, a test's within one class.
    bool numberedByClass;
};

const WorkTables& activityTables();
const WorkTables& testTables();

// For when the service has taken the completions found by that condition: one that came late may have cost it
// the answers that the student has given in the next attempt, so these count as unsent again.
QString releaseNextAttempts(const WorkTables& tables, const QString& condition);

// The statements that make the tables where they are missing.
const QStringList& schema();
QStringList tableNames();

} // namespace storage
