/*
 * Checks the light and dark shades, the hue turn and the hue set of ColorGenerator. The shade rows
 * feed one test that compares both shades, while the other covers an empty generator, a grey and a
 * strong red.
 */
#include "app/util/ColorGenerator.h"

#include <QTest>

using app::ColorGenerator;

class ColorGeneratorTest : public QObject
{
    Q_OBJECT

private slots:
    void shades_data()
    {
        QTest::addColumn<int>("colour");
        QTest::addColumn<double>("factor");
        QTest::addColumn<int>("light");
        QTest::addColumn<int>("dark");
        // At 0.5 each channel moves half way: 0x43 is 67, so light is 255 - 94 = 161 (0xA1) and
        // dark is 33.5 cut to 33 (0x21).
        QTest::newRow("blue") << 0x4395DD << 0.5 << 0xA1CAEE << 0x214A6E;
        QTest::newRow("black") << 0x000000 << 0.5 << 0x808080 << 0x000000;
        QTest::newRow("white") << 0xFFFFFF << 0.5 << 0xFFFFFF << 0x7F7F7F;
        QTest::newRow("all the way") << 0x4395DD << 0.0 << 0xFFFFFF << 0x000000;
        // A factor below zero returns the colour unchanged for both shades.
        QTest::newRow("beyond") << 0x4395DD << -0.5 << 0x4395DD << 0x4395DD;
    }
    void shades()
    {
        QFETCH(int, colour);
        QFETCH(double, factor);
        QTEST(ColorGenerator::getLightColor(colour, factor), "light");
        QTEST(ColorGenerator::getDarkColor(colour, factor), "dark");
    }

    void sets()
    {
        QVERIFY(ColorGenerator().hueSet.isEmpty());
        // A grey has no hue to turn.
        const ColorGenerator grey(0x808080);
        QCOMPARE(grey.hueSet, QList<int>(10, 0x808080));
        ColorGenerator red;
        // No colour is more than nearly pure.
        QCOMPARE(red.getHueColor(0xF00000, 1), 0x78EE01);
        QCOMPARE(red.getHue(), 90);
    }
};

QTEST_APPLESS_MAIN(ColorGeneratorTest)
#include "ColorGeneratorTest.moc"
