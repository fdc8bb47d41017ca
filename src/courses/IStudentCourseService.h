#pragma once

#include "app/models/ServiceConfigs.h"

namespace courses {

// The student's classes, tasks, results and assessments, asked of the services or of what the device keeps.
// Answers come as actions of StudentCourseActions.
class IStudentCourseService
{
public:
    virtual ~IStudentCourseService() = default;

    // Everything that the student area starts with. Without a class (0) that of the last time, or the first.
    virtual void GetMobileInitializationData(int classroomId = 0) = 0;
    virtual void RefreshData(int classroomId, int courseId, int classroomGroupId = 0) = 0;
    virtual void GetUserScheduledChallengeList(int classroomId) = 0;
    virtual void setConfig(const std::shared_ptr<app::CourseServiceConfigs>& config) = 0;
};

} // namespace courses
