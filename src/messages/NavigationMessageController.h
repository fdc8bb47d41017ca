#pragma once

#include "messages/ParentMessageController.h"

namespace messages {

// The messages about working online or offline, and what follows from their buttons: only here does a student
// change the working mode.
class NavigationMessageController : public ParentMessageController
{
public:
    using ParentMessageController::ParentMessageController;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    void showWeeklyPoints(bool isOffline);
    void changeClassOffline();
    void offerOnline();
    void offerOffline();
    void lostConnection();
    void goOffline(bool byStudent);
    void goOnline();
    void cancelGoOnline();

    QString m_messageType; // of the last message, for the usage report
};

} // namespace messages
