/*
 * Turns actions about the connection into messages and carries out what their buttons ask for. The
 * buttons hold action names, which come back through the commander to goOnline, goOffline or
 * cancelGoOnline. Going online is offered only with a connection and without SSO. What links a
 * message to its later button press is m_messageType: it is set when the message is asked for and
 * read when the usage report is written.
 */
#include "messages/NavigationMessageController.h"

#include "app/actions/FlurryActions.h"
#include "app/actions/MessageActions.h"
#include "app/actions/SharedActions.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "messages/ConnectionActions.h"
#include "storage/OfflineActions.h"

namespace messages {

using app::FlurryActions::LOG_USAGE;
using style::text;
namespace Usage = app::FlurryLogTypeEnum;

// Buttons run actions without arguments, so each choice needs an action of its own.
constexpr app::ActionType<void()> GO_OFFLINE{"GO_OFFLINE"};
constexpr app::ActionType<void()> GO_ONLINE{"GO_ONLINE"};
constexpr app::ActionType<void()> CANCEL_SWITCH_ONLINE{"CANCEL_SWITCH_ONLINE"};
constexpr app::ActionType<void()> SHOW_CONCEPTSEARCH_OFFLINE_MSG{"SHOW_CONCEPTSEARCH_OFFLINE_MSG"};

void NavigationMessageController::registerLocalCommanderActions(app::Commander& commander)
{
    using This = NavigationMessageController;
    using namespace app::MessageActions;
    using namespace ConnectionActions;
    const auto on = [&](const auto& action, auto handler) {
        commander.registerAction(action, this, handler);
    };
    on(SHOW_PROGRESS_REPORT_MSG, &This::showWeeklyPoints);
    on(SHOW_QUORRA_OFFLINE_MSG, [this] {
        offerOnline();
        // Set after offerOnline, which writes "Go to Online" itself; in the other order the report
        // would lose where the offer came from.
        m_messageType = "Quorra";
    });
    on(SHOW_CONCEPTSEARCH_OFFLINE_MSG, [this] {
        offerOnline();
        m_messageType = "Concept Search";
    });
    on(app::SharedActions::CHANGE_CLASS_OFFLINE, &This::changeClassOffline);
    on(GO_OFFLINE, [this] { goOffline(true); });
    on(GO_ONLINE, &This::goOnline);
    on(CANCEL_SWITCH_ONLINE, &This::cancelGoOnline);
    on(app::SharedActions::LOST_CONNECTION_MSG, &This::lostConnection);
    on(SHOW_TO_OFFLINE_MSG, &This::offerOffline);
    on(SHOW_PAGE_FAILED_MSG,
       [this] { show(text("Error"), text("We_have_come_across_an_error_with_internet")); });
    on(SHOW_TO_ONLINE_MSG, &This::offerOnline);
    // The same switch as GO_OFFLINE, but reported as caused by the connection and not by the
    // student.
    on(SWITCH_ONOFFLINE_BY_INTERNET, [this] { goOffline(false); });
    on(CANCEL_DOWNLOAD_SWITCH_ONLINE, [this] {
        // The type is set here, before the report reads it, or the report would name the last
        // message this class showed.
        m_messageType = "Download Activity";
        cancelGoOnline();
    });
    on(DOWNLOAD_GO_ONLINE, [this] {
        m_messageType = "Download Activity";
        goOnline();
    });
}

// Online, the message has no buttons of its own, so closing it reports nothing. Offline,
// "Go_Online" appears only if there is a connection and the sign-in was not by SSO.
void NavigationMessageController::showWeeklyPoints(bool isOffline)
{
    m_messageType = "Weekly Point";
    const QString title = text("Weekly_Points");
    if (!isOffline)
        return show(title,
                    text("These_are_your_weekly_points__If_you_earn_one_thousand_points_in_a_week__you_"
                         "will_earn_a_certificate"));
    // The password that would be sent is missing after a sign-in by the school's page.
    if (isNoConnection() || isSSO())
        return show(title, text("WeeklyPoint_Offline_Msg"), {button("Cancel", CANCEL_SWITCH_ONLINE)});
    show(title, text("OfflinePointMsg"),
         {button("Cancel", CANCEL_SWITCH_ONLINE), button("Go_Online", GO_ONLINE)});
}

// Without a connection, "Close" carries no action and no cancelled switch is reported, since none
// was on offer. With a connection and SSO no message appears.
void NavigationMessageController::changeClassOffline()
{
    m_messageType = "Change Class";
    const QString title = text("Connection_Title");
    const QString reason = text("OfflineSwitchClassMsg");
    if (isNoConnection())
        show(title, reason, {button("Close")});
    else if (!isSSO())
        show(title, reason, {button("Close", CANCEL_SWITCH_ONLINE), button("Go_Online", GO_ONLINE)});
}

// Here "Close" is reported as a cancelled switch even without a connection, unlike in
// changeClassOffline. With a connection and SSO nothing is shown, though m_messageType has
// changed.
void NavigationMessageController::offerOnline()
{
    m_messageType = "Go to Online";
    const QString title = text("Connection_Title");
    if (isNoConnection())
        show(title, text("Current_Offline_Msg"), {button("Close", CANCEL_SWITCH_ONLINE)});
    else if (!isSSO())
        show(title, text("Go_Online_Msg"),
             {button("Close", CANCEL_SWITCH_ONLINE), button("Go_Online", GO_ONLINE)});
}

void NavigationMessageController::offerOffline()
{
    m_messageType = "Go To Offline";
    show(text("Connection_Title"), text("Go_Offline_Msg"),
         {button("Close", CANCEL_SWITCH_ONLINE), button("Work_Offline", GO_OFFLINE)});
}

// Leaves m_messageType as it was, as no button here leads to a report.
void NavigationMessageController::lostConnection()
{
    show(text("No_Internet"), text("You_are_not_connected_to_the_internet_Please_connect_and_try_again"));
}

void NavigationMessageController::goOffline(bool byStudent)
{
    QVariantMap report{{"type", byStudent ? "switch offline" : "lost internet switch offline"},
                       {"hasInternet", !isNoConnection()}};
    // After a lost connection the stored type would belong to some earlier message, so it is left
    // out of the report.
    if (byStudent)
        report.insert("messageType", m_messageType);
    runCommander(LOG_USAGE, Usage::SWITCH_CONNECTION, report);
    // Drops one waiting pop-up, not all. After a button press, closing the message may already
    // have brought up the one before it.
    runCommander(PopupActions::CLEAR_QUEUED_POPUP_MSG);
    runCommander(storage::OfflineActions::ENABLE_OFFLINE_TIMEOUT, true);
    runCommander(app::SharedActions::SWITCH_TO_OFFLINE, true);
}

// The connection is probed again only for the report; the switch is asked for whatever the answer,
// even if the connection went after the message appeared.
void NavigationMessageController::goOnline()
{
    runCommander(LOG_USAGE, Usage::SWITCH_CONNECTION,
                 QVariantMap{{"messageType", m_messageType},
                             {"type", "switch online"},
                             {"hasInternet", !isNoConnection()}});
    runCommander(PopupActions::CLEAR_QUEUED_POPUP_MSG);
    runCommander(storage::OfflineActions::SWITCH_ONLINE);
}

// Only reports; the working mode stays as it is.
void NavigationMessageController::cancelGoOnline()
{
    runCommander(LOG_USAGE, Usage::CANCEL_SWITCH_CONNECTION,
                 QVariantMap{{"messageType", m_messageType}, {"hasInternet", !isNoConnection()}});
}

} // namespace messages
