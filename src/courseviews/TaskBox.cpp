/*
 * Shows tasks or assessments on a panel that slides up into sight and down again. showTasks and
 * showAssessments turn their flags into a target state; show then swaps the lists, sets the labels
 * and starts the slide, and hideTasks sends the panel away. m_taskList points to the list in use.
 * m_state tells where the panel is heading, not where it is, as it changes when a slide begins;
 * the hidden signal marks the end of the way out.
 */
#include "courseviews/TaskBox.h"

#include "courseviews/CourseItemRenderers.h"
#include "platform/style/Texts.h"

namespace courseviews {

using controls::List;
using style::text;

static const QString inSight = QStringLiteral("inSight");
static const QString outOfSight = QStringLiteral("outOfSight");
constexpr double slideSeconds = 0.4;
constexpr double wayOut = 800; // below the screen

// Both flags change together, so that a hidden part leaves no gap in the panel.
static void showInLayout(display::DisplayObject& object, bool isShown)
{
    object.setVisible(isShown);
    object.setIncludeInLayout(isShown);
}

TaskBox::TaskBox()
    : m_taskListGroup("AssignTaskPanel")
    , m_tasks([] { return std::make_unique<AssignTaskItemRenderer>(); })
    , m_assessments([] { return std::make_unique<AssignAssessmentItemRenderer>(); })
    , m_footerTxt(text("AssignTaskFooter"))
    , m_closeAssignTaskBtn(text("Close"))
    , m_closeAssignAssessmentBtn(text("Close"))
    , m_slide(*this, outOfSight)
{
    m_taskListGroup.setStyleName("AssignTaskViewStyle");
    m_titleTxt.setStyleName("CourseTitle");
    m_titleTxt.setHeight(44);
    m_footerTxt.setStyleName("AssignTaskFooter");
    for (List* list : {&m_tasks, &m_assessments}) {
        list->setStyleName("CourseList");
        list->place({.percentWidth = 100, .percentHeight = 100});
        // The signal brings an index, but the box passes on the row itself. An index without a row
        // of this type emits nothing.
        connect(list, &List::rowTapped, this, [this, list](int index) {
            if (auto* row = dynamic_cast<CourseAllItemRenderer*>(list->rowAt(index)))
                emit rowTapped(*row);
        });
    }
    for (display::DisplayObject* part :
         QList<DisplayObject*>{&m_titleTxt, &m_tasks, &m_assessments, &m_footerTxt, &m_closeAssignTaskBtn,
                               &m_closeAssignAssessmentBtn})
        m_taskListGroup.add(*part);
    m_sliding.add(m_taskListGroup);
    m_sliding.place({.percentWidth = 100, .percentHeight = 100});
    add(m_sliding);
    // Matches m_taskList, which starts at m_tasks.
    showInLayout(m_assessments, false);
    changeLabelLayout({}, false);

    m_sliding.setY(wayOut);
    m_slide.define(inSight, {{&m_sliding, "y", 0.0}});
    m_slide.setTransition(slideSeconds, QEasingCurve::OutQuad);
    connect(&m_slide, &display::ViewStates::arrived, this, [this](const QString& place) {
        if (place == outOfSight)
            emit hidden();
    });
}

void TaskBox::showTasks(bool hasTasks, bool hasPlayableTask, bool isOffline, bool hasMoreToDownload,
                        const Rows& rows)
{
    // A playable task wins over the mere presence of tasks. With neither, the target stays empty:
    // the labels change but the panel does not move.
    std::optional<State> target;
    if (hasPlayableTask)
        target = State::validTask;
    else if (hasTasks)
        target = State::invalidTask;
    show(m_tasks, rows, target, isOffline && hasMoreToDownload);
}

void TaskBox::showAssessments(bool isOffline, bool hasAssessments, bool hasReadyAssessment, const Rows& rows)
{
    std::optional<State> target;
    if (hasReadyAssessment)
        target = State::validAssessment;
    else if (hasAssessments)
        target = State::invalidAssessment;
    show(m_assessments, rows, target, isOffline);
}

void TaskBox::show(List& list, const Rows& rows, std::optional<State> target, bool goOnline)
{
    // The list that goes out of use is emptied. The pointer must move before changeLabelLayout,
    // which reads the rows through it.
    if (&list != m_taskList) {
        m_taskList->setItems(std::make_shared<controls::Collection>());
        showInLayout(*m_taskList, false);
        showInLayout(list, true);
        m_taskList = &list;
    }
    if (rows)
        list.setItems(rows);
    // Comes after setItems, because the title depends on the number of rows.
    changeLabelLayout(target, goOnline);
    // A panel already in or heading for this state is not sent off and brought in again.
    if (!target || *target == m_state)
        return;
    m_slide.setAutoReverse(false);
    // Going off first makes the next call a move from outOfSight to inSight, also when one shown
    // state replaces another, such as invalidTask by validTask.
    go(State::off);
    go(*target);
}

bool TaskBox::hideTasks(bool canTurnBack)
{
    // Also true while the panel is still sliding out, so a second call starts nothing.
    if (m_state == State::off)
        return false;
    m_slide.setAutoReverse(canTurnBack);
    go(State::off);
    return true;
}

void TaskBox::go(State state)
{
    // Set before the slide starts, so whoever the slide notifies already sees the new state.
    m_state = state;
    m_slide.go(state == State::off ? outOfSight : inSight);
}

void TaskBox::changeLabelLayout(std::optional<State> target, bool goOnline)
{
    // An empty target equals no state, so the footer and both buttons go.
    showInLayout(m_footerTxt, target == State::invalidTask);
    showInLayout(m_closeAssignTaskBtn, target == State::invalidTask);
    showInLayout(m_closeAssignAssessmentBtn, target == State::invalidAssessment);
    // One row gives the first text, two or more the second. Here goOnline has no effect.
    if (target == State::validAssessment)
        m_titleTxt.setText(
            text(m_taskList->items()->length() < 2 ? "AssignAssessmentMsg" : "AssignAssessmentMsg2Plus"));
    else
        m_titleTxt.setText(text(goOnline ? "AssignTaskGoOnlineMsg" : "AssignTaskHeader"));
}

} // namespace courseviews
