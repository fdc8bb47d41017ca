/*
 * Draws a bar graph, a line graph or both over labelled axes. The set-up first works out the width
 * of one bar and the height of one step from the axis ranges, and the drawing methods then share
 * these two numbers. Lines and bars go onto the widget's own graphics, while labels are children,
 * so both have to be cleared before a new drawing.
 */
#include "widgets/BarGraph/BarGraph.h"

#include "platform/values/Numbers.h"
#include "widgets/parts/Parts.h"

#include <cmath>

namespace widgets {

// The y axis stands here, which leaves room for its labels on the left; the bars begin one padding
// further right.
constexpr double axisX = 20;

BarGraph::Axis::Axis(const Texts& texts)
    : start(texts.number(0))
    , end(texts.number(1))
    , increment(texts.number(2))
{
}

// A room of 300 for 0 to 10 by 2 gives 60 points a step. A range of no length gives infinity or
// NaN and so a step of 0. The length is bounded before the conversion, because int cannot hold
// every double.
int BarGraph::Axis::step(double room) const
{
    const double length = room * increment / (end - start);
    return std::isfinite(length) ? int(bounded(length)) : 0;
}

double BarGraph::left() const
{
    return m_padding + axisX;
}

void BarGraph::cleanup()
{
    clear();
    graphics().clear();
}

void BarGraph::initialise()
{
    cleanup();
    const Axis x(m_xValues);
    const Axis y(m_yValues);
    // Both sizes must be set before anything is drawn. A width of 320 with a padding of 10 leaves
    // 270 for the bars.
    m_barWidth = x.step(width() - axisX - 3.0 * m_padding);
    m_stepHeight = y.step(height() - 2.0 * m_padding);
    drawXAxis(x);
    drawYAxis(y);
    if (m_hasBars)
        drawBars();
    // The line follows the bars so that it lies over them.
    if (m_hasLine)
        drawLine();
    if (!m_bottomLabel.isEmpty())
        addLabel(m_bottomLabel, QRectF(0, m_padding + height(), width(), 40), "center", 40);
}

void BarGraph::addLabel(const QString& text, const QRectF& box, const QString& alignment, int room)
{
    // The text is half as high as its room, but from 10 to 16: a room of 24 gives 12, and 40 gives
    // 16.
    const int size = std::clamp(room / 2, 10, 16);
    addText(*this, text, box.adjusted(0, 0, 0, 4), {.size = size, .alignment = alignment, .isMiddle = true});
}

void BarGraph::drawXAxis(const Axis& axis)
{
    graphics().lineStyle(1);
    graphics().moveTo(axisX, height());
    graphics().lineTo(width(), height());
    double x = left();
    for (const double value : valuesBelow(axis.end, axis.start, axis.increment)) {
        // Adding the offset can leave a rounding error in the last digits, which would otherwise
        // show in the label.
        addLabel(numbers::toText(numbers::cleaned(value + m_xLabelOffset)),
                 QRectF(x, height(), m_barWidth, 20), "center", m_barWidth);
        x += m_barWidth;
    }
}

// The first label stands one step above the x axis, so the last one may stand above the widget.
void BarGraph::drawYAxis(const Axis& axis)
{
    double y = height() - m_stepHeight;
    // The end is raised by one increment so that the end value gets a label too.
    for (const double value : valuesBelow(axis.end + axis.increment, axis.start, axis.increment)) {
        const double labelHeight = m_stepHeight + 30;
        addLabel(numbers::toText(value), QRectF(-36, y - labelHeight / 2 - 3, 50, labelHeight), "right",
                 m_stepHeight);
        graphics().moveTo(axisX - 4, y);
        graphics().lineTo(axisX + 4, y);
        y -= m_stepHeight;
    }
    // After the loop y is one step beyond the last mark, so one step is given back. With a height
    // of 200 and six marks 36 apart the last is at -16, and the axis reaches up to it; otherwise
    // it ends at the top of the widget.
    graphics().moveTo(axisX, std::min(0.0, y + m_stepHeight));
    graphics().lineTo(axisX, height());
}

// The data count steps of the y axis, not its values: 3 with a step of 36 gives a bar 108 high.
void BarGraph::drawBars()
{
    graphics().beginFill(m_barColor);
    for (qsizetype i = 0; i < m_data.size(); ++i) {
        const double barHeight = bounded(m_data.number(i) * m_stepHeight);
        graphics().drawRect(left() + double(i) * m_barWidth, height() - barHeight, m_barWidth, barHeight);
    }
    graphics().endFill();
}

// The line starts on the x axis at the left of the first bar. With bars 30 wide from 30 on, it
// passes through 45 and 75 when it joins middles, and then returns to the axis at the right of the
// last bar. Otherwise it goes through the right ends, 60 and 90, and stays up at the last value.
void BarGraph::drawLine()
{
    graphics().lineStyle(2);
    graphics().moveTo(left(), height());
    double x = left() + (m_lineJoinsMiddles ? m_barWidth / 2.0 : m_barWidth);
    for (qsizetype i = 0; i < m_data.size(); ++i, x += m_barWidth)
        graphics().lineTo(x, height() - bounded(m_data.number(i) * m_stepHeight));
    if (m_lineJoinsMiddles)
        graphics().lineTo(left() + double(m_data.size()) * m_barWidth, height());
}

// Setting a field changes nothing on display until the graph is set up again; cleanup empties it
// but keeps the settings.
const display::PropertyTable& BarGraph::properties() const
{
    static const auto table = display::PropertyTable(baseProperties())
                                  .field("xValues", &BarGraph::m_xValues)
                                  .field("yValues", &BarGraph::m_yValues)
                                  .field("data", &BarGraph::m_data)
                                  .field("xLabelOffset", &BarGraph::m_xLabelOffset)
                                  .field("barColor", &BarGraph::m_barColor)
                                  .field("padding", &BarGraph::m_padding)
                                  .field("lineOverlay", &BarGraph::m_hasLine)
                                  .field("lineOverlayMiddle", &BarGraph::m_lineJoinsMiddles)
                                  .field("drawBars", &BarGraph::m_hasBars)
                                  .field("bottomLabel", &BarGraph::m_bottomLabel)
                                  .operation("cleanup", &BarGraph::cleanup);
    return table;
}

} // namespace widgets
