/*
 * Checks how the answers on a page are judged right, wrong or incomplete. A test describes a small
 * activity in the page language, and Page parses and draws it without a window. The test then
 * fills boxes, drops buttons or taps choices, and mark() turns the score into a short text to
 * compare. The right answer comes from the question's hash or from its local answers, so a test
 * sets the one it is about, or both.
 */
#include "Page.h"

#include <QTest>

using namespace model;

// Marks are written as the answers taken, joined by commas, then "right" or the wrong positions.
static QString mark(Page& page)
{
    // No score means that something is still unanswered, which is kept apart from a wrong answer.
    const auto score = page.activity->checkAnswers();
    if (!score)
        return "incomplete";
    // Positions count from 0, so a mistake in the second of two boxes reads "wrong 1".
    QStringList wrong;
    for (const int position : score->wrongAnswers)
        wrong << QString::number(position);
    return score->userAnswersAsString() + (score->correct() ? " right" : " wrong " + wrong.join(' '));
}

class MarkingTest : public QObject
{
    Q_OBJECT
private slots:
    void answerBoxes_data()
    {
        QTest::addColumn<QString>("hash");
        QTest::addColumn<QString>("file"); // lines are separated by ";"; "box" stands for one answer box
        QTest::addColumn<QString>("entries");
        QTest::addColumn<QString>("result");
        const auto row = [](const char* name, const char* hash, const QString& file, const char* entries,
                            const char* result) { QTest::newRow(name) << hash << file << entries << result; };
        row("two right", "3;4", "box;box", "3|4", "3,4 right");
        row("second wrong", "3;4", "box;box", "3|5", "3,5 wrong 1");
        // The blank box decides, although the 5 beside it is already wrong.
        row("empty box", "3;4", "box;box", "5| ", "incomplete");
        row("default", "3;0", "box;box default=0", "3|", "3,0 right");
        // In these three rows the answer text is empty, so the result begins with the blank that
        // mark() puts before its verdict. An index counts from 1 and a position from 0, so index 0
        // is reported as -1 and index 9 as 8.
        row("same place twice", "3;4", "box index=2;box", "4|4", " right");
        row("index 0", "3", "box index=0", "3", " wrong -1");
        row("index beyond the hash", "3", "box index=9", "3", " wrong 8");
        // The second box has nothing to be compared with, which makes it wrong, not ignored.
        row("fewer answers than boxes", "3", "box;box", "3|3", "3,3 wrong 1");
        row("empty answer is no number", ";", "box", "0", "0 wrong 0");
        // Numbers are compared by value: 2.50 equals 2.5, and blanks between digits do not matter.
        // A comma is not taken as a decimal point.
        row("as a number", "2.5", "box", "2.50", "2.50 right");
        row("signed, blank behind", "2.5", "box", "+2.5 ", "+2.5  right");
        row("comma", "2.5", "box", "2,5", "2,5 wrong 0");
        row("separators", "1000", "box", "1 000", "1 000 right");
        row("a right answer with separators", "1 000", "box", "1000", "1000 right");
        row("a printed minus", "\u22125", "box", "-5", "-5 right");
        row("joined, with separators", "1 2", "box;box;splitAnswerIntoInputs /(.)(.)/", "1|2", "12 right");
        // Where a number is asked for, a lone minus is a number just begun: the page is incomplete
        // and the default does not step in. Where the answer is itself a minus, the same entry is
        // complete.
        row("a minus without a number", "-5", "box", "-", "incomplete");
        row("nor does the default stand for one", "0", "box default=0", "-", "incomplete");
        row("a minus that is asked for", "-", "box", "-", "- right");
        row("kept separators", "1000", "box keepSeparators=\"true\"", "1 000", "1 000 wrong 0");
        // dp asks for that many decimal places besides the right value. For 2.5 with dp=2 the
        // entry 2.50 passes and 2.5 fails, and with dp=1 the entry 2.50 fails.
        row("two places asked", "2.5", "box dp=2", "2.50", "2.50 right");
        row("one place given", "2.5", "box dp=2", "2.5", "2.5 wrong 0");
        row("too many places", "2.5", "box dp=1", "2.50", "2.50 wrong 0");
        row("exact without zero", "0.5", "box exact=\"true\"", ".5", ".5 right");
        row("exact with a zero too many", ".5", "box exact=\"true\"", "0.5", "0.5 wrong 0");
        row("exact ignores case", "Cat", "box exact=\"true\"", "cat", "cat right");
        row("text keeps case", "cat", "box", "Cat", "Cat wrong 0");
        row("blanks inside a text", "cat", "box", " c a t ", " c a t  right");
        row("joined", "12", "box;box;splitAnswerIntoInputs /(.)(.)/", "1|2", "12 right");
        row("joined in reverse", "12", "box;box;splitAnswerIntoInputs /(.)(.)/ reverse=\"true\"", "2|1",
            "12 right");
        row("joined, wrong", "12", "box;box;splitAnswerIntoInputs /(.)(.)/", "2|1", "21 wrong 0");
        // This button has a handler but no index, so it must neither shift the positions of the
        // boxes nor keep the four of them from being joined.
        const QString hint = "button['Hint'](0, 0, 1 x 1) action=\"click\";end_handler;";
        const QString four = "box;box;box;box;splitAnswerIntoInputs /(.)(.)(.)(.)/;";
        row("joined, beside a button", "7643", hint + four, "7|6|4|3", "7643 right");
        // The hash already has a value for each box, so they are compared singly despite the split
        // pattern, and the last is wrong.
        row("one value for each, beside a button", "7,6,4,3", hint + four, "7|6|4|5", "7,6,4,5 wrong 3");
        row("pattern", "3/4", "box;box;mapAnswerHashToCorrectInputs /(\\d+)\\/(\\d+)/", "3|4", "3,4 right");
        // The list names the group for each box: the first box takes group 2, which is 4, and the
        // second takes group 1, which is 3.
        row("pattern with an order", "3/4", "box;box;mapAnswerHashToCorrectInputs /(\\d+)\\/(\\d+)/ [2, 1]",
            "4|3", "4,3 right");
        // With a pattern that does not match or cannot be compiled no right answer is left, so
        // even the 3 from the hash is wrong.
        row("pattern does not match", "3 4", "box;mapAnswerHashToCorrectInputs /(\\d+)\\/(\\d+)/", "3",
            "3 wrong 0");
        row("invalid pattern", "3", "box;mapAnswerHashToCorrectInputs /(/", "3", "3 wrong 0");
        row("working boxes do not count", "3", "box;box working=\"true\"", "3|", "3 right");
        row("buttons without an index do not count", "3", "box;button['a'](0, 0, 1 x 1)", "3", "3 right");
        // Unlike the button in the row above, this one has an index, so the page waits until it is
        // chosen.
        row("button not chosen", "3;a", "box;button['a'](0, 0, 1 x 1) value=1 index=2", "3", "incomplete");
    }

    void answerBoxes()
    {
        QFETCH(QString, hash);
        QFETCH(QString, file);
        QFETCH(QString, entries);
        // The shorthand is expanded in the file alone. The semicolons of the hash stay and
        // separate its answers.
        Page page("level 1\n" + file.replace(';', '\n').replace("box", "input[1](0, 0, 10 x 10)"),
                  Page::question(hash));
        const QStringList texts = entries.split('|');
        // Entries go to the inputs in order, working boxes included, so a row needs at least as
        // many entries as it has boxes.
        for (int i = 0; i < int(page.activity->inputs.size()); ++i)
            page.activity->inputs[i]->displayObject->setProperty("text", texts[i]);
        QTEST(mark(page), "result");
    }

    void questionWithoutAnswerIsNeverRight()
    {
        // One case for each source of an answer: a box, a widget and a drop target. All of them
        // deliver an empty text to a question whose answer is empty.
        for (const char* line : {"input[1](0, 0, 1 x 1) default=\"\"", "widget[Clock](0, 0, 1 x 1)",
                                 "button['a'](0, 0, 1 x 1) action=\"drop\" id=\"t\""}) {
            Page page(QString("level 1\nd = button[''](50, 50, 9 x 9) action=\"drag\"\n") + line,
                      Page::question({}));
            // An empty string is an answer given, unlike an unset value, so the page counts as
            // complete.
            if (page.activity->widget)
                static_cast<FakeObject&>(*page.activity->widget->displayObject).widgetAnswer = "";
            for (auto* target : page.activity->dropTargets)
                target->droppedItem = &page.button("d");
            QVERIFY(page.activity->checkAnswers());
            QVERIFY2(!page.activity->checkAnswers()->correct(), line);
        }
    }

    void dropTargets_data()
    {
        QTest::addColumn<QStringList>("answers");
        QTest::addColumn<QString>("result");
        // The first target yields the label Red, the second the value blue, which goes before the
        // label B.
        QTest::newRow("case is ignored") << QStringList{"red", "Blue"} << "Red,blue right";
        // A single local answer with a comma is divided among the targets, without the blanks
        // around its parts.
        QTest::newRow("one answer for all") << QStringList{"red , blue"} << "Red,blue right";
        QTest::newRow("wrong order") << QStringList{"blue", "red"} << "Red,blue wrong 0 1";
        QTest::newRow("too few") << QStringList{"red"} << "Red,blue wrong 1";
    }

    void dropTargets()
    {
        QFETCH(QStringList, answers);
        // The hash fits none of the buttons, so the verdict has to come from the local answers.
        auto data = Page::question("x");
        data->answersLocal = answers;
        Page page("level 1\n"
                  "t = button['1'](0, 0, 20 x 20) action=\"drop\"\nu = button['2'](30, 0, 20 x 20) "
                  "action=\"drop\"\n"
                  "r = button['Red'](0, 90, 20 x 20) action=\"drag\"\n"
                  "b = button['B'](30, 90, 20 x 20) action=\"drag\" value=\"blue\"",
                  data);
        QCOMPARE(mark(page), "incomplete");
        page.button("t").droppedItem = &page.button("r");
        page.button("u").droppedItem = &page.button("b");
        QTEST(mark(page), "result");
    }

    void choices_data()
    {
        QTest::addColumn<QString>("answer");
        QTest::addColumn<QString>("chosen");
        QTest::addColumn<QString>("result");
        const auto row = [](const char* answer, const char* chosen, const char* result) {
            QTest::addRow("%s for %s", chosen, answer) << answer << chosen << result;
        };
        row("Yes", "yes", "yes right");
        row("3/4", "3/4", "3/4 right");
        row("3/4", "1/4", "1/4 wrong 0");
        // It is worth as much as 3/4, but an answer written as a fraction has to be met as
        // written.
        row("3/4", "6/8", "6/8 wrong 0");
        // Hyphens, colons and slashes also occur in words, times and dates, so such texts are
        // compared as they stand and not worked out.
        row("well-known", "well-known", "well-known right");
        row("well-known", "well-off", "well-off wrong 0");
        row("3:15", "3:15", "3:15 right");
        row("3:15", "3:45", "3:45 wrong 0");
        row("3/4/2020", "4/4/2020", "4/4/2020 wrong 0");
        row("1,5", "1,5", "1,5 right");
        row("-5", "-5", "-5 right");
        row("-5", "5", "5 wrong 0");

        // By what it is worth. What made it right is stored, else what was chosen.
        row("7", "3+4", "7 right");
        row("7", "2+2", "2+2 wrong 0");
        row("7", "3 + 4", "7 right");
        row("6", "10-4", "6 right");
        row("12", "3*4", "12 right");
        row("2.5", "1.5+1", "2.5 right");
        // In binary floating point 0.1+0.2 and 9.4-9.2 come out slightly above 0.3 and 0.2, so the
        // comparison needs some tolerance.
        row("0.3", "0.1+0.2", "0.3 right");
        row("0.2", "9.4-9.2", "0.2 right");
        row("2", "6/3", "2 right");
        // Division keeps its fraction: 7/2 is 3.5, not 3, and 1/4 is 0.25, not 0.
        row("3", "7/2", "7/2 wrong 0");
        row("0", "1/4", "1/4 wrong 0");
        row("0.25", "1/4", "0.25 right");
        row("14", "2+3*4", "14 right");
        row("20", "2+3*4", "2+3*4 wrong 0");
        row("-12", "3*-4", "-12 right");
        row("7", "5--2", "7 right");
        row("3", "10-4-3", "3 right");
        row("3/4", "'3/4'", "3/4 right");
        row("well-known", "'well-known'", "well-known right");
        row("well-known", "'well-off'", "'well-off' wrong 0");

        // Names: x holds 7, quarter holds 1/4, and nobody knows y.
        row("7", "x", "7 right");
        row("8", "x", "x wrong 0");
        row("x", "x", "x right");
        row("7", "@x", "7 right");
        // @x is replaced before the choice is judged, so the mistake is stored as 7, while a plain
        // x is stored as x.
        row("8", "@x", "7 wrong 0");
        row("8", "x+1", "8 right");
        row("0", "quarter", "quarter wrong 0");
        row("y", "x", "x wrong 0");
        // A name without a value spoils the sum. Counted as 0, it would make y+1 right for 1.
        row("1", "y+1", "y+1 wrong 0");
        row("3", "2y+1", "2y+1 wrong 0");
        row("nan", "grand-dad", "grand-dad wrong 0");
        // Indexes start at 0: with i = 1 this is data[2], eight, and the next row is
        // data[3]-list[0], which is 4-1.
        row("eight", "data[i+1]", "eight right");
        row("3", "data[i+2]-list[i-1]", "3 right");
        // 7/4 is 1.75 and picks list[1], so a fractional index is cut down, not rounded.
        row("2", "list[x/4]", "2 right");
        row("-21", "3*-x", "-21 right");
        row("", "list", "list wrong 0");
    }

    void choices()
    {
        QFETCH(QString, answer);
        QFETCH(QString, chosen);
        auto data = Page::question(answer);
        data->answersLocal = QStringList{answer};
        data->data = QStringList{"six", "seven", "eight", "4"};
        Page page("level 1\nx = 7\ni = 1\nquarter = '1/4'\nlist = [1, 2]\n"
                  "b = button['b'](0, 0, 1 x 1) action=\"answer\"",
                  data);
        QCOMPARE(mark(page), "incomplete");
        // Set on the finished button, so the quotes and brackets of a row need no escaping in the
        // file.
        page.button("b").parameters["value"] = chosen;
        page.button("b").answer();
        QTEST(mark(page), "result");
    }

    // Beside the right answer itself, what is worth the same is the mistake that is asked for.
    void choicesBesideTheAnswer_data()
    {
        QTest::addColumn<QStringList>("answers");
        QTest::addColumn<QStringList>("data");
        QTest::addColumn<QString>("file"); // what has a name is chosen
        QTest::addColumn<QString>("result");
        const QString button = "%1button['b'](0, 0, 1 x 1) action=\"answer\" value=\"%2\" index=%3\n";
        const auto row = [&](const char* answer, const QStringList& choices, const char* result) {
            QString file;
            // The last choice alone gets a name, which makes it the one that is tapped.
            for (qsizetype i = 0; i < choices.size(); ++i)
                file += button.arg(i + 1 < choices.size() ? "" : "a = ", QString("data[%1]").arg(i), "1");
            QTest::addRow("%s among %s", qPrintable(choices.last()), qPrintable(choices.join(' ')))
                << QStringList{answer} << choices << file << result;
        };
        row("0.75", {"0.75", "3/4"}, "3/4 wrong 0");
        row("2", {"8/4", "2", "4/2"}, "4/2 wrong 0");
        row("2", {"4/2", "8/4", "2"}, "2 right");
        // No plain 7 is on offer here, so 3+4 is right by its worth.
        row("7", {"2+2", "3+4"}, "7 right");

        const QString handler = "%1button['b'](0, 0, 1 x 1) action=\"click\"\n%2\nend_handler\n";
        // This handler gives data[1], the 3/4, as its answer. The button or picture put before it
        // decides whether 0.75 itself is on offer.
        const QString chosen = handler.arg("a = ", "answer 0 is data[1]");
        const auto besideFraction = [&](const char* name, const QString& right) {
            QTest::newRow(name) << QStringList{"0.75"} << QStringList{"0.75", "3/4"} << right + chosen
                                << "3/4 wrong 0";
        };
        besideFraction("by handlers", handler.arg("", "answer 0 is data[0]"));
        besideFraction("by a picture", "image[1](0, 0) action=\"click\"\nanswer 0 is 0.75\nend_handler\n");
        // A card to drag gives no answer when tapped, so 3/4 has no rival and is stored as the
        // 0.75 it is worth.
        QTest::newRow("beside a card that only lies there")
            << QStringList{"0.75"} << QStringList{"0.75", "3/4"}
            << "button['b'](0, 0, 1 x 1) action=\"drag\" value=\"data[0]\"\n" + chosen << "0.75 right";
        // Rivals count under the same index: 4/2 stands beside a 2 and is wrong, while 8/4 is
        // alone at index 2 and right.
        QTest::newRow("each in its own row")
            << QStringList{"2", "2"} << QStringList{"4/2", "8/4"}
            << button.arg("", "2", "1") + button.arg("a = ", "data[0]", "1") +
                   button.arg("b = ", "data[1]", "2")
            << "4/2,8/4 wrong 0";
    }

    void choicesBesideTheAnswer()
    {
        QFETCH(QStringList, answers);
        QFETCH(QStringList, data);
        QFETCH(QString, file);
        auto question = Page::question(answers.join(';'), data);
        question->answersLocal = answers;
        Page page("level 1\n" + file, question);
        for (Button* button : page.activity->layout.buttons) {
            // A name is found as the id parameter. Buttons with a handler are clicked so that the
            // handler answers; the others answer themselves.
            if (button->hasParameter("id"_name))
                button->isAction("click") ? button->click() : button->answer();
        }
        QTEST(mark(page), "result");
    }

    // A level without a pattern of its own reads the correct inputs with that of another one.
    void levelsShareThePattern()
    {
        auto data = Page::question("3/4");
        data->answersLocal = QStringList{"4"};
        const QString button = "b = button['b'](0, 0, 1 x 1) action=\"answer\" value=\"correctInput[2]\"\n";
        // Level 2 is opened. The pattern of level 1 splits 3/4 into 3 and 4, so correctInput[2] is
        // 4, while that of level 3 takes the slash as its second part.
        Page page("level 1\nmapAnswerHashToCorrectInputs /(\\d)\\/(\\d)/\nlevel 2\n" + button +
                      "level 3\nmapAnswerHashToCorrectInputs /(.)(.)/\n" + button,
                  data, 2);
        page.button("b").answer();
        QCOMPARE(mark(page), "4 right");
        QCOMPARE(page.value("correctInput[1]"), "3");
        // This moves the parser alone. page.activity still belongs to level 2, so from here on
        // just value() is used.
        page.parser.enterPage(3, 1);
        QCOMPARE(page.value("correctInput[2]"), "/");
    }

    void widgets()
    {
        auto data = Page::question("3:30");
        data->answersLocal = QStringList{"3:30"};
        Page page("level 1\nw = widget[Clock](0, 0, 300 x 300)\ninput[1](0, 0, 1 x 1)", data);
        QCOMPARE(mark(page), "incomplete");
        page.drawn("w").widgetAnswer = "3:30";
        QCOMPARE(mark(page), "3:30 right");
        page.drawn("w").widgetAnswer = "3:35";
        QCOMPARE(mark(page), "3:35 wrong 0");
        // The widget still holds 3:35, but the box has kept the empty text it was drawn with.
        page.activity->widget->externalAnswer = true;
        QCOMPARE(mark(page), "incomplete"); // the box decides
    }

    // The page shows the parts of the hash after a wrong answer, and the next parse starts from the file's
    // answers.
    void patternReplacesTheLocalAnswers()
    {
        const auto data =
            ActivityData::fromXml("<Q><ActivityData><actAnswerHashLocal>3/4</actAnswerHashLocal>"
                                  "<actAnswerLocal>three quarters</actAnswerLocal></ActivityData></Q>");
        // The page works on this same object, so the test sees what marking and parsing do to it.
        const auto question = std::make_shared<ActivityData>(data.value());
        const QString file =
            "level 1\ninput[1](0, 0, 1 x 1) default=3\nmapAnswerHashToCorrectInputs /(.)\\/(.)/";
        Page page(file, question);
        QCOMPARE(mark(page), "3 right");
        QCOMPARE(question->answersLocal, (QStringList{"3", "4"}));
        // The pattern no longer fits, so the default 3 turns wrong, but the parts found before
        // stay in place.
        question->answerHashLocal = "none";
        QCOMPARE(mark(page), "3 wrong 0");
        QCOMPARE(question->answersLocal, (QStringList{"3", "4"}));
        Page next(file, question);
        QCOMPARE(question->answersLocal, QStringList{"three quarters"});
    }
};

QTEST_GUILESS_MAIN(MarkingTest)
#include "MarkingTest.moc"
