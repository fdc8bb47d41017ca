/*
 * Shows the messages around signing in: failed sign-ins, expiring offline data, failed
 * synchronisation, missing connection or storage, and notices with an offer to update. A failed
 * sign-in is looked up by its code in a fixed table, which gives the texts, the button and whether
 * a missing connection explains it better. Buttons bring no arguments with their actions, so what
 * an answer needs later, the remaining days and the address of the update, is kept in members when
 * the message is made.
 */
#include "messages/LoginInitViewMessageController.h"

#include "app/Orvendel/Authentication.h"
#include "app/actions/FlurryActions.h"
#include "app/actions/LoginActions.h"
#include "app/actions/LoginMessageActions.h"
#include "app/actions/MessageActions.h"
#include "app/actions/SharedActions.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "app/models/ErrorTypeEnum.h"
#include "messages/ConnectionActions.h"
#include "preferences/DevicePreferenceKeyEnum.h"
#include "storage/SynchronizeActions.h"

namespace messages {

using app::FlurryActions::LOG_ERROR;
using app::FlurryActions::LOG_USAGE;
using app::SharedActions::LOG_OFF;
using style::text;
namespace Usage = app::FlurryLogTypeEnum;
namespace Code = app::ErrorTypeEnum;

// What the buttons of these messages do.
constexpr app::ActionType<void()> ACTION_LATER{"ACTION_LATER"};
constexpr app::ActionType<void()> NAVIGATE_TO_URL{"NAVIGATE_TO_URL"};
constexpr app::ActionType<void()> CONTINUE_LOGIN_OFFLINE{"CONTINUE_LOGIN_OFFLINE"};
constexpr app::ActionType<void()> CONTINUE_LOGIN_ONLINE{"CONTINUE_LOGIN_ONLINE"};
constexpr app::ActionType<void()> OFFLINE_PASSWORD_CHANGED{"OFFLINE_PASSWORD_CHANGED"};

// openPage has to be callable, since navigateToUrl calls it without a test.
LoginInitViewMessageController::LoginInitViewMessageController(NetworkProbe isNetworkAvailable,
                                                               const app::MainConfigModel& config,
                                                               std::function<void(const QUrl&)> openPage)
    : ParentMessageController(std::move(isNetworkAvailable), config)
    , m_openPage(std::move(openPage))
{
}

void LoginInitViewMessageController::registerLocalCommanderActions(app::Commander& commander)
{
    using This = LoginInitViewMessageController;
    using namespace app::LoginMessageActions;
    using namespace storage::SynchronizeActions;
    const auto on = [&](const auto& action, auto handler) {
        commander.registerAction(action, this, handler);
    };
    on(app::MessageActions::SHOW_NOTIFICATION, &This::checkNotification);
    on(ACTION_LATER, &This::updateLater);
    on(NAVIGATE_TO_URL, &This::navigateToUrl);
    on(ConnectionActions::ENABLE_LOGIN_INPUT, &This::enableLoginInput);
    // Two names for one method, because the action of a button cannot say which way was chosen.
    on(CONTINUE_LOGIN_OFFLINE, [this] { continueLogin(true); });
    on(CONTINUE_LOGIN_ONLINE, [this] { continueLogin(false); });
    on(OFFLINE_PASSWORD_CHANGED, &This::offlinePasswordChanged);
    // Takes the arguments as a plain list, the first being the text to show; value(0) gives an
    // invalid variant when there is none, so a call without arguments is no error.
    commander.registerAction(app::MessageActions::SSO_INVALID_TOKEN, app::Host(this),
                             [this](const QVariantList& arguments) {
                                 show({}, amf::toText(arguments.value(0)), {button("SignIn", LOG_OFF)});
                             });
    on(app::SharedActions::LOGIN_ERROR_HANDLER, &This::loginErrorPopupMsgs);
    on(SYNC_DATA_NO_RESPONSE_FAILURE_MSG, [this] { showSyncFailure("Sync_Data_Full_Failure_Content"); });
    on(SYNC_DATA_FAILURE_MSG, [this] { showSyncFailure("Sync_Data_Failure_Content"); });
    on(SYNC_DATA_CORRUPTED_MSG, [this] { showSyncFailure("Sync_Data_Corrupted_Content"); });
    // With an action it waits behind an open message; and whoever has made room is served at once.
    on(RESULT_WAITS_FOR_ROOM_MSG,
       [this] { show({}, text("Result_Waits_For_Room"), {button("Close", COMPLETION_GIVEN_UP)}); });
    on(WAIT_FOR_ONLINE_DETECTION, &This::waitForOnlineDetection);
    on(ConnectionActions::LOST_CONNECTION_LOGIN_ONLINE, &This::lostConnectionLoginOnline);
    on(TERMS_CONDITION_NO_INTERNET, [this] { show({}, text("TermsAndConditionsInternet")); });
    on(REQUIRE_INTERNET, [this] { show({}, text("Require_Internet")); });
    on(LOW_STORAGE_SPACE, [this] { show(text("LowStorageTitle"), text("LowStorageMsg")); });
}

// What a failed sign-in says, by its code. Those of offline sign-ins hold whatever the connection; for all
// others a missing connection is the reason.
struct LoginFailure
{
    QString code;
    // Title and text are keys, looked up when the message is made, so the table, which is built
    // once, holds no words of one language.
    const char* title;
    const char* text;
    bool isOffline = false;
    // Puts the code into the title, for failures whose text alone does not tell them apart.
    bool tellsCode = false;
    MessageButtonInfo button = {}; // its label is a key
};

static const QList<LoginFailure>& loginFailures()
{
    static const MessageButtonInfo exit{"Exit", LOG_OFF.name()};
    static const char* const tryLater = "We_couldnt_log_you_in__Please_try_again_later";
    // Built on the first call and then kept: loginErrorPopupMsgs holds references to its entries.
    // Entries that name no button have an empty label, which is how they are recognised there.
    static const QList<LoginFailure> table{
        {Code::OFFLINE_USER_NOT_FOUND,
         "Offline_Welcome",
         "Offline_Register_MSG",
         true,
         false,
         {"Close", ConnectionActions::ENABLE_LOGIN_INPUT.name()}},
        {Code::OFFLINE_PASSWORD_NOT_MATCH, "Login_Failed", "Offline_Login_Error_MSG", true},
        {Code::OFFLINE_DATABASE_OPEN_ERROR, "Login_Failed", "ErrorOpenOfflineDB", true, false, exit},
        {Code::OFFLINE_REQ_SYNC_EXPIRED, "Login_Failed", "OfflineExpiredMessage", true},
        {Code::CONFIG_FAILED, "Login_Failed", tryLater, false, true},
        {Code::CONFIG_NULL_ERROR, "Login_Failed", tryLater, false, true},
        {Code::INITIALIZATION_DATA_FAILED, "Error", "We_have_come_across_an_error", false, true, exit},
        {Code::ONLINE_LOGIN_ERROR, "Login_Failed", tryLater, false, true},
        {Code::WRONG_USERNAME_PASSWORD,
         "Login_Failed",
         "The_username_or_password_seems_to_be_incorrect__Please_try_again",
         false,
         true,
         {"Close", OFFLINE_PASSWORD_CHANGED.name()}},
        {Code::IS_ADMIN, "Login_Failed", "Sorry_this_app_is_for_students_only"},
        {Code::IS_PARENT, "Login_Failed",
         "Sorry_at_this_stage_this_app_is_for_students_only__Please_login_using_your_childs_username_and_"
         "password"},
    };
    return table;
}

void LoginInitViewMessageController::loginErrorPopupMsgs(const QString& code, const QVariant& detail)
{
    // A warning is no failure, since the student may still go on. It leaves before the table is
    // searched and before anything is logged as a failed sign-in.
    if (code == Code::OFFLINE_REQ_SYNC_WARNING)
        return showFreshnessWarning(detail);
    static const LoginFailure unknown{Code::UNKNOWN_ERROR, "Login_Failed",
                                      "An_unknown_error_occurred__Please_try_again", false, true};
    static const LoginFailure notConnected{"", "Offline_Welcome", "Internet_connection_required"};
    const auto& table = loginFailures();
    const auto found = std::ranges::find(table, code, &LoginFailure::code);
    // A code that is not in the table is treated as an unknown error, which counts as an online
    // one.
    const LoginFailure& known = found == table.end() ? unknown : *found;
    // Without a connection a wrong password from the service turns into the message that a
    // connection is required, while OFFLINE_PASSWORD_NOT_MATCH keeps its own text. Unknown codes
    // are replaced as well.
    const LoginFailure& failure = !known.isOffline && isNoConnection() ? notConnected : known;

    // An empty code is logged and shown as the unknown error, but only with a connection; without
    // one it stays empty in the log.
    const QString shownCode = code.isEmpty() && !isNoConnection() ? unknown.code : code;
    runCommander(LOG_ERROR, Usage::LOGIN_FAILED, QVariant(shownCode));
    const QString title = text(failure.title);
    // The service may have its own words for a refusal.
    const QString reason = amf::toText(amf::member(detail, "message"));
    // Comparing addresses tells whether the entry was replaced by notConnected. If it was, the
    // words of the service would not fit the title, so they are used only for an online login
    // error that kept its own entry.
    const bool hasReason = &failure == &known && code == Code::ONLINE_LOGIN_ERROR && !reason.isEmpty();
    MessageButtons buttons;
    // Without a label no button is added, and show gets an empty list. The label is translated
    // here, the name of the action is passed on as it is.
    if (!failure.button.label.isEmpty())
        buttons.append({text(failure.button.label), failure.button.actionName});
    show(failure.tellsCode ? appendTitleErrorCode(title, shownCode) : title,
         hasReason ? reason : text(failure.text), buttons);
}

void LoginInitViewMessageController::showFreshnessWarning(const QVariant& detail)
{
    // The detail is the number of days left. It is kept because continueLogin logs it after the
    // button was pressed.
    m_remainingDay = QString::number(amf::toInt(detail));
    // Without a connection signing in online is no choice, so the one button goes on offline. With
    // a connection, Cancel does the same and the other button signs in online.
    if (isNoConnection())
        return show(text("Login_Failed"), text("OfflineExpringWarningOffline", {m_remainingDay}),
                    {button("Close", CONTINUE_LOGIN_OFFLINE)});
    show(text("Login_Failed"), text("OfflineExpringWarningOnline", {m_remainingDay}),
         {button("Cancel", CONTINUE_LOGIN_OFFLINE), button("Go_Online", CONTINUE_LOGIN_ONLINE)});
}

void LoginInitViewMessageController::continueLogin(bool offline)
{
    // Logged before the sign-in starts, with the choice and the days left at the time of the
    // warning.
    runCommander(LOG_USAGE, Usage::OFFLINE_WARNING_PERIOD,
                 QVariantMap{{"continueOffline", offline}, {"remainingDay", m_remainingDay}});
    if (offline)
        runCommander(app::LoginActions::OFFLINE_LOGIN_CLICKED, true);
    else
        runCommander(app::LoginActions::ONLINE_LOGIN_CLICKED);
}

void LoginInitViewMessageController::enableLoginInput()
{
    // The password is emptied before the fields take input again, so the student starts with a
    // blank one.
    runCommander(app::LoginActions::CLEAN_PASSWORD_DISPLAY);
    runCommander(app::LoginActions::REENABLE_LOGIN_TEXTINPUT);
}

void LoginInitViewMessageController::offlinePasswordChanged()
{
    // Reached from the button of the message about a wrong username or password; the cleaning
    // itself is left to the shared action.
    runCommander(app::SharedActions::CLEAN_OFFLINE_PASSWORD_SWITCH_ONLINE);
}

void LoginInitViewMessageController::waitForOnlineDetection()
{
    // The fields are opened before the message, whose list of buttons is empty and so names no
    // action that could do it later.
    runCommander(app::LoginActions::REENABLE_LOGIN_TEXTINPUT);
    show(text("Offline_Welcome"), text("Internet_connection_required"));
}

void LoginInitViewMessageController::lostConnectionLoginOnline(const QString& code)
{
    // GlobalErrorMessageController runs this without a code when a call of the sign-in finds no
    // connection. The fields are opened here because the only button logs off instead.
    runCommander(app::LoginActions::REENABLE_LOGIN_TEXTINPUT);
    show(text("Login_Failed"), appendTitleErrorCode(text("Internet_connection_required_try_again"), code),
         {button("Exit", LOG_OFF)});
}

void LoginInitViewMessageController::showSyncFailure(const QString& textKey)
{
    show({}, text(textKey), {button("Close")});
}

void LoginInitViewMessageController::checkNotification(const QString& applicationUrl)
{
    // Kept before the early returns, so that navigateToUrl never opens the address of an earlier
    // notification.
    m_applicationUrl = applicationUrl;
    if (!devicePref())
        return;
    const QVariant stored = devicePref()->getPreference(preferences::DevicePreferenceKeyEnum::NOTIFICATIONS);
    QString notices;
    for (const QVariant& entry : amf::toList(stored)) {
        // Entries that are no notification records are skipped, and the texts of the others are
        // joined without anything between them.
        if (const auto notice = amf::record<app::wire::Notification>(entry))
            notices += notice->MessageText;
    }
    // Without a notice there is no message, even if an address for an update was given.
    if (notices.isEmpty())
        return;
    MessageButtons buttons;
    // Updating is offered only when there is a page to open; otherwise the notices stand alone.
    if (!applicationUrl.isEmpty())
        buttons = {button("Later", ACTION_LATER), button("Update_Now", NAVIGATE_TO_URL)};
    show(text("Notification"), notices, buttons);
}

void LoginInitViewMessageController::updateLater()
{
    runCommander(LOG_USAGE, Usage::UPDATE_APP_LATER);
}

void LoginInitViewMessageController::navigateToUrl()
{
    // The choice is logged even when the address is empty; only the opening of the page depends on
    // it.
    runCommander(LOG_USAGE, Usage::UPDATE_APP_NOW, QVariantMap{{"applicationUrl", m_applicationUrl}});
    if (!m_applicationUrl.isEmpty())
        m_openPage(QUrl(m_applicationUrl));
}

} // namespace messages
