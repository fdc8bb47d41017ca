/*
 * Declares the adapter through which the shell reaches a student's courses. It owns the
 * StudentCourses object, and the course views work on that same object, so what a request changes
 * in the model is what the views show.
 */
#pragma once

#include "courses/StudentCourses.h"
#include "shell/Subsystems.h"

namespace application {

// The student's courses, as the shell asks for them.
class CourseData : public shell::ICourseData
{
public:
    explicit CourseData(const shell::Core& core);

    // Hands out a reference to the member, valid only as long as this object lives.
    courses::StudentCourses& courses() { return m_courses; }

    void setConfig(const std::shared_ptr<app::CourseServiceConfigs>& config) override;
    void getMobileInitializationData(int classId) override;
    void refreshData(int classId, int courseId) override;
    void getUserScheduledChallengeList(int classId) override;
    void loadCourseContent(const QString& courseUrl, int courseId) override;
    void getThemeXMLData() override;
    void getThemeAssets(const QString& fileName, bool isTheme) override;
    void reDownloadedActivity(int activityId) override;
    bool courseDataReady() const override { return m_courses.model().courseDataReady(); }
    bool taskChanged() const override
    {
        // Either flag is enough, so a changed assessment counts as a changed task too. Reading
        // does not reset them.
        return m_courses.model().taskChanged || m_courses.model().assessmentChanged;
    }
    QList<int> activityViewColors() const override { return m_courses.activityViewColors(); }
    void cleanUp() override { m_courses.cleanUp(); }

private:
    courses::StudentCourses m_courses;
};

} // namespace application
