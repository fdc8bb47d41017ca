/*
 * Checks the drawn widgets from outside, by the labels, named parts, colours and choices they
 * show. Apart from one test that builds its scale directly, the tests go through Shown: it makes a
 * widget by its type name, puts it on a stage, hands it its values and initialises it. The test
 * then calls operations by name, moves a manual clock forward where something is animated, and
 * reads the result back from the children or from single pixels. The types have to be registered
 * before the first Shown is made, which initTestCase does. References and pointers to parts last
 * only until the next initialise, because that draws the children anew.
 */
#include "platform/clips/TextPart.h"
#include "platform/controls/Label.h"
#include "platform/display/SharedClock.h"
#include "platform/display/Stage.h"
#include "platform/display/Tween.h"
#include "platform/values/Numbers.h"
#include "render/WidgetTypes.h"
#include "support/ManualClock.h"
#include "widgets/Calendar/Calendar.h"
#include "widgets/WeightScale/HowHeavyScale.h"
#include "widgets/Widgets.h"

#include <QTest>

using controls::Label;
using display::DisplayObject;

// A widget on a stage, set up as a page would.
struct Shown
{
    // The widget is on the stage and has its size before the first value arrives, and set() ends
    // with initialise(), so a finished constructor means a drawn widget.
    explicit Shown(const QString& type, const QVariantMap& values, QSizeF size = {400, 300})
        : widget(render::widgetType(type)->make({}))
    {
        stage.add(*widget);
        widget->setSize(size.width(), size.height());
        set(values);
    }
    // They go by this clock.
    ~Shown() { display::stopAllTweens(); }
    // The scope refers to the clock and the stage to the widget beside it, so a copied or moved
    // Shown would point into the wrong object.
    Q_DISABLE_COPY_MOVE(Shown)

    void set(const QVariantMap& values)
    {
        // Values go in by key order, as QVariantMap sorts them, and the drawing is made once after
        // the last. Keys left out keep what an earlier call gave them, so a test can change one
        // value and go on. An unknown key ends the whole run, so a misspelt name cannot pass
        // unnoticed.
        for (auto value = values.begin(); value != values.end(); ++value) {
            if (!widget->properties().set(*widget, value.key(), value.value()))
                qFatal("%s is not taken", qPrintable(value.key()));
        }
        initialise();
    }
    // What was there before goes in the next turn of the event loop.
    void initialise()
    {
        widget->initialise();
        // A test function does not return to the event loop between its steps, so the deferred
        // deletions are carried out here. Otherwise old parts would live on beside the new ones.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    void call(const QString& operation)
    {
        // Each operation gets the same dummy argument. A test whose operation needs a real value
        // calls properties() itself, as dotsOnANumberLine does.
        if (!widget->properties().call(*widget, operation, "x"))
            qFatal("There is no operation %s", qPrintable(operation));
    }
    DisplayObject& part(const QString& path) const
    {
        // Dots in the path lead from a part to one inside it. A missing part ends the run, so the
        // reference is valid; a test that expects a part to be absent must ask widget->find()
        // instead.
        DisplayObject* found = widget->find(path);
        if (!found)
            qFatal("There is no part %s", qPrintable(path));
        return *found;
    }
    // Of the widget itself, in their order.
    QStringList texts() const
    {
        QStringList found;
        // Labels nested in other parts are not counted, so the expected lists and sizes hold only
        // for labels placed directly on the widget.
        for (const DisplayObject* child : widget->children()) {
            if (const auto* label = dynamic_cast<const Label*>(child))
                found << label->text();
        }
        return found;
    }
    QList<Label*> labels(const QString& text) const
    {
        // The text has to match exactly, and the result follows child order. With no match the
        // list is empty, so [0] may be used only where the label must exist; value(0) gives null
        // instead.
        QList<Label*> found;
        for (DisplayObject* child : widget->children()) {
            auto* label = dynamic_cast<Label*>(child);
            if (label && label->text() == text)
                found << label;
        }
        return found;
    }
    QColor colourAt(double x, double y) const
    {
        // Renders a single pixel in the widget's own coordinates. These may be negative or beyond
        // its size, since some widgets draw outside their box.
        return widget->snapshot(QRectF(x, y, 1, 1)).pixelColor(0, 0);
    }

    // The order of these members matters. The clock and its scope come first, so they are in force
    // when the widget is made, and members are destroyed in reverse, so the widget goes before the
    // stage and the clock it uses.
    values::ManualClock clock;
    display::ClockScope scope{clock};
    display::Stage stage;
    std::unique_ptr<render::IWidget> widget;
};

class DrawnWidgetsTest : public QObject
{
    Q_OBJECT
private slots:
    // Qt Test runs this once before the other slots; without it the lookup by type name in Shown
    // would have nothing to find.
    void initTestCase() { widgets::registerAll(); }
    void cleanedWidgetsComeBack_data();
    void cleanedWidgetsComeBack();
    void theAnswerStandsInForAWeight();
    void columnsStandOnTheirScale();
    void supportMarksTheAnswerColumns();
    void barGraphFigures();
    void fractionsAndAngles_data();
    void fractionsAndAngles();
    void anAngleIsNamedWithinItsSector();
    void aLabelOnADarkSectorCanBeWhite();
    void sharesAndTheirHighlights();
    void piePieces();
    void angles();
    void numberLineHops();
    void dotsOnANumberLine_data();
    void dotsOnANumberLine();
    void diceAreSeenInEveryColour_data();
    void diceAreSeenInEveryColour();
    void whiteDrawingsHaveNoGround_data();
    void whiteDrawingsHaveNoGround();
    void longNumbersStayWhole_data();
    void longNumbersStayWhole();
    void labelsOnADialStandApart();
    void marblesFillJars();
    void months_data();
    void months();
    void namesComeAsOneText();
    void calendarLeafsAndChooses();
};

void DrawnWidgetsTest::cleanedWidgetsComeBack_data()
{
    // The row name is also the type name that gets created. The operation is spelled as the widget
    // takes it, so "Cleanup" and "cleanup" are not interchangeable here.
    QTest::addColumn<QVariantMap>("values");
    QTest::addColumn<QString>("operation");
    QTest::newRow("AngleChart") << QVariantMap{{"angle", 90.0}} << "cleanup";
    QTest::newRow("BarGraph") << QVariantMap{{"xValues", "0,5,1"}} << "cleanup";
    QTest::newRow("Calendar") << QVariantMap{{"startDate", "2024-03-05"}} << "cleanup";
    QTest::newRow("CarrollDiagram") << QVariantMap{{"data0", "1,2"}, {"data1", "x"}} << "cleanup";
    QTest::newRow("ChanceClock") << QVariantMap{{"chanceLabels", "a,b,c,d,e"}} << "Cleanup";
    QTest::newRow("Clock") << QVariantMap{{"hour", 3.0}} << "Cleanup";
    QTest::newRow("FractionChart") << QVariantMap{{"denominator", 4.0}} << "cleanup";
    QTest::newRow("HowHeavyScale") << QVariantMap{{"objectName", 3.0}} << "cleanup";
    QTest::newRow("MarblesInJars") << QVariantMap{{"totalMarbles", 5.0}} << "cleanup";
    QTest::newRow("PieChart") << QVariantMap{{"percentage", "90,270"}, {"isSupport", "true"}} << "cleanup";
    QTest::newRow("WeightScale") << QVariantMap{{"objectNumber", "1,2"}, {"level", 1.0}, {"scaleLabels", "a"}}
                                 << "cleanup";
}

void DrawnWidgetsTest::cleanedWidgetsComeBack()
{
    QFETCH(QVariantMap, values);
    QFETCH(QString, operation);
    Shown shown(QTest::currentDataTag(), values);
    const auto count = shown.widget->children().size();
    // An empty widget would pass the comparison at the end without proving anything.
    QVERIFY(count > 0);
    shown.call(operation);
    // No events are sent between the call and this check, so the children must leave the list at
    // once and not merely be marked for deletion.
    QVERIFY(shown.widget->children().isEmpty());
    shown.initialise();
    QCOMPARE(shown.widget->children().size(), count);
}

void DrawnWidgetsTest::theAnswerStandsInForAWeight()
{
    // Built directly, as the constructor takes an argument here, and without a stage or a manual
    // clock. The needle therefore has to stand at 90 as soon as the operation returns.
    widgets::HowHeavyScale scale({"50"});
    scale.properties().set(scale, "answerText", "heavy");
    scale.initialise();
    scale.resultsPageWeighingScale();
    QCOMPARE(scale.find("dialScale.scalescreen_mc.needle_mc")->rotation(), 90.0);
    scale.showWeightScale();
    // Showing the scale again must leave one child, whatever was drawn before.
    QCOMPARE(scale.children().size(), 1);
}

void DrawnWidgetsTest::columnsStandOnTheirScale()
{
    Shown chart("ColumnChart", {{"chartData", "12,6,0,3"}, {"chartLabel", "a,b,c,d"}, {"level", "1"}});
    // 13 numbers, 0 to 12, and one name for each of the four columns.
    QCOMPARE(chart.texts().size(), 13 + 4);
    QCOMPARE(chart.part("mainSP.databar1").height(), 250.0);
    // Heights are in proportion to the largest value: 12 takes 250, so 6 takes 250 * 6 / 12 = 125.
    // The columns grow upwards from a common foot at 258.
    QCOMPARE(chart.part("databar2").height(), 125.0);
    QCOMPARE(chart.part("databar2").bounds().bottom(), 258.0);
    chart.set({{"level", "x"}, {"chartLabel", "a"}});
    // Another level numbers the scale in twos, which leaves 7 numbers instead of 13. There are
    // also fewer names than columns now, and this has to be accepted.
    QCOMPARE(chart.texts().first(7), QStringList({"12", "10", "8", "6", "4", "2", "0"}));
    // Nothing of support here.
    chart.call("drawAnsLine");
    // Without isSupport both operations must still exist, because call() ends the run otherwise,
    // but they may not change the drawing.
    chart.call("makeTxtRed");
    QCOMPARE(chart.labels("a")[0]->styleColour("color"), QColor(Qt::black));
}

void DrawnWidgetsTest::supportMarksTheAnswerColumns()
{
    Shown chart("ColumnChart", {{"chartData", "6,10,6,4"},
                                {"chartLabel", "a,b,c,d"},
                                {"level", 2.0},
                                {"ansData", "6"},
                                {"isSupport", "true"}});
    chart.call("makeTxtRed");
    // Columns a and c both hold the answer 6, yet only the first of them is marked.
    QCOMPARE(chart.labels("a")[0]->styleColour("color"), QColor(Qt::red));
    QCOMPARE(chart.labels("c")[0]->styleColour("color"), QColor(Qt::black));
    QVERIFY(!chart.part("Box1").isVisible());
    chart.call("drawAnsLine");
    // The box lies at the top of its column.
    QCOMPARE(chart.part("greyBox").y() + 9, 50 + chart.part("databar1").y());
    QVERIFY(chart.part("Box2").isVisible());
    // The box goes between 1970 and 2070 on the clock. Checking shortly before and after pins the
    // time down without depending on the exact step.
    chart.clock.advance(1970);
    QVERIFY(chart.part("Box2").isVisible());
    chart.clock.advance(100);
    QVERIFY(!chart.part("Box2").isVisible());
    QCOMPARE(chart.part("Box2").pos(), QPointF(298, 327));

    // Two answers need a second grey box. The scale number 10 gives way while the number 4 stays
    // visible.
    chart.set({{"level", 3.0}, {"ansData", "4,10"}});
    chart.call("drawAnsLine");
    QVERIFY(chart.part("greyBox2").isVisible());
    const auto tens = chart.labels("10");
    QVERIFY(!tens[0]->isVisible());
    QVERIFY(chart.labels("4")[0]->isVisible());
    chart.call("getClear");
    QVERIFY(chart.widget->children().isEmpty());
    // Called on an emptied widget, the operation must neither fail nor keep the next initialise()
    // from drawing the full 17 labels.
    chart.call("drawAnsLine");
    chart.initialise();
    QCOMPARE(chart.texts().size(), 13 + 4);
}

void DrawnWidgetsTest::barGraphFigures()
{
    Shown graph("BarGraph",
                {{"xValues", "0,5,1"}, {"yValues", "0,10,1"}, {"data", "3,7"}, {"padding", 10.0}});
    // Numbers of the y axis come first, counting up to 10, and those of the x axis follow from 0.
    // The tests below rely on this order.
    QCOMPARE(graph.texts().first(6), QStringList({"6", "7", "8", "9", "10", "0"}));
    const QColor yellow(0xFF, 0xFF, 0x00);
    // Two bars of 70 points, 84 and 196 high.
    QCOMPARE(graph.colourAt(40, 300 - 80), yellow);
    // One unit is 28 points, the height of 300 less a padding of 10 above and below, divided by
    // 10. So 3 reaches 84 and 7 reaches 196: a sample at 80 is inside the first bar and one at 90
    // is above it.
    QVERIFY(graph.colourAt(40, 300 - 90) != yellow);
    QCOMPARE(graph.colourAt(160, 300 - 190), yellow);
    // At a height of 20 the second bar would be hit if it were wider, so this checks its right
    // edge and not its top.
    QVERIFY(graph.colourAt(175, 300 - 20) != yellow);
    // The line over the bars climbs from the origin to their right corners, unless it is switched off.
    QVERIFY(graph.colourAt(65, 300 - 42).lightness() < 50);
    // With "yes" the line is gone and the same pixel shows the bar behind it. The shorter data
    // also has to remove the second bar, not leave it from the drawing before.
    graph.set({{"lineOverlay", "yes"}, {"data", "3"}});
    QCOMPARE(graph.colourAt(65, 300 - 42), yellow);
    QVERIFY(graph.colourAt(160, 300 - 100) != yellow);
    // Three steps of 0.1 make 0.30000000000000004 in doubles, so the label has to be rounded. A
    // step of 0 on the x axis must not loop forever; it adds no numbers, and the last text is the
    // 1 that ends the y axis.
    graph.set({{"yValues", "0,1,0.1"}, {"xValues", "0,5,0"}});
    QCOMPARE(graph.texts()[3], QString("0.3"));
    QCOMPARE(graph.texts().last(), QString("1"));
    // A large number handed over as a double has to appear in plain digits, not as 1e+05.
    graph.set({{"bottomLabel", 100'000.0}});
    QCOMPARE(graph.texts().last(), QString("100000"));
}

void DrawnWidgetsTest::fractionsAndAngles_data()
{
    QTest::addColumn<QVariantMap>("values");
    QTest::addColumn<QString>("quarters"); // filled ones, clockwise from 12 o'clock
    // Fractions above one fill the whole circle and no more, while negative ones fill backwards
    // from 12 o'clock, so -1/4 takes the last quarter.
    QTest::newRow("3/4") << QVariantMap{{"numerator", 3.0}, {"denominator", 4.0}} << "xxx-";
    QTest::newRow("5/4") << QVariantMap{{"numerator", 5.0}, {"denominator", 4.0}} << "xxxx";
    QTest::newRow("0/4") << QVariantMap{{"numerator", 0.0}, {"denominator", 4.0}} << "----";
    QTest::newRow("-1/4") << QVariantMap{{"numerator", -1.0}, {"denominator", 4.0}} << "---x";
    QTest::newRow("300/400") << QVariantMap{{"numerator", 300.0}, {"denominator", 400.0}} << "xxx-";
    // Both entries are the same colour, since 0xFF8080 is 16744576 in decimal. No numerator is
    // given: two colours fill two quarters.
    QTest::newRow("colours") << QVariantMap{{"colorSet", "0xFF8080 16744576"}, {"denominator", 4.0}}
                             << "xx--";
    // The filled part is what the angle leaves of the circle: a quarter turn leaves three
    // quarters, and an angle of 0 leaves it whole.
    QTest::newRow("angle") << QVariantMap{{"radian", M_PI / 2}} << "xxx-";
    QTest::newRow("angle 0") << QVariantMap{{"radian", 0.0}} << "xxxx";
}

void DrawnWidgetsTest::fractionsAndAngles()
{
    QFETCH(QVariantMap, values);
    QFETCH(QString, quarters);
    const Shown chart("FractionChart", values, {200, 300});
    QString filled;
    // The circle is centred on (100, 100), and each place lies 40 across and 30 up or down from
    // there, well inside one quarter. The order is clockwise from 12 o'clock, as in the expected
    // text. Rows without a colour rely on this one being the default fill.
    for (const QPointF place : {QPointF(140, 70), QPointF(140, 130), QPointF(60, 130), QPointF(60, 70)})
        filled += chart.colourAt(place.x(), place.y()) == QColor(0xFF, 0x80, 0x80) ? 'x' : '-';
    QCOMPARE(filled, quarters);
}

void DrawnWidgetsTest::anAngleIsNamedWithinItsSector()
{
    const Shown chart("FractionChart", {{"radian", M_PI / 2}, {"radianText", "<math><mn>270</mn></math>"}},
                      {200, 200});
    // The label has its final place and size only after layout, so its bounds may not be read
    // earlier.
    chart.widget->validateNow();
    const QPointF way = chart.widget->children().last()->bounds().center() - QPointF(100, 100);
    QCOMPARE(qRound(std::hypot(way.x(), way.y())), 42);
    // The filled sector runs 270 degrees clockwise from 12 o'clock, so its middle is 135 degrees
    // on. With y pointing down, that is 45 degrees below the x axis.
    QCOMPARE(qRound(qRadiansToDegrees(std::atan2(way.y(), way.x()))), 45);
}

void DrawnWidgetsTest::aLabelOnADarkSectorCanBeWhite()
{
    const Shown chart("FractionChart",
                      {{"radian", M_PI / 2},
                       {"fillValueColor", "0x000066"},
                       {"radianText", "<math><mn mathcolor='white'>270</mn></math>"}},
                      {200, 200});
    chart.widget->validateNow();
    const QRectF label = chart.widget->children().last()->bounds();
    const QImage seen = chart.widget->snapshot(label);
    // One pixel of pure white is enough; the edges of the letters blend with the dark fill and
    // would not match.
    bool isWhite = false;
    for (int y = 0; y < seen.height(); ++y) {
        for (int x = 0; x < seen.width(); ++x)
            isWhite |= seen.pixelColor(x, y) == QColor(Qt::white);
    }
    QVERIFY(isWhite);
}

void DrawnWidgetsTest::sharesAndTheirHighlights()
{
    const QString scale = "0,10,20,30,40,50,60,70,80,90,100";
    Shown chart("BarChart", {{"quantity", "50,30,20"}, {"colorCode", "0,7,8"}, {"percent", scale}});
    QCOMPARE(chart.part("share3").bounds().right(), 600.0);
    QCOMPARE(chart.colourAt(450, 210), QColor(0x99, 0x99, 0x99));
    chart.call("HighLighTextRed");
    // Nothing has been named for highlighting yet, so the call leaves the numbers black.
    QCOMPARE(chart.labels("10")[0]->styleColour("color"), QColor(Qt::black));

    // The colon separates groups, and the numbers are positions on the scale counted from 0. So
    // 1,3 means the labels 10 and 30, and 5,7 means 50 and 70; 90 at position 9 is in neither.
    chart.set(
        {{"isSupport", "false"}, {"level", 2.0}, {"highlightRegion", "1,3:5,7"}, {"highlightText", "2,1"}});
    const auto colours = [&] {
        QString red;
        for (const char* text : {"10", "30", "50", "70", "90"})
            red += chart.labels(text)[0]->styleColour("color") == QColor(Qt::red) ? 'r' : 'w';
        // Here w stands for any colour but red, not only for white.
        return red;
    };
    chart.call("HighLighTextRed");
    // The first group turns red at once and the second follows later; the first stays red
    // meanwhile.
    QCOMPARE(colours(), QString("rrwww"));
    chart.clock.advance(1600);
    QCOMPARE(colours(), QString("rrrrw"));
    chart.call("HighLighTextWhite");
    QCOMPARE(colours(), QString("wwwww"));
    // What was still to come goes with its drawing.
    chart.call("HighLighTextRed");
    chart.initialise();
    chart.clock.advance(1600);
    QCOMPARE(colours(), QString("wwwww"));

    chart.call("startHighLightRegions");
    QString blinks;
    // Starting at 590 and going on in steps of 600 puts the samples late in each phase: 590, 1190,
    // 1790 and so on. The share is dimmed in the first phase and full in the next.
    chart.clock.advance(590);
    for (int i = 0; i < 6; ++i) {
        blinks += chart.part("share2").alpha() < 0.6 ? '.' : '#';
        chart.clock.advance(600);
    }
    QCOMPARE(blinks, QString(".#.#.#"));
    // Share 3 is not among the numbers in highlightText and must not blink along.
    QCOMPARE(chart.part("share3").alpha(), 1.0);
}

void DrawnWidgetsTest::piePieces()
{
    // The fourth piece has neither a colour code nor a legend of its own; the shorter lists have
    // to be accepted.
    Shown chart("PieChart", {{"percentages", "90,90,180,1"},
                             {"colorcode", "1,3,9"},
                             {"pieText", "a,b,c,d"},
                             {"labels", "one,x,three"}});
    QCOMPARE(chart.colourAt(350, 220), QColor(0x00, 0x00, 0xFE));
    QCOMPARE(chart.colourAt(270, 220), QColor(0xFD, 0x9B, 0x00));
    QCOMPARE(chart.colourAt(330, 80), QColor(0xFE, 0x00, 0x03));
    // One letter is no legend; a piece of one degree has no label.
    QCOMPARE(chart.texts(), QStringList({"a", "one", "b", "c", "three"}));
    // The legends of the first and third pieces lie 60 apart, although the second has none.
    QCOMPARE(chart.labels("three")[0]->y() - chart.labels("one")[0]->y(), 60.0);
    chart.set({{"legendHidden", "true"}, {"pieSegmentBorder", "false"}});
    // Hiding the legend takes away only the names beside the pie; the letters on the pieces stay.
    QCOMPARE(chart.texts(), QStringList({"a", "b", "c"}));
    QCOMPARE(chart.colourAt(310, 20), QColor(Qt::black));
}

void DrawnWidgetsTest::angles()
{
    const QColor wedge(0x0B, 0xEE, 0x00);
    Shown chart("AngleChart", {{"angle", 90.0}}, {300, 20});
    // The vertex is at the widget's origin. (45, 45) is about 64 away from it and is filled only
    // when the right angle is drawn as a square; (30, 30), about 42 away, lies within the arc as
    // well.
    QCOMPARE(chart.colourAt(45, 45), wedge);
    chart.set({{"rightAngleSquare", "false"}});
    QVERIFY(chart.colourAt(45, 45) != wedge);
    QCOMPARE(chart.colourAt(30, 30), wedge);
    chart.set({{"clockwise", "no"}});
    // Turning the other way puts the wedge above the x axis, where y is negative.
    QCOMPARE(chart.colourAt(30, -30), wedge);
    QVERIFY(chart.texts().isEmpty());

    chart.set({{"clockwise", "true"}, {"angle", 40.0}, {"angles", "30,60"}, {"labelText", "x"}});
    QCOMPARE(chart.texts(), QStringList({"30°", "60°", "x"}));
    const QPointF middle = chart.labels("30°")[0]->pos() + QPointF(50, 25);
    QCOMPARE(qRound(std::hypot(middle.x(), middle.y())), 210);
    // The added angles go on from where the main one ends, and each label lies in the middle of
    // its own: 40 + 30 / 2 = 55 degrees. The offset of (50, 25) leads from the label's corner to
    // its middle.
    QCOMPARE(qRound(qRadiansToDegrees(std::atan2(middle.y(), middle.x()))), 55);
    chart.set({{"angles", 30.0}});
    // A single number instead of a list adds no angle labels.
    QCOMPARE(chart.texts(), QStringList("x"));
}

void DrawnWidgetsTest::numberLineHops()
{
    Shown line("NumberLine", {{"current", "2"}, {"answer", "5"}});
    QCOMPARE(line.part("Tick10").x(), 520.0);
    // A dot is placed by its left edge, 4 before its middle. The arrow head below is set off from
    // its tick in the same way.
    QCOMPARE(line.part("Dot").x(), line.part("Tick2").x() - 4);
    const auto hops = [&] {
        return std::ranges::count(line.widget->children(), QString("Curve"), &DisplayObject::name);
    };
    line.call("showCurves");
    // From 2 to 5 takes three hops. The first is there at once, the others follow with the clock,
    // and the arrow head appears only after the last hop is drawn.
    QCOMPARE(hops(), 1);
    line.clock.advance(1200);
    QCOMPARE(hops(), 3);
    QVERIFY(!line.widget->find("ArrowHead"));
    line.clock.advance(400);
    QCOMPARE(hops(), 3);
    QCOMPARE(line.part("ArrowHead").x(), line.part("Tick5").x() - 4);
    line.set({{"startNumber", "0"}, {"endNumber", "1"}, {"increment", "0.1"}, {"current", "0.35"}});
    QCOMPARE(line.texts(),
             QStringList({"0", "0.1", "0.2", "0.3", "0.4", "0.5", "0.6", "0.7", "0.8", "0.9", "1"}));
    // Both lines here have ten steps of 50 from a first tick at 20, which puts Tick10 at 520. The
    // value 0.35 is 3.5 steps along: 20 + 3.5 * 50 - 4 = 191.
    QCOMPARE(line.part("Dot").x(), 191.0);
}

void DrawnWidgetsTest::dotsOnANumberLine_data()
{
    QTest::addColumn<double>("start");
    QTest::addColumn<double>("end");
    QTest::addColumn<double>("increment");
    QTest::addColumn<double>("value");
    QTest::addColumn<double>("steps"); // from the first tick to the dot
    QTest::newRow("whole number") << 0.0 << 10.0 << 1.0 << 3.0 << 3.0;
    // 0.7 is taken as a share of the length here: 0.7 * 10 = 7 steps. On the line from 2 to 3 it
    // cannot be a number of the line, so it means 2.7, again 7 steps from the start.
    QTest::newRow("share of the line") << 0.0 << 10.0 << 1.0 << 0.7 << 7.0;
    QTest::newRow("share of a longer line") << 0.0 << 20.0 << 2.0 << 0.7 << 7.0;
    QTest::newRow("share of a line beside it") << 2.0 << 3.0 << 0.1 << 0.7 << 7.0;
    QTest::newRow("a number of the line") << 0.0 << 5.0 << 0.5 << 0.5 << 1.0;
    // As a share, 0.75 would lie at 1.5, three steps along. It is expected at 1.5 steps, so it
    // counts as a number of this line.
    QTest::newRow("between two numbers of the line") << 0.0 << 2.0 << 0.5 << 0.75 << 1.5;
}

void DrawnWidgetsTest::dotsOnANumberLine()
{
    QFETCH(double, start);
    QFETCH(double, end);
    QFETCH(double, increment);
    QFETCH(double, value);
    QFETCH(double, steps);
    Shown line("NumberLine", {{"startNum", start}, {"endNum", end}, {"increment", increment}});
    line.widget->properties().call(*line.widget, "DrawSpot", value);
    const auto tickAt = [&](double number) {
        // Ticks are named after their number, so the text made here has to match the widget's own,
        // for instance Tick2.1 for 2 + 0.1.
        return line.widget->child("Tick" + numbers::toText(number))->x();
    };
    const double first = tickAt(start);
    const double step = tickAt(start + increment) - first;
    // The dot just drawn is the last child. Measuring in ticks keeps the check independent of
    // where the line begins and how long it is.
    QCOMPARE(line.widget->children().last()->x() + 4, first + steps * step);
}

void DrawnWidgetsTest::diceAreSeenInEveryColour_data()
{
    QTest::addColumn<bool>("hasDarkDots");
    // These names are also parsed as colours. Lime is the bright green and belongs here, while
    // plain green is a dark one and gets white dots.
    for (const char* light : {"white", "yellow", "cyan", "lime", "orange", "silver"})
        QTest::newRow(light) << true;
    for (const char* dark : {"red", "blue", "green", "purple", "black"})
        QTest::newRow(dark) << false;
}

void DrawnWidgetsTest::diceAreSeenInEveryColour()
{
    QFETCH(bool, hasDarkDots);
    const QColor colour(QTest::currentDataTag());
    // QColor names a colour as #rrggbb; the sign in front is cut off because the widget is given
    // 0x instead.
    const Shown shown("CarrollDiagram",
                      {{"level", 1}, {"data0", "1"}, {"data2", "0x" + colour.name().mid(1)}});
    const QColor dark(0x22, 0x30, 0x4A);
    QCOMPARE(shown.colourAt(110, 180), colour);
    QCOMPARE(shown.colourAt(130, 180), hasDarkDots ? dark : QColor(Qt::white));
    // The outline stays dark for each colour, so a white die still has a visible edge.
    QCOMPARE(shown.colourAt(100, 180), dark);
}

void DrawnWidgetsTest::whiteDrawingsHaveNoGround_data()
{
    QTest::addColumn<QPointF>("beside"); // between what is drawn
    QTest::newRow("NumberLine") << QPointF(45, -25);
    QTest::newRow("NumLineWithBall") << QPointF(45, -25);
    QTest::newRow("BarChart") << QPointF(70, 40);
}

void DrawnWidgetsTest::whiteDrawingsHaveNoGround()
{
    QFETCH(QPointF, beside);
    Shown shown(QTest::currentDataTag(), {{"isSupport", "true"}});
    // With the touch box switched off, a point between the drawn parts has to be empty twice over:
    // no paint, and no object found there.
    shown.widget->setTouchBox(false);
    QCOMPARE(shown.colourAt(beside.x(), beside.y()).alpha(), 0);
    QVERIFY(!shown.widget->objectAt(beside));
}

void DrawnWidgetsTest::longNumbersStayWhole_data()
{
    QTest::addColumn<QVariantMap>("values");
    QTest::newRow("NumberLine") << QVariantMap{{"endNumber", "100000"}, {"increment", "10000"}};
    QTest::newRow("NumLineWithBall") << QVariantMap{{"startNumber", "99999"}, {"endNumber", "100000"}};
    QTest::newRow("ChanceClock") << QVariantMap{{"clockNumbers", "0,50000,100000"}};
    QTest::newRow("BarChart") << QVariantMap{{"percent", "0,1,2,3,4,5,6,7,8,9,100000"}};
}

void DrawnWidgetsTest::longNumbersStayWhole()
{
    QFETCH(QVariantMap, values);
    const Shown shown(QTest::currentDataTag(), values);
    shown.widget->validateNow();
    // Gives null if the number was cut short or written differently, so the check below fails
    // cleanly instead of reading past an empty list.
    Label* last = shown.labels("100000").value(0);
    QVERIFY(last);
    QVERIFY(!last->isTruncated());
}

void DrawnWidgetsTest::labelsOnADialStandApart()
{
    const auto width = [](const Shown& shown, const QString& field) {
        return dynamic_cast<clips::TextPart&>(shown.part(field)).textWidth();
    };
    const Shown scale("HowHeavyScale", {{"scaleLabels", "0,1000,2000,3000,4000,5000,6000"}});
    const QString dial = "dialScale.scalescreen_mc.";
    const double pitch = scale.part(dial + "tick5_mc").x() - scale.part(dial + "tick4_mc").x();
    // The label is narrower than the distance between two ticks, so labels of this width, each
    // centred on its tick, do not touch.
    QVERIFY(width(scale, dial + "tick5_mc.tick_txt") < pitch);

    const Shown row("WeightScale", {{"objectNumber", "1,2"}, {"scaleTexts", "very light,extremely heavy"}});
    const DisplayObject& screen = row.part("mxUIComponent0.tMc0");
    const double both =
        width(row, "mxUIComponent0.tMc0.lightTxt") + width(row, "mxUIComponent0.tMc0.heavyTxt");
    // The two texts share one screen, so it is their sum that has to fit into its width.
    QVERIFY(both < screen.contentBounds().width());
}

void DrawnWidgetsTest::marblesFillJars()
{
    const Shown many("MarblesInJars", {{"totalMarbles", 54.0}, {"marblesPerJar", 9.0}});
    // 54 marbles at 9 to a jar fill six jars, and the last marble shows how far right the row
    // extends.
    const DisplayObject& last = *many.widget->children()[0]->find("mcMarble54");
    QVERIFY(last.boundsIn(*many.widget).right() < 720);

    Shown jars("MarblesInJars", {{"totalMarbles", 5.0}, {"marblesPerJar", 2.0}});
    const DisplayObject& layer = *jars.widget->children()[0];
    const auto marblesIn = [&](int jar) {
        int count = 0;
        for (const DisplayObject* part : layer.find(QStringLiteral("mcJar%1.holder").arg(jar))->children())
            count += part->name().startsWith("mcMarble");
        return count;
    };
    // A jar has a part named top only while it is open; filling it removes that part.
    const auto isClosed = [&](int jar) { return !layer.find(QStringLiteral("mcJar%1.top").arg(jar)); };
    jars.call("MoveTheBalls");
    jars.clock.advance(2100);
    // Neither a second call nor another size changes anything now.
    jars.call("MoveTheBalls");
    // Set directly and not through set(), which would initialise and end the move that is under
    // way.
    jars.widget->properties().set(*jars.widget, "marblesPerJar", 1.0);
    QCOMPARE(marblesIn(1), 1);
    jars.clock.advance(10'000);
    // Five marbles at two to a jar make 2, 2 and 1, with a fourth jar left empty. The third is not
    // full and so stays open.
    QCOMPARE(QList<int>({marblesIn(1), marblesIn(2), marblesIn(3), marblesIn(4)}), QList<int>({2, 2, 1, 0}));
    QVERIFY(isClosed(1) && isClosed(2) && !isClosed(3));

    jars.initialise();
    jars.call("MoveTheBalls");
    jars.clock.advance(500);
    jars.initialise();
    jars.clock.advance(5000);
    // The drawing was renewed while marbles were moving, and the old moves may not touch the new
    // marbles. The layer is fetched again because the earlier reference belongs to a drawing that
    // is gone.
    QVERIFY(jars.widget->children()[0]->find("mcMarble1"));
}

void DrawnWidgetsTest::months_data()
{
    QTest::addColumn<int>("year");
    // These cover both century rules, as 1900 has no 29 February and 2000 has one, along with a
    // common year and an ordinary leap year.
    for (const int year : {1900, 2000, 2023, 2024})
        QTest::addRow("%d", year) << year;
}

// Reads the days off the grid.
static QStringList daysOf(const widgets::Calendar& calendar, QList<const widgets::DateBtn*>* cells = nullptr)
{
    QStringList days;
    // A lambda can call itself only through a named std::function. Children are visited in order,
    // so a day's index in the result is its place in the grid, and cells runs parallel to days.
    const std::function<void(const DisplayObject&)> collect = [&](const DisplayObject& object) {
        for (const DisplayObject* child : object.children()) {
            if (const auto* cell = dynamic_cast<const widgets::DateBtn*>(child)) {
                days << cell->text();
                if (cells)
                    *cells << cell;
            }
            collect(*child);
        }
    };
    collect(calendar);
    return days;
}

void DrawnWidgetsTest::months()
{
    QFETCH(int, year);
    // Starting on the 31st checks that leafing goes by months: a step from 31 January must reach
    // February and not skip into March.
    const Shown shown("Calendar", {{"startDate", QStringLiteral("%1-01-31").arg(year)}});
    auto& calendar = dynamic_cast<widgets::Calendar&>(*shown.widget);
    for (int month = 1; month <= 12; ++month) {
        const QStringList days = daysOf(calendar);
        // Six weeks of seven days, with empty text in the cells outside the month. The clock
        // stands still in this test, so the new month must be readable right after nextMonth(),
        // with no cells of the old one left over.
        QCOMPARE(days.size(), 42);
        const QDate first(year, month, 1);
        // Weeks begin on Monday here, and QDate counts Monday as 1. March 2024 begins on a Friday,
        // so its first day is at index 4 and 42 - 31 = 11 cells are empty.
        QCOMPARE(days.indexOf("1"), first.dayOfWeek() - 1);
        QCOMPARE(days.count(""), 42 - first.daysInMonth());
        QCOMPARE(days.indexOf(QString::number(first.daysInMonth())),
                 days.indexOf("1") + first.daysInMonth() - 1);
        calendar.nextMonth();
    }
}

void DrawnWidgetsTest::namesComeAsOneText()
{
    const Shown shown("Calendar",
                      {{"daysOfWeek", "Sunday,Monday, Tuesday,Wednesday,Thursday,Friday,Saturday"},
                       {"months", "Jan, Feb,Mar"},
                       {"startDate", "2024-02-05"}});
    // The list begins with Sunday, and that moves the columns: 1 February 2024 is a Thursday, at
    // index 4 instead of 3. The blanks after some commas must not become part of the names.
    QCOMPARE(daysOf(dynamic_cast<widgets::Calendar&>(*shown.widget)).indexOf("1"), 4);
    QVERIFY(shown.texts().contains("Feb"));
}

void DrawnWidgetsTest::calendarLeafsAndChooses()
{
    Shown shown("Calendar", {{"startDate", "2024-03-05"}}, {700, 400});
    auto& calendar = dynamic_cast<widgets::Calendar&>(*shown.widget);
    shown.clock.advance(2000);
    const auto tap = [&](QPointF place) {
        shown.stage.pointer().press(place);
        shown.stage.pointer().release(place);
    };
    const auto chosen = [&] {
        QList<const widgets::DateBtn*> cells;
        daysOf(calendar, &cells);
        QStringList days;
        for (const auto* cell : cells) {
            if (cell->state() == widgets::DateBtn::State::Selected)
                days << cell->text();
        }
        return days.join(',');
    };
    // The same place shows 2 in March 2024 and 6 in April, as the months begin on a Friday and a
    // Monday.
    const QPointF firstWeekSaturday(550, 115);
    tap(firstWeekSaturday);
    QVERIFY(!calendar.getDate().isValid());
    // The first tap leaves the date invalid; a tap chooses a day only once allowClick is "false".
    shown.set({{"allowClick", "false"}});
    tap(firstWeekSaturday);
    QCOMPARE(calendar.getDate(), QDate(2024, 3, 2));

    // The second press falls into the slide.
    const QPointF next(666, 28);
    tap(next);
    tap(next);
    // Months count from 0, so this is April: the first press leafed on from March and the second
    // was ignored.
    QCOMPARE(calendar.monthIndex(), 3);
    shown.clock.advance(1000);
    QCOMPARE(chosen(), QString());
    tap(firstWeekSaturday);
    QCOMPARE(chosen(), QString("6"));
    tap(firstWeekSaturday + QPointF(0, 50));
    // A month has one chosen day at most, so 13 replaces 6.
    QCOMPARE(chosen(), QString("13"));
    calendar.previousMonth();
    // Each month keeps its own mark, so March shows the 2 again, while getDate() still gives the
    // day chosen last, in April.
    QCOMPARE(chosen(), QString("2"));
    QCOMPARE(calendar.getDate(), QDate(2024, 4, 13));

    // Dragging 200 to the left leafs forward, like the button.
    shown.stage.pointer().press({500, 300});
    shown.stage.pointer().move({300, 300});
    shown.stage.pointer().release({300, 300});
    QCOMPARE(calendar.monthIndex(), 3);
    // No answer is told apart from an empty one, which is why the result is an optional.
    QVERIFY(!calendar.getAnswer());
    shown.set({{"answer", "14"}});
    QCOMPARE(calendar.getAnswer(), std::optional<QString>("14"));

    // The next question begins with the same date.
    tap(firstWeekSaturday);
    // The date is the same as before, yet setting it has to bring back March and drop the choices
    // made.
    shown.set({{"startDate", "2024-03-05"}});
    QCOMPARE(calendar.monthIndex(), 2);
    QCOMPARE(chosen(), QString());
    QVERIFY(!calendar.getDate().isValid());
}

// The class is declared in this source and not in a header, so its generated meta-object code has
// to be included at the end.
QTEST_MAIN(DrawnWidgetsTest)
#include "DrawnWidgetsTest.moc"
