/*
 * Leads a student from sign-in to sign-out by answering actions on two buses: the one handed to
 * registerLocalCommanderActions() and the remote service's global one, which reports how calls
 * ended. A sign-in takes up a lost session, signs in online or signs in offline; the latter two
 * call setUpUser() before anything is opened or synchronised. The way online shares
 * m_isGoingOnline: goingOnline() sets it, dataArrived() clears it, and stayOffline() acts only if
 * it is set. serviceFailed() sorts failed calls by error code.
 */
#include "shell/StudentSession.h"

#include "app/actions/FlurryActions.h"
#include "app/actions/MessageActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "app/communication/ErrorCode.h"
#include "app/communication/Json.h"
#include "app/communication/RemoteService.h"
#include "app/communication/RemoteSingleton.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "app/logging/Log.h"
#include "app/models/MainConfigModel.h"
#include "app/models/ViewTypeEnum.h"
#include "platform/device/Device.h"
#include "platform/style/Texts.h"
#include "platform/web/View.h"
#include "preferences/DataPreferenceManager.h"
#include "preferences/DevicePreferenceKeyEnum.h"
#include "shell/MainNavigatorView.h"
#include "shell/Subsystems.h"
#include "storage/OfflineActions.h"
#include "storage/SynchronizeActions.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace shell {

namespace Shared = app::SharedActions;
namespace Message = app::MessageActions;
namespace Key = preferences::DevicePreferenceKeyEnum;
using app::FlurryActions::LOG_PERIOD;
using app::FlurryLogTypeEnum::USER_LOGIN_PERIOD;
using storage::OfflineActions::ENABLE_OFFLINE_TIMEOUT;

constexpr qint64 offlineSetupMilliseconds = 200;

// The timer's callback reads m_area only when it fires. The Core is held by reference and has to
// outlive the session.
StudentSession::StudentSession(const Core& core, StudentArea area)
    : m_core(core)
    , m_area(std::move(area))
    , m_offlineTimeout(core.surroundings.clock)
    , m_offlineOpening(core.surroundings.clock, [this] { m_area.open(); })
{
}

void StudentSession::registerLocalCommanderActions(app::Commander& commander)
{
    using This = StudentSession;
    m_offlineTimeout.setCommander(&commander);
    commander.registerAction(Shared::LOGIN_SUCCESS_HANDLER, this, &This::signedIn);
    commander.registerAction(Shared::CLEAR_CLASS_SWITCH_ONLINE, this, &This::goingOnline);
    commander.registerAction(Shared::GET_HEADER_RESULT_ACTION, this, &This::dataArrived);
    // A failed sign-in and an abandoned call end alike; stayOffline() ignores both unless a way
    // online is under way.
    commander.registerAction(Shared::LOGIN_ERROR_HANDLER, this, &This::stayOffline);
    commander.registerAction(Message::SERVICECALL_GIVEN_UP, this, &This::stayOffline);
    // A sign-out takes this bus away as well.
    app::Commander& global = m_core.remoteService.globalCommander();
    global.registerAction(app::FrameworkFaultEvent::SERVICE_ERROR_TYPE, this, &This::serviceFailed);
    global.registerAction("result", this, &This::serviceSucceeded);
}

// isReActivate is tested before isOffline, so a session that is taken up again skips setUpUser()
// and keeps its name, preferences and store.
void StudentSession::signedIn(bool isOffline, const QString&, const QString& token, bool isReActivate)
{
    // The synchronisation starts the period of an online sign-in.
    if (isReActivate || isOffline)
        runCommander(LOG_PERIOD, USER_LOGIN_PERIOD, true,
                     QVariantMap{{"isOffline", isOffline}, {"isReActivate", isReActivate}});
    if (isReActivate)
        return goOn(isOffline, token);
    if (!isOffline)
        return signedInOnline(token);
    setUpUser();
    runCommander(ENABLE_OFFLINE_TIMEOUT, true);
    // The area opens 200 ms later, from the timer; a sign-out in between cancels it in cleanUp().
    m_offlineOpening.start(offlineSetupMilliseconds);
}

void StudentSession::signedInOnline(const QString& token)
{
    goingOnline();
    setUpUser();
    // Needs the name that setUpUser() has just put into the configuration.
    m_core.config.devicePref()->setPreference(Key::NOTIFICATIONS_USER, m_core.config.userName());
    if (!token.isEmpty()) {
        m_core.config.setUserToken(token);
        runCommander(Shared::UPDATE_USER_TOKEN, token, false);
    }
    if (m_core.config.isSSO())
        m_area.open();
    else
        runCommander(storage::SynchronizeActions::START_SYNC_OFFLINE_DATA);
}

// With the session that was lost. An offline one has no token.
void StudentSession::goOn(bool isOffline, const QString& token)
{
    runCommander(ENABLE_OFFLINE_TIMEOUT, isOffline);
    if (token.isEmpty())
        return;
    m_core.config.setUserToken(token);
    // First what the school has missed: the player may ask it for the answers so far.
    runCommander(Shared::REACTIVATE_SESSION, token);
    runCommander(Shared::UPDATE_USER_TOKEN, token, true);
}

// The order matters: the name is stored in lower case first and then handed to the timeout, so
// "Anna" and "anna" are one user to both. The preferences are created once and kept for later
// sign-ins, the synchronisation controller only while it still has a bus.
void StudentSession::setUpUser()
{
    app::MainConfigModel& config = m_core.config;
    config.setUserName(amf::toText(config.devicePref()->getPreference(Key::DEFAULT_USERNAME)).toLower());
    if (!config.userPref())
        config.setUserPref(std::make_shared<preferences::DataPreferenceManager>(m_core.files));
    m_offlineTimeout.setUsername(config.userName());
    // The one of the last session has left the bus.
    if (m_sync && m_sync->commander())
        return;
    m_sync = std::make_unique<storage::SynchronizeDataController>(
        storage::SynchronizeDataController::Surroundings{m_core.remoteService, m_core.surroundings.clock,
                                                         m_core.surroundings.device.storageFolder(),
                                                         m_core.isNetworkAvailable, m_database},
        m_core.commander);
    m_sync->setConfig(config.syncConfig());
}

void StudentSession::goingOnline()
{
    // Assigned, not just raised: when the root view is not showing the student, the flag becomes
    // false and a later stayOffline() does nothing.
    m_isGoingOnline = m_core.view.isStudent();
    if (m_isGoingOnline)
        runCommander(ENABLE_OFFLINE_TIMEOUT, false);
}

void StudentSession::dataArrived()
{
    // The flag falls first, so a call given up from here on no longer sends the student back
    // offline.
    m_isGoingOnline = false;
    m_offlineTimeout.initTimeout(m_core.config.offlineTimeoutTime(), m_core.config.isOffline());
}

// The student works on with what they had.
void StudentSession::stayOffline()
{
    // Reads and clears the flag in one step: a second failure of the same attempt, or one arriving
    // while the actions below run, returns here.
    if (!std::exchange(m_isGoingOnline, false))
        return;
    runCommander(ENABLE_OFFLINE_TIMEOUT, true);
    runCommander(Shared::SWITCH_TO_OFFLINE, true);
    runCommander(app::StudentAreaActions::RESET_CLASS_DATA);
}

// Returns a copy in which the values under two exact, case-sensitive keys are masked at any depth
// of objects and arrays. For example, [{"Password":"x","Id":5}] becomes
// [{"Password":"***","Id":5}]. A masked value is replaced whole, whatever its type.
static QJsonValue withoutSecrets(QJsonValue value)
{
    if (value.isArray()) {
        QJsonArray array;
        for (const QJsonValue& item : value.toArray())
            array.append(withoutSecrets(item));
        return array;
    }
    if (!value.isObject())
        return value;
    QJsonObject object = value.toObject();
    for (auto member = object.begin(); member != object.end(); ++member) {
        const bool isSecret = member.key() == u"Password" || member.key() == u"UserAuthToken";
        *member = isSecret ? QJsonValue("***") : withoutSecrets(*member);
    }
    return object;
}

static QString listing(const QVariant& value)
{
    // The one-item array is needed because QJsonDocument takes only an object or an array, while
    // the value may be a plain string or number.
    const QJsonArray content{withoutSecrets(app::jsonOf(value))};
    return QString::fromUtf8(QJsonDocument(content).toJson());
}

void StudentSession::serviceFailed(const QVariantList& arguments)
{
    namespace ErrorCode = app::ErrorCode;
    // The arguments go by position: the fault, content that is only listed, the service name, and
    // whether a resend is allowed. A missing fourth one counts as yes.
    const auto fault = arguments.value(0).value<app::FrameworkFaultEvent>();
    const QString transport = amf::toText(arguments.value(2));
    const bool mayResend = arguments.size() < 4 || arguments[3].toBool();
    // Runs before the error code is looked at, so even a failure that ends silently in
    // sessionEnded() is reported.
    runCommander(Message::RECORD_FAILED_REQUEST, fault);

    const bool hadToken = !amf::toText(amf::member(fault.args.value(0), "UserAuthToken")).isEmpty();
    QString detail;
    // Outside QA the detail stays empty, and the messages below carry no request content.
    if (app::isQAEnvironment() && !transport.isEmpty())
        detail =
            "Service Name:" + transport + '\n' + listing(arguments.value(1)) + '\n' + listing(fault.args);

    const QString timedOut = "Your_session_timed_out";
    switch (fault.errorCode) {
    case ErrorCode::SESSION_TAKEN:
        return sessionEnded(
            fault.operation, "SessionTokenMsg",
            "You_can_only_log_into_Veltrano_once__We_will_log_out_of_the_other_session_for_you");
    case ErrorCode::SESSION_EXPIRED:
        return sessionEnded(fault.operation, timedOut, timedOut);
    case ErrorCode::SERVICE_ERROR:
        return runCommander(Message::SERVICECALL_ERROR_UNKNOWN, detail);
    case ErrorCode::SYNC_SERVICE_NO_RESPONSE:
    case ErrorCode::SYNC_SERVICE_HTTP_STATUS_ERROR:
        return runCommander(storage::SynchronizeActions::SYNC_SERVICE_ERROR_ACTION, fault);
    default:
        // In this view every code that gets here, except a lost connection, leads to the plain
        // unknown-error message, without detail or resend data.
        if (m_area.viewType() == app::ViewTypeEnum::QUORRA && fault.errorCode != ErrorCode::LOST_CONNECTION)
            return runCommander(Message::SERVICECALL_ERROR_UNKNOWN);
        runCommander(Message::NO_INTERNET_CONNECTION, m_core.view.isLogin(), m_core.config.userName(), detail,
                     mayResend, fault.operation, hadToken);
    }
}

// Who came in by an identity provider's page has no password to type here.
void StudentSession::sessionEnded(const QString& operation, const QString& textForProviders,
                                  const QString& text)
{
    // Nobody asked for a synchronisation: the next call of the student's meets the ended session as well.
    if (operation == app::RemoteSingleton::SynchronizeOfflineMobileActivities)
        return;
    // A provider's student gets a message and the call is then given up, an action that
    // stayOffline() handles too, so a way online ends here as well.
    if (m_core.config.isSSO()) {
        runCommander(Message::SSO_INVALID_TOKEN, style::text(textForProviders));
        return runCommander(Message::SERVICECALL_GIVEN_UP);
    }
    runCommander(Message::RESET_TIMEOUT_RESEND);
    runCommander(Shared::SHOW_RELOGIN, style::text(text), m_core.config.userName());
}

void StudentSession::serviceSucceeded(const QString& method)
{
    runCommander(Message::SERVICECALL_SUCCESSRESET, method);
}

void StudentSession::cleanUp()
{
    // Stopped first, so that the area cannot open for a student who has gone.
    m_offlineOpening.stop();
    m_offlineTimeout.cleanUp();
    // It may be running the handler that led here, and is replaced at the next sign-in.
    if (m_sync)
        m_sync->cleanUp();
    m_core.surroundings.browser.forgetStudent();
    // Otherwise a call given up in the next session could be taken for a failed way online.
    m_isGoingOnline = false;
    ComponentBaseClass::cleanUp();
}

} // namespace shell
