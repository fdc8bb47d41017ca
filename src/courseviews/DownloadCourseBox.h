#pragma once

#include "courseviews/ContentPanel.h"
#include "courseviews/DownloadButton.h"
#include "platform/controls/List.h"

namespace courseviews {

// The update view: what has to be downloaded, and a button that downloads all of it.
class DownloadCourseBox : public display::Group
{
    Q_OBJECT

public:
    DownloadCourseBox();

    DownloadButton& updateSelected() { return m_updateSelected; }
    controls::Label& titleTxt() { return m_titleTxt; }
    controls::List& downloadList() { return m_downloadList; }

private:
    ContentPanel m_panel;
    Group m_titleBar;
    controls::Label m_titleTxt;
    DownloadButton m_updateSelected;
    controls::List m_downloadList;
};

} // namespace courseviews
