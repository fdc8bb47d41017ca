/*
 * Measures groups and places their children, either by edges and middle or one after another in a
 * line. measure() works from the preferred sizes of the children; arrange() takes the size
 * actually given and finds position and length along each axis, which give() passes to the child.
 * Both layouts see only laidOutChildren(), and percentages have no part in measuring: there such a
 * child counts with its preferred size.
 */
#include "platform/display/Layout.h"

#include "platform/display/Group.h"

namespace display {

// The room that one child asks for along one axis of an absolute layout.
static double neededLength(std::optional<double> before, std::optional<double> after,
                           std::optional<double> middle, double position, double length)
{
    // Both sides need room for the shift, as the child is placed from the centre: length 100 and
    // middle -10 ask for 120.
    if (middle)
        return length + 2 * std::abs(*middle);
    if (before || after)
        return before.value_or(0) + length + after.value_or(0);
    return position + length;
}

QSizeF AbsoluteLayout::measure(const Group& group) const
{
    QSizeF needed(0, 0);
    for (const DisplayObject* child : group.laidOutChildren()) {
        const Placement& place = child->placement();
        const QSizeF size = child->preferredSize();
        // Children may overlap, so the largest single need decides, not the sum.
        needed = needed.expandedTo(
            {neededLength(place.left, place.right, place.horizontalCentre, child->x(), size.width()),
             neededLength(place.top, place.bottom, place.verticalCentre, child->y(), size.height())});
    }
    return needed;
}

// Position and length along one axis; the length is none where the child keeps its own.
struct Span
{
    std::optional<double> position;
    // Holds the preferred length as long as isStretched is false.
    double length;
    bool isStretched;
};

static Span placed(std::optional<double> before, std::optional<double> after, std::optional<double> middle,
                   std::optional<double> percent, double preferred, double room)
{
    Span span{{}, preferred, false};
    // Two edges win over a percentage: room 200 with 10 before and 20 after leaves 170. Edges
    // wider than the room give 0, not a negative length.
    if (before && after)
        span = {{}, std::max(0.0, room - *before - *after), true};
    else if (percent)
        span = {{}, room * *percent / 100, true};
    // The middle decides the position even when edges are set: room 200, length 50 and middle 10
    // give 85. With none of the three the position stays empty, and give() keeps the child's own.
    if (middle)
        span.position = (room - span.length) / 2 + *middle;
    else if (before)
        span.position = *before;
    else if (after)
        span.position = room - *after - span.length;
    return span;
}

// Components always get their size from the layout; a drawing is only scaled where it is to fill something.
static void give(DisplayObject& child, const Span& horizontal, const Span& vertical)
{
    if (horizontal.isStretched || vertical.isStretched || qobject_cast<Component*>(&child))
        child.takeSize({horizontal.length, vertical.length});
    const QPointF aside = child.scaledAside();
    child.setPos(horizontal.position ? *horizontal.position - aside.x() : child.x(),
                 vertical.position ? *vertical.position - aside.y() : child.y());
}

void AbsoluteLayout::arrange(Group& group, QSizeF size)
{
    for (DisplayObject* child : group.laidOutChildren()) {
        const Placement& place = child->placement();
        const QSizeF preferred = child->preferredSize();
        give(*child,
             placed(place.left, place.right, place.horizontalCentre, place.percentWidth, preferred.width(),
                    size.width()),
             placed(place.top, place.bottom, place.verticalCentre, place.percentHeight, preferred.height(),
                    size.height()));
    }
}

// Reads sizes so that one text serves rows and columns: along the line, and across it.
struct Axes
{
    bool isRow;

    double along(QSizeF size) const { return isRow ? size.width() : size.height(); }
    double across(QSizeF size) const { return isRow ? size.height() : size.width(); }
    std::optional<double> percentAlong(const Placement& place) const
    {
        return isRow ? place.percentWidth : place.percentHeight;
    }
    std::optional<double> percentAcross(const Placement& place) const
    {
        return isRow ? place.percentHeight : place.percentWidth;
    }
    QSizeF size(double along, double across) const
    {
        return isRow ? QSizeF(along, across) : QSizeF(across, along);
    }
};

QSizeF LineLayout::measure(const Group& group) const
{
    const Axes axes{m_orientation == Qt::Horizontal};
    const QList<DisplayObject*> children = group.laidOutChildren();
    // Three children with gap 6 have two gaps, 12 in all; an empty group would count -1 gaps
    // without the maximum.
    double along = group.gap() * std::max<qsizetype>(0, children.size() - 1);
    double across = 0;
    for (const DisplayObject* child : children) {
        along += axes.along(child->preferredSize());
        across = std::max(across, axes.across(child->preferredSize()));
    }
    return axes.size(along, across) +
           QSizeF(m_padding.left + m_padding.right, m_padding.top + m_padding.bottom);
}

// Negative room gives a negative offset, so what is too long overhangs on both sides when centred,
// and at the start when aligned to the end.
static double alignedOffset(double room, bool atMiddle, bool atEnd)
{
    return atMiddle ? room / 2 : atEnd ? room : 0;
}

void LineLayout::arrange(Group& group, QSizeF size)
{
    const Axes axes{m_orientation == Qt::Horizontal};
    const QList<DisplayObject*> children = group.laidOutChildren();
    const QSizeF inner = size - QSizeF(m_padding.left + m_padding.right, m_padding.top + m_padding.bottom);

    // What remains after the gaps and the children without a percentage; it turns negative when
    // those don't fit.
    double left = axes.along(inner) - group.gap() * std::max<qsizetype>(0, children.size() - 1);
    double percents = 0;
    for (const DisplayObject* child : children) {
        const auto percent = axes.percentAlong(child->placement());
        percents += percent.value_or(0);
        left -= percent ? 0 : axes.along(child->preferredSize());
    }
    // Room per percent. With 300 left, children of 50 and 150 percent share at 1.5 and get 75 and
    // 225. A single one of 60 percent counts at 3, gets 180 and leaves 120 unused for the
    // alignment.
    const double share = std::max(0.0, left) / std::max(100.0, percents);
    const bool hCentre = m_alignment & Qt::AlignHCenter, right = m_alignment & Qt::AlignRight;
    const bool vCentre = m_alignment & Qt::AlignVCenter, bottom = m_alignment & Qt::AlignBottom;

    const double unused = left - share * percents;
    double position =
        axes.isRow ? alignedOffset(unused, hCentre, right) : alignedOffset(unused, vCentre, bottom);
    for (DisplayObject* child : children) {
        const auto percentAlong = axes.percentAlong(child->placement());
        const auto percentAcross = axes.percentAcross(child->placement());
        const double along = percentAlong ? share * *percentAlong : axes.along(child->preferredSize());
        const double across =
            percentAcross ? axes.across(inner) * *percentAcross / 100 : axes.across(child->preferredSize());
        // Across the line each child is aligned on its own, while along it the line moves as a
        // whole.
        const double room = axes.across(inner) - across;
        const double offset =
            axes.isRow ? alignedOffset(room, vCentre, bottom) : alignedOffset(room, hCentre, right);
        const QSizeF place = axes.size(position, offset);
        const QSizeF given = axes.size(along, across);
        // give() passes on both lengths when either axis is stretched, so one flag serves for
        // both.
        const bool isStretched = percentAlong || percentAcross;
        give(*child, {m_padding.left + place.width(), given.width(), isStretched},
             {m_padding.top + place.height(), given.height(), isStretched});
        position += along + group.gap();
    }
}

} // namespace display
