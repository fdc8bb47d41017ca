/*
 * Checks how lists of games are read, drawn and shown. Loosely written text is parsed into games
 * and categories, a row is painted to see whether its picture arrives, and a whole box is driven
 * through its controller. In that last test commands on the bus stand for the outside world: a
 * filter makes the controller ask for one list, the text of that list makes it ask for the other,
 * and with both there the box fills.
 */
#include "app/actions/SharedActions.h"
#include "courses/StudentAssetActions.h"
#include "courseviews/Classroom.h"
#include "courseviews/ProblemSolvingBoxController.h"
#include "platform/display/SharedClock.h"
#include "platform/display/Stage.h"
#include "support/ManualClock.h"

#include <QTest>

using namespace courseviews;

// Notes which list of games is asked for.
class FakeFiles : public courses::IStudentAssetsService
{
public:
    QStringList asked;

    // Only the request is noted. The answer comes from the test, which runs the text of the list
    // on the bus.
    void GetMyGameData() override { asked << "my games"; }
    void GetProblemSolvingData() override { asked << "problem solving"; }

    void LoadCourseContent(const QString&, int) override {}
    void GetThemeXMLData() override {}
    void GetThemeAssets(const QString&, bool) override {}
    void GetProblemSolvingAssets(const QString&, const QList<app::FileEntry>&) override {}
    void GetCharacterData() override {}
    void GetCharacterAssets(int, const QList<app::FileEntry>&) override {}
    bool GetActivityAssets(const courses::ActivityPackage&, const QString&,
                           const QList<app::FileEntry>&) override
    {
        return false;
    }
    void cancelDownload() override {}
    void setConfig(const std::shared_ptr<app::CourseServiceConfigs>&) override {}
};

// The records are not strict XML: the first has a bare x and quotes inside a value. Among the
// others are a repeated grade, a level that is no number, a path in swf and levels beyond the
// range of int.
static const QString games = R"(<list>
<problemSolving name="Bridges" grades="2, 3" course="Logic , My Games" strategy="Try" cdlevel="4" x icon="b.swf" swf="bridges.swf" instruction="Build "them""/>
<problemSolving name="Bridges again" grades="3,3,5" course="Logic" strategy="" cdlevel="1" icon="b" swf="bridges.v2.swf" instruction=""/>
<problemSolving name="No level" grades="3" course="Other" strategy="" cdlevel="x" icon="b" swf="none" instruction=""/>
<problemSolving name="Outside" grades="3" course="Far" strategy="" cdlevel="99999999999" icon="b" swf="a/b.swf" instruction=""/>
<problemSolving name="Towers" grades="9" course="Logic" strategy="" cdlevel="99999999999" icon="t.png" swf="towers" instruction=""/>)";

class GamesTest : public QObject
{
    Q_OBJECT

    values::ManualClock m_clock;
    // Built from the clock above, so it must stay declared below it; it is then also destroyed
    // first.
    display::ClockScope m_scope{m_clock};

    static QStringList names(const controls::Collection& list)
    {
        QStringList all;
        for (int i = 0; i < list.length(); ++i)
            all << list.at(i).value<std::shared_ptr<MyGameItem>>()->name;
        return all;
    }

private slots:
    void problemSolvingList()
    {
        const ProblemSolving list(games, [](const QString& id) { return QStringList{id + ".zip"}; });
        QStringList categories;
        for (const auto& category : list.problemSolvingCourseList) {
            categories << category->course;
            for (const int grade : category->grades)
                categories.last() += QString(" %1").arg(grade);
        }
        // Logic gets 2 and 3 from Bridges, 3 and 5 from Bridges again and 9 from Towers, so 3
        // stands twice although the records name it three times. Far counts although its game does
        // not make the list; Other, whose level is no number, leaves no trace.
        QCOMPARE(categories, (QStringList{"Logic 2 3 3 5 9", "My Games 2 3", "Far 3"}));
        QCOMPARE(list.problemSolvingGameList.size(), 2);
        const ProblemSolvingGame& bridges = *list.problemSolvingGameList[0];
        QCOMPARE(bridges.gameID, "bridges");
        QCOMPARE(bridges.iconPath, "assets/ProblemSolving/b.png");
        // The value ends at the first inner quote and keeps the blank before it.
        QCOMPARE(bridges.instruction, "Build ");
        QCOMPARE(bridges.fileLinkList, QStringList{"bridges.zip"});
        // 99999999999 does not fit an int and is held at the largest one, while the level x drops
        // its game.
        QCOMPARE(list.problemSolvingGameList[1]->cdlevel, std::numeric_limits<int>::max());
    }

    void gamesShowTheirPictures()
    {
        const auto hasRed = [](const GameButton& button) {
            const QImage picture = button.snapshot();
            for (int x = 0; x < picture.width(); ++x) {
                if (picture.pixelColor(x, picture.height() / 2) == QColor(Qt::red))
                    return true;
            }
            return false;
        };
        for (const QString picture : {"m", "unknown"}) {
            auto game = std::make_shared<MyGameItem>();
            game->iconPath = "assets/MyGames/" + picture + ".png";
            ProblemSolvingGameRenderer row;
            row.bind(0, QVariant::fromValue(game));
            row.setSize(600, 66);
            row.validateNow();
            QCOMPARE(hasRed(row.itemButton()), picture == "m");
        }
    }

    void theViewFillsWhenBothListsAreThere()
    {
        Classroom classroom;
        FakeFiles files;
        display::Stage stage;
        ProblemSolvingBox box;
        box.setSize(1280, 752);
        stage.add(box);
        ProblemSolvingBoxController controller(box, classroom.model, files);
        app::Commander& bus = classroom.bus;
        bus.run(app::SharedActions::FILTER_PROBLEM_SOLVING, 3);
        QCOMPARE(files.asked, QStringList{"my games"});

        QString mine =
            "<game name=' Early ' icon='e' swf='early.swf' instruction=\"\"/>\n<year group=\"3\">\n";
        for (int i = 1; i <= 12; ++i)
            mine += QString("<game name='Mine %1' icon='m' swf='mine%1' instruction=\"\"/>\n").arg(i);
        using namespace courses::StudentAssetActions;
        bus.run(GET_MY_GAME_XML, mine);
        QCOMPARE(files.asked, (QStringList{"my games", "problem solving"}));
        bus.run(GET_PROBLEM_SOLVING_XML, games);
        box.validateNow();
        // Bridges is the one listed game with 3 among its grades; Towers is for 9.
        QCOMPARE(names(*box.gameList().items()), QStringList{"Bridges"});

        box.contentList().setSelectedIndex(1);
        emit box.contentList().selected(1);
        // Twelve games stand in the year group but ten are shown, and Early, written ahead of the
        // group, does not come first.
        QCOMPARE(names(*box.gameList().items()).size(), 10);
        QCOMPARE(names(*box.gameList().items()).first(), "Mine 1");

        QStringList opened;
        connect(&bus, &app::Commander::ran, this, [&](const QString& name, const QVariantList& arguments) {
            if (name == "OPEN_GAME_COMMAND")
                opened << arguments.value(0).toString();
        });
        box.validateNow();
        // The rows need their places first, hence validateNow above. The centre is taken in stage
        // coordinates because the pointer belongs to the stage.
        const QPointF place = box.gameList().rowAt(1)->boundsIn(stage).center();
        stage.pointer().press(place);
        stage.pointer().release(place);
        QCOMPARE(opened, QStringList{"mine2"});

        // What a game lacks is fetched, or not.
        const auto second = box.gameList().items()->at(1).value<std::shared_ptr<MyGameItem>>();
        second->fileLinkList = QStringList{"mine2.zip"};
        // With a third argument the text becomes the status and the files stay on the list;
        // without it, as below, both are cleared.
        bus.run(GET_PROBLEMSOLVING_CONTENT, "mine2", "failed");
        QCOMPARE(second->downloadStatus, "failed");
        QVERIFY(!second->fileLinkList.isEmpty());
        bus.run(GET_PROBLEMSOLVING_CONTENT, "mine2");
        QVERIFY(second->fileLinkList.isEmpty() && second->downloadStatus.isEmpty());

        // Without a year group nothing is left out.
        bus.run(app::SharedActions::FILTER_PROBLEM_SOLVING, -1);
        // The command also goes back from the content chosen earlier to the problem solving games.
        QCOMPARE(names(*box.gameList().items()), (QStringList{"Bridges", "Towers"}));
    }
};

QTEST_MAIN(GamesTest)
#include "GamesTest.moc"
