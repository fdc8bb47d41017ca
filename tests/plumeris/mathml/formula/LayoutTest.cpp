/*
 * Checks the geometry of laid out MathML to the exact number, which a ruler with fixed character
 * sizes makes possible without any font. laidOut turns markup into a tree of boxes, and described
 * and sizes flatten that tree into a text or a list to compare with the expected one. Other tests
 * reach into the tree and call changeSizeFromParent themselves to see how large operators adapt to
 * their surroundings. The last group calls words, number and getOBox directly, without a layout.
 */
#include "plumeris/mathml/formula/GlyphBox.h"
#include "plumeris/mathml/formula/MathML.h"
#include "plumeris/mathml/formula/TokenBox.h"

#include <QTest>

using namespace formula;

namespace {

// A ruler that makes every character 10 wide and 20 high, at any size; a box is then 27 high.
QSizeF ruler(const QString& text, const text::Style&)
{
    // The length is in UTF-16 units, so a character outside the basic plane measures 20.
    return {10.0 * text.size(), 20};
}

std::unique_ptr<Box> laidOut(const QString& content, const QString& attributes = {})
{
    Setting setting{ruler};
    auto root = layOut("<math " + attributes + ">" + content + "</math>", setting);
    // Null stands for a failed layout. Most callers use the result unchecked and so depend on
    // content that can be laid out.
    return root ? std::move(*root) : nullptr;
}

// A box as "x,y width x height @top", y being its axis, then its parts in brackets.
QString described(const Box& box, bool withOrigin = true)
{
    // The box under test is described without its origin, which depends on where its parent puts
    // it. Its parts are always given with theirs.
    QString text;
    if (withOrigin)
        text = QString("%1,%2 ").arg(box.origin.x() + box.left).arg(box.origin.y());
    text += QString("%1x%2@%3").arg(box.width).arg(box.height).arg(box.top);
    QStringList parts;
    for (const auto& part : box.parts)
        parts.append(described(*part));
    return parts.isEmpty() ? text : text + " [" + parts.join("; ") + "]";
}

QList<int> sizes(const Box& box)
{
    // A box comes before its parts, so the list follows the tree from the root downwards.
    QList<int> all{box.style.size};
    for (const auto& part : box.parts)
        all += sizes(*part);
    return all;
}

} // namespace

class LayoutTest : public QObject
{
    Q_OBJECT

private slots:
    void boxes_data()
    {
        QTest::addColumn<QString>("content");
        QTest::addColumn<QString>("expected");
        QTest::addColumn<bool>("rtl");
        const auto add = [](const char* name, const char* content, const char* expected, bool rtl = false) {
            QTest::newRow(name) << content << expected << rtl;
        };
        // One character of 10 and 2 more for the identifier. The axis runs through the middle, so
        // the top is at minus half of 27.
        add("identifier", "<mi>x</mi>", "12x27@-13.5");
        add("function name", "<mi>sin</mi>", "32x27@-13.5");
        // Two units of 10 and the same 2 as for any identifier above.
        add("identifier of two units", "<mi>\U0001D465</mi>", "22x27@-13.5");
        add("negative number in words", "<mtext>-12</mtext>", "30x27@-13.5");
        // A word of this kind gets 12 more than its 30, where the number in words above gets
        // nothing.
        add("joining word", "<mtext>And</mtext>", "42x27@-13.5");
        add("string", "<ms>ab</ms>", "45x27@-13.5");
        // Each part starts where the one before it ends: 12, then 12 + 18 = 30, and 30 + 13 gives
        // the width of 43.
        add("row", "<mrow><mi>x</mi><mo>+</mo><mo>(</mo></mrow>",
            "43x27@-13.5 [0,0 12x27@-13.5; 12,0 18x27@-13.5; 30,0 13x27@-13.5]");
        // The script is raised by 9, so its top is at -9 - 13.5 = -22.5. The base still ends at
        // 13.5, which makes the height 36.
        add("superscript", "<msup><mi>x</mi><mn>2</mn></msup>",
            "25x36@-22.5 [0,0 12x27@-13.5; 13,-9 10x27@-13.5]");
        add("superscript, right to left", "<msup><mn>8</mn><mn>2</mn></msup>",
            "21x36@-22.5 [1,0 10x27@-13.5; 11,-9 10x27@-13.5]", true);
        add("subscript", "<msub><mi>x</mi><mn>2</mn></msub>",
            "23x36@-13.5 [0,0 12x27@-13.5; 13,9 10x27@-13.5]");
        // The parts are base, upper, lower, although the markup names the lower script first. Code
        // that picks a part by its index has to keep to this order.
        add("both scripts", "<msubsup><mi>x</mi><mn>1</mn><mn>23</mn></msubsup>",
            "32x45@-22.5 [0,0 12x27@-13.5; 12,-9 20x27@-13.5; 12,9 10x27@-13.5]");
        // A fraction is raised by 13.5 instead of 9. Being 54 high, it then reaches from -40.5 to
        // 13.5 and ends level with the base.
        add("fraction as exponent", "<msup><mn>8</mn><mfrac><mn>2</mn><mn>3</mn></mfrac></msup>",
            "35x54@-40.5 [0,0 10x27@-13.5; 11,-13.5 22x54@-27 [6,-13.5 10x27@-13.5; 6,13.5 10x27@-13.5]]");
        add("power of a fence", "<msup><mfenced><mn>1</mn></mfenced><mn>2</mn></msup>",
            "34x36@-22.5 [0,0 21x27@-13.5 [4.5,2 10x27@-13.5]; 20,-9 10x27@-13.5]");
        // The distance between the axes is 0.6 of the height, 16.2. The narrower box is centred:
        // (40 - 10) / 2 = 15.
        add("over, narrower", "<mover><mn>1234</mn><mn>5</mn></mover>",
            "40x43.2@-29.7 [0,0 40x27@-13.5; 15,-16.2 10x27@-13.5]");
        // Here the limit is the wider one, so it sets the width and the base moves to the middle.
        add("under, wider", "<munder><mn>1</mn><mn>234</mn></munder>",
            "30x43.2@-13.5 [10,0 10x27@-13.5; 0,16.2 30x27@-13.5]");
        add("under and over", "<munderover><mn>1</mn><mn>123</mn><mn>12345</mn></munderover>",
            "50x59.4@-29.7 [20,0 10x27@-13.5; 0,-16.2 50x27@-13.5; 10,16.2 30x27@-13.5]");
        // The bar takes on the width of its base, 70. Without stretching, as in the next case, it
        // stays at 22.5 and is centred at 23.75.
        add("stretched bar", "<mover><mn>1234567</mn><mo>&OverBar;</mo></mover>",
            "70x43.2@-29.7 [0,0 70x27@-13.5; 0,-16.2 70x27@-13.5]");
        add("bar that may not stretch", "<mover><mn>1234567</mn><mo stretchy='false'>&OverBar;</mo></mover>",
            "70x43.2@-29.7 [0,0 70x27@-13.5; 23.75,-16.2 22.5x27@-13.5]");
        // The limit on the size stops the arrow at 30, and it is centred under the 70 of the base.
        add("arrow with a limit", "<munder><mn>1234567</mn><mo maxsize='2'>&rarr;</mo></munder>",
            "70x43.2@-13.5 [0,0 70x27@-13.5; 20,16.2 30x27@-13.5]");
        // The wider part has 6 on either side, 30 + 12 = 42, and the other is centred at (42 - 10)
        // / 2 = 16.
        add("fraction", "<mfrac><mn>1</mn><mn>123</mn></mfrac>",
            "42x54@-27 [16,-13.5 10x27@-13.5; 6,13.5 30x27@-13.5]");
        // Right to left, the lower part lies 3 further down, at 16.5, and the height grows from 54
        // to 57.
        add("fraction, right to left", "<mfrac><mn>1</mn><mn>123</mn></mfrac>",
            "42x57@-27 [16,-13.5 10x27@-13.5; 6,16.5 30x27@-13.5]", true);
        // The parts lie side by side, each a quarter of the height, 6.75, off the axis.
        add("bevelled fraction", "<mfrac bevelled='true'><mn>1</mn><mn>2</mn></mfrac>",
            "42x40.5@-20.25 [0,-6.75 10x27@-13.5; 20,6.75 10x27@-13.5]");
        add("square root", "<msqrt><mn>12</mn></msqrt>", "39.5x34.35@-20.85 [18.5,0 20x27@-13.5]");
        // The index makes the content start at 27.75, where a square root has it at 18.5. The
        // index comes second among the parts.
        add("root", "<mroot><mn>12</mn><mn>3</mn></mroot>",
            "47.75x39.75@-26.25 [27.75,0 20x27@-13.5; 1.5,-6.75 10x27@-13.5]");
        add("empty fence", "<mfenced/>", "11x27@-13.5");
        add("one fence", "<mfenced open='{' close=''><mn>1</mn></mfenced>",
            "17.5x27@-13.5 [4.5,2 10x27@-13.5]");
        // The columns are as wide as their widest cells, 30 and 20, so a row is 30 + 500 + 20 =
        // 550 and the frame adds 3 on each side. The first cell is centred at 10, and the
        // right-aligned one starts at 530 + 10 = 540. The rows lie (27 + 7) / 2 = 17 above and
        // below the axis.
        add("table with spacing",
            "<mtable columnspacing='500' rowspacing='7' framespacing='3'>"
            "<mtr><mtd><mn>1</mn></mtd><mtd><mn>12</mn></mtd></mtr>"
            "<mtr><mtd><mn>123</mn></mtd><mtd columnalign='right'><mn>4</mn></mtd></mtr></mtable>",
            "556x67@-33.5 ["
            "3,-17 550x27@-13.5 [10,0 10x27@-13.5 [0,0 10x27@-13.5]; 530,0 20x27@-13.5 [0,0 20x27@-13.5]]; "
            "3,17 550x27@-13.5 [0,0 30x27@-13.5 [0,0 30x27@-13.5]; 540,0 10x27@-13.5 [0,0 10x27@-13.5]]]");
        // Values with units give way to 3 around the table and 13.5 between the rows: 13.5 + 2 * 3
        // = 19.5 for two rows without height.
        add("table with spacings that are no numbers",
            "<mtable rowspacing='1em' framespacing='0.4em 0.5ex'><mtr><mtd/></mtr><mtr><mtd/></mtr></mtable>",
            "6x19.5@-9.75 [3,-6.75 0x0@0 [0,0 0x0@0]; 3,6.75 0x0@0 [0,0 0x0@0]]");
        // 150% refers to the content's own 30. The added height goes above the content: its lower
        // edge, 13 + 13.5, meets that of the box, -13.5 + 40.
        add("padded", "<mpadded width='150%' lspace='5' height='40'><mn>123</mn></mpadded>",
            "45x40@-13.5 [5,13 30x27@-13.5]");
        add("space", "<mspace width='20'/>", "20x1@-0.5");
        add("integral, sum", "<mrow><mo>&int;</mo><mo>&Int;</mo><mo>\u2211</mo></mrow>",
            "36.3x27@-13.5 [0,0 10.8x27@-13.5; 10.8,0 13.5x27@-13.5; 24.3,0 12x27@-13.5]");
        add("unknown element", "<mstyle><mn>1</mn></mstyle>", "10x27@-13.5 [0,0 10x27@-13.5]");
        // A token without text, or with nothing but a space, takes no room at all.
        add("empty tokens", "<mrow><mi/><mo/><mn> </mn><mtext/><admtext/></mrow>",
            "0x0@0 [0,0 0x0@0; 0,0 0x0@0; 0,0 0x0@0; 0,0 0x0@0; 0,0 0x0@0]");
    }

    // Each box alone, and again where another box moves it.
    void boxes()
    {
        QFETCH(QString, content);
        QFETCH(QString, expected);
        QFETCH(bool, rtl);
        const QString attributes = rtl ? "orientation='RTL'" : "";
        const auto alone = laidOut(content, attributes);
        QVERIFY(alone);
        QCOMPARE(described(*alone->parts[0], false), expected);
        // The wide denominator makes the content move to the middle. The positions of its inner
        // parts are relative to it and must not change.
        const auto moved = laidOut("<mfrac>" + content + "<mn>123456789</mn></mfrac>", attributes);
        QCOMPARE(described(*moved->parts[0]->parts[0], false), expected);
    }

    void scriptsShrink_data()
    {
        QTest::addColumn<QString>("content");
        QTest::addColumn<QList<int>>("expected"); // of the root, then of all in drawing order
        // Each level of scripts takes off 3: 14, 11, 8, 5.
        QTest::newRow("nested")
            << "<msup><mn>2</mn><msup><mn>2</mn><msub><mn>2</mn><mn>2</mn></msub></msup></msup>"
            << QList<int>{14, 14, 14, 11, 11, 8, 8, 5};
        // Limits shrink by 6 a level and stop at 0: 14, 8, 2, 0. The sum itself is enlarged from
        // 14 to 17.
        QTest::newRow("limits") << "<munder><mo>&sum;</mo><munder><mn>1</mn><munder><mn>1</mn><mn>1</mn></"
                                   "munder></munder></munder>"
                                << QList<int>{14, 14, 17, 8, 8, 2, 2, 0};
        // A fraction as exponent loses 5 instead of 3. In the next case it stands below, and both
        // scripts lose 3.
        QTest::newRow("fraction") << "<msup><mn>2</mn><mfrac><mn>1</mn><mn>2</mn></mfrac></msup>"
                                  << QList<int>{14, 14, 14, 9, 9, 9};
        QTest::newRow("fraction below only")
            << "<msubsup><mn>2</mn><mfrac><mn>1</mn><mn>2</mn></mfrac><mn>3</mn></msubsup>"
            << QList<int>{14, 14, 14, 11, 11, 11, 11};
        QTest::newRow("index") << "<mroot><mn>2</mn><mn>3</mn></mroot>" << QList<int>{14, 14, 14, 11};
        // An integral grows by 8, counted from its own size of 20 and not from the 14 around it.
        QTest::newRow("own size, enlarged") << "<mo mathsize='20'>&int;</mo>" << QList<int>{14, 28};
        // A size with a unit is ignored, and the token keeps what it inherits.
        QTest::newRow("size with a unit") << "<mn mathsize='12pt'>1</mn>" << QList<int>{14, 14};
    }

    void scriptsShrink()
    {
        QFETCH(QString, content);
        QFETCH(QList<int>, expected);
        QCOMPARE(sizes(*laidOut(content)), expected);
    }

    void rootSizeIsCapped()
    {
        QCOMPARE(sizes(*laidOut("<mn>1</mn>", "mathsize='40'")), (QList<int>{31, 31}));
        // Sizes are steps on a scale where each is a tenth larger than the one before. Step 14
        // comes to about 22.8.
        QCOMPARE(fontSize(14), 6 * std::pow(1.1, 14));
        QCOMPARE(fontSize(100), fontSize(39));
    }

    void attributesWinOverKinds()
    {
        const auto root =
            laidOut("<merror><mn>1</mn></merror><merror mathcolor='blue'><mn>1</mn></merror>"
                    "<mrow fontstyle='normal'><mi>x</mi></mrow><mi fontstyle='italic'>sin</mi>");
        // An error is red unless it names a colour itself.
        QCOMPARE(colorNumber(root->parts[0]->parts[0]->style.color), 0xFFFF0000);
        QCOMPARE(colorNumber(root->parts[1]->parts[0]->style.color), 0xFF0000FF);
        // The style is set on the row, not on the letter, and so does not stop a single letter
        // from being italic.
        QVERIFY(root->parts[2]->parts[0]->style.isItalic());
        QVERIFY(root->parts[3]->style.isItalic());
        // Three digits are read as the plain number 0xF00 and not doubled as in CSS. In the next
        // line the capital keeps the word from being taken as a colour name, and its last two
        // letters are read as hexadecimal digits.
        QCOMPARE(colorNumber("#F00"), 0xFF000F00);
        QCOMPARE(colorNumber("Red"), 0xFF0000ED);
    }

    void hyphensThatAreMinusSigns_data()
    {
        QTest::addColumn<QString>("text");
        QTest::addColumn<bool>("isMinus");
        // What counts is a number after the hyphen, with a space or a currency sign allowed
        // between. A lone hyphen is a minus too, but one followed by a space alone is not.
        for (const char* minus : {"-", "-5", "-.5", "- 5", "-£3.50", "- $2", "-½"})
            QTest::newRow(minus) << QString(minus) << true;
        for (const char* hyphen : {"-x", "- and", "- ", "-£", "a-5"})
            QTest::newRow(hyphen) << QString(hyphen) << false;
    }

    void hyphensThatAreMinusSigns()
    {
        QFETCH(QString, text);
        QFETCH(bool, isMinus);
        // The sign is exchanged in place, and the rest of the text stays as it was, spaces
        // included.
        const QString minus = isMinus ? u'\u2212' + text.sliced(1) : text;
        QCOMPARE(words(text, false)->text, minus);
        QCOMPARE(number(text)->text, minus);
    }

    void bigOperatorsGrowWithWhatFollows()
    {
        const auto root =
            laidOut("<munder><mo>&sum;</mo><mn>1</mn></munder><mtable><mtr><mtd><mn>1</mn></mtd></mtr>"
                    "<mtr><mtd><mn>1</mn></mtd></mtr><mtr><mtd><mn>1</mn></mtd></mtr>"
                    "<mtr><mtd><mn>1</mn></mtd></mtr></mtable>");
        Box& limits = *root->parts[0];
        auto& sum = dynamic_cast<GlyphBox&>(*limits.parts[0]);
        const Box& limit = *limits.parts[1];
        const Box& table = *root->parts[1];
        // Both are measured before the call below, which changes the limits. The table has to
        // reach past them on both sides, and by less below, so that the smaller excess is known to
        // decide.
        const double below = table.bottom() - limits.bottom();
        const double above = limits.top - table.top;
        QVERIFY(below > 0 && below < above);
        sum.changeSizeFromParent(limits, *root);
        // The sum grows by 1.6 times the smaller excess and stays centred on the axis. The box
        // around it grows by the same amount, and the limit moves down to 0.6 of the new height.
        QCOMPARE(sum.height, 27 + 1.6 * below);
        QCOMPARE(sum.top, -sum.height / 2);
        QCOMPARE(limits.height, 43.2 + 1.6 * below);
        QCOMPARE(limit.origin.y(), 0.6 * sum.height);
        const double height = sum.height;
        // Called again with the root as its parent, the sum must not grow a second time.
        sum.changeSizeFromParent(*root, *root);
        QCOMPARE(sum.height, height);
    }

    void integralsDrawInTheirLowerLimit()
    {
        const auto root = laidOut("<msubsup><mo>&int;</mo><mn>1</mn><mn>2</mn></msubsup>");
        Box& scripted = *root->parts[0];
        auto& integral = dynamic_cast<GlyphBox&>(*scripted.parts[0]);
        QCOMPARE(integral.width, 10.8);
        integral.changeSizeFromParent(scripted, *root);
        // The lower limit starts at 8.1, a quarter of the integral's width further left than the
        // upper one at 10.8. The upper one still sets the width, 10.8 + 10 = 20.8.
        QCOMPARE(described(scripted, false),
                 "20.8x45@-22.5 [0,0 10.8x27@-13.5; 10.8,-9 10x27@-13.5; 8.1,9 10x27@-13.5]");
    }

    void operators_data()
    {
        QTest::addColumn<QString>("text");
        QTest::addColumn<QString>("shown"); // null: a drawn glyph
        for (const char* drawn : {"&Integral;",
                                  "&int;",
                                  "\u222B",
                                  "&iiint;",
                                  "&DoubleContourIntegral;",
                                  "&aInt;",
                                  "&sum;",
                                  "\u220F",
                                  "&amalg;",
                                  "&bigcup;",
                                  "&tprime;",
                                  "&macr;",
                                  "\u00AF",
                                  "&hat;",
                                  "&tilde;",
                                  "\u02DC",
                                  "\u2194",
                                  "&rightharpoonup;",
                                  "&OverParenthesis;",
                                  "&cub;",
                                  "&UnderBracket;",
                                  "&mp;",
                                  "&ominus;",
                                  "&ggg;",
                                  "&shortparallel;",
                                  "&nlE;",
                                  "&vangrt;"})

            QTest::newRow(drawn) << QString(drawn) << QString();
        QTest::newRow("relation") << "&Tilde;"
                                  << "\u223C";
        QTest::newRow("much greater") << "&gg;"
                                      << "\u226B";
        // One such name alone gives a drawn glyph, but two in one operator are set as text.
        QTest::newRow("two integrals") << "&Integral;&Integral;"
                                       << "\u222B\u222B";
        QTest::newRow("two dots") << "&Dot;"
                                  << "\u2022\u2022";
        // Four spellings of the dot end in the same character.
        for (const char* dot : {"&dot;", "&DiacriticalDot;", "\u02D9", "\u0307"})
            QTest::newRow(dot) << dot << "\u2022";
        QTest::newRow("invisible times") << "&InvisibleTimes;"
                                         << "";
        QTest::newRow("invisible times, as a character") << "\u2062"
                                                         << "";
        QTest::newRow("hyphen") << "-"
                                << "\u2212";
        // A name that is not known stays as it was written, ampersand and semicolon included.
        QTest::newRow("unknown name") << "&nothing;"
                                      << "&nothing;";
    }

    void operators()
    {
        QFETCH(QString, text);
        QFETCH(QString, shown);
        const auto box = getOBox(text, false);
        // Asks for a null string, not an empty one, because a plain token may well have no text to
        // show.
        QCOMPARE(dynamic_cast<GlyphBox*>(box.get()) != nullptr, shown.isNull());
        if (const auto* plain = dynamic_cast<TokenBox*>(box.get()))
            QCOMPARE(plain->text, shown);
    }
};

QTEST_MAIN(LayoutTest)
#include "LayoutTest.moc"
