/*
 * Joins the parts that show web content to the shell: the browser, Quorra, the concept search and
 * assessment pages. Three of them are created directly as the shell's types, while an assessment
 * needs the adapter here, because its view can close itself while the shell still holds the page.
 */
#include "app/models/MainConfigModel.h"
#include "main/application/joining/Joining.h"
#include "shell/MainNavigatorView.h"
#include "web/dictionary/ConceptSearchNavController.h"
#include "web/pages/HtmlAssessmentView.h"
#include "web/pages/QuorraNavController.h"
#include "web/pages/WebBrowser.h"

namespace application {

class AssessmentPage : public shell::IWebPage
{
public:
    AssessmentPage(const shell::Core& core, const app::wire::EmberwingScheduledChallengeInfo& assessment)
        : m_view(std::make_unique<webpages::HtmlAssessmentView>(core.surroundings.browser.makeStudentView(),
                                                                core.view))
    {
        // The signal comes from the view itself, so it is not deleted inside its own call: release
        // empties the pointer and deleteLater leaves the deletion to the event loop.
        QObject::connect(m_view.get(), &webpages::HtmlAssessmentView::closed, m_view.get(),
                         [this] { m_view.release()->deleteLater(); });
        // The commander is set before loading starts, so it is there for whatever the loading
        // leads to.
        m_view->setCommander(&core.commander);
        m_view->loadAssessment(assessment, core.config.userToken(), core.config.assessmentUrl());
    }

    // Once the view has closed the pointer is empty, and both methods then answer false without
    // touching it.
    bool cleanUp() override { return m_view && m_view->close(); }
    bool back() override { return m_view && m_view->back(); }

private:
    std::unique_ptr<webpages::HtmlAssessmentView> m_view;
};

void joinWeb(shell::Subsystems& subsystems)
{
    subsystems.browser = [](const shell::Core& core) {
        return std::make_unique<webpages::WebBrowser>(core.surroundings.browser);
    };
    // The place offered by the shell is not used here; the page gets the core's view instead.
    subsystems.quorra = [](const shell::Core& core, display::DisplayObject&) {
        return std::make_unique<webpages::QuorraNavController>(core.config, core.surroundings.browser,
                                                               core.view);
    };
    subsystems.conceptSearch = [](const shell::Core& core, display::DisplayObject& place) {
        const shell::Surroundings& all = core.surroundings;
        return std::make_unique<dictionary::ConceptSearchNavController>(
            core.config,
            dictionary::ConceptSearchView::Surroundings{all.network, all.clock, all.sounds, all.browser},
            place);
    };
    subsystems.assessment =
        [](const shell::Core& core,
           const std::shared_ptr<app::wire::EmberwingScheduledChallengeInfo>& assessment) {
            // The assessment is dereferenced without a check, so the caller must not pass an empty
            // pointer.
            return std::make_unique<AssessmentPage>(core, *assessment);
        };
}

} // namespace application
