/*
 * Draws a line with numbered ticks and a dot at the current number, and lets hops appear from tick
 * to tick towards the answer. Ticks are looked up by the text of their value, so drawing and
 * searching both go through numbers::toText(). initialise() therefore has to come before
 * showCurves(), and within it the ticks come before the dot.
 */
#include "widgets/NumberLine/NumberLine.h"

#include "platform/display/Tween.h"
#include "platform/values/Numbers.h"
#include "widgets/NumberLine/TickLine.h"
#include "widgets/parts/Parts.h"

#include <cmath>

namespace widgets {

// The member is a template argument, so that one body serves as the setter for each of the number
// properties.
template <double NumberLine::*Member>
void NumberLine::read(const QString& text)
{
    this->*Member = numbers::leadingNumber(text);
}

int NumberLine::spacing() const
{
    // 0 to 10 by 2 makes 5 steps of int(501 / 5), which is 100 points. An increment of 0 ends in a
    // spacing of 0.
    return tickLine::spacing((m_end - m_start) / m_increment);
}

void NumberLine::initialise()
{
    const QColor colour = m_isSupport ? Qt::white : QColor(0x22, 0x30, 0x4A);
    tickLine::begin(*this, colour);
    const int spacing = this->spacing();
    // A thousandth of a step lets the end in without reaching the next value: 0 to 10 by 1 stops
    // at 10.001.
    const double end = m_end + m_increment / 1000; // so that it has a tick itself
    double x = tickLine::FirstTick;
    for (const double value : valuesBelow(end, m_start, m_increment)) {
        const QString text = numbers::toText(value);
        tickLine::addTick(*this, x, text, colour);
        addText(*this, text, QRectF(x - 25, tickLine::TickY + 8, 50, 30),
                {.colour = m_isSupport ? Qt::white : Qt::black, .hasShade = m_isSupport});
        x += spacing;
    }
    DrawSpot(m_current);
}

void NumberLine::DrawSpot(double value)
{
    constexpr double wholeLine = 500;
    const bool isBeside = value < m_start || value > m_end;
    const bool isBetweenTicks = m_increment >= 1 && !tickLine::tick(*this, numbers::toText(value));
    const bool isShare = value > 0 && value < 1 && (isBeside || isBetweenTicks);
    // On 0 to 10 by 1 the spacing is 50, so 7 lies at 350.
    const double place = isShare ? wholeLine * value : spacing() * (value - m_start) / m_increment;
    // An increment of 0 makes the place NaN, and clamp() would hand that on; the dot goes to the
    // start instead.
    const double onLine = std::isfinite(place) ? std::clamp(place, 0.0, tickLine::Length - 45) : 0;
    // The dot begins 4 points to the left of its tick: for 7 at 366, while the tick is at 370.
    addArtwork(*this, "numberLine", "dot", {16 + onLine, 4}).setName("Dot");
}

void NumberLine::showCurves()
{
    // Hops start at a whole number: from 2.5 the run begins at the tick of 2.
    hopFrom(std::trunc(m_current));
}

// A run ends where the line has no tick to hop from, or where the increment leads nowhere.
void NumberLine::hopFrom(double position)
{
    const DisplayObject* tick = tickLine::tick(*this, numbers::toText(position));
    if (!tick)
        return addEnd();
    clips::Clip& hop = addArtwork(*this, "numberLine", "hop", {tick->x() + 2, tick->y() - 8});
    hop.setName("Curve");
    hop.setWidth(spacing());
    hop.setAlpha(0);
    // Only whole steps count. From 2 by 2 to an answer of 7 the hops start at 2, 4 and 6, and 8
    // ends the run.
    const double next = position + std::trunc(m_increment);
    // The next hop waits until this one has faded in, and the connection goes when the hop is
    // deleted.
    connect(&display::play(display::Tween{&hop, 0.5, {{"alpha", 1}}}), &display::Animation::ended, &hop,
            [this, next, position] {
                // An increment below 1 is cut to 0, so next equals position; without the first
                // test the run would repeat the same hop for ever.
                if (next > position && next < std::trunc(m_answer))
                    hopFrom(next);
                else
                    addEnd();
            });
}

void NumberLine::addEnd()
{
    const DisplayObject* tick = tickLine::tick(*this, numbers::toText(m_answer));
    // An answer between the ticks or beside the line gets no arrowhead and no second dot.
    if (!tick)
        return;
    addArtwork(*this, "numberLine", "arrowHead", tick->pos() + QPointF(-4, -15)).setName("ArrowHead");
    addArtwork(*this, "numberLine", "dot", tick->pos() + QPointF(-5, -3)).setName("Dot2");
}

const display::PropertyTable& NumberLine::properties() const
{
    // startNumber and startNum set the same member, the first from a text and the second as a
    // number; likewise for the end.
    static const auto table = display::PropertyTable(baseProperties())
                                  .setter("startNumber", &NumberLine::read<&NumberLine::m_start>)
                                  .setter("endNumber", &NumberLine::read<&NumberLine::m_end>)
                                  .setter("increment", &NumberLine::read<&NumberLine::m_increment>)
                                  .setter("current", &NumberLine::read<&NumberLine::m_current>)
                                  .setter("answer", &NumberLine::read<&NumberLine::m_answer>)
                                  .field("startNum", &NumberLine::m_start)
                                  .field("endNum", &NumberLine::m_end)
                                  .field("isSupport", &NumberLine::m_isSupport)
                                  .operation("showCurves", &NumberLine::showCurves)
                                  .operation("DrawSpot", &NumberLine::DrawSpot);
    return table;
}

} // namespace widgets
