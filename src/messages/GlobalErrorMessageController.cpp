/*
 * Decides what follows a failed remote call: sending it again, keeping it for the next session,
 * telling the player, showing a message or staying silent. recordFailure has to run first;
 * noInternetConnectMsg or showUnknownError then takes the call out of m_lostCall, so that one
 * record serves one decision. Two counters limit the resends, one for the operation in turn and
 * one across operations. Calls that met an ended session gather in a list, which reActivateSession
 * empties and sends with the new token. Answers that an accepted submission already brought are
 * dropped on both ways.
 */
#include "messages/GlobalErrorMessageController.h"

#include "app/actions/FlurryActions.h"
#include "app/actions/MessageActions.h"
#include "app/actions/SharedActions.h"
#include "app/communication/ErrorCode.h"
#include "app/communication/RemoteAnswer.h"
#include "app/communication/RemoteSingleton.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "app/logging/Log.h"
#include "app/models/ErrorTypeEnum.h"
#include "app/models/SSOEnum.h"
#include "messages/ConnectionActions.h"

namespace messages {

using style::text;

static const QString Token = QStringLiteral("UserAuthToken");

// Nobody misses their answers.
static bool isIgnored(const QString& operation)
{
    static const QStringList ignored{"GetSchoolLiveFeed",       "AddSchoolLiveFeedItem", "GetLiveFeed",
                                     "AddGameStatusToLiveFeed", "UpdateScoreBoard",      "GetEventStats"};
    return ignored.contains(operation);
}

static bool isLoginServiceCall(const QString& operation)
{
    static const QStringList calls{"GetMobileInitialisationData", "MobileFastLogin", "GetConfigurations"};
    return calls.contains(operation);
}

// The synchronisation sends it again, and tells the student when that fails too.
static bool isCompletion(const QString& operation)
{
    return operation == u"CompleteActivity" || operation == u"CompleteTestCollection";
}

// The token is a member of one of the arguments, at whatever position; an empty one counts as
// none.
static bool hasToken(const app::FrameworkFaultEvent& call)
{
    return std::ranges::any_of(call.args, [](const QVariant& argument) {
        return !amf::toText(amf::member(argument, Token)).isEmpty();
    });
}

// A submission brings all answers of its attempt so far, and nothing else, so that another request of the
// attempt can do without it. The attempt's number comes with the request.
static bool isCarriedBy(const QVariantList& request, const app::FrameworkFaultEvent& call)
{
    const auto answers = [](const QVariantList& arguments) {
        return amf::toList(amf::member(arguments.value(0), "ActivityAnswerList")).size() +
               amf::toList(amf::member(arguments.value(0), "TestAnswerList")).size();
    };
    const bool isSubmission =
        call.operation == u"SubmitActivityAnswer" || call.operation == u"SubmitTestCollectionAnswer";
    // An accepted request with 5 answers covers a lost one of the same attempt with 3 or 5, but
    // not one with 6. The size is tested before request[1] is read, so the empty list from before
    // the first accepted submission covers nothing.
    return isSubmission && request.size() > 1 && request[1] == call.args.value(1) &&
           answers(request) >= answers(call.args);
}

static bool isReLogin(const app::FrameworkFaultEvent& call)
{
    return amf::member(call.args.value(0), "IsReActivate").toBool();
}

// The service is kept by reference and has to outlive this controller.
GlobalErrorMessageController::GlobalErrorMessageController(NetworkProbe isNetworkAvailable,
                                                           const app::MainConfigModel& config,
                                                           app::IFramework& service)
    : ParentMessageController(std::move(isNetworkAvailable), config)
    , m_service(service)
{
}

void GlobalErrorMessageController::registerLocalCommanderActions(app::Commander& commander)
{
    using This = GlobalErrorMessageController;
    using namespace app::MessageActions;
    commander.registerAction(SHOW_QA_CRUSH_REPORT, this, &This::showCrushReport);
    commander.registerAction(SERVICECALL_ERROR_UNKNOWN, this, &This::showUnknownError);
    commander.registerAction(SERVICECALL_SUCCESSRESET, this, &This::serviceSucceeded);
    commander.registerAction(RESET_TIMEOUT_RESEND, this, &This::resetServiceRecall);
    commander.registerAction(RECORD_FAILED_REQUEST, this, &This::recordFailure);
    commander.registerAction(NO_INTERNET_CONNECTION, this, &This::noInternetConnectMsg);
    commander.registerAction(app::SharedActions::REACTIVATE_SESSION, this, &This::reActivateSession);
    commander.registerAction(app::SharedActions::LOGIN_SUCCESS_HANDLER, this, &This::signedIn);
    // One handler serves all four, so an accepted completion replaces the remembered arguments
    // just as a submission does.
    for (const char* method :
         {"SubmitActivityAnswer", "SubmitTestCollectionAnswer", "CompleteActivity", "CompleteTestCollection"})
        m_service.setUpCommander(app::RemoteSingleton::CurriculumService, this, method,
                                 &This::answersAccepted);
}

void GlobalErrorMessageController::forgetCalls()
{
    m_lostCall.reset();
    m_callsOfEndedSession.clear();
    m_acceptedSubmission.clear();
    resetServiceRecall();
    // resetServiceRecall leaves this count alone, since it runs across operations.
    m_resendsWithoutAnswer = 0;
}

// Whoever signs in anew has the results of before sent by the synchronisation.
void GlobalErrorMessageController::signedIn(bool, const QString&, const QString&, bool isReActivate)
{
    if (!isReActivate)
        forgetCalls();
}

void GlobalErrorMessageController::recordFailure(const Call& call)
{
    using namespace app::ErrorCode;
    // Of the calls that met an ended session, those with a token are kept in a list, for the new
    // token can replace the old one; those without are not kept. Any other failure overwrites the
    // one before it.
    if (call.errorCode != SESSION_TAKEN && call.errorCode != SESSION_EXPIRED)
        m_lostCall = call;
    else if (hasToken(call))
        m_callsOfEndedSession << call;
    // The count is for failures of one operation in a row: when another one fails in between, it
    // starts again from 0.
    if (!m_repeatServiceCallName.isEmpty() && call.operation != m_repeatServiceCallName)
        resetServiceRecall();
}

void GlobalErrorMessageController::serviceSucceeded(const QString& method)
{
    // An answer to any call shows that the service can be reached, so the count across operations
    // ends here, while the other one ends only with an answer to its own operation.
    m_resendsWithoutAnswer = 0;
    if (method == m_repeatServiceCallName)
        resetServiceRecall();
}

void GlobalErrorMessageController::answersAccepted(const app::FrameworkResultEvent& event)
{
    // A refused submission must not be remembered, or lost answers would be dropped as if they had
    // arrived with it.
    if (app::isAccepted(event.result))
        m_acceptedSubmission = event.args;
}

void GlobalErrorMessageController::resetServiceRecall()
{
    m_repeatServiceCallName.clear();
    m_repeatCounter = 0;
}

void GlobalErrorMessageController::giveUp(const QString& operation)
{
    if (isLoginServiceCall(operation))
        runCommander(app::MessageActions::SERVICECALL_GIVEN_UP);
}

// The player waits until the call is answered or given up, and a lost connection does not tell it which.
void GlobalErrorMessageController::tellPlayer(Call call)
{
    app::Commander* player = m_service.retrieveCommander(app::RemoteSingleton::CurriculumService);
    if (!player || call.alias != app::RemoteSingleton::CurriculumService)
        return;
    // The player listens by operation: for SubmitActivityAnswer the type becomes
    // SubmitActivityAnswerFaultEvent and the action SubmitActivityAnswerActionFault. The call is
    // taken by value because its type is changed here.
    call.type = call.operation + "FaultEvent";
    player->run(call.operation + "ActionFault", {QVariant::fromValue(call)});
}

bool GlobalErrorMessageController::areResendsUsedUp() const
{
    // The first three failures find the operation's count at 0, 1 and 2 and are sent again; the
    // fourth finds 3 and is given up.
    return m_repeatCounter >= MAXRECALLTIMES || m_resendsWithoutAnswer >= MostResendsWithoutAnswer;
}

void GlobalErrorMessageController::noInternetConnectMsg(bool isLoginView, const QString& userName,
                                                        const QString& detail, bool mayResend,
                                                        const QString& operation, bool hadToken)
{
    // Emptied before anything else runs, because a resend that fails at once records its own
    // failure here.
    const auto call = std::exchange(m_lostCall, {});
    const bool isConnected = !isNoConnection();
    if (isConnected && !isLoginView) {
        // The password did not get through: asked for again, or the session would stay dead without a word.
        if (call && isReLogin(*call))
            return runCommander(app::SharedActions::SHOW_RELOGIN,
                                text("We_have_come_across_an_error_with_internet"), userName);
        // A resend needs the recorded call, a token in it, the caller's consent and a count that
        // is not used up. If one of them is missing, the checks below decide.
        if (call && hasToken(*call) && mayResend && !areResendsUsedUp())
            return resend(*call);
        // Nothing is lost in these cases: the synchronisation brings the completion, and an
        // accepted submission has brought the answers. So there is neither a message nor a word to
        // the player.
        if (isCompletion(operation) || (call && isCarriedBy(m_acceptedSubmission, *call)))
            return;
    }
    // From here on the call is not sent again, so those who wait for it are told before any
    // message is chosen.
    giveUp(operation);
    if (call)
        tellPlayer(*call);

    const bool isSSOUser = app::SSOEnum::isUsername(userName);
    const bool matters = hadToken && !isIgnored(operation);
    // SSO users get a button that only closes; for others, closing also sets off the switch
    // between online and offline.
    const MessageButtons goOffline{
        isSSOUser ? button("Close") : button("Close", ConnectionActions::SWITCH_ONOFFLINE_BY_INTERNET)};
    // Goes over the bus, where this controller's own handler clears the name and the count of the
    // operation.
    const auto resetAll = [this] { runCommander(app::MessageActions::RESET_TIMEOUT_RESEND); };
    if (!isConnected) {
        resetAll();
        // A sign-in cannot go on without a connection and has its own message. Other calls are
        // reported only outside the login view, and only if they matter.
        if (isLoginServiceCall(operation))
            return runCommander(ConnectionActions::LOST_CONNECTION_LOGIN_ONLINE);
        if (!isLoginView && matters)
            showError("No_Internet", ' ' + operation,
                      "You_are_not_connected_to_the_internet_Please_connect_and_try_again", detail,
                      goOffline);
        return;
    }
    using app::ErrorTypeEnum::ANDROID_TIMEOUT_ERROR;
    // The fields of the login view open again with the button of this message, so it is shown
    // whatever the operation was.
    if (isLoginView) {
        resetAll();
        return showError("Error", ANDROID_TIMEOUT_ERROR, "We_have_come_across_an_error", detail,
                         {button("Close", ConnectionActions::ENABLE_LOGIN_INPUT)});
    }
    // Calls without a token are not sent again.
    if ((isLoginServiceCall(operation) && !hadToken) || areResendsUsedUp()) {
        resetAll();
        // resetAll does not clear this count. Left at its limit, it would keep every later call
        // from being sent again until one is answered.
        m_resendsWithoutAnswer = 0;
        return showError("Error", ANDROID_TIMEOUT_ERROR, "We_have_come_across_an_error", detail);
    }
    // A message follows only for a call that had a token, is not ignored, belongs to no sign-in
    // and may not be sent again. A lost GetLiveFeed, for one, ends here in silence.
    if (mayResend || isLoginServiceCall(operation) || !matters)
        return;
    // With no operation being counted, a lost SubmitActivityAnswer gives "Lost
    // Response:[true][SubmitActivityAnswer][null]". Both values go into one arg call, so a percent
    // sign in the first is not taken for a place to fill.
    const QString counted = m_repeatServiceCallName.isEmpty() ? "null" : m_repeatServiceCallName;
    showError("Error", QString("Lost Response:[true][%1][%2]").arg(operation, counted), "Answer_Sent_Later",
              detail, goOffline);
}

void GlobalErrorMessageController::resend(const Call& call)
{
    if (m_repeatServiceCallName != call.operation)
        resetServiceRecall();
    // Name and counts are set before the call goes out, because one that fails at once is judged
    // by them.
    m_repeatServiceCallName = call.operation;
    ++m_repeatCounter;
    ++m_resendsWithoutAnswer;
    runCommander(app::FlurryActions::LOG_ERROR, app::FlurryLogTypeEnum::RESEND_SERVICE_CALL,
                 QVariant(QVariantMap{{"alias", call.alias}, {"operation", call.operation}}));
    // An answer that stays away may outlast its session, when the student has gone offline and online again.
    sendAgain(call, app::RemoteSingleton::instance().userToken());
}

void GlobalErrorMessageController::reActivateSession(const QString& token)
{
    // Taken out first: one that fails at once waits again.
    QList<Call> calls = std::exchange(m_callsOfEndedSession, {});
    // Sent side by side, the older of two lists could arrive last, and take the later answers back.
    for (qsizetype index = calls.size(); index-- > 0;) {
        // Going from the last to the first, a removal shifts only entries already looked at. Of
        // lists with 2, 3 and 5 answers of one attempt only the last stays. Of two equal ones the
        // later is removed first, and the earlier then finds no other that carries it, so one of
        // them is always sent.
        const Call& call = calls.at(index);
        const auto carries = [&](const Call& other) {
            // A call would carry itself, and equal calls can be told apart only by address.
            // as_const below keeps the list from detaching, which would move its entries.
            return &other != &call && isCarriedBy(other.args, call);
        };
        if (isCarriedBy(m_acceptedSubmission, call) || std::ranges::any_of(std::as_const(calls), carries))
            calls.removeAt(index);
    }
    for (const Call& call : calls)
        sendAgain(call, token);
}

// Answers are sent while the student works on; only what brings the student's data is waited for. When they
// are lost, the next ones or the synchronisation bring them along.
void GlobalErrorMessageController::sendAgain(const Call& call, const QString& token)
{
    // Each record among the arguments gets the token, whether it had one before or not; plain
    // values such as the attempt's number stay as they are.
    for (const QVariant& argument : call.args) {
        if (const auto record = amf::record<amf::Record>(argument))
            record->setMember(Token, token);
    }
    m_service.sendRequest({.alias = call.alias,
                           .method = call.operation,
                           .arguments = call.args,
                           .bubble = call.bubbles,
                           .showBusy = call.alias != app::RemoteSingleton::CurriculumService,
                           .resendOnFail = !call.receipt,
                           .receipt = call.receipt});
}

void GlobalErrorMessageController::showUnknownError(const QString& detail)
{
    // The call is taken out here too, or the next lost connection could send it again. An unknown
    // error leads to no resend, and a sign-in that waits is told before the message appears.
    const auto call = std::exchange(m_lostCall, {});
    resetServiceRecall();
    if (call)
        giveUp(call->operation);
    QString reason = text("We_have_come_across_an_error");
    if (app::isQAEnvironment() && !detail.isEmpty())
        reason += '\n' + detail;
    show(appendTitleErrorCode(text("Error"), app::ErrorTypeEnum::SERVICE_FAULT), reason,
         {button("Exit", app::SharedActions::LOG_OFF)});
}

void GlobalErrorMessageController::showCrushReport(const QString& details)
{
    // The button has a label and nothing to run, so a press just closes the message.
    show("[QA Notice]=( I am CRASHED", "Details:\n" + details, {{"Please kill the app manually."}});
}

void GlobalErrorMessageController::showError(const QString& titleKey, const QString& code,
                                             const QString& textKey, const QString& detail,
                                             const MessageButtons& buttons)
{
    // Title and text come as keys and are looked up here; the detail is shown as it came, and only
    // to testers.
    QString reason = text(textKey);
    if (app::isQAEnvironment() && !detail.isEmpty())
        reason += "\n === [QA Notice] ===\n" + detail;
    show(appendTitleErrorCode(text(titleKey), code), reason, buttons);
}

} // namespace messages
