// How the root sees a student in and out, and who hears of the faults of remote calls.

#include "app/Orvendel/Synchronization.h"
#include "app/actions/ActivityCommanderEnum.h"
#include "app/actions/FlurryActions.h"
#include "app/actions/HeaderActions.h"
#include "app/actions/LoginActions.h"
#include "app/actions/MessageActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "app/communication/ErrorCode.h"
#include "app/communication/Json.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "app/logging/Log.h"
#include "platform/device/Device.h"
#include "platform/style/Texts.h"
#include "preferences/DataPreferenceManager.h"
#include "preferences/DevicePreferenceKeyEnum.h"
#include "shell/MainNavigatorController.h"
#include "shell/MobileHeaderBox.h"
#include "shell/ViewTypeEnum.h"
#include "storage/OfflineActions.h"
#include "storage/SynchronizeActions.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace shell {

namespace Shared = app::SharedActions;
namespace Header = app::HeaderActions;
namespace Message = app::MessageActions;
namespace View = ViewTypeEnum;
namespace Key = preferences::DevicePreferenceKeyEnum;
using app::FlurryActions::LOG_PERIOD;
using app::FlurryLogTypeEnum::USER_LOGIN_PERIOD;
using storage::OfflineActions::ENABLE_OFFLINE_TIMEOUT;

// Started only by the offline sign-in; logoutHandler() stops the timer, so a sign-out within these
// 200 ms leaves no view change pending.
constexpr qint64 offlineSetupMilliseconds = 200;

// A re-activation is tested first, whether online or offline: it renews the token and leaves user
// and views as they are. A plain offline sign-in leaves the view to the timer. An online one ends
// in the synchronisation, whose completion opens the student area, or opens that area directly.
void MainNavigatorController::loginSuccess(bool isOffline, const QString&, const QString& token,
                                           bool isReActivate)
{
    const QVariantMap period{{"isOffline", isOffline}, {"isReActivate", isReActivate}};
    if (isReActivate) {
        runCommander(LOG_PERIOD, USER_LOGIN_PERIOD, true, period);
        runCommander(ENABLE_OFFLINE_TIMEOUT, isOffline);
        updateToken(token, true);
    } else if (isOffline) {
        runCommander(LOG_PERIOD, USER_LOGIN_PERIOD, true, period);
        setUpUser();
        runCommander(ENABLE_OFFLINE_TIMEOUT, true);
        m_viewSetupDelay.start(offlineSetupMilliseconds);
    } else {
        // Has to run while m_student still tells whether somebody was at work before this sign-in.
        // stayOffline() reads the mark if a call fails, and initializeHeader() clears it once data
        // has come.
        goingOnline();
        const bool mayHaveResults = setUpUser();
        // hasNotifications() compares against this name. setUpUser() must have run, because it
        // puts the name of the new student into m_config.
        m_config.devicePref()->setPreference(Key::NOTIFICATIONS_USER, m_config.userName());
        updateToken(token, false);
        if (mayHaveResults)
            runCommander(storage::SynchronizeActions::START_SYNC_OFFLINE_DATA);
        else
            openStudentArea();
    }
}

// False for a single sign-on, which keeps no results on the device.
bool MainNavigatorController::setUpUser()
{
    // Lower case makes "Anna" and "anna" the same student, so a sign-in with the other spelling is
    // not taken for a change of user.
    const QString name = amf::toText(m_config.devicePref()->getPreference(Key::DEFAULT_USERNAME)).toLower();
    // Must come before setUserName(), which overwrites the previous name. Another student must not
    // have the predecessor's failed call sent again, while the same student keeps it.
    if (m_messages && name != m_config.userName())
        m_messages->forgetFailedRequest();
    m_config.setUserName(name);
    if (!m_config.userPref())
        m_config.setUserPref(std::make_shared<preferences::DataPreferenceManager>(m_offlineService));
    // At a first sign-in there is no header yet, since showStudent() makes it. prepareHeader()
    // then hands it the same preferences and network check.
    if (MobileHeaderBox* header = m_view.headerPanel()) {
        header->setUserPref(m_config.userPref());
        header->setNetStatus(m_core.isNetworkAvailable);
    }
    m_offlineTimeout.setUsername(name);
    // Lives until cleanUp() discards it. A further sign-in before that goes on with the same
    // controller and does not set its configuration again.
    if (!m_sync) {
        const storage::SynchronizeDataController::Surroundings surroundings{
            m_remoteService, m_surroundings.clock, m_surroundings.device.storageFolder(),
            m_core.isNetworkAvailable};
        m_sync = std::make_unique<storage::SynchronizeDataController>(surroundings, m_bus);
        m_sync->setConfig(m_config.syncConfig());
    }
    return !m_config.isSSO();
}

// An empty token changes nothing: the old one stays and nobody is told. Otherwise m_config gets
// the token before the command goes out, so a listener that reads the configuration finds the new
// one.
void MainNavigatorController::updateToken(const QString& token, bool isReActivate)
{
    if (token.isEmpty())
        return;
    m_config.setUserToken(token);
    runCommander(Shared::UPDATE_USER_TOKEN, token, isReActivate);
    // Elsewhere the student area has the failed call sent again. Without one the session was lost during the
    // synchronisation at the sign-in, which waits for its answer.
    if (isReActivate && (!m_student || m_student->currentView() == View::QUORRA))
        runCommander(Shared::REACTIVATE_SESSION, token);
}

// Adds up three kinds of credit: 5, 0 and 10 are announced as "15". A null record counts as 0, and
// a sum of 0 is not announced.
void MainNavigatorController::syncDataComplete(const std::shared_ptr<app::wire::ShopCredit>& credit,
                                               int certificateType)
{
    const int total =
        credit ? credit->CertificateCredit + credit->GamePointCredit + credit->HighScoreCredit : 0;
    if (total > 0)
        runCommander(app::ActivityCommanderEnum::SHOW_CREDIT_EVENT, QString::number(total), certificateType,
                     credit);
    // Reached with or without credit. loginSuccess() started the synchronisation in place of this
    // call, so leaving it out would strand the student after signing in.
    openStudentArea();
}

// Without a controller, switchView() builds the area, which asks for its header itself. With one,
// the header is requested again for the class now selected, or with 0 if none is.
void MainNavigatorController::openStudentArea()
{
    if (!m_student)
        return switchView(View::STUDENT);
    // A later run for postponed results ends here too; it leaves a student who plays alone.
    const QString viewType = m_student->currentView();
    if (viewType == View::ACTIVITY || viewType == View::QUORRA)
        return;
    const ClassRecord record = selectedClass();
    m_student->getHeader(record ? record->ClassroomId : 0);
}

void MainNavigatorController::initializeHeader(const QString& displayName, const QString& schoolName,
                                               const QString& faceSetting, const Classes& classes,
                                               int selectedIndex, int interfaceColour)
{
    // From here on there is something to work with: offerWayOut() no longer needs to bring up the
    // header, and stayOffline() begins to act on faults.
    m_hasHeaderData = true;
    // The attempt to go online has succeeded, so a later fault must not switch the student back to
    // offline.
    m_isGoingOnline = false;
    runCommander(Header::SET_HEADER_BUTTONS, m_config.headerButtonList());
    // The header is used without a test, so showStudent() must have run before header data
    // arrives.
    m_view.headerPanel()->setConfig(m_config);
    runCommander(Header::UPDATE_HEADER_HIGHLIGHT, m_currentViewType);
    const bool isPlaying = studentViewType() == View::ACTIVITY;
    // The command carries the data as well as the animation flag, so it is needed even during an
    // activity. The header then takes in names and classes without a slide and is put away again
    // at once.
    runCommander(Header::SHOW_HEADER, !isPlaying, displayName, schoolName, faceSetting, classes,
                 selectedIndex, interfaceColour);
    if (isPlaying)
        runCommander(Header::HIDE_HEADER, false);
    if (hasNotifications())
        runCommander(Message::SHOW_NOTIFICATION, m_config.newAppUrl());
    m_offlineTimeout.initTimeout(m_config.offlineTimeoutTime(), m_config.isOffline());
    closeSSOLoginView();
}

// The device keeps one student's notices: those of the last who signed in online.
bool MainNavigatorController::hasNotifications() const
{
    const QString user = amf::toText(m_config.devicePref()->getPreference(Key::NOTIFICATIONS_USER));
    // Where no name has been stored yet, the notices are shown to whoever is signed in.
    return user.isEmpty() || user == m_config.userName();
}

// The class leaves the screen before the sign-in begins.
void MainNavigatorController::goingOnline()
{
    // A first sign-in has no student area to fall back to, so it never sets the mark.
    m_isGoingOnline = m_student != nullptr;
}

// The two calls exclude each other: stayOffline() acts when header data is there, offerWayOut()
// when it is missing. Without a student area neither does anything.
void MainNavigatorController::loginFailed(const QString&)
{
    stayOffline();
    offerWayOut();
}

// Whatever a message offers: who sees no data of theirs must be able to sign out.
void MainNavigatorController::offerWayOut()
{
    if (m_student && !m_hasHeaderData)
        runCommander(Header::SHOW_HEADER);
}

// Going online has failed: the student works on offline with what they had.
void MainNavigatorController::stayOffline()
{
    if (!m_student || !m_hasHeaderData)
        return;
    // The exchange clears the mark, so when several calls of one attempt fail, only the first
    // switches back and resets the class data.
    if (std::exchange(m_isGoingOnline, false)) {
        runCommander(Shared::SWITCH_TO_OFFLINE, true);
        runCommander(app::StudentAreaActions::RESET_CLASS_DATA);
    }
    // Does not depend on the mark, so it also applies to a student who was offline all along.
    if (m_config.isOffline())
        runCommander(ENABLE_OFFLINE_TIMEOUT, true);
}

// A view that is still open is cleaned up first, so there is at most one. Where m_subsystems has
// no factory for it, nothing opens.
void MainNavigatorController::openSSOLoginView(const QString& url, const QVariant& setting, bool savePassword,
                                               const QRectF& area)
{
    closeSSOLoginView();
    if (m_subsystems.ssoLogin)
        m_ssoLogin = m_subsystems.ssoLogin(m_core, {url, setting, savePassword, area});
}

// Returns what the view's cleanUp() reports, or false without a view. androidBackButtonHandler()
// takes true as a press that has been used up.
bool MainNavigatorController::closeSSOLoginView()
{
    const bool wasOpen = m_ssoLogin && m_ssoLogin->cleanUp();
    discard(m_ssoLogin);
    return wasOpen;
}

void MainNavigatorController::closeSSOLogin()
{
    closeSSOLoginView();
}

// The password command has to go first: a sign-out that runs cleanUp() clears the bus, and the
// listeners with it.
void MainNavigatorController::cleanOfflinePassword()
{
    if (m_currentViewType != View::LOGIN)
        runCommander(app::LoginActions::CLEAN_OFFLINE_PASSWORD);
    runCommander(Shared::LOG_OFF);
}

// Walks arrays and objects to any depth and returns a changed copy: {"a":[{"Password":"x"}]}
// becomes {"a":[{"Password":"***"}]}. Plain values come back as they are.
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
        // Such a member is replaced whole, even if it holds an object or an array, so nothing
        // beneath it reaches the text.
        const bool isSecret = member.key() == u"Password" || member.key() == u"UserAuthToken";
        *member = isSecret ? QJsonValue("***") : withoutSecrets(*member);
    }
    return object;
}

// A JSON document takes only an array or an object at its top, so the value is wrapped in an
// array; a bare string or number can then be printed too.
static QString listing(const QVariant& value)
{
    const QJsonArray content{withoutSecrets(app::jsonOf(value))};
    return QString::fromUtf8(QJsonDocument(content).toJson());
}

// Expects the fault, the event, the name of the transport and, optionally, whether the call may be
// sent again. The error code then decides between a new sign-in, the synchronisation and a
// message.
void MainNavigatorController::handlerServiceError(const QVariantList& arguments)
{
    using namespace app;
    const auto fault = arguments.value(0).value<FrameworkFaultEvent>();
    const QVariant event = arguments.value(1);
    const QString transport = amf::toText(arguments.value(2));
    // A caller that leaves out the fourth argument permits resending.
    const bool mayResend = arguments.size() < 4 || arguments[3].toBool();
    // Recorded ahead of the messages below, which may offer to send the request again.
    runCommander(Message::RECORD_FAILED_REQUEST, fault);

    const auto request = fault.args.value(0).value<amf::RecordPointer>();
    const bool hadToken = request && !amf::toText(request->member("UserAuthToken")).isEmpty();
    QString detail;
    // Outside QA, or without a transport name, the detail stays empty. listing() masks passwords
    // and tokens in it.
    if (isQAEnvironment() && !transport.isEmpty())
        detail = "Service Name:" + transport + '\n' + listing(event) + '\n' + listing(fault.args);

    // Both arguments are keys of texts. A single sign-on gets a message; other students are asked
    // to sign in again under the same name.
    const auto sessionEnded = [&](const QString& ssoText, const QString& text) {
        if (m_config.isSSO())
            return runCommander(Message::SSO_INVALID_TOKEN, style::text(ssoText));
        runCommander(Message::RESET_TIMEOUT_RESEND);
        runCommander(Shared::SHOW_RELOGIN, style::text(text), m_config.userName());
    };
    const QString timedOut = "Your_session_timed_out";
    // Read before stayOffline() sends commands that could change the view.
    const bool isInQuorra = studentViewType() == View::QUORRA;
    // Stands before the switch because several cases return early, and the way out is needed for
    // each of them.
    offerWayOut();
    switch (fault.errorCode) {
    case ErrorCode::SESSION_TAKEN:
        return sessionEnded(
            "SessionTokenMsg",
            "You_can_only_log_into_Veltrano_once__We_will_log_out_of_the_other_session_for_you");
    case ErrorCode::SESSION_EXPIRED:
        return sessionEnded(timedOut, timedOut);
    case ErrorCode::SERVICE_ERROR:
        stayOffline();
        return runCommander(Message::SERVICECALL_ERROR_UNKNOWN, detail);
    // These faults go to the synchronisation alone, with no message from here and no return to
    // offline work.
    case ErrorCode::SYNC_SERVICE_NO_RESPONSE:
    case ErrorCode::SYNC_SERVICE_HTTP_STATUS_ERROR:
        return runCommander(storage::SynchronizeActions::SYNC_SERVICE_ERROR_ACTION, fault);
    default:
        stayOffline();
        // Here a lost connection is still reported as such below; other faults get the general
        // message without detail.
        if (isInQuorra && fault.errorCode != ErrorCode::LOST_CONNECTION)
            return runCommander(Message::SERVICECALL_ERROR_UNKNOWN);
        runCommander(Message::NO_INTERNET_CONNECTION, m_view.isLogin(), m_config.userName(), detail,
                     mayResend, fault.operation, hadToken);
    }
}

void MainNavigatorController::serviceSucceeded(const QString& method)
{
    runCommander(Message::SERVICECALL_SUCCESSRESET, method);
}

// The period and the logout question are ended while the bus still has its listeners, since
// cleanUp() clears it.
void MainNavigatorController::logoutHandler()
{
    runCommander(LOG_PERIOD, USER_LOGIN_PERIOD, false);
    runCommander(Header::HIDE_LOGOUT);
    // An offline sign-in may still be waiting for its view, which must not open over the login
    // screen.
    m_viewSetupDelay.stop();
    cleanUp();
    // The bus is empty after cleanUp(), so the root's actions are registered anew before
    // switchView() sends its commands.
    assignMainCommander();
    listenToRemoteService();
    registerTestCommanderActions(m_bus);
    registerLocalCommanderActions(m_bus);
    switchView(View::LOGIN);
}

// The two pages go before the student area, because they were built on content of m_studentScreen.
// The bus is cleared last, since cleanUpStudentArea() still sends a command.
void MainNavigatorController::cleanUp()
{
    m_offlineTimeout.cleanUp();
    m_usageReports.cleanUp();
    m_config.cleanUp();
    for (auto* page : {&m_conceptSearch, &m_quorra}) {
        if (*page)
            (*page)->cleanUp();
        discard(*page);
    }
    cleanUpStudentArea();
    // What lies over the login screen would keep the next student from signing in.
    closeSSOLoginView();
    if (m_assessment)
        m_assessment->cleanUp();
    discard(m_assessment);
    // Like m_messages, the browser is cleaned up but not discarded, so it is there for the next
    // student.
    if (m_browser)
        m_browser->cleanUp();
    if (m_sync)
        m_sync->cleanUp();
    discard(m_sync);
    if (m_messages) {
        m_messages->forgetFailedRequest();
        m_messages->cleanUp();
    }
    m_remoteService.cleanAll();
    // A sign-out in the middle of a call would otherwise leave the whole view disabled, the login
    // screen included.
    m_view.showBusyIndicator(false, {});
    m_view.bgContainer().cleanUp();
    // Also ends the run of the action that led here.
    m_bus.clearAll();
}

void MainNavigatorController::cleanUpStudentArea()
{
    m_hasHeaderData = false;
    m_isGoingOnline = false;
    if (!m_student)
        return;
    // Sent before the header is cleaned up, and without a slide, so that it is off the screen at
    // once.
    runCommander(Header::HIDE_HEADER, false);
    m_view.headerPanel()->cleanUp();
    m_student->cleanUp();
    m_studentScreen->removeFromContainer();
    // The controller was built on the screen, so it goes first.
    discard(m_student);
    discard(m_studentScreen);
}

} // namespace shell
