/*
 * Draws four coloured columns against a scale from 0 to 12 and, in the support form, marks that
 * show how to read an answer from it. Both forms go through drawChart() with a different layout;
 * the support form then adds its marks, hidden, and drawAnsLine() and hideAnsLine() show and hide
 * them. Frame, scale lines and columns are children of m_chart, while labels and answer boxes
 * belong to the widget itself, so positions of the two kinds differ by chartPosition. Marks look
 * up columns by name and need them drawn first.
 */
#include "widgets/ColumnChart/ColumnChart.h"

#include "platform/display/ObjectTimer.h"
#include "platform/display/Tween.h"
#include "platform/values/Numbers.h"
#include "widgets/parts/Parts.h"

namespace widgets {

struct ColumnChart::Layout
{
    // In the chart's own coordinates, as is firstColumn.
    QRectF frame;
    QColor paper;
    double firstColumn, columnPitch;
    QRectF scaleLabel, columnLabel; // the first one, in the widget
    int scaleTextSize, columnTextSize;
    QString scaleAlignment;
    bool isBold; // the column labels
};

// The labels are placed to fit the chart at 50 by 50: the frame's top, 8, is at 58 in the widget,
// the middle of the first scale label, and the first column's middle, 85, is at 135, the middle of
// its label.
const ColumnChart::Layout& ColumnChart::normalLayout()
{
    static const Layout layout{.frame = {35.2, 8, 492, 250},
                               .paper = QColor(0xFF, 0xFF, 0xCC),
                               .firstColumn = 35,
                               .columnPitch = 400 / 3.0,
                               .scaleLabel = {50, 48, 30, 20},
                               .columnLabel = {85.5, 312, 99, 40},
                               .scaleTextSize = 14,
                               .columnTextSize = 16,
                               .scaleAlignment = "right",
                               .isBold = false};
    return layout;
}

const ColumnChart::Layout& ColumnChart::supportLayout()
{
    static const Layout layout{.frame = {35.2, 8, 415, 210},
                               .paper = Qt::white,
                               .firstColumn = 35,
                               .columnPitch = 106,
                               .scaleLabel = {57, 50, 31, 17.25},
                               .columnLabel = {83, 271, 104, 40},
                               .scaleTextSize = 12,
                               .columnTextSize = 16,
                               .scaleAlignment = "center",
                               .isBold = true};
    return layout;
}

constexpr QPointF chartPosition(50, 50);
constexpr int scaleMaximum = 12;
constexpr int columnCount = 4;
constexpr double columnInset = 20; // the room to the left of a column's body
constexpr double columnWidth = 60;
const QColor grey(0x99, 0x99, 0x99);

// Parts that are gone are skipped. The column label is not among them and stays visible.
void ColumnChart::Mark::setVisible(bool visible) const
{
    for (const auto& part : {line, greyBox, box, movingBox}) {
        if (part)
            part->setVisible(visible);
    }
}

void ColumnChart::initialise()
{
    if (m_isSupport)
        drawSupportColumChart();
    else
        drawColumChart();
}

void ColumnChart::drawColumChart()
{
    drawChart(normalLayout());
}

// The first column that shows an answer is that answer's.
void ColumnChart::drawSupportColumChart()
{
    drawChart(supportLayout());
    const Texts answers(m_ansData);
    // At level 3 the data holds two answers, each with its own mark. At other levels the whole
    // text is one answer. The suffix keeps the names of the second mark's boxes apart from those
    // of the first.
    addMark(m_level == 3 ? answers.text(0) : m_ansData, {});
    if (m_level == 3)
        addMark(answers.text(1), "2");
}

void ColumnChart::drawChart(const Layout& layout)
{
    clear();
    // The marks refer to objects of the former drawing, so they go along with it.
    m_marks.clear();
    m_chart = &make<DisplayObject>();
    m_chart->setName("mainSP");
    m_chart->setPos(chartPosition);
    display::Graphics& frame = m_chart->graphics();
    frame.lineStyle(1, grey);
    frame.beginFill(layout.paper);
    frame.drawRect(layout.frame.x(), layout.frame.y(), layout.frame.width(), layout.frame.height());
    frame.endFill();
    // The scale comes before the columns, which therefore cover its lines.
    addScale(layout);
    addColumns(layout);
}

void ColumnChart::addScale(const Layout& layout)
{
    m_scaleLabels.clear();
    // Level 1 has a line for each unit, the others one for every second. With 6 steps on a frame
    // of 250 the lines are about 41.7 apart, and the second from the top is labelled 12 / 6 * (6 -
    // 1) = 10.
    const int steps = m_level == 1 ? scaleMaximum : scaleMaximum / 2;
    const double pitch = layout.frame.height() / steps;
    for (int i = 0; i <= steps; ++i) {
        auto& line = m_chart->make<DisplayObject>();
        line.setName(QStringLiteral("degree%1_mc").arg(i));
        line.setPos(0, pitch * i);
        line.graphics().lineStyle(1, grey);
        // The object itself is already moved down by its share of the height, so each line is
        // drawn at the frame's top. It sticks out 5 to the left as a tick.
        line.graphics().moveTo(layout.frame.left() - 5, layout.frame.top());
        line.graphics().lineTo(layout.frame.right(), layout.frame.top());
        m_scaleLabels.append(
            &addText(*this, QString::number(scaleMaximum / steps * (steps - i)),
                     layout.scaleLabel.translated(0, pitch * i),
                     {.size = layout.scaleTextSize, .alignment = layout.scaleAlignment, .isMiddle = true}));
    }
}

QList<QColor> ColumnChart::fourColours()
{
    QList<QRgb> left{0x00FFFF, 0xFF0000, 0x00FF00, 0x0000FF, 0xFF00FF, 0xFF9900, 0x993300, 0x993399};
    QList<QColor> chosen;
    // Each colour is taken out of the list, so no two columns share one. Eight colours suffice for
    // the four columns; a list shorter than columnCount would run empty here.
    while (chosen.size() < columnCount)
        chosen.append(QColor::fromRgb(left.takeAt(m_random.below(int(left.size())))));
    return chosen;
}

void ColumnChart::addColumns(const Layout& layout)
{
    m_columnLabels.clear();
    const QList<QColor> colours = fourColours();
    for (int i = 0; i < columnCount; ++i) {
        const double x = layout.columnPitch * i;
        // A value of 9 in a frame 250 high gives 9 * 250 / 12 = 187.5. The column's top is then at
        // 258 - 187.5 = 70.5, as it grows up from the frame's bottom.
        const double height = bounded(m_chartData.number(i) * layout.frame.height() / scaleMaximum);
        addBox(
            *m_chart,
            QRectF(layout.firstColumn + columnInset + x, layout.frame.bottom() - height, columnWidth, height),
            colours[i])
            .setName(QStringLiteral("databar%1").arg(i + 1));
        // The label goes into the widget and not the chart, one for each column even without text,
        // so that addMark() finds it under the column's index.
        m_columnLabels.append(&addText(*this, m_chartLabel.text(i), layout.columnLabel.translated(x, 0),
                                       {.size = layout.columnTextSize, .isBold = layout.isBold, .lines = 2}));
    }
}

// An answer that no column shows gets no mark.
void ColumnChart::addMark(const QString& answer, const QString& suffix)
{
    // Compared as text, and only among the columns that are drawn, so the bar looked up below
    // exists. If several columns show the answer, the leftmost is marked.
    const auto column =
        m_chartData.first(std::min<qsizetype>(m_chartData.size(), columnCount)).indexOf(answer);
    if (column < 0)
        return;
    const DisplayObject& bar = *m_chart->child(QStringLiteral("databar%1").arg(column + 1));
    const double top = bar.y();
    // From the chart's coordinates to the widget's, and 9 higher so that the box sits about level
    // with the line: a top of 70.5 gives 111.5.
    const double boxY = chartPosition.y() + top - 9;
    auto& line = m_chart->make<DisplayObject>();
    line.graphics().lineStyle(2, Qt::red);
    // Runs from the scale to the right edge of the column, in the chart's coordinates.
    line.graphics().moveTo(34, top);
    line.graphics().lineTo(bar.x() + columnWidth, top);
    auto& greyBox = addBox(*this, QRectF(58, boxY, 23, 21), grey);
    greyBox.setName("greyBox" + suffix);

    const TextLook look{.colour = Qt::red, .isBold = true};
    auto& box = addText(*this, answer, QRectF(59, boxY + 1, 23, 21), look);
    auto& movingBox = addText(*this, answer, QRectF(0, boxY + 1, 23, 23), look);
    box.setName(suffix.isEmpty() ? "Box1" : "Box11");
    movingBox.setName(suffix.isEmpty() ? "Box2" : "Box22");
    m_marks.append({answer, m_columnLabels[column], &line, &greyBox, &box, &movingBox});
    // A mark stays out of sight until drawAnsLine().
    m_marks.last().setVisible(false);
}

void ColumnChart::colourAnswerLabels(const QColor& colour)
{
    for (const Mark& mark : m_marks) {
        if (mark.columnLabel)
            mark.columnLabel->setStyle("color", colour);
    }
}

// With two answers the scale shows the upper one only in its red box.
void ColumnChart::drawAnsLine()
{
    if (m_level < 1 || m_level > 3)
        return;
    for (const Mark& mark : m_marks) {
        mark.setVisible(true);
        // setVisible() has just shown the moving box as well. With two answers it is hidden again
        // and nothing flies.
        if (m_level == 3)
            mark.movingBox->hide();
        else
            flyOut(mark);
    }
    const auto isAnswer = [this](const auto& label) {
        return label &&
               std::ranges::any_of(m_marks, [&](const Mark& mark) { return mark.text == label->text(); });
    };
    // The labels are listed from the top of the scale down, so the first match is the larger
    // answer: of 10 and 6, the 10 is hidden.
    if (const auto label = std::ranges::find_if(m_scaleLabels, isAnswer);
        m_level == 3 && label != m_scaleLabels.end())
        (*label)->hide();
}

// The answer leaves its box and grows on its way out of the chart.
void ColumnChart::flyOut(const Mark& mark)
{
    DisplayObject& flying = *mark.movingBox;
    // An earlier flight left the box at the far end and at double size, so both are set back
    // before it starts again.
    flying.setPos(30, mark.greyBox->y() + 1);
    flying.setScales(1, 1);
    display::play(display::Tween{&flying, 2, {{"x", 298}, {"y", 327}, {"scaleX", 2}, {"scaleY", 2}}});
    // Hidden 20 milliseconds before the flight of 2 seconds ends, so it does not come to rest in
    // view.
    display::after(flying, 1980, [&flying] { flying.hide(); });
}

void ColumnChart::hideAnsLine()
{
    for (const Mark& mark : m_marks)
        mark.setVisible(false);
}

// Empties the drawing and goes back to the normal form at level 1. The answers in m_ansData are
// kept.
void ColumnChart::getClear()
{
    clear();
    m_marks.clear();
    m_chartData.clear();
    m_chartLabel.clear();
    m_isSupport = {false};
    m_level = {1};
}

// Columns and scale lines lie one level down in the chart, yet a name such as databar1 can be
// asked of the widget directly. The widget's own children come first, and before the first drawing
// there is no chart to search.
display::DisplayObject* ColumnChart::child(const QString& name) const
{
    DisplayObject* found = IWidget::child(name);
    return found || !m_chart ? found : m_chart->child(name);
}

const display::PropertyTable& ColumnChart::properties() const
{
    static const auto table = display::PropertyTable(baseProperties())
                                  .field("chartData", &ColumnChart::m_chartData)
                                  .field("chartLabel", &ColumnChart::m_chartLabel)
                                  .field("ansData", &ColumnChart::m_ansData)
                                  .field("level", &ColumnChart::m_level)
                                  .field("isSupport", &ColumnChart::m_isSupport)
                                  .operation("makeTxtRed", &ColumnChart::makeTxtRed)
                                  .operation("revertTextWhite", &ColumnChart::revertTextWhite)
                                  .operation("drawAnsLine", &ColumnChart::drawAnsLine)
                                  .operation("hideAnsLine", &ColumnChart::hideAnsLine)
                                  .operation("getClear", &ColumnChart::getClear)
                                  .operation("drawColumChart", &ColumnChart::drawColumChart)
                                  .operation("drawSupportColumChart", &ColumnChart::drawSupportColumChart);
    return table;
}

} // namespace widgets
