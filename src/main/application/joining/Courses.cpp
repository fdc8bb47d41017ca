#include "main/application/joining/Courses.h"

#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "app/communication/RemoteService.h"
#include "app/models/MainConfigModel.h"
#include "platform/style/Texts.h"
#include "preferences/UserPreferenceKeyEnums.h"

namespace application {

using namespace app;
using wire::GetMobileInitialisationDataResponse;

static const QString Method = QStringLiteral("GetMobileInitialisationData");

StudentCourses::StudentCourses(const shell::Core& core)
    : m_core(core)
{
    setCommander(&core.commander);
}

void StudentCourses::registerLocalCommanderActions(Commander& commander)
{
    commander.registerAction(StudentAreaActions::SET_DEFAULT_CLASS, this, &StudentCourses::setDefaultClass);
}

void StudentCourses::setConfig(const std::shared_ptr<CourseServiceConfigs>& config)
{
    m_config = config;
    for (const ServiceEntityCollection& source : config->serviceSetting())
        static_cast<void>(m_core.remoteService.addSource(source));
}

void StudentCourses::getMobileInitializationData(int classId)
{
    auto request = std::make_shared<wire::GetMobileInitialisationDataRequest>();
    request->UserAuthToken = m_config->authToken;
    request->CurrentApplicationVersion = m_config->mobileVersion;
    request->ClassroomID = classId;
    m_core.remoteService.setUpCommander(m_config->studentAlias, this, Method, &StudentCourses::onResult);
    m_core.remoteService.sendRequest({.alias = m_config->studentAlias,
                                      .method = Method,
                                      .arguments = {amf::toValue(request)},
                                      .busyMessage = style::text("Busy_Login_Message")});
}

void StudentCourses::onResult(const FrameworkResultEvent& event)
{
    const auto answer = std::dynamic_pointer_cast<GetMobileInitialisationDataResponse>(
        event.result.value<amf::RecordPointer>());
    if (!answer || answer->IsError)
        return runCommander(SharedActions::LOGIN_ERROR_HANDLER, QStringLiteral("InitializationDataFailed"));
    runCommander(SharedActions::UPDATE_MENU_ITEMS, false, QVariant(answer->MenuItems));
    runCommander(SharedActions::GET_HEADER_RESULT_ACTION, answer->FullDisplayName, answer->TeamName,
                 answer->FaceSetting, answer->ClassroomCourses, 0, answer->InterfaceColour);
    if (!answer->ClassroomCourses.isEmpty())
        setDefaultClass(answer->ClassroomCourses.first());
    runCommander(StudentAreaActions::INIT_CLASS_DATA_READY);
}

void StudentCourses::setDefaultClass(const ClassRecord& newClass)
{
    if (newClass)
        m_config->userPref->setPreference(preferences::UserPreferenceKeyEnums::DEFAULT_CLASSID,
                                          newClass->ClassroomId);
}

} // namespace application
