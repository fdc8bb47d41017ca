/*
 * Opens and closes the frame around a web page, while the commander is told where the page goes
 * and when it ends. m_page remembers which page is open, so that close() sends the matching
 * command. Whenever the frame opens or its visibility is set, panelsEnabled tells the listeners
 * whether the panels behind it may be used.
 */
#include "login/view/PageFrame.h"

#include "app/actions/LoginActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/WebBrowserActions.h"
#include "platform/style/Texts.h"

namespace login {

using namespace app::LoginActions;
using namespace app::WebBrowserActions;

PageFrame::PageFrame()
{
    setVisible(false);
    connect(&closeBtn(), &DisplayObject::pressed, this, &PageFrame::close);
    titleBox().setTouchable(true);
    connect(&titleBox(), &DisplayObject::pressed, this, [this] {
        if (m_page == Page::Terms && m_commander)
            m_commander->run(LAUNCH_TERMS_CONDITIONS);
    });
}

void PageFrame::setCommander(app::Commander* commander)
{
    // The old commander must let go of this object's actions before the new one takes them.
    if (m_commander)
        m_commander->clear(this);
    m_commander = commander;
    if (!commander)
        return;
    commander->registerAction(SHOW_BROWSER_BG, this, &PageFrame::showWebViewBG);
    commander->registerAction(SHOW_BUSY_CURSOR, this, &PageFrame::showBusyLoader);
}

void PageFrame::open(Page page, const QString& title)
{
    m_page = page;
    setDisplayTitle(title);
    setVisible(true);
    // Lays the frame out now, because the callers read areaOnStage() straight afterwards.
    validateNow();
    emit panelsEnabled(false);
}

void PageFrame::openTerms()
{
    open(Page::Terms, style::text("TermsAndConditionsTitle"));
    // INITIALIZE runs once. Without a commander the flag stays false, so a later opening can still
    // send it.
    if (!m_commander || std::exchange(m_isBrowserPlaced, true))
        return;
    m_commander->run(INITIALIZE, areaOnStage());
}

void PageFrame::openProvider(const Provider& provider)
{
    open(Page::Provider, provider.label);
    if (m_commander)
        m_commander->run(app::SharedActions::OPEN_SSO_LOGIN_VIEW, provider.url, provider.settings,
                         provider.keepSignedIn, areaOnStage());
}

bool PageFrame::close()
{
    // Cleared before any command runs, so a second close() arriving meanwhile returns false.
    const Page page = std::exchange(m_page, Page::None);
    if (page == Page::None)
        return false;
    if (m_commander && page == Page::Terms)
        m_commander->run(CLOSE_TERMS_CONDITIONS);
    if (m_commander && page == Page::Provider)
        m_commander->run(app::SharedActions::CLOSE_SSO_LOGIN_VIEW);
    showWebViewBG(false, true);
    return true;
}

void PageFrame::showWebViewBG(bool visible, bool enablePanels)
{
    // The commander can hide the frame too; close() then has nothing left to end.
    if (!visible)
        m_page = Page::None;
    setVisible(visible);
    emit panelsEnabled(enablePanels);
}

} // namespace login
