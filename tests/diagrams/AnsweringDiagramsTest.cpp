/*
 * Plays diagrams that take an answer the way a finger would: taps go through the stage's pointer,
 * and the tests compare the answer the page reports and the marks it shows. The helpers that turn
 * a logical place into widget coordinates must match where the diagrams draw their parts. One slot
 * driven by a table takes four diagrams through the same course of wrong answer, marking, stored
 * result and fresh start; the others look at the rules of a single diagram. Motion runs on the
 * page's own clock, which a test moves on by hand.
 */
#include "ShownDiagram.h"
#include "diagrams/Diagrams.h"

#include <QTest>

using display::DisplayObject;

// The right answer serves as local and English answer at once; a test that needs them to differ
// changes the record afterwards.
static model::ActivityData asked(const QString& answer, const QStringList& data, int level = 1)
{
    model::ActivityData made = question(answer, {answer}, data);
    made.answersEnglish = {answer};
    made.level = level;
    return made;
}

struct Played : ShownDiagram
{
    using ShownDiagram::ShownDiagram;

    // A tap is a slide of length zero, so it too sends a move between press and release.
    void tap(QPointF place) { slide(place, place); }
    void slide(QPointF from, QPointF to)
    {
        // The pointer belongs to the stage and takes global points, while the tests give places
        // within the widget.
        stage.pointer().press(widget().toGlobal(from));
        stage.pointer().move(widget().toGlobal(to));
        stage.pointer().release(widget().toGlobal(to));
    }
    // The tick or cross of the diagram itself.
    QString verdict() { return isShown("tick") ? "tick" : isShown("cross") ? "cross" : "none"; }
};

// The four regions of the lines y = x and y = -x, clockwise from the top.
static QStringList regions(const QString& numbering = "0,0;0,0")
{
    // The position in the list tells the entries apart, so the empty ones must stay: counted from
    // 0, the numbering is entry 3 and the corners of regions 1 to 4 are entries 5 to 8.
    return {"",
            "",
            "",
            numbering,
            "",
            "-10,10;0,0;10,10",
            "10,10;0,0;10,-10",
            "10,-10;0,0;-10,-10",
            "-10,10;0,0;-10,-10",
            "1,0,0",
            "-1,0,1"};
}

static QPointF onPlane(double x, double y)
{
    // The origin lies at 260,370 and a unit is 20 points; y grows upwards on the plane but
    // downwards on the screen. So onPlane(0, 6) is 260,250, in the top region.
    return {260 + 20 * x, 370 - 20 * y};
}

static const QStringList pictures{"5", "3", "8", "4", "6"};
static const QStringList seesaw{"1", "", "2,0", "1,3", "left"};
static const QStringList path{"7", "7,2,0", "9,1,1", QStringList(25, "1").join(',')};

static QPointF picture(int place)
{
    // Counts from 0, like the list: picture(2) is at 392,220 and stands for "8".
    return {80 + 156.0 * place, 220};
}

static QPointF weight(int number)
{
    // The number is also the answer a tap there gives: weight(4) is at 510,355 and answers "4".
    return {70 + 110.0 * number, 355};
}

static QPointF cell(int number)
{
    // Cells count from 1 in rows of five. For 14, 13 % 5 is 3 and 13 / 5 in whole numbers is 2,
    // which gives 360,290.
    return {120 + 80.0 * ((number - 1) % 5), 130 + 80.0 * ((number - 1) / 5)};
}

// One diagram with what the common course needs: where to tap for a wrong and a right answer, and
// what the page must report before and after.
struct Road
{
    const char* key;
    const char* activity;
    model::ActivityData question;
    QPointF wrong;
    QPointF right;
    const char* wrongAnswer;
    const char* fresh;
    // What the activity calls to show the marking.
    const char* call;
};

static const QList<Road>& roads()
{
    static const QList<Road> all{
        {"626", "1031", asked("2", regions()), onPlane(0, 6), onPlane(6, 1), "1", "",
         "[showAnswerObject;submission]"},
        {"106", "1033", asked("2", seesaw), weight(4), weight(2), "4", "", "[submission]"},
        {"829", "1033", asked("8", pictures), picture(0), picture(2), "5", "", "[submission]"},
        {"\"grids\"", "1033", asked("14", path), cell(13), cell(14), "13", "none", nullptr},
    };
    return all;
}

class AnsweringDiagramsTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { diagrams::registerAll(); }
    void aFingerAnswersAndTheAnswerComesBack_data();
    void aFingerAnswersAndTheAnswerComesBack();
    void regionsCanCountBackwards_data();
    void regionsCanCountBackwards();
    void theRegionUnderTheLiftedFingerIsChosen_data();
    void theRegionUnderTheLiftedFingerIsChosen();
    void theRightRegionIsShownBesideAWrongOne();
    void theSeeSawTellsWhichSideIsHeavier_data();
    void theSeeSawTellsWhichSideIsHeavier();
    void pictureNamesAreSorted();
    void severalPicturesCanBeRight_data();
    void severalPicturesCanBeRight();
    void storedPicturesAreThoseOfThisQuestion();
    void theGridShowsThePathAfterAWrongCell();
    void eachMarkingOfTheGridIsOneOfItsOwn();
};

void AnsweringDiagramsTest::aFingerAnswersAndTheAnswerComesBack_data()
{
    QTest::addColumn<int>("road");
    // The table holds the index alone; the test looks the road up again.
    for (int i = 0; i < roads().size(); ++i)
        QTest::newRow(roads()[i].key) << i;
}

void AnsweringDiagramsTest::aFingerAnswersAndTheAnswerComesBack()
{
    QFETCH(int, road);
    const Road& way = roads()[road];
    const QString right = way.question.answersLocal[0];
    Played page(way.key, way.question, way.activity);
    // Brings up the marks in the way this diagram needs, then reads them.
    const auto marks = [&] {
        if (way.call)
            page.call(way.call);
        return page.verdict();
    };
    QCOMPARE(page.answer(), way.fresh);
    QVERIFY(!page.widget().okToSubmit());
    QCOMPARE(page.verdict(), "none");

    page.tap(way.wrong);
    QVERIFY(page.widget().okToSubmit());
    QCOMPARE(page.submit(), way.wrongAnswer);
    QVERIFY(!page.isVisible("right"));
    QCOMPARE(marks(), "cross");
    // Opens the page as a stored result, where the given answer must reappear without a tap.
    page.showResults(way.wrongAnswer);
    QCOMPARE(page.answer(), way.wrongAnswer);
    QVERIFY(!page.isVisible("right"));

    // A live page of the same question starts afresh.
    page.showLive();
    QCOMPARE(page.answer(), way.fresh);
    page.tap(way.right);
    QVERIFY(page.widget().okToSubmit());
    QCOMPARE(page.submit(), right);
    QVERIFY(page.isVisible("right"));
    QCOMPARE(marks(), "tick");
    page.showResults(right);
    QCOMPARE(page.answer(), right);
    QVERIFY(page.isVisible("right"));
}

void AnsweringDiagramsTest::regionsCanCountBackwards_data()
{
    QTest::addColumn<QString>("numbering");
    QTest::addColumn<QString>("top");
    // This text turns the count round, so the top region changes from 1 to 4. The next row shows
    // that it is compared as text: -10.0 equals -10 as a number, yet the count stays.
    QTest::newRow("exchanged") << "5,-10;-10,5"
                               << "4";
    QTest::newRow("the text counts") << "5,-10.0;-10,5"
                                     << "1";
    QTest::newRow("other points") << "-5,-10;-10,5"
                                  << "1";
}

void AnsweringDiagramsTest::regionsCanCountBackwards()
{
    QFETCH(QString, numbering);
    QFETCH(QString, top);
    Played page("626", asked("1", regions(numbering)), "1031");
    page.tap(onPlane(0, 6));
    QCOMPARE(page.answer(), top);
}

void AnsweringDiagramsTest::theRegionUnderTheLiftedFingerIsChosen_data()
{
    QTest::addColumn<QPointF>("from");
    QTest::addColumn<QPointF>("to");
    QTest::addColumn<QString>("chosen");
    // The finger goes down in region 2, where x exceeds y, and is lifted in region 1.
    QTest::newRow("over a line") << onPlane(5, 4) << onPlane(4, 5) << "1";
    QTest::newRow("quickly within one") << onPlane(2, 0) << onPlane(8, 0) << "2";
    // 13 lies outside the plane of 10 units, so the slide chooses nothing and region 3, tapped
    // beforehand, stays.
    QTest::newRow("off the plane") << onPlane(2, 0) << onPlane(13, 0) << "3";
}

void AnsweringDiagramsTest::theRegionUnderTheLiftedFingerIsChosen()
{
    QFETCH(QPointF, from);
    QFETCH(QPointF, to);
    Played page("626", asked("1", regions()), "1031");
    page.tap(onPlane(0, -6));
    page.slide(from, to);
    // QTEST takes the expected value from the column itself, so this one has no QFETCH.
    QTEST(page.answer(), "chosen");
}

void AnsweringDiagramsTest::theRightRegionIsShownBesideAWrongOne()
{
    Played page("626", asked("3", regions()), "1031");
    QVERIFY(!page.isShown("GridUIComp2"));
    // Lines and ticks lie above the regions, and let touches through.
    page.tap(onPlane(4, 0));
    QCOMPARE(page.answer(), "2");
    page.tap(onPlane(0, -5));
    QCOMPARE(page.answer(), "3");
    // Lists the regions that have a visible shade, in order: "23" means regions 2 and 3.
    const auto shaded = [&](const char* plane) {
        QString numbers;
        for (const QString number : {"1", "2", "3", "4"})
            numbers += page.part(plane).child("regionQ" + number + "_mc")->alpha() > 0 ? number : "";
        return numbers;
    };
    QCOMPARE(shaded("GridUIComp"), "3");
    // Marks a given answer of 2 while 3 is still chosen. The first plane then shades both, and a
    // second plane appears with the right region 3.
    page.call("[showAnswerObject;2]");
    QCOMPARE(page.verdict(), "cross");
    QVERIFY(page.isShown("GridUIComp2"));
    QCOMPARE(shaded("GridUIComp2"), "3");
    QCOMPARE(shaded("GridUIComp"), "23");
    // Marks the chosen answer itself, 3, which is right, so the second plane must go away again.
    page.call("[showAnswerObject;submission]");
    QCOMPARE(page.verdict(), "tick");
    QVERIFY(!page.isShown("GridUIComp2"));
}

void AnsweringDiagramsTest::theSeeSawTellsWhichSideIsHeavier_data()
{
    QTest::addColumn<int>("picked");
    QTest::addColumn<int>("degrees");
    // The right weight is 2. With 1 the beam keeps the 5 degrees it has while the place is empty;
    // 3 tilts it as far the other way.
    QTest::newRow("too light") << 1 << 5;
    QTest::newRow("level") << 2 << 0;
    QTest::newRow("too heavy") << 3 << -5;
}

void AnsweringDiagramsTest::theSeeSawTellsWhichSideIsHeavier()
{
    QFETCH(int, picked);
    QFETCH(int, degrees);
    Played page("106", asked("2", seesaw), "1033");
    const DisplayObject& beam = page.part("MovingPlate");
    // The beam moves over time; moving the clock on brings it to rest without waiting.
    page.clock.advance(1100);
    QCOMPARE(qRound(beam.rotation()), 5);
    page.tap(weight(4));
    page.tap(weight(picked));
    // In the empty place stands the last one only.
    QCOMPARE(page.all("Graphics1_4").size(), 1);
    page.call("[submission]");
    page.clock.advance(1100);
    QCOMPARE(qRound(beam.rotation()), degrees);
    QCOMPARE(page.isShown("correctAnswerArrow"), picked != 2);
}

void AnsweringDiagramsTest::pictureNamesAreSorted()
{
    Played page("829", asked("8", pictures), "1033");
    // Taps 6, 3 and 5, then 5 again, which takes it back. The two left are reported as 3 and 6,
    // not in the order of the taps.
    page.tap(picture(4));
    page.tap(picture(1));
    page.tap(picture(0));
    page.tap(picture(0));
    QCOMPARE(page.answer(), "3;6");
    page.call("[submission]");
    // The right picture is 8, so both chosen ones get a cross and the arrow goes to the one
    // missed.
    QCOMPARE(page.all("cross").size(), 2);
    QCOMPARE(page.all("correctAnswerArrow").size(), 1);
}

void AnsweringDiagramsTest::severalPicturesCanBeRight_data()
{
    QTest::addColumn<QStringList>("right");
    QTest::newRow("in one answer") << QStringList{"3;5"};
    QTest::newRow("each in one of its own") << QStringList{"3", "5"};
}

void AnsweringDiagramsTest::severalPicturesCanBeRight()
{
    model::ActivityData several = asked("3;5", pictures);
    QFETCH(QStringList, right);
    // The outcome must not depend on whether the right pictures come as one answer or as two.
    several.answersLocal = right;
    Played page("829", several, "1033");
    page.tap(picture(0));
    page.tap(picture(2));
    page.call("[submission]");
    // Chosen were 5 and 8: the tick belongs to 5, the cross to 8, and the arrow to 3, which was
    // missed.
    QCOMPARE(page.all("tick").size(), 1);
    QCOMPARE(page.all("cross").size(), 1);
    QCOMPARE(page.all("correctAnswerArrow").size(), 1);
}

void AnsweringDiagramsTest::storedPicturesAreThoseOfThisQuestion()
{
    Played page("829", asked("8", pictures), "1033");
    page.showResults("5;3");
    page.call("[showAnswerObject]");
    QCOMPARE(page.answer(), "3;5");
    QCOMPARE(page.all("cross").size(), 2);
    page.showLive();
    page.call("[showAnswerObject]");
    QCOMPARE(page.answer(), "3;5");
    // With another question the stored answer no longer applies, so the same call brings nothing
    // back.
    page.data = asked("3", pictures);
    page.showLive();
    page.call("[showAnswerObject]");
    QCOMPARE(page.answer(), "");
}

void AnsweringDiagramsTest::theGridShowsThePathAfterAWrongCell()
{
    Played page("\"grids\"", asked("14", path), "1033");
    const auto look = [&](int number) {
        return dynamic_cast<clips::Clip&>(page.part(QString::number(number))).frame();
    };
    const DisplayObject& arrow = page.part("shape7");
    page.tap(cell(7));
    QCOMPARE(page.answer(), "none");
    page.tap(cell(3));
    page.tap(cell(13));
    // The choice has moved from 3 to 13: frame 3 marks the chosen cell, and cell 3 is at frame 1
    // again. Cell 14 is still unmarked.
    QCOMPARE(QList<int>({look(3), look(7), look(13), look(14)}), QList<int>({1, 2, 3, 1}));
    QVERIFY(!arrow.container()->isVisible());
    // This query has an effect: with a wrong cell chosen it brings out the path and marks cell 14,
    // the right one.
    QVERIFY(page.widget().okToSubmit());
    QVERIFY(arrow.container()->isVisible());
    QCOMPARE(arrow.rotation(), 90.0);
    QCOMPARE(arrow.pos(), cell(14));
    QCOMPARE(look(14), 3);
    page.showResults("13");
    QCOMPARE(page.verdict(), "cross");
    // Looks the part up anew, since arrow was taken before the page was shown again.
    QVERIFY(page.part("shape7").container()->isVisible());
}

void AnsweringDiagramsTest::eachMarkingOfTheGridIsOneOfItsOwn()
{
    Played page("\"grids\"", asked("14", path), "1033");
    page.call("[showTickCross;14]");
    QCOMPARE(page.verdict(), "tick");
    QVERIFY(!page.part("shape7").container()->isVisible());
    // verdict() looks for a tick first, so "cross" also proves that the tick of 14 is gone.
    page.call("[showTickCross;12]");
    QCOMPARE(page.verdict(), "cross");
}

QTEST_MAIN(AnsweringDiagramsTest)
#include "AnsweringDiagramsTest.moc"
