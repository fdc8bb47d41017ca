/*
 * Asks the server for the student's start data, for the refresh of a class and for its
 * assessments, and passes the answers on as commands. Start and refresh data go to the offline
 * store first, which then answers for the class. m_classroomId holds the class asked about last,
 * and answers about another class are dropped. Refused calls come to the fault handlers of their
 * request and lost connections to onGlobalFault(); for a refresh both fall back to stored data.
 * Requests need the configuration from setConfig().
 */
#include "courses/OnlineStudentCourseService.h"

#include "app/actions/SharedActions.h"
#include "app/communication/ErrorCode.h"
#include "courses/StudentCourseActions.h"
#include "platform/style/Texts.h"
#include "storage/SynchronizeActions.h"

namespace courses {

using namespace StudentCourseActions;
using namespace app::wire;
using app::FrameworkFaultEvent;
using app::FrameworkResultEvent;
using app::RemoteSingleton;

// These names are sent as the method of a request and also compared with the operation of a fault,
// so both uses have to share one text.
static const QString initialisation = QStringLiteral("GetMobileInitialisationData");
static const QString refresh = QStringLiteral("RefreshData");
static const QString challenges = QStringLiteral("GetUserScheduledChallengeList");

OnlineStudentCourseService::OnlineStudentCourseService(app::IFramework& framework, app::Commander& commander)
    : m_framework(framework)
{
    setCommander(&commander);
}

OnlineStudentCourseService::~OnlineStudentCourseService()
{
    // The framework would otherwise keep handlers that point to a destroyed object. Leaving again
    // after cleanUp() is expected here.
    leaveRemoteBuses();
}

void OnlineStudentCourseService::cleanUp()
{
    ComponentBaseClass::cleanUp();
    leaveRemoteBuses();
}

void OnlineStudentCourseService::leaveRemoteBuses()
{
    for (const QString& bus : {RemoteSingleton::UserProfileService, RemoteSingleton::DuelrixStudentService,
                               RemoteSingleton::GLOBAL_SERVICE_COMMAND})
        m_framework.unregisterAllCommands(bus, this);
}

void OnlineStudentCourseService::setConfig(const std::shared_ptr<app::CourseServiceConfigs>& config)
{
    // A null configuration turns the requests off: start and refresh return early, and the
    // assessments are answered with an empty list.
    m_config = config;
    if (!config)
        return;
    // The sources are added before any request can name their alias.
    for (const app::ServiceEntityCollection& source : config->serviceSetting())
        (void)m_framework.addSource(source);
    // A lost connection is told to the whole application only.
    m_framework.retrieveCommander(RemoteSingleton::GLOBAL_SERVICE_COMMAND, true)
        ->registerAction(FrameworkFaultEvent::SERVICE_ERROR_TYPE, this,
                         &OnlineStudentCourseService::onGlobalFault);
}

void OnlineStudentCourseService::GetMobileInitializationData(int classroomId)
{
    if (!m_config)
        return;
    auto request = std::make_shared<GetMobileInitialisationDataRequest>();
    request->UserAuthToken = m_config->authToken;
    request->CurrentApplicationVersion = m_config->mobileVersion;
    // A negative id is sent as 0, which asks for no particular class.
    request->ClassroomID = qMax(0, classroomId);
    m_framework.setUpCommander(m_config->studentAlias, this, initialisation,
                               &OnlineStudentCourseService::onGetMobileInitialisationDataResultHandler,
                               &OnlineStudentCourseService::onRefusal);
    m_framework.sendRequest({.alias = m_config->studentAlias,
                             .method = initialisation,
                             .arguments = {amf::toValue(request)},
                             .busyMessage = style::text("Busy_Login_Message")});
}

void OnlineStudentCourseService::onGetMobileInitialisationDataResultHandler(const FrameworkResultEvent& event)
{
    const auto answer = amf::record<GetMobileInitialisationDataResponse>(event.result);
    // An unreadable answer and one marked as an error both count as a failed login, and nothing is
    // stored.
    if (!answer || answer->IsError) {
        runCommander(app::SharedActions::LOGIN_ERROR_HANDLER, "InitializationDataFailed");
        return;
    }
    // Nulls must go before the loop dereferences the entries. The index found there is also used
    // by the header and the offline store, which receive this same cleaned list.
    answer->ClassroomCourses.removeAll(nullptr);
    // The class asked for is read from the request that came back with the event, not from a
    // member that may have changed meanwhile.
    const auto request = amf::record<GetMobileInitialisationDataRequest>(event.args.value(0));
    int selected = 0;
    // Running backwards lets the first match win. With classes 7, 9 and 9 and a request for 9,
    // selected becomes 2 and then 1. Without a match it stays 0, the first class.
    for (int index = int(answer->ClassroomCourses.size()) - 1; index >= 0; --index) {
        if (request && answer->ClassroomCourses[index]->ClassroomId == request->ClassroomID)
            selected = index;
    }
    runCommander(storage::SynchronizeActions::STUDENT_IDENTIFIED, answer->StudentUserProfileID);
    runCommander(app::SharedActions::UPDATE_MENU_ITEMS, false, QVariant(answer->MenuItems));
    runCommander(app::SharedActions::GET_HEADER_RESULT_ACTION, answer->FullDisplayName, answer->TeamName,
                 answer->FaceSetting, answer->ClassroomCourses, selected, answer->InterfaceColour);
    // The data is handed to the store before the application is told that it is ready.
    runCommander(STORE_OFFLINE_INIT_DATA, answer, selected);
    runCommander(MOBILE_INIT_DATA_READY, answer->ThemeID, answer->VeltranoCertificateItems,
                 answer->WeeklyStats);
}

void OnlineStudentCourseService::RefreshData(int classroomId, int courseId, int classroomGroupId)
{
    if (!m_config)
        return;
    // Set before sending, because isAboutCurrentClass() compares the answer with it.
    m_classroomId = classroomId;
    auto request = std::make_shared<RefreshDataRequest>();
    request->UserAuthToken = m_config->authToken;
    request->ClassroomID = classroomId;
    request->CourseID = courseId;
    request->ClassroomGroupID = classroomGroupId;
    m_framework.setUpCommander(m_config->studentAlias, this, refresh,
                               &OnlineStudentCourseService::onRefreshDataResultHandler,
                               &OnlineStudentCourseService::onRefusal);
    m_framework.sendRequest(
        {.alias = m_config->studentAlias, .method = refresh, .arguments = {amf::toValue(request)}});
}

// A late answer must not bring back the class that the student has left.
bool OnlineStudentCourseService::isAboutCurrentClass(const QVariantList& arguments) const
{
    // The first argument is the request as it was sent. If the student goes from class 5 to class
    // 8, the answer for 5 finds 8 here and is dropped.
    return amf::toInt(amf::member(arguments.value(0), "ClassroomID")) == m_classroomId;
}

void OnlineStudentCourseService::onRefreshDataResultHandler(const FrameworkResultEvent& event)
{
    if (!isAboutCurrentClass(event.args))
        return;
    const auto answer = amf::record<RefreshDataResponse>(event.result);
    if (!answer || answer->IsError)
        return refreshRefused();
    const auto results = answer->Results ? answer->Results : std::make_shared<app::wire::Result>();
    // The store saves this and answers the model itself, and it also asks for the assessments. The
    // good path therefore sends nothing more from here.
    runCommander(STORE_OFFLINE_REFRESH_CLASS_DATA, m_classroomId, answer->VeltranoCertificateItems,
                 answer->WeeklyStats, results->Activities, results->Tests, answer->Tasks);
}

void OnlineStudentCourseService::refreshRefused()
{
    // A refused refresh never reaches the store, which would have asked for the assessments, so
    // they are requested here before the stored class data is shown.
    GetUserScheduledChallengeList(m_classroomId);
    runCommander(RETURN_OFFLINE_CLASS_DATA);
}

// The service answered with nothing but a message. Ended sessions come here too; they are the matter of the
// whole application, which sends the call again.
void OnlineStudentCourseService::onRefusal(const FrameworkFaultEvent& fault)
{
    // Other error codes are left alone here; a lost connection is handled in onGlobalFault().
    if (fault.errorCode != app::ErrorCode::SERVICE_ERROR)
        return;
    // A failed start has no class to fall back to and is reported as a login error. A refused
    // refresh counts only while its class is still the current one.
    if (fault.operation == initialisation)
        runCommander(app::SharedActions::LOGIN_ERROR_HANDLER, "InitializationDataFailed");
    else if (isAboutCurrentClass(fault.args))
        refreshRefused();
}

void OnlineStudentCourseService::GetUserScheduledChallengeList(int classroomId)
{
    // Set even if no request follows, so that late answers about the previous class are dropped
    // from now on.
    m_classroomId = classroomId;
    const QString alias = m_config ? amf::toText(m_config->getSettingProperty("duelrixAlias")) : QString();
    if (alias.isEmpty()) {
        showNoAssessments();
        return;
    }
    auto request = std::make_shared<EmberwingGetUserScheduledChallengeListRequest>();
    request->UserAuthToken = m_config->authToken;
    request->ClassroomID = classroomId;
    m_framework.setUpCommander(alias, this, challenges,
                               &OnlineStudentCourseService::onGetUserScheduledChallengeListResultHandler,
                               &OnlineStudentCourseService::onGetUserScheduledChallengeListFaultHandler);
    m_framework.sendRequest({.alias = alias, .method = challenges, .arguments = {amf::toValue(request)}});
}

void OnlineStudentCourseService::onGetUserScheduledChallengeListResultHandler(
    const FrameworkResultEvent& event)
{
    if (!isAboutCurrentClass(event.args))
        return;
    const auto answer = amf::record<EmberwingGetUserScheduledChallengeListResponse>(event.result);
    // An unreadable answer or an error gives an empty list, so listeners hear of the assessments
    // in these cases too.
    const bool isGood = answer && !answer->IsError;
    runCommander(UPDATE_ASSESSMENTS, isGood ? answer->ScheduledChallengeInfoList : Assessments());
}

void OnlineStudentCourseService::onGetUserScheduledChallengeListFaultHandler(const FrameworkFaultEvent& fault)
{
    // A failure for a class that was left must not clear the assessments of the present one.
    if (isAboutCurrentClass(fault.args))
        showNoAssessments();
}

// The course is shown without assessments rather than not at all.
void OnlineStudentCourseService::showNoAssessments()
{
    runCommander(UPDATE_ASSESSMENTS, Assessments());
}

void OnlineStudentCourseService::onGlobalFault(const QVariantList& arguments)
{
    const auto fault = arguments.value(0).value<FrameworkFaultEvent>();
    // The bus is shared by the whole application, so faults of other calls are passed over, among
    // them those of the start request.
    if ((fault.operation != challenges && fault.operation != refresh) || !isAboutCurrentClass(fault.args))
        return;
    // Unlike refreshRefused(), this sends no new request for the assessments; an empty list goes
    // out directly, followed by the stored class data if it was the refresh that failed.
    showNoAssessments();
    if (fault.operation == refresh)
        runCommander(RETURN_OFFLINE_CLASS_DATA);
}

} // namespace courses
