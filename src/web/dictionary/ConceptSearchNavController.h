#pragma once

#include "app/models/MainConfigModel.h"
#include "web/dictionary/ConceptSearchView.h"

namespace dictionary {

// Opens and closes the maths dictionary in its place in the student area. While it is open, messages wait and
// nobody is signed out for being idle offline.
class ConceptSearchNavController : public app::ComponentBaseClass
{
public:
    ConceptSearchNavController(app::MainConfigModel& config,
                               const ConceptSearchView::Surroundings& surroundings,
                               display::DisplayObject& parentContainer);

    void cleanUp() override;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    void show();
    void hide();
    void updateOfflineStatus(bool isOffline);

    app::MainConfigModel& m_config;
    ConceptSearchView::Surroundings m_surroundings;
    display::DisplayObject& m_parentContainer;
    std::unique_ptr<ConceptSearchView> m_view;
    bool m_isOpen = false;
};

} // namespace dictionary
