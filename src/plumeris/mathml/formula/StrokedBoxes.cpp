/*
 * Lays out and draws fractions and roots, whose lines are stroked paths instead of text. In each
 * class calculate fixes the sizes and origins that draw relies on, so it must run first. All
 * positions are relative to the box's origin on the axis, and draw adds the point it is given.
 */
#include "plumeris/mathml/formula/StrokedBoxes.h"

#include <QPolygonF>

namespace formula {

namespace {

constexpr double SlashRoom = 10; // between the parts of a bevelled fraction

// addPolygon leaves the path open, so the end of a root's bar is not joined back to its hook.
QPainterPath line(const QPolygonF& points)
{
    QPainterPath path;
    path.addPolygon(points);
    return path;
}

} // namespace

// The numerator is parts[0] and the denominator parts[1]. Neither may be null, as both are used
// unchecked.
FracBox::FracBox(std::unique_ptr<Box> num, std::unique_ptr<Box> denum, double linethickness, bool bevelled)
    : m_linethickness(linethickness)
    , m_bevelled(bevelled)
{
    parts.push_back(std::move(num));
    parts.push_back(std::move(denum));
}

void FracBox::calculate(const Setting& setting)
{
    // Kept because draw is given no setting.
    m_rtl = setting.rtl;
    Box& num = *parts[0];
    Box& denum = *parts[1];
    num.calculate(setting);
    denum.calculate(setting);

    const double drop = setting.rtl ? 3 : 0;
    if (m_bevelled) {
        // With both parts 20 high and no drop, the numerator reaches from -15 to 5 and the
        // denominator from -5 to 15: they overlap by half, and the height is 30.
        width = num.width + SlashRoom + denum.width + 12;
        height = 0.75 * (num.height + denum.height) + drop;
        num.origin = {0, num.height / 4 - num.bottom()};
        denum.origin = {num.width + SlashRoom, drop - denum.height / 4 - denum.top};
    } else {
        // Widths of 30 and 20 give 42, with the parts starting at 6 and 11. The numerator's bottom
        // rests on the axis; the denominator's top hangs from it, or 3 lower from right to left.
        width = qMax(num.width, denum.width) + 12;
        height = num.height + denum.height + drop;
        num.origin = {(width - num.width) / 2, -num.bottom()};
        denum.origin = {(width - denum.width) / 2, drop - denum.top};
    }
    top = num.origin.y() + num.top;
}

void FracBox::draw(Drawing& drawing, const QPointF& at) const
{
    const Box& num = *parts[0];
    const Box& denum = *parts[1];
    const double start = m_rtl ? 6 : 7;
    const double end = m_rtl ? -2 : -1;
    drawWithBackground(num, drawing, at);

    QPointF from(start, -1), to(width + end, -1);
    if (m_bevelled) {
        // The slash falls from the upper right to the lower left, between the numerator's top and
        // the denominator's bottom.
        from = {num.width + SlashRoom + start, top - 1};
        to = {num.width + end, denum.origin.y() + denum.bottom() - 1};
    }
    drawing.stroke(line({at + from, at + to}), lineThickness(m_linethickness, 0.06, height), color(),
                   Qt::FlatCap);
    drawWithBackground(denum, drawing, at);
}

void SqrtBox::calculate(const Setting& setting)
{
    RowBox::calculate(setting);
    // Taken from the bare content, before room is added to the height. Content 40 high gives a
    // sign 20 wide, a width larger by 26, and parts that start at 25.
    m_signWidth = 0.5 * height;
    const double room = lineThickness(linethickness, 0.05, height) + 6;
    width += m_signWidth + 6;
    // Raising the top and adding the same to the height leaves the bottom where it was.
    top -= room;
    height += room;
    placeParts(m_signWidth + 5);
}

void SqrtBox::draw(Drawing& drawing, const QPointF& at) const
{
    RowBox::draw(drawing, at);
    const double thickness = lineThickness(linethickness, 0.05, height);
    const QPointF corner = at + QPointF(0, top);
    const double barY = thickness / 2 + 4;
    // Four points: the hook, the foot, the rise to the bar, and the bar's end just beyond the box.
    drawing.stroke(
        line({corner + QPointF(4, 1.5 * m_signWidth), corner + QPointF(m_signWidth / 2 + 4, height - 6),
              corner + QPointF(m_signWidth + 4, barY), corner + QPointF(width + 2, barY)}),
        thickness, color());
}

RootBox::RootBox(std::unique_ptr<Box> base, std::unique_ptr<Box> index, int linethickness)
    : m_linethickness(linethickness)
{
    parts.push_back(std::move(base));
    parts.push_back(std::move(index));
}

Style RootBox::styleFor(const Box& part) const
{
    // Only the index shrinks, by three steps in the table; the base keeps the full size.
    return &part == parts[1].get() ? style.smaller(3) : style;
}

void RootBox::calculate(const Setting& setting)
{
    Box& base = *parts[0];
    Box& index = *parts[1];
    base.calculate(setting);
    index.calculate(setting);

    // With an index 8 wide and a base 40 high, the base starts at 8 + 10 + 11 = 29, which leaves
    // room for the sign, and the index axis is raised by 10.
    base.origin = {index.width + base.height / 4 + 11, 0};
    index.origin = {1.5, -base.height / 4};
    width = base.origin.x() + base.width;
    // A tall index may reach above the base, so the higher of the two counts, with 6 more for the
    // bar.
    top = qMin(base.top, index.origin.y() + index.top) - 6;
    height = base.bottom() - top;
}

void RootBox::draw(Drawing& drawing, const QPointF& at) const
{
    const Box& base = *parts[0];
    const double thickness = lineThickness(m_linethickness, 0.06, height);
    const double signWidth = 0.5 * base.height;
    // The corner is the base's, so the sign lies at negative x, left of it.
    const QPointF corner = at + base.origin + QPointF(0, base.top);
    const double barY = thickness / 2 - 3;
    drawing.stroke(line({corner + QPointF(-signWidth - 1, 1.2 * signWidth),
                         corner + QPointF(-signWidth / 2 - 1, base.height - 6), corner + QPointF(-1, barY),
                         corner + QPointF(base.width + 3, barY)}),
                   thickness, color());
    base.draw(drawing, at + base.origin);
    drawWithBackground(*parts[1], drawing, at);
}

} // namespace formula
