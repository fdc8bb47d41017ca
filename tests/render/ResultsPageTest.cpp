/*
 * Plays small pages written as level text through a round trip: show the page live, tap buttons or
 * type, submit, then show the results from the text that came out and compare styles, texts,
 * places and visibility. The rows of a data slot supply the level, the touches and the expected
 * text to the test of the same name. Two tests skip the live part and begin at a stored text. One
 * page object serves both halves, so what it recorded of the given answer is still there when the
 * results are shown; the last test clears that record to see what the text alone can restore.
 */
#include "render/ShownPage.h"
#include "render/renderers/GivenAnswers.h"

#include <QTest>

// What a student answers on a live page is stored as one text, and comes back on the results page with the
// same boxes, buttons and verdict.
class ResultsPageTest : public QObject
{
    Q_OBJECT
private slots:
    // Qt Test runs private slots as tests and calls the slot with the suffix _data first, to fill
    // the rows that QFETCH reads. Rename such a pair together, or the test loses its rows.
    void aChosenAnswerWithACommaStaysWhole_data();
    void aChosenAnswerWithACommaStaysWhole();
    void aChoiceComesBackByWhatItIsWorth_data();
    void aChoiceComesBackByWhatItIsWorth();
    void severalAnswersAreToldApart_data();
    void severalAnswersAreToldApart();
    void boxesGetTheirAnswersBack_data();
    void boxesGetTheirAnswersBack();
    void digitsStoredOneByOneComeBack();
    void dragButtonsGoBackToTheirTargets();
    void buttonsWithoutValuesAreChosenByNumber_data();
    void buttonsWithoutValuesAreChosenByNumber();
    void thePageLooksAsItWasMarked_data();
    void thePageLooksAsItWasMarked();
};

// Appended to a level so that a test can read the verdict from which of the two is visible. The
// text before it must end its line. The tick has to stay first, because thePageLooksAsItWasMarked
// writes "tick = " directly in front of this string.
static const QString marks = "tick(0, 0, 10 x 10) correct=0\ncross(0, 0, 10 x 10) incorrect=0\n";

// Both values contain a comma, so splitting the stored text at commas would leave pieces such as
// "1" and "000" that match neither button.
void ResultsPageTest::aChosenAnswerWithACommaStaysWhole_data()
{
    QTest::addColumn<QString>("choice");
    QTest::addColumn<bool>("isRight");
    QTest::newRow("right") << "1,000" << true;
    QTest::newRow("wrong") << "10,000" << false;
}

void ResultsPageTest::aChosenAnswerWithACommaStaysWhole()
{
    QFETCH(QString, choice);
    QFETCH(bool, isRight);
    ShownPage page("level 1\n"
                   "a = button['x'](0, 100, 100 x 50) action=\"answer\" value=\"10,000\"\n"
                   "b = button['y'](0, 200, 100 x 50) action=\"answer\" value=\"1,000\"\n" +
                       marks,
                   question("1,000", {"1,000"}));
    page.showLive();
    // Button b carries the right value and a the wrong one, so the choice of the row decides which
    // is tapped.
    page.tap(*page.item(choice == "1,000" ? "b" : "a"));
    const QString stored = page.submit();
    QCOMPARE(stored, choice);
    QCOMPARE(page.isVisible("tick"), isRight);
    page.showResults(stored);
    QCOMPARE(page.isVisible("tick"), isRight);
    QCOMPARE(page.isVisible("cross"), !isRight);
    for (const QString name : {"a", "b"}) {
        // True for the tapped button in both rows. With "10,000" the right side is false, so a
        // gives false == false and counts as chosen, while b gives true == false and must keep the
        // plain style.
        const bool isChosen = (name == "b") == (choice == "1,000");
        QCOMPARE(page.item<render::SkinnableButton>(name)->styleName(),
                 isChosen ? ".selectedButton" : ".button");
    }
}

// The rows fix what gets stored. In the numeric rows a right choice is mostly kept as the answer
// it equals, so "3+4" becomes "7", and a wrong one as it was written, so "2+2" stays "2+2". Quotes
// around a text are dropped.
void ResultsPageTest::aChoiceComesBackByWhatItIsWorth_data()
{
    QTest::addColumn<QString>("answer");
    QTest::addColumn<QStringList>("choices"); // the last one is chosen
    QTest::addColumn<QString>("stored");
    const auto row = [](const char* name, const char* answer, const QStringList& choices,
                        const char* stored) { QTest::newRow(name) << answer << choices << stored; };
    row("a right calculation", "7", {"2+2", "3+4"}, "7");
    row("a wrong calculation", "7", {"3+4", "2+2"}, "2+2");
    // Both choices are worth 7, so a stored "7" could not tell which was tapped. The calculation
    // itself is kept instead.
    row("one of two right calculations", "7", {"5+2", "3+4"}, "3+4");
    row("a right fraction", "3/4", {"6/8", "3/4"}, "3/4");
    row("a wrong fraction", "0", {"0", "1/4"}, "1/4");
    row("a quoted text", "well-known", {"'unknown'", "'well-known'"}, "well-known");
    row("a right variable", "5", {"2", "five"}, "5");
    // The variable is worth 5, which is wrong here, so its name is stored and not its value. In
    // the row above, where 5 is right, the value is stored.
    row("a wrong variable", "2", {"2", "five"}, "five");
    row("a word", "Yes", {"No", "Yes"}, "Yes");
    row("right nothing", "", {"s", ""}, "");
    row("wrong nothing", "s", {"s", ""}, "");
}

void ResultsPageTest::aChoiceComesBackByWhatItIsWorth()
{
    QFETCH(QString, answer);
    QFETCH(QStringList, choices);
    QFETCH(QString, stored);
    // The line "five = 5" gives the choices named "five" their worth. The two choices reach the
    // buttons as data[0] and data[1], and b, which is tapped, gets the last one.
    ShownPage page("level 1\nfive = 5\n"
                   "a = button['x'](0, 100, 100 x 50) action=\"answer\" value=\"data[0]\"\n"
                   "b = button['y'](0, 200, 100 x 50) action=\"answer\" value=\"data[1]\"\n" +
                       marks,
                   question(answer, {answer}, choices));
    page.showLive();
    page.tap(*page.item("b"));
    QCOMPARE(page.submit(), stored);
    const bool isRight = page.isVisible("tick");
    // A right choice is normally stored as the answer itself. The exception is the row with two
    // right calculations, where "3+4" is stored for the answer "7" and still has to show the tick.
    QCOMPARE(isRight, stored == answer || stored == "3+4");
    page.showResults(stored);
    QCOMPARE(page.isVisible("tick"), isRight);
    QCOMPARE(page.isVisible("cross"), !isRight);
    QCOMPARE(page.item<render::SkinnableButton>("a")->styleName(), ".button");
    QCOMPARE(page.item<render::SkinnableButton>("b")->styleName(), ".selectedButton");
    // As earlier releases kept it of an interrupted attempt.
    page.showResults(stored.toLower());
    // Among the stored texts of the rows just "Yes" has a capital, so this matters for that row:
    // "yes" must still find the button whose value is "Yes".
    QCOMPARE(page.item<render::SkinnableButton>("b")->styleName(), ".selectedButton");
}

// The answers are joined with commas although they may contain commas themselves. "1,250" and
// "250" become "1,250,250", which has three pieces for two targets, so the results page has to
// find the split that fits what the page offers.
void ResultsPageTest::severalAnswersAreToldApart_data()
{
    QTest::addColumn<QString>("file");
    QTest::addColumn<QString>("hash");
    QTest::addColumn<QStringList>("answersLocal");
    QTest::addColumn<QString>("answer");
    // Card a has no value and answers with its caption, data[0], which the test sets to "1,250".
    // Card b answers with its value 250 and not with its caption.
    const QString cards = "a = button[data[0]](0, 200, 100 x 50) action=\"drag\"\n"
                          "b = button['x'](150, 200, 100 x 50) action=\"drag\" value=\"250\"\n";
    const QString target = "button[''](%1, 0, 100 x 50) action=\"drop\"\n";
    // The index counts from 1 here, while "answer 0 is" in the handlers below counts from 0; both
    // forms name the first answer.
    const QString choice = "%1 = button['x'](0, %2, 100 x 50) action=\"answer\" index=%3 value=\"%4\"\n";
    // Splits an answer such as "5;1,250" into "5" and "1,250", at a semicolon or a slash. The
    // slash is escaped because slashes also enclose the pattern.
    const QString pattern = "mapAnswerHashToCorrectInputs /(.+)[;\\/](.+)/\n";
    // Both cards get tapped, but there is one target. It goes to a, which is tapped first, and the
    // stored text is a's "1,250" alone.
    QTest::newRow("dragged") << target.arg(0) + cards << "x" << QStringList{"1,250"} << "1,250";
    QTest::newRow("two dragged") << target.arg(0) + target.arg(150) + cards << "x"
                                 << QStringList{"1,250", "250"} << "1,250,250";
    QTest::newRow("two chosen") << choice.arg("a").arg(100).arg(1).arg("1,250") +
                                       choice.arg("b").arg(200).arg(2).arg("1")
                                << "x" << QStringList{"1,250", "1"} << "1,250,1";
    // The second placeholder appears twice, so the caption of the button and the answer its
    // handler gives are the same expression.
    const QString handler = "%1 = button[%2](0, %3, 100 x 50) action=\"click\"\n"
                            "answer %4 is %2\nend_handler\n";
    QTest::newRow("two by handlers") << handler.arg("a", "980").arg(100).arg(0) +
                                            handler.arg("b", "data[0]").arg(200).arg(1)
                                     << "x" << QStringList{"980", "1,250"} << "980,1,250";
    QTest::newRow("a text with a point by a handler")
        << handler.arg("a", "'$4.50'").arg(100).arg(0) + handler.arg("b", "2.5").arg(200).arg(1) << "x"
        << QStringList{"$4.50", "2.5"} << "$4.50,2.5";
    // Three commas for two answers: the ones inside the brackets belong to the points, and the one
    // between the brackets separates them.
    QTest::newRow("two points by handlers")
        << handler.arg("a", "'(1,2)'").arg(100).arg(0) + handler.arg("b", "'(3,2)'").arg(200).arg(1) << "x"
        << QStringList{"(1,2)", "(3,2)"} << "(1,2),(3,2)";
    // The box is the first answer and both buttons fill the second. The tap on b comes last and
    // replaces the 250 of a, which gives "5,1,250".
    QTest::newRow("beside a box") << pattern + "input[1](0, 0, 80 x 50)\n" +
                                         choice.arg("a").arg(100).arg(2).arg("250") +
                                         choice.arg("b").arg(200).arg(2).arg("1,250")
                                  << "5;1,250" << QStringList{"5;1,250"} << "5,1,250";
    QTest::newRow("as many as the pattern has")
        << pattern + choice.arg("a").arg(100).arg(1).arg("3") + choice.arg("b").arg(200).arg(2).arg("4")
        << "3/4" << QStringList{"3/4"} << "3,4";
}

void ResultsPageTest::severalAnswersAreToldApart()
{
    QFETCH(QString, file);
    QFETCH(QString, hash);
    QFETCH(QStringList, answersLocal);
    QFETCH(QString, answer);
    ShownPage page("level 1\n" + file + marks, question(hash, answersLocal, {"1,250"}));
    page.showLive();
    // One row has a box. Its 5 is the part before the semicolon in that row's answer.
    if (!page.activity().inputs.empty())
        page.box(0).setText("5");
    for (const QString name : {"a", "b"})
        page.tap(*page.item(name));
    const QString stored = page.submit();
    QCOMPARE(stored, answer);
    QVERIFY(page.isVisible("tick"));
    // Copied before the results are shown, so that a dragged card is compared with where it lay
    // after the live run.
    const QPointF places[] = {page.item("a")->pos(), page.item("b")->pos()};
    page.showResults(stored);
    QVERIFY(page.isVisible("tick"));
    QCOMPARE(page.item("a")->pos(), places[0]);
    QCOMPARE(page.item("b")->pos(), places[1]);
    // In the row with the box the two buttons compete for one answer, so the style tells whether
    // the later choice, b, came back.
    if (!page.activity().inputs.empty())
        QCOMPARE(page.item<render::SkinnableButton>("b")->styleName(), ".selectedButton");
}

void ResultsPageTest::boxesGetTheirAnswersBack_data()
{
    QTest::addColumn<QString>("file");
    QTest::addColumn<QString>("hash");
    QTest::addColumn<QStringList>("typed");
    QTest::addColumn<bool>("isRight");
    const QString two = "input[1](0, 0, 80 x 50)\ninput[2](0, 0, 80 x 50)\n";
    QTest::newRow("two boxes") << two << "3,4" << QStringList({"3", "4"}) << true;
    QTest::newRow("one wrong") << two << "3,4" << QStringList({"3", "5"}) << false;
    // The first box holds the second answer, so typing 4 and then 3 gives "3,4". On the way back
    // each text must return to the box it was typed in.
    QTest::newRow("boxes in another order")
        << "input[1](0, 0, 80 x 50) index=2\ninput[2](0, 0, 80 x 50) index=1\n"
        << "3,4" << QStringList({"4", "3"}) << true;
    // Cuts "42" into "4" and "2" for two boxes that make up one answer. The line is left open so
    // that a row can add reverse="true", after which the first box takes the last digit.
    const QString digits = "splitAnswerIntoInputs /(\\d)(\\d)/";
    QTest::newRow("split pattern") << digits + "\n" + two << "42" << QStringList({"4", "2"}) << true;
    QTest::newRow("split pattern, beside a button")
        << digits + "\n" + two + "button['Hint'](0, 0, 9 x 9) action=\"click\"\nend_handler\n"
        << "42" << QStringList({"4", "2"}) << true;
    QTest::newRow("split pattern, from the right")
        << digits + " reverse=\"true\"\n" + two << "42" << QStringList({"2", "4"}) << true;
    // "03" and "4.0" count as 3 and 4, yet the boxes must show again what was typed and not the
    // tidied numbers.
    QTest::newRow("written otherwise") << two << "3,4" << QStringList({"03", "4.0"}) << true;
}

void ResultsPageTest::boxesGetTheirAnswersBack()
{
    QFETCH(QString, file);
    QFETCH(QString, hash);
    QFETCH(QStringList, typed);
    QFETCH(bool, isRight);
    // The working box stands first in the level but is reached by name. It has to keep its 12, so
    // page.box(0) must mean the first box after it; otherwise typed[0] would overwrite the
    // working.
    ShownPage page("level 1\nthree = label['III'](0, 0, 9 x 9) correct=3 visible=\"false\"\n"
                   "working = input[9](0, 0, 80 x 50) working=\"true\"\n" +
                       file + marks,
                   question(hash, hash.split(',')));
    page.showLive();
    page.item<render::CustomInput>("working")->setText("12");
    for (int i = 0; i < typed.size(); ++i)
        page.box(i).setText(typed[i]);
    const QString stored = page.submit();
    QCOMPARE(page.isVisible("tick"), isRight);
    // The label waits for the whole answer. In the row "one wrong" the first box does hold 3, but
    // the 5 beside it makes the answer wrong and the label stays hidden.
    QCOMPARE(page.isVisible("three"), isRight && hash.startsWith('3'));
    page.showResults(stored);
    for (int i = 0; i < typed.size(); ++i)
        QCOMPARE(page.box(i).text(), typed[i]);
    QCOMPARE(page.item<render::CustomInput>("working")->text(), "12");
    QCOMPARE(page.isVisible("tick"), isRight);
    QCOMPARE(page.isVisible("cross"), !isRight);
    QCOMPARE(page.isVisible("three"), isRight && hash.startsWith('3'));
}

// As earlier releases kept the joined boxes beside a button.
void ResultsPageTest::digitsStoredOneByOneComeBack()
{
    // The question has the single answer "42", while the text shown below has a comma between the
    // digits. The button in the level has a handler but gives no answer.
    ShownPage page("level 1\nsplitAnswerIntoInputs /(\\d)(\\d)/\ninput[1](0, 0, 80 x 50)\n"
                   "input[2](0, 0, 80 x 50)\nbutton['Hint'](0, 0, 9 x 9) action=\"click\"\nend_handler\n" +
                       marks,
                   question("42", {"42"}));
    page.showResults("4,2");
    QCOMPARE(page.box(0).text() + page.box(1).text(), "42");
    QVERIFY(page.isVisible("tick"));
}

void ResultsPageTest::dragButtonsGoBackToTheirTargets()
{
    QString file = "level 1\n";
    // Builds three targets at x = 0, 150 and 300, with the cards b, a and b below them. Targets
    // and cards alternate, so d0 is the second button of the layout, a position used further down.
    for (int i = 0; i < 3; ++i)
        file += QString("t%1 = button[''](%2, 0, 100 x 50) action=\"drop\"\n"
                        "d%1 = button['%3'](%2, 200, 100 x 50) action=\"drag\"\n")
                    .arg(i)
                    .arg(i * 150)
                    .arg(QStringList({"b", "a", "b"})[i]);
    ShownPage page(file + marks, question("a,b,b", {"a,b,b"}));
    page.showLive();
    // Tapped cards fill the targets from left to right, so d1, d0, d2 give a, b, b.
    for (const QString name : {"d1", "d0", "d2"})
        page.tap(*page.item(name));
    const QString stored = page.submit();
    QCOMPARE(stored, "a,b,b");
    QVERIFY(page.isVisible("tick"));

    // Plays the stored answers as moves instead of setting them at once. The moves depend on the
    // page's clock, which stands still until it is advanced, so the tick cannot be there yet.
    page.prepare().renderAnswersIntoParent(stored.split(','), page.container);
    QVERIFY(!page.isVisible("tick"));
    page.clock.advance(600);
    // The first answer, a, exists on d1 alone, and that card has arrived after 600 ms. The tick
    // has to wait until the other two cards lie on their targets.
    QCOMPARE(page.item("d1")->pos(), page.item("t0")->pos());
    QVERIFY(!page.isVisible("tick"));
    page.clock.advance(5000);
    // Two cards carry b. The earlier one, d0, goes to the earlier of the free targets, which
    // matches the order of the taps above.
    QCOMPARE(page.item("d0")->pos(), page.item("t1")->pos());
    QCOMPARE(page.item("d2")->pos(), page.item("t2")->pos());
    QVERIFY(page.isVisible("tick"));

    // The same without a move, and one alone.
    page.showLive();
    // Two answers for three targets: the cards are in place without advancing the clock, and t2
    // stays free for the move below.
    render::placeAnswersOnTargets(page.activity(), {"b", "a"});
    QCOMPARE(page.item("d0")->pos(), page.item("t0")->pos());
    QCOMPARE(page.item("d1")->pos(), page.item("t1")->pos());
    const auto& buttons = page.activity().layout.buttons;
    // This is d0, which already lies on t0. It has not left after 400 ms and has arrived at t2
    // after 1600 ms in total.
    render::moveAnswerToTarget(*buttons[1], *page.activity().dropTargets[2]);
    page.clock.advance(400);
    QCOMPARE(page.item("d0")->pos(), page.item("t0")->pos());
    page.clock.advance(1200);
    QCOMPARE(page.item("d0")->pos(), page.item("t2")->pos());
}

// Covers stored numbers that have to be matched to a button. Without answers of their own, buttons
// are counted from 1; where handlers give fixed numbers, those decide; where neither makes sense,
// no button may look chosen.
void ResultsPageTest::buttonsWithoutValuesAreChosenByNumber_data()
{
    QTest::addColumn<QString>("stored");
    QTest::addColumn<QString>("file");
    QTest::addColumn<QString>("chosen");
    // Both buttons share the action, and the two optional texts become the bodies of their
    // handlers.
    const auto buttons = [](const char* action, const char* first = "", const char* second = "") {
        return QString("a = button['x'](0, 0, 9 x 9) action=\"%1\"\n%2\nend_handler\n"
                       "b = button['y'](0, 0, 9 x 9) action=\"%1\"\n%3\nend_handler\n")
            .arg(action, first, second);
    };
    // The page handles the stored number itself here, as a count. "2" then says nothing about
    // which click button was pressed, but a button with the action "answer" is still found by it.
    const QString ownWay = "show_answers\ncount = userAnswers[0]\nend_handler\n";
    const auto row = [](const char* name, const char* stored, const QString& file, const char* chosen) {
        QTest::newRow(name) << QString(stored) << file << QString(chosen);
    };
    row("number", "2", buttons("click"), "b");
    row("too large", "3", buttons("click"), "");
    // Neither "1/2" nor "1,000" is the number of a button, although both begin with a 1.
    row("fraction", "1/2", buttons("click"), "");
    row("thousand", "1,000", buttons("click"), "");
    row("count of taps", "2", buttons("click") + ownWay, "");
    row("choice on a page that shows more", "2", buttons("answer") + ownWay, "b");
    // What a press gives depends on the presses before it, so a stored 2 belongs to neither
    // button.
    row("count that goes up and down", "2",
        buttons("click", "@n = @n + 1\nanswer 0 is @n", "@n = @n - 1\nanswer 0 is @n"), "");
    // The handlers give 0 and 1, so "1" means b. Counting from 1 would wrongly pick a, and in the
    // row for "2" below it would pick b, though no press gives 2.
    row("number of its own", "1", buttons("click", "answer 0 is 0", "answer 0 is 1"), "b");
    row("nought of its own", "0", buttons("click", "answer 0 is 0", "answer 0 is 1"), "a");
    row("number of no press", "2", buttons("click", "answer 0 is 0", "answer 0 is 1"), "");
    row("number by a name", "2", buttons("click", "@p = 1\nanswer 0 is @p", "@p = 2\nanswer 0 is @p"), "b");
    row("number by a name, beside one of its own", "2",
        buttons("click", "answer 0 is 0", "@p = 2\nanswer 0 is @p"), "b");
    row("number by a variable", "2",
        "p = 0\n" + buttons("click", "p = 1\nanswer 0 is p", "p = 2\nanswer 0 is p"), "b");
}

void ResultsPageTest::buttonsWithoutValuesAreChosenByNumber()
{
    QFETCH(QString, stored);
    QFETCH(QString, file);
    ShownPage page("level 1\n" + file, question("2", {"2"}));
    // No live run comes first, so the text is the one source for the choice.
    page.showResults(stored);
    // Collects the names of the chosen buttons, so an empty text means none and "ab" would reveal
    // that both were marked.
    QString chosen;
    for (const QString name : {"a", "b"})
        chosen += page.item<render::SkinnableButton>(name)->styleName() == ".selectedButton" ? name : "";
    QTEST(chosen, "chosen");
}

// A row gives a level, the items to touch in order, the answers that count as right, and whether
// the stored text is enough to rebuild the page. Many levels show or move things on a press, so
// the results page has to get back to the step where the answer was given.
void ResultsPageTest::thePageLooksAsItWasMarked_data()
{
    QTest::addColumn<QString>("file");
    QTest::addColumn<QStringList>("touched");
    QTest::addColumn<QStringList>("answers");
    QTest::addColumn<bool>("isClear"); // from the text of the answer alone
    const QString target = "target = button[''](0, 0, 100 x 50) action=\"drop\"\n";
    const QString card = "card = button['7'](0, 200, 100 x 50) %1 value=7 action=\"%2\"\n";
    const QString box = "%1 = input[1](0, 200, 100 x 50) %2\n";
    const QString group = "%1 = group(0, 0, 800 x 600) %2\n";
    const QString unseen = "visible=\"false\"";
    // mid(5) cuts off the word "first", so the second button has the same place and size but
    // starts hidden. It stands for a step that takes the first one's place.
    const QString first = "first = button['x'](100, 300, 90 x 50) ",
                  second = "second" + first.mid(5) + unseen;
    // The name selects the x position from the map, so that the presses of one level do not cover
    // each other. A name that is not in the map would land at 0.
    const auto press = [](const char* name, const char* actions, const QString& parameters = {}) {
        return QString("%1 = button['x'](%2, 300, 90 x 50) action=\"click\" %3\n%4\nend_handler\n")
            .arg(name)
            .arg(QMap<QString, int>{{"more", 300}, {"last", 400}, {"back", 500}}[name])
            .arg(parameters, actions);
    };
    const auto row = [](const char* name, const QString& file, const QStringList& touched,
                        const QStringList& answers = {"7"}, bool isClear = true) {
        QTest::newRow(name) << file << touched << answers << isClear;
    };
    row("dragged", target + card.arg(unseen, "drag") + press("more", "show card"), {"more", "card"});
    row("dragged by a caption with markup",
        target + "card = button['x<sup>2</sup>':html](0, 200, 100 x 50) action=\"drag\"\n", {"card"});
    row("faded in",
        target + card.arg("alpha=0", "drag") + press("more", "tween card new_alpha=\"1\" duration=\"0.1\""),
        {"more", "card"});
    // The replacement puts the card into the group right after its bracket. It changes each ") "
    // in the text, so it suits lines with a single one.
    row("in a group",
        target + group.arg("cards", unseen) + card.arg("", "drag").replace(") ", ") in cards ") +
            press("more", "show cards"),
        {"more", "card"});
    // chopped(1) removes the line break, so that the visibility still belongs to the target's
    // line.
    row("on a target brought out",
        target.chopped(1) + unseen + '\n' + card.arg("", "drag") +
            press("more", "show target\nmove target (300, 0)"),
        {"more", "card"});
    row("chosen, after an answer by the press",
        card.arg(unseen, "answer") + press("more", "show card\nanswer 0 is 3"), {"more", "card"});
    row("typed in a step that takes another's place",
        box.arg("first").arg("") + box.arg("second").arg(unseen) +
            press("more", "hide first\nshow second\ntween first new_text=\"\""),
        {"first", "more", "second"});
    // The box can be seen after "more" and then "last", but the level lists "last" before "more".
    // The order in the file is therefore not the order of the presses.
    row("typed in the last of three steps",
        group.arg("first", "") + group.arg("second", unseen) + group.arg("third", unseen) +
            box.arg("box").arg("").replace(") ", ") in third ") +
            press("last", "hide second\nshow third\nhide last", unseen) +
            press("more", "hide first\nshow second\nshow last\nhide more"),
        {"more", "last", "box"});
    row("typed in steps with a way back",
        box.arg("first").arg("") + box.arg("second").arg(unseen) + box.arg("third").arg(unseen) +
            press("more", "hide first\nshow second") + press("last", "hide second\nshow third") +
            press("back", "hide third\nshow second"),
        {"first", "more", "second", "last", "third"});
    row("typed in one of two steps",
        box.arg("first").arg("default=\"-\"") + box.arg("second").arg(unseen + " default=\"-\"") +
            press("more", "hide first\nshow second"),
        {"first"});
    row("dragged, beside a box that is not marked", target + card.arg("", "drag") + box.arg("box").arg(""),
        {"card"});
    row("chosen in two steps",
        first + "action=\"answer\" value=7 index=1\n" + second + " action=\"answer\" value=7 index=2\n" +
            press("more", "hide first\nshow second"),
        {"first", "more", "second"}, {"7", "7"});
    row("answered by presses in two steps",
        first + "action=\"click\"\nanswer 0 is 7\nend_handler\n" + second +
            " action=\"click\"\nanswer 1 is 7\nend_handler\n" + press("more", "hide first\nshow second"),
        {"first", "more", "second"}, {"7", "7"});
    row("chosen beside a panel that was never opened, with the same choice",
        second + " action=\"answer\" value=7\n" + card.arg("", "answer") + press("more", "show second"),
        {"card"});
    // The stored "7,7" fits the presses "more" and "last". The button second also gives 7 as
    // second answer, but it appears after a first answer of 8, so it must stay hidden.
    row("chosen where the first answer led, not where another one leads",
        first + "action=\"click\"\nanswer 0 is 8\nshow second\nend_handler\n" +
            press("more", "answer 0 is 7\nshow last") + second + " action=\"answer\" value=7 index=2\n" +
            press("last", "answer 1 is 7", unseen),
        {"more", "last"}, {"7", "7"});
    row("chosen in a step that looks another way after another answer",
        first + "action=\"click\"\nanswer 0 is 8\nshow second\nshow back\nend_handler\n" +
            press("more", "answer 0 is 7\nshow second\nshow last") + second +
            " action=\"answer\" value=7 index=2\n" + press("last", "", unseen) + press("back", "", unseen),
        {"more", "second"}, {"7", "7"});
    row("chosen, with a mark that the press moves there",
        press("more", "@left = 250\nmove last (@left, 100)\nanswer 0 is 7") + press("last", ""), {"more"});
    // The first press stores 7 and swaps the buttons; the second stores 8 and swaps them back.
    // After both, the page must show first again, together with the verdict on 8.
    const QString onAndOff =
        first + "action=\"click\"\nanswer 0 is 7\nhide first\nshow second\nend_handler\n" + second +
        " action=\"click\"\nanswer 0 is 8\nhide second\nshow first\nend_handler\n";
    row("switched on", onAndOff, {"first"});
    row("switched on and off again", onAndOff, {"first", "second"});
    const QString ring = "%1 = group(0, 400, 50 x 50) " + unseen + '\n';
    // Both buttons store 7 but show different rings. The text cannot tell which was touched, hence
    // the false for isClear.
    row("the touched one of two that give the same answer",
        ring.arg("back") + ring.arg("second") + first +
            "action=\"click\"\nanswer 0 is 7\nshow second\nend_handler\n" +
            press("more", "answer 0 is 7\nshow back"),
        {"more"}, {"7"}, false);
    // The answer starts as 7. The first tap turns it into 8 and hides the ring, the second makes
    // it 7 again and shows the ring. The text then equals the one before any tap, so the taps
    // cannot be read from it.
    row("switched by the answer so far",
        ring.arg("second") +
            press("more", "if providedAnswers[0] == 7\nanswer 0 is 8\nhide second\nelse\n"
                          "answer 0 is 7\nshow second\nend") +
            "initialisation\nanswer 0 is 7\n",
        {"more", "more"}, {"7"}, false);
    // The ring appears if the sum of the boxes is 7 at the moment of the press. Typing before or
    // after the press stores the same 7, but just the first order shows the ring.
    const QString check =
        box.arg("box[0]", "") + "boxes = [box[0]]\n" + ring.arg("second") +
        press("more", "@sum = boxes.sum(text)\n@all = @sum + 0\nif all == 7\nshow second\nend");
    row("checked when it was typed", check, {"box[0]", "more"}, {"7"}, false);
    row("checked before it was typed", check, {"more", "box[0]"});
    // The count goes from 5 to 7 in two taps, and the mark slides 50 each time, from 400 to 500. A
    // page that repeats a single press would leave it at 450.
    row("counted, with a mark that slides on each time",
        press("last", "") +
            press("more", "@count = @count + 1\nanswer 0 is @count\n"
                          "tween last new_x=\"+50\" duration=\"0.5\"") +
            "initialisation\n@count = 5\n",
        {"more", "more"}, {"7"}, false);
    // Ends with the open line of the button first, which the rows below finish in two ways. The
    // replacement leaves the move in the handler alone, because its bracket is followed by a line
    // break and not by a space.
    const QString opened =
        ring.arg("second") +
        press("back", "answer 0 is 7\nmove first (+50, +0)").replace(") ", ") in second ") +
        press("more", "show second") + first;
    // The press and the file's own section both move first by 50, so a move too many or too few
    // shows up as a different place.
    row("shown by the file itself, in a step that had to be opened",
        opened + "\nshow_answers\nmove first (+50, +0)\nend_handler\n", {"more", "back"});
    // After a handler that is still open, a block stays whole.
    row("the same under a condition",
        opened + "action=\"click\"\n"
                 "show_answers\nif userAnswers[0] == 7\nmove first (+50, +0)\nend\nend_handler\n",
        {"more", "back"});
    // An empty section and one that repeats changes the press already made must both leave the
    // page as it was marked.
    for (const QString section :
         {"", "hide back\nshow last\ntween last new_alpha=1 new_visible=\"true\" duration=\"0.1\"\n"})
        row(section.isEmpty() ? "with a ring, where the file only closes a section"
                              : "with a ring, where the file adds an explanation",
            ring.arg("second") +
                press("more", "answer 0 is 7\nshow second\nmove second (200, 300)\nshow last\nhide back") +
                press("last", "", unseen) + press("back", "") + "show_answers\n" + section + "end_handler\n",
            {"more"});
    // The hint is not pressed. Neither alpha, 0 or 0.4, lets the card count as seen, so a hint
    // wrongly replayed shows up through "more", which would vanish.
    row("a part of a picture, without the hint that lights it up",
        card.arg("alpha=0", "answer") + press("more", "tween card new_alpha=0.4\nhide more"), {"card"});
}

void ResultsPageTest::thePageLooksAsItWasMarked()
{
    QFETCH(QString, file);
    QFETCH(QStringList, touched);
    QFETCH(QStringList, answers);
    ShownPage page("level 1\n" + file + "tick = " + marks, question("7,7", answers));
    // Maps the names of the items in view to their places. It asks the page for its activity at
    // each call, so the same function serves the live page and the results.
    const auto seen = [&] {
        QMap<QString, QPointF> items;
        for (const QString& name : page.activity().layout.displayItems.keys()) {
            const display::DisplayObject* object = page.item(name);
            // Climbs from the item through its containers and stops at the first one that is
            // hidden or not fully opaque. Just an unbroken climb ends at the page's container, so
            // a card in a hidden group is left out.
            while (object && object != &page.container && object->isVisible() && object->alpha() == 1)
                object = object->container();
            if (object == &page.container)
                items[name] = page.item(name)->pos();
        }
        return items;
    };
    page.showLive();
    for (const QString& name : touched) {
        page.tap(*page.item(name));
        // One second is longer than the slides and fades in the rows, the longest of which takes
        // half a second, so the next touch meets a page at rest.
        page.clock.advance(1000);
        if (auto* box = page.item<render::CustomInput>(name))
            box->setText("7");
    }
    // Submitting comes before the look at the page, so that the picture to compare with includes
    // the verdict.
    const QString stored = page.submit();
    const auto marked = seen();
    QVERIFY(!marked.isEmpty());
    page.showResults(stored);
    QCOMPARE(seen(), marked);
    // The restored page must also hold the answers, not merely look right, so submitting it again
    // has to give the same text.
    QCOMPARE(page.submit(), stored);

    QFETCH(bool, isClear);
    // Removes the record of the given answer, so that the stored text is all that is left to go
    // by.
    page.data.givenAnswer.reset();
    page.showResults(stored);
    // Rows marked false must really differ here. If the text alone becomes enough for one of them,
    // its flag has to change too.
    QCOMPARE(seen() == marked, isClear);
    // Even where the text is not enough, the page may leave things out but must not show an item
    // that was hidden when it was marked. Places are not compared here.
    for (const QString& name : seen().keys())
        QVERIFY2(marked.contains(name), qPrintable(name));
}

// Supplies main for this test. The include after it is needed because a class with Q_OBJECT is
// defined in a source file, and its generated code has to see that definition.
QTEST_MAIN(ResultsPageTest)
#include "ResultsPageTest.moc"
