/*
 * Passes the messages of the derived controllers on as SHOW_MSG_BOX actions, so that they need not
 * know who shows them.
 */
#include "messages/ParentMessageController.h"

#include "app/logging/Log.h"

namespace messages {

ParentMessageController::ParentMessageController(NetworkProbe isNetworkAvailable,
                                                 const app::MainConfigModel& config)
    : m_isNetworkAvailable(std::move(isNetworkAvailable))
    , m_config(config)
{
}

void ParentMessageController::show(const QString& title, const QString& text, const MessageButtons& buttons)
{
    // The action takes the text before the title, the reverse of this method.
    runCommander(PopupActions::SHOW_MSG_BOX, text, title, buttons);
}

QString ParentMessageController::appendTitleErrorCode(const QString& title, const QString& code)
{
    if (code.isEmpty())
        return title;
    // Code "E5" with title "Error" gives "[QA Notice]: Error E5 Error".
    if (app::isQAEnvironment())
        return "[QA Notice]: Error " + code + ' ' + title;
    app::error("ErrorID: [" + code + ']', "mobile wf error");
    return title;
}

} // namespace messages
