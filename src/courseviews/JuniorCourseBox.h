#pragma once

#include "courseviews/CourseBoxWithPaging.h"
#include "courseviews/TaskBox.h"
#include "platform/controls/Image.h"
#include "platform/controls/TextInput.h"

namespace courseviews {

// What the course view shows. The controller chooses the first three; a panel lies over any of them, which
// comes back when the panel has gone.
enum class CourseMode { TOPIC, ACTIVITY, SEARCH, TASK_TOPIC, ASSESSMENT };

// The course view: title, search, the pages of the course or the results of a search, and over all of them
// the panel with tasks and assessments.
class JuniorCourseBox : public display::Group
{
    Q_OBJECT

public:
    JuniorCourseBox();

    CourseMode view() const { return m_mode; }
    void setView(CourseMode mode);
    // Not any more from the moment it is asked to go.
    bool isPanelShown() const;

    // As those of the panel.
    void showTasks(bool hasTasks, bool hasPlayableTask, bool isOffline, bool hasMoreToDownload,
                   const TaskBox::Rows& rows);
    void showAssessments(bool isOffline, bool hasAssessments, bool hasReadyAssessment,
                         const TaskBox::Rows& rows);
    // What lay under the panel can be used again when the panel has gone, or at once when it isn't animated.
    void hideTasks(bool animated = true);

    // In place of a course that could not be loaded: says so, and offers to try again.
    void showMissingCourse(bool isMissing);
    controls::Button& reloadBtn() { return m_reloadBtn; }

    controls::Label& titleTxt() { return m_titleTxt; }
    controls::Button& btnBack() { return m_btnBack; }
    controls::TextInput& searchQueryInput() { return m_searchQueryInput; }
    CourseBoxWithPaging& courseDisplayBox() { return m_courseDisplayBox; }
    controls::List& searchList() { return m_searchList; }
    controls::Label& emptyCourseMsg() { return m_emptyCourseMsg; }
    TaskBox& taskBox() { return m_taskBox; }

private:
    void leaveEmptyPanel();

    ContentPanel m_courseBoxContainer;
    Group m_titleBar;
    controls::Button m_btnBack;
    controls::Label m_titleTxt;
    controls::BorderBox m_search;
    controls::TextInput m_searchQueryInput;
    controls::Image m_searchIcon;
    Group m_lists;
    CourseBoxWithPaging m_courseDisplayBox;
    controls::List m_searchList;
    controls::Label m_emptyCourseMsg;
    Group m_missingCourse;
    controls::Label m_missingCourseMsg;
    controls::Button m_reloadBtn;
    TaskBox m_taskBox;

    CourseMode m_mode = CourseMode::TOPIC;
    CourseMode m_modeBeforePanel = CourseMode::TOPIC;
    bool m_isPanelGoing = false;
};

} // namespace courseviews
