/*
 * Drives a drag and drop board through its answer types with a finger and with script calls, and
 * checks where things land, how the answer is written and which signs appear. A Board page joins
 * the parameters, the question and the pictures of a sample activity; its helpers find a thing by
 * name and a zone by a number that starts at 1. A drag returns as soon as the finger is up, while
 * the picture may still be on its way, so tests that take the same thing again first advance the
 * clock. The roads table gives an example for many answer types and feeds the common test, and the
 * rest deals with the choice of a zone, the marking and senseless input.
 */
#include "widgets/DragAndDrop/DragAndDrop.h"
#include "Folders.h"
#include "platform/clips/TextPart.h"
#include "render/ActivityAssets.h"
#include "render/ShownPage.h"
#include "widgets/Widgets.h"

#include <QTest>

using widgets::DropItem;

// A page with one board, and a finger. The pictures are those of a sample activity.
struct Board : ShownPage
{
    // Extra lines stand before the board's line, which lets the board find things such as an input
    // box when it is set up.
    Board(const QString& parameters, const model::ActivityData& question, const char* activity = "1024",
          const QString& lines = {})
        : ShownPage("level 1\n" + lines + "\nboard = widget[DragAndDrop](0, 0, 800 x 650) " + parameters +
                        "\nright = tick(0, 0, 9 x 9) correct=0\n",
                    question, sampleAssets(activity))
    {
        showLive();
    }
    widgets::DragAndDrop& board() { return *item<widgets::DragAndDrop>("board"); }
    QString answer() { return board().getAnswer().value_or("none"); }
    DropItem& piece(const QString& name)
    {
        // A name may belong to several things; tests that need a certain one of them go through
        // items() instead.
        DropItem* found = board().getDropItem(name);
        if (!found)
            qFatal("There is no item %s.", qPrintable(name));
        return *found;
    }
    void drag(DropItem& item, QPointF to)
    {
        // Starts from the middle of the place the thing belongs to, which is not where its picture
        // is while it still moves. Unlike a full wait, no time passes here, so the answer can be
        // checked while the picture is on its way.
        const QPointF from = item.box().center();
        stage.pointer().press(board().toGlobal(from));
        stage.pointer().move(board().toGlobal((from + to) / 2));
        stage.pointer().move(board().toGlobal(to));
        stage.pointer().release(board().toGlobal(to));
    }
    void drag(const QString& name, QPointF to) { drag(piece(name), to); }
    void dragToZone(const QString& name, int number)
    {
        // Zones are numbered from 1, as in the answers. A number that is out of range makes at()
        // throw.
        drag(name, board().zones().at(size_t(number) - 1).box.center());
    }
    void call(const QString& operation, const QString& argument)
    {
        // QVERIFY leaves only this helper when it fails. The test is marked as failed but the
        // calling slot runs on.
        QVERIFY(board().properties().call(board(), operation, argument));
    }
    QString sign(const QString& name) { return piece(name).sign ? piece(name).sign->name() : "nothing"; }
};

static model::ActivityData questionWith(const QStringList& data, const QString& answer,
                                        const QStringList& questions = {})
{
    model::ActivityData made = question(answer, {answer}, data);
    made.questions = questions;
    return made;
}

// Three boxes in a row, and three tiles below.
static const char* const threeBoxes = "dropZones=\"[box;100;100][box;300;100][box;500;100]\" ";
static QString tiles(const QStringList& names)
{
    QString list;
    // The tiles lie at 100, 300 and 500, each below its box. The place comes from the name's
    // index, so the names have to differ or two tiles would share a place.
    for (const QString& name : names)
        list += QString("[%1;tile;%2;400]").arg(name).arg(100 + 200 * names.indexOf(name));
    return threeBoxes + QString("dropItems=\"%1\" ").arg(list);
}

struct Road
{
    const char* type;
    QString parameters;
    model::ActivityData question;
    std::function<void(Board&)> play;
    const char* fresh; // the answer before anything was touched
    const char* activity = "1024";
    const char* lines = "";
};

// Built at the first call and kept, since the data function and the test both read it by index.
static const QList<Road>& roads()
{
    static const QStringList fruits{"apple", "pear", "plum"};
    // The plum is laid first, so the expected answers also show that the order of the drops
    // doesn't matter.
    static const auto plumAndApple = [](Board& page) {
        page.dragToZone("plum", 3);
        page.dragToZone("apple", 1);
    };
    static const auto onlyPear = [](Board& page) { page.dragToZone("pear", 2); };
    static const QList<Road> all{
        {"default", QString(threeBoxes) + "dropItems=\"[star;star;300;400]\"", questionWith({}, "2"),
         [](Board& page) { page.dragToZone("star", 2); }, "null"},
        {"98",
         "dropIDZones=\"[box;Left;100;100][box;Right;400;100]\" "
         "dropItemBtns=\"[card;cardHeld;7;300;400;20;0;30]\"",
         questionWith({}, "right"),
         [](Board& page) {
             page.drag("button1", {450, 150});
         },
         ""},
        {"board", tiles(fruits), questionWith({"", "1,2,9"}, "Apple;Plum"), plumAndApple, ""},
        {"board8687", tiles(fruits), questionWith({"", "90,,45", "1"}, "apple,plum,n/a"), plumAndApple,
         "n/a,n/a,n/a"},
        {"board834", tiles({"12", "3", "7"}), questionWith({"", "0,1,2"}, "3;12"),
         [](Board& page) {
             page.dragToZone("12", 1);
             page.dragToZone("3", 2);
         },
         ""},
        {"boardNA", tiles(fruits), questionWith({}, "pear;n/a;n/a"), onlyPear, "n/a;n/a;n/a"},
        {"table", tiles(fruits), questionWith({}, "pear,n/a,n/a"), onlyPear, "n/a,n/a,n/a"},
        {"treasure",
         "zoneDropAreas=\"[a;island;50;100;0;0;spot][b;island;450;100;0;0;spot]\" "
         "itemDropAreas=\"[chest;chest;50;460;0;0;none;coin;4]\"",
         questionWith({}, "3,1"),
         [](Board& page) {
             // The coins are told apart by index, as one entry supplies four of them. Three go to
             // the first island and one to the second, and the answer 3,1 counts them for each
             // island.
             const QList<DropItem*> coins = page.board().items();
             for (int coin = 0; coin < 4; ++coin)
                 page.drag(*coins[coin], coin < 3 ? QPointF(70, 300) : QPointF(670, 300));
         },
         "0,0", "1025"},
        {"77", "callSubType=\"[setShapeDataOffset;4]\"",
         questionWith({"-", "-", "-", "-", "-", "1,2,-", "1,2,-,0,0"}, "2,2"),
         [](Board& page) {
             // Shapes may be wider than their gaps.
             for (widgets::DropZone& zone : page.board().zones())
                 zone.box.adjust(-10, 0, 10, 0);
             // The same name is used twice: laying a shape leaves another shape2 to be taken, so
             // both gaps can hold the same one.
             page.dragToZone("shape2", 1);
             page.dragToZone("shape2", 2);
         },
         "", "1025"},
        {"1075", "", questionWith({"12,8,14,5"}, "8 12;;14"),
         [](Board& page) {
             // The answer has three parts between semicolons, and numbers within a part are
             // sorted: 12 is laid before 8, but 8 12 is expected. The 5 goes in and out again and
             // must leave no trace; the clock runs in between so that it lies still when it is
             // taken.
             page.drag("12", {200, 380});
             page.drag("8", {160, 200});
             page.drag("14", {390, 380});
             page.drag("5", {200, 300});
             page.clock.advance(1000);
             page.drag("5", {200, 600}); // back out
         },
         ";;", "1025", "mapAnswerHashToCorrectInputs /(.+)/"},
        {"887", "x=75", questionWith({}, "7,7,3,7,2,8,0.15", {"", "", "", "", "0.2,0.3,0.7,0.07,0.8"}),
         [](Board& page) {
             const QStringList numbers{"0.7", "0.7", "0.3", "0.7", "0.2", "0.8"};
             // A number can be used more than once, here 0.7 in three zones. The answer counts in
             // tenths, so 0.7 becomes 7 and 0.3 becomes 3.
             for (int i = 0; i < 6; ++i)
                 page.dragToZone(numbers[i], i + 1);
             // All zones are filled, but the board also waits for the input box. The typed 0.150
             // is reported as 0.15.
             QVERIFY(!page.board().okToSubmit());
             page.box(0).setText("0.150");
         },
         "0", "1026", "input[1](300, 580, 100 x 50) chars=5"},
    };
    return all;
}

class DragAndDropTest : public QObject
{
    Q_OBJECT
private slots:
    // Qt Test calls this before the other slots; the pages need the registered types.
    void initTestCase() { widgets::registerAll(); }

    void aFingerAnswersAndTheAnswerComesBack_data()
    {
        QTest::addColumn<int>("road");
        for (int i = 0; i < roads().size(); ++i)
            QTest::addRow("%s", roads()[i].type) << i;
    }

    void aFingerAnswersAndTheAnswerComesBack()
    {
        QFETCH(int, road);
        const Road& way = roads()[road];
        // The right answer doubles as the expected one, so an entry in the table can't disagree
        // with its own question.
        const QString answer = way.question.answersLocal[0];
        Board page(way.parameters + " answerType=\"" + way.type + "\"", way.question, way.activity,
                   way.lines);
        QCOMPARE(page.answer(), way.fresh);
        way.play(page);
        // The pictures are still on their way.
        QVERIFY(page.board().okToSubmit());
        QCOMPARE(page.submit(), answer);
        QVERIFY(page.isVisible("right"));

        // The board has to build the same state from the stored text alone, without any finger,
        // and read the same answer back from it.
        page.showResults(answer);
        QCOMPARE(page.answer(), answer);
        QVERIFY(page.isVisible("right"));
        QVERIFY(!page.board().child("cross"));

        // Another guid makes it a different question, so what was laid before must be gone.
        page.data.guid = "the next question";
        page.showLive();
        QCOMPARE(page.answer(), way.fresh);
    }

    void whereADroppedItemGoes_data()
    {
        QTest::addColumn<QString>("type");
        QTest::addColumn<QPointF>("place");
        QTest::addColumn<int>("zone");
        // Two overlapping boxes, the second of them taken; a far one; an area that leads to the far one.
        QTest::addRow("default: the free one") << "default" << QPointF(180, 150) << 1;
        QTest::addRow("default: all are taken") << "default" << QPointF(270, 150) << 0;
        QTest::addRow("default: no area passes it on") << "default" << QPointF(600, 550) << 0;
        QTest::addRow("board: the free one") << "board" << QPointF(180, 150) << 1;
        QTest::addRow("board: the first one is taken") << "board" << QPointF(270, 150) << 0;
        QTest::addRow("board: an area passes it on") << "board" << QPointF(600, 550) << 3;
        QTest::addRow("ruler: it stays") << "ruler" << QPointF(400, 300) << 0;
        QTest::addRow("unknown: the default") << "Board" << QPointF(600, 550) << 0;
    }

    void whereADroppedItemGoes()
    {
        // Zone 0 in the table means that the thing ends in no zone. Tiles are 90 points wide and
        // boxes 110, so the first two boxes share the strip from 190 to 210.
        QFETCH(QString, type);
        QFETCH(QPointF, place);
        QFETCH(int, zone);
        Board page("dropZones=\"[box;100;100][box;190;100][box;500;100;0;0;Lake]\" "
                   "dropAreas=\"[lake;none;500;500;200;100]\" "
                   "dropItems=\"[one;tile;50;400][two;tile;200;400]\" answerType=\"" +
                       type + "\"",
                   questionWith({}, "1"));
        // Fills the second box first. At 180 the other tile then covers 75 points of the free box
        // and 35 of the taken one; at 270 it covers only the taken one.
        page.drag("two", {270, 155});
        QCOMPARE(page.piece("two").zone->index, 2);
        page.drag("one", place);
        const DropItem& item = page.piece("one");
        // The area is called lake and the zone Lake, and the board type still connects them. Type
        // names are stricter: "Board" with a capital is not known and behaves like the default.
        QCOMPARE(item.zone ? item.zone->index : 0, zone);
        if (zone == 0)
            QCOMPARE(item.pos(), type == "ruler" ? place - QPointF(45, 45) : item.startPosition);
        // For the board type the tile that was laid before still counts as an answer. For the
        // others the last drop alone decides.
        const bool hasAnswer = type == "board" ? zone > 0 || page.piece("two").zone : zone > 0;
        QCOMPARE(page.board().okToSubmit(), type == "ruler" || hasAnswer);
    }

    // Boxes stand close above each other, and things are rarely let go exactly.
    void theZoneThatIsCoveredMostCounts_data()
    {
        QTest::addColumn<QString>("type");
        QTest::addColumn<QString>("answer");
        QTest::addRow("default") << "default"
                                 << "2";
        QTest::addRow("98") << "98"
                            << "middle";
        QTest::addRow("board") << "board"
                               << "One";
        // One n/a is added for two tiles and three boxes, so the answer has a field for each tile
        // and not for each box.
        QTest::addRow("boardNA") << "boardNA"
                                 << "one;n/a";
        QTest::addRow("table") << "table"
                               << "one,n/a";
        QTest::addRow("ruler") << "ruler"
                               << "2";
        QTest::addRow("treasure") << "treasure"
                                  << "";
    }

    void theZoneThatIsCoveredMostCounts()
    {
        QFETCH(QString, type);
        QFETCH(QString, answer);
        // The second tile waits on the edge of a box.
        Board page("dropIDZones=\"[box;top;100;50][box;middle;100;145][box;bottom;100;240]\" "
                   "dropItems=\"[one;tile;400;400][two;tile;205;50]\" answerType=\"" +
                       type + "\"",
                   questionWith({}, "1"));
        const QPointF middle = page.board().zones()[1].box.center();
        // At 20 points too high the tile reaches from 135 to 225. It covers 80 points of the
        // middle box and 25 of the top one, so the middle one wins.
        for (const double slip : {-20, 20}) {
            page.drag("one", middle + QPointF(0, slip));
            QCOMPARE(page.piece("one").zone->name, "middle");
            QCOMPARE(page.answer(), answer);
        }
    }

    // Places of all sizes, some within one another, and things that are let go a few points off.
    void aThingGoesWhereItWasMeant_data()
    {
        QTest::addColumn<QList<QRectF>>("places");
        QTest::addColumn<QSizeF>("size");
        // The offset is where the thing comes to rest, seen from the middle of its place.
        QTest::addColumn<QPointF>("offset");
        QTest::addColumn<QPointF>("aim"); // where it is let go, from the middle of its place
        // Makes a row of equal places whose left edges are one pitch apart.
        const auto row = [](QRectF first, int count, double pitch) {
            QList<QRectF> places;
            for (int i = 0; i < count; ++i)
                places.append(first.translated(pitch * i, 0));
            return places;
        };
        const QList<QRectF> anywhere{{20, 20, 700, 500}};
        const QSizeF card(90, 60);
        QTest::addRow("boxes within a large one")
            << anywhere + row({40, 40, 100, 100}, 5, 130) << QSizeF(90, 90) << QPointF() << QPointF();
        QTest::addRow("labels within a large one")
            << anywhere + row({40, 40, 40, 20}, 8, 60) << QSizeF(40, 20) << QPointF() << QPointF();
        QTest::addRow("spots within a large one")
            << anywhere + row({100, 100, 20, 20}, 5, 110) << card << QPointF() << QPointF();
        QTest::addRow("one that juts out of a large one")
            << anywhere + row({5, 40, 100, 100}, 1, 0) << card << QPointF() << QPointF();
        // A card of 90 points covers three whole marks, as they stand 30 apart. The covered area
        // can't tell them apart, so the one nearest to the card's middle has to win.
        QTest::addRow("marks on a line") << row({100, 200, 8, 40}, 15, 30) << card << QPointF() << QPointF();
        // Over the middle of the first narrow place the card reaches from 65 to 155. It covers 33
        // points of the wide neighbour but only 20 of its own place, so the larger cover must not
        // win here.
        QTest::addRow("narrow ones beside a wide one")
            << QList<QRectF>{{100, 100, 20, 300}, {122, 100, 200, 300}, {324, 100, 15, 300}} << card
            << QPointF() << QPointF();
        QTest::addRow("cells") << row({100, 100, 98, 48}, 5, 100) + row({100, 150, 98, 48}, 5, 100) << card
                               << QPointF() << QPointF();
        QTest::addRow("overlapping") << row({100, 100, 100, 100}, 5, 75) << card << QPointF() << QPointF();
        // A thing for the lower row rests 60 above its spot, which is exactly the middle of the
        // upper row. Let go there, it belongs to the lower spot.
        QTest::addRow("labels above their spots")
            << row({100, 200, 40, 40}, 3, 100) + row({100, 260, 40, 40}, 3, 100) << card << QPointF(0, -60)
            << QPointF(0, -60);
        const QList<QRectF> shelves{{100, 100, 150, 20}, {100, 190, 150, 20}, {100, 280, 150, 20}};
        // The thing is 80 high and the shelf 20, so an offset of -50 lets it stand on the shelf's
        // upper edge. The next row lets go over the shelf itself, and both have to find the same
        // shelf.
        QTest::addRow("above its shelf") << shelves << QSizeF(60, 80) << QPointF(0, -50) << QPointF(0, -50);
        QTest::addRow("on its shelf") << shelves << QSizeF(60, 80) << QPointF(0, -50) << QPointF();
        QTest::addRow("at the end of a long shelf")
            << QList<QRectF>{{100, 100, 300, 20}, {100, 190, 600, 20}} << QSizeF(60, 80) << QPointF(0, -50)
            << QPointF(-100, -50);
        // Let go at the middle of the first place, it is 60 from that place's resting point and
        // only 30 from the resting point of the spot below. The place it lies on has to win all
        // the same.
        QTest::addRow("on its place above a spot")
            << QList<QRectF>{{100, 100, 90, 60}, {125, 210, 40, 20}} << card << QPointF(0, -60) << QPointF();
        // Let go above the first shelf at 350, 170, the card only touches that shelf but covers 5
        // points of the next one, whose middle is straight above it.
        QTest::addRow("beside the middle of its shelf, close to the next one")
            << QList<QRectF>{{100, 200, 300, 60}, {200, 105, 300, 40}} << card << QPointF(0, -60)
            << QPointF(100, -60);
        // The two resting points are at heights 240 and 261, just 21 apart, and each has to be
        // told from the other even with a slip of 9.
        QTest::addRow("above its label in a large one")
            << anywhere + row({350, 281, 40, 20}, 1, 0) << QSizeF(40, 20) << QPointF(0, -30)
            << QPointF(0, -30);
    }

    void aThingGoesWhereItWasMeant()
    {
        QFETCH(QList<QRectF>, places);
        QFETCH(QSizeF, size);
        QFETCH(QPointF, offset);
        QFETCH(QPointF, aim);
        Board page("", questionWith({}, "1"));
        for (const QRectF& place : places)
            page.board().addDropZone({.name = {}, .box = place});
        // The board starts without things or zones from its parameters. Places are added directly
        // and the thing is a plain rectangle, so its size is exactly that of the row.
        auto picture = std::make_unique<display::DisplayObject>();
        picture->graphics().beginFill(Qt::red);
        picture->graphics().drawRect(0, 0, size.width(), size.height());
        // The board takes over the thing; only the reference is used from here on.
        DropItem& thing = page.board().addDropItem(
            std::make_unique<DropItem>("thing", std::move(picture), QPointF(600, 580)));
        thing.dropOffset = offset;
        for (const QPointF slip : {QPointF(), QPointF(9, 9), QPointF(-9, 9), QPointF(9, -9), QPointF(-9, -9),
                                   QPointF(3.3, -7.1)}) {
            // Each place is tried with each slip, one after the other, so the thing often starts
            // from the zone that it was laid into before.
            for (qsizetype i = 0; i < places.size(); ++i) {
                page.drag(thing, places[i].center() + aim + slip);
                QCOMPARE(thing.zone ? thing.zone->index - 1 : -1, i);
                // Lets the thing arrive, since the next drag presses at the middle of its resting
                // place.
                page.clock.advance(1000);
            }
        }
    }

    void thingsOfOneNameAreWorthTheSame_data()
    {
        QTest::addColumn<QString>("right");
        QTest::addColumn<QString>("wrong");
        QTest::addRow("board") << "Apple;Pear"
                               << "Apple;Apple";
        QTest::addRow("board8687") << "apple,pear,n/a"
                                   << "apple,apple,n/a";
        QTest::addRow("boardNA") << "apple;pear;n/a"
                                 << "apple;apple;n/a";
        QTest::addRow("table") << "apple,pear,n/a"
                               << "apple,apple,n/a";
    }

    void thingsOfOneNameAreWorthTheSame()
    {
        QFETCH(QString, right);
        QFETCH(QString, wrong);
        const QString things = "dropItems=\"[apple;tile;100;400][pear;tile;300;400][apple;tile;500;400]\" ";
        // The row's name is the answer type, so the row names can't be chosen freely.
        Board page(threeBoxes + things + "answerType=\"" + QTest::currentDataTag() + "\"",
                   questionWith({"", "", ""}, right));
        const QPointF box(155, 155);
        page.drag(*page.board().items()[1], box + QPointF(200, 0));
        // Either apple in the first box must give the same answer. Each is taken out again, and
        // given time to get home, before the other has its turn.
        for (const int apple : {0, 2}) {
            page.drag(*page.board().items()[apple], box);
            QCOMPARE(page.answer(), right);
            page.drag(*page.board().items()[apple], {700, 600});
            page.clock.advance(1000);
        }
        page.showResults(right);
        QCOMPARE(page.answer(), right);
        QVERIFY(page.isVisible("right"));
        // An answer that names the apple twice needs both of them; it must be shown as it was
        // given, not cut down to one.
        page.showResults(wrong);
        QCOMPARE(page.answer(), wrong);
    }

    // As part of the answer, wherever the other things go.
    void aThingThatWasLaidIntoAPlaceCounts_data()
    {
        QTest::addColumn<QString>("type");
        QTest::addColumn<QString>("separator");
        QTest::addRow("table") << "table"
                               << ",";
        QTest::addRow("boardNA") << "boardNA"
                                 << ";";
    }

    void aThingThatWasLaidIntoAPlaceCounts()
    {
        QFETCH(QString, type);
        QFETCH(QString, separator);
        const QString answer = QStringList{"one", "two", "n/a"}.join(separator);
        Board page(
            QString(threeBoxes) +
                "dropItems=\"[one;tile;105;105][two;tile;300;400][three;tile;500;400]\" answerType=\"" +
                type + "\"",
            questionWith({}, answer));
        // The first tile already lies within the first box, so it is part of the answer from the
        // start. The board still can't be submitted until a finger has laid something.
        QCOMPARE(page.answer(), QStringList({"one", "n/a", "n/a"}).join(separator));
        QVERIFY(!page.board().okToSubmit());
        page.dragToZone("two", 3);
        QCOMPARE(page.submit(), answer);
        page.showResults(answer);
        QCOMPARE(page.answer(), answer);
        // The answer doesn't say which box a thing was in. The review has to leave the first tile
        // where it is and find a place for the second that doesn't cover it.
        QCOMPARE(page.piece("one").pos(), page.piece("one").startPosition);
        QVERIFY(!page.piece("two").box().intersects(page.piece("one").box()));
    }

    void aNumberGoesIntoThePartBelowItsMiddle()
    {
        Board page("answerType=\"1075\"", questionWith({"12,8"}, "1"), "1025",
                   "mapAnswerHashToCorrectInputs /(.+)/");
        // The third area belongs to both groups. Five points inside its edge still count as the
        // third part, five points outside to the left as the first.
        const QRectF both = page.board().areas()[2].box;
        page.drag("12", {both.left() + 5, both.center().y()});
        page.drag("8", {both.right() - 5, both.center().y()});
        QCOMPARE(page.answer(), ";;8 12");
        page.clock.advance(1000);
        page.drag("8", {both.left() - 5, both.center().y()});
        QCOMPARE(page.answer(), "8;;12");
        // Places count before the rectangles of the parts, which are rough.
        widgets::DropZone& place = page.board().zones().back();
        // The place is moved into the shared rectangle but tied to the second area. A number
        // dropped on it is listed in the second part, although the rectangle around it belongs to
        // the third.
        place.dropArea = &page.board().areas()[1];
        place.box.moveCenter({both.right() - 20, both.top() + 20});
        page.clock.advance(1000);
        page.drag("8", place.box.center());
        QCOMPARE(page.answer(), ";8;12");
    }

    void aCoinAboveItsPlaceIsShared()
    {
        Board page("zoneDropAreas=\"[a;island;50;100;0;0;spot]\" dropItems=\"[coin;Treasure;0;500]\" "
                   "answerType=\"treasure\"",
                   questionWith({}, "1"), "1025");
        DropItem& coin = page.piece("coin");
        // Puts the coin exactly above or below its place, so that the drag changes only its
        // height. The board must notice that as well, and not look at the sideways position alone.
        coin.startPosition.setX(page.board().zones()[0].box.center().x() - coin.box().width() / 2);
        coin.moveTo(coin.startPosition);
        QVERIFY(!page.board().okToSubmit());
        page.dragToZone("coin", 1);
        QCOMPARE(coin.x(), coin.startPosition.x());
        QVERIFY(page.board().okToSubmit());
    }

    void anItemIsTakenWhereItIsSeen()
    {
        Board page(tiles({"one"}), questionWith({}, "1"));
        page.dragToZone("one", 3);
        QCOMPARE(page.piece("one").box().center(), QPointF(555, 155));
        page.drag("one", {20, 20}); // goes home, slowly
        page.clock.advance(100);
        // The face is what moves across the page, while the item itself is already at its goal.
        // The press goes to the picture's visible middle, which the next line checks to be
        // somewhere else than the item's own.
        const QPointF seen = page.piece("one").toGlobal(page.piece("one").face().bounds().center());
        QVERIFY(seen != page.piece("one").toGlobal({45, 45}));
        page.stage.pointer().press(seen);
        page.stage.pointer().move(seen + QPointF(100, 100));
        QCOMPARE(page.piece("one").box().center(), seen + QPointF(100, 100));
        // The way home that was still running has to stop when the thing is taken, or it would
        // pull the thing out of the finger over the next second.
        page.clock.advance(1000);
        QCOMPARE(page.piece("one").box().center(), seen + QPointF(100, 100));
        // It stays on the page.
        page.stage.pointer().move({5000, 5000});
        QCOMPARE(page.piece("one").pos(), QPointF(700, 600));
    }

    void aWrongAnswerShowsTheRightOne()
    {
        Board numbered(QString(threeBoxes) + "dropItems=\"[star;star;300;400]\"", questionWith({}, "3"));
        numbered.dragToZone("star", 2);
        numbered.submit();
        QVERIFY(numbered.board().child("cross"));
        // The arrow points at the third box, whose middle is at 500 + 110 / 2 = 555.
        QCOMPARE(numbered.board().child("correctAnswerArrow")->bounds().center().x(), 555.0);

        Board named(tiles({"apple", "pear", "plum"}) + "answerType=\"board\"",
                    questionWith({"", ""}, "Apple;Plum"));
        named.dragToZone("plum", 3);
        named.dragToZone("pear", 1);
        named.submit();
        // The three signs are joined without a separator: the apple was missed and gets the arrow,
        // the pear is wrong and the plum is right.
        QCOMPARE(named.sign("apple") + named.sign("pear") + named.sign("plum"),
                 "correctAnswerArrowcrosstick");
        named.showResults("Apple;Plum");
        QCOMPARE(named.sign("apple"), "nothing");

        // Whatever the last drop did.
        Board missed(tiles({"apple", "pear", "plum"}) + "answerType=\"board\"",
                     questionWith({"", ""}, "Apple;Plum"));
        missed.dragToZone("pear", 1);
        // The last drop lands nowhere. The pear that was laid before still has to be marked when
        // the answer is submitted.
        missed.drag("plum", {700, 600});
        missed.submit();
        QCOMPARE(missed.sign("apple") + missed.sign("pear"), "correctAnswerArrowcross");
    }

    void theCrossStandsUnderTheWrongZone_data()
    {
        QTest::addColumn<int>("zone");
        for (int zone = 2; zone <= 3; ++zone)
            QTest::addRow("%d", zone) << zone;
    }

    void theCrossStandsUnderTheWrongZone()
    {
        QFETCH(int, zone);
        Board page("dropIDZones=\"[box;one;100;100][box;two;300;100][box;three;500;100]\" "
                   "dropItems=\"[star;star;300;400]\" answerType=\"98\"",
                   questionWith({}, "one"));
        // The right zone is the first one, so zones 2 and 3 are both wrong. The cross has to stand
        // under the chosen one after submitting and again when the answer is reviewed.
        page.dragToZone("star", zone);
        const QString answer = page.submit();
        const double middle = page.board().zones().at(size_t(zone) - 1).box.center().x();
        QCOMPARE(page.board().child("cross")->bounds().center().x(), middle);
        page.showResults(answer);
        QCOMPARE(page.board().child("cross")->bounds().center().x(), middle);
    }

    void anUntouchedBoardIsNotMarked()
    {
        Board page(QString(threeBoxes) + "dropItems=\"[star;star;300;400]\"", questionWith({}, "3"));
        // Telling the board the right answer must not mark anything while nobody has answered.
        page.board().setCorrectAnswer("3");
        QVERIFY(!page.board().child("cross"));
    }

    void labelsGoOnlyIntoSlotsOfTheirKind()
    {
        // Made with 31 empty texts so that entry 29 exists and can be set.
        QStringList texts(31);
        texts[29] = "<math><mi>x</mi></math>";
        auto asked = questionWith({}, "9;n/a;2", texts);
        asked.answersLocal = {"9", "n/a", "2", "3", "7"};
        asked.answerHashLocal = "9;1;2;3;7";
        asked.subtype = 7;
        Board page("answerType=\"942\"", asked, "1026", "mapAnswerHashToCorrectInputs /(.+)/\ntype 7");
        page.dragToZone("8", 2);
        // The second slot refuses the 8, so the thing has no zone after the drop. The slot is free
        // for the 1 afterwards.
        QVERIFY(!page.piece("8").zone);
        const QList<int> order{9, 1, 2, 4, 7};
        for (int i = 0; i < 5; ++i)
            page.dragToZone(QString::number(order[i]), i + 1);
        QCOMPARE(page.answer(), "9;1;2;4;7");
        QVERIFY(page.board().okToSubmit());
        page.call("subTypeMethod", "[submission]");
        // The second slot's right answer is n/a, so its label gets no sign. The fourth should have
        // held a 3, so the 4 gets the cross.
        QCOMPARE(page.sign("9") + page.sign("1") + page.sign("2") + page.sign("4"), "ticknothingtickcross");
        page.showResults("9;1;2;4;7");
        QCOMPARE(page.answer(), "9;1;2;4;7");
    }

    void tenthsAreExact()
    {
        Board page("x=75 answerType=\"887\"", questionWith({}, "0.7,0,0,0,0,0,1", {"", "", "", "", "0.07"}),
                   "1026", "input[1](300, 580, 100 x 50) chars=5");
        page.dragToZone("0.07", 1);
        // With binary fractions 0.07 * 10 comes out as 0.7000000000000001. The answer has to read
        // 0.7.
        QCOMPARE(page.answer(), "0.7,0");
    }

    void onlyAStoredAnswerIsReplayed()
    {
        Board page("x=75 answerType=\"887\"", questionWith({}, "7,0,0,0,0,0,1", {"", "", "", "", "0.7"}),
                   "1026", "input[1](300, 580, 100 x 50) chars=5");
        page.dragToZone("0.7", 1);
        // Compares the number of children before and after the call, so it needs no name for the
        // marks. Once an answer has been stored and shown, the call must add some.
        const auto isMarked = [&] {
            const auto things = page.board().children().size();
            page.call("subTypeMethod", "[setInputAnswer]");
            return page.board().children().size() > things;
        };
        QVERIFY(!isMarked());
        page.showResults("7,0");
        QVERIFY(isMarked());
    }

    void circlesNeverRunOut()
    {
        Board page("answerType=\"1110\"", questionWith({"3", "10", "7"}, "1"), "1025");
        QCOMPARE(page.answer(), "null");
        for (int zone = 1; zone <= 3; ++zone)
            page.dragToZone("circle", zone);
        // The answer is the number of circles that were laid, not their places.
        QCOMPARE(page.answer(), "3");
        page.dragToZone("circle", 3); // taken
        // Three circles lie in zones and one waits to be taken. The drop on a taken zone must
        // neither use up a circle nor add one.
        QCOMPARE(page.board().items().size(), 4);
        page.call("subTypeMethod", "[submission]");
        // Marking fills all seven zones with circles, including those the finger left empty.
        for (const widgets::DropZone& zone : page.board().zones())
            QVERIFY(page.board().itemIn(zone));
        QCOMPARE(page.board().zones().size(), size_t(7));
    }

    void senselessFilesDoNoHarm_data()
    {
        QTest::addColumn<QString>("type");
        for (const char* type : {"default", "ruler", "board", "boardNA", "board8687", "board834", "treasure",
                                 "table", "77", "98", "1110", "1075", "887", "942"})
            QTest::addRow("%s", type) << type;
    }

    void senselessFilesDoNoHarm()
    {
        QFETCH(QString, type);
        // Holds what number parsing can stumble over: no number, infinity, values beyond any page,
        // negative sizes and 2147483648, which is one more than a 32 bit integer can hold.
        const QString numbers = "[tile;box;NaN;1e9;-1e300;Infinity;;-5;-1;2147483648;x;0;-0.5;1e9]";
        const QStringList lists{numbers, QString(numbers).repeated(1000),    "[a]", "[;;;;;;;;;;;;;;;;]",
                                "[]",    "[Treasure;Treasure;1;1;1;1;;;1e9]"};
        const QStringList data{"1e9", "-1", "NaN", "", QStringList(3000, "1").join(','), "-,x,99,-5"};
        const QStringList activities{"1024", "1025", "1026"};
        for (int round = 0; round < 6; ++round) {
            QStringList mixed;
            // Each round shifts the data by one, so an entry meets a different kind of nonsense
            // each time. The last round clears the lists, so reading an entry by index finds
            // nothing there.
            for (int i = 0; i < 31; ++i)
                mixed.append(data[(i + round) % data.size()]);
            if (round == 5)
                mixed.clear();
            auto asked = questionWith(mixed, "-1;x,1e9", mixed);
            asked.subtype = round == 0 ? 7 : round;
            Board page(QString("answerType=\"%1\"").arg(type), asked, activities[round % 3].toLatin1(),
                       QString("type %1\ninput[1](300, 580, 100 x 50) chars=5").arg(asked.subtype));
            // The lists move on by one with each round as well. With six lists and six rounds each
            // property gets each list once.
            int choice = round;
            for (const char* list : {"dropZones", "dropIDZones", "dropZoneLabels", "dropItems",
                                     "dropItemBtns", "dropAreas", "zoneDropAreas", "itemDropAreas"})
                page.board().properties().set(page.board(), list, lists[choice++ % lists.size()]);
            page.board().setUserAnswer(data[round]);
            page.board().initialise();
            // The scripts run on the broken board too. The last offset is the smallest 32 bit
            // integer, whose negative has no place in that type.
            for (const QString call :
                 {"[submission]", "[showAnswers]", "[showReviewAnswer]", "[setInputAnswer]",
                  "[markCorrectItemsFromName;0]", "[setShapeDataOffset;-2147483648]"})
                page.call("subTypeMethod", call);
            // Sets the board up a second time without an answer, so what the first set-up left
            // behind is taken down as well.
            page.board().setUserAnswer(std::nullopt);
            page.board().initialise();
            if (!page.board().items().isEmpty())
                page.drag(*page.board().items()[0], {200, 200});
            page.board().setCorrectAnswer("99999999999,;");
            page.call("showCorrectAnswerStep", "x");
            static_cast<void>(page.board().getAnswer());
            page.clock.advance(1000);
            QVERIFY(!page.board().snapshot(QRectF(0, 0, 800, 650)).isNull());
            // The list repeated a thousand times must not fill the page with as many things; the
            // number of children has to stay bounded.
            QVERIFY(page.board().children().size() < 2000);
        }
    }

    void aScriptShowsAnAnswer()
    {
        Board page(tiles({"apple", "pear", "plum"}) + "answerType=\"board\"",
                   questionWith({"", ""}, "Apple"));
        page.dragToZone("pear", 1);
        // Showing an answer from a script replaces what lies on the board, so the pear goes home
        // even though a finger had laid it.
        page.call("setUserAnswer", "Apple;Plum");
        QCOMPARE(page.answer(), "Apple;Plum");
        QCOMPARE(page.piece("pear").pos(), page.piece("pear").startPosition);
        page.call("setUserAnswer", "Pear");
        QCOMPARE(page.answer(), "Pear");
        // What is played then is marked, not what was shown.
        page.dragToZone("apple", 2);
        page.submit();
        // The pear is on the board only because the script showed it, and it is marked as wrong
        // beside the apple that was played.
        QCOMPARE(page.sign("apple") + page.sign("pear"), "tickcross");
    }

    void scriptsReachTheBoard()
    {
        Board page("dropItems=\"[Card;btn1;10;10;0;0;0;0;100;100;live]\"", questionWith({}, "1"), "1025");
        page.call("moveDropItem", "[CARD;30.7;-4.2]");
        // The name is found whatever its capitals. The numbers are cut towards zero: 30.7 gives 30
        // and -4.2 gives -4, where rounding down would give -5.
        QCOMPARE(page.piece("card").pos(), QPointF(30, -4));
        page.call("setDropItemLabelName", "[card;btnLabel;42]");
        QCOMPARE(page.piece("card").picture().find<clips::TextPart>("btnLabel")->text(), "42");
        page.call("addMeasureItem", "[pencil;240;300;160]");
        // The values are the length, the height of the lower edge and the left side: the pencil is
        // 22 high, so it starts at 300 - 22 = 278.
        QCOMPARE(page.board().children().last()->bounds(), QRectF(160, 278, 240, 22));
        // Without its numbers the call is reported in the trace and the board goes on working.
        page.call("addMeasureItem", "pencil");
        QVERIFY(page.trace.last().startsWith("Error with calling addMeasureItem"));
        page.call("subTypeMethod", "[cleanup]");
        // After the cleanup the card is still found by its name but is no longer part of the page.
        QVERIFY(!page.piece("card").container());
    }
};

// Supplies main(), so this has to be built as a program apart from the other test. Both also
// define a type called Road with different members, which one program may not contain.
QTEST_MAIN(DragAndDropTest)
#include "DragAndDropTest.moc"
