/*
 * Runs tween lines through the click of one button and checks what was played, what was set at
 * once and what undo() restores. file() puts the lines under a fixed set of items and holdSymbol()
 * gives the movie its inner parts, which has to happen before the click. Animations are read from
 * the log of the stage, frame runs from the log of the symbol while the test moves the page's
 * clock forward by hand.
 */
#include "Page.h"

#include <QTest>

using namespace model;

class TweenTest : public QObject
{
    Q_OBJECT

    // A page whose button runs the given tween lines.
    static QString file(const QString& lines)
    {
        // The lines go last, so they become the handler of the button go. The items start at x 10
        // or 0, which the expected values build on.
        return "level 1\n"
               "label = label['a'](10, 0, 5 x 5)\n"
               "group = group(10, 0, 5 x 5)\n"
               "star = movie[star](10, 0)\n"
               "other = button['o'](10, 0, 5 x 5)\n"
               "clock = widget[Clock](0, 0, 5 x 5)\n"
               "box = input[1](0, 0, 5 x 5)\n"
               "go = button['go'](0, 0, 5 x 5) action=\"click\"\n" +
               lines;
    }

    // The movie gets a symbol with four frames and two named children. The result is shared, so a
    // test can read the symbol's log even after the page has been entered anew.
    static std::shared_ptr<FakeObject> holdSymbol(Page& page)
    {
        const auto symbol = std::make_shared<FakeObject>();
        const auto part = std::make_shared<FakeObject>();
        const auto text = std::make_shared<FakeObject>();
        symbol->properties = {{"id", "symbol"}, {"width", 9}, {"totalFrames", 4}};
        part->properties = {{"id", "part"}, {"x", 1}, {"width", 2}, {"color", 3}};
        text->textField = true;
        page.drawn("star").instance = symbol;
        page.drawn("star").children = {{"part", part}, {"text", text}};
        return symbol;
    }

private slots:
    void animatesOrSets_data()
    {
        QTest::addColumn<QString>("lines");
        QTest::addColumn<QString>("played");
        QTest::addColumn<QString>("item");
        QTest::addColumn<QString>("property");
        QTest::addColumn<QString>("value");
        // The defaults compare the id of the label with itself, for rows where only the played
        // animations matter.
        const auto row = [](const char* name, const char* lines, const char* played,
                            const char* item = "label", const char* property = "id",
                            const char* value = "label") {
            QTest::newRow(name) << lines << played << item << property << value;
        };
        row("label", "tween label new_x=20 duration=\"0.5\"", "label x=20 in 0.5");
        // Only a plus makes a value relative: "-20" is a position, while "+20" in the next row
        // gives 10 + 20 = 30.
        row("no duration", "tween group new_x=\"-20\"", "group x=-20 in 0.01", "group", "x", "-20");
        row("further", "tween label new_x=\"+20\"", "label x=30 in 0.01");
        row("a button further", "tween other new_x=\"+20\"", "", "other", "x", "30");
        row("a part further", "tween star.part new_x=\"+2.5\"", "part x=3.5 in 0.01");
        row("a text with a plus", "tween box new_text=\"+5\"", "", "box", "text", "+5");
        // Values are worked out before anything plays, so the second step has to start from the
        // end of the first: 10, 15, 20.
        row("further and further",
            "tween sequence\ntween label new_x=\"+5\"\ntween label new_x=\"+5\"\ntween execute",
            "label x=15 in 0.01, label x=20 in 0.01");
        row("visible at once", "tween group new_visible=\"false\"", "", "group", "visible", "false");
        row("style of a button", "tween other new_styleName=\".big\"", "", "other", "styleName", ".big");
        row("answer box shown", "tween box new_visible=\"0\"", "", "box", "visible", "false");
        row("answer box emptied", "tween box new_text=\"true\"", "", "box", "text", "");
        row("answer box filled", "tween box new_text=12", "", "box", "text", "12");
        row("part", "tween star.part new_x=7", "part x=7 in 0.01");
        // A new width goes to the symbol as well as to the part, as two separate animations.
        row("part and symbol", "tween star.part new_width=7", "symbol width=7 in 0.01;part width=7 in 0.01");
        row("colour", "tween star.part new_color=\"#ff\"", "part color=255 in 0.01");
        row("no colour", "tween star.part new_color=12", "part color=0 in 0.01");
        row("variable", "name = 'label'\ntween name new_x=20", "label x=20 in 0.01");
        row("unknown target", "tween nobody new_x=20", "");
        row("sequence", "tween sequence\ntween label new_x=1\ntween group new_x=2 duration=1\ntween execute",
            "label x=1 in 0.01, group x=2 in 1");
        // A flash plays to the new value and then back to the one before, here 2 and 10.
        row("flash", "tween flash\ntween group new_x=2\ntween execute",
            "group x=2 in 0.01, group x=10 in 0.01");
        row("flash of a part", "tween flash\ntween star.part new_x=7 duration=1\ntween execute",
            "part x=7 in 1, part x=1 in 1");
        row("flash of a symbol's size", "tween flash\ntween star new_width=7 duration=1\ntween execute",
            "star width=7 in 1, star width=0 in 1");
        row("flash of a part's size", "tween flash\ntween star.part new_width=7 duration=1\ntween execute",
            "symbol width=7 in 1, symbol width=9 in 1, part width=7 in 1, part width=2 in 1");
        row("execute without a sequence", "tween execute", "");
    }

    void animatesOrSets()
    {
        QFETCH(QString, lines);
        QFETCH(QString, item);
        QFETCH(QString, property);
        Page page(file(lines));
        const auto symbol = holdSymbol(page);
        page.button("go").click();
        // Semicolons separate animations played on their own; commas stand within one sequence.
        QTEST(page.stage.log.join(';'), "played");
        QTEST(page.drawn(item).text(property), "value");
    }

    void undoPutsValuesBack()
    {
        Page page(file("tween label new_x=20 new_alpha=0"));
        page.drawn("label").properties["alpha"] = 1;
        page.button("go").click();
        QCOMPARE(page.drawn("label").text("x"), "20");
        page.button("go").actions[0]->undo();
        // The x of 10 and the alpha of 1 set above, written without a gap.
        QCOMPARE(page.drawn("label").text("x") + page.drawn("label").text("alpha"), "101");
    }

    void callsOnlyWidgets()
    {
        // The same call on a label must leave no entry in its log.
        Page page(file("tween clock call_setTime=\"'3:30'\"\ntween label call_setTime=1"));
        page.button("go").click();
        QCOMPARE(page.drawn("clock").log, QStringList{"setTime(3:30)"});
        QVERIFY(page.drawn("label").log.isEmpty());
    }

    void frames_data()
    {
        QTest::addColumn<QString>("run");
        QTest::addColumn<int>("milliseconds");
        QTest::addColumn<QString>("shown");
        // The first frame appears twice, once at the click and once at the first tick.
        QTest::newRow("from 1 to 3") << "1,3" << 1000 << "1 1 2 3";
        // The third number is the time between frames: 250 holds two ticks of 100, which show 5
        // and 6 after the 5 of the click.
        QTest::newRow("interval") << "5,10,100" << 250 << "5 5 6";
        // Runs on to 4, the totalFrames that holdSymbol() gives the symbol.
        QTest::newRow("without a count, to the last frame") << "2" << 10'000 << "2 2 3 4";
    }

    void frames()
    {
        QFETCH(QString, run);
        QFETCH(int, milliseconds);
        Page page(file("tween star new_gotoAndPlay=\"'" + run + "'\""));
        const auto symbol = holdSymbol(page);
        page.button("go").click();
        page.clock.advance(milliseconds);
        QTEST(symbol->log.join(' '), "shown");
    }

    void framesEndWithThePageAndWithTheNextRun()
    {
        Page page(file("tween star new_gotoAndPlay=\"'1,100'\""));
        auto symbol = holdSymbol(page);
        page.button("go").click();
        page.clock.advance(80);
        page.button("go").click();
        page.clock.advance(40);
        // The first run shows 1 1 2 and the second starts over with 1 1. Had the first gone on, a
        // 3 would appear among them.
        QCOMPARE(symbol->log.join(' '), "1 1 2 1 1");
        page.parser.enterPage(1, 1);
        page.clock.advance(1000);
        // Still five entries after a long wait: entering the page has ended the run.
        QCOMPARE(symbol->log.size(), 5);
    }
};

QTEST_GUILESS_MAIN(TweenTest)
#include "TweenTest.moc"
