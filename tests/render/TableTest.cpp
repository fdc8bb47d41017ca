/*
 * Tests tables from two sides. The readers of widths, borders and cells are called directly with
 * texts, including faulty ones, and their results compared. Whole tables are then shown on a
 * ShownPage and judged by the labels and input boxes they contain, on live pages and on a results
 * page.
 */
#include "render/ShownPage.h"
#include "render/components/CustomTable.h"

#include <QTest>

using namespace render;

class TableTest : public QObject
{
    Q_OBJECT
private slots:
    void widthsAreReadAndShared_data();
    void widthsAreReadAndShared();
    void bordersAreRead();
    void cellsAreCut();
    void aTableShowsTextsAndBoxes();
    void aBoxIsFoundOnTheResultsPageToo();
    void strangeTablesAreDrawnAsFarAsTheyGo_data();
    void strangeTablesAreDrawnAsFarAsTheyGo();
};

void TableTest::widthsAreReadAndShared_data()
{
    QTest::addColumn<QString>("text");
    QTest::addColumn<QList<double>>("widths");
    using Widths = QList<double>;
    // The table is 600 wide and columns count from 1. A number up to 1 is a part of the whole, so
    // 0.5 gives 300; a larger one is pixels. Columns without a width share the rest equally: with
    // 100 taken, 500 is left and two columns get 250 each.
    QTest::newRow("none") << "" << Widths{200, 200, 200};
    QTest::newRow("a part") << "<1 0.5>" << Widths{300, 150, 150};
    QTest::newRow("per cent") << "<1 25%><2 25 %>" << Widths{150, 150, 300};
    QTest::newRow("pixels") << "<2 100>" << Widths{250, 100, 250};
    QTest::newRow("one is all") << "<1 1>" << Widths{600, 0, 0};
    // Either end of a range may come first. Fixed widths are not stretched, so 300 of the 600 stay
    // unused.
    QTest::newRow("a range, backwards") << "< 3 - 1 100 >" << Widths{100, 100, 100};
    // The second entry lacks its opening sign. Reading stops there, so the good third entry does
    // not count either.
    QTest::newRow("up to the first mistake") << "<1 100> 2 200> <3 50>" << Widths{100, 250, 250};
    QTest::newRow("more than there are") << "<1-999999999 100>" << Widths{100, 100, 100};
}

void TableTest::widthsAreReadAndShared()
{
    QFETCH(QString, text);
    QFETCH(QList<double>, widths);
    QCOMPARE(tableColumnWidths(3, 600, parseTableWidths(text)), widths);
}

void TableTest::bordersAreRead()
{
    // The backward range makes two borders, for 1 and 2, with the same weight. The entry with a
    // colour name in place of digits makes none, so three are left.
    const auto borders = parseTableBorders("<2 - 1 #FF0000 3> < #F00 > <4 green 1>");
    QCOMPARE(borders.size(), 3);
    QCOMPARE(borders[0].index, 1);
    QCOMPARE(borders[1].index, 2);
    QCOMPARE(borders[1].weight, 3);
    QCOMPARE(borders[2].index, 0);
    // The digits are read as the hexadecimal number F00, a dark green, and not as a short form of
    // red. Without a number and a weight both are 0.
    QCOMPARE(borders[2].colour, QColor(0x000F00));
    QCOMPARE(borders[2].weight, 0);
}

void TableTest::cellsAreCut()
{
    // An escaped comma does not cut, and its backslash stays in the value. An unknown alignment
    // falls back to left, the pattern between slashes loses its backslash, and the comma at the
    // end opens a fifth, empty cell.
    const auto cells = cutTableCells("a\\,b , x:right, 3:odd, y /\\,/ <#FFFFFF on 0x0000FF> :center,");
    QCOMPARE(cells.size(), 5);
    QCOMPARE(cells[0].value, "a\\,b");
    QCOMPARE(cells[1].alignment, "right");
    QCOMPARE(cells[2].value, "3");
    QCOMPARE(cells[2].alignment, "left");
    QCOMPARE(cells[3].splitPattern, ",");
    QCOMPARE(cells[3].foregroundColour, QColor(Qt::white));
    QCOMPARE(cells[3].backgroundColour, QColor(0, 0, 255));
    QCOMPARE(cells[3].alignment, "center");
    QCOMPARE(cells[4].value, "");
}

// Takes direct children only, in their order; input boxes are left out because they are no labels.
static QStringList textsIn(const display::DisplayObject& table)
{
    QStringList texts;
    for (const auto* child : table.children()) {
        if (const auto* label = qobject_cast<const controls::Label*>(child))
            texts << label->text();
    }
    return texts;
}

static CustomTable& tableOf(ShownPage& page)
{
    // The first table of the page; there must be one.
    return *shownAs<CustomTable>(*page.activity().layout.tables.front());
}

void TableTest::aTableShowsTextsAndBoxes()
{
    ShownPage page("level 1\nlist = ['p', 'q']\nbox = input[1](5, 5, 50 x 30)\n"
                   "table(0, 0, 300 x 90) column[1]=\"list, 'r'\" column[2]=\"box, 2\"\n");
    page.showLive();
    // The list is spread over the column, which makes three rows. The second column has content
    // for two of them, and its third cell shows BAD TYPE.
    QCOMPARE(textsIn(tableOf(page)), QStringList({"p", "q", "r", "2", "BAD TYPE"}));
    QVERIFY(tableOf(page).contains(*page.item("box")));
    // Two columns share 300, so the second begins at 150, and the box keeps its own offset of 5
    // within the cell.
    QCOMPARE(page.item("box")->boundsIn(page.container), QRectF(155, 5, 50, 30));
    page.tap(*page.item("box"));
    QCOMPARE(page.activity().currentInput->id(), "box");
    page.renderer->cleanUp();
    // The box was moved into the table, and it must be gone along with it.
    QVERIFY(page.container.children().isEmpty());
}

void TableTest::aBoxIsFoundOnTheResultsPageToo()
{
    // The box has no name, so the cell refers to it by its place among the inputs, counted from 0.
    ShownPage page("level 1\ninput[1](0, 0, 50 x 30)\ntable(0, 0, 300 x 90) row[1]=\"input[0], 'x'\"\n",
                   question("4", {"4"}));
    for (int i = 0; i < 2; ++i) {
        i == 0 ? page.showLive() : page.showResults("4");
        QCOMPARE(textsIn(tableOf(page)), QStringList("x"));
        QVERIFY(tableOf(page).contains(page.box(0)));
    }
    QCOMPARE(page.box(0).text(), "4");
}

void TableTest::strangeTablesAreDrawnAsFarAsTheyGo_data()
{
    QTest::addColumn<QString>("parameters");
    QTest::addColumn<int>("texts");
    QTest::newRow("nothing") << "" << 0;
    QTest::newRow("headings alone") << "headings=\"'a', 'b'\"" << 2;
    // Row 1 is filled up with as many cells as row 2, so two texts become four.
    QTest::newRow("numbered from two") << "row[2]=\"'a', 'b'\"" << 4;
    // A number far out of range is passed over, rather than making a table of that size.
    QTest::newRow("a column beyond all") << "column[999999999]=\"'a'\" column[1]=\"'b'\"" << 1;
    QTest::newRow("number nought") << "column[0]=\"'a'\"" << 0;
    // Once a row is given the columns are ignored, so b and c do not appear.
    QTest::newRow("rows go first") << "row[1]=\"'a'\" column[1]=\"'b', 'c'\"" << 1;
}

void TableTest::strangeTablesAreDrawnAsFarAsTheyGo()
{
    QFETCH(QString, parameters);
    QFETCH(int, texts);
    ShownPage page("level 1\ntable(0, 0, 300 x 90) " + parameters + "\n");
    page.showLive();
    QCOMPARE(textsIn(tableOf(page)).size(), texts);
}

QTEST_MAIN(TableTest)
#include "TableTest.moc"
