#pragma once

#include "app/communication/FrameworkEvents.h"
#include "shell/Subsystems.h"

namespace application {

// Asks the services for the student and their classes; there is no course yet.
class StudentCourses : public shell::ICourseData, public app::ComponentBaseClass
{
public:
    explicit StudentCourses(const shell::Core& core);

    void setConfig(const std::shared_ptr<app::CourseServiceConfigs>& config) override;
    void getMobileInitializationData(int classId) override;
    void refreshData(int, int) override {}
    void getUserScheduledChallengeList(int) override {}
    void loadCourseContent(const QString&, int) override {}
    void getThemeXMLData() override {}
    void getThemeAssets(const QString&, bool) override {}
    void setAuthToken(const QString& token) override { m_config->authToken = token; }
    void reDownloadedActivity(int) override {}
    bool courseDataReady() const override { return false; }
    bool taskChanged() const override { return false; }
    void cleanUp() override { ComponentBaseClass::cleanUp(); }

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    using ClassRecord = std::shared_ptr<app::wire::MobileStudentClassroomCourse>;

    void onResult(const app::FrameworkResultEvent& event);
    void setDefaultClass(const ClassRecord& newClass);

    const shell::Core& m_core;
    std::shared_ptr<app::CourseServiceConfigs> m_config;
};

} // namespace application
