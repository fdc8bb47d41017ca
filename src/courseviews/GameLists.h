#pragma once

#include <QList>
#include <QStringList>
#include <functional>
#include <memory>

// The games of the problem-solving view, read from the two list files of the service, line by line.
namespace courseviews {

struct MyGameItem
{
    QString name;
    QList<int> grades; // the year groups that see it
    QString iconPath;
    QString instruction;
    QString gameID;
    QStringList fileLinkList; // what has still to be fetched
    QString downloadStatus;   // of the last fetch: "failed", or none
};

struct ProblemSolvingGame : MyGameItem
{
    QStringList courses; // the categories that hold it
    QString strategyname;
    int cdlevel = 0;
};

struct ProblemSolvingCourse
{
    QString course; // the category's name
    QList<int> grades;

    // Takes the year groups that are not there yet.
    void updateGradeList(QList<int> more);
};

// Tells what a game still lacks on the device.
using MissingFiles = std::function<QStringList(const QString& gameId)>;

struct ProblemSolving
{
    QList<std::shared_ptr<ProblemSolvingCourse>> problemSolvingCourseList;
    QList<std::shared_ptr<ProblemSolvingGame>> problemSolvingGameList;

    ProblemSolving() = default;
    ProblemSolving(const QString& text, const MissingFiles& missingFiles);
};

struct MyGames
{
    QList<std::shared_ptr<MyGameItem>> myGameList;

    MyGames() = default;
    MyGames(const QString& text, const MissingFiles& missingFiles);
};

} // namespace courseviews
