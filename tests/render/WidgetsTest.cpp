/*
 * Tests how a page makes, fills, keeps and drops its widgets. TestWidget is registered under three
 * type names and writes the calls it receives into a log, so the order of calls can be compared as
 * a list of texts. As widgets may be kept from one page to the next, tests clear the log between
 * steps, and compare pointers to see whether they got the same object again. Other tests call the
 * flag, bracket and text helpers directly.
 */
#include "render/Flag.h"
#include "render/ShownPage.h"
#include "render/WidgetBase.h"
#include "render/WidgetTypes.h"

#include <QTest>

using render::WidgetBase;

// Writes into the list of its widget, so calls to either of them appear in one sequence.
struct TestSubType : render::SubType
{
    explicit TestSubType(QStringList& calls)
        : log(calls)
    {
    }
    void scale(double factor) { log << QString("scale %1").arg(factor); }
    void submission() { log << "submission"; }
    const render::SubTypeOperations& operations() const override
    {
        // Built once, as a copy of the base table with two more entries, so the operations of the
        // base class can still be called by name.
        static const auto table = render::SubTypeOperations(SubType::operations())
                                      .operation("scale", &TestSubType::scale)
                                      .operation("submission", &TestSubType::submission);
        return table;
    }
    QStringList& log;
};

// Writes down what it is given.
class TestWidget : public WidgetBase
{
public:
    explicit TestWidget(const render::WidgetSource& source)
        : WidgetBase(source)
    {
        // Counted here and in the destructor, so a test can tell a widget that was dropped from
        // one that is still kept.
        ++alive;
    }
    ~TestWidget() override { --alive; }

    void initialise() override
    {
        WidgetBase::initialise();
        // Taken at this moment because a layout may give the widget another width later.
        widthToDraw = width();
        log << "initialise";
        // Comes after the log entry, so calls to the subtype are found behind "initialise".
        callSubTypes();
    }
    // The first entry of the question's data serves as the answer. With no data this is an empty
    // text, not a missing answer.
    std::optional<QString> getAnswer() const override { return model().data.value(0); }
    void setCorrectAnswer(const QString& answer) override { log << "correct " + answer; }
    void setUserAnswer(const std::optional<QString>& answers) override
    {
        log << "user " + answers.value_or("none");
    }
    bool okToSubmit() const override { return true; }

    // Moves by itself, as a clock that makes room does.
    void wander(double x) { display::play(display::Tween{this, 1, {{"x", x}}}); }
    void setHour(int hour) { log << QString("hour %1").arg(hour); }
    void setDraggable(render::Flag isDraggable) { log << (isDraggable ? "draggable" : "fixed"); }
    void setWord(const QString& word) { log << "word " + word; }
    void setMonths(const QVariantList& months)
    {
        // The second element is itself a list; if it is absent, the joined text is empty.
        log << "months " + months.value(1).toStringList().join('|');
    }

    const display::PropertyTable& properties() const override
    {
        // Starts from the base properties, so position, scale and the like can be set by the same
        // table as the widget's own.
        static const auto table = display::PropertyTable(baseProperties())
                                      .setter("hour", &TestWidget::setHour)
                                      .setter("draggable", &TestWidget::setDraggable)
                                      .setter("word", &TestWidget::setWord)
                                      .setter("months", &TestWidget::setMonths)
                                      .operation("wander", &TestWidget::wander);
        return table;
    }

    // Shared by all tests of the program, so a widget left over from an earlier one would be
    // counted too.
    static inline int alive = 0;
    QStringList log;
    double widthToDraw = 0;

protected:
    render::SubType* subType() const override { return &m_subType; }

private:
    // Must stay below log, to which it is bound when it is constructed. Mutable because the const
    // subType() hands out a pointer that allows changes.
    mutable TestSubType m_subType{log};
};

class WidgetsTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void aPageDrivesItsWidgetInOrder();
    void theResultsPageTellsTheAnsweredWidget();
    void anAnsweredWidgetIsBroughtOut();
    void aWidgetsAnswerIsNoNumberOfAButton();
    void aWidgetOfOneQuestionIsMadeAnew();
    void otherWidgetsAreSharedWhileTheyAreUsed();
    void otherQuestionsFindNoSettings();
    void twoOfOneTypeStayTwo();
    void aKeptWidgetLooksAsNewOnEachPage_data();
    void aKeptWidgetLooksAsNewOnEachPage();
    void whatLiesBelowAWidgetCanBeTouched();
    void aListArrivesAsItsText();
    void supportPagesHaveWidgetsOfTheirOwn();
    void scaledWidgetsStandSideBySide_data();
    void scaledWidgetsStandSideBySide();
    void anUnknownWidgetLeavesThePageWhole();
    void aFlagIsOnForOneTextOnly();
    void filesCallTheSubtypeByName();
    void textsForWidgets();
};

void WidgetsTest::initTestCase()
{
    // Clock and PieChart ignore the source and so know nothing of a question. DragAndDrop passes
    // it on, which is why tests that need an answer use that type.
    const auto make = [] { return std::make_unique<TestWidget>(render::WidgetSource()); };
    render::registerWidget("Clock", make);
    render::registerWidget("PieChart", make);
    render::registerWidget("DragAndDrop", [](const render::WidgetSource& source) {
        return std::make_unique<TestWidget>(source);
    });
}

static TestWidget* widgetOf(ShownPage& page)
{
    // Null when the page could not make the widget.
    return page.item<TestWidget>("w");
}

static QString fileWith(const QString& type, const QString& parameters = {})
{
    // The level line comes first, so that section('\n', 1) can cut it off where the widget is
    // added to another file.
    return "level 1\nw = widget[" + type + "](10, 20, 300 x 200) " + parameters + "\n";
}

void WidgetsTest::aPageDrivesItsWidgetInOrder()
{
    ShownPage page(fileWith("DragAndDrop", "hour=3 set_months[0]=\"Jan, 'Feb'\" set_scaleX=\"0.5\""),
                   question("7", {"7"}, {"8"}));
    page.showLive();
    // The hour is set both before and after the user's answer, so a setter has to bear being
    // called twice. "initialise" comes last, when the settings are in place.
    QCOMPARE(widgetOf(page)->log,
             QStringList({"hour 3", "months Jan|Feb", "user none", "hour 3", "initialise"}));
    QCOMPARE(widgetOf(page)->scaleX(), 0.5);
    QCOMPARE(widgetOf(page)->width(), 300.0);
    widgetOf(page)->log.clear();
    // The widget answers 8 from its data while 7 is right. The wrong answer is what gets stored,
    // and the widget is then told the right one.
    QCOMPARE(page.submit(), "8");
    QCOMPARE(widgetOf(page)->log, QStringList("correct 7"));
    widgetOf(page)->log.clear();
    page.showResults("8");
    QVERIFY(widgetOf(page)->log.contains("user 8"));
    // The right answer has to come after the user's, also on the results page.
    QCOMPARE(widgetOf(page)->log.last(), "correct 7");
}

// Wherever it stands, for some show only then what was answered.
void WidgetsTest::theResultsPageTellsTheAnsweredWidget()
{
    // The clock stands before w, so a page that took its first widget for the answered one would
    // fail here.
    ShownPage page("level 1\nwidget[Clock](0, 0, 9 x 9)\n" + fileWith("DragAndDrop").section('\n', 1),
                   question("9", {"9"}, {"9"}));
    page.showResults("9");
    QCOMPARE(widgetOf(page)->log.last(), "correct 9");
}

// With its answer, which the press that shows it does not know; a box beside it was not marked.
void WidgetsTest::anAnsweredWidgetIsBroughtOut()
{
    ShownPage page(fileWith("DragAndDrop", "visible=\"false\"") +
                       "input[1](0, 0, 9 x 9)\nbutton['More'](0, 0, 9 x 9) action=\"click\"\nshow w\n"
                       "tween w new_hour=\"12\"\nend_handler\n",
                   question("9", {"9"}, {"9"}));
    page.showResults("9");
    // Nothing is tapped in this test: showing the results carries out the button's action by
    // itself.
    QVERIFY(page.isVisible("w"));
    // The answer may be told more than once; what counts is that the last time follows the action.
    // Without "hour 12" its index would be -1 and this check would pass, so the next line is
    // needed as well.
    QVERIFY(widgetOf(page)->log.lastIndexOf("user 9") > widgetOf(page)->log.indexOf("hour 12"));
    QVERIFY(widgetOf(page)->log.contains("hour 12"));
    QCOMPARE(page.box(0).text(), "");
}

void WidgetsTest::aWidgetsAnswerIsNoNumberOfAButton()
{
    // The stored 1 could also be read as the number of the page's only button. Its plain style
    // name shows that it was not marked as the answer.
    ShownPage page(fileWith("DragAndDrop") +
                       "again = button['Again'](0, 0, 9 x 9) action=\"click\"\nend_handler\n",
                   question("1", {"1"}, {"1"}));
    page.showResults("1");
    QCOMPARE(page.item<render::SkinnableButton>("again")->styleName(), ".button");
}

void WidgetsTest::aWidgetOfOneQuestionIsMadeAnew()
{
    ShownPage page(fileWith("DragAndDrop"), question("1", {"1"}, {"first"}));
    page.showLive();
    // A QPointer turns null when its object is deleted, so it can be checked after the widget has
    // gone.
    const QPointer<TestWidget> first = widgetOf(page);
    page.showResults("first");
    // The results of the same question are shown with the same widget; only another question calls
    // for a new one.
    QCOMPARE(widgetOf(page), first);
    page.data = question("2", {"2"}, {"second"});
    page.showLive();
    QCOMPARE(widgetOf(page)->getAnswer(), std::optional<QString>("second"));
    // Pending deletions are carried out first, or the old widget could still be alive when it is
    // checked.
    ShownPage::deleteNow();
    QVERIFY(!first);
}

void WidgetsTest::otherWidgetsAreSharedWhileTheyAreUsed()
{
    ShownPage page(fileWith("Clock"));
    page.showLive();
    const QPointer<TestWidget> clock = widgetOf(page);
    // A page with no widgets at all leaves the kept clock alone. Further down, a page with another
    // type of widget lets it go, and the pie chart is then the only one alive.
    page.specification = "level 1\n";
    page.showLive();
    ShownPage::deleteNow();
    QVERIFY(clock);
    page.specification = fileWith("Clock");
    page.showLive();
    QCOMPARE(widgetOf(page), clock);
    page.specification = fileWith("PieChart");
    page.showLive();
    ShownPage::deleteNow();
    QVERIFY(!clock);
    QCOMPARE(TestWidget::alive, 1);
}

// They are drawn at random, so no file can count on what was set before.
void WidgetsTest::otherQuestionsFindNoSettings()
{
    const QString clock = fileWith("Clock").section('\n', 1);
    // The same clock stands under three headings, so the widget is there whichever level and
    // subtype is chosen.
    ShownPage page("level 1\n" + clock + "type 2\n" + clock + "level 2\n" + clock);
    // Shows the page before and after the change and tells whether the widget is still the same
    // object.
    const auto isKept = [&](auto change) {
        page.showLive();
        const TestWidget* before = widgetOf(page);
        change();
        page.showLive();
        return widgetOf(page) == before;
    };
    // The changes add up, as data is not restored between them; this is why the third sets the
    // subtype back to 1. A new guid alone keeps the widget, while another subtype, level or
    // activity does not.
    QVERIFY(isKept([&] { page.data.guid = "another"; }));
    QVERIFY(!isKept([&] { page.data.subtype = 2; }));
    QVERIFY(!isKept([&] {
        page.data.subtype = 1;
        page.data.level = 2;
    }));
    QVERIFY(!isKept([&] { page.activityId = 2; }));
}

void WidgetsTest::twoOfOneTypeStayTwo()
{
    // Were one object handed out for both names, it could stand in one place only, and one of the
    // two positions would be wrong. The second round checks this again with what the first page
    // left behind.
    ShownPage page(fileWith("Clock", "cache=\"false\"") + "other = widget[Clock](400, 20, 300 x 200)\n");
    for (int number = 1; number <= 2; ++number) { // of the question
        page.showLive();
        QCOMPARE(widgetOf(page)->x(), 10.0);
        QCOMPARE(page.item("other")->x(), 400.0);
    }
}

void WidgetsTest::aKeptWidgetLooksAsNewOnEachPage_data()
{
    QTest::addColumn<QString>("change");
    // Each change becomes the action of a button. The last one starts a tween of the widget's own,
    // which goes on after the tap.
    for (const char* change :
         {"hide w", "move w (500, 400)", "scale w 2", "tween w new_enabled=\"false\"",
          "tween w new_alpha=\"0.3\"", "tween w new_scaleX=\"0.5\"", "tween w new_rotation=45",
          "tween w new_color=\"#FF0000\"", "tween w new_glow=\"true\"", "tween w new_depth=3",
          "tween w new_includeInLayout=\"false\"", "tween w call_wander=500"})
        QTest::newRow(change) << change;
}

void WidgetsTest::aKeptWidgetLooksAsNewOnEachPage()
{
    QFETCH(QString, change);
    ShownPage page(fileWith("Clock") + "go = button['go'](0, 500, 90 x 50) action=\"click\"\n" + change +
                       "\nend_handler\n",
                   question("1", {"1"}));
    // Gathers the base properties by name, so a property added to that table later is compared
    // too.
    const auto looks = [&] {
        QVariantMap values;
        for (const QString& name : display::DisplayObject::baseProperties().names())
            values[name] = widgetOf(page)->properties().get(*widgetOf(page), name);
        return values;
    };
    page.showLive();
    const TestWidget* kept = widgetOf(page);
    const QVariantMap asNew = looks();
    for (const bool isLive : {true, false}) {
        page.tap(*page.item("go"));
        page.clock.advance(500);
        // Makes sure the change had an effect; otherwise the comparison below would prove nothing.
        QVERIFY(looks() != asNew);
        isLive ? page.showLive() : page.showResults("1");
        // A tween that outlived the old page would have moved the widget by now.
        page.clock.advance(500);
        QCOMPARE(widgetOf(page), kept);
        QCOMPARE(looks(), asNew);
    }
}

void WidgetsTest::whatLiesBelowAWidgetCanBeTouched()
{
    // The widget covers the button, but nothing is drawn in it yet, so the tap goes through.
    ShownPage page(fileWith("PieChart") + "below = button['7'](50, 60, 60 x 40) action=\"click\"\n");
    page.showLive();
    int taps = 0;
    connect(page.item("below"), &display::DisplayObject::tapped, this, [&] { ++taps; });
    page.tap(*page.item("below"));
    QCOMPARE(taps, 1);
    widgetOf(page)->graphics().beginFill(Qt::red);
    // The widget stands at (10, 20), so the square reaches to (110, 120) on the page. The middle
    // of the button, (80, 80), lies under it and the tap no longer arrives.
    widgetOf(page)->graphics().drawRect(0, 0, 100, 100);
    page.tap(*page.item("below"));
    QCOMPARE(taps, 1);
}

void WidgetsTest::aListArrivesAsItsText()
{
    // A range gives a list even for one entry. It reaches the setter as text joined by commas, so
    // "3" can be read as a number and, further down, "true" as a flag.
    ShownPage page(fileWith("Clock", "set_hour=\"data[0..0]\""), question("1", {"1"}, {"3", "true"}));
    page.showLive();
    QCOMPARE(widgetOf(page)->log[0], "hour 3");
    widgetOf(page)->log.clear();
    page.specification = fileWith("Clock", "set_word=\"data[0..1]\"");
    page.showLive();
    QCOMPARE(widgetOf(page)->log[0], "word 3,true");
    widgetOf(page)->log.clear();
    page.specification = fileWith("Clock", "set_draggable=\"data[1..1]\"");
    page.showLive();
    QCOMPARE(widgetOf(page)->log[0], "draggable");
    widgetOf(page)->log.clear();
    // This list contains itself. Its text follows it one level down and leaves the next place
    // empty, hence the comma at the end.
    page.specification = "x = [1, 2]\nx.push(x)\n" + fileWith("Clock", "set_word=\"x\"");
    page.showLive();
    QCOMPARE(widgetOf(page)->log[0], "word 1,2,1,2,");
}

void WidgetsTest::supportPagesHaveWidgetsOfTheirOwn()
{
    ShownPage page(fileWith("Clock") + "support\n" + fileWith("Clock").section('\n', 1),
                   question("7", {"7"}));
    page.showLive();
    const TestWidget* live = widgetOf(page);
    page.prepare().renderSupportInto(page.container);
    // Read from the layout of the support page, because item() searches the activity's layout
    // only.
    const auto* widget = render::shownAs<TestWidget>(*page.parser->currentSupport->layout.widgets.front());
    QVERIFY(widget != live);
    // Unlike a live page, a support page tells the right answer, and does so before the widget is
    // initialised.
    QCOMPARE(widget->log, QStringList({"user none", "correct 7", "initialise"}));
}

void WidgetsTest::scaledWidgetsStandSideBySide_data()
{
    QTest::addColumn<QString>("scale");
    QTest::newRow("by its name") << "scaleX=\"0.5\"";
    QTest::newRow("handed over") << "set_scaleX=\"0.5\"";
}

void WidgetsTest::scaledWidgetsStandSideBySide()
{
    QFETCH(QString, scale);
    // Scaled by a half, 300 becomes 150, so after the gap of 10 the second widget stands at 160.
    // It still draws for its full 300. In this row width() gives the scaled 150, whereas a widget
    // standing free keeps 300.
    ShownPage page("level 1\nrow = hgroup(0, 0, 700 x 200) gap=10\n"
                   "widget[Clock](0, 0, 300 x 200) in row " +
                   scale + "\nw = widget[PieChart](0, 0, 300 x 200) in row " + scale);
    for (int shown = 1; shown <= 2; ++shown) { // the second time with the kept widgets
        page.showLive();
        QCOMPARE(widgetOf(page)->widthToDraw, 300.0);
        QCOMPARE(widgetOf(page)->x(), 160.0);
        QCOMPARE(widgetOf(page)->width(), 150.0);
    }
}

void WidgetsTest::anUnknownWidgetLeavesThePageWhole()
{
    // No widget is registered under this name. The page notes that in the trace, leaves the widget
    // out and goes on with the label.
    ShownPage page(fileWith("Abacus") + "word = label['x'](0, 0, 50 x 50)\n");
    page.showLive();
    QVERIFY(page.trace.contains("FlexQuestionRenderer.renderWidgets() - unknown widget type \"Abacus\""));
    QVERIFY(page.item("word"));
    QVERIFY(!page.item("w"));
}

void WidgetsTest::aFlagIsOnForOneTextOnly()
{
    TestWidget widget({});
    // Only the exact text "true" and a real true switch on. Capitals, "1", the number 1, an empty
    // text and "yes" all switch off.
    for (const QVariant& value : QVariantList{"true", "TRUE", "1", 1.0, "", "yes", true})
        widget.properties().set(widget, "draggable", value);
    QCOMPARE(widget.log,
             QStringList({"draggable", "fixed", "fixed", "fixed", "fixed", "fixed", "draggable"}));
}

void WidgetsTest::filesCallTheSubtypeByName()
{
    ShownPage page(fileWith("PieChart", "callSubType=\"[scale; 2]\""));
    page.showLive();
    TestWidget& widget = *widgetOf(page);
    // The call from the file comes twice after "initialise", so an operation of a subtype must
    // bear being repeated. The blank before the 2 does no harm.
    QCOMPARE(widget.log.mid(widget.log.indexOf("initialise")),
             QStringList({"initialise", "scale 2", "scale 2"}));
    widget.log.clear();
    // One call in four texts comes through. The surplus "now" is ignored and the second bracket is
    // not carried out; "destroy" is no operation, "wide" is no number, and a text without brackets
    // is only reported in the trace.
    for (const QString call : {"[submission;now][scale;1]", "[destroy]", "[scale;wide]", "submission"})
        widget.properties().call(widget, "subTypeMethod", call);
    QCOMPARE(widget.log, QStringList("submission"));
    QVERIFY(page.trace.last().endsWith("check your parameters:submission"));
}

void WidgetsTest::textsForWidgets()
{
    // The blank before b is dropped but the one before c is kept, and the last bracket yields
    // nothing. The expected lists hold exactly this, so the blank in " c" is no slip.
    QCOMPARE(WidgetBase::matchBracketArrayString("[a; b; c][d;1.5] [x+y]"),
             QList<QStringList>({{"a", "b", " c"}, {"d", "1.5"}}));
    // The other letters are made small as well.
    QCOMPARE(WidgetBase::toUpperCaseFirstLetter("bLUE"), "Blue");
    const auto field = WidgetBase::createTextField("word");
    QCOMPARE(QSizeF(field->width(), field->height()), QSizeF(100, 30));
    QCOMPARE(field->styleNumber("fontSize"), 20.0);
}

QTEST_MAIN(WidgetsTest)
#include "WidgetsTest.moc"
