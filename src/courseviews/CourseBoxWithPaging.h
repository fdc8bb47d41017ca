#pragma once

#include "app/communication/util/Commander.h"
#include "courseviews/CourseLists.h"
#include "platform/controls/Button.h"
#include "platform/controls/List.h"
#include "platform/display/Group.h"
#include "platform/values/Clock.h"

#include <QPointer>

namespace courseviews {

// Shows the topics of the course, or what one topic holds: its core, and beside it a page with easier and one
// with harder activities where the topic has them. Arrows and swipes turn the pages.
class CourseBoxWithPaging : public display::Group
{
    Q_OBJECT

public:
    CourseBoxWithPaging();

    // On which the box tells of presses and pages; without one it tells nobody.
    void setCommander(app::Commander* commander) { m_commander = commander; }

    // Shows other rows, and first the core page.
    void setDisplayList(const courses::CourseNodes& nodes);
    // The next list leaves the pages as they are and only shows this one.
    void setDefaultPage(int page) { m_defaultPage = page; }
    // After a change of the records.
    void refreshViewList();
    // In the order from easier to harder; -1 when nothing is shown.
    int currentPage() const { return m_currentPage; }
    int pageCount() const { return int(m_pages.size()); }
    // The list of the page shown.
    controls::List* currentList() const;

    Group& paginationList() { return m_paginationList; }

    void resetView();
    void cleanUp();

protected:
    void arrange(QSizeF size) override;

private:
    // One page of a topic, and the looks of the arrows that lead to it from its neighbours.
    struct Page
    {
        controls::List list;
        int groupType;
        const char* label;
        const char* stylePrevious;
        const char* styleNext;
        // What the list is to show once its page is due.
        std::shared_ptr<controls::Collection> rows = {};

        Page(int groupType, const char* label, const char* stylePrevious, const char* styleNext);
    };

    enum class Turning { Animated, AtOnce };
    void createPages(bool isCourse);
    void goToPage(int page, Turning turning);
    void fadeOver();
    void finishPage();
    void styleArrows();
    void styleArrow(controls::Button& arrow, int page, const char* Page::*style);
    void stopTurning();
    void pressRow(const controls::List& list, int index);
    double pageX(int page) const { return -page * m_swipeArea.boxSize().width(); }

    QPointer<app::Commander> m_commander;
    Group m_paginationList;
    controls::Button m_prevBtn;
    controls::Button m_nextBtn;
    Component m_swipeArea;
    DisplayObject m_hActViewHolder;
    Page m_easier;
    Page m_core;
    Page m_harder;
    QList<Page*> m_pages; // those that exist, side by side
    int m_currentPage = -1;
    int m_defaultPage = -1; // the core
    values::Timer m_fillSidePages;
};

} // namespace courseviews
