/*
 * Lays out one object inside a scroll view and shifts it against the scroll position. Each move of
 * the scroller asks for a new layout, so arrange() is also what makes the content follow the
 * finger.
 */
#include "platform/controls/ScrollArea.h"

namespace controls {

ScrollArea::ScrollArea(DisplayObject& content, Qt::Orientation orientation)
    : ScrollView(orientation, "ScrollArea")
    , m_content(&content)
{
    add(content);
}

void ScrollArea::setMaxLength(double length)
{
    m_maxLength = length;
    invalidateSize();
}

QSizeF ScrollArea::measure()
{
    const QSizeF content = m_content ? m_content->preferredSize() : QSizeF();
    return sizeOf(std::min(along(content), m_maxLength), across(content));
}

void ScrollArea::arrange(QSizeF size)
{
    ScrollView::arrange(size);
    if (!m_content)
        return;
    // Content of 300 in an area of 500 is stretched to 500, which leaves nothing to scroll.
    const double length = std::max(along(m_content->preferredSize()), along(size));
    m_content->takeSize(sizeOf(length, across(size)));
    setContentLength(length);
    // Comes after setContentLength(), which may have clamped the position to a shorter content.
    m_content->setPos(pointAlong(-scrollPosition()));
}

} // namespace controls
