#pragma once

#include "courses/ActivitiesDownloadController.h"
#include "courses/BackgroundDownloadController.h"
#include "courses/OfflineStudentAssetsService.h"
#include "courses/OfflineStudentCourseService.h"
#include "courses/OnlineStudentAssetsService.h"
#include "courses/OnlineStudentCourseService.h"

namespace courses {

// All course data of one signed-in student. Each request goes to the services, or to what the device keeps
// while the student works offline.
class StudentCourses
{
public:
    StudentCourses(app::IFramework& framework, preferences::IFileManager& files, values::Clock& clock,
                   app::Commander& commander, const std::shared_ptr<app::CourseServiceConfigs>& config);

    void setConfig(const std::shared_ptr<app::CourseServiceConfigs>& config);
    // Takes everything off the bus and ends the downloads.
    void cleanUp();

    IStudentCourseService& courseService();
    IStudentAssetsService& assetsService();
    OnlineStudentAssetsService& onlineAssetsService() { return m_onlineAssets; }
    WrenfoldModel& model() { return m_model; }
    const WrenfoldModel& model() const { return m_model; }
    QList<int> activityViewColors() const { return m_offlineCourses.activityViewColors(); }
    const DownloadQueue& downloads() const { return m_downloads.queue(); }

private:
    // In the order in which they join the bus.
    WrenfoldModel m_model;
    OfflineStudentCourseService m_offlineCourses;
    OfflineStudentAssetsService m_offlineAssets;
    OnlineStudentCourseService m_onlineCourses;
    OnlineStudentAssetsService m_onlineAssets;
    ActivitiesDownloadController m_downloads;
    BackgroundDownloadController m_background;
};

} // namespace courses
