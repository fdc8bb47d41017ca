#pragma once

#include "app/communication/IFramework.h"
#include "messages/ParentMessageController.h"

namespace messages {

// Deals with remote calls that failed. A call that was lost although there is a connection is sent again, a
// few times; one that ended with its session is sent again with the token of the next one.
class GlobalErrorMessageController : public ParentMessageController
{
public:
    static constexpr int MAXRECALLTIMES = 3;
    // Over all operations, without any answer: two calls that fail in turn would go on for ever.
    static constexpr int MostResendsWithoutAnswer = 12;

    GlobalErrorMessageController(NetworkProbe isNetworkAvailable, const app::MainConfigModel& config,
                                 app::IFramework& service);

    // The kept call belongs to a student who has left.
    void forgetFailedRequest();

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    void updateFaultEventServiceCall(const app::FrameworkFaultEvent& fault);
    void noInternetConnectMsg(bool isLoginView, const QString& userName, const QString& detail,
                              bool mayResend, const QString& operation, bool hadToken);
    void reActivateSession(const QString& token);
    void serviceSucceeded(const QString& method);
    void resetServiceRecall();
    void serviceTimeoutResend();
    void sendAgain(const app::FrameworkFaultEvent& call);
    void showUnknownError(const QString& detail);
    void showCrushReport(const QString& details);
    void showError(const QString& titleKey, const QString& code, const QString& textKey,
                   const QString& detail, const MessageButtons& buttons = {});

    app::IFramework& m_service;
    std::optional<app::FrameworkFaultEvent> m_failedCall;
    QString m_repeatServiceCallName;
    int m_repeatCounter = 0;
    int m_resendsWithoutAnswer = 0;
};

} // namespace messages
