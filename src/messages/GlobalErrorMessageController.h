#pragma once

#include "app/communication/IFramework.h"
#include "messages/ParentMessageController.h"

namespace messages {

// Deals with remote calls that failed. One that was lost although there is a connection is sent again, a few
// times, until it is given up. Those that met an ended session wait for the next one, and are then sent in
// their order and with its token, save answers that another call brings along.
class GlobalErrorMessageController : public ParentMessageController
{
public:
    static constexpr int MAXRECALLTIMES = 3;
    // Over all operations, without any answer: two calls that fail in turn would go on for ever.
    static constexpr int MostResendsWithoutAnswer = 12;

    GlobalErrorMessageController(NetworkProbe isNetworkAvailable, const app::MainConfigModel& config,
                                 app::IFramework& service);

    // They belong to a session that is over.
    void forgetCalls();

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    using Call = app::FrameworkFaultEvent;

    void recordFailure(const Call& call);
    void signedIn(bool isOffline, const QString& userName, const QString& token, bool isReActivate);
    void noInternetConnectMsg(bool isLoginView, const QString& userName, const QString& detail,
                              bool mayResend, const QString& operation, bool hadToken);
    void reActivateSession(const QString& token);
    void serviceSucceeded(const QString& method);
    void answersAccepted(const app::FrameworkResultEvent& event);
    void giveUp(const QString& operation);
    void tellPlayer(Call call);
    void resetServiceRecall();
    bool areResendsUsedUp() const;
    void resend(const Call& call);
    void sendAgain(const Call& call, const QString& token);
    void showUnknownError(const QString& detail);
    void showCrushReport(const QString& details);
    void showError(const QString& titleKey, const QString& code, const QString& textKey,
                   const QString& detail, const MessageButtons& buttons = {});

    app::IFramework& m_service;
    std::optional<Call> m_lostCall;
    QList<Call> m_callsOfEndedSession;
    QVariantList m_acceptedSubmission; // the arguments of the last one
    QString m_repeatServiceCallName;
    int m_repeatCounter = 0;
    int m_resendsWithoutAnswer = 0;
};

} // namespace messages
