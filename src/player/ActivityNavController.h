#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "app/models/HtmlFrameworkVersion.h"
#include "courses/GenericCourse.h"
#include "player/ActivityViewer.h"

namespace player {

// The player's entry on the bus: opens activities and tests, and passes on what happens around them.
class ActivityNavController : public app::ComponentBaseClass
{
public:
    // The player's view comes into the container.
    ActivityNavController(const Surroundings& surroundings, display::DisplayObject& parentContainer);

    ActivityViewer& view() { return m_view; }

    // Ends what is being played.
    void cleanUp() override;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    void openActivity(int activityId, int versionNumber, const QString& locale, int unitId,
                      const QString& topicName, int courseId, int classId, bool isHtml,
                      const app::HtmlFrameworkVersion& htmlVersion, int taskId);
    void openGroup(int testCollectionId, const courses::CourseNodes& items, int unitId,
                   const QString& topicName, int courseId, int classId, int taskId);
    void open(const UserTaskInfoModel& work, const std::function<void()>& start);
    void refresh(bool isOffline);
    void goBack();
    void tellConnection(bool hasInternet);
    void closeActivity() { m_view.closeActivity(); }

    display::DisplayObject& m_parentContainer;
    ActivityViewer m_view;
};

} // namespace player
