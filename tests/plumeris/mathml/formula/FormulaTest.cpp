/*
 * Parses MathML, paints the result into an image in memory and judges it by its pixels. Most tests
 * go through inkOf, which returns the rectangle of dark pixels, or of pixels in one exact colour,
 * in the formula's own coordinates. The selection test takes the longer way, from layOut to a box
 * tree, a Drawing and a Formula, because it must mark a token between layout and drawing. Failed
 * parses are checked through the error that takes the formula's place.
 */
#include "Folders.h"
#include "plumeris/mathml/formula/MathML.h"
#include "plumeris/mathml/formula/TokenBox.h"

#include <QFile>
#include <QImage>
#include <QPainter>
#include <QTest>

using namespace formula;

namespace {

constexpr int Margin = 20;

// The ink of a formula, in its own coordinates.
QRect inkOf(const Formula& formula, const QColor& tint = {}, QRgb wanted = 0)
{
    // The spare room on each side lets ink that leaves the formula's size show up, with negative
    // coordinates above and to the left. Ink more than 20 pixels out is cut off by the image and
    // goes unnoticed.
    QImage image(formula.size().toSize() + QSize(2 * Margin, 2 * Margin), QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    painter.translate(Margin, Margin);
    formula.paint(painter, tint);
    painter.end();
    QRect ink;
    // Zero for wanted means any ink darker than 160. Otherwise the match is exact, so the colour
    // needs a full alpha of 0xFF, as this image format returns it, and blended edge pixels do not
    // count.
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x)
            if (wanted ? image.pixel(x, y) == wanted : qGray(image.pixel(x, y)) < 160)
                ink |= QRect(x - Margin, y - Margin, 1, 1);
    return ink;
}

} // namespace

class FormulaTest : public QObject
{
    Q_OBJECT

private slots:
    // Whole formulas keep to their room, but for the little by which scripts and roots reach over it.
    void sheetKeepsToItsRoom()
    {
        QFile file(SOURCE_FOLDER "/tests/plumeris/mathml/formula/sheet.txt");
        QVERIFY(file.open(QIODevice::ReadOnly));
        int count = 0;
        for (const QByteArray& line : file.readAll().split('\n')) {
            if (line.isEmpty())
                continue;
            // Everything after the first bar is the formula, so further bars within it are kept.
            const auto formula = parse(QString::fromUtf8(line).section('|', 1).trimmed());
            QVERIFY2(formula, line);
            const QRect ink = inkOf(*formula);
            const QRect room = QRect({0, 0}, formula->size().toSize()).adjusted(-3, -3, 3, 3);
            QVERIFY2(!ink.isEmpty() && room.contains(ink), line);
            ++count;
        }
        // Guards against a sheet that is empty or cut short, which the loop alone would pass.
        QVERIFY(count >= 60);
    }

    void linesUpWithText()
    {
        const auto formula = parse("<math><mn>1</mn></math>");
        QVERIFY(formula);
        // QRect::bottom() is the last row inside, so one is added to get the edge on which the
        // digit stands.
        QVERIFY(qAbs(inkOf(*formula).bottom() + 1 - formula->baseline()) <= 1);
    }

    void barIsClearOfDigits_data()
    {
        // Bands of ink from top to bottom: a fraction has numerator, bar and denominator, so 3,
        // while a mark over a character makes 2.
        QTest::addColumn<QString>("content");
        QTest::addColumn<int>("rowsOfInk");
        QTest::newRow("fraction") << "<mfrac><mn>8</mn><mn>8</mn></mfrac>" << 3;
        QTest::newRow("recurring decimal") << "<mn>3&#775;</mn>" << 2;
        QTest::newRow("bar") << "<mn>6&#772;</mn>" << 2;
        QTest::newRow("small letter") << "<mi>x&#775;</mi>" << 2;
    }

    void barIsClearOfDigits()
    {
        QFETCH(QString, content);
        QFETCH(int, rowsOfInk);
        const auto whole = parse("<math>" + content + "</math>");
        QVERIFY(whole);
        QImage image(whole->size().toSize(), QImage::Format_RGB32);
        image.fill(Qt::white);
        QPainter painter(&image);
        whole->paint(painter);
        painter.end();
        int gaps = 0;
        bool wasInk = false;
        for (int y = 0; y < image.height(); ++y) {
            bool isInk = false;
            // The threshold is far stricter than in inkOf: even a faint edge counts as ink, so a
            // gap has to be almost white across the whole width.
            for (int x = 0; x < image.width(); ++x)
                isInk |= qGray(image.pixel(x, y)) < 250;
            // A band is counted at the first blank row below it. The lowest band therefore needs a
            // blank row within the image, or it is missed.
            gaps += wasInk && !isInk;
            wasInk = isInk;
        }
        QCOMPARE(gaps, rowsOfInk);
    }

    void selectedTextIsRed_data()
    {
        QTest::addColumn<int>("start");
        QTest::addColumn<int>("end");
        QTest::addColumn<double>("from"); // of the red part, as shares of the width
        QTest::addColumn<double>("to");
        QTest::newRow("nothing") << 2 << 2 << 0.0 << 0.0;
        // Start and end may come in either order. Here they enclose the second and third of four
        // letters, about 0.25 to 0.75 of the width, which is within the tolerance of 0.12 around
        // these shares.
        QTest::newRow("the middle, backwards") << 3 << 1 << 0.35 << 0.8;
        QTest::newRow("more than there is") << -5 << 50 << 0.0 << 1.0;
    }

    void selectedTextIsRed()
    {
        QFETCH(int, start);
        QFETCH(int, end);
        Setting setting{measureRun};
        const auto root = layOut("<math><mn>HHHH</mn></math>", setting);
        QVERIFY(root);
        auto& token = dynamic_cast<TokenBox&>(*(*root)->parts[0]);
        // Set before draw, since the drawing is made from the token's state at that moment.
        token.selectionStart = start;
        token.selectionEnd = end;
        Drawing drawing;
        (*root)->draw(drawing, {0, 0});
        const Formula formula(std::move(drawing), (*root)->top, {token.width, token.height}, 20, false);
        const QRect red = inkOf(formula, {}, 0xFFFF0000);
        QFETCH(double, from);
        QFETCH(double, to);
        // An empty rectangle has no edges worth comparing, so this case ends here.
        if (from == to) {
            QVERIFY(red.isEmpty());
            return;
        }
        QVERIFY(qAbs(red.left() - from * token.width) < 0.12 * token.width);
        QVERIFY(qAbs(red.right() - to * token.width) < 0.12 * token.width);
    }

    void mirrorsWhereDirectionsDiffer()
    {
        // The opening tag is added below, with or without an orientation. The phantom takes room
        // but leaves no ink, which pushes the visible digit clearly to one side.
        const QString content = "<mn>1</mn><mphantom><mn>0000</mn></mphantom></math>";
        // Question data hold a formula within their own element.
        for (const QString form : {"%1", "<actData1>\n  %1\n</actData1>"})
            for (const bool rtl : {false, true})
                for (const bool uiLTR : {false, true}) {
                    const QString math = (rtl ? "<math orientation='rtl'>" : "<math>") + content;
                    const auto formula = parse(form.arg(math), uiLTR);
                    QVERIFY(formula);
                    const bool onTheRight = inkOf(*formula).center().x() > formula->size().width() / 2;
                    // The digit is on the right when the formula and the interface run in
                    // different directions: rtl with uiLTR, or neither of them.
                    QCOMPARE(onTheRight, rtl == uiLTR);
                }
    }

    void tintLeavesTheGround()
    {
        const auto formula = parse("<math><mn mathbackground='yellow'>1</mn></math>");
        QVERIFY(formula);
        QVERIFY(!inkOf(*formula, Qt::blue, 0xFFFFFF00).isEmpty());
        QVERIFY(!inkOf(*formula, Qt::blue, 0xFF0000FF).isEmpty());
    }

    void tintTakesAllColours()
    {
        const auto formula = parse("<math><mi mathcolor='red'>l</mi><msqrt><mn>1</mn></msqrt></math>");
        QVERIFY(formula);
        QVERIFY(!inkOf(*formula, {}, 0xFFFF0000).isEmpty());
        QVERIFY(inkOf(*formula, Qt::blue, 0xFFFF0000).isEmpty());
        // More than half the width must be blue, so the root is tinted along with the letter that
        // had a colour of its own.
        QVERIFY(inkOf(*formula, Qt::blue, 0xFF0000FF).width() > formula->size().width() / 2);
    }

    void missingPartsAreErrors_data()
    {
        QTest::addColumn<QString>("mathml");
        // Bare text is no part: the 1 and the 3 are passed over, which leaves one element where a
        // fraction needs two.
        QTest::newRow("fraction") << "<math><mfrac>1<mn>2</mn>3</mfrac></math>";
        QTest::newRow("scripts") << "<math><msubsup><mi>x</mi><mn>1</mn></msubsup></math>";
        QTest::newRow("root") << "<mroot/>";
    }

    void missingPartsAreErrors()
    {
        QFETCH(QString, mathml);
        const auto formula = parse(mathml);
        QVERIFY(!formula);
        QVERIFY(!formula.error().message.isEmpty());
        // The counterpart: text between the parts and a surplus third part do no harm.
        QVERIFY(parse("<math><mfrac><mn>1</mn> and <mn>2</mn><mn>3</mn></mfrac></math>"));
    }

    void plainTextOfAnything()
    {
        // The markup breaks off with its tags open and still gives text, with the comment dropped
        // and the entities resolved.
        QCOMPARE(plainText("<math><mi>&alpha;</mi><!-- no --><mo>&lt;</mo><mfrac><mn>3"), "\u03B1 < 3");
    }
};

QTEST_MAIN(FormulaTest)
#include "FormulaTest.moc"
