/*
 * Plays teaching widgets the way a finger would and compares the answers they report with expected
 * strings. A Played page is built from a small text with one widget named w and a tick and a cross
 * beside it; its press, move and release helpers take places in the widget's own coordinates and
 * turn them into places on the stage. Time is moved on by hand through the page's clock, so a test
 * advances it before it reads what may still be moving. The roads table sends several widgets
 * through one common test of answering, submitting, reviewing and starting afresh, while the other
 * tests each look closely at one behaviour.
 */
#include "platform/clips/Clip.h"
#include "render/ShownPage.h"
#include "widgets/AnalogClock/Clock.h"
#include "widgets/Widgets.h"
#include "widgets/parts/Parts.h"

#include <QTest>

using display::DisplayObject;

// The parameters end the widget's line, so a caller can add whole lines after them by starting
// with a line break, as the openers further down do. The names w, right and wrong are looked up by
// the tests and have to stay in step with them.
static QString fileWith(const QString& type, const QString& parameters)
{
    return "level 1\nw = widget[" + type + "](60, 200, 680 x 400) " + parameters +
           "\nright = tick(0, 0, 9 x 9) correct=0\nwrong = cross(0, 0, 9 x 9) incorrect=0\n";
}

// A page with one widget, and a finger whose places are the widget's.
struct Played : ShownPage
{
    // The answer is both the question's answer and the single entry of its list. Tests that read
    // only what the widget reports can leave it at "1".
    Played(const QString& type, const QString& parameters, const QString& answer = "1")
        : ShownPage(fileWith(type, parameters), question(answer, {answer}))
    {
        showLive();
    }
    // Looked up anew at each call, so no test has to keep a reference to the widget while the page
    // is shown again.
    render::IWidget& widget() { return *item<render::IWidget>("w"); }
    // A widget without an answer reads as "none", which keeps it apart from one whose answer is an
    // empty string.
    QString answer() { return widget().getAnswer().value_or("none"); }
    // The path names nested parts with dots, as in "clock.hourhand_mc". A wrong path ends the
    // whole run through qFatal, because a reference has to refer to something.
    DisplayObject& part(const QString& path)
    {
        DisplayObject* found = widget().find(path);
        if (!found)
            qFatal("There is no part %s.", qPrintable(path));
        return *found;
    }
    void press(QPointF place) { stage.pointer().press(widget().toGlobal(place)); }
    void move(QPointF place) { stage.pointer().move(widget().toGlobal(place)); }
    void release(QPointF place) { stage.pointer().release(widget().toGlobal(place)); }
    // The stop halfway gives the widget a real movement before the end is reached. With equal
    // places it is a tap, which some tests use on purpose. The two seconds at the end let snapping
    // and ways home finish, so that positions can be read straight afterwards.
    void drag(QPointF from, QPointF to)
    {
        press(from);
        move((from + to) / 2);
        move(to);
        release(to);
        clock.advance(2000);
    }
};

// A place on the clock's face; hours may be fractions.
static QPointF atHour(double hour, double distance)
{
    // An hour is 30 degrees, and the 90 are taken off because the angle 0 points to 3 o'clock. So
    // hour 3.2 becomes 96 - 90 = 6 degrees, a little past the 3.
    return QPointF(170, 170) + widgets::pointAt(distance, 30 * hour - 90);
}

// One widget with the gestures that answer it. The common test runs the gestures twice on the same
// page, so they have to work from the untouched state each time.
struct Road
{
    const char* type;
    const char* parameters;
    std::function<void(Played&)> play;
    const char* answer;
    const char* fresh; // before the next question was touched
    // False where the answer isn't compared again after a review; the tick is still checked then.
    bool isReviewed = true;
};

// The order matters for the first entry: the row "Clock that a button sets" refers to the clock as
// road 0.
static const Road roads[] = {
    {"Clock", "set_hour=\"12\" set_minute=\"0\"",
     [](Played& page) {
         // The distance from the middle picks the hand: 110 takes the minute hand, 60 the hour
         // hand. Hour 3.2 is 96 degrees, which snaps to 90, a quarter past.
         page.drag(atHour(12, 110), atHour(3.2, 110));
         page.drag(atHour(12, 60), atHour(6, 60));
     },
     "6:15", "12:00"},
    {"NumLineWithBall", "startNumber=3 endNumber=17 increment=5",
     [](Played& page) {
         // The 7 is four numbers after the start at 3, hence four steps of 35 from 20, and 3
         // points more. The drag begins at the ball's home.
         page.drag({273, -150}, {20 + 4 * 35 + 3, 0});
     },
     "7", "none"},
    {"WeightScale", "objectNumber=\"3,7\" objectOrder=\"1,2\" scaleTexts=\"light,heavy\"",
     [](Played& page) {
         // Three taps, first on one thing, then on the other, then back. The answer is the last
         // choice, so a choice can be changed before it is submitted.
         page.drag({420, 150}, {420, 150});
         page.drag({220, 150}, {220, 150});
         page.drag({420, 150}, {420, 150});
     },
     "2", "none"},
    {"ChanceClock", "chanceLabels=\"no,,maybe,,yes,a,b,c,d,e\"",
     [](Played& page) {
         // The end lies about 28 degrees to the right of the dial's top. With three chances the
         // places are 90 degrees apart, so this still snaps to the top one, number 2.
         page.drag({240, 363}, {400, 200});
     },
     "2", "none"},
    {"CarrollDiagram", "level=1 data0=\"3,5,1\" data2=\"0xFF0000\" data4=\"1,2,3\"",
     [](Played& page) {
         // The first and the third die go into the first cell and the second die into the last.
         // Commas part the cells and semicolons the dice in a cell, which gives 1;3,,,2. The dice
         // are named by the numbers 1 to 3, not by the 3, 5 and 1 in data0.
         page.drag({130, 180}, {450, 300});
         page.drag({230, 180}, {650, 500});
         page.drag({130, 280}, {460, 320});
     },
     "1;3,,,2", "none", false},
};

// Qt Test runs each private slot as a test. A slot whose name ends in _data fills the table for
// the slot of the same name without that ending, which then runs once for each row.
class AnsweringWidgetsTest : public QObject
{
    Q_OBJECT
private slots:
    // Qt Test calls this once before the first test, so the widget types are registered before a
    // page asks for one by its name.
    void initTestCase() { widgets::registerAll(); }
    void aFingerAnswersAndTheAnswerComesBack_data();
    void aFingerAnswersAndTheAnswerComesBack();

    void handsSnap_data();
    void handsSnap();
    void theHourIsTheNumberThatTheHandHasPassed();
    void aQuarterToEveryHourCanBeSet_data();
    void aQuarterToEveryHourCanBeSet();
    void aTappedHandIsReadWithinOneTurn();
    void scriptsShowAnswers();
    void fixedHandsAndCluesStandStill();
    void aHandFollowsOnlyOverItsClock();
    void aClockWithOneFixedHandShowsItsAnswer_data();
    void aClockWithOneFixedHandShowsItsAnswer();
    void aPlainTimeOverridesTheStoredOne();
    void theClockMakesRoom();

    void theBallKeepsItsAnswerAndFindsHome();
    void theBallAnswersWithTheNumberThatItLiesOn();
    void aWrongBallIsFixedAndTheRightPlaceShown();
    void minusOneIsANumberToo();

    void thePointerSnaps_data();
    void thePointerSnaps();
    void aReleaseFarBelowGoesOn();
    void theChosenChanceIsExplained();
    void anotherAnswerShowsTheSmallDial();

    void theThingIsWeighedOnce();
    void aFullCellPassesItemsOn();
    void anItemDroppedNowhereGoesHome();
    void aDieGoesIntoTheCellBelowItsMiddle();
    void theOrderInACellMeansNothing();
    void aDieRemovedWhileItIsHeldIsNoAnswer();
};

void AnsweringWidgetsTest::aFingerAnswersAndTheAnswerComesBack_data()
{
    QTest::addColumn<int>("road");
    QTest::addColumn<QString>("opener");
    // A button whose action is filled in for %1, on lines of its own after the widget's line.
    const QString button = "\nopen = button['go'](0, 0, 60 x 60) action=\"click\"\n%1\nend_handler";
    QTest::newRow("Clock that a button sets") << 0 << button.arg("tween w new_hour=\"12\" new_minute=\"0\"");
    for (int i = 0; i < int(std::size(roads)); ++i) {
        QTest::addRow("%s", roads[i].type) << i << "";
        // The leading blank keeps visible apart from the last parameter, since the opener is
        // joined on directly. The widget starts hidden and the button has to show it before it can
        // be played.
        QTest::addRow("%s behind a button", roads[i].type)
            << i << " visible=\"false\"" + button.arg("show w");
    }
}

void AnsweringWidgetsTest::aFingerAnswersAndTheAnswerComesBack()
{
    QFETCH(int, road);
    QFETCH(QString, opener);
    const Road& way = roads[road];
    Played page(way.type, way.parameters + opener, way.answer);
    // With an opener the button is tapped first, and the 100 milliseconds give its action time
    // before the finger comes. It is part of the play because the page is shown a second time and
    // the button is needed again.
    const auto play = [&] {
        if (!opener.isEmpty())
            page.tap(*page.item("open"));
        page.clock.advance(100);
        way.play(page);
    };
    // Read before the first touch, so a value left over from another page would show up here.
    QCOMPARE(page.answer(), way.fresh);
    play();
    QVERIFY(page.widget().okToSubmit());
    QCOMPARE(page.submit(), way.answer);
    QVERIFY(page.isVisible("right"));
    page.showResults(way.answer);
    if (way.isReviewed)
        QCOMPARE(page.answer(), way.answer);
    QVERIFY(page.isVisible("right"));
    // The same gestures now meet a question whose answer is "other". The widget must have gone
    // back to its fresh state by itself, and the answer that was right before has to bring up the
    // cross.
    page.data = question("other", {"other"});
    page.showLive();
    QCOMPARE(page.answer(), way.fresh);
    play();
    QCOMPARE(page.submit(), way.answer);
    QVERIFY(page.isVisible("wrong"));
}

void AnsweringWidgetsTest::handsSnap_data()
{
    QTest::addColumn<QString>("parameters");
    QTest::addColumn<bool>("isMinuteHand");
    QTest::addColumn<double>("released");
    QTest::addColumn<double>("stands");
    QTest::addColumn<QString>("answer");
    // With the minute hand fixed only the hour hand is left to turn.
    const QString fixed = " minuteHandDraggable=\"false\"";
    QTest::newRow("down") << "" << true << 14.0 << 0.0 << "12:00";
    // Five minutes are 30 degrees, so the border between two steps lies at 15: 14 falls back to 0
    // and 15.01 goes on to 30.
    QTest::newRow("half goes up") << "" << true << 15.01 << 30.0 << "12:05";
    // A hand that comes round from the left stops at 360 and not at 0, though both read as 12.
    QTest::newRow("full turn") << "" << true << 350.0 << 360.0 << "12:00";
    QTest::newRow("one minute") << "minuteSnapInterval=1" << true << 13.0 << 12.0 << "12:02";
    QTest::newRow("ten minutes") << "minuteSnapInterval=10" << true << 31.0 << 60.0 << "12:10";
    QTest::newRow("hour") << "" << false << 100.0 << 90.0 << "3:00";
    QTest::newRow("twelve") << "" << false << 350.0 << 360.0 << "12:00";
    // The expected hours fit the hand's degrees less hourExtractor, divided by 30. Here 30 - 15 =
    // 15 degrees are half an hour, read as 12.5; in the rows below 37.5 - 7.5 and 52.5 - 22.5 both
    // give 30, which is 1.
    QTest::newRow("half past") << "hourSnapInterval=30 hourExtractor=15" << false << 31.0 << 30.0
                               << "12.5:00";
    QTest::newRow("quarter past") << "hourSnapInterval=15 hourExtractor=\"7.5\"" << false << 38.0 << 37.5
                                  << "1:00";
    QTest::newRow("quarter to, up") << "hourSnapInterval=45 hourExtractor=\"22.5\"" << false << 60.0 << 52.5
                                    << "1:00";
    QTest::newRow("quarter to, down") << "hourSnapInterval=45" << false << 50.0 << 45.0 << "1:00";
    // 344 is 14 degrees from 330 but 16 from 360, so the hand goes back to the 11.
    QTest::newRow("mirrored") << fixed << false << 344.0 << 330.0 << "11:00";
    QTest::newRow("delimiter") << "delimiter=\".\"" << false << 150.0 << 150.0 << "5.00";
}

void AnsweringWidgetsTest::handsSnap()
{
    QFETCH(QString, parameters);
    QFETCH(bool, isMinuteHand);
    QFETCH(double, released);
    QFETCH(double, stands);
    QFETCH(QString, answer);
    // A clock of its own: what a page doesn't set stays as the last one left it.
    Played page("Clock", "cache=\"false\" set_hour=\"12\" set_minute=\"0\" " + parameters);
    // Both hands start at 12, where the parameters put them. The end lies at a distance of 90 for
    // either hand: once a hand is held, the angle counts and not the distance.
    page.drag(atHour(0, isMinuteHand ? 110 : 60), atHour(released / 30, 90));
    const QString hand = isMinuteHand ? "clock.minutehand_mc" : "clock.hourhand_mc";
    QCOMPARE(page.part(hand).rotation(), stands);
    QCOMPARE(page.answer(), answer);
}

// As on a real clock, or as children set it: the hand stands on the number or a little after it.
void AnsweringWidgetsTest::theHourIsTheNumberThatTheHandHasPassed()
{
    Played page("Clock", "cache=\"false\" set_hour=\"12\" set_minute=\"0\" hourSnapInterval=15");
    const DisplayObject& hourHand = page.part("clock.hourhand_mc");
    const DisplayObject& minuteHand = page.part("clock.minutehand_mc");
    // A hand can only be gripped where it stands, so the drag starts from its present rotation and
    // not from where the last call meant to leave it.
    const auto turn = [&](const DisplayObject& hand, double distance, double degrees) {
        page.drag(atHour(hand.rotation() / 30, distance), atHour(degrees / 30, distance));
    };
    for (int time = 0; time < 12 * 60; time += 5) {
        const int hour = time / 60;
        const int minute = time % 60;
        // The hour hand snaps in quarters of an hour, 7.5 degrees each. At five to, a real hour
        // hand is 27.5 degrees past its number, which is nearer to 30 than to 22.5, so it would
        // land on the next number.
        if (minute > 45)
            continue;
        // First the hand exactly on the number, then where a real clock has it, half a degree
        // further for each minute. At 3:40 that is 90 and then 110 degrees, and both must read as
        // 3.
        for (const double beyond : {0.0, minute / 2.0}) {
            turn(hourHand, 60, 30 * hour + beyond);
            turn(minuteHand, 110, 6 * minute);
            QCOMPARE(page.answer(),
                     QStringLiteral("%1:%2").arg(hour == 0 ? 12 : hour).arg(minute, 2, 10, QChar('0')));
        }
    }
}

void AnsweringWidgetsTest::aQuarterToEveryHourCanBeSet_data()
{
    QTest::addColumn<QString>("minuteHand");
    QTest::newRow("both hands turn") << "";
    QTest::newRow("only the hour hand turns") << " minuteHandDraggable=\"false\"";
}

void AnsweringWidgetsTest::aQuarterToEveryHourCanBeSet()
{
    QFETCH(QString, minuteHand);
    Played page("Clock", "cache=\"false\" set_hour=\"6\" set_minute=\"45\" hourSnapInterval=45 "
                         "hourExtractor=\"22.5\"" +
                             minuteHand);
    const DisplayObject& hand = page.part("clock.hourhand_mc");
    for (int hour = 1; hour <= 12; ++hour) {
        // Parts of an hour: 0.4 is 12 degrees, less than the 15 that would be halfway to the next
        // hour.
        for (const double beside : {-0.4, 0.0, 0.4}) {
            page.drag(atHour(hand.rotation() / 30, 60), atHour(hour + 0.75 + beside, 60));
            QCOMPARE(page.answer(), QString::number(hour) + ":45");
            // The remainder keeps twelve within the first turn: a quarter to one is at 22.5
            // degrees, not at 382.5.
            QCOMPARE(hand.rotation(), 30 * (hour % 12 + 0.75));
        }
    }
}

void AnsweringWidgetsTest::aTappedHandIsReadWithinOneTurn()
{
    Played page("Clock", "cache=\"false\" set_hour=\"12\" set_minute=\"45\"");
    // At 12:45 the hour hand stands at 22.5 degrees. Pressing and letting go without a move still
    // makes it snap, here to 30, and that has to be read as 1 and not as 13.
    page.press(atHour(12.75, 60));
    page.release(atHour(12.75, 60));
    QCOMPARE(page.answer(), "1:45");
}

void AnsweringWidgetsTest::scriptsShowAnswers()
{
    Played page("Clock", "cache=\"false\"");
    QVERIFY(page.widget().properties().call(page.widget(), "setUserAnswer", "3:15"));
    QCOMPARE(page.answer(), "3:15");
}

void AnsweringWidgetsTest::fixedHandsAndCluesStandStill()
{
    // Values beyond the dial wrap round: 13 becomes 1 and 75 minutes become 15. The drag grips the
    // minute hand at the 3 and must not move it, and a clue never holds up the submission.
    Played clue("ClockClue", "hour=13 minute=75");
    clue.drag(atHour(3, 110), atHour(9, 110));
    QCOMPARE(clue.answer(), "1:15");
    QVERIFY(clue.widget().okToSubmit());
    // An hour given as a plain parameter fixes the hour hand in spite of hourHandDraggable. The
    // clock then waits for its other hand: a mere tap on the minute hand is enough to allow
    // submitting.
    Played clock("Clock", "cache=\"false\" hour=3 hourHandDraggable=\"yes\"");
    clock.drag(atHour(3, 60), atHour(9, 60));
    QCOMPARE(clock.answer(), "3:00");
    QVERIFY(!clock.widget().okToSubmit());
    clock.drag(atHour(0, 110), atHour(0, 110));
    QVERIFY(clock.widget().okToSubmit());
    auto& hands = dynamic_cast<widgets::Clock&>(clock.widget());
    QVERIFY(hands.isMinHandDraggable() && !hands.isHourHandDraggable());
    // Cleanup() makes the hour hand free again.
    hands.Cleanup();
    QVERIFY(hands.isHourHandDraggable());
    // Without a set time the hour has no value, yet the answer is still a text and not missing.
    Played untouched("Clock", "cache=\"false\"");
    QCOMPARE(untouched.answer(), "NaN:00");
}

void AnsweringWidgetsTest::aHandFollowsOnlyOverItsClock()
{
    Played page("Clock", "cache=\"false\" set_hour=\"12\"");
    page.press(atHour(0, 110));
    page.move(atHour(3, 110));
    // This place is 400 from the middle, outside the clock. The hand stays at the quarter where
    // the last move over the clock left it.
    page.move(atHour(6, 400));
    page.release(atHour(6, 400));
    QCOMPARE(page.answer(), "12:15");
}

void AnsweringWidgetsTest::aClockWithOneFixedHandShowsItsAnswer_data()
{
    // The row names are put into the parameters as they are, so renaming a row would change what
    // is tested.
    QTest::addColumn<QString>("answer");
    QTest::newRow("hourHandDraggable") << "12:20";
    QTest::newRow("minuteHandDraggable") << "4:00";
}

void AnsweringWidgetsTest::aClockWithOneFixedHandShowsItsAnswer()
{
    QFETCH(QString, answer);
    Played page("Clock",
                QStringLiteral("cache=\"false\" set_hour=\"12\" set_minute=\"0\" %1=\"false\"")
                    .arg(QTest::currentDataTag()),
                answer);
    page.showResults(answer);
    QCOMPARE(page.answer(), answer);
    QVERIFY(page.isVisible("right"));
}

void AnsweringWidgetsTest::aPlainTimeOverridesTheStoredOne()
{
    Played page("Clock", "cache=\"false\"");
    page.showResults("4:15");
    // At a quarter past four the hour hand is at 4 * 30 + 15 / 2 = 127.5 degrees and the minute
    // hand at 15 * 6 = 90.
    QCOMPARE(page.part("clock.hourhand_mc").rotation(), 127.5);
    QCOMPARE(page.part("clock.minutehand_mc").rotation(), 90.0);
    // An hour out of range is reported in the trace instead of being shown.
    page.showResults("31");
    QVERIFY(page.trace.last().startsWith("Clock.SetTime() - the hour (31) must be between 0 and 23"));
    // The page reads its specification again when it shows results. The plain hour=9 wins over the
    // stored 4, while the minutes still come from the stored answer.
    page.specification = fileWith("Clock", "cache=\"false\" hour=9");
    page.showResults("4:15");
    QCOMPARE(page.answer(), "9:15");
}

void AnsweringWidgetsTest::theClockMakesRoom()
{
    Played page("Clock", "cache=\"false\" hour=3 minute=5");
    auto& widget = page.widget();
    // The time is accepted as 3:5 and as 3:05. With true at the end the new place is read after
    // 600 milliseconds; with false it is already reached after 20.
    widget.properties().call(widget, "resetClockScale", "0.5|0.6|40|3:5|true");
    page.clock.advance(600);
    QCOMPARE(widget.x(), 80.0);
    QCOMPARE(widget.scaleY(), 0.6);
    widget.properties().call(widget, "resetClockScale", "1|1|40|3:05|false");
    page.clock.advance(20);
    QCOMPARE(widget.x(), 40.0);
}

void AnsweringWidgetsTest::theBallKeepsItsAnswerAndFindsHome()
{
    Played page("NumLineWithBall", "startNumber=0 endNumber=10 increment=1");
    const QPointF home(273, -150);
    DisplayObject& ball = page.part("ball");
    QCOMPARE(ball.pos(), home);
    // The drop at 200 is far from the line, so the ball goes back and no answer is left behind.
    page.drag({273, -150}, {300, 200});
    QVERIFY(!page.widget().getAnswer());
    QCOMPARE(ball.pos(), home);
    QCOMPARE(page.widget().properties().get(page.widget(), "endNum").toInt(), 10);
}

void AnsweringWidgetsTest::theBallAnswersWithTheNumberThatItLiesOn()
{
    Played page("NumLineWithBall", "startNumber=0 endNumber=100 increment=10");
    // An increment of 10 doesn't limit the answers: the numbers between 0 and 10 have dots too,
    // and a ball let go 2 points beside a dot still gets that dot's number.
    for (int number = 0; number <= 100; ++number) {
        const double x = page.part("dot" + QString::number(number)).x();
        page.drag(page.part("ball").pos(), {x + 2, -9});
        QCOMPARE(page.answer(), QString::number(number));
    }
}

void AnsweringWidgetsTest::aWrongBallIsFixedAndTheRightPlaceShown()
{
    Played page("NumLineWithBall", "startNumber=0 endNumber=10 increment=1", "8");
    page.showResults("6");
    // Ten steps of 50 start at 20, so 6 lies at 320, 8 at 420 and 2 at 120.
    QCOMPARE(page.part("ball").x(), 320.0);
    QVERIFY(page.part("SolutionNumber8").isVisible());
    QVERIFY(!page.part("SolutionNumber6").isVisible());
    QCOMPARE(dynamic_cast<clips::Clip&>(page.part("dot8")).frame(), 2);
    // A wrong ball can no longer be moved in the review. After the right answer 8 is shown, the
    // same kind of drag works and changes the answer to 2.
    page.drag({320, -9}, {120, -9});
    QCOMPARE(page.answer(), "6");
    page.showResults("8");
    page.drag({420, -9}, {120, -9});
    QCOMPARE(page.answer(), "2");
}

void AnsweringWidgetsTest::minusOneIsANumberToo()
{
    // A stored -1 must be shown and read as a number, and not be taken for a missing answer.
    Played page("NumLineWithBall", "startNumber=\"-5\" endNumber=5 increment=1", "-1");
    page.showResults("-1");
    QCOMPARE(page.answer(), "-1");
    QVERIFY(page.isVisible("right"));
}

// A place on the dial of chances; 0 degrees is its top.
static QPointF onDial(double degrees, double distance = 80)
{
    // The dial is slightly flattened, so the place is found on a circle and then scaled by 0.95
    // across and 0.9 down. The top at distance 80 is therefore only 72 above the middle.
    const QPointF way = widgets::pointAt(distance, degrees - 90);
    return {315.6 + 0.95 * way.x(), 350.2 + 0.9 * way.y()};
}

// The first five entries are the chances from left to right, the last five their explanations, so
// "maybe" belongs to "c". Empty chances are left out of the count, and the answers here run from 1
// to 3.
static const QString threeChances = "chanceLabels=\"no,,maybe,,yes,a,b,c,d,e\"";
static const QString fiveChances = "chanceLabels=\"no,rarely,maybe,often,yes,a,b,c,d,e\"";

void AnsweringWidgetsTest::thePointerSnaps_data()
{
    QTest::addColumn<QString>("parameters");
    QTest::addColumn<double>("released");
    QTest::addColumn<double>("stands");
    QTest::addColumn<QString>("answer");
    // Without a middle chance the places are -90, -45, 45 and 90. Nothing may stop at the top, so
    // even 10 degrees go on to 45.
    const QString four = "chanceLabels=\"no,rarely,,often,yes,a,b,c,d,e\"";
    QTest::newRow("3 top") << threeChances << 30.0 << 0.0 << "2";
    QTest::newRow("3 right") << threeChances << 50.0 << 90.0 << "3";
    QTest::newRow("3 left") << threeChances << -50.0 << -90.0 << "1";
    QTest::newRow("4 right of the top") << four << 10.0 << 45.0 << "3";
    QTest::newRow("4 left of the top") << four << -10.0 << -45.0 << "2";
    // The border between 45 and 90 is 67.5, which 68 has just passed.
    QTest::newRow("4 right") << four << 68.0 << 90.0 << "4";
    QTest::newRow("4 below the right end") << four << 92.0 << 90.0 << "4";
    QTest::newRow("4 below the left end") << four << 265.0 << -90.0 << "1";
    QTest::newRow("5 right of the top") << fiveChances << 23.0 << 45.0 << "4";
    QTest::newRow("5 left of the top") << fiveChances << -23.0 << -45.0 << "2";
    // The pointer rests at -100 degrees, the same place as 260. A release at the bottom sends it
    // back there without an answer, while a tap on the resting pointer chooses the first chance.
    QTest::newRow("below") << fiveChances << 180.0 << -100.0 << "none";
    QTest::newRow("not moved") << fiveChances << 260.0 << -90.0 << "1";
}

void AnsweringWidgetsTest::thePointerSnaps()
{
    QFETCH(QString, parameters);
    QFETCH(double, released);
    QFETCH(double, stands);
    QFETCH(QString, answer);
    Played page("ChanceClock", parameters);
    page.press(onDial(260));
    if (released != 260)
        page.move(onDial(released));
    page.release(onDial(released));
    QCOMPARE(page.answer(), answer);
    const double rotation = page.part("chanceClock.minutehand_mc").rotation();
    // Brings a rotation such as 270 into the range of the table, where the left half is negative.
    QCOMPARE(rotation > 180 ? rotation - 360 : rotation, stands);
}

void AnsweringWidgetsTest::aReleaseFarBelowGoesOn()
{
    Played page("ChanceClock", threeChances);
    page.press(onDial(260));
    page.move(onDial(80));
    // Let go far below the dial, the pointer stays held and nothing is answered yet. The next tap
    // ends the movement: the answer comes from the last move to 80 degrees, which snaps to chance
    // 3, and not from the tapped place at the top.
    page.release({315, 480});
    QCOMPARE(page.answer(), "none");
    page.press({315, 60});
    page.release({315, 60});
    QCOMPARE(page.answer(), "3");
    // After RemoveListener the finger no longer moves the pointer, so the answer stays.
    page.widget().properties().call(page.widget(), "RemoveListener");
    page.drag(onDial(90), onDial(0));
    QCOMPARE(page.answer(), "3");
}

void AnsweringWidgetsTest::theChosenChanceIsExplained()
{
    Played page("ChanceClock", "chanceLabels=\"no,,maybe,,yes,a,b,c,d,e\"");
    page.drag(onDial(260), onDial(0));
    QCOMPARE(dynamic_cast<controls::Label&>(page.part("displayInformation")).text(), "maybe:\nc");
}

void AnsweringWidgetsTest::anotherAnswerShowsTheSmallDial()
{
    Played page("ChanceClock", fiveChances + " clockNumbers=\"0,0,1\"", "4");
    page.showResults("4");
    QVERIFY(!page.part("chanceClock.actualclock_mc").isVisible());
    // With the wrong 2 the large pointer shows the given answer at -45 degrees and the small dial
    // the right one, chance 4, at 45. For a right answer the small dial stays hidden.
    page.showResults("2");
    QVERIFY(page.part("chanceClock.actualclock_mc").isVisible());
    QCOMPARE(page.part("chanceClock.minutehand_mc").rotation(), -45.0);
    QCOMPARE(page.part("chanceClock.actualclock_mc.minutehand_mc").rotation(), 45.0);
    QCOMPARE(dynamic_cast<controls::Label&>(page.part("txtCorrectNum1")).text(), "1/2");
    QVERIFY(page.part("txtCorrectNum1").isVisible());
}

void AnsweringWidgetsTest::theThingIsWeighedOnce()
{
    Played page("HowHeavyScale", "answer=\"external\" answerText=40 objectName=6 smallTickMark=\"false\"");
    DisplayObject& thing = page.part("6");
    const QPointF home(325, 140);
    // Let go beside the scale, the thing returns home and the widget can't be submitted yet.
    page.drag(home - QPointF(0, 20), {500, 400});
    QCOMPARE(thing.pos(), home);
    QVERIFY(!page.widget().okToSubmit());
    // Let go near the pan, it settles at a fixed place. From then on it can't be taken away again,
    // which the later drag checks.
    page.drag(home - QPointF(0, 20), {160, 220});
    QVERIFY(page.widget().okToSubmit());
    QCOMPARE(thing.pos(), QPointF(150, 230));
    QCOMPARE(page.part("dialScale.scalescreen_mc.needle_mc").rotation(), 72.0);
    QVERIFY(page.part("dialScale.scalescreen_mc.smallMarkings").isVisible());
    page.drag({150, 200}, {500, 400});
    QCOMPARE(thing.pos(), QPointF(150, 230));
    page.showResults("40");
    QCOMPARE(page.part("6").pos(), QPointF(155, 230));
    QCOMPARE(page.part("dialScale.scalescreen_mc.needle_mc").rotation(), 72.0);
}

static const QString sixDice = "level=1 data0=\"1,2,3,4,5,6\" data4=\"1,2,3,4,5,6\"";

static QPointF die(int number)
{
    // Two columns with 100 points between neighbours: number 5 has column 0 and row 2, so its
    // middle is at 130, 380.
    return {130.0 + 100 * ((number - 1) % 2), 180.0 + 100 * ((number - 1) / 2)};
}

void AnsweringWidgetsTest::aFullCellPassesItemsOn()
{
    Played page("CarrollDiagram", sixDice);
    const QPointF first(460, 310);
    for (int number = 1; number <= 4; ++number)
        page.drag(die(number), first);
    // Over both columns.
    page.drag(die(5), {555, 310});
    QCOMPARE(page.answer(), "1;2;3;4,5,,");
    page.drag(die(6), first);
    QCOMPARE(page.answer(), "1;2;3;4,5,,");
    // A die's position is its corner; 30 each way leads to its middle.
    QCOMPARE(page.part("drag:6").pos() + QPointF(30, 30), die(6));
}

void AnsweringWidgetsTest::anItemDroppedNowhereGoesHome()
{
    Played page("CarrollDiagram", sixDice);
    page.drag(die(1), {460, 310});
    page.drag(die(2), {460, 310});
    const QPointF placed = page.part("drag:1").pos() + QPointF(30, 30);
    page.drag(placed, {300, 600});
    QCOMPARE(page.part("drag:1").pos() + QPointF(30, 30), die(1));
    QCOMPARE(page.answer(), "2,,,");
    page.drag(die(3), {460, 310});
    // Die 3 is named before die 2, as it fills the gap that die 1 left.
    QCOMPARE(page.answer(), "3;2,,,");
}

void AnsweringWidgetsTest::aDieGoesIntoTheCellBelowItsMiddle()
{
    Played page("CarrollDiagram", sixDice);
    const QPointF middle(560, 402); // where the four cells meet
    // Each die covers parts of all four cells, and 5 points decide. The cells count from left to
    // right and then down, so the die dropped at the lower right is the last in the answer.
    page.drag(die(1), middle + QPointF(5, 5));
    page.drag(die(2), middle + QPointF(-5, 5));
    page.drag(die(3), middle + QPointF(5, -5));
    page.drag(die(4), middle + QPointF(-5, -5));
    QCOMPARE(page.answer(), "4,3,2,1");
}

void AnsweringWidgetsTest::theOrderInACellMeansNothing()
{
    Played page("CarrollDiagram", sixDice, "1;3,2,,");
    const QPointF first(460, 310);
    page.drag(die(3), first);
    page.drag(die(2), {650, 310});
    QCOMPARE(page.answer(), "3,2,,");
    page.drag(die(1), first);
    // Die 3 was laid before die 1, yet submitting gives the order of the right answer.
    QCOMPARE(page.submit(), "1;3,2,,");
    QVERIFY(page.isVisible("right"));
}

void AnsweringWidgetsTest::aDieRemovedWhileItIsHeldIsNoAnswer()
{
    Played page("CarrollDiagram", sixDice);
    const QPointF first(460, 310);
    page.press(die(1));
    page.move(first);
    // The board is set up again while the finger still holds a die. The release that follows must
    // not put the old die into a cell.
    page.widget().initialise();
    page.release(first);
    QCOMPARE(page.answer(), "none");
}

// QTEST_MAIN supplies main(). The moc file is included because the class with Q_OBJECT is defined
// in a source file and not in a header.
QTEST_MAIN(AnsweringWidgetsTest)
#include "AnsweringWidgetsTest.moc"
