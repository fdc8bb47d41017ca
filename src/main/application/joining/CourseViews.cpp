/*
 * Adapts the boxes and controllers of the course views to the one interface that the shell uses,
 * and hands them over in a map by view type. A single template serves the different controllers by
 * checking at compile time which methods each has. Data reaches a controller through the model of
 * the shared courses object, which must therefore outlive the views.
 */
#include "main/application/joining/CourseViews.h"

#include "app/models/ViewTypeEnum.h"
#include "courseviews/CourseBoxController.h"
#include "courseviews/DownloadBoxController.h"
#include "courseviews/ProblemSolvingBoxController.h"

namespace application {

using namespace courseviews;

// A box from the beginning, and its controller from the first showing on.
template <typename Box, typename Controller>
class ContentView : public shell::IContentView
{
public:
    explicit ContentView(courses::StudentCourses& courses)
        : m_courses(courses)
    {
    }

    display::DisplayObject& box() override { return m_box; }
    // Must run before resetView and showData, which use the controller without a check. A further
    // call replaces the controller but keeps the box; the new controller is built before the old
    // one is destroyed.
    void prepare() override
    {
        if constexpr (std::is_same_v<Controller, ProblemSolvingBoxController>)
            m_controller =
                std::make_unique<Controller>(m_box, m_courses.model(), m_courses.onlineAssetsService());
        else
            m_controller = std::make_unique<Controller>(m_box, m_courses.model());
    }
    void resetView() override
    {
        // A controller type without resetView makes this an empty method instead of a compile
        // error.
        if constexpr (requires { m_controller->resetView(); })
            m_controller->resetView();
    }
    void showData() override
    {
        // Controllers name this step differently; showCourseData is preferred where it exists, and
        // otherwise showContentData must.
        if constexpr (requires { m_controller->showCourseData(); })
            m_controller->showCourseData();
        else
            m_controller->showContentData();
    }
    bool androidBackButtonHandler() override
    {
        // Before prepare there is no controller, and false reports that back was not handled.
        return m_controller && m_controller->androidBackButtonHandler();
    }
    void cleanUp() override
    {
        if (m_controller)
            m_controller->cleanUp();
    }

private:
    courses::StudentCourses& m_courses;
    Box m_box;
    // Declared after the box so that it is destroyed first, while the box it was given still
    // exists.
    std::unique_ptr<Controller> m_controller;
};

std::map<QString, std::unique_ptr<shell::IContentView>> courseViews(courses::StudentCourses& courses)
{
    namespace View = app::ViewTypeEnum;
    std::map<QString, std::unique_ptr<shell::IContentView>> views;
    views[View::COURSE] = std::make_unique<ContentView<JuniorCourseBox, CourseBoxController>>(courses);
    views[View::DOWNLOAD] = std::make_unique<ContentView<DownloadCourseBox, DownloadBoxController>>(courses);
    views[View::PROBLEM_SOLVING] =
        std::make_unique<ContentView<ProblemSolvingBox, ProblemSolvingBoxController>>(courses);
    return views;
}

} // namespace application
