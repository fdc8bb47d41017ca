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
    Farewell(std::unique_ptr<web::View> web, const QUrl& address, values::Clock& clock)
        : QObject(QCoreApplication::instance())
        , m_web(std::move(web))
        , m_limit(clock, [this] { deleteLater(); })
    {
        m_web->mayNavigate = isWebAddress;
        connect(m_web.get(), &web::View::loaded, this, &QObject::deleteLater);
        connect(m_web.get(), &web::View::failed, this, &QObject::deleteLater);
        m_web->load(address);
        m_limit.start(LongestSignOut);
    }

private:
    std::unique_ptr<web::View> m_web;
    values::Timer m_limit;
};

SSOLoginView::SSOLoginView(web::Browser& browser, values::Clock& clock, app::Commander& commander,
                           const QVariantMap& settings, bool savePassword)
    : m_clock(clock)
    , m_commander(&commander)
    , m_settings(settings)
    , m_savePassword(savePassword)
    , m_search(settings.value("TokenKeyStart").toString())
    , m_web(savePassword ? browser.makeView() : browser.makePrivateView())
    , m_signOutLimit(clock, [this] { cleanUp(); })
{
    m_web->mayNavigate = [this](const QUrl& address) { return follow(address); };
    connect(m_web.get(), &web::View::addressChanged, this, &SSOLoginView::follow);
    connect(m_web.get(), &web::View::loaded, this, &SSOLoginView::pageLoaded);
    connect(m_web.get(), &web::View::failed, this, &SSOLoginView::pageLoaded);
}

SSOLoginView::~SSOLoginView() = default;

void SSOLoginView::createSSOWebView(const QRectF& area)
{
    m_web->setVisible(false);
    m_web->setRectangle(area);
    m_commander->run(SHOW_BUSY_CURSOR, true);
}

void SSOLoginView::load(const QString& url)
{
    if (!isWebAddress(QUrl(url)))
        return;
    const qint64 now = m_clock.now().toMSecsSinceEpoch();
    if (!m_savePassword)
        m_signOutAddress = signOutAddress(m_settings, url, now);
    m_web->load(QUrl(signInAddress(url, m_savePassword, now)));
}

bool SSOLoginView::follow(const QUrl& address)
{
    if (m_state != State::Watching)
        return isWebAddress(address);
    const QString token = m_search.find(address);
    if (token.isEmpty())
        return isWebAddress(address);
    m_state = State::SigningOut;
    // The browser is in the middle of something.
    QMetaObject::invokeMethod(
        this, [this, token] { values::fromEventLoop([&] { tokenFound(token); }); }, Qt::QueuedConnection);
    return false;
}

void SSOLoginView::pageLoaded()
{
    if (m_state != State::Watching)
        return;
    m_web->setVisible(true);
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
    m_web->stop();
    m_web->setVisible(false);
    connect(m_web.get(), &web::View::loaded, this, &SSOLoginView::cleanUp);
    connect(m_web.get(), &web::View::failed, this, &SSOLoginView::cleanUp);
    m_web->load(QUrl(m_signOutAddress));
    m_signOutLimit.start(LongestSignOut);
}

bool SSOLoginView::cleanUp()
{
    if (m_state == State::Closed)
        return false;
    m_state = State::Closed;
    m_signOutLimit.stop();
    m_web->disconnect(this);
    m_web->mayNavigate = nullptr;
    m_web->setVisible(false);
    if (isWebAddress(QUrl(m_signOutAddress)))
        new Farewell(std::move(m_web), QUrl(m_signOutAddress), m_clock);
    else
        m_web.release()->deleteLater(); // it may be telling of its page right now
    const QPointer<app::Commander> commander = m_commander;
    if (commander) {
        commander->run(SHOW_BROWSER_BG, false, true);
        commander->run(SHOW_BUSY_CURSOR, false);
    }
    return true;
}

} // namespace login
