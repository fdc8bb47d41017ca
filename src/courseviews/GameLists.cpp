/*
 * Reads both game lists with one regular expression per kind of line, so an entry counts only if
 * its attributes stand on one line in the expected order; other lines are passed over. For each
 * game that is taken in, missingFiles is asked once what has still to be fetched. An id that comes
 * again makes no second game: ProblemSolving skips it, while MyGames adds the year group to the
 * game it has.
 */
#include "courseviews/GameLists.h"

#include "platform/values/Numbers.h"

#include <QRegularExpression>
#include <algorithm>

namespace courseviews {

// For each year group that is there, one equal one is struck from the others.
void ProblemSolvingCourse::updateGradeList(QList<int> more)
{
    // With grades {3, 4} and more {4, 5}, the 4 is struck and {3, 4, 5} results. The parameter is
    // a copy, because the caller uses the same list again for further categories and for the game.
    for (const int grade : grades) {
        if (const auto last = more.lastIndexOf(grade); last >= 0)
            more.removeAt(last);
    }
    grades += more;
}

static QList<int> gradesIn(const QString& text)
{
    QList<int> grades;
    for (const QString& part : text.split(','))
        grades << numbers::toInt32(numbers::fromText(part));
    return grades;
}

static int levelIn(const QString& digits)
{
    // Goes through double because toInt gives 0 for a number that is too large: "99999999999"
    // becomes 2147483647 here instead.
    return int(std::min(digits.toDouble(), double(std::numeric_limits<int>::max())));
}

static QString beforePoint(const QString& fileName)
{
    // "maze.v2.swf" gives "maze"; a name without a point stays whole.
    return fileName.section('.', 0, 0);
}

// The id also names the game's file, which must stay in its folder.
static bool isGoodId(const QString& id)
{
    return !id.isEmpty() && !id.contains('/') && !id.contains('\\') && !id.contains(QChar(0));
}

template <typename Record, typename Member>
static std::shared_ptr<Record> findBy(const QList<std::shared_ptr<Record>>& list, Member Record::*member,
                                      const QString& value)
{
    // Returns the shared pointer from the list, so changes made through it reach the listed
    // record. Null means that there is none.
    const auto found =
        std::ranges::find_if(list, [&](const auto& record) { return (*record).*member == value; });
    return found == list.end() ? nullptr : *found;
}

ProblemSolving::ProblemSolving(const QString& text, const MissingFiles& missingFiles)
{
    // The level must be digits, or the whole line is skipped. Further attributes are allowed only
    // between cdlevel and icon, where the pattern has its free gap.
    static const QRegularExpression entry(
        R"re(<problemSolving name="(.*?)" grades="(.*?)" course="(.*?)" strategy="(.*?)" cdlevel="(\d+)")re"
        R"re(.* icon="(.*?)" swf="(.*?)" instruction="(.*?)")re");
    for (const QString& line : text.split('\n')) {
        const auto match = entry.match(line);
        if (!match.hasMatch())
            continue;
        const QList<int> grades = gradesIn(match.captured(2));
        QStringList courses;
        // Categories are taken in before the id is checked, so a line whose game is skipped below
        // still adds its categories and year groups.
        for (const QString& name : match.captured(3).split(',')) {
            courses << name.trimmed();
            auto course = findBy(problemSolvingCourseList, &ProblemSolvingCourse::course, courses.last());
            if (course)
                course->updateGradeList(grades);
            else
                problemSolvingCourseList.append(
                    std::make_shared<ProblemSolvingCourse>(ProblemSolvingCourse{courses.last(), grades}));
        }
        const QString id = beforePoint(match.captured(7));
        const auto isKnown = [&](const auto& game) { return game->gameID == id; };
        if (!isGoodId(id) || std::ranges::any_of(problemSolvingGameList, isKnown))
            continue;
        auto game = std::make_shared<ProblemSolvingGame>();
        game->name = match.captured(1);
        game->grades = grades;
        game->courses = courses;
        game->strategyname = match.captured(4);
        game->cdlevel = levelIn(match.captured(5));
        game->iconPath = "assets/ProblemSolving/" + beforePoint(match.captured(6)) + ".png";
        game->gameID = id;
        game->instruction = match.captured(8);
        game->fileLinkList = missingFiles(id);
        problemSolvingGameList.append(game);
    }
}

MyGames::MyGames(const QString& text, const MissingFiles& missingFiles)
{
    static const QRegularExpression gameLine(
        R"re(<game name='(.*?)' icon='(.*?)' swf='(.*?)' instruction="(.*?)")re");
    static const QRegularExpression yearLine(R"re(<year group="(\d+)")re");
    // Holds for all game lines up to the next year line. Games before the first year line get 0.
    int yearGroup = 0;
    for (const QString& line : text.split('\n')) {
        const auto match = gameLine.match(line);
        // The game pattern is tried first; only a line that fails it can change the year group.
        if (!match.hasMatch()) {
            if (const auto year = yearLine.match(line); year.hasMatch())
                yearGroup = levelIn(year.captured(1));
            continue;
        }
        const QString id = beforePoint(match.captured(3));
        if (!isGoodId(id))
            continue;
        // A game listed under years 3 and 5 becomes one item with grades {3, 5}. Its name, icon
        // and instruction are those of the first line.
        auto game = findBy(myGameList, &MyGameItem::gameID, id);
        if (!game) {
            game = std::make_shared<MyGameItem>();
            game->name = match.captured(1).trimmed();
            game->iconPath = "assets/MyGames/" + beforePoint(match.captured(2)) + ".png";
            game->gameID = id;
            game->instruction = match.captured(4);
            game->fileLinkList = missingFiles(id);
            myGameList.append(game);
        }
        game->grades << yearGroup;
    }
}

} // namespace courseviews
