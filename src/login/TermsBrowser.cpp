/*
 * Opens a web view over the area given by INITIALIZE, which therefore has to come before
 * SHOW_BROWSER. The view stays hidden behind a busy cursor until its page has loaded or failed,
 * and HIDE_BROWSER destroys it.
 */
#include "login/TermsBrowser.h"

#include "app/actions/WebBrowserActions.h"
#include "login/sso/TokenAddress.h"

namespace login {

using namespace app::WebBrowserActions;

TermsBrowser::TermsBrowser(web::Browser& browser, ToWindow toWindow)
    : m_browser(browser)
    , m_toWindow(std::move(toWindow))
{
}

void TermsBrowser::registerLocalCommanderActions(app::Commander& commander)
{
    commander.registerAction(SHOW_BROWSER, this, &TermsBrowser::showPage);
    commander.registerAction(HIDE_BROWSER, this, &TermsBrowser::hidePage);
    commander.registerAction(INITIALIZE, this, &TermsBrowser::initialize);
}

void TermsBrowser::showPage(const QString& address)
{
    // A page already open stays as it is until it is hidden.
    if (m_web || !isWebAddress(QUrl(address)))
        return;
    m_web = m_browser.makeView();
    m_web->mayNavigate = [](const QUrl&) { return false; };
    m_web->setVisible(false);
    m_web->setRectangle(m_toWindow(m_area));
    // The view is also the context object, so destroying it ends both connections.
    QObject::connect(m_web.get(), &web::View::loaded, m_web.get(), [this] { pageIsThere(); });
    QObject::connect(m_web.get(), &web::View::failed, m_web.get(), [this] { pageIsThere(); });
    runCommander(SHOW_BUSY_CURSOR, true);
    m_web->load(QUrl(address));
}

void TermsBrowser::pageIsThere()
{
    m_web->setVisible(true);
    runCommander(SHOW_BUSY_CURSOR, false);
}

void TermsBrowser::hidePage()
{
    m_web.reset();
}

} // namespace login
