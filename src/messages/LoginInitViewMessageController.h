#pragma once

#include "messages/ParentMessageController.h"

#include <QUrl>

namespace messages {

// The messages of the sign-in: why it failed, what to do when the last online sign-in is long ago, what
// became of the results made offline, and the notices that came with a sign-in.
class LoginInitViewMessageController : public ParentMessageController
{
public:
    LoginInitViewMessageController(NetworkProbe isNetworkAvailable, const app::MainConfigModel& config,
                                   std::function<void(const QUrl&)> openPage);

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    void loginErrorPopupMsgs(const QString& code, const QVariant& detail);
    void showFreshnessWarning(const QVariant& detail);
    void enableLoginInput();
    void offlinePasswordChanged();
    void continueLogin(bool offline);
    void waitForOnlineDetection();
    void lostConnectionLoginOnline(const QString& code);
    void showSyncFailure(const QString& textKey);
    void checkNotification(const QString& applicationUrl);
    void updateLater();
    void navigateToUrl();

    std::function<void(const QUrl&)> m_openPage;
    QString m_remainingDay;
    QString m_applicationUrl;
};

} // namespace messages
