/*
 * Tests how formulas in MathML are read into a tree of nodes, how named characters are replaced,
 * and how rows are rearranged for other writing directions. Trees are compared in the short form
 * that written makes, which shows order and text but no attributes. Named references stay in the
 * tree as text, which is why reading and replacing are checked apart from each other.
 */
#include "plumeris/mathml/formula/Document.h"
#include "plumeris/mathml/formula/Entities.h"
#include "plumeris/mathml/formula/RightToLeft.h"

#include <QTest>

using namespace formula;

namespace {

// A tree without its attributes, as "mrow(mn(3) mo(+))".
QString written(const Node& node)
{
    // A text stands for itself, so an element without children ends up as "mo()".
    if (!node.isElement())
        return node.text;
    QStringList children;
    for (const Node& child : node.children)
        children.append(written(child));
    return node.name + "(" + children.join(' ') + ")";
}

} // namespace

class DocumentTest : public QObject
{
    Q_OBJECT

private slots:
    void keepsReferencesAndDropsBlanks()
    {
        // The named reference is kept, while the number and &lt; become characters. The prefix m:,
        // the comment and the blanks around texts and elements go.
        const auto root = readDocument(
            "<?xml version='1.0'?><m:math> <mi> &alpha;&#65;&lt; </mi>\n<!-- x --><mo/> </m:math>");
        QVERIFY(root);
        QCOMPARE(written(*root), "math(mi(&alpha;A<) mo())");
        // Blanks, tabs and line ends are cut off at both ends, but a no-break space is content and
        // stays.
        const auto spaced = readDocument("<mtext> \t&#160;cm&#160;\n</mtext>");
        QVERIFY(spaced);
        QCOMPARE(written(*spaced), "mtext(\u00A0cm\u00A0)");
    }

    void documentTypesAreRead_data()
    {
        QTest::addColumn<QString>("declaration");
        QTest::newRow("plain") << "<!DOCTYPE math>";
        QTest::newRow("exported")
            << "<?xml version='1.0'?>\n<!DOCTYPE math PUBLIC "
               "'-//W3C//DTD MathML 2.0//EN' 'http://www.w3.org/Math/DTD/mathml2/mathml2.dtd'>\n";
    }

    void documentTypesAreRead()
    {
        QFETCH(QString, declaration);
        // The document declares no alpha itself, and the reference has to survive with either
        // declaration.
        const auto root = readDocument(declaration + "<math><mi>&alpha;</mi></math>");
        QVERIFY(root);
        QCOMPARE(written(*root), "math(mi(&alpha;))");
    }

    void refuses_data()
    {
        QTest::addColumn<QString>("xml");
        QTest::addColumn<int>("kind");
        const auto add = [](const char* name, const QString& xml, Error::Kind kind) {
            QTest::newRow(name) << xml << int(kind);
        };
        add("nothing", "", Error::Kind::Damaged);
        add("no end", "<math><mi>x</mi>", Error::Kind::Damaged);
        add("bare ampersand", "<math><mo>&</mo></math>", Error::Kind::Damaged);
        add("entity", "<!DOCTYPE math [<!ENTITY a 'aaa'>]><math>&a;</math>", Error::Kind::Refused);
        // The entity is never used in the document; declaring it is enough to be refused.
        add("entity of declarations", "<!DOCTYPE math [<!ENTITY % a 'aaa'>]><math/>", Error::Kind::Refused);
        // None of the rows is closed, yet the answer must be TooLarge and not Damaged, so the
        // depth has to be checked while reading and not after the end.
        add("depth", QString("<mrow>").repeated(10'000), Error::Kind::TooLarge);
        // Well formed and flat, so only the number of elements can make it too large.
        add("length", "<math>" + QString("<mn>1</mn>").repeated(100'000) + "</math>", Error::Kind::TooLarge);
    }

    void refuses()
    {
        QFETCH(QString, xml);
        QFETCH(int, kind);
        const auto root = readDocument(xml);
        QVERIFY(!root);
        QCOMPARE(int(root.error().kind), kind);
        QVERIFY(!root.error().message.isEmpty());
    }

    void entities_data()
    {
        QTest::addColumn<QString>("text");
        QTest::addColumn<QString>("expected");
        const auto add = [](const char* text, const char* expected) {
            QTest::newRow(text) << QString(text) << QString(expected);
        };
        add("&alpha;+&beta;", "\u03B1+\u03B2");
        add("&PlusMinus;", "\u00B1");
        add("&Afr;", "\U0001D504");
        // One name may give two characters, here a sign and the stroke that combines with it.
        add("&NotEqualTilde;", "\u2242\u0338");
        add("&lang;", "\u27E8");
        add("&sdot;&minus;", "\u2022-");
        add("&Dot;", "\u00A8"); // its alias has no character
        // Between letters this name leaves a blank, but on its own it leaves nothing, as the next
        // row shows.
        add("a&it;b", "a b");
        add("&it;", "");
        add("&InvisibleTimes;", "");
        add("a&ApplyFunction;b", "a&ApplyFunction;b");
        add("a & b", "a & b");
        // An unknown name stays as it is and must not stop the search for the known one behind it.
        add("&nothing;&pi;", "&nothing;\u03C0");
        // The first ampersand starts no name, so the search has to begin again at the second.
        add("&&alpha;", "&\u03B1");
        add("&#945;", "&#945;");
    }

    void entities()
    {
        QFETCH(QString, text);
        QFETCH(QString, expected);
        QCOMPARE(replaceAllCode(text), expected);
    }

    void manyAmpersandsTakeNoTime()
    {
        // Looking from each ampersand to the one semicolon at the end would take about 100,000 ×
        // 100,000 / 2, or five billion steps. The search must give up early instead.
        const QString text = QString(100'000, '&') + ';';
        QCOMPARE(replaceAllCode(text), text);
    }

    void referencesByNumber()
    {
        QCOMPARE(getUnicode(" &alpha; "), "&#x3B1;");
        QCOMPARE(getUnicode("&PlusMinus;"), "&#xB1;");
        QCOMPARE(getUnicode("&bne;"), "&#x3D;&#x20E5;");
        QCOMPARE(getUnicode("&nothing;"), "");
        QCOMPARE(getName("&#x3B1;"), "&alpha;");
        QCOMPARE(getName("&#x0;"), "");
        QVERIFY(isUnicode(" &#x3B1;") && !isUnicode("&alpha;"));
        // The two lists run in parallel, with bare names in the first. Were alpha missing, the
        // index would be -1 and value would give an empty text, so the check fails without a
        // crash.
        const qsizetype place = getAllCodes().indexOf("alpha");
        QCOMPARE(getAllUnicodes().value(place), "&#x3B1;");
    }

    void aliasesAreMappedOnce()
    {
        // Only one step is taken: &tilde; becomes &Tilde;, though that would itself lead on to
        // &sim;.
        QCOMPARE(replaceWithKnownCode("&tilde;"), "&Tilde;");
        QCOMPARE(replaceWithKnownCode("&Tilde;"), "&sim;");
        QCOMPARE(replaceWithKnownCode("&nothing;"), "&nothing;");
    }

    void rightToLeft_data()
    {
        QTest::addColumn<QString>("row"); // inside a row with the direction
        QTest::addColumn<QString>("expected");
        const auto add = [](const char* name, const char* row, const char* expected) {
            QTest::newRow(name) << QString(row) << QString(expected);
        };
        add("reversed", "<mn>3</mn><mo>+</mo><mn>4</mn>", "mn(4) mo(+) mn(3)");
        // The row is reversed and each parenthesis mirrored as well, so "(x)" reads the same as
        // before.
        add("parentheses", "<mo>(</mo><mi>x</mi><mo>)</mo>", "mo(() mi(x) mo())");
        add("angle brackets", "<mo>&lang;</mo><mi>x</mi><mo>&lt;</mo>", "mo(>) mi(x) mo(&rang;)");
        // The number moves behind the fraction, but its sign is cut off and put in front of the
        // whole row as a text of its own.
        add("sign before a fraction", "<mn>\u221212</mn><mfrac/>", "mtext(\u2212) mfrac() mn(12)");
        add("sign at the end", "<mn>12-</mn><mfrac/>", "mtext(-) mfrac() mn(12)");
        add("only a sign", "<mo>\u2212</mo><mfrac/>", "mo(\u2212) mfrac()");
        add("no sign", "<mn>.5</mn><mfrac/>", "mfrac() mn(.5)");
        // The attribute lets the sign leave the inner row for the front of the outer one. Without
        // it, as in the row below, -5 stays together.
        add("split sign", "<mrow split_sign='minus_ar-SA'><mn>-5</mn></mrow><mo>+</mo><mn>2</mn>",
            "mtext(-) mn(2) mo(+) mrow(mn(5))");
        add("sign not split", "<mrow><mn>-5</mn></mrow><mo>+</mo><mn>2</mn>", "mn(2) mo(+) mrow(mn(-5))");
        // Only the integral written by name is exchanged; the character itself stays, as the next
        // row shows.
        add("integral", "<mo>&Integral;</mo>", "mo(&aIntegral;)");
        add("literal integral", "<mo>\u222B</mo>", "mo(\u222B)");
    }

    void rightToLeft()
    {
        QFETCH(QString, row);
        QFETCH(QString, expected);
        // This value of direction is what makes restructureTree reverse the row, whatever its
        // first letters suggest.
        auto root = readDocument("<math><mrow direction='LTR_ar-SA'>" + row + "</mrow></math>");
        QVERIFY(root);
        restructureTree(*root);
        QCOMPARE(written(*root), "math(mrow(" + expected + "))");
    }

    void textsSetDownwards()
    {
        // A text becomes admtext if it is the only child of such a row or has the direction
        // itself. In the second row it has a number beside it, so both keep their names and their
        // order.
        auto root = readDocument("<math><mrow direction='UTD_ar-SA'><mtext>a</mtext></mrow>"
                                 "<mrow direction='UTD_ar-SA'><mtext>a</mtext><mn>1</mn></mrow>"
                                 "<mtext direction='UTD_ar-SA'>b</mtext></math>");
        QVERIFY(root);
        restructureTree(*root);
        QCOMPARE(written(*root), "math(mrow(admtext(a)) mrow(mtext(a) mn(1)) admtext(b))");
    }
};

QTEST_MAIN(DocumentTest)
#include "DocumentTest.moc"
