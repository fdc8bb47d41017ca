/*
 * Times the formula library in three ways: laying out one typical formula, drawing it, and doing
 * both for each line of a sample sheet. The first two use the benchmark macro on the same formula.
 * The sheet is timed line by line with a timer, since what matters there is the slowest line and
 * not the average.
 */
#include "Folders.h"
#include "plumeris/mathml/formula/MathML.h"

#include <QElapsedTimer>
#include <QFile>
#include <QImage>
#include <QPainter>
#include <QTest>

using namespace formula;

// Aims: a typical formula laid out in 50 µs and drawn in 100 µs; none of the sheet over 2 ms for both.
class FormulaBenchmark : public QObject
{
    Q_OBJECT

private slots:
    void layout()
    {
        QBENCHMARK
        {
            QVERIFY(parse(Typical));
        }
    }

    void drawing()
    {
        // Parsed outside the measured block, so that only the painting is timed.
        const Formula formula = *parse(Typical);
        QImage image(400, 100, QImage::Format_ARGB32_Premultiplied);
        QPainter painter(&image);
        QBENCHMARK
        {
            formula.paint(painter);
        }
    }

    // Twice: the first time loads fonts and measures every text.
    void wholeSheet()
    {
        QFile file(SOURCE_FOLDER "/tests/plumeris/mathml/formula/sheet.txt");
        QVERIFY(file.open(QIODevice::ReadOnly));
        const QStringList lines = QString::fromUtf8(file.readAll()).split('\n', Qt::SkipEmptyParts);
        QImage image(800, 300, QImage::Format_ARGB32_Premultiplied);
        QPainter painter(&image);
        for (const char* pass : {"first", "second"}) {
            std::pair<qint64, QString> slowest;
            for (const QString& line : lines) {
                QElapsedTimer timer;
                timer.start();
                // Everything after the first bar is the formula, which may hold bars itself:
                // "sum|a|b" has the name "sum" and the formula "a|b". A line that does not parse
                // counts with the time of the attempt.
                if (const auto formula = parse(line.section('|', 1)))
                    formula->paint(painter);
                // Pairs compare by time first and by name only on a tie. The time is read before
                // the name is cut out, since braces are evaluated from left to right.
                slowest = qMax(slowest, {timer.nsecsElapsed(), line.section('|', 0, 0)});
            }
            qInfo("%s pass, slowest: %s %.3f ms", pass, qPrintable(slowest.second),
                  double(slowest.first) / 1e6);
        }
    }

private:
    // The solution of the quadratic equation: a fraction, a root and a power in one formula.
    const QString Typical =
        "<math><mi>x</mi><mo>=</mo><mfrac><mrow><mo>-</mo><mi>b</mi><mo>&PlusMinus;</mo><msqrt>"
        "<msup><mi>b</mi><mn>2</mn></msup><mo>-</mo><mn>4</mn><mi>a</mi><mi>c</mi></msqrt></mrow>"
        "<mrow><mn>2</mn><mi>a</mi></mrow></mfrac></math>";
};

QTEST_MAIN(FormulaBenchmark)
#include "FormulaBenchmark.moc"
