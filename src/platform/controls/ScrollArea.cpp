#include "platform/controls/ScrollArea.h"

namespace controls {

ScrollArea::ScrollArea(DisplayObject& content, Qt::Orientation orientation)
    : ScrollView(orientation, "ScrollArea")
    , m_content(&content)
{
    add(content);
}

QSizeF ScrollArea::measure()
{
    return m_content ? m_content->preferredSize() : QSizeF();
}

void ScrollArea::arrange(QSizeF size)
{
    ScrollView::arrange(size);
    if (!m_content)
        return;
    const double length = std::max(along(m_content->preferredSize()), along(size));
    m_content->takeSize(sizeOf(length, across(size)));
    setContentLength(length);
    m_content->setPos(pointAlong(-scrollPosition()));
}

} // namespace controls
