#pragma once

#include "app/communication/FrameworkEvents.h"
#include "platform/values/Clock.h"
#include "storage/OfflineTimeoutController.h"
#include "storage/SynchronizeDataController.h"

namespace shell {

struct Core;

// A student's session, from the sign-in to the sign-out: their name, token and results store, and the way
// from working offline to working online. That way ends when the student's data come from the service, or
// back offline when a call on it is given up.
//
// Of an ended session, a lost connection and a failed service this class hears first, and has the student
// told; then those who sent the call.
//
// SharedActions::SWITCH_TO_OFFLINE alone changes the working mode. The configuration alone keeps it, for
// those who ask, and whoever shows something else by it handles the same action.
class StudentSession : public app::ComponentBaseClass
{
public:
    struct StudentArea
    {
        std::function<QString()> viewType; // empty while there is no student area
        std::function<void()> open;        // or ask for its data again
    };
    StudentSession(const Core& core, StudentArea area);

    // The store of the signed-in student; none before the first sign-in.
    std::shared_ptr<storage::OfflineMobileDataController> results() const
    {
        return m_sync ? m_sync->results() : nullptr;
    }

    void cleanUp() override;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    void signedIn(bool isOffline, const QString& userName, const QString& token, bool isReActivate);
    void signedInOnline(const QString& token);
    void goOn(bool isOffline, const QString& token);
    void setUpUser();

    void goingOnline();
    void dataArrived();
    void stayOffline();

    void serviceFailed(const QVariantList& arguments);
    void sessionEnded(const QString& operation, const QString& textForProviders, const QString& text);
    void serviceSucceeded(const QString& method);

    const Core& m_core;
    StudentArea m_area;
    storage::OfflineTimeoutController m_offlineTimeout;
    std::shared_ptr<storage::OfflineDataBase> m_database;
    std::unique_ptr<storage::SynchronizeDataController> m_sync;
    values::Timer m_offlineOpening;
    bool m_isGoingOnline = false;
};

} // namespace shell
