/*
 * Leaves measuring and arranging to an exchangeable layout, and invalidates the size when the
 * layout or the gap changes.
 */
#include "platform/display/Group.h"

namespace display {

Group::Group(std::unique_ptr<Layout> layout)
    : m_layout(std::move(layout))
{
    setTouchBox(false);
}

void Group::setLayout(std::unique_ptr<Layout> layout)
{
    // Must not be null: measure(), arrange() and childMoved() use it without a check.
    m_layout = std::move(layout);
    invalidateSize();
}

void Group::layOutInRow(Qt::Alignment alignment, Padding padding)
{
    setLayout(std::make_unique<LineLayout>(Qt::Horizontal, alignment, padding));
}

void Group::layOutInColumn(Qt::Alignment alignment, Padding padding)
{
    setLayout(std::make_unique<LineLayout>(Qt::Vertical, alignment, padding));
}

void Group::setGap(double gap)
{
    m_gap = gap;
    invalidateSize();
}

QList<DisplayObject*> Group::laidOutChildren() const
{
    QList<DisplayObject*> included;
    for (DisplayObject* child : children()) {
        if (child->includeInLayout())
            included.append(child);
    }
    return included;
}

void Group::childMoved()
{
    const bool hasFixedSize = explicitWidth() && explicitHeight();
    // A move counts only while at least one side is measured and the layout reads positions; a
    // LineLayout doesn't, so the positions it sets itself change nothing here.
    if (!hasFixedSize && m_layout->readsPositions())
        childrenChanged();
}

const PropertyTable& Group::baseProperties()
{
    static const PropertyTable table =
        PropertyTable(Component::baseProperties()).property("gap", &Group::gap, &Group::setGap);
    return table;
}

} // namespace display
