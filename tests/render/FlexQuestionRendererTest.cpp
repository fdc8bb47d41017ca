/*
 * Renders small activity files on a ShownPage and checks what is built, where it stands and how it
 * behaves. Most files are written inline as text, with question data beside them where marks or
 * support steps need it. A test shows the page, acts on it by tapping, typing, marking or
 * stepping, and moves the page's clock where something is animated. The outcome is read from the
 * items, from the page's trace or from the pixels of a snapshot. Time passes just when a test
 * advances the clock, so states in the middle of an animation can be checked exactly.
 */
#include "platform/controls/BorderBox.h"
#include "render/ShownPage.h"
#include "render/WidgetTypes.h"
#include "render/controllers/SupportController.h"
#include "render/renderers/ActivityInputFieldFocusEvent.h"

#include <QTest>

using render::SkinnableButton;

// As in the other tests, the slots ending in _data supply the rows for their namesakes.
class FlexQuestionRendererTest : public QObject
{
    Q_OBJECT
private slots:
    void allKindsOfItemsStandInTheirOrder();
    void nothingIsLeftAfterCleanUp();
    void buttonsAreBuiltByTheirAction();
    void audioButtonsStandBesideTheirText_data();
    void audioButtonsStandBesideTheirText();
    void theFocusGoesOnToTheNextEmptyBox();
    void theFocusStartsWhereTheFileSays_data();
    void theFocusStartsWhereTheFileSays();
    void answersKeepOffTheFrame_data();
    void answersKeepOffTheFrame();
    void marksAppearForTheirAnswers_data();
    void marksAppearForTheirAnswers();
    void theRightAnswersMarkAppears_data();
    void theRightAnswersMarkAppears();
    void everyKindOfMarkAppears_data();
    void everyKindOfMarkAppears();
    void marksOfALoopAreForTheirOwnAnswers();
    void coloursNeedNoSign();
    void onlyTextsAndPicturesTakeAColour_data();
    void onlyTextsAndPicturesTakeAColour();
    void aHighlightLeavesTheFrameItsLine();
    void aFramedGroupShowsFrameAndBackground();
    void aColourThatChangesBackLeavesNoTrace();
    void whatFlashesAgainEndsWhereItBegan();
    void whatIsTurnedKeepsItsMiddle();
    void supportStepsGoForthAndBack();
    void misspeltParametersAreReported();
    void scriptsReadTheTextsOfButtons();
    void supportStepsTakeBackWhatTheyDid_data();
    void supportStepsTakeBackWhatTheyDid();
    void olderLabelsStandWhereTheyAreAsked_data();
    void olderLabelsStandWhereTheyAreAsked();
};

// The result of the parser is dereferenced without a check, so the sample file must be there and
// be valid.
static model::ActivityData sampleQuestion(int number)
{
    return *model::ActivityData::fromXml(sampleFile(QString("everything-%1.xml").arg(number)));
}

// Lists the direct children in their order, without going into groups. The namespace is cut off,
// so render::CustomTable is listed as CustomTable.
static QStringList classesIn(const display::DisplayObject& container)
{
    QStringList names;
    for (const display::DisplayObject* child : container.children())
        names << QString(child->metaObject()->className()).section("::", -1);
    return names;
}

void FlexQuestionRendererTest::allKindsOfItemsStandInTheirOrder()
{
    ShownPage page(sampleFile("everything.act"), sampleQuestion(1));
    page.showLive();
    // Frame of the outer group, note, question, tick and cross, help button, line, hint, table, working
    // input; the row of texts is a group, too.
    QCOMPARE(classesIn(page.container),
             QStringList({"BorderBox", "Group", "PageLabel", "PageLabel", "Component", "Component",
                          "SkinnableButton", "DisplayObject", "BorderBox", "CustomTable", "CustomInput"}));
    QVERIFY(page.item("outer")->contains(*page.item("sum")));
    // The item exists but was put into no container, so it can be looked up and is not seen.
    QVERIFY(!page.item("lost")->container());
    QCOMPARE(page.trace.filter("is not in displayItems[]").size(), 2);
    // After the page is shown the parser has left reading behind and runs scripts, as the symbol
    // in the next check confirms.
    QCOMPARE(page.parser->mode, model::Mode::Executing);
    QCOMPARE(page.parser->symbols.get("started").text(), "yes");
    page.tap(*page.item("help"));
    QVERIFY(page.isVisible("note"));
}

void FlexQuestionRendererTest::nothingIsLeftAfterCleanUp()
{
    ShownPage page(sampleFile("everything.act"), sampleQuestion(1));
    page.showLive();
    // Becomes null when the note is deleted, which is how the test learns of the deletion further
    // down.
    const QPointer<display::DisplayObject> note = page.item("note");
    // Two animations of one second are started on different ways, one directly and one through the
    // services of the parser. Cleaning up after 200 milliseconds meets both in the middle.
    display::play({.target = note, .seconds = 1, .values = {{"x", 500}}});
    page.parser->services->play({{page.activity().layout.labels.front()->displayObject, {{"x", 500}}, 1}});
    page.clock.advance(200);
    page.renderer->cleanUp();
    QVERIFY(page.container.children().isEmpty());
    page.clock.advance(200);
    // The container is empty right after cleaning up, but the objects are deleted later. This
    // carries the deletions out.
    ShownPage::deleteNow();
    QVERIFY(!note);
    // Goes past the end of both animations. One that was still running would now reach for a
    // deleted item.
    page.clock.advance(2000);
    // Cleaning up a second time is allowed, and the trace must not gain a second line about the
    // listeners.
    page.renderer->cleanUp();
    QCOMPARE(page.trace.filter("ListenerPool").size(), 1);
}

void FlexQuestionRendererTest::buttonsAreBuiltByTheirAction()
{
    ShownPage page("level 1\n"
                   "plain = button['p'](0, 0, 50 x 50)\n"
                   "drag = button['g'](0, 100, 50 x 50) action=\"drag\"\n"
                   "drop = button['d'](0, 200, 50 x 50) action=\"drop\"\n"
                   "answer = button['a'](0, 300, 50 x 50) action=\"answer\" value=\"1\"\n"
                   "odd = button['o'](0, 400, 50 x 50) action=\"jump\"\n");
    page.showLive();
    const auto& order = page.container.children();
    // The children stand in the order answer, drop, drag, plain, which is the reverse of their
    // order in the file.
    QCOMPARE(order, QList<display::DisplayObject*>(
                        {page.item("answer"), page.item("drop"), page.item("drag"), page.item("plain")}));
    // An action that is not known gives no button at all.
    QVERIFY(!page.item("odd"));
    QCOMPARE(page.item<SkinnableButton>("drop")->styleName(), ".drop");
    // Showing the same page again must replace the drop targets of the first time and not add to
    // them.
    page.showLive();
    QCOMPARE(page.activity().layout.dropTargets.size(), size_t(1));
}

void FlexQuestionRendererTest::audioButtonsStandBesideTheirText_data()
{
    QTest::addColumn<QString>("placement");
    QTest::addColumn<QPointF>("position");
    QTest::newRow("left") << "left" << QPointF(54, 195);
    // The distances are added to the usual place on that side: 305 + 10 = 315 and 195 - 3 = 192.
    QTest::newRow("right with distances") << "right 10 -3" << QPointF(315, 192);
    // On the left a distance leads away from the text, so 54 - 20 = 34.
    QTest::newRow("one whole number") << "left 20" << QPointF(34, 195);
    // Distances that are no numbers are ignored, and the button stands at its usual place.
    QTest::newRow("wrong distances") << "right x" << QPointF(305, 195);
    // The null point stands for no button at all, since a side other than left and right is not
    // accepted here.
    QTest::newRow("wrong side") << "above" << QPointF();
}

void FlexQuestionRendererTest::audioButtonsStandBesideTheirText()
{
    QFETCH(QString, placement);
    QFETCH(QPointF, position);
    ShownPage page("level 1\nlabel['word'](100, 200, 200 x 40) audio=\"" + placement + "\"\n");
    QStringList read;
    // The reader has to be set between preparing and rendering, so this test does both steps
    // itself and does not call showLive().
    page.prepare().setReader([&](const QString& text) { read << text; });
    page.renderer->renderActivityInto(page.container);
    const auto& buttons = page.activity().layout.audioButtons;
    QCOMPARE(buttons.size(), size_t(position.isNull() ? 0 : 1));
    if (buttons.empty())
        return;
    const auto* button = static_cast<const render::ItemDisplay&>(*buttons[0]).object();
    QCOMPARE(button->pos(), position);
    // The parameter names no text of its own, so the button reads the text of the label it belongs
    // to.
    page.tap(*button);
    QCOMPARE(read, QStringList("word"));
}

// The fourth box is for working. It takes the focus when tapped but is passed over when the focus
// moves on by itself.
static const char* threeBoxes = "level 1\n"
                                "a = input[1](0, 0, 80 x 50)\n"
                                "b = input[2](100, 0, 80 x 50)\n"
                                "c = input[3](200, 0, 80 x 50)\n"
                                "w = input[4](300, 0, 80 x 50) working=\"true\"\n";

void FlexQuestionRendererTest::theFocusGoesOnToTheNextEmptyBox()
{
    ShownPage page(threeBoxes);
    QStringList told;
    // Listening starts before the page is shown, or the focus given to the first box would be
    // missed.
    page.container.listen(render::ActivityInputFieldFocusEvent::type, &page.container,
                          [&](display::Event& event) {
                              auto& input = render::ActivityInputFieldFocusEvent::input(event);
                              // The listener takes the glow away again, so the checks below find
                              // none on the boxes it was told about.
                              render::shown(input)->setGlow({});
                              told << input.id();
                          });
    page.showLive();
    page.box(0).setText("1");
    page.renderer->setFocusToNextInput();
    QVERIFY(!page.box(0).hasGlow());
    // A hidden box is passed over although it is empty, so the focus goes from b to c.
    page.item("b")->hide();
    page.renderer->setFocusToNextInput();
    page.tap(*page.item("w"));
    QCOMPARE(told, QStringList({"a", "b", "c", "w"}));
    page.box(1).setText("1");
    page.box(2).setText("1");
    // No answer box is left empty, so the focus stays on w, which the loop of answers does not
    // include.
    page.renderer->setFocusToNextInput();
    QCOMPARE(page.activity().currentInput->id(), "w");
    QVERIFY(!page.item("w")->hasGlow());
}

void FlexQuestionRendererTest::theFocusStartsWhereTheFileSays_data()
{
    QTest::addColumn<QString>("line");
    QTest::addColumn<int>("box");
    QTest::newRow("first by itself") << "" << 0;
    QTest::newRow("none") << "focus none" << -1;
    QTest::newRow("by name") << "focus b" << 1;
    // Boxes are counted from 0 here, so this means the third box, although the second one is
    // written as input[2] in the file.
    QTest::newRow("by the name of its box") << "focus input[2]" << 2;
    QTest::newRow("of nothing") << "focus nowhere" << -1;
    // A focus line belongs to its own level and leaves the first level at its default.
    QTest::newRow("of the next level") << "level 2\nfocus b" << 0;
}

void FlexQuestionRendererTest::theFocusStartsWhereTheFileSays()
{
    QFETCH(QString, line);
    QFETCH(int, box);
    ShownPage page(
        "level 1\ninput[1](0, 0, 80 x 50)\nb = input[2](0, 0, 80 x 50)\ninput[3](0, 0, 80 x 50)\n" + line);
    page.showLive();
    // An index of -1 stands for no focus at all.
    QCOMPARE(page.activity().currentInput, box < 0 ? nullptr : page.activity().inputs[size_t(box)]);
    // Showing the results fills the boxes but must not move the focus.
    page.showResults("1,2,3");
    QCOMPARE(page.activity().currentInput, box < 0 ? nullptr : page.activity().inputs[size_t(box)]);
}

void FlexQuestionRendererTest::answersKeepOffTheFrame_data()
{
    QTest::addColumn<int>("width");
    QTest::addColumn<QString>("alignment");
    QTest::addColumn<int>("left"); // the columns between which the text is seen, within two points
    QTest::addColumn<int>("right");
    // The text is 62 points wide and keeps 6 from the frame: 6 to 68 on the left, 120 - 6 = 114 at
    // the right end, and (120 - 62) / 2 = 29 in the centre.
    QTest::newRow("left") << 120 << "left" << 6 << 68;
    QTest::newRow("right") << 120 << "right" << 52 << 114;
    QTest::newRow("centre") << 120 << "center" << 29 << 91;
    // The text is wider than the box. The distance shrinks to the line of the frame, and 1 to 19
    // is what remains to be seen.
    QTest::newRow("in a box that has no room for it") << 20 << "right" << 1 << 19;
}

void FlexQuestionRendererTest::answersKeepOffTheFrame()
{
    QFETCH(int, width);
    QFETCH(QString, alignment);
    QFETCH(int, left);
    QFETCH(int, right);
    ShownPage page(QString("level 1\ninput[1](0, 0, %1 x 50) textAlign=\"%2\" fontColor=\"#FF0000\"\n")
                       .arg(width)
                       .arg(alignment));
    page.showLive();
    page.box(0).setText("8888");
    // Lays the page out now. Otherwise the snapshot could be taken before the new text has its
    // place.
    page.container.validateNow();
    const QImage shown = page.box(0).snapshot();
    QList<int> columns;
    for (int x = 0; x < shown.width(); ++x) {
        for (int y = 0; y < shown.height(); ++y) {
            const QColor colour = shown.pixelColor(x, y);
            // Accepts strong red that is slightly blended with the background, so the soft edges
            // of the digits count as well.
            if (colour.red() > 200 && colour.green() < 150)
                columns << x;
        }
    }
    QVERIFY(!columns.isEmpty());
    QVERIFY2(std::abs(columns.first() - left) <= 2, qPrintable(QString::number(columns.first())));
    // The right end is the first column after the text, hence the one added to the last red
    // column.
    QVERIFY2(std::abs(columns.last() + 1 - right) <= 2, qPrintable(QString::number(columns.last() + 1)));
}

// The right answers are 5 and 6. A row names the two answers given and the marks that must then be
// in sight, in the order of the list in the test.
void FlexQuestionRendererTest::marksAppearForTheirAnswers_data()
{
    QTest::addColumn<QString>("first");
    QTest::addColumn<QString>("second");
    QTest::addColumn<QStringList>("shown");
    QTest::newRow("right") << "5"
                           << "6" << QStringList({"right", "value5"});
    QTest::newRow("second wrong") << "5"
                                  << "1" << QStringList({"wrong", "wrong2", "wrongX", "is6"});
    QTest::newRow("both wrong") << "1"
                                << "1" << QStringList({"wrong", "wrong1", "wrong2", "wrongX", "is6"});
}

void FlexQuestionRendererTest::marksAppearForTheirAnswers()
{
    QFETCH(QString, first);
    QFETCH(QString, second);
    QFETCH(QStringList, shown);
    // The first word is the name of the mark and the rest its parameters. Numbers of answers begin
    // at 1, and incorrect=0 stands for a mistake in whichever answer.
    const QStringList marks{"right correct=0",
                            "rightOne correct=0 index=1",
                            "value5 correct=5",
                            "wrong incorrect=0",
                            "wrong1 incorrect=1",
                            "wrong2 incorrect=2",
                            "wrongX incorrect=\"x\" index=2",
                            "is6 answer=6 index=2",
                            "is7 answer=7 index=2"};
    QString file = "level 1\ninput[1](0, 0, 80 x 50)\ninput[2](0, 0, 80 x 50)\n";
    // The marks begin hidden, so one that is visible later was shown by the marking.
    for (const QString& mark : marks)
        file += mark.section(' ', 0, 0) + " = label['m'](0, 0, 9 x 9) visible=\"false\" " +
                mark.section(' ', 1) + "\n";
    ShownPage page(file, question("5,6", {"5", "6"}));
    page.showLive();
    page.box(0).setText(first);
    // While a box is empty nothing is submitted, and the result is a null string.
    QVERIFY(page.submit().isNull());
    page.box(1).setText(second);
    QCOMPARE(page.submit(), first + "," + second);
    QStringList visible;
    for (const QString& mark : marks) {
        if (page.isVisible(mark.section(' ', 0, 0)))
            visible << mark.section(' ', 0, 0);
    }
    QCOMPARE(visible, shown);
}

void FlexQuestionRendererTest::theRightAnswersMarkAppears_data()
{
    QTest::addColumn<QString>("right");
    QTest::addColumn<QStringList>("choices");
    QTest::addColumn<QString>("marked");
    const auto row = [](const char* right, const QStringList& choices, const char* marked) {
        QTest::addRow("%s among %s", right, qPrintable(choices.join(' ')))
            << QString(right) << choices << QString(marked);
    };
    row("3/4", {"1/2", "3/4"}, "3/4");
    row("x-axis", {"y-axis", "x-axis"}, "x-axis");
    row("2-1", {"1", "2-1"}, "2-1");
    // Both choices have the value 1. The one written just like the answer is taken, even though
    // the other comes first.
    row("1", {"2-1", "1"}, "1");
    // The file sets x to 7, so the first choice has the value of x. The choice that is spelt alike
    // still wins.
    row("x", {"7", "x"}, "x");
    // No choice is spelt 7, so the values are compared: 2 + 2 is 4 and 3 + 4 is 7.
    row("7", {"2+2", "3+4"}, "3+4");
    row("7", {"x", "8"}, "x");
    // Fractions keep their value. Cut down to whole numbers, both choices would be 0 and would be
    // marked wrongly.
    row("0", {"1/4", "3/4"}, "");
    row("0.25", {"1/4", "3/4"}, "1/4");
}

void FlexQuestionRendererTest::theRightAnswersMarkAppears()
{
    QFETCH(QString, right);
    QFETCH(QStringList, choices);
    for (const char* kind : {"label['m']", "image[.Tick]"}) {
        // The variable x is there for the rows that use x as a choice. The box takes nine
        // characters, which leaves room for the longest answer.
        QString file = "level 1\nx = 7\ninput[1](0, 0, 80 x 50) chars=9\n";
        for (qsizetype i = 0; i < choices.size(); ++i)
            file += QString("m%1 = %2(0, 0, 9 x 9) visible=\"false\" answer=\"data[%1]\"\n").arg(i).arg(kind);
        ShownPage page(file, question(right, {right}, choices));
        page.showLive();
        // Marks directly, without typing or submitting: the answer with index 0 counts as wrong,
        // which makes the mark of the right answer appear.
        page.renderer->mark({right}, model::Score{.userAnswers = {}, .wrongAnswers = {0}});
        QStringList marked;
        for (qsizetype i = 0; i < choices.size(); ++i) {
            if (page.isVisible(QString("m%1").arg(i)))
                marked << choices[i];
        }
        // Compares with the column "marked" of the current row. More than one visible mark would
        // give a longer text and fail.
        QTEST(marked.join(' '), "marked");
    }
}

void FlexQuestionRendererTest::everyKindOfMarkAppears_data()
{
    QTest::addColumn<QString>("parameter");
    QTest::addColumn<QString>("right");
    for (const char* parameter :
         {"answer=\"data[1]\"", "answer=\"right\"", "answer=\"@right\"", "incorrect=\"5-2*2-5\""})
        QTest::newRow(parameter) << parameter << "7";
    // Answers written straight into the parameter, among them two that could also be read as a sum
    // to be worked out.
    for (const char* right : {"3/4", "2-1", "0.5"})
        QTest::addRow("answer=\"%s\"", right) << QString("answer=\"%1\"").arg(right) << right;
}

void FlexQuestionRendererTest::everyKindOfMarkAppears()
{
    QFETCH(QString, parameter);
    QFETCH(QString, right);
    // The variable right and data[1] hold the same value, so the ways of naming the answer are
    // interchangeable.
    ShownPage page("level 1\nright = data[1]\ninput[1](0, 0, 80 x 50)\n"
                   "text = label['7'](0, 0, 9 x 9) visible=\"false\" answer=\"data[1]\"\n"
                   "label = label['7'](0, 0, 9 x 9) visible=\"false\" " +
                       parameter + "\narrow = arrow(0, 0, 9 x 9) " + parameter + "\n",
                   question(right, {right}, {"6", right}));
    page.showLive();
    page.renderer->mark({right}, model::Score{.userAnswers = {}, .wrongAnswers = {0}});
    for (const char* mark : {"text", "label", "arrow"})
        QVERIFY2(page.isVisible(mark), mark);
}

void FlexQuestionRendererTest::marksOfALoopAreForTheirOwnAnswers()
{
    // The loop runs over 0, 1 and 2, and its marks stand for 1, 2 and 3. The right answer 2
    // therefore belongs to m[1]. If the marks shared the last value of i, none or the wrong one
    // would appear.
    ShownPage page("level 1\ninput[1](0, 0, 80 x 50)\nfor i in 0..2\n"
                   "m[i] = label['m'](0, 0, 9 x 9) visible=\"false\" answer=\"i+1\"\nend\n",
                   question("2", {"2"}));
    page.showLive();
    page.renderer->mark({"2"}, model::Score{.userAnswers = {}, .wrongAnswers = {0}});
    QVERIFY(!page.isVisible("m[0]") && page.isVisible("m[1]") && !page.isVisible("m[2]"));
}

void FlexQuestionRendererTest::coloursNeedNoSign()
{
    for (const char* colour : {"#336699", "336699", "0x336699"}) {
        ShownPage page(QString("level 1\nline(0, 50) to (90, 50) colour=\"%1\"\n"
                               "hgroup(0, 100, 90 x 90) opaqueBackground=\"%1\"\n")
                           .arg(colour));
        page.showLive();
        const QImage shown = page.container.snapshot(QRectF(0, 0, 100, 200));
        // The first pixel lies on the line and the second in the middle of the group's background,
        // so both kinds of colour parameter are checked.
        QCOMPARE(shown.pixelColor(40, 50), QColor("#336699"));
        QCOMPARE(shown.pixelColor(40, 150), QColor("#336699"));
    }
}

// The %1 is the place where the colour is inserted. A row tells whether the picture on the screen
// must change through it.
void FlexQuestionRendererTest::onlyTextsAndPicturesTakeAColour_data()
{
    QTest::addColumn<QString>("file");
    QTest::addColumn<bool>("isColoured");
    const auto row = [](const char* name, const char* file, bool isColoured) {
        QTest::newRow(name) << file << isColoured;
    };
    row("label", "label['7'](0, 0, 90 x 60) %1", true);
    row("button", "button['7'](0, 0, 90 x 60) %1", true);
    row("picture", "image[.Tick](0, 0, 90 x 60) %1", true);
    row("answer box", "input[1](0, 0, 90 x 60) %1", false);
    row("table", "table(0, 0, 90 x 60) headings=\"'7'\" %1", false);
    // The colour of a group is not passed on to the label inside it.
    row("group", "g = group(0, 0, 90 x 60) %1\nlabel['7'](0, 0, 90 x 60) in g", false);
    row("hint", "hint(0, 0, 90 x 60) text=\"'7'\" %1", false);
    row("widget", "widget[PieChart](0, 0, 90 x 60) %1", false);
}

void FlexQuestionRendererTest::onlyTextsAndPicturesTakeAColour()
{
    QFETCH(QString, file);
    // Stands in for the real widget with a plain label, so that there is text which a colour could
    // reach.
    render::registerWidget("PieChart", [] {
        auto widget = std::make_unique<render::IWidget>();
        widget->make<controls::Label>("7");
        return widget;
    });
    // Builds a new page for each call, so the snapshots compared do not influence each other.
    const auto shown = [](const QString& items) {
        ShownPage page("level 1\n" + items);
        page.showLive();
        return page.container.snapshot(QRectF(0, 0, 100, 100));
    };
    const QImage plain = shown(file.arg(""));
    // Makes sure that the item draws something. Two blank pictures would also be equal, and the
    // rows that expect no change would prove nothing.
    QVERIFY(plain != shown(""));
    QTEST(shown(file.arg("color=\"#FF0000\"")) != plain, "isColoured");
}

void FlexQuestionRendererTest::aHighlightLeavesTheFrameItsLine()
{
    ShownPage page("level 1\ng = group(0, 0, 400 x 300) border=\"#FF0000\"\ninitialisation\nhighlight g\n");
    page.showLive();
    // The framed group stands inside a box that draws the frame, so the box is the container of
    // the group and not the group itself.
    const auto* frame = dynamic_cast<controls::BorderBox*>(page.item("g")->container());
    QVERIFY(frame);
    const style::Box box = controls::boxOf(*frame);
    QCOMPARE(box.border, QColor(Qt::red));
    QCOMPARE(box.borderWeight, 1.0);
    // The highlight shows itself as an opaque fill and rounded corners, while the colour and
    // weight of the line stay as the file gave them.
    QCOMPARE(box.fill.alpha(), 255);
    QVERIFY(box.radius > 0);
}

void FlexQuestionRendererTest::aFramedGroupShowsFrameAndBackground()
{
    ShownPage page("level 1\n"
                   "vgroup(10, 10, 80 x 60) border=\"#FF0000\" opaqueBackground=\"#00FF00\"\n");
    page.showLive();
    const QImage shown = page.container.snapshot(QRectF(0, 0, 100, 80));
    // The group covers the pixels 10 to 89 across and 10 to 69 down. The outermost pixel on each
    // side belongs to the line.
    for (const QPoint edge : {QPoint(10, 40), QPoint(89, 40), QPoint(50, 10), QPoint(50, 69)})
        QCOMPARE(shown.pixelColor(edge), QColor("#FF0000"));
    // One pixel further in, from 11 to 88 and 11 to 68, the background begins without a gap.
    for (const QPoint inside : {QPoint(11, 11), QPoint(50, 40), QPoint(88, 68)})
        QCOMPARE(shown.pixelColor(inside), QColor("#00FF00"));
}

void FlexQuestionRendererTest::aColourThatChangesBackLeavesNoTrace()
{
    ShownPage page("level 1\nbox = rectangle(0, 0, 50 x 50) fillColour=\"0x00FF00\"\n"
                   "go = button['go'](0, 100, 50 x 50) action=\"click\"\n"
                   "tween flash\ntween box new_color=\"#FF0000\" duration=1\ntween execute\n"
                   "end\n"
                   "stay = button['stay'](0, 200, 50 x 50) action=\"click\"\n"
                   "tween box new_color=\"#FF0000\"\n");
    page.showLive();
    const auto colour = [&] { return page.item("box")->snapshot().pixelColor(25, 25); };
    page.tap(*page.item("go"));
    // Just past the one second of the tween, when the box is at its reddest. It may already be on
    // its way back, hence the loose comparison.
    page.clock.advance(1010);
    QVERIFY(colour().red() > 240);
    page.clock.advance(3000);
    // Must be exactly the first green again, not a blend left over from the last moment of the
    // animation.
    QCOMPARE(colour(), QColor(Qt::green));
    page.tap(*page.item("stay"));
    page.clock.advance(1000);
    QCOMPARE(colour(), QColor(Qt::red));
    // Undoing the action restores the colour from before the script, which the finished tween had
    // replaced for good.
    page.activity().layout.buttons.back()->actions[0]->undo();
    QCOMPARE(colour(), QColor(Qt::green));
}

void FlexQuestionRendererTest::whatFlashesAgainEndsWhereItBegan()
{
    ShownPage page("level 1\nbox = rectangle(0, 0, 50 x 50) fillColour=\"0x00FF00\"\n"
                   "go = button['go'](0, 100, 50 x 50) action=\"click\"\n"
                   "tween flash\ntween box new_color=\"#FF0000\" new_x=100 duration=1\ntween execute\n");
    page.showLive();
    // The second tap comes half a second into a flash that needs one second to get out. Were the
    // place at that moment taken as the beginning, the box would come to rest between 0 and 100.
    // The last pause is long enough for everything to end.
    for (const int pause : {500, 1500, 5000}) {
        page.tap(*page.item("go"));
        page.clock.advance(pause);
    }
    QCOMPARE(page.item("box")->x(), 0.0);
    QCOMPARE(page.item("box")->snapshot().pixelColor(25, 25), QColor(Qt::green));
}

void FlexQuestionRendererTest::whatIsTurnedKeepsItsMiddle()
{
    ShownPage page("level 1\nb = button['b'](100, 200, 80 x 40) rotation=90\n");
    page.showLive();
    auto* button = page.item("b");
    QCOMPARE(button->pos(), QPointF(100, 200));
    // The middle is 100 + 40 = 140 and 200 + 20 = 220. Turned by a quarter, the 40 x 80 box begins
    // at 120, 180, while pos() still gives the place from the file.
    QCOMPARE(button->bounds(), QRectF(120, 180, 40, 80));
    page.parser->services->play({{page.activity().layout.buttons[0]->displayObject, {{"rotation", 180}}, 1}});
    page.clock.advance(2000);
    // Half a turn around the same middle covers the original area again.
    QCOMPARE(button->bounds(), QRectF(100, 200, 80, 40));
}

void FlexQuestionRendererTest::supportStepsGoForthAndBack()
{
    model::ActivityData data = question("1", {"1"});
    // The steps refer to these texts by index, beginning with 0.
    data.speech = {"One", "Two", "Three"};
    ShownPage page("level 1\nquestion[0](0, 0, 100 x 40)\nsupport\n"
                   "box = label['x'](0, 0, 100 x 40)\n"
                   "step\nspeech[0]\n"
                   "step\nspeech[1]\nspeech[2]\nmove box (+10, +0)\nmove box (50, 0)\n",
                   data);
    // Rendering the support already carries out its first step, so the first next() below leads to
    // the second.
    page.prepare().renderSupportInto(page.container);
    auto* steps = page.renderer->supportController();
    QVERIFY(steps);
    auto* box = render::shown(*page.parser->currentSupport->layout.labels.front());
    steps->next();
    // A step with two speeches ends with the later one as its text.
    QCOMPARE(steps->speechText(), "Three");
    // The moves follow one another: 10 to the right first, then to the absolute place 50, which is
    // where the box ends.
    QCOMPARE(box->x(), 50.0);
    // There is no third step, so this stays on the last one, and a single back() is enough to
    // return to the first.
    steps->next();
    steps->back();
    QCOMPARE(steps->speechText(), "One");
    // Going back from the first step has no effect either.
    steps->back();
    QCOMPARE(steps->speechText(), "One");

    // Builds a panel for the given direction and lists the styles of its buttons in their order,
    // leaving out children of other kinds.
    const auto arrows = [&](Qt::LayoutDirection direction) {
        const render::SupportController panel(*page.parser, *page.parser->currentSupport, direction);
        QStringList styles;
        for (const auto* child : panel.children()) {
            if (const auto* button = qobject_cast<const SkinnableButton*>(child))
                styles << button->styleName();
        }
        return styles.join(' ');
    };
    QCOMPARE(arrows(Qt::LeftToRight), ".Audio .next .back");
    // From right to left the two arrows change places while the audio button remains the first.
    QCOMPARE(arrows(Qt::RightToLeft), ".Audio .back .next");
}

void FlexQuestionRendererTest::misspeltParametersAreReported()
{
    ShownPage page("level 1\nlabel['a'](0, 0, 90 x 40) css=\".question\" fontSize=20 fontColour=\"#FF0000\"\n"
                   "button['b'](0, 50, 90 x 40) layout=\"vertical\" gap=4\n");
    page.showLive();
    // A single report shows that the other parameters, among them layout and gap on the button,
    // are accepted as known.
    QCOMPARE(page.trace.filter("has no").size(), 1);
    QVERIFY(page.trace.filter("has no")[0].contains("fontColour"));
}

void FlexQuestionRendererTest::scriptsReadTheTextsOfButtons()
{
    ShownPage page("level 1\na = button['one'](0, 0, 90 x 40)\nb = button['two', '3'](0, 50, 90 x 40)\n"
                   "both = [a, b]\ninitialisation\n@texts = both.mapTo(text)\n");
    page.showLive();
    // A button with several texts gives them joined by a space, and the results of the list are
    // joined by commas.
    QCOMPARE(page.parser->symbols.get("texts").toText(), "one,two 3");
}

void FlexQuestionRendererTest::supportStepsTakeBackWhatTheyDid_data()
{
    QTest::addColumn<QString>("lines");
    QTest::addColumn<QString>("shown"); // the place of the box and which of the two labels is in sight
    QTest::newRow("move") << "move box (+10, +0)"
                          << "10 box";
    // The hidden box leaves no name, so the expected text ends with the space after the place.
    QTest::newRow("in a block") << "if 1 == 1\nhide box\nend"
                                << "0 ";
    QTest::newRow("hidden and shown again") << "hide box\nshow box"
                                            << "0 box";
    QTest::newRow("text") << "words = text[0](0, 100, 200 x 40)"
                          << "0 box words";
    // The tween would need five seconds, but the clock does not move before the check. Going on to
    // the third step has brought the box to its end.
    QTest::newRow("still on its way") << "tween box new_x=200 duration=5"
                                      << "200 box";
}

void FlexQuestionRendererTest::supportStepsTakeBackWhatTheyDid()
{
    QFETCH(QString, lines);
    QFETCH(QString, shown);
    model::ActivityData data = question("1", {"1"});
    data.text = {"Words"};
    // The activity has a box of the same name at 500. The steps must act on the one of the
    // support, which stands at 0. The empty steps around the tested one give a place to come from
    // and to go on to.
    ShownPage page("level 1\nbox = label['other'](500, 0, 9 x 9)\nsupport\n"
                   "box = label['x'](0, 0, 100 x 40)\nstep\nstep\n" +
                       lines + "\nstep\n",
                   data);
    page.prepare().renderSupportInto(page.container);
    auto& steps = *page.renderer->supportController();
    const auto& items = page.parser->currentSupport->layout.displayItems;
    // Gives the place and the visible names as one text. The label "words" exists in one row
    // alone, hence the check before the lookup.
    const auto state = [&] {
        QString text = QString::number(render::shown(*items["box"])->x()) + ' ';
        QStringList names;
        for (const QString name : {"box", "words"}) {
            if (items.contains(name) && render::shown(*items[name])->isVisible())
                names << name;
        }
        return text + names.join(' ');
    };
    // Twice, since a step must not remember its last run.
    for (int round = 0; round < 2; ++round) {
        steps.next();
        steps.next();
        QCOMPARE(state(), shown);
        steps.back();
        steps.back();
        // Ten seconds are longer than the longest tween, so an animation that was left running
        // would have moved the box by now.
        page.clock.advance(10'000);
        QCOMPARE(state(), "0 box");
        // This time the step is taken back directly, while its tween has hardly begun, and not
        // after a further step has finished it.
        steps.next();
        steps.back();
        page.clock.advance(10'000);
        QCOMPARE(state(), "0 box");
    }
}

void FlexQuestionRendererTest::olderLabelsStandWhereTheyAreAsked_data()
{
    QTest::addColumn<QString>("parameters");
    QTest::addColumn<QString>("text");
    QTest::addColumn<bool>("isInGroup");
    QTest::newRow("text") << ""
                          << "word" << true;
    // Labels with html or a formula are not put into the group named as their parent, plain text
    // is.
    QTest::newRow("html") << "format=\"html\" textAlign=\"center\""
                          << "<b>word</b>" << false;
    QTest::newRow("formula") << "format=\"mathml\" verticalAlign=\"top\""
                             << "<math><mn>12</mn></math>" << false;
}

void FlexQuestionRendererTest::olderLabelsStandWhereTheyAreAsked()
{
    QFETCH(QString, parameters);
    QFETCH(QString, text);
    QFETCH(bool, isInGroup);
    ShownPage page("level 1\ng = group(0, 0, 400 x 300)\n");
    page.showLive();
    // The item is made by hand and not read from the file, with the same fields that the file
    // would fill.
    model::DisplayItem item("TextLabel");
    item.x = item.y = "20";
    item.width = "200";
    item.height = "80";
    item.parentName = "g";
    item.parameters = page.parser->parseParameters("fontColor=\"#FF0000\" " + parameters);
    display::Component* label = page.renderer->addOlderLabel(item, text);
    page.container.validateNow();
    QVERIFY(label);
    QCOMPARE(label->container() == page.item("g"), isInGroup);
    // The group stands at 0, 0, so the area is the same in the coordinates of the group and of the
    // page, whichever of them holds the label.
    const QImage picture = page.container.snapshot(QRectF(20, 20, 200, 80));
    int red = 0;
    for (int y = 0; y < picture.height(); ++y) {
        for (int x = 0; x < picture.width(); ++x)
            red += picture.pixelColor(x, y) == QColor(Qt::red);
    }
    QVERIFY2(red > 10, qPrintable(QString::number(red)));
    // A format that is not known gives no label but a null pointer, which callers have to expect.
    item.parameters["format"] = "song";
    QVERIFY(!page.renderer->addOlderLabel(item, text));
}

// Supplies main() with an application object, which the items and snapshots above need.
QTEST_MAIN(FlexQuestionRendererTest)
#include "FlexQuestionRendererTest.moc"
