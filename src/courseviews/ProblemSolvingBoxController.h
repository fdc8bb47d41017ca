#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "courses/IStudentAssetsService.h"
#include "courses/WrenfoldModel.h"
#include "courseviews/GameLists.h"
#include "courseviews/ProblemSolvingBox.h"

namespace courseviews {

// Handled outside the course views.
inline constexpr app::ActionType<void(QString gameId)> OPEN_GAME_COMMAND{"OPEN_GAME_COMMAND"};

// Fetches the two lists of games one after the other and shows what is for the student's year group.
class ProblemSolvingBoxController : public QObject, public app::ComponentBaseClass
{
    Q_OBJECT

public:
    ProblemSolvingBoxController(ProblemSolvingBox& view, courses::WrenfoldModel& model,
                                courses::IStudentAssetsService& files);

    // Asks for the list that is missing; with both there, a forced call fills the view.
    void showContentData(bool force = false);
    bool androidBackButtonHandler() { return false; }
    void cleanUp() override;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    using Rows = std::shared_ptr<controls::Collection>;

    void setMyGameData(const QString& text);
    void setProblemSolvingData(const QString& text);
    void updateDisplayListForDownloadFile(const QString& gameId, const QString& status);
    void searchGame(int yearGroup);
    void showGameList();
    void launchGame();
    // Without a year group everything is for everybody.
    bool isForYearGroup(const QList<int>& grades) const;
    Rows gamesOf(const ProblemSolvingCourse& category) const;
    MissingFiles missingFiles() const;

    courses::WrenfoldModel& m_model;
    ProblemSolvingBox& m_view;
    courses::IStudentAssetsService& m_files;
    std::optional<ProblemSolving> m_problemSolvingData;
    std::optional<MyGames> m_myGameData;
    int m_yearGroup = -1;
};

} // namespace courseviews
