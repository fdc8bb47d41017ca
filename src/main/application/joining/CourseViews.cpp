#include "main/application/joining/CourseViews.h"

#include "courseviews/CourseBoxController.h"
#include "courseviews/DownloadBoxController.h"
#include "shell/ViewTypeEnum.h"

namespace application {

// A box from the beginning, and its controller from the first showing on.
template <typename Box, typename Controller>
class ContentView : public shell::IContentView
{
public:
    explicit ContentView(courses::WrenfoldModel& model)
        : m_model(model)
    {
    }

    display::DisplayObject& box() override { return m_box; }
    void prepare() override { m_controller = std::make_unique<Controller>(m_box, m_model); }
    void resetView() override { m_controller->resetView(); }
    void showData() override { m_controller->showCourseData(); }
    bool androidBackButtonHandler() override
    {
        return m_controller && m_controller->androidBackButtonHandler();
    }
    void cleanUp() override
    {
        if (m_controller)
            m_controller->cleanUp();
    }

private:
    courses::WrenfoldModel& m_model;
    Box m_box;
    std::unique_ptr<Controller> m_controller;
};

std::map<QString, std::unique_ptr<shell::IContentView>> courseViews(courses::WrenfoldModel& model)
{
    using namespace courseviews;
    std::map<QString, std::unique_ptr<shell::IContentView>> views;
    views[shell::ViewTypeEnum::COURSE] =
        std::make_unique<ContentView<JuniorCourseBox, CourseBoxController>>(model);
    views[shell::ViewTypeEnum::DOWNLOAD] =
        std::make_unique<ContentView<DownloadCourseBox, DownloadBoxController>>(model);
    return views;
}

} // namespace application
