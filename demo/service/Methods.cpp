/*
 * Maps the name of a remote call to the school's operation that answers it. Each entry wraps a
 * member function with its own request and response types into one uniform Method, so a caller
 * needs to know neither type. Adding a remote method takes one more line in the table.
 */
#include "demo/service/Methods.h"

#include "app/communication/EndpointEnum.h"

namespace service {

// The request type alone decides whether a session is needed, at compile time: it is if the type
// derives from ServiceRequestBase. A value that cannot be read as that request gives null, and the
// operation is not called.
template <typename Request, typename Response>
static Method method(std::shared_ptr<Response> (School::*operation)(const Request&))
{
    return {
        .needsSession = std::derived_from<Request, wire::ServiceRequestBase>,
        .run = [operation](School& school, const QVariant& value) -> Method::Response {
            const auto request = amf::record<Request>(value);
            return request ? (school.*operation)(*request) : nullptr;
        },
        .emptyResponse = [] { return std::make_shared<Response>(); },
    };
}

const Method* methodOf(const QString& target)
{
    using namespace app::EndpointEnum;
    // Built at the first call and never changed, so the pointers handed out stay valid. Names must
    // match exactly, including case.
    static const QHash<QString, Method> methods = {
        {AUTHENTICATION_NAMESPACE + ".MobileFastLogin", method(&School::signIn)},
        {STUDENT_USERPROFILE_NAMESPACE + ".GetMobileInitialisationData", method(&School::initialisationData)},
        {STUDENT_USERPROFILE_NAMESPACE + ".RefreshData", method(&School::refreshData)},
        {DUELRIX_SCHEDULER_SERVICE_NAMESPACE + ".GetUserScheduledChallengeList",
         method(&School::scheduledChallenges)},
        {STUDENT_CURRICULUM_NAMESPACE + ".GetActivityInfo", method(&School::activityInfo)},
        {STUDENT_CURRICULUM_NAMESPACE + ".GetTestCollectionInfo", method(&School::testCollectionInfo)},
        {STUDENT_CURRICULUM_NAMESPACE + ".SubmitActivityAnswer", method(&School::submitActivityAnswer)},
        {STUDENT_CURRICULUM_NAMESPACE + ".SubmitTestCollectionAnswer",
         method(&School::submitTestCollectionAnswer)},
        {STUDENT_CURRICULUM_NAMESPACE + ".CompleteActivity", method(&School::completeActivity)},
        {STUDENT_CURRICULUM_NAMESPACE + ".CompleteTestCollection", method(&School::completeTestCollection)},
        {STUDENT_CURRICULUM_NAMESPACE + ".SynchronizeOfflineMobileActivities", method(&School::synchronize)},
    };
    const auto found = methods.find(target);
    return found == methods.end() ? nullptr : &*found;
}

} // namespace service
