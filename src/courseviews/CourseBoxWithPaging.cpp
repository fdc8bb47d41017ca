/*
 * Lays up to three lists side by side in a holder and shows one of them by moving the holder
 * behind a mask. setDisplayList sorts the nodes into the easier, core and harder page, and
 * createPages puts those that have rows into m_pages, which m_currentPage indexes. An animated
 * turn runs from goToPage over fadeOver to finishPage; a turn at once goes straight to finishPage,
 * which leaves one list visible and tells the commander which kind it is.
 */
#include "courseviews/CourseBoxWithPaging.h"

#include "app/logging/Log.h"
#include "courseviews/CourseItemRenderers.h"
#include "courseviews/CourseViewActions.h"
#include "courseviews/DownloadStatusEnum.h"
#include "platform/display/SharedClock.h"
#include "platform/display/Tween.h"
#include "platform/style/Texts.h"

namespace courseviews {

using courses::CourseNode;
using courses::CourseNodes;
using courses::GenericCourse;
namespace GroupType = courses::GroupType;

constexpr qint64 sidePagesDelay = 1000;
constexpr double slideSeconds = 0.5;
constexpr double fadeSeconds = 0.5;
constexpr double arrowFadeSeconds = 0.2;

CourseBoxWithPaging::Page::Page(int type, const char* labelKey, const char* previous, const char* next)
    : list([] { return std::make_unique<CourseCategoryItemRenderer>(); })
    , groupType(type)
    , label(labelKey)
    , stylePrevious(previous)
    , styleNext(next)
{
    list.setStyleName("CourseList");
    list.hide();
}

CourseBoxWithPaging::CourseBoxWithPaging()
    : m_easier(GroupType::SomethingEasier, "Easier", "Button_Easier_Arrow", "Button_Easier_Arrow")
    , m_core(0, "Core", "Button_Core_Right_Arrow", "Button_Core_Left_Arrow")
    , m_harder(GroupType::SomethingHarder, "Harder", "Button_Harder_Arrow", "Button_Harder_Arrow")
    , m_fillSidePages(display::clock(), [this] {
        // A page without rows isn't part of the topic, and its list stays empty.
        for (Page* page : {&m_easier, &m_harder})
            if (page->rows)
                page->list.setItems(page->rows);
    })
{
    layOutInColumn();
    setGap(8);
    m_prevBtn.place({.left = 0, .verticalCentre = 0});
    m_nextBtn.place({.right = 0, .verticalCentre = 0});
    m_paginationList.add(m_prevBtn);
    m_paginationList.add(m_nextBtn);
    m_paginationList.place({.percentWidth = 100});
    m_swipeArea.place({.percentWidth = 100, .percentHeight = 100});
    m_swipeArea.add(m_hActViewHolder);
    add(m_paginationList);
    add(m_swipeArea);
    for (Page* page : {&m_easier, &m_core, &m_harder}) {
        m_hActViewHolder.add(page->list);
        connect(&page->list, &controls::List::rowTapped, this,
                [this, page](int index) { pressRow(page->list, index); });
    }
    connect(&m_prevBtn, &DisplayObject::tapped, this,
            [this] { goToPage(m_currentPage - 1, Turning::Animated); });
    connect(&m_nextBtn, &DisplayObject::tapped, this,
            [this] { goToPage(m_currentPage + 1, Turning::Animated); });
    // A swipe of 1 leads to the page before, one of -1 to the page after. goToPage ignores a step
    // beyond either end.
    connect(&m_swipeArea, &DisplayObject::swiped, this, [this](const display::PointerEvent& event) {
        app::debug("e.offsetX:" + QString::number(event.swipe));
        goToPage(m_currentPage - event.swipe, Turning::Animated);
    });
    resetView();
}

controls::List* CourseBoxWithPaging::currentList() const
{
    return m_currentPage < 0 ? nullptr : &m_pages[m_currentPage]->list;
}

void CourseBoxWithPaging::setDisplayList(const CourseNodes& nodes)
{
    // The default page is used up by this one call. The nodes passed along with it are not looked
    // at.
    if (const int page = std::exchange(m_defaultPage, -1); page >= 0)
        return goToPage(page, Turning::AtOnce);
    resetView();
    for (const CourseNode& node : nodes) {
        // Groups stand among the children of a topic. Where none has a matching type, the rows of
        // that page stay null and createPages leaves it out.
        for (Page* page : {&m_easier, &m_harder}) {
            if (node->objectType == GenericCourse::Group && node->objectInformation == page->groupType)
                page->rows = listOf(node->children);
        }
    }
    m_core.rows = listOf(nodes);
    m_core.rows->setFilter(pageRows());
    m_core.list.setItems(m_core.rows);
    // A course is known by its first child being a unit.
    createPages(!nodes.isEmpty() && nodes.first()->objectType == GenericCourse::Unit);
    // The core has index 1 behind an easier page and 0 without one.
    goToPage(int(m_pages.indexOf(&m_core)), Turning::AtOnce);
}

// The lists beside the core are filled a little later, so that the topic opens at once.
void CourseBoxWithPaging::createPages(bool isCourse)
{
    // The order here is the order on the screen from left to right. setDisplayList has always
    // given the core its rows, so there is at least one page.
    for (Page* page : {&m_easier, &m_core, &m_harder})
        if (page->rows)
            m_pages.append(page);
    m_paginationList.setVisible(m_pages.size() > 1);
    // A topic with a single page keeps the space of the arrows, though they are hidden; a course
    // gives it up.
    m_paginationList.setIncludeInLayout(!isCourse);
    if (m_pages.size() > 1)
        m_fillSidePages.start(sidePagesDelay);
    invalidateLayout();
}

void CourseBoxWithPaging::refreshViewList()
{
    for (const Page* page : m_pages)
        page->rows->refresh();
}

void CourseBoxWithPaging::goToPage(int page, Turning turning)
{
    if (page < 0 || page >= pageCount())
        return;
    m_currentPage = page;
    // Tweens of a turn that is still under way would pull the same objects to their old targets.
    stopTurning();
    if (turning == Turning::AtOnce) {
        m_hActViewHolder.setX(pageX(page));
        m_paginationList.setAlpha(1);
        styleArrows();
        finishPage();
        return;
    }
    // The neighbours must be visible while the holder slides past them. They are disabled so that
    // no row takes a press on the way.
    for (Page* shown : m_pages) {
        shown->list.setAlpha(1);
        shown->list.show();
        shown->list.setEnabled(false);
    }
    auto& arrows =
        display::play({.target = &m_paginationList, .seconds = arrowFadeSeconds, .values = {{"alpha", 0}}});
    // The arrows change their look while they are faded out, then come back.
    connect(&arrows, &display::Animation::ended, this, [this] {
        styleArrows();
        display::play({.target = &m_paginationList, .seconds = arrowFadeSeconds, .values = {{"alpha", 1}}});
    });
    auto& slide =
        display::play({.target = &m_hActViewHolder, .seconds = slideSeconds, .values = {{"x", pageX(page)}}});
    connect(&slide, &display::Animation::ended, this, &CourseBoxWithPaging::fadeOver);
}

void CourseBoxWithPaging::fadeOver()
{
    for (Page* page : m_pages) {
        const bool isShown = &page->list == currentList();
        auto& fade = display::play(
            {.target = &page->list, .seconds = fadeSeconds, .values = {{"alpha", isShown ? 1 : 0}}});
        // One fade is enough to go on from, so that finishPage runs once for a turn.
        if (isShown)
            connect(&fade, &display::Animation::ended, this, &CourseBoxWithPaging::finishPage);
    }
}

void CourseBoxWithPaging::finishPage()
{
    for (Page* page : m_pages) {
        const bool isShown = &page->list == currentList();
        page->list.setVisible(isShown);
        page->list.setEnabled(isShown);
        // The tweens end before the alpha is set, or a fade still running could take it back
        // towards 0. Hidden lists get 1 as well, ready to be shown again.
        display::stopTweens(page->list);
        page->list.setAlpha(1);
    }
    if (!m_commander)
        return;
    // The core has the group type 0 and is announced without a type.
    if (const int groupType = m_pages[m_currentPage]->groupType)
        m_commander->run(CourseViewActions::ACTIVITY_LIST_TYPE, groupType);
    else
        m_commander->run(CourseViewActions::ACTIVITY_LIST_TYPE);
}

void CourseBoxWithPaging::stopTurning()
{
    // All three lists are named, not just those in m_pages, so this also works in the constructor,
    // before there are any pages.
    for (display::DisplayObject* object : QList<DisplayObject*>{&m_easier.list, &m_core.list, &m_harder.list,
                                                                &m_paginationList, &m_hActViewHolder})
        display::stopTweens(*object);
}

void CourseBoxWithPaging::styleArrows()
{
    styleArrow(m_prevBtn, m_currentPage - 1, &Page::stylePrevious);
    styleArrow(m_nextBtn, m_currentPage + 1, &Page::styleNext);
}

void CourseBoxWithPaging::styleArrow(controls::Button& arrow, int page, const char* Page::*styleName)
{
    const bool hasPage = page >= 0 && page < pageCount();
    arrow.setVisible(hasPage);
    if (!hasPage)
        return;
    // The look belongs to the page the arrow leads to. With three pages and the core shown, the
    // left arrow takes stylePrevious of the easier page and the right one styleNext of the harder
    // page.
    arrow.setStyleName(m_pages[page]->*styleName);
    arrow.setLabel(style::text(m_pages[page]->label));
}

void CourseBoxWithPaging::pressRow(const controls::List& list, int index)
{
    const auto* row = dynamic_cast<CourseAllItemRenderer*>(list.rowAt(index));
    if (row && m_commander && !DownloadStatusEnum::isIdle(row->status()))
        m_commander->run(CourseViewActions::CLICK_ON_ITEM, row->node(), row->status());
}

void CourseBoxWithPaging::resetView()
{
    // A filling that is still due belongs to the rows dropped below.
    m_fillSidePages.stop();
    stopTurning();
    m_pages.clear();
    m_currentPage = -1;
    for (Page* page : {&m_easier, &m_core, &m_harder}) {
        page->rows.reset();
        page->list.setItems(std::make_shared<controls::Collection>());
        page->list.hide();
    }
    m_paginationList.hide();
    m_paginationList.setIncludeInLayout(false);
}

void CourseBoxWithPaging::cleanUp()
{
    resetView();
    // From here on finishPage and pressRow find no commander and send nothing.
    m_commander = nullptr;
}

void CourseBoxWithPaging::arrange(QSizeF size)
{
    // The base class comes first, because the size of the swipe area is read from its layout.
    Group::arrange(size);
    const QSizeF page = m_swipeArea.boxSize();
    m_swipeArea.setMask(QRectF({0, 0}, page));
    for (int i = 0; i < pageCount(); ++i) {
        m_pages[i]->list.takeSize(page);
        m_pages[i]->list.setX(i * page.width());
    }
    // A slide under way is left alone. Otherwise the holder follows the new width: on page 1, a
    // change from 400 to 600 moves it from -400 to -600.
    if (m_currentPage >= 0 && !display::hasTweens(m_hActViewHolder))
        m_hActViewHolder.setX(pageX(m_currentPage));
}

} // namespace courseviews
