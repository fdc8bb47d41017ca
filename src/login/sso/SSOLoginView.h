#pragma once

#include "app/communication/util/Commander.h"
#include "login/sso/TokenAddress.h"
#include "platform/values/Clock.h"
#include "webview/WebViewBridge.h"

#include <QPointer>

namespace login {

// An identity provider's sign-in page, laid over the login screen. It watches where the page goes; the first
// address that holds a session token signs the student in, and out of the provider's pages again unless they
// are to be remembered. One for each press on a provider's button.
class SSOLoginView : public QObject
{
    Q_OBJECT

public:
    SSOLoginView(web::Browser& browser, values::Clock& clock, app::Commander& commander,
                 const QVariantMap& settings, bool savePassword);
    ~SSOLoginView() override;

    // In points of the stage.
    void createSSOWebView(const QRectF& area);
    void load(const QString& url);
    // Also lets the sign-in page hand over the token, or close itself, by calls of the page bridge:
    // "userToken" with the token, and "exit".
    void addCallbacks();
    // Closes the page; false when that was done before.
    bool cleanUp();

private:
    enum class State { Watching, SigningOut, Closed };

    bool follow(const QUrl& address);
    void takeToken(const QString& token);
    void pageLoaded();
    void tokenFound(const QString& token);
    void signOut();

    values::Clock& m_clock;
    QPointer<app::Commander> m_commander;
    QVariantMap m_settings;
    bool m_savePassword;
    TokenSearch m_search;
    QString m_signOutAddress;
    std::unique_ptr<webview::WebViewBridge> m_page;
    values::Timer m_signOutLimit;
    State m_state = State::Watching;
};

} // namespace login
