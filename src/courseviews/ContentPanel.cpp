/*
 * Sets up a column whose gap, width and place come from the style, which is therefore named first.
 */
#include "courseviews/ContentPanel.h"

namespace courseviews {

ContentPanel::ContentPanel(const QString& kind)
    : BorderBox(kind)
{
    setStyleName("WrenfoldViewStyle");
    layOutInColumn(Qt::AlignHCenter, {20, 10, 20, 10});
    setGap(styleNumber("gap"));
    setWidth(styleNumber("contentWidth"));
    place({.top = styleNumber("top"), .bottom = styleNumber("bottom"), .horizontalCentre = 0});
}

} // namespace courseviews
