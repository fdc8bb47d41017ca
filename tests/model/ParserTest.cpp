/*
 * Feeds texts in the activity language to the parser and checks what becomes of them: the
 * statements after preprocessing, the section that receives an action, levels, parameters, labels
 * and messages. The tests look at the result from two sides, through the trace that a Page
 * collects while it reads its text and through the specification and activity that the parser
 * leaves behind. The last test compares whole activities from a folder with stored dumps, so a new
 * .act file there becomes a row without a change to the code.
 */
#include "Folders.h"
#include "Page.h"

#include "model/Dump.h"

#include <QDir>
#include <QTest>

using namespace model;

// A file that can't be opened reads as empty, so a missing one shows up later as failed parsing or
// as a difference in the comparison.
static QByteArray contents(const QString& name)
{
    QFile file(name);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

class ParserTest : public QObject
{
    Q_OBJECT
private slots:
    // What the keywords get to see of a file: comments, continued lines, functions and sugar are gone.
    void linesBecomeStatements_data()
    {
        QTest::addColumn<QString>("file");
        QTest::addColumn<QStringList>("statements");
        QTest::newRow("comment") << "x = 1 // note" << QStringList{"1 id=\"x\""};
        QTest::newRow("no comment") << "say 'a \\// b'" << QStringList{"say 'a \\// b'"};
        // A backslash at the end of a line, even with a blank behind it, turns into one blank
        // together with the line break. The one on the last line has nothing to join and stays.
        QTest::newRow("continued") << "a \\\n  b // c \\ \nd\\" << QStringList{"a    b // c  d\\"};
        QTest::newRow("Windows line ends") << "a\r\nb\r\n" << QStringList{"a", "b"};
        // The closing mark on the opening line doesn't end the comment; the one two lines further
        // down does. An opening mark behind that is ordinary text again.
        QTest::newRow("block comment") << "a/* b */ c\nd\ne */ f /* g\nh" << QStringList{"a", "f /* g", "h"};
        QTest::newRow("compound assignment") << "x += 2" << QStringList{"x + 2 id=\"x\""};
        QTest::newRow("named item") << "b1 = button[OK](10, 20, 80 x 40)"
                                    << QStringList{"button[OK](10, 20, 80 x 40) id=\"b1\""};
        // One line turns into five statements, with the assignment repeated in both branches.
        QTest::newRow("conditional value")
            << "x = (a > b) ? 1 : 2" << QStringList{"if a > b", "1  id=\"x\"", "else", "2 id=\"x\"", "end"};
        QTest::newRow("trailing test") << "show x if y > 2" << QStringList{"if y > 2", "show x", "end"};
        // Three calls leave two copies of the body, both after the definition. The first end
        // belongs to the if inside, so it must not close the function.
        QTest::newRow("function")
            << "f()\nfunction f(a)\nif 1 == 1\ng()\nend\nend\nf()\nf ()"
            << QStringList{"function(a) id=\"f\"", "if 1 == 1", "g()", "end", "if 1 == 1", "g()", "end"};
        // Without an end the rest of the file belongs to the function, and none of it shows up as
        // a statement.
        QTest::newRow("function without its end")
            << "function f()\nx = 1\ny = 2" << QStringList{"function() id=\"f\""};
    }

    void linesBecomeStatements()
    {
        QFETCH(QString, file);
        // The first line switches on the trace entries that the loop below filters. Everything
        // behind the first " ... " of such an entry is the statement.
        Page page("debug processed_lines\n" + file);
        QStringList statements;
        for (const QString& line : page.trace) {
            if (line.startsWith("Parser.processLine() - processing line "))
                statements << line.section(" ... ", 1);
        }
        QTEST(statements, "statements");
    }

    void sectionsTakeActionsInTheirOrder_data()
    {
        // Two places joined by a slash: first where the hide went, then where the assignment went.
        QTest::addColumn<QString>("file");
        QTest::addColumn<QString>("section"); // the line of the dump under which the actions stand
        const QString button = "b = button['b'](0, 0, 1 x 1) action=\"click\"\n";
        const QString image = "image[1](0, 0) action=\"x\"\n";
        QTest::newRow("initialisation first") << button + "initialisation\nhide a\n@x = 1"
                                              << "initialisation/initialisation";
        QTest::newRow("submission") << "initialisation\nsubmission\nhide a\n@x = 1"
                                    << "submission/submission";
        QTest::newRow("show_answers") << button + "show_answers\nhide a\nx = 1"
                                      << "show_answers/show_answers";
        QTest::newRow("image after button") << button + image + "hide a\n@x = 1"
                                            << "image/image";
        // The one row where the two part: the hide joins the support step, the assignment the
        // button.
        QTest::newRow("step and button") << "support\nstep\n" + button + "hide a\n@x = 1"
                                         << "step/button";
        QTest::newRow("ended") << button + "end_handler\nhide a\n@x = 1"
                               << "none/none";
    }

    void sectionsTakeActionsInTheirOrder()
    {
        QFETCH(QString, file);
        Page page("level 1\n" + file);
        const auto* subtype = page.parser.currentSubtype;
        // Reports the first place that holds the action, in the order of the checks, so an action
        // held twice would show only its earlier place.
        const auto place = [&](const char* action) -> QString {
            const auto holds = [&](const ActionList& list) {
                return std::any_of(list.begin(), list.end(),
                                   [&](const auto& item) { return item->name() == action; });
            };
            const Activity& activity = *subtype->activity;
            if (holds(activity.initialisation))
                return "initialisation";
            if (holds(activity.submission))
                return "submission";
            if (activity.showAnswers && holds(activity.showAnswers->actions))
                return "show_answers";
            if (!activity.layout.staticImages.empty() && holds(activity.layout.staticImages[0]->actions))
                return "image";
            // With a support section the button of the text lies in that section's layout, not in
            // the activity's.
            const auto& buttons =
                subtype->support ? subtype->support->layout.buttons : activity.layout.buttons;
            if (!buttons.empty() && holds(buttons[0]->actions))
                return "button";
            return subtype->support && holds(subtype->support->steps[0]->items) ? "step" : "none";
        };
        QTEST(place("HideAction") + '/' + place("AssignmentAction"), "section");
    }

    void levelsAndTheirDuplicates()
    {
        // The page is opened as level 3, type 2, which leads to level 2. Level 5 names a level
        // that doesn't exist, so the label below it still lands on the page of level 2; its x
        // holds 1 from the start and 3 from the call of f().
        Page page("x = [1]\nfunction f()\nx.push(3)\nend\nhide a\nlabel['a'](0, 0, 1 x 1)\ntype 4\n"
                  "level 1\nlevel 2\ntype 2\nlevel 3 duplicates 2\nlevel 4 duplicates 3\nf()\nlevel 5 "
                  "duplicates 9\n"
                  "a = label[x](0, 0, 1 x 1)",
                  Page::question("1"), 3, 2);
        const ActivitySpec& spec = page.parser.activitySpec;
        // A duplicate gets no entry of its own but is looked up through its source. That works for
        // one step only: level 4 duplicates the duplicate 3 and finds nothing.
        QCOMPARE(spec.levels.keys(), (QList<int>{1, 2}));
        QCOMPARE(spec.getLevel(3), spec.getLevel(2));
        QVERIFY(!spec.getLevel(4) && !spec.getLevel(5) && !spec.getLevel(6));
        QCOMPARE(page.activity->layout.labels[0]->text(), "1,3");
        // The symbol keeps the level asked for, 3, although the page comes from level 2.
        QCOMPARE(page.value("level"), "3");
        // Level 1 exists but has no type, and level 9 doesn't exist; neither can be entered.
        QVERIFY(!page.parser.enterPage(1, 1) && !page.parser.enterPage(9, 1));
    }

    void parameters_data()
    {
        QTest::addColumn<QString>("text");
        QTest::addColumn<QString>("parameters");
        // The number stops at the point, so w is 3 and the rest, ".5 c", becomes the name of the
        // next parameter.
        QTest::newRow("point ends a number") << "id=\"a\" w=3.5 c=\"1\""
                                             << ".5 c=1|id=a|w=3";
        QTest::newRow("sign") << "x=-1 y=2"
                              << "";
        // n is replaced by its value 5, while the placeholder with @ stays as written.
        QTest::newRow("placeholder") << "a=\"#{n}#{@n}\""
                                     << "a=5#{@n}";
        QTest::newRow("empty") << "a=\"\""
                               << "a=";
    }

    void parameters()
    {
        QFETCH(QString, text);
        Page page("n = 5");
        const Parameters found = page.parser.parseParameters(text);
        QStringList pairs;
        // The rows rely on the pairs coming sorted by name, not in the order of the text.
        for (auto pair = found.begin(); pair != found.end(); ++pair)
            pairs << pair.key() + '=' + pair->toText();
        QTEST(pairs.join('|'), "parameters");
    }

    void labels_data()
    {
        QTest::addColumn<QString>("text");
        QTest::addColumn<QString>("labels");
        QTest::newRow("comma") << ","
                               << "text:,";
        QTest::newRow("quoted comma") << "',', n"
                                      << "text:,";
        // data[0] comes from the question, n from the symbols and 'c' is literal. The gap between
        // the two commas makes no label.
        QTest::newRow("formats") << "data[0], n:mathml,,'c':html"
                                 << "text:d0 mathml:5 html:c";
        QTest::newRow("blank ends the list") << "a b, c"
                                             << "text:a";
        QTest::newRow("no value") << "data[9]"
                                  << "text:null";
        // The fontSize=30 of the label replaces the mathsize of 2 written in the formula.
        QTest::newRow("size of formulas") << "m:mathml"
                                          << "mathml:<mn mathsize='30'>";
    }

    void labels()
    {
        QFETCH(QString, text);
        Page page("level 1\nn = 5\nm = '<mn mathsize=\"2\">'\nlabel[" + text + "](0, 0, 1 x 1) fontSize=30",
                  Page::question("1", {"d0"}));
        QStringList parts;
        for (const ButtonLabel& label : page.activity->layout.labels[0]->labels)
            parts << label.format + ':' + label.text;
        QTEST(parts.join(' '), "labels");
    }

    void messagesOfTheFile()
    {
        Page page(
            "say 'n is #{n} #{n'\nn = 5\nsay \"n is #{n}, m is #{m}\"\ndebug nonsense\nend\nwhat is this\n"
            "debug off\ndebug scopes\nif 1 == 1\nend\ndebug on");
        // m has no value and appears as its own name. The whole text can be compared because the
        // time stamp is fixed, not the current time.
        QCOMPARE(page.trace[1], "[2026-03-02 09:00:00.000] n is 5, m is m");
        QVERIFY(page.trace.contains("Parser.configureDebugging() - unknown debug type \"nonsense\" ignored"));
        QVERIFY(page.trace.contains("Extraneous \"end\" on line 5 ignored"));
        QVERIFY(page.trace.contains("Parser.processLine() - Sorry, I don't understand line 6 ..."));
        // The if stands between debug off and debug on, so its scope leaves no entry although
        // scopes were asked for.
        QVERIFY(page.trace.filter("pushScope").isEmpty());
    }

    // Whole activities, as an author writes them, against a readable picture of their pages. After a wanted
    // change: build/bin/amldump NAME.act NAME.xml >NAME.txt
    void wholeActivities_data()
    {
        QTest::addColumn<QString>("name");
        const QDir folder(SOURCE_FOLDER "/tests/model/activities");
        for (const QString& file : folder.entryList({"*.act"}))
            QTest::newRow(qPrintable(file)) << folder.filePath(file.chopped(4));
    }

    void wholeActivities()
    {
        QFETCH(QString, name);
        const auto data = ActivityData::fromXml(contents(name + ".xml"));
        QVERIFY(data);
        // The page gets its own copy of the data; level and subtype for the dump are read from the
        // one kept here.
        Page page(contents(name + ".act"), std::make_shared<ActivityData>(*data));
        QCOMPARE(page.trace.filter("Sorry"), QStringList());
        QCOMPARE(dumpPage(page.parser, data->level, data->subtype), QString(contents(name + ".txt")));
    }
};

QTEST_GUILESS_MAIN(ParserTest)
#include "ParserTest.moc"
