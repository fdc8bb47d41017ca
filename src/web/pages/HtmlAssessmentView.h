#pragma once

#include "app/Orvendel/ScheduledChallenges.h"
#include "app/communication/util/ComponentBaseClass.h"
#include "webview/stageviewOrvendel.h"

namespace webpages {

// A scheduled assessment: a page over the whole application, one for each opening. The page ends it; the back
// key, and a page that cannot be had, lead out too.
class HtmlAssessmentView : public webview::stageviewOrvendel, public app::ComponentBaseClass
{
    Q_OBJECT

public:
    HtmlAssessmentView(std::unique_ptr<web::View> page, const display::DisplayObject& applicationView);

    void loadAssessment(const app::wire::EmberwingScheduledChallengeInfo& assessment,
                        const QString& sessionToken, const QString& assessmentAddress);

    // Leaves the assessment and has the class refreshed; false when that was done before.
    bool back();
    // Closes the page without a word; false when it was closed before.
    bool close();

signals:
    // Nothing of the page is needed any more. It must not be destroyed before control returns.
    void closed();

private:
    void addCallbacks();
    void giveUp();

    bool m_isOpen = true;
};

} // namespace webpages
