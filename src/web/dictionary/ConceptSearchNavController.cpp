#include "web/dictionary/ConceptSearchNavController.h"

#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "app/actions/WebActions.h"
#include "app/models/ViewTypeEnum.h"
#include "storage/OfflineActions.h"

namespace dictionary {

namespace Shared = app::SharedActions;
namespace Web = app::WebActions;
using storage::OfflineActions::ENABLE_OFFLINE_TIMEOUT;

ConceptSearchNavController::ConceptSearchNavController(app::MainConfigModel& config,
                                                       const ConceptSearchView::Surroundings& surroundings,
                                                       display::DisplayObject& parentContainer)
    : m_config(config)
    , m_surroundings(surroundings)
    , m_parentContainer(parentContainer)
{
}

void ConceptSearchNavController::registerLocalCommanderActions(app::Commander& commander)
{
    using This = ConceptSearchNavController;
    commander.registerAction(Web::SHOW_CONCEPT_SEARCH, this, &This::show);
    commander.registerAction(Web::HIDE_CONCEPT_SEARCH, this, &This::hide);
    commander.registerAction(Web::UPDATE_CONCEPTSEARCH_OFFLINE_STATUS, this, &This::updateOfflineStatus);
}

void ConceptSearchNavController::show()
{
    runCommander(Shared::SHOW_THEME, false);
    runCommander(app::StudentAreaActions::CHANGE_SELECTED_VIEW, app::ViewTypeEnum::CONCEPT_SEARCH);
    if (m_config.isOffline())
        runCommander(ENABLE_OFFLINE_TIMEOUT, false);
    runCommander(Shared::ALLOW_POP_UP_MODE, false);
    if (!m_view) {
        m_view = std::make_unique<ConceptSearchView>(m_surroundings);
        m_parentContainer.add(*m_view);
    }
    m_view->InitConceptSearch(
        {m_config.conceptSearchLocalFullPath(), m_config.conceptSearchAssetUrl(), m_config.countryCode()},
        m_config.conceptSearchDataUrl(), m_config.isOffline());
    m_isOpen = true;
}

// Also run when any other view opens.
void ConceptSearchNavController::hide()
{
    if (std::exchange(m_isOpen, false)) {
        m_view->HideConceptSearch();
        if (m_config.isOffline())
            runCommander(ENABLE_OFFLINE_TIMEOUT, true);
    }
    runCommander(Shared::ALLOW_POP_UP_MODE, true);
}

void ConceptSearchNavController::updateOfflineStatus(bool isOffline)
{
    if (!m_isOpen)
        return;
    runCommander(ENABLE_OFFLINE_TIMEOUT, false);
    m_view->conceptSearchOffline(isOffline);
}

void ConceptSearchNavController::cleanUp()
{
    m_view.reset();
    m_isOpen = false;
    ComponentBaseClass::cleanUp();
}

} // namespace dictionary
