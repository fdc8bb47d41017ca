#include "login/sso/SSOLoginView.h"

#include "app/actions/SharedActions.h"
#include "app/actions/WebBrowserActions.h"
#include "platform/net/Address.h"
#include "platform/values/EventLoopEntry.h"

#include <QCoreApplication>

namespace login {

using namespace app::WebBrowserActions;
using net::isWebAddress;

// A sign-out page that fails or is never done must not hold up anyone.
static constexpr qint64 LongestSignOut = 15'000;

// Loads the provider's sign-out page out of sight and then deletes itself, whoever is gone by then.
class Farewell : public QObject
{
public:
    Farewell(std::unique_ptr<webview::WebViewBridge> page, const QUrl& address, values::Clock& clock)
        : QObject(QCoreApplication::instance())
        , m_page(std::move(page))
        , m_limit(clock, [this] { deleteLater(); })
    {
        web::View& web = m_page->view();
        m_page->mayOpen = isWebAddress;
        connect(&web, &web::View::loaded, this, &QObject::deleteLater);
        connect(&web, &web::View::failed, this, &QObject::deleteLater);
        web.load(address);
        m_limit.start(LongestSignOut);
    }

private:
    std::unique_ptr<webview::WebViewBridge> m_page;
    values::Timer m_limit;
};

SSOLoginView::SSOLoginView(web::Browser& browser, values::Clock& clock, app::Commander& commander,
                           const QVariantMap& settings, bool savePassword)
    : m_clock(clock)
    , m_commander(&commander)
    , m_settings(settings)
    , m_savePassword(savePassword)
    , m_search(settings.value("TokenKeyStart").toString())
    , m_page(std::make_unique<webview::WebViewBridge>(savePassword ? browser.makeView()
                                                                   : browser.makePrivateView()))
    , m_signOutLimit(clock, [this] { cleanUp(); })
{
    m_page->mayOpen = [this](const QUrl& address) { return follow(address); };
    web::View& web = m_page->view();
    web.followsNewWindows = true;
    connect(&web, &web::View::addressChanged, this, &SSOLoginView::follow);
    connect(&web, &web::View::loaded, this, &SSOLoginView::pageLoaded);
    connect(&web, &web::View::failed, this, &SSOLoginView::pageLoaded);
}

SSOLoginView::~SSOLoginView() = default;

void SSOLoginView::createSSOWebView(const QRectF& area)
{
    m_page->view().setVisible(false);
    m_page->view().setRectangle(area);
    m_commander->run(SHOW_BUSY_CURSOR, true);
}

void SSOLoginView::load(const QString& url)
{
    if (!isWebAddress(QUrl(url)))
        return;
    const qint64 now = m_clock.now().toMSecsSinceEpoch();
    if (!m_savePassword)
        m_signOutAddress = signOutAddress(m_settings, url, now);
    m_page->view().load(QUrl(signInAddress(url, m_savePassword, now)));
}

// The page may outlive this view by its sign-out.
void SSOLoginView::addCallbacks()
{
    m_page->registerHandler("userToken", [view = QPointer(this)](const QVariantList& arguments) {
        if (view)
            view->takeToken(arguments.value(0).toString());
        return QVariant();
    });
    m_page->registerHandler("exit", [view = QPointer(this)](const QVariantList&) {
        if (view)
            view->cleanUp();
        return QVariant();
    });
}

bool SSOLoginView::follow(const QUrl& address)
{
    if (m_state != State::Watching)
        return isWebAddress(address);
    const QString token = m_search.find(address);
    if (token.isEmpty())
        return isWebAddress(address);
    takeToken(token);
    return false;
}

void SSOLoginView::takeToken(const QString& token)
{
    if (m_state != State::Watching || token.isEmpty())
        return;
    m_state = State::SigningOut;
    // The browser is in the middle of something.
    QMetaObject::invokeMethod(
        this, [this, token] { values::fromEventLoop([&] { tokenFound(token); }); }, Qt::QueuedConnection);
}

void SSOLoginView::pageLoaded()
{
    if (m_state != State::Watching)
        return;
    m_page->view().setVisible(true);
    if (m_commander)
        m_commander->run(SHOW_BUSY_CURSOR, false);
}

void SSOLoginView::tokenFound(const QString& token)
{
    if (m_state == State::Closed || !m_commander)
        return;
    const QPointer<app::Commander> commander = m_commander;
    if (m_signOutAddress.isEmpty()) {
        cleanUp();
    } else {
        signOut();
        commander->run(SHOW_BROWSER_BG, false, false);
    }
    commander->run(app::SharedActions::LOGIN_WITH_TOKEN, token);
}

void SSOLoginView::signOut()
{
    web::View& web = m_page->view();
    web.stop();
    web.setVisible(false);
    connect(&web, &web::View::loaded, this, &SSOLoginView::cleanUp);
    connect(&web, &web::View::failed, this, &SSOLoginView::cleanUp);
    web.load(QUrl(m_signOutAddress));
    m_signOutLimit.start(LongestSignOut);
}

bool SSOLoginView::cleanUp()
{
    if (m_state == State::Closed)
        return false;
    m_state = State::Closed;
    m_signOutLimit.stop();
    m_page->view().disconnect(this);
    m_page->mayOpen = nullptr;
    m_page->view().setVisible(false);
    if (isWebAddress(QUrl(m_signOutAddress)))
        new Farewell(std::move(m_page), QUrl(m_signOutAddress), m_clock);
    else
        m_page.release()->deleteLater(); // it may be telling of its page right now
    const QPointer<app::Commander> commander = m_commander;
    if (commander) {
        commander->run(SHOW_BROWSER_BG, false, true);
        commander->run(SHOW_BUSY_CURSOR, false);
    }
    return true;
}

} // namespace login
