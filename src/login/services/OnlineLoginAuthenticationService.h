#pragma once

#include "app/communication/FrameworkEvents.h"
#include "app/communication/IFramework.h"
#include "app/communication/util/ComponentBaseClass.h"
#include "app/models/ServiceConfigs.h"
#include "login/services/ILoginAuthenticationService.h"

namespace login {

// Asks the authentication service. Runs LOGIN_SUCCESS for every answer that reports no error; who may come in
// is for the controller to decide.
class OnlineLoginAuthenticationService : public app::ComponentBaseClass, public ILoginAuthenticationService
{
public:
    // Speaks to the address that the configuration names now.
    OnlineLoginAuthenticationService(app::IFramework& framework, app::Commander& commander,
                                     std::shared_ptr<app::LoginServiceConfigs> config);
    ~OnlineLoginAuthenticationService() override;

    void login(const QString& userName, const QString& password, bool isReActivate = false,
               bool skipChecks = false) override;

private:
    void onMobileFastLoginResultHandler(const app::FrameworkResultEvent& event);
    void onMobileFastLoginFaultHandler(const app::FrameworkFaultEvent& fault);
    void fail(const QVariantList& arguments, const QString& code, const QVariant& detail);

    app::IFramework& m_framework;
    std::shared_ptr<app::LoginServiceConfigs> m_config;
};

} // namespace login
