/*
 * Fills a wheel of game categories and a list of games from two texts that are fetched one after
 * the other. showContentData is the hub: each call asks for the first list still missing, and the
 * handler that takes a list in stores it and calls the hub again, until both are there and the
 * view is filled. A new year group goes through the same hub and narrows both wheel and games.
 * Rows share their records with the stored lists, so a download report changes the record and then
 * only refreshes the rows.
 */
#include "courseviews/ProblemSolvingBoxController.h"

#include "app/actions/SharedActions.h"
#include "courses/StudentAssetActions.h"

namespace courseviews {

using namespace courses::StudentAssetActions;
using controls::Collection;

constexpr int mostMyGames = 10;
// Higher year groups count as this one: 11 shows what is for 8.
constexpr int highestYearGroup = 8;

ProblemSolvingBoxController::ProblemSolvingBoxController(ProblemSolvingBox& view,
                                                         courses::WrenfoldModel& model,
                                                         courses::IStudentAssetsService& files)
    : m_model(model)
    , m_view(view)
    , m_files(files)
    , m_yearGroup(std::min(model.YearGroupEnum(), highestYearGroup))
{
    setCommander(model.commander());
    // Neither slot takes an argument from its signal; both read the selected item from the view.
    connect(&view.contentList(), &controls::List::selected, this, &ProblemSolvingBoxController::showGameList);
    connect(&view.gameList(), &controls::List::rowTapped, this, &ProblemSolvingBoxController::launchGame);
}

void ProblemSolvingBoxController::registerLocalCommanderActions(app::Commander& commander)
{
    using This = ProblemSolvingBoxController;
    commander.registerAction(GET_MY_GAME_XML, this, &This::setMyGameData);
    commander.registerAction(GET_PROBLEM_SOLVING_XML, this, &This::setProblemSolvingData);
    commander.registerAction(GET_PROBLEMSOLVING_CONTENT, this, &This::updateDisplayListForDownloadFile);
    commander.registerAction(app::SharedActions::FILTER_PROBLEM_SOLVING, this, &This::searchGame);
}

MissingFiles ProblemSolvingBoxController::missingFiles() const
{
    // The function keeps its own copy of what assetsUtil() returns now. Without it nothing counts
    // as missing. However many assets a game lacks, it gives one name: game "12" gives "12.zip".
    return [assets = m_model.assetsUtil()](const QString& gameId) {
        QStringList names;
        if (assets && !assets->checkProblemSolvingAssets(gameId).isEmpty())
            names << gameId + ".zip";
        return names;
    };
}

void ProblemSolvingBoxController::setMyGameData(const QString& text)
{
    // An empty text keeps the earlier data, and the next list is not asked for from here.
    if (text.isEmpty())
        return;
    m_myGameData.emplace(text, missingFiles());
    // Asks for the other list if that is missing; otherwise the view is filled at once.
    showContentData(true);
}

void ProblemSolvingBoxController::setProblemSolvingData(const QString& text)
{
    if (text.isEmpty())
        return;
    m_problemSolvingData.emplace(text, missingFiles());
    showContentData(true);
}

void ProblemSolvingBoxController::searchGame(int yearGroup)
{
    // A negative year group passes through unchanged and turns the filter off.
    m_yearGroup = std::min(yearGroup, highestYearGroup);
    showContentData(true);
}

// Readers must take a row out as a shared_ptr to exactly this Record; another type gives a null
// pointer.
template <typename Record>
static std::shared_ptr<Collection> rowsOf(const QList<std::shared_ptr<Record>>& records)
{
    auto rows = std::make_shared<QVariantList>();
    for (const auto& record : records)
        rows->append(QVariant::fromValue(record));
    return std::make_shared<Collection>(rows);
}

bool ProblemSolvingBoxController::isForYearGroup(const QList<int>& grades) const
{
    // A record with no grades is therefore shown only while there is no year group.
    return m_yearGroup < 0 || grades.contains(m_yearGroup);
}

void ProblemSolvingBoxController::showContentData(bool force)
{
    if (!m_myGameData)
        return m_files.GetMyGameData();
    if (!m_problemSolvingData)
        return m_files.GetProblemSolvingData();
    // With both lists there, an unforced call leaves the rows and the selection alone.
    if (!force)
        return;
    QList<std::shared_ptr<ProblemSolvingCourse>> categories;
    for (const auto& category : m_problemSolvingData->problemSolvingCourseList)
        if (isForYearGroup(category->grades))
            categories << category;
    m_view.contentList().setItems(rowsOf(categories));
    m_view.contentList().setSelectedIndex(0);
    // Called directly, so the games are filled whether or not setting the index emits a signal.
    showGameList();
}

void ProblemSolvingBoxController::showGameList()
{
    // When no category is selected the pointer is null, and the list is emptied so that no games
    // of an earlier category stay.
    const auto category = m_view.contentList().selectedItem().value<std::shared_ptr<ProblemSolvingCourse>>();
    m_view.gameList().setItems(category ? gamesOf(*category) : std::make_shared<Collection>());
}

// The first games of the student's own list, or those that belong to the category.
ProblemSolvingBoxController::Rows
ProblemSolvingBoxController::gamesOf(const ProblemSolvingCourse& category) const
{
    QList<std::shared_ptr<MyGameItem>> games;
    if (category.course == "My Games") {
        // The limit holds only with a year group: of 14 games that match, the first 10 in stored
        // order are taken, but without a year group all 14.
        for (const auto& game : m_myGameData->myGameList)
            if (isForYearGroup(game->grades) && (m_yearGroup < 0 || games.size() < mostMyGames))
                games << game;
        return rowsOf(games);
    }
    for (const auto& game : m_problemSolvingData->problemSolvingGameList)
        if (game->courses.contains(category.course) && isForYearGroup(game->grades))
            games << game;
    return rowsOf(games);
}

void ProblemSolvingBoxController::updateDisplayListForDownloadFile(const QString& gameId,
                                                                   const QString& status)
{
    if (!m_myGameData || !m_problemSolvingData)
        return;
    // The copied list holds the same game objects, so a change made through it reaches the stored
    // list and the rows.
    QList<std::shared_ptr<MyGameItem>> games = m_myGameData->myGameList;
    for (const auto& game : m_problemSolvingData->problemSolvingGameList)
        games << game;
    const auto found = std::ranges::find_if(games, [&](const auto& game) { return game->gameID == gameId; });
    if (found == games.end())
        return;
    if (status.isEmpty())
        (*found)->fileLinkList.clear();
    (*found)->downloadStatus = status;
    // The collection holds pointers that have not changed, so it has to be told. It exists by now,
    // because the second list to arrive has filled the view.
    m_view.gameList().items()->refresh();
}

void ProblemSolvingBoxController::launchGame()
{
    if (const auto game = m_view.gameList().selectedItem().value<std::shared_ptr<MyGameItem>>())
        runCommander(OPEN_GAME_COMMAND, game->gameID);
}

void ProblemSolvingBoxController::cleanUp()
{
    m_view.contentList().disconnect(this);
    m_view.gameList().disconnect(this);
    // An empty collection, not a null one, so that items() can still be used.
    m_view.gameList().setItems(std::make_shared<Collection>());
    ComponentBaseClass::cleanUp();
}

} // namespace courseviews
