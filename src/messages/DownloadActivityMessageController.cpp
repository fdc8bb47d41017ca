/*
 * Turns events of the activity downloads into messages, and the answers to them back into actions.
 * The shared actions that report a problem lead to the four private methods, which choose texts by
 * connection and kind of user. Their buttons carry the names of actions, most of them defined
 * here, and the handlers registered for those names log the choice, switch the view or resume the
 * list. Nothing is remembered between a message and its answer.
 */
#include "messages/DownloadActivityMessageController.h"

#include "app/actions/FlurryActions.h"
#include "app/actions/SharedActions.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "app/logging/Log.h"
#include "app/models/ViewTypeEnum.h"
#include "messages/ConnectionActions.h"

namespace messages {

using namespace app::SharedActions;
using app::FlurryActions::LOG_USAGE;
using style::text;
namespace Usage = app::FlurryLogTypeEnum;

// The buttons below carry these names, and registerLocalCommanderActions ties each of them to what
// it does.
constexpr app::ActionType<void()> CLEAR_DOWNLOAD_LIST{"CLEAR_DOWNLOAD_LIST"};
constexpr app::ActionType<void()> RESUME_DOWNLOAD_LIST{"RESUME_DOWNLOAD_LIST"};
constexpr app::ActionType<void()> REDOWNLOAD_NOW{"REDOWNLOAD_NOW"};
constexpr app::ActionType<void()> REDOWNLOAD_LATER{"REDOWNLOAD_LATER"};
constexpr app::ActionType<void()> EXIT_DOWNLOAD{"EXIT_DOWNLOAD"};

void DownloadActivityMessageController::registerLocalCommanderActions(app::Commander& commander)
{
    using This = DownloadActivityMessageController;
    const auto on = [&](const auto& action, auto handler) {
        commander.registerAction(action, this, handler);
    };
    on(REDOWNLOAD_ACTIVITY, &This::offerRedownload);
    on(DOWNLOAD_ACTIVITY_FAILED, &This::downloadFailed);
    on(OFFLINE_DOWNLOAD_ACTIVITIES_MESSAGE, &This::refuseOffline);
    on(RESUME_DOWNLOAD_ACTIVITIES_MSG, &This::offerResume);
    // Both answers to offerResume end in the same shared action: Cancel passes false, OK passes no
    // argument.
    on(CLEAR_DOWNLOAD_LIST, [this] { runCommander(RESUME_DOWNLOAD_ACTIVITIES, false); });
    on(RESUME_DOWNLOAD_LIST, [this] { runCommander(RESUME_DOWNLOAD_ACTIVITIES); });
    on(REDOWNLOAD_NOW, [this] {
        runCommander(LOG_USAGE, Usage::REDOWNLOAD_NOW);
        runCommander(SWITCH_VIEW, app::ViewTypeEnum::DOWNLOAD);
    });
    on(REDOWNLOAD_LATER, [this] {
        runCommander(LOG_USAGE, Usage::REDOWNLOAD_LATER);
        runCommander(SWITCH_VIEW, app::ViewTypeEnum::COURSE);
    });
    on(EXIT_DOWNLOAD, [this] { runCommander(SWITCH_VIEW, app::ViewTypeEnum::COURSE); });
}

void DownloadActivityMessageController::offerRedownload()
{
    show(text("Try_Again"),
         text("We_have_come_across_a_problem_with_this_activity__Please_update_again_to_continue"),
         {button("Later", REDOWNLOAD_LATER), button("Update_Now", REDOWNLOAD_NOW)});
}

void DownloadActivityMessageController::downloadFailed(int activityId, const QString& mappedCulture)
{
    // Only the words depend on the connection; nothing is tried again here.
    QString reason = text(isNoConnection() ? "We_have_come_across_an_error_downloading"
                                           : "One_of_the_files_on_our_server_is_missin");
    // Testers also see which activity failed. An id of 0 or less adds nothing, not even the
    // culture code.
    if (app::isQAEnvironment() && activityId > 0)
        reason += "\n === [QA Notice] ===\n activity id is " + QString::number(activityId) +
                  "\n mapped culture code is " + mappedCulture;
    show(text("Download_Failed"), reason);
}

void DownloadActivityMessageController::refuseOffline()
{
    // Without a connection, going online cannot be offered, so this case comes first. With one,
    // the student may choose to go online, but an SSO user gets no message at all.
    if (isNoConnection())
        show(text("No_Internet"), text("You_are_not_connected_to_the_internet_Please_connect_and_try_again"),
             {button("Close", EXIT_DOWNLOAD)});
    else if (!isSSO())
        show(text("OfflineDownloadTitle"), text("OfflineDownloadMessage"),
             {button("Close", ConnectionActions::CANCEL_DOWNLOAD_SWITCH_ONLINE),
              button("Go_Online", ConnectionActions::DOWNLOAD_GO_ONLINE)});
}

void DownloadActivityMessageController::offerResume()
{
    show(text("ResumeDownloadTitle"), text("ResumeDownloadMessage"),
         {button("Cancel", CLEAR_DOWNLOAD_LIST), button("OK", RESUME_DOWNLOAD_LIST)});
}

} // namespace messages
