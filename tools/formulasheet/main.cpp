// formulasheet FORMULAS OUT.png [SCALE] [boxes]: draws all formulas of a file, one a line with its title
// before a "|", on one sheet. On request with the boxes of their parts, their axes (red) and baselines
// (blue).

#include "platform/text/Fonts.h"
#include "plumeris/mathml/formula/MathML.h"

#include <QFile>
#include <QGuiApplication>
#include <QImage>
#include <QPainter>
#include <QTextStream>

#include <numeric>

namespace {

// Reads and parses the whole file first, then measures the rows, so that the image has its final
// size before anything is drawn. Rows fill from left to right and are as high as their tallest
// entry. An entry that cannot be parsed keeps its cell and shows the error message there. The
// drawing helpers shift the shared painter and leave it so; `main` saves and restores it around
// each entry.
constexpr int Columns = 5;
constexpr int CellWidth = 250;
constexpr int TitleHeight = 16;

struct Entry
{
    QString title;
    QString mathml;
    Result<formula::Formula> formula;
};

QList<Entry> readEntries(QFile& file)
{
    QList<Entry> entries;
    for (const QString& line : QString::fromUtf8(file.readAll()).split('\n', Qt::SkipEmptyParts)) {
        // Only the first bar separates: "a | x|y" has the title "a" and the MathML "x|y". Without
        // a bar the whole line is the title, and an empty text is parsed.
        const QString mathml = line.section('|', 1).trimmed();
        entries.append({line.section('|', 0, 0).trimmed(), mathml, formula::parse(mathml)});
    }
    return entries;
}

void drawBoxes(QPainter& painter, const formula::Box& box, const QPointF& at)
{
    // The edges count from the box's own origin and a part's origin from that of its parent, so
    // the recursion adds the origins up.
    painter.drawRect(QRectF(at.x() + box.left, at.y() + box.top, box.width, box.height));
    for (const auto& part : box.parts)
        drawBoxes(painter, *part, at + part->origin);
}

void drawGuides(QPainter& painter, const Entry& entry)
{
    const formula::Formula& formula = *entry.formula;
    const auto level = [&](double y, Qt::GlobalColor color) {
        // A pen of width 0 stays one pixel wide at any scale.
        painter.setPen(QPen(color, 0));
        painter.drawLine(QPointF(0, y), QPointF(formula.size().width(), y));
    };
    level(formula.axis(), Qt::red);
    level(formula.baseline(), Qt::blue);

    formula::Setting setting{formula::measureRun};
    const auto root = formula::layOut(entry.mathml, setting);
    painter.setPen(QPen(QColor(0, 160, 0, 120), 0));
    if (!root)
        return;
    // Boxes have y = 0 on the axis. With `rtl` they are mirrored too, so that box x lands on width
    // - 1 - x.
    painter.translate(2, formula.axis());
    if (setting.rtl) {
        painter.translate(formula.size().width() - 3, 0);
        painter.scale(-1, 1);
    }
    drawBoxes(painter, **root, {});
}

double heightOf(const Entry& entry)
{
    // A failed entry takes 16 + 10 + 30 = 56.
    return TitleHeight + 10 + (entry.formula ? entry.formula->size().height() : 30);
}

void drawEntry(QPainter& painter, const Entry& entry, bool withGuides)
{
    painter.setPen(Qt::gray);
    painter.setFont(text::font("Arial", 10));
    painter.drawText(QPointF(4, 12), entry.title);
    painter.translate(8, TitleHeight);
    if (!entry.formula) {
        painter.setPen(Qt::red);
        painter.drawText(QPointF(0, 12), entry.formula.error().message);
        return;
    }
    entry.formula->paint(painter);
    if (withGuides)
        drawGuides(painter, entry);
}

} // namespace

int main(int argc, char** argv)
{
    // Must come before the application object, which chooses its platform when it is made.
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    QStringList arguments = QGuiApplication::arguments();
    // Taken out before the rest is read by position, so the word may stand anywhere.
    const bool withGuides = arguments.removeAll("boxes") > 0;
    QFile file(arguments.value(1));
    if (arguments.size() < 3 || !file.open(QIODevice::ReadOnly)) {
        QTextStream(stderr) << "Usage: formulasheet FORMULAS OUT.png [SCALE] [boxes]\n";
        return 2;
    }

    const QList<Entry> entries = readEntries(file);
    QList<double> rowHeights;
    for (qsizetype i = 0; i < entries.size(); ++i) {
        // Column 0 opens a row, so `last()` has one from the first entry on. Entry 7 falls into
        // row 1, column 2.
        if (i % Columns == 0)
            rowHeights.append(0);
        rowHeights.last() = qMax(rowHeights.last(), heightOf(entries[i]));
    }
    const double height = std::accumulate(rowHeights.begin(), rowHeights.end(), 0.0);
    const double scale = arguments.value(3, "1").toDouble();
    QImage image(int(Columns * CellWidth * scale), int(height * scale), QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    painter.scale(scale, scale);
    double y = 0;
    for (qsizetype i = 0; i < entries.size(); ++i) {
        painter.save();
        painter.translate(double(i % Columns) * CellWidth, y);
        drawEntry(painter, entries[i], withGuides);
        painter.restore();
        if (i % Columns == Columns - 1)
            y += rowHeights[i / Columns];
    }
    painter.end();
    return image.save(arguments[2], "PNG") ? 0 : 1;
}
