/*
 * Shows an assessment page over the application and sees to it that it is left only once. The
 * page's "exit" call leads to back(), and a failed load or an empty address to giveUp(), which
 * adds a message first. Both end in close(), where the first call alone takes effect.
 */
#include "web/pages/HtmlAssessmentView.h"

#include "app/actions/HeaderActions.h"
#include "app/actions/MessageActions.h"

namespace webpages {

HtmlAssessmentView::HtmlAssessmentView(std::unique_ptr<web::View> page,
                                       const display::DisplayObject& applicationView)
    : stageviewOrvendel(std::move(page), applicationView.contentBounds().size())
{
    placeOver(applicationView);
    addCallbacks();
    connect(&bridge().view(), &web::View::failed, this, &HtmlAssessmentView::giveUp);
}

void HtmlAssessmentView::addCallbacks()
{
    bridge().registerHandler("trace", [](const QVariantList&) { return QVariant(); });
    bridge().registerHandler("exit", [this](const QVariantList&) {
        back();
        return QVariant();
    });
}

void HtmlAssessmentView::loadAssessment(const app::wire::EmberwingScheduledChallengeInfo& assessment,
                                        const QString& sessionToken, const QString& assessmentAddress)
{
    if (assessmentAddress.isEmpty())
        return giveUp();
    // Holds the session's token: never to be logged.
    const QString address =
        assessmentAddress + sessionToken + '/' + QString::number(assessment.ScheduledChallengeId) + "/app";
    bridge().view().load(QUrl(address));
}

void HtmlAssessmentView::giveUp()
{
    // A failure reported after closing must not bring up a message.
    if (!m_isOpen)
        return;
    runCommander(app::MessageActions::SHOW_PAGE_FAILED_MSG);
    back();
}

bool HtmlAssessmentView::close()
{
    // Cleared before closed() is emitted, so that a listener calling back in gets false.
    if (!std::exchange(m_isOpen, false))
        return false;
    setVisible(false);
    emit closed();
    return true;
}

bool HtmlAssessmentView::back()
{
    if (!close())
        return false;
    // Still uses this object after closed() was emitted, so a listener must not destroy it
    // directly.
    runCommander(app::HeaderActions::REFRESH_CLASS_CLICK);
    return true;
}

} // namespace webpages
