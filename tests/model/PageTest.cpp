/*
 * Plays small pages, written in the activity language, through taps, drags, answers and display
 * actions, then checks the fake display, the symbols and the trace. A test that needs a page
 * builds its own from a text, so only the static Trace options outlive a test. Drags go through
 * drag(), which tap() reuses with an unchanged position, and lying() reads the outcome from both
 * ends of the link between button and target. A function ending in _data supplies the rows for the
 * test of the same name.
 */
#include "Page.h"

#include "model/actions/DataActions.h"
#include "model/actions/DisplayActions.h"
#include "model/language/Keywords.h"

#include <QTest>

using namespace model;

// What happens on a page while the student works with it.
class PageTest : public QObject
{
    Q_OBJECT

    static QString dragPage()
    {
        // Each target is 40 wide and high, so t covers 100 to 139 on both axes. The home of near
        // begins at y 146, just below t without touching it.
        return "level 1\n"
               "t = button['t'](100, 100, 40 x 40) action=\"drop\"\n"
               "u = button['u'](200, 100, 40 x 40) action=\"drop\"\n"
               "a = button['a'](100, 300, 40 x 40) action=\"drag\"\n"
               "b = button['b'](200, 300, 40 x 40) action=\"drag\"\n"
               "near = button['n'](98, 146, 40 x 40) action=\"drag\"\n";
    }

    // The order matters: the new position is written straight to the drawn object between the two
    // calls, and dragStop() judges the button by where it then lies.
    static void drag(Page& page, const QString& name, int x, int y)
    {
        page.button(name).dragStart();
        page.drawn(name).properties["x"] = x;
        page.drawn(name).properties["y"] = y;
        page.button(name).dragStop();
    }

    // A tap is a drag that ends where it began: the drawn coordinates are read and written back
    // unchanged.
    static void tap(Page& page, const QString& name)
    {
        drag(page, name, page.drawn(name).text("x").toInt(), page.drawn(name).text("y").toInt());
    }

    // The link is kept on both sides, droppedItem at the target and droppedOn at the button. A
    // mismatch comes back as text, so the comparison fails with a readable reason; "-" means an
    // empty target.
    static QString lying(Page& page, const QString& target)
    {
        const DisplayItem* item = page.button(target).droppedItem;
        if (item && item->droppedOn != &page.button(target))
            return "half a link";
        return item ? item->id() : "-";
    }

private slots:
    // The actions of the page shown reach its own items, whatever stands further down in the file.
    void tapsRunTheBlocksOfTheirHandler()
    {
        // In type 1 the counter @x starts at 0, and x reads it too. The first tap makes it 1 and
        // hides dot[1], the second makes it 2 and hides dot[2], and the third finds 2 < 2 false
        // and runs the else block.
        Page page("level 1\n"
                  "type 1\n"
                  "g = group(0, 0, 50 x 50) border=1\n"
                  "for i in 1..3\n  dot[i] = label['*'](i * 10, 0, 5 x 5)\nend\n"
                  "b = button['More'](0, 0, 80 x 40) action=\"click\"\n"
                  "  if @x < 2\n"
                  "    @x = @x + 1\n"
                  "    hide dot[x]\n"
                  "    highlight g\n"
                  "  else\n"
                  "    show dot[1]\n"
                  "    answer 0 is x\n"
                  "  end\n"
                  "end_handler\n"
                  "initialisation\n"
                  "@x = 0\n"
                  "support\nstep\nhide dot[1]\n"
                  "type 2\n"
                  "dot[1] = label['other'](0, 0, 5 x 5)\n"
                  "b = button['B'](0, 0, 80 x 40) action=\"click\"\nhide dot[1]");
        const auto border = std::make_shared<FakeObject>();
        page.activity->layout.groups[0]->border = border;
        const auto visible = [&] {
            return page.drawn("dot[1]").text("visible") + ' ' + page.drawn("dot[2]").text("visible");
        };
        page.button("b").click();
        QCOMPARE(visible(), "false true");
        QCOMPARE(border->text("styleName"), ".borderContainerBlue");
        page.button("b").click();
        QCOMPARE(visible(), "false false");
        QCOMPARE(page.value("@x"), "2");
        page.button("b").click();
        QCOMPARE(visible(), "true false");
        QCOMPARE(page.parser.resolver.providedAnswers[0], "2");

        auto* other = page.parser.enterPage(1, 2)->activity;
        QCOMPARE(other->layout.buttons[0]->actions.size(), size_t(1)); // not lost to the support step above
    }

    void dragging_data()
    {
        QTest::addColumn<QStringList>("moves"); // NAME X Y, or NAME for a tap
        QTest::addColumn<QString>("onTargets");
        QTest::addColumn<QString>("placeOfA");
        // At 110,90 the button overlaps t, so it snaps to the corner of t at 100,100.
        QTest::newRow("onto a target") << QStringList{"a 110 90"} << "a -"
                                       << "100,100";
        QTest::newRow("beside all targets") << QStringList{"a 400 400"} << "- -"
                                            << "100,300";
        QTest::newRow("tap fills the first empty target") << QStringList{"b", "a"} << "b a"
                                                          << "200,100";
        QTest::newRow("tap with all targets full") << QStringList{"b", "near", "a"} << "b near"
                                                   << "100,300";
        QTest::newRow("tap on a placed one sends it home") << QStringList{"a", "a"} << "- -"
                                                           << "100,300";
        // b lands on the occupied t, and a, now displaced, goes back to its home at 100,300.
        QTest::newRow("takes the place of another") << QStringList{"a", "b 100 100"} << "b -"
                                                    << "100,300";
        QTest::newRow("from target to target") << QStringList{"a", "b 200 100", "a 200 100"} << "- a"
                                               << "200,100";
        QTest::newRow("off the target") << QStringList{"a", "a 400 400"} << "- -"
                                        << "100,300";
        // Close to its home, but it lay on a target: no tap, which would fill a second one.
        QTest::newRow("a little off its target") << QStringList{"near", "near 98 142"} << "- -"
                                                 << "100,300";
        // Ten units on both axes already make a drag, which here ends on no target. The nine of
        // the next row still count as a tap, and that sends a to t.
        QTest::newRow("just no tap") << QStringList{"a 110 310"} << "- -"
                                     << "100,300";
        QTest::newRow("just a tap") << QStringList{"a 109 309"} << "a -"
                                    << "100,100";
    }

    void dragging()
    {
        // One page lives through the moves of a row, so a move starts from what the earlier ones
        // left.
        QFETCH(QStringList, moves);
        Page page(dragPage());
        for (const QString& move : moves) {
            const QStringList words = move.split(' ');
            if (words.size() == 1)
                tap(page, words[0]);
            else
                drag(page, words[0], words[1].toInt(), words[2].toInt());
        }
        QTEST(lying(page, "t") + ' ' + lying(page, "u"), "onTargets");
        QTEST(page.drawn("a").text("x") + ',' + page.drawn("a").text("y"), "placeOfA");
    }

    void overlaps_data()
    {
        QTest::addColumn<QRect>("dragged");
        QTest::addColumn<QString>("target");
        QTest::newRow("inside") << QRect(110, 110, 5, 5) << "t";
        // The last column of a QRect is x + width - 1: this one ends at 99, just short of t at
        // 100.
        QTest::newRow("touches an edge") << QRect(60, 100, 40, 40) << "-";
        // Covers 61 to 100 on both axes and shares the single point 100,100 with t, which is too
        // little. The next row adds 101,100 and hits.
        QTest::newRow("one point") << QRect(61, 61, 40, 40) << "-";
        QTest::newRow("two points") << QRect(62, 61, 40, 40) << "t";
        QTest::newRow("above") << QRect(100, 40, 140, 50) << "-";
        // Columns 135 to 204 overlap t and u by five each, 135 to 139 and 200 to 204; t, the
        // earlier one, wins.
        QTest::newRow("between, nearer the second") << QRect(135, 100, 70, 40) << "t";
        QTest::newRow("wide over both, the first wins") << QRect(90, 100, 160, 40) << "t";
    }

    void overlaps()
    {
        QFETCH(QRect, dragged);
        Page page(dragPage());
        const Button* target = page.activity->layout.dropTargetFor(dragged);
        QTEST(target ? target->id() : "-", "target");
    }

    // The bound on loops is one for each tap, not for the whole life of the page.
    void loopsRunAtEveryTap()
    {
        Page page("level 1\nb = button['b'](0, 0, 1 x 1) action=\"click\"\n"
                  "for i in 1..40000\nn = i\nend\nend_handler");
        for (int tap = 0; tap < 4; ++tap) {
            // Without this reset the 40000 of the tap before would hide a loop that never ran.
            page.parser.symbols.put("n", "0");
            page.button("b").click();
            QCOMPARE(page.value("n"), "40000");
        }
    }

    // What no line of a file gives any more still works for those who build it by hand.
    void olderFormsOfLines()
    {
        Page page("level 1\nc[1] = widget[Clock](0, 0, 9 x 9)");
        page.parser.mode = Mode::Parsing;
        // All three conditions hold, so x must become 5 each time. The operators and unclosed
        // brackets inside the operands have to be compared as plain text, not taken apart.
        for (const auto& [left, comparison, right] :
             {std::tuple("1", "<", "2"), {"a && b", "==", "a && b"}, {"(a || b", "!=", "(c"}}) {
            page.parser.symbols.put("x", "0");
            addIfStatement(page.parser, {{}, left, comparison, right});
            // The step goes into the scope that the if has just opened; addEnd() closes it before
            // x is read.
            page.parser.currentScope()->addStep(std::make_shared<AssignmentAction>(page.parser, "x", "5"));
            addEnd(page.parser, {});
            QCOMPARE(page.value("x"), "5");
        }
        addWidgetMethodCall(page.parser, {{}, "c[1]", "reset"});
        QCOMPARE(page.drawn("c[1]").log.size(), 1);
        QVERIFY(page.drawn("c[1]").log[0].startsWith("reset("));
    }

    void fontsReachLabelsAndButtons()
    {
        FakeObject label;
        // The parts are weight, size and family, and a family name with blanks stays whole. A
        // label gets three separate properties, while asStyle() joins them into one text.
        const DisplayFont font = DisplayFont::parse("bold, 18, Times New Roman");
        font.setStyleForLabel(label);
        QCOMPARE(label.text("fontFamily") + label.text("fontSize") + label.text("fontWeight"),
                 "Times New Roman18bold");
        QCOMPARE(font.asStyle(), "fontFamily: Times New Roman;  fontSize: 18; fontWeight: bold;");
    }

    void debugOptionsAreReplacedAsAWhole()
    {
        // traceEnable is static, so it must be reset even when a failed QVERIFY leaves the test
        // early.
        const QScopeGuard quiet([] { Trace::traceEnable = false; });
        Trace::traceEnable = true;
        Trace::setDebugOptions({"moves"});
        // This switches moves off, yet currentDebugOptions() goes on listing it until
        // clearCategories().
        Trace::setDebugOptions({"hides"});
        QVERIFY(Trace::isOn("hides") && !Trace::isOn("moves"));
        QStringList known = Trace::currentDebugOptions();
        known.sort();
        QCOMPARE(known, (QStringList{"hides", "moves"}));
        Trace::clearCategories();
        QVERIFY(Trace::currentDebugOptions().isEmpty());
    }

    void boxesLeadToTheirItems()
    {
        Page page("level 1\na = input[1](0, 0, 9 x 9)\nw = input[2](0, 0, 9 x 9) working=\"true\"");
        const Input* box = page.activity->inputs.front();
        QCOMPARE(page.activity->findInput(box->displayObject.get()), box);
        QCOMPARE(page.activity->findInput(nullptr), nullptr);
    }

    void keypadLettersAreFoundInMarkup()
    {
        Page page("level 1\npronumerals [x, 2y, <i>z</i>, x]");
        // Only the letter counts: 2y gives y, the markup around z goes, and the second x adds
        // nothing.
        QCOMPARE(page.parser.currentLevel->pronumerals, (QStringList{"x", "y", "z"}));
    }

    void aDragCanBeTakenBack()
    {
        Page page(dragPage());
        drag(page, "a", 110, 90);
        model::Button& button = page.button("a");
        const QString resting = page.drawn("a").text("x");
        // This drag is broken off without a dragStop(). The button must get back the x it had on t
        // and keep its link to that target.
        button.dragStart();
        page.drawn("a").properties["x"] = 300;
        button.returnToOriginalPosition();
        QCOMPARE(page.drawn("a").text("x"), resting);
        QVERIFY(button.droppedOn);
    }

    // The bound counts what a loop holds, and all loops of a tap together; the next tap starts anew.
    void endlessWorkIsGivenUp()
    {
        // One nest alone would make 300 * 300 = 90000 passes of two assignments, and the handler
        // holds it twice.
        const QString loop = "for i in 1..300\nfor j in 1..300\nn = n + 1\nm = n\nend\nend\n";
        Page page("level 1\nb = button['b'](0, 0, 1 x 1) action=\"click\"\n" + loop + loop +
                  "end_handler\nc = button['c'](0, 0, 1 x 1) action=\"click\"\nif 1 == 1\nn = 7\nend");
        page.parser.symbols.put("n", "0");
        page.button("b").click();
        const int counted = page.value("n").toInt();
        // n grows by one a pass, so it shows how far the work came: well short of the 90000 of the
        // first nest. The single message below covers both nests.
        QVERIFY2(counted > 30'000 && counted < 50'000, qPrintable(page.value("n")));
        QCOMPARE(page.trace.filter("gave up after the work").size(), 1);
        page.button("c").click();
        QCOMPARE(page.value("n"), "7");
    }

    void answerButtons()
    {
        // index counts from 1 and providedAnswers from 0, so index=3 fills place 2; without an
        // index the answer goes to place 0.
        Page page("level 1\n"
                  "a = button['a'](0, 0, 1 x 1) action=\"answer\" value=\"V\" index=3\n"
                  "b = button['b'](0, 0, 1 x 1) action=\"answer\" value=\"W\"\n"
                  "c = button['c'](0, 0, 1 x 1) action=\"answer\" value=\"X\" index=1000000000\n"
                  "d = button['d'](0, 0, 1 x 1) action=\"answer\" value=\"Y\" index=0\n");
        // b is pressed after d, so place 0 must end with W whatever the index 0 of d does.
        for (const char* name : {"d", "c", "b", "a"})
            page.button(name).answer();
        QCOMPARE(page.parser.resolver.providedAnswers.value(2), "V");
        QCOMPARE(page.parser.resolver.providedAnswers.value(0), "W");
        // The huge index of c must not stretch the list to its size.
        QVERIFY(page.parser.resolver.providedAnswers.size() <= 100);
        QCOMPARE(page.drawn("a").text("styleName"), ".selectedButton");
        QCOMPARE(page.drawn("b").text("styleName"), ".button");
    }

    void displayActionsAndTheirUndo()
    {
        Page page("level 1\na = group(10, 20, 30 x 40)");
        PageLayout& layout = page.activity->layout;
        const auto state = [&] {
            const FakeObject& a = page.drawn("a");
            return QStringList{a.text("x"), a.text("y"), a.text("width"), a.text("height"), a.text("visible")}
                .join(' ');
        };
        // The sign makes x relative, while 200 is a position: two runs take x from 10 over 20 to
        // 30 and leave y at 200.
        MoveAction move(page.parser, layout, "a", "+10", "200");
        move.execute();
        move.execute();
        QCOMPARE(state(), "30 200 30 40 true");
        // One undo() takes back the last run only, to the 20 it started from and not to the 10 of
        // the file.
        move.undo();
        QCOMPARE(state(), "20 200 30 40 true");
        ScaleAction scale(page.parser, layout, "a", 2.5);
        scale.execute();
        QCOMPARE(state(), "20 200 75 100 true");
        scale.undo();
        QCOMPARE(state(), "20 200 30 40 true");
        HideAction hide(page.parser, layout, "a");
        hide.execute();
        QCOMPARE(state(), "20 200 30 40 false");
        hide.undo();
        QCOMPARE(state(), "20 200 30 40 true");

        // An unknown name and an item without its display object must each leave just a trace
        // line. forgetDisplay() comes last because the item has nothing to read its state from
        // afterwards.
        page.trace.clear();
        HideAction(page.parser, layout, "nobody").execute();
        page.activity->forgetDisplay();
        HideAction(page.parser, layout, "a").execute();
        QCOMPARE(page.trace,
                 (QStringList{
                     "HideAction.execute() - I can't find display item 'nobody\" (resolved as \"nobody\")",
                     "HideAction.execute() - the displayObject field for item \"a\" is null!"}));
    }
};

QTEST_GUILESS_MAIN(PageTest)
#include "PageTest.moc"
