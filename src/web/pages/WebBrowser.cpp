/*
 * Shows one web page and keeps it on the address where its first load ended. Until that load is
 * done the page is hidden under a busy cursor and may be redirected; from then on m_isHolding
 * refuses navigation, and address changes that happen all the same are undone a limited number of
 * times. Each load starts this cycle anew, and hiding destroys the view.
 */
#include "web/pages/WebBrowser.h"

#include "app/actions/WebBrowserActions.h"
#include "platform/net/Address.h"

namespace webpages {

using namespace app::WebBrowserActions;

// A page that goes elsewhere again and again by itself would never be seen.
static constexpr int mostRestores = 3;

WebBrowser::WebBrowser(web::Browser& browser)
    : m_browser(browser)
{
}

void WebBrowser::registerLocalCommanderActions(app::Commander& commander)
{
    commander.registerAction(SHOW_BROWSER, this, &WebBrowser::showPage);
    commander.registerAction(HIDE_BROWSER, this, &WebBrowser::hidePage);
    commander.registerAction(INITIALIZE, this, &WebBrowser::initialize);
}

void WebBrowser::makeView()
{
    m_web = m_browser.makePrivateView();
    m_web->setRectangle(m_area);
    // On its way to its first showing the page may be sent on by its host.
    m_web->mayNavigate = [this](const QUrl& address) { return !m_isHolding && net::isWebAddress(address); };
    QObject::connect(m_web.get(), &web::View::loaded, m_web.get(), [this] { pageLoaded(); });
    QObject::connect(m_web.get(), &web::View::failed, m_web.get(), [this] { setPageShown(true); });
    QObject::connect(m_web.get(), &web::View::addressChanged, m_web.get(),
                     [this](const QUrl& address) { addressChanged(address); });
}

void WebBrowser::showPage(const QString& address, const QString& second)
{
    const QUrl page(address);
    // A second argument, an address that is not of the web, or the page already asked for leaves
    // everything as it is.
    if (!second.isEmpty() || !net::isWebAddress(page) || (m_web && m_web->requestedAddress() == page))
        return;
    if (!m_web)
        makeView();
    load(page);
}

void WebBrowser::load(const QUrl& page)
{
    // Cleared before the load, or mayNavigate would refuse its redirects.
    m_isHolding = false;
    m_restores = 0;
    m_requestedAddress = page;
    setPageShown(false);
    m_web->load(page);
}

void WebBrowser::setPageShown(bool isShown)
{
    m_web->setVisible(isShown);
    runCommander(SHOW_BUSY_CURSOR, !isShown);
}

void WebBrowser::pageLoaded()
{
    // Only the first load to finish settles the address to hold, redirects included. Loads that
    // end while holding leave it alone.
    if (!std::exchange(m_isHolding, true))
        m_requestedAddress = m_web->address();
    setPageShown(true);
}

// A jump within the page is none.
static bool isSamePage(const QUrl& one, const QUrl& other)
{
    return one.adjusted(QUrl::RemoveFragment) == other.adjusted(QUrl::RemoveFragment);
}

void WebBrowser::addressChanged(const QUrl& address)
{
    if (!m_isHolding)
        return;
    if (isSamePage(address, m_requestedAddress))
        return setPageShown(true);
    // The count reads 0, 1 and 2 for the first three changes, which are undone; the fourth reads 3
    // and is left.
    if (m_restores++ >= mostRestores)
        return;
    setPageShown(false);
    // Where there is no step back in the history, the held address is loaded instead.
    if (!m_web->goBack())
        m_web->load(m_requestedAddress);
}

void WebBrowser::initialize(const QRectF& area)
{
    m_area = area;
    if (!m_web)
        return;
    m_web->setRectangle(m_area);
    // Starts again from the address first asked for, not from the one it was redirected to.
    if (!m_web->address().isEmpty())
        load(m_web->requestedAddress());
}

void WebBrowser::hidePage()
{
    m_web.reset();
}

void WebBrowser::cleanUp()
{
    hidePage();
    ComponentBaseClass::cleanUp();
}

} // namespace webpages
