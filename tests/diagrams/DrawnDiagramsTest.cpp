/*
 * Checks diagrams that show something and ask for nothing: a page is built from question data, and
 * what stands on it is read back as words and compared with a table. A row of drawings() holds the
 * parameters, the question and a function that gets a Reader and returns the strings to compare,
 * so a new case needs a row and no new slot. Positions, turns and sizes are rounded to whole
 * numbers first. Further slots test the filled part of an angle by its pixels, repeated set-up,
 * and a long run of meaningless data, which also covers diagrams that take answers.
 */
#include "ShownDiagram.h"
#include "diagrams/Diagrams.h"

#include <QTest>

using display::DisplayObject;

// What a diagram shows, in words.
struct Reader
{
    // Borrowed, not owned: a Reader is made for one reading and must not outlive its page.
    ShownDiagram& page;

    // "A, C": the texts of fields, or of the ticks that hold them.
    QString texts(const QStringList& names) const
    {
        QStringList found;
        for (const QString& name : names) {
            // A tick is a container with its field inside, so the search steps down to the field
            // if there is one and otherwise stays at the part.
            DisplayObject* field = &page.part(name);
            for (const char* inside : {"tick_txt", "edge_txt"})
                field = field->child(inside) ? field->child(inside) : field;
            // The cast to a reference throws if the part is not a text, so a wrong name cannot
            // pass as an empty string.
            found << dynamic_cast<clips::TextPart&>(*field).text();
        }
        return found.join(", ");
    }
    // "180,420 225": where all parts of that name stand in their container, and how they are turned about
    // that many points below their top.
    QString places(const QString& name, double middle = 0) const
    {
        // With no part of that name the result is an empty string, which is how a row says that
        // something must not be drawn.
        QStringList found;
        for (const DisplayObject* part : page.all(name)) {
            QString place = QStringLiteral("%1,%2").arg(qRound(part->x())).arg(qRound(part->y() + middle));
            // remainder() brings the turn into the range from -180 to 180, so 270 reads as -90. A
            // turn that rounds to 0 is left out.
            if (const int degrees = qRound(std::remainder(part->rotation(), 360)))
                place += ' ' + QString::number(degrees);
            found << place;
        }
        return found.join("; ");
    }
    // "-100,-200 200x400": the box around a drawing, without its line's thickness.
    QString box(const DisplayObject& part, double thickness) const
    {
        if (part.contentBounds().isEmpty())
            return "nothing";
        // The bounds contain the line at its full width, half of it outside the path. With a
        // thickness of 5, a span from -102.5 to 102.5 becomes -100 to 100.
        const QRectF box =
            part.contentBounds().adjusted(thickness / 2, thickness / 2, -thickness / 2, -thickness / 2);
        return QStringLiteral("%1,%2 %3x%4")
            .arg(qRound(box.x()))
            .arg(qRound(box.y()))
            .arg(qRound(box.width()))
            .arg(qRound(box.height()));
    }
    QString curves() const
    {
        QStringList found;
        // The 5 has to match the thickness the curves are drawn with; otherwise each edge is off
        // by half the difference.
        for (const DisplayObject* curve : page.all("curve"))
            found << box(*curve, 5);
        return found.join("; ");
    }
};

// One row of the table: how to build the page, how to read it and what must come out.
struct Drawing
{
    const char* name;
    const char* parameters;
    const char* activity;
    model::ActivityData question;
    // Its strings are compared with expected as a list, so their number and order must match too.
    std::function<QStringList(Reader)> read;
    QStringList expected;
};

// The parts of a question that a row may set, with defaults for the rest. Rows use designated
// initialisers, which must follow the order of declaration, so moving a field here can stop them
// from compiling.
struct Given
{
    QStringList data = {};
    QStringList text = {};
    QStringList questions = {};
    QStringList english = {};
    int type = 1;
    int level = 1;
};

static model::ActivityData asked(const Given& given)
{
    // The right answer is "1" throughout, since these diagrams take none.
    model::ActivityData made = question("1", {"1"}, given.data);
    made.text = given.text;
    made.questions = given.questions;
    made.answersEnglish = given.english;
    made.subtype = given.type;
    made.level = given.level;
    return made;
}

static QStringList from(int place, const QStringList& values)
{
    // Puts the values at index place and after it, with empty entries in front: from(5, {"2,15"})
    // has six entries, the last of them "2,15".
    return QStringList(place, "") + values;
}

static QStringList lineEnds(Reader shown)
{
    // Reads the arrows at the two ends of a line; for a line that misses the plane both strings
    // are empty.
    return {shown.places("arrow_mc1"), shown.places("arrow_mc2")};
}

static QStringList gridLines(Reader shown)
{
    // These arrows are turned about a point 5 below their top, hence the shift. In the 919 rows a
    // unit is 20 points around 240,240, so 3,-2 is read at 300,280. Fractions are cut off:
    // 2.7,-1.5 counts as 2,-1 and is read at 280,260.
    return {shown.places("arrow_mc", 5)};
}

static QStringList curves(Reader shown)
{
    // In the row "lines" a unit is 20 points: y = 2x leaves the plane of 10 units at x = 5 and -5,
    // which makes a box of 200 by 400; y = 3 is flat at -60; y = 12 lies outside and leaves
    // nothing. In "circles" the English answers give the order, so "3" puts the third circle,
    // around -4,1 with radius 2, first.
    return {shown.curves(), shown.texts({"tick1_4_mc", "tick4_8_mc", "xtxt", "ytxt"})};
}

static QStringList ticks(Reader shown)
{
    // Makes one string for each arm of the axes: 1 and 2 carry the positive numbers, 3 and 4 the
    // negative ones.
    QStringList arms;
    for (const QString arm : {"tick1", "tick2", "tick3", "tick4"})
        arms << shown.texts({arm + "_2_mc", arm + "_4_mc", arm + "_6_mc", arm + "_8_mc", arm + "_10_mc"});
    return arms;
}

// Counted from 0, entries 3 to 6 are values and 7 to 13 the letters of points. Type 1 runs from A
// on point_a to G on point_g; type 2 puts B on point_c and E on point_g.
static const QStringList abc{"", "", "", "m", "v2", "v3", "v4", "A", "B", "C", "D", "E", "F", "G"};

static const QList<Drawing>& drawings()
{
    static const QStringList xy = from(6, {"x,y"});
    // In row 732 the line y = 5x + 0 is drawn around 220,220 with 20 points to a unit. It meets y
    // = 10 and -10 at x = 2 and -2, hence the ends 260,20 and 180,420, and the point 3,4 is at
    // 280,140. In the next row y = 11 lies outside the plane, so there are no arrows.
    static const QList<Drawing> all{
        // Lines
        {"732",
         "732",
         "1032",
         asked({.data = {"3", "4", "5", "0"}}),
         [](Reader shown) { return lineEnds(shown) + QStringList(shown.places("Point")); },
         {"180,420 101", "260,20 -79", "280,140"}},
        {"732 beside the plane", "732", "1032", asked({.data = {"3", "4", "0", "11"}}), lineEnds, {"", ""}},
        {"538",
         "538",
         "1031",
         asked({.data = from(5, {"2,15"}), .text = {"up,across"}}),
         [](Reader shown) {
             // y = 2x + 15 with 10 points to a unit: at y = 20 and -20, x is 2.5 and -17.5, hence
             // 25,-200 and -175,200. The text names the vertical axis first here.
             return lineEnds(shown) + QStringList(shown.texts({"tick1_10_mc", "tick3_1_mc", "xTxt", "yTxt"}));
         },
         {"-175,200 117", "25,-200 -63", "20, -2, across, up"}},
        {"539",
         "539",
         "1031",
         asked({.data = {"5,0", "", "", "", "", "25"}, .text = {"across,up"}}),
         [](Reader shown) {
             // The first tick reads 3, so 200 points make 30 units. y = 5x reaches 30 at x = 6,
             // which is 40 points. Unlike in 538, the text names the horizontal axis first.
             return lineEnds(shown) + QStringList(shown.texts({"tick2_1_mc", "tick4_2_mc", "xtxt", "ytxt"}));
         },
         {"-40,200 101", "40,-200 -79", "3, -6, across, up"}},
        {"652",
         "652",
         "1032",
         asked({.data = from(9, {"-3", "7"}), .text = from(14, {"time", "way"})}),
         [](Reader shown) {
             // The two numbers are places on the axes: around 165,162 with 15 points to a unit, -3
             // across gives 120,162 and 7 up gives 165,57.
             return QStringList{shown.places("dot_1"), shown.places("dot_2"),
                                shown.texts({"tick2_10_mc", "tick4_10_mc", "xaxis_txt", "yaxis_txt"})};
         },
         {"120,162", "165,57", "10, -10, time, way"}},
        {"919",
         "919",
         "1032",
         asked({.data = from(6, {"(3, -2)", "5,0", "2.7,-1.5", "2,6", "", "", "", "", "2"})}),
         [](Reader shown) { return gridLines(shown) + QStringList(shown.places("rd2")); },
         {"300,280 135; 340,240 -45; 280,260 90; 280,120 -90", "33,97"}},
        {"919 from the right",
         "919",
         "1032",
         asked({.data = from(6, {"5,0", "(3,- 2)", "0,0", "0,0"})}),
         gridLines,
         {"340,240 135; 300,280 -45; 240,240 -90; 240,240 90"}},
        // Values
        {"915",
         "915",
         "1033",
         asked({.data = {"20,2", "9,4", "5", "", "10", "50,10", "0,0", "45,8"},
                .questions = {"", "a,b,minutes,litres"}}),
         [](Reader shown) {
             // The label is the third name in the second entry of questions, after "a" and "b".
             return QStringList{shown.texts({"tick2_2_mc", "tick2_10_mc", "tick1_5_mc", "lable1_txt"}),
                                shown.places("point_mc"),
                                shown.places("point1_mc"),
                                shown.places("point2_mc"),
                                shown.places("bottomArrow_mc"),
                                shown.page.isShown("point3_mc") ? "seen" : "hidden"};
         },
         {"5, 45, 8, minutes", "0,-40", "60,-100", "100,-60", "180,-200 -60", "hidden"}},
        {"928",
         "928",
         "1032",
         asked({.data = {"0,1,2,3,4", "8", "", "", "4"}, .questions = {"", "", "1,2,3,4,5,6,7,8", "a,b"}}),
         [](Reader shown) {
             // The height is read from the drawing's own bounds. The fourth line is at 600 -
             // 354.68 = 245.32; the tolerance of 22 is about a quarter of the distance between two
             // lines, so a neighbouring line cannot pass for it.
             const QRectF arch = shown.page.part("arch").contentBounds();
             // It reaches the fourth of the lines, 88.67 apart.
             const bool reaches = std::abs(arch.top() - (600 - 4 * 88.67)) < 22;
             return QStringList{QString::number(qRound(arch.right())), reaches ? "4" : "?",
                                QString::number(shown.page.all("Hbar").size())};
         },
         {"300", "4", "5"}},
        // Figures
        {"943 type 1",
         "943",
         "1033",
         asked({.questions = abc}),
         [](Reader shown) {
             return QStringList(shown.texts({"point_a", "point_g", "missing_val", "vis4_text"}));
         },
         {"A, G, m, v4"}},
        {"943 type 2",
         "943",
         "1033",
         asked({.questions = abc, .type = 2}),
         [](Reader shown) {
             return QStringList(shown.texts({"point_a", "point_c", "point_g", "vis3_text"}));
         },
         {"A, B, E, v3"}},
        {"493 type 1",
         "493",
         "1033",
         asked({.text = from(4, {"1,2,3,4,5,6", "a,b,c,d,e,f"})}),
         [](Reader shown) {
             return QStringList{shown.texts({"label6_txt"}), shown.places("triangle11_mc")};
         },
         {"6", "270,5"}},
        {"493 type 2",
         "493",
         "1033",
         asked({.text = from(4, {"1,2,3,4,5"}), .english = {"2"}, .type = 2}),
         [](Reader shown) {
             // Right_mc depends on the English answer: hidden for 2 here, seen for 4 in the next
             // row.
             return QStringList{shown.texts({"label5_txt"}),
                                shown.page.isShown("Right_mc") ? "seen" : "hidden"};
         },
         {"5", "hidden"}},
        {"493 type 2, answer 4",
         "493",
         "1033",
         asked({.english = {"4"}, .type = 2}),
         [](Reader shown) { return QStringList(shown.page.isShown("Right_mc") ? "seen" : "hidden"); },
         {"seen"}},
        {"897",
         "897",
         "1033",
         asked({.data = {"1", "", "0.5", "", "1.5"}}),
         [](Reader shown) {
             // The second figure is placed by its container, so its position is read there and not
             // from the part.
             const DisplayObject& second = *shown.page.part("p_12").container();
             return QStringList{shown.places("p_11"), QString::number(second.x()),
                                QString::number(second.y())};
         },
         {"100,60", "230", "-20"}},
        {"496",
         "496",
         "1032",
         asked({.data = {"5"}, .questions = {"", "", "a,b,c,d,e", "1,2,3,4,5"}, .level = 3}),
         [](Reader shown) {
             auto& copy = dynamic_cast<clips::Clip&>(shown.page.part("figure_5_3"));
             // The frame has to be noted before the clock moves. Afterwards the clip must stand on
             // its last frame, so the difference is 0 whatever its length.
             const int start = copy.frame();
             shown.page.clock.advance(3000);
             return QStringList{shown.texts({"edge5_mc"}), shown.places("figure_5_3"), QString::number(start),
                                QString::number(copy.frameCount() - copy.frame())};
         },
         {"5", "495,150", "1", "0"}},
        // Curves
        {"lines",
         "\"graphs\" callSubType=\"[setTypeOfGraph; StraightLine]\"",
         "1031",
         asked({.data = {"2,0", "0,3", "0,12"}, .text = xy}),
         curves,
         {"-100,-200 200x400; -200,-60 400x0; nothing", "4, -8, x, y"}},
        {"parabolas",
         "\"graphs\" callSubType=\"[setTypeOfGraph;Parabola]\"",
         "1031",
         asked(
             {.data = {"", "", "1", "up", "", "", "6", "down", "", "", "-5", "up", "", "", "", "", "9,0,0,2"},
              .text = from(7, {"h", "v"}),
              .english = {"2", "3", "1"}}),
         curves,
         {"-84,-120 168x353; -80,-220 160x320; -84,-205 128x205", "4, -8, h, v"}},
        {"cubics",
         "\"graphs\" callSubType=\"[setTypeOfGraph;CubicGraph]\"",
         "1031",
         asked({.data = {"2", "4"}, .text = from(10, {"x,y"})}),
         curves,
         {"-51,-199 156x427; nothing; nothing", "2, -4, x, y"}},
        {"exponentials and a hyperbola",
         "\"graphs\"",
         "1031",
         asked({.data = {"2,1,0,4", "-2,1,0,4", "8,0,0,5"}, .text = xy}),
         curves,
         {"-202,-202 292x196; -200,1 292x196; -200,-267 400x533", "2, -4, x, y"}},
        {"circles",
         "\"graphs\" callSubType=\"[setTypeOfGraph;Circle]\"",
         "1031",
         asked({.data = {"1", "2", "3", "0", "0", "5", "-4", "1", "2"}, .english = {"3", "1", "2"}}),
         curves,
         {"-120,-60 80x80; -40,-100 120x120; -100,-100 200x200", "4, -8, x, y"}},
        {"every second unit is labelled",
         "\"graphs\"",
         "1031",
         asked({}),
         ticks,
         {"2, 4, 6, 8, 10", "2, 4, 6, 8, 10", "-2, -4, -6, -8, -10", "-2, -4, -6, -8, -10"}},
    };
    return all;
}

class DrawnDiagramsTest : public QObject
{
    Q_OBJECT
private slots:
    // Qt Test calls a slot of this name once, ahead of the others, so the diagrams are registered
    // before a page looks one up.
    void initTestCase() { diagrams::registerAll(); }
    void eachDiagramShowsItsQuestion_data();
    void eachDiagramShowsItsQuestion();
    void angles_data();
    void angles();
    void aDiagramIsDrawnOnceHoweverOftenItIsSetUp();
    void senselessDataHarmNoDiagram_data();
    void senselessDataHarmNoDiagram();
};

void DrawnDiagramsTest::eachDiagramShowsItsQuestion_data()
{
    QTest::addColumn<int>("row");
    for (int i = 0; i < drawings().size(); ++i)
        QTest::newRow(drawings()[i].name) << i;
}

void DrawnDiagramsTest::eachDiagramShowsItsQuestion()
{
    QFETCH(int, row);
    const Drawing& drawing = drawings()[row];
    ShownDiagram page(drawing.parameters, drawing.question, drawing.activity);
    QCOMPARE(drawing.read({page}), drawing.expected);
    // Nothing to answer here.
    QCOMPARE(page.answer(), "");
    // The empty answer must not hold up the submission.
    QVERIFY(page.widget().okToSubmit());
}

void DrawnDiagramsTest::angles_data()
{
    QTest::addColumn<double>("degrees");
    QTest::addColumn<QString>("green"); // quarters with green, clockwise from the top
    QTest::newRow("right angle") << 90.0 << "x---";
    QTest::newRow("half") << 180.0 << "xx--";
    // Shown as 90 degrees in the other direction, so only the quarter at the top left is green.
    QTest::newRow("the other way") << 270.0 << "---x";
    // Too narrow to reach the middle of a quarter, where the colour is taken.
    QTest::newRow("none") << 0.4 << "----";
}

void DrawnDiagramsTest::angles()
{
    QFETCH(double, degrees);
    QFETCH(QString, green);
    // The diagram takes radians as text; 17 significant digits are enough to give back the same
    // double.
    ShownDiagram page("1024", asked({.data = {QString::number(qDegreesToRadians(degrees), 'g', 17)}}),
                      "1031");
    const DisplayObject& disc = page.part("disc");
    QString found;
    // One pixel from the middle of each quarter, starting right of the top and going clockwise.
    // They lie about 120 points from the centre at 45 degrees, far from the borders between
    // quarters, so the smoothing of edges does not matter.
    for (const QPointF place : {QPointF(85, -85), QPointF(85, 85), QPointF(-85, 85), QPointF(-85, -85)}) {
        const QColor colour = disc.snapshot(QRectF(place, QSizeF(1, 1))).pixelColor(0, 0);
        found += colour == QColor(0x33, 0xCC, 0x00) ? 'x' : '-';
    }
    QCOMPARE(found, green);
}

void DrawnDiagramsTest::aDiagramIsDrawnOnceHoweverOftenItIsSetUp()
{
    ShownDiagram page("538", asked({.data = from(5, {"1,15"})}), "1031");
    // The page is set up already; another time must leave one set of parts, not two.
    page.widget().initialise();
    QCOMPARE(page.all("Axes").size(), 1);
    QCOMPARE(page.all("arrow_mc1").size(), 1);
    // With this name, set-up must clear the old drawing and put nothing in its place.
    page.widget().properties().set(page.widget(), "diagram", "none");
    page.widget().initialise();
    QVERIFY(page.widget().children().isEmpty());
    QCOMPARE(page.answer(), "");
}

void DrawnDiagramsTest::senselessDataHarmNoDiagram_data()
{
    QTest::addColumn<QString>("key");
    for (const char* key : {"106", "493", "496", "538", "539", "626", "652", "732", "829", "897", "915",
                            "919", "928", "943", "1024", "graphs", "grids"})
        QTest::newRow(key) << key;
}

void DrawnDiagramsTest::senselessDataHarmNoDiagram()
{
    QFETCH(QString, key);
    // Empty texts, words, numbers too large or not finite, lists of odd lengths and one of 3000
    // entries.
    const QStringList values{"",
                             "0",
                             "-1",
                             "NaN",
                             "1e300",
                             "-1e300,1e300,-1e300,5",
                             "2,3;4,5;",
                             "0,0,0",
                             "1;;2;3",
                             "1,0,0,4",
                             "x",
                             "99999999999",
                             "<math>",
                             "up",
                             "0,9,9",
                             "1e9,-1e-300",
                             "Infinity,Infinity",
                             QStringList(3000, "7").join(',')};
    // The local list called values does not hide the namespace: in front of :: only namespaces,
    // types and templates are looked up.
    values::Random random(7);
    const auto some = [&] {
        QStringList list;
        // The length is drawn once, when the loop starts; a draw of 0 gives an empty list.
        for (int count = random.below(20); count > 0; --count)
            list << values[random.below(int(values.size()))];
        return list;
    };
    // The first entry is null: a diagram must also get along without its library of parts.
    const std::shared_ptr<render::ActivityAssets> libraries[]{nullptr, sampleAssets("1031"),
                                                              sampleAssets("1032"), sampleAssets("1033")};
    values::ManualClock clock;
    // Clock and scope are declared before the stage so that they outlive it.
    const display::ClockScope scope(clock);
    display::Stage stage;
    for (int round = 0; round < 80; ++round) {
        render::WidgetModel model;
        // The first 18 rounds fill the data with 20 copies of one value, so that it reaches
        // whichever of these entries a diagram reads; the other 62 rounds mix the values.
        model.data = round < values.size() ? QStringList(20, values[round]) : some();
        model.text = some();
        model.questions = some();
        model.answersLocal = some();
        model.answersEnglish = some();
        // The level goes round by 5, the type and the library by 4, so the 80 rounds meet each
        // pair of level and type four times.
        model.level = round % 5;
        model.currentType = round % 4;
        diagrams::DiagramBase widget({libraries[round % 4], model});
        stage.add(widget);
        widget.properties().set(widget, "diagram", key);
        const char* const families[]{"Parabola",  "CubicGraph", "ExponentialCurve",
                                     "Hyperbola", "Circle",     "x"};
        // The family is chosen for diagrams of all keys, "x" being a name that is no family.
        widget.callSubType(QStringLiteral("[setTypeOfGraph;%1]").arg(families[round % 6]));
        const QStringList calls{"[submission]", "[showAnswerObject;submission]", "[showAnswerObject;3]",
                                "[showTickCross;99]", "[showTickCross;7]"};
        // One call and the stored answer come before initialise(), so they are already there
        // during set-up; further down the finished diagram gets all five calls.
        widget.callSubType(calls[round % calls.size()]);
        // Odd rounds have a stored answer, even ones have none.
        widget.setUserAnswer(round % 2 ? std::optional(values[round % values.size()]) : std::nullopt);
        widget.initialise();
        for (const QPointF place : {QPointF(100, 200), QPointF(300, 350), QPointF(170, 360)}) {
            stage.pointer().press(place);
            stage.pointer().release(place);
        }
        for (const QString& call : calls)
            widget.subTypeMethod(call);
        // For such data the results mean nothing; what counts is that the calls return.
        static_cast<void>(widget.okToSubmit());
        static_cast<void>(widget.getAnswer());
        // Ends the motions while the widget they belong to still exists, since it is gone at the
        // end of the round.
        display::finishAllTweens();
        // Taking the snapshot makes the diagram paint itself, which is where senseless sizes would
        // show.
        QVERIFY(!widget.snapshot(QRectF(0, 0, 400, 300)).isNull());
    }
}

QTEST_MAIN(DrawnDiagramsTest)
#include "DrawnDiagramsTest.moc"
