/*
 * Loads the match page hidden, uncovers it when it can be seen, and turns the page's calls into
 * commander actions. The state guides this: loadURL() sets Prepare, pageLoaded() Success, and
 * pageFailed() and reset() Failed. Class and token are kept here and sent on in Success, so they
 * can be set before the page is there.
 */
#include "web/pages/HtmlQuorraView.h"

#include "app/actions/HeaderActions.h"
#include "app/actions/SharedActions.h"
#include "web/pages/QuorraParentActionEnum.h"

#include <cmath>

namespace webpages {

using namespace QuorraParentActionEnum;
using app::SharedActions::SHOW_BUSY_CURSOR;

HtmlQuorraView::HtmlQuorraView(std::unique_ptr<web::View> page, const display::DisplayObject& applicationView,
                               QSizeF size)
    : stageviewOrvendel(std::move(page), size)
{
    setVisible(false);
    placeOver(applicationView);
    addCallbacks();
    connect(&bridge().view(), &web::View::loaded, this, &HtmlQuorraView::pageLoaded);
    // A page of which a part never comes is never reported as loaded.
    connect(&bridge(), &webview::WebViewBridge::deviceReady, this, &HtmlQuorraView::pageLoaded);
    // The page is shown early here, but the state stays Prepare: class and token wait for
    // pageLoaded().
    connect(&bridge(), &webview::WebViewBridge::domLoaded, this, [this] {
        if (m_state == LoadingState::Prepare)
            uncover();
    });
    connect(&bridge().view(), &web::View::failed, this, &HtmlQuorraView::pageFailed);
}

void HtmlQuorraView::registerLocalCommanderActions(app::Commander& commander)
{
    commander.registerAction(app::SharedActions::UPDATE_CONNECTION_INDICATOR, this,
                             &HtmlQuorraView::connectionChanged);
}

void HtmlQuorraView::addCallbacks()
{
    const auto add = [this](const QString& name, auto handler) {
        bridge().registerHandler(name, [handler](const QVariantList& arguments) {
            handler(arguments);
            return QVariant();
        });
    };
    add("trace", [](const QVariantList&) {});
    add("exit", [this](const QVariantList&) { runCommander(BACKTOSTUDENT); });
    add("exitNoRefresh", [this](const QVariantList&) { runCommander(BACKTOSTUDENT, false); });
    add("appendWeeklyPoints", [this](const QVariantList& arguments) {
        // Without an argument value(0) gives an invalid QVariant rather than reading past the end.
        // Infinity and NaN count as 0 points.
        const double points = amf::toNumber(arguments.value(0));
        runCommander(app::SharedActions::APPEND_WEEKLY_POINT, std::isfinite(points) ? points : 0);
    });
}

void HtmlQuorraView::setClassId(int classId)
{
    m_classId = classId;
    if (m_state == LoadingState::Success)
        bridge().call("classId", {classId});
}

void HtmlQuorraView::setUserToken(const QString& token)
{
    m_userToken = token;
    if (m_state == LoadingState::Success)
        bridge().call("userToken", {token});
}

void HtmlQuorraView::loadURL(const QString& address)
{
    m_state = LoadingState::Prepare;
    setVisible(false);
    runCommander(app::HeaderActions::HIDEHEADER);
    runCommander(SHOW_BUSY_CURSOR, true, "Preparing content");
    bridge().view().load(QUrl(address));
}

// Its pictures may still be under way.
void HtmlQuorraView::uncover()
{
    // The page may be uncovered by domLoaded first and by pageLoaded() later; the second call
    // changes nothing.
    if (isVisible())
        return;
    setVisible(true);
    runCommander(SHOW_BUSY_CURSOR, false);
}

void HtmlQuorraView::pageLoaded()
{
    if (m_state != LoadingState::Prepare) // the page has gone on by itself
        return;
    // Has to come before the two setters, which reach the page only in Success.
    m_state = LoadingState::Success;
    setClassId(m_classId);
    setUserToken(m_userToken);
    uncover();
}

void HtmlQuorraView::pageFailed()
{
    if (m_state == LoadingState::Failed)
        return;
    // Set before the actions run, so that a further failure during them returns above instead of
    // leading out twice.
    m_state = LoadingState::Failed;
    runCommander(SHOW_BUSY_CURSOR, false);
    // Comes last, as the action may destroy this object.
    runCommander(BACKTOSTUDENT, false);
}

void HtmlQuorraView::connectionChanged(bool hasConnection)
{
    // Applies in any state but Failed, so a match in progress is left too.
    if (!hasConnection)
        pageFailed();
}

void HtmlQuorraView::back()
{
    if (m_state == LoadingState::Success && bridge().isOwnPage())
        bridge().call("back");
    else
        pageFailed();
}

void HtmlQuorraView::reset()
{
    setVisible(false);
    // Only in Prepare can the busy cursor still be on. Failed also keeps late signals out:
    // pageLoaded() and domLoaded want Prepare, and pageFailed() returns at once.
    if (std::exchange(m_state, LoadingState::Failed) == LoadingState::Prepare)
        runCommander(SHOW_BUSY_CURSOR, false);
    runCommander(app::HeaderActions::SHOWHEADER);
    cleanUp();
}

} // namespace webpages
