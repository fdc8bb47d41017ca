/*
 * Pins the order and the patterns of the keyword table that the page language is read with. Sample
 * lines are tried against the entries from the top, and the place of the first hit and the text of
 * its groups are compared with the row. Places are plain positions in the table, so its size is
 * held fixed as well. A second test lists the entries flagged as scoped.
 */
#include "model/language/Keywords.h"

#include <QTest>

using namespace model;

class KeywordTest : public QObject
{
    Q_OBJECT
private slots:
    // Place in the table (from 1; 0 is no keyword), then what the groups take; "-" is a group that took no
    // part.
    void firstMatchWins_data()
    {
        QTest::addColumn<QString>("line");
        QTest::addColumn<int>("place");
        QTest::addColumn<QString>("captures");
        // Without a third argument the column holds a null string, and the groups then go
        // unchecked. An empty string still demands that the joined groups come to nothing.
        const auto row = [](const char* line, int place, const char* captures = nullptr) {
            QTest::newRow(line) << line << place << captures;
        };
        row("debug scopes off", 1, "scopes| off|off");
        row("debugscopes", 1, "scopes|-|-");
        row("level 2", 3, "2|-|-");
        row("level 2 duplicates 1", 3, "2| duplicates 1|1");
        row("supporting Disabled", 7, "ing Disabled");
        row("input[2](100, 50, 80 x 40) in box1 id=\"a\"", 9, "2|100|50|80 |40| in box1|box1|id=\"a\"");
        row("table(0, 0, max x 40)", 10, "0|0|ma|x 40|-|-|");
        row("image[7](10, 20)", 11, "7|10|20|-|-|-|-|-|");
        row("image[7](10, 20, 30)", 0);
        row("movie[star](10, 20, 30 x 40) in g", 12, "star|10|20|, 30 x 40|30 x 40|30|40| in g|g|");
        // These entries share their first word, so strictness and order decide: data[2] ends at
        // 13, a plain 3 with an id at 14, apple at 15, and a width of 30.5 fits none.
        row("draggable[data[2]](10, 20, 30 x 40)", 13, "data[2]|10|20|30|40|-|-|");
        row("draggable[3](10, 20, 30 x 40) in g1 id=\"a\"", 14, "3|10|20|30|40| in g1|g1|id=\"a\"");
        row("draggable[apple](10, 20, 30 x 40)", 15, "apple|10|20|30|40|-|-|");
        row("draggable[3](10, 20, 30.5 x 40)", 0);
        row("button[OK](, , 80 x 40)", 20, "OK|| | 80 |40|-|");
        row("my button ['a'](1, 2)", 20, "'a'|1| 2|-|-|-|");
        row("widget[Clock](0, 0, 300 x 300) index=5", 21, "Clock|0|0|300 |300| index=5|dex=5|");
        row("label[x](0, 0, max x 40)", 22, "x|0|0|max |40|-|-|");
        row("label['a](b'](0, 0, 10 x 40) in  g a=1", 22, "'a](b'|0|0|10 |40| in  g|g|a=1");
        row("speech[1](0, 0, 10 x 40)", 24);
        row("speech[1] a=1", 25, "1|a=1");
        row("x[1].push(2)", 26, "x[1]|2");
        row("group(0, 0, 10 x 40) in g", 29, "0|0|10 |40|g|");
        row("group(0, 0, 10 x 40) border=1", 30, "0|0|10 |40|border=1");
        row("line(1, 2) to (3, 4) index=5", 35, "1|2|3|4|dex=5|");
        row("break", 0);
        row("focus", 0);
        row("mapAnswerHashToCorrectInputs /(a)\\/(b)/ [2, 1 ]", 42, "(a)\\/(b)|2, 1 ");
        row("say", 43, "");
        row("say \"Hello\"", 45, "Hello");
        row("answer 0 is x", 48, "0|x");
        row("show_answers", 49, "-|-");
        row("end_handler now", 50);
        row("for i in 1..5", 51, "i|1..5");
        row("for I in 1..5", 0);
        row("function(a, b) id=\"f\"", 52, "a, b|id=\"f\"");
        row("move ball (-20, +5)", 56, "ball|-20|+5|");
        row("move ball (a, b)", 0);
        row("scale ball 1.5", 57, "ball|1.5|.5|");
        row("scale ball .5", 0);
        row("shown x", 59, "n|x");
        row("collectanswers", 61);
    }

    void firstMatchWins()
    {
        QFETCH(QString, line);
        QFETCH(int, place);
        QFETCH(QString, captures);
        const auto& table = keywords();
        // An added entry shifts the places of those after it, so a changed size is reported before
        // a misleading place.
        QCOMPARE(table.size(), size_t(62));
        int found = 0;
        QStringList taken;
        for (size_t i = 0; i < table.size() && !found; ++i) {
            if (const auto match = table[i].pattern.match(line)) {
                found = static_cast<int>(i) + 1;
                // Entry 0 is the whole match and is dropped. A null capture took no part, while an
                // empty one matched nothing, as the missing x of "button[OK](, , 80 x 40)" does.
                for (const QString& capture : match->captures.sliced(1))
                    taken << (capture.isNull() ? "-" : capture);
            }
        }
        QCOMPARE(found, place);
        if (!captures.isNull())
            QCOMPARE(taken.join('|'), captures);
    }

    void onlyBlocksActWhileReading()
    {
        QStringList scoped;
        for (const Keyword& keyword : keywords()) {
            // A source that opens with a sign such as ^ has an empty section 0, so section 1 is
            // its first word.
            if (keyword.scoped)
                scoped << keyword.pattern.source().section(QRegularExpression("\\W+"), 1, 1);
        }
        QCOMPARE(scoped.join(' '), "for function if else end");
    }
};

QTEST_GUILESS_MAIN(KeywordTest)
#include "KeywordTest.moc"
