#pragma once

#include "courseviews/ContentPanel.h"
#include "courseviews/CourseAllItemRenderer.h"
#include "platform/controls/Button.h"
#include "platform/controls/List.h"
#include "platform/display/ViewStates.h"

namespace courseviews {

// The panel that slides over the course: the tasks that the teacher has set, or the scheduled assessments.
// While one of them can be done now, the panel has no button to close it.
class TaskBox : public display::Group
{
    Q_OBJECT

public:
    enum class State { off, validTask, invalidTask, validAssessment, invalidAssessment };
    using Rows = std::shared_ptr<controls::Collection>;

    TaskBox();

    State state() const { return m_state; }
    // Without rows the list keeps those it has.
    void showTasks(bool hasTasks, bool hasPlayableTask, bool isOffline, bool hasMoreToDownload = false,
                   const Rows& rows = {});
    void showAssessments(bool isOffline, bool hasAssessments = false, bool hasReadyAssessment = false,
                         const Rows& rows = {});
    // A panel that is still coming may turn back from where it is. False when there was nothing to hide.
    bool hideTasks(bool canTurnBack);

    // The list of what is shown now.
    controls::List& taskList() { return *m_taskList; }
    controls::Button& closeAssignTaskBtn() { return m_closeAssignTaskBtn; }
    controls::Button& closeAssignAssessmentBtn() { return m_closeAssignAssessmentBtn; }
    QString title() const { return m_titleTxt.text(); }

signals:
    void rowTapped(courseviews::CourseAllItemRenderer& row);
    // The panel has slid out of sight.
    void hidden();

private:
    void show(controls::List& list, const Rows& rows, std::optional<State> target, bool goOnline);
    void changeLabelLayout(std::optional<State> target, bool goOnline);
    void go(State state);

    Group m_sliding;
    ContentPanel m_taskListGroup;
    controls::Label m_titleTxt;
    controls::List m_tasks;
    controls::List m_assessments;
    controls::List* m_taskList = &m_tasks;
    controls::Label m_footerTxt;
    controls::Button m_closeAssignTaskBtn;
    controls::Button m_closeAssignAssessmentBtn;
    display::ViewStates m_slide;
    State m_state = State::off;
};

} // namespace courseviews
