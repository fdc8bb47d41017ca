#include "messages/GlobalErrorMessageController.h"

#include "app/actions/FlurryActions.h"
#include "app/actions/MessageActions.h"
#include "app/actions/SharedActions.h"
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

static bool hasToken(const app::FrameworkFaultEvent& call)
{
    return std::ranges::any_of(call.args, [](const QVariant& argument) {
        return !amf::toText(amf::member(argument, Token)).isEmpty();
    });
}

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
    commander.registerAction(RECORD_FAILED_REQUEST, this, &This::updateFaultEventServiceCall);
    commander.registerAction(NO_INTERNET_CONNECTION, this, &This::noInternetConnectMsg);
    commander.registerAction(app::SharedActions::REACTIVATE_SESSION, this, &This::reActivateSession);
}

void GlobalErrorMessageController::forgetFailedRequest()
{
    m_failedCall.reset();
    resetServiceRecall();
    m_resendsWithoutAnswer = 0;
}

void GlobalErrorMessageController::updateFaultEventServiceCall(const app::FrameworkFaultEvent& fault)
{
    // A sign-in that fails on the way back to the session leaves the call that waits for that session.
    const bool isReLogin = isLoginServiceCall(fault.operation) && !hasToken(fault);
    if (!(isReLogin && m_failedCall && hasToken(*m_failedCall)))
        m_failedCall = fault;
    if (!m_repeatServiceCallName.isEmpty() && fault.operation != m_repeatServiceCallName)
        resetServiceRecall();
}

void GlobalErrorMessageController::serviceSucceeded(const QString& method)
{
    m_resendsWithoutAnswer = 0;
    if (method == m_repeatServiceCallName)
        resetServiceRecall();
}

void GlobalErrorMessageController::resetServiceRecall()
{
    m_repeatServiceCallName.clear();
    m_repeatCounter = 0;
}

void GlobalErrorMessageController::noInternetConnectMsg(bool isLoginView, const QString& userName,
                                                        const QString& detail, bool mayResend,
                                                        const QString& operation, bool hadToken)
{
    const bool isSSOUser = userName.toUpper() == app::SSOEnum::USERNAME;
    const bool matters = hadToken && !isIgnored(operation);
    const MessageButtons goOffline{
        isSSOUser ? button("Close") : button("Close", ConnectionActions::SWITCH_ONOFFLINE_BY_INTERNET)};
    const auto resetAll = [this] { runCommander(app::MessageActions::RESET_TIMEOUT_RESEND); };

    if (isNoConnection()) {
        resetAll();
        if (isLoginServiceCall(operation))
            return runCommander(ConnectionActions::LOST_CONNECTION_LOGIN_ONLINE);
        if (!isLoginView && matters)
            showError("No_Internet", ' ' + operation,
                      "You_are_not_connected_to_the_internet_Please_connect_and_try_again", detail,
                      goOffline);
        return;
    }
    using app::ErrorTypeEnum::ANDROID_TIMEOUT_ERROR;
    if (isLoginView) {
        resetAll();
        return showError("Error", ANDROID_TIMEOUT_ERROR, "We_have_come_across_an_error", detail,
                         {button("Close", ConnectionActions::ENABLE_LOGIN_INPUT)});
    }
    // The password was asked for and did not get through: asked again, or the session would stay dead without
    // a word.
    const bool isSignIn = isLoginServiceCall(operation) && !hadToken;
    if (isSignIn && m_failedCall && hasToken(*m_failedCall))
        return runCommander(app::SharedActions::SHOW_RELOGIN,
                            text("We_have_come_across_an_error_with_internet"), userName);
    // Calls without a token are not sent again.
    if (isSignIn || m_repeatCounter >= MAXRECALLTIMES || m_resendsWithoutAnswer >= MostResendsWithoutAnswer) {
        resetAll();
        m_resendsWithoutAnswer = 0;
        return showError("Error", ANDROID_TIMEOUT_ERROR, "We_have_come_across_an_error", detail);
    }
    if (mayResend)
        return serviceTimeoutResend();
    if (isLoginServiceCall(operation) || !matters)
        return;
    const QString counted = m_repeatServiceCallName.isEmpty() ? "null" : m_repeatServiceCallName;
    showError("Error", QString("Lost Response:[true][%1][%2]").arg(operation, counted),
              isSSOUser ? "We_have_come_across_an_error" : "We_have_come_across_an_error_with_internet",
              detail, goOffline);
}

void GlobalErrorMessageController::serviceTimeoutResend()
{
    const auto call = m_failedCall;
    m_failedCall.reset();
    if (!call || !hasToken(*call))
        return;
    if (m_repeatServiceCallName != call->operation)
        resetServiceRecall();
    m_repeatServiceCallName = call->operation;
    ++m_repeatCounter;
    ++m_resendsWithoutAnswer;
    runCommander(app::FlurryActions::LOG_ERROR, app::FlurryLogTypeEnum::RESEND_SERVICE_CALL,
                 QVariant(QVariantMap{{"alias", call->alias}, {"operation", call->operation}}));
    sendAgain(*call);
}

void GlobalErrorMessageController::reActivateSession(const QString& token)
{
    if (!m_failedCall || !hasToken(*m_failedCall))
        return;
    for (const QVariant& argument : std::as_const(m_failedCall->args)) {
        if (const auto record = amf::record<amf::Record>(argument))
            record->setMember(Token, token);
    }
    sendAgain(*m_failedCall);
}

void GlobalErrorMessageController::sendAgain(const app::FrameworkFaultEvent& call)
{
    m_service.sendRequest(
        {.alias = call.alias, .method = call.operation, .arguments = call.args, .bubble = call.bubbles});
}

void GlobalErrorMessageController::showUnknownError(const QString& detail)
{
    resetServiceRecall();
    QString reason = text("We_have_come_across_an_error");
    if (app::isQAEnvironment() && !detail.isEmpty())
        reason += '\n' + detail;
    show(appendTitleErrorCode(text("Error"), app::ErrorTypeEnum::SERVICE_FAULT), reason,
         {button("Exit", app::SharedActions::LOG_OFF)});
}

void GlobalErrorMessageController::showCrushReport(const QString& details)
{
    show("[QA Notice]=( I am CRASHED", "Details:\n" + details, {{"Please kill the app manually."}});
}

void GlobalErrorMessageController::showError(const QString& titleKey, const QString& code,
                                             const QString& textKey, const QString& detail,
                                             const MessageButtons& buttons)
{
    QString reason = text(textKey);
    if (app::isQAEnvironment() && !detail.isEmpty())
        reason += "\n === [QA Notice] ===\n" + detail;
    show(appendTitleErrorCode(text(titleKey), code), reason, buttons);
}

} // namespace messages
