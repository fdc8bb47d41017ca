/*
 * Declares the course service that reaches the remote side through an IFramework and the rest of
 * the program through the commander. The public requests return nothing; results and faults come
 * in as framework events to the private handlers. The configuration and the id of the class asked
 * about last are kept between calls.
 */
#pragma once

#include "app/communication/FrameworkEvents.h"
#include "app/communication/IFramework.h"
#include "app/communication/util/ComponentBaseClass.h"
#include "courses/IStudentCourseService.h"

namespace courses {

// Asks the services. Class data go to the store on the device first, which then tells the central model.
class OnlineStudentCourseService : public app::ComponentBaseClass, public IStudentCourseService
{
public:
    // The framework is held by reference, so it has to outlive the service.
    OnlineStudentCourseService(app::IFramework& framework, app::Commander& commander);
    ~OnlineStudentCourseService() override;

    // Default arguments follow the static type: a call through IStudentCourseService takes the
    // defaults declared there, so a default changed here has to be changed there too.
    void GetMobileInitializationData(int classroomId = 0) override;
    void RefreshData(int classroomId, int courseId, int classroomGroupId = 0) override;
    void GetUserScheduledChallengeList(int classroomId) override;
    void setConfig(const std::shared_ptr<app::CourseServiceConfigs>& config) override;

    void cleanUp() override;

private:
    void onGetMobileInitialisationDataResultHandler(const app::FrameworkResultEvent& event);
    void onRefreshDataResultHandler(const app::FrameworkResultEvent& event);
    void onGetUserScheduledChallengeListResultHandler(const app::FrameworkResultEvent& event);
    void onGetUserScheduledChallengeListFaultHandler(const app::FrameworkFaultEvent& fault);
    void onRefusal(const app::FrameworkFaultEvent& fault);
    void onGlobalFault(const QVariantList& arguments);
    bool isAboutCurrentClass(const QVariantList& arguments) const;
    void refreshRefused();
    void showNoAssessments();
    void leaveRemoteBuses();

    app::IFramework& m_framework;
    std::shared_ptr<app::CourseServiceConfigs> m_config;
    int m_classroomId = 0; // asked about last
};

} // namespace courses
