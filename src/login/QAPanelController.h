#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "app/models/ServiceConfigs.h"
#include "login/ILoginView.h"

namespace login {

// For testers' builds only: keeps on the device what is set in the panel of the login screen, and shows it
// there again. Each environment has settings of its own.
class QAPanelController : public app::ComponentBaseClass
{
public:
    QAPanelController(ILoginView& view, const app::TestSettings& settings,
                      std::shared_ptr<app::LoginServiceConfigs> config);

    void setConfig(std::shared_ptr<app::LoginServiceConfigs> config);
    // For the next start, and for the pages that this sign-in leads to.
    void saveSettings();

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    void loadPage();
    void savePage();
    void loadEntryPoint();
    void saveEntryPoint();
    void setUserLoginData(const QString& userName, const QString& password);

    ILoginView& m_view;
    const app::TestSettings& m_settings;
    std::shared_ptr<app::LoginServiceConfigs> m_config;
};

} // namespace login
