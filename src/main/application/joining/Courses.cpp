/*
 * Passes the shell's requests for course data on to the services and the model inside one
 * StudentCourses object, which is built from the shell's core. The requests return nothing; their
 * outcome is read separately, for instance through courseDataReady.
 */
#include "main/application/joining/Courses.h"

#include "app/communication/RemoteService.h"
#include "app/models/MainConfigModel.h"

namespace application {

CourseData::CourseData(const shell::Core& core)
    : m_courses(core.remoteService, core.files, core.surroundings.clock, core.commander,
                core.config.courseConfig())
{
}

void CourseData::setConfig(const std::shared_ptr<app::CourseServiceConfigs>& config)
{
    m_courses.setConfig(config);
}

void CourseData::getMobileInitializationData(int classId)
{
    // Server data is asked of the course service, whereas content and themes further down go
    // through the assets service.
    m_courses.courseService().GetMobileInitializationData(classId);
}

void CourseData::refreshData(int classId, int courseId)
{
    m_courses.courseService().RefreshData(classId, courseId);
}

void CourseData::getUserScheduledChallengeList(int classId)
{
    m_courses.courseService().GetUserScheduledChallengeList(classId);
}

void CourseData::loadCourseContent(const QString& courseUrl, int courseId)
{
    m_courses.assetsService().LoadCourseContent(courseUrl, courseId);
}

void CourseData::getThemeXMLData()
{
    m_courses.assetsService().GetThemeXMLData();
}

void CourseData::getThemeAssets(const QString& fileName, bool isTheme)
{
    m_courses.assetsService().GetThemeAssets(fileName, isTheme);
}

void CourseData::reDownloadedActivity(int activityId)
{
    // This one goes to the model directly, with no service call made here.
    m_courses.model().reDownloadedActivity(activityId);
}

} // namespace application
