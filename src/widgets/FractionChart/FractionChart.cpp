/*
 * Draws a white circle with a rim and fills it with the parts of a fraction or with one sector for
 * an angle. initialise() chooses between them by m_sweep, so the properties have to be set before
 * it runs. Both draw around 0 in a space of radius 100, which is then scaled to the width; the
 * formula is added to the widget itself and keeps its size.
 */
#include "widgets/FractionChart/FractionChart.h"

#include "widgets/parts/Parts.h"

#include <QtMath>

namespace widgets {

// The circle is drawn in its own size and then scaled, lines and all.
constexpr double radius = 100;
constexpr double rim = 2;
constexpr double top = -90;
const QColor lineColour(0x22, 0x30, 0x4A);

void FractionChart::setRadian(double radian)
{
    // An angle of pi / 2 is taken off the full turn and leaves a sweep of 270.
    m_sweep = 360 - qRadiansToDegrees(radian);
}

void FractionChart::initialise()
{
    clear();
    auto& circle = make<DisplayObject>();
    display::Graphics& drawing = circle.graphics();
    drawing.lineStyle(rim, lineColour);
    drawing.beginFill(Qt::white);
    // Half of the line lies on each side of its path: with a path of 99 the rim reaches from 98,
    // where the sectors end, to 100.
    drawing.drawCircle(0, 0, radius - rim / 2);
    drawing.endFill();
    if (m_sweep == 0)
        drawFraction(drawing);
    else
        drawAngle(drawing);
    circle.setScales(width() / (2 * radius), width() / (2 * radius));
    circle.setPos(width() / 2, width() / 2);
    if (m_sweep != 0 && !m_radianText.isEmpty())
        addFormula();
}

void FractionChart::drawFraction(display::Graphics& graphics) const
{
    // Written this way round, the test turns away NaN as well as 0.
    if (!(m_denominator > 0))
        return;
    // 3 of 8 gives parts of 45 degrees and, without a colour set, one sector of 135.
    const double part = 360 / m_denominator;
    const auto fill = [&](const QColor& colour, double start, double sweep) {
        graphics.noLine();
        graphics.beginFill(colour);
        drawSector(graphics, radius - rim, start, sweep);
        graphics.endFill();
    };
    if (m_colorSet.isEmpty())
        fill(m_fillValueColor, top, part * m_numerator);
    double start = top;
    // Here the number of colours decides how much is filled, not the numerator. An unreadable
    // colour still takes up its part.
    for (const QString& colour : m_colorSet.split(' ', Qt::SkipEmptyParts)) {
        fill(display::readAs<QColor>(colour).value_or(m_fillValueColor), start, part);
        start += part;
    }
    if (part < 1) // they would be nothing but lines
        return;
    graphics.lineStyle(rim, lineColour);
    for (int i = 1; i <= m_denominator; ++i) {
        const QPointF end = pointAt(radius - rim, top + i * part);
        graphics.moveTo(0, 0);
        graphics.lineTo(end.x(), end.y());
    }
}

void FractionChart::drawAngle(display::Graphics& graphics) const
{
    graphics.lineStyle(1);
    graphics.beginFill(m_fillValueColor);
    drawSector(graphics, radius - rim, top, m_sweep);
    graphics.endFill();
    graphics.noLine();
    graphics.beginFill(Qt::black);
    graphics.drawCircle(0, 0, 2);
    graphics.endFill();
}

void FractionChart::addFormula()
{
    Component& label = widgets::addFormula(*this, m_radianText);
    const QSizeF size = label.preferredSize();
    // Half the sweep leads to the middle of the sector: 270 / 2 - 90 is 45 degrees.
    const QPointF middle = QPointF(width(), height()) / 2 + pointAt(42, m_sweep / 2 + top);
    label.setPos(middle - QPointF(size.width(), size.height()) / 2);
}

const display::PropertyTable& FractionChart::properties() const
{
    static const auto table = display::PropertyTable(baseProperties())
                                  .field("numerator", &FractionChart::m_numerator)
                                  .field("denominator", &FractionChart::m_denominator)
                                  .field("fillValueColor", &FractionChart::m_fillValueColor)
                                  .field("colorSet", &FractionChart::m_colorSet)
                                  .setter("radian", &FractionChart::setRadian)
                                  .field("radianText", &FractionChart::m_radianText)
                                  .operation("cleanup", &DisplayObject::clear);
    return table;
}

} // namespace widgets
