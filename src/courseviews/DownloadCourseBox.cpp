/*
 * Puts the update view together: a title bar of fixed height, with the title at its left and the
 * button at its right, and the list of downloads. It holds no logic; whoever owns it fills and
 * watches the parts through the accessors.
 */
#include "courseviews/DownloadCourseBox.h"

#include "courseviews/CourseItemRenderers.h"
#include "platform/style/Texts.h"

namespace courseviews {

using style::text;

DownloadCourseBox::DownloadCourseBox()
    : m_updateSelected(text("UpdateAll"))
    , m_downloadList([] { return std::make_unique<CourseDownloadItemRenderer>(); })
{
    m_titleTxt.setStyleName("CourseTitle");
    m_titleTxt.place({.left = 8, .verticalCentre = 0});
    m_updateSelected.setStyleName("Download_Update_Button");
    m_updateSelected.place({.right = 12, .verticalCentre = 0});
    m_titleBar.add(m_titleTxt);
    m_titleBar.add(m_updateSelected);
    m_titleBar.setHeight(64);
    m_titleBar.place({.percentWidth = 100});
    m_downloadList.setStyleName("CourseList");
    m_downloadList.place({.percentWidth = 100, .percentHeight = 100});
    m_panel.add(m_titleBar);
    m_panel.add(m_downloadList);
    add(m_panel);
}

} // namespace courseviews
