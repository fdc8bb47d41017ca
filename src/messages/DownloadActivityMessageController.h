/*
 * Declares the controller that answers download events with messages; it overrides the
 * registration step of its parent and adds no state of its own.
 */
#pragma once

#include "messages/ParentMessageController.h"

namespace messages {

// The messages of the activity downloads.
class DownloadActivityMessageController : public ParentMessageController
{
public:
    using ParentMessageController::ParentMessageController;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    void offerRedownload();
    void downloadFailed(int activityId, const QString& mappedCulture);
    void refuseOffline();
    void offerResume();
};

} // namespace messages
