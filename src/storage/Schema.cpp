/*
 * Describes the six tables of the results store twice: as two sets of names from which other code
 * builds its SQL, and as the statements that create them. Both descriptions must agree letter by
 * letter, since table and column names are pasted into SQL text and nothing here compares them.
 * The sets for activities and tests let one routine, such as resume, serve both kinds of work.
 */
#include "storage/Schema.h"

namespace storage {

// Built at the first call and kept until the program ends, so callers may hold the reference.
const WorkTables& activityTables()
{
    static const WorkTables tables{.headers = "SubmitActivityAnswer",
                                   .answers = "ActivityAnswerList",
                                   .completions = "CompleteActivity",
                                   .work = "ActivityID",
                                   .answerKey = "ActivityAnswerId",
                                   .numberedByClass = false};
    return tables;
}

const WorkTables& testTables()
{
    // The rows of TestAnswerList also have an ActivityID, which tells the activity a question
    // belongs to; the test itself is found by TestCollectionID. TestID is merely the row key.
    static const WorkTables tables{.headers = "SubmitTestCollectionAnswer",
                                   .answers = "TestAnswerList",
                                   .completions = "CompleteTestCollection",
                                   .work = "TestCollectionID",
                                   .answerKey = "TestID",
                                   .numberedByClass = true};
    return tables;
}

// Compares user, course and work but not the class: a completion waiting in class 2 also releases
// the answers in progress in class 4. Rows of completed attempts keep their mark, as their
// Attempts is above 0. resume runs this before it reads Synced, or it could take such answers for
// sent and replace them with those served.
QString releaseNextAttempts(const WorkTables& tables, const QString& condition)
{
    // The condition goes straight behind the name of the completions table, so it must bring its
    // own leading space and WHERE, as matching() does. Its placeholders stay in the text for the
    // caller to bind.
    return QString("UPDATE %1 SET Synced = 0 WHERE Attempts = 0 AND (UserName, CourseID, %2) IN"
                   " (SELECT UserName, CourseID, %2 FROM %3%4)")
        .arg(tables.answers, tables.work, tables.completions, condition);
}

// The order matters to the repair: where a page of rows looks equally like several tables, tableOf
// takes the first of them.
QStringList tableNames()
{
    QStringList names;
    for (const WorkTables& tables : {activityTables(), testTables()})
        names << tables.headers << tables.answers << tables.completions;
    return names;
}

// Attempts defaults to 0 for answers, which means in progress, and to 1 for completions. UNIQUE in
// the answer tables includes the row key, so one question may stand in many rows; resume therefore
// deletes those in progress before it inserts them anew.
const QStringList& schema()
{
    // IF NOT EXISTS leaves an existing table as it is; a column added here reaches an older store
    // through addColumns. It must allow NULL or have a default, or areUsable rejects that store.
    // The key has to stay first, where the repair expects it.
    static const QStringList statements{
        R"(CREATE TABLE IF NOT EXISTS SubmitActivityAnswer (
            SubmitActivityId INTEGER PRIMARY KEY AUTOINCREMENT,
            UniqueID VARCHAR(100) NOT NULL,
            UserName VARCHAR(100) NOT NULL,
            CourseID INTEGER(20) NOT NULL,
            ActivityID INTEGER(20) NOT NULL,
            TotalNumberOfQuestions INT(20),
            ClassroomID INTEGER(20),
            Synced Boolean DEFAULT 0,
            UNIQUE (CourseID, ActivityID) ON CONFLICT REPLACE))",
        R"(CREATE TABLE IF NOT EXISTS ActivityAnswerList (
            ActivityAnswerId INTEGER PRIMARY KEY AUTOINCREMENT,
            UserName VARCHAR(100) NOT NULL,
            CourseID INTEGER(20) NOT NULL,
            ActivityID INTEGER(20) NOT NULL,
            Attempts INTEGER(20) NOT NULL DEFAULT 0,
            Score INT(10),
            Answer VARCHAR(40),
            IsCorrect BOOLEAN,
            QuestionID VARCHAR(20) NOT NULL,
            QuestionIndex INTEGER(20),
            ClassroomID INTEGER(20),
            Synced Boolean DEFAULT 0,
            UNIQUE (ActivityAnswerId, QuestionID) ON CONFLICT REPLACE))",
        R"(CREATE TABLE IF NOT EXISTS CompleteActivity (
            CompleteActivityId INTEGER PRIMARY KEY AUTOINCREMENT,
            UniqueID VARCHAR(100) NOT NULL,
            UserName VARCHAR(100) NOT NULL,
            CourseID INTEGER(20) NOT NULL,
            ActivityID INTEGER(20) NOT NULL,
            Attempts INTEGER(20) NOT NULL DEFAULT 1,
            TaskID INTEGER(20),
            ClassroomID INTEGER(20),
            IsTask BOOLEAN,
            Retry Boolean DEFAULT 0,
            UNIQUE (UniqueID) ON CONFLICT REPLACE))",
        R"(CREATE TABLE IF NOT EXISTS SubmitTestCollectionAnswer (
            SubmitTestCollectionId INTEGER PRIMARY KEY AUTOINCREMENT,
            UniqueID VARCHAR(100) NOT NULL,
            UserName VARCHAR(100) NOT NULL,
            CourseID INTEGER(20) NOT NULL,
            TestCollectionID INTEGER(20) NOT NULL,
            NoOfQuestionsPerActivity INTEGER(20),
            TotalNoOfQuestions INTEGER(20),
            ClassroomID INTEGER(20),
            Synced Boolean DEFAULT 0,
            UNIQUE (CourseID, TestCollectionID) ON CONFLICT REPLACE))",
        R"(CREATE TABLE IF NOT EXISTS CompleteTestCollection (
            CompleteTestId INTEGER PRIMARY KEY AUTOINCREMENT,
            UniqueID VARCHAR(100) NOT NULL,
            UserName VARCHAR(100) NOT NULL,
            CourseID INTEGER(20) NOT NULL,
            TestCollectionID INTEGER(20) NOT NULL,
            Attempts INTEGER(20) NOT NULL DEFAULT 1,
            TaskID INTEGER(20),
            ClassroomID INTEGER(20),
            IsTask BOOLEAN,
            NoOfQuestionsPerActivity INTEGER(20),
            TotalNoOfQuestions INTEGER(20),
            Retry Boolean DEFAULT 0,
            UNIQUE (UniqueID) ON CONFLICT REPLACE))",
        R"(CREATE TABLE IF NOT EXISTS TestAnswerList (
            TestID INTEGER PRIMARY KEY AUTOINCREMENT,
            UserName VARCHAR(100) NOT NULL,
            CourseID INTEGER(20) NOT NULL,
            ActivityID INTEGER(20) NOT NULL,
            TestCollectionID INTEGER(20) NOT NULL,
            Attempts INTEGER(20) NOT NULL DEFAULT 0,
            Score INTEGER(10),
            Answer VARCHAR(40),
            IsCorrect BOOLEAN,
            QuestionID VARCHAR(20) NOT NULL,
            QuestionIndex INTEGER(20),
            ClassroomID INTEGER(20),
            NoOfQuestionsPerActivity INTEGER(20),
            TotalNoOfQuestions INTEGER(20),
            Synced Boolean DEFAULT 0,
            UNIQUE (TestID, QuestionID) ON CONFLICT REPLACE))"};
    return statements;
}

} // namespace storage
