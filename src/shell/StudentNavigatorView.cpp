/*
 * Lays the views out on a grid of area-sized cells and shows one by hiding the others and moving
 * the whole area until its cell lies at the origin. The places exist from construction, but the
 * boxes are added one per timer tick once the activity's place is created. Switches work before
 * that is done; the content is asked for when the last box is in.
 */
#include "shell/StudentNavigatorView.h"

#include "app/actions/HeaderActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "app/models/ViewTypeEnum.h"

namespace shell {

namespace View = app::ViewTypeEnum;
namespace Header = app::HeaderActions;

constexpr qint64 creationMilliseconds = 100;

// Where each view lies, in units of the area's size.
struct Place
{
    QString viewType;
    int column, row;
};

static const QList<Place>& places()
{
    // Four views share the cell below the course, which works because switchView leaves only one
    // group visible.
    static const QList<Place> places{{View::COURSE, 0, 0},         {View::DOWNLOAD, 1, 0},
                                     {View::CONCEPT_SEARCH, 0, 1}, {View::PROBLEM_SOLVING, 0, 1},
                                     {View::ACTIVITY, 0, 1},       {View::QUORRA, 0, 1}};
    return places;
}

StudentNavigatorView::StudentNavigatorView()
{
    setTouchBox(false);
    for (const Place& place : places()) {
        auto& content = make<Group>();
        content.setName(place.viewType);
        content.setTouchBox(false);
        content.hide();
        m_contents[place.viewType] = &content;
    }
    // Must follow the loop, which makes the group that is looked up here.
    connect(content(View::ACTIVITY), &Component::created, this, &StudentNavigatorView::startCreation);
}

display::Group* StudentNavigatorView::content(const QString& viewType) const
{
    const auto found = m_contents.find(viewType);
    return found == m_contents.end() ? nullptr : found->second;
}

void StudentNavigatorView::resizeViews(QSizeF size)
{
    m_parentSize = size;
    setSize(size.width(), size.height());
    for (const Place& place : places()) {
        Group* group = content(place.viewType);
        group->setPos(place.column * size.width(), place.row * size.height());
        group->setSize(size.width(), size.height());
    }
}

QString StudentNavigatorView::currentViewType() const
{
    return !m_currentView.isEmpty()     ? m_currentView
           : !m_requestedView.isEmpty() ? m_requestedView
                                        : View::COURSE;
}

void StudentNavigatorView::switchView(const QString& viewType)
{
    const auto run = [this](const auto& action, const auto&... arguments) {
        if (m_commander)
            m_commander->run(action, arguments...);
    };
    // Kept even for a type without a place; currentViewType falls back on it only while no view
    // has been shown.
    m_requestedView = viewType;
    Group* next = content(viewType);
    // An unknown view leaves the shown one; whoever asked must hear of the end all the same.
    if (viewType == m_currentView || !next)
        return run(app::SharedActions::VIEW_COMPLETE);

    if (m_currentView == View::ACTIVITY)
        run(Header::SHOW_HEADER);
    else if (viewType == View::ACTIVITY)
        run(Header::HIDE_HEADER, false);

    m_prevState = m_currentView;
    for (const auto& [type, group] : m_contents)
        group->setVisible(group == next);
    // With an area of 1000 by 700, DOWNLOAD lies at (1000, 0), so the area moves to (-1000, 0).
    setPos(-next->x(), -next->y());
    // Set before the end is announced, so that a handler asking for the current view gets the new
    // one.
    m_currentView = viewType;
    run(app::SharedActions::VIEW_COMPLETE);
}

void StudentNavigatorView::startCreation()
{
    // Three boxes take three ticks. With none, one tick is still needed, or finishCreation would
    // never run.
    m_creation = &display::every(
        *this, creationMilliseconds, [this] { placeNextBox(); }, int(std::max<qsizetype>(1, m_boxes.size())));
}

void StudentNavigatorView::placeNextBox()
{
    if (m_ticks < m_boxes.size()) {
        const auto& [viewType, box] = m_boxes[m_ticks];
        box->place({.percentWidth = 100, .percentHeight = 100});
        content(viewType)->add(*box);
    }
    if (++m_ticks >= m_boxes.size())
        finishCreation();
}

void StudentNavigatorView::finishCreation()
{
    if (!m_requestedView.isEmpty() && m_requestedView != m_currentView)
        switchView(m_requestedView);
    // Must come before the action, whose handler shows nothing while the view is not ready.
    m_isReady = true;
    if (m_commander)
        m_commander->run(app::StudentAreaActions::SHOW_CURRENT_VIEW_CONTENT, false, true);
}

} // namespace shell
