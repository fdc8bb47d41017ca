#include "platform/text/Run.h"
#include "platform/text/Fonts.h"

#include <QImage>
#include <QPainter>
#include <QTest>

using text::Run;

namespace {

// The drawn area of a run whose baseline begins at (50, 150).
QRect inkOf(const Run& run)
{
    QImage image(600, 220, QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    run.draw(painter, {50, 150});
    painter.end();
    QRect ink;
    // Joins the dark pixels into one rectangle. Pale ones at smoothed edges don't count, and an
    // image without ink gives an empty rectangle.
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x)
            if (qGray(image.pixel(x, y)) < 128)
                ink |= QRect(x, y, 1, 1);
    return ink;
}

} // namespace

class RunTest : public QObject
{
    Q_OBJECT

private slots:
    void sizesAreExact()
    {
        const double at20 = Run("Hamburg", {"Arial", 20}).width();
        QVERIFY(at20 > 50);
        // Widths grow in proportion to the size, without rounding it or the glyphs to whole
        // pixels.
        QCOMPARE(Run("Hamburg", {"Arial", 22.785}).width(), at20 * 22.785 / 20);
        // The height belongs to the font and not to the letters.
        QCOMPARE(Run("Hamburg", {"Arial", 22.785}).height(), Run("g", {"Arial", 22.785}).height());
    }

    void drawsWhereItWasMeasured()
    {
        for (double size : {20.0, 40.365, 115.17}) {
            const Run run("HH", {"Arial", size});
            const QRect ink = inkOf(run);
            // The baseline is at 150, so the lowest row of ink is the one above it.
            QVERIFY2(qAbs(ink.bottom() - 149) <= 1, "stands on the baseline");
            // Capitals take 0.716 of the size: about 14.3 pixels at 20, where 2 pixels of
            // difference are allowed.
            QVERIFY2(qAbs(ink.height() - 0.716 * size) < 0.05 * size + 1,
                     "capitals as high as the font says");
            QVERIFY(ink.left() >= 50 && ink.right() <= 50 + run.width());
            QVERIFY(ink.width() > 0.8 * run.width());
        }
    }

    void styleChangesTheGlyphs()
    {
        const double regular = Run("while", {"Arial", 30}).width();
        QVERIFY(Run("while", {"Arial", 30, true}).width() > regular + 1);
        QVERIFY(Run("while", {"Times New Roman", 30}).width() < regular - 1);
        // A slanted "l" covers more width than an upright one; the large size makes that clear.
        QVERIFY(inkOf(Run("l", {"Arial", 90, false, true})).width() >
                inkOf(Run("l", {"Arial", 90})).width() + 5);
    }

    void rightToLeftPutsTheSignLast()
    {
        const QRect leftToRight = inkOf(Run("III.", {"Arial", 40}));
        const Run mirrored("III.", {"Arial", 40, false, false, Qt::RightToLeft});
        QVERIFY(inkOf(mirrored).left() < 50 + 8);
        // The direction changes the order, not the measures.
        QCOMPARE(inkOf(mirrored).height(), leftToRight.height());
        QCOMPARE(mirrored.width(), Run("III.", {"Arial", 40}).width());
    }

    void familiesHaveOneStandIn()
    {
        QCOMPARE(text::family("Arial"), "Liberation Sans");
        QCOMPARE(text::family("times new roman"), "Liberation Serif");
        QCOMPARE(text::family("DejaVu Sans"), "DejaVu Sans");
        QCOMPARE(text::font("Arial", 18, true).pixelSize(), 18);
    }
};

QTEST_MAIN(RunTest)
#include "RunTest.moc"
