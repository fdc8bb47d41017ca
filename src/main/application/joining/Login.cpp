/*
 * Joins the login screen and the sign-in page of an identity provider to the shell. Each adapter
 * owns its view, and joinLogin stores the functions that create them, so nothing is built until
 * the shell calls one. The login screen also turns device signals into calls on its controller and
 * view.
 */
#include "app/communication/RemoteService.h"
#include "app/models/MainConfigModel.h"
#include "login/LoginViewController.h"
#include "login/sso/SSOLoginView.h"
#include "login/view/LoginView.h"
#include "main/application/joining/Joining.h"
#include "platform/values/EventLoopEntry.h"
#include "shell/MainNavigatorView.h"

namespace application {

// The login screen with its controller.
class LoginScreen : public shell::ILoginViewController
{
public:
    // The view is built first, and prepared then sizes it and adds it to the layer while the
    // controller's arguments are being made, so the controller receives a view that is already in
    // place.
    LoginScreen(const shell::Core& core, display::DisplayObject& layer)
        : m_view(core.files, core.config.testSettings)
        , m_controller(prepared(core, layer), core.commander,
                       {core.remoteService, core.surroundings.network, core.files, core.surroundings.clock,
                        core.surroundings.device, core.config.testSettings},
                       core.config.loginConfig(), core.isNetworkAvailable())
    {
        const device::Device& device = core.surroundings.device;
        // The view is the context of these connections, so they end when it is destroyed and the
        // captured this is not used after that. The controller's call goes through fromEventLoop,
        // while the keyboard calls below reach the view directly.
        QObject::connect(&device, &device::Device::activated, &m_view,
                         [this] { values::fromEventLoop([this] { m_controller.activated(); }); });
        QObject::connect(&device, &device::Device::keyboardShown, &m_view,
                         [this] { m_view.softKeyboardMoved(true); });
        QObject::connect(&device, &device::Device::keyboardHidden, &m_view,
                         [this] { m_view.softKeyboardMoved(false); });
    }

    void reset() override { m_controller.reset(); }
    void resetAnimation(bool show) override { m_controller.resetAnimation(show); }
    bool androidBackButtonHandler() override { return m_controller.androidBackButtonHandler(); }
    void setConfig(const std::shared_ptr<app::LoginServiceConfigs>& config) override
    {
        m_controller.setConfig(config);
    }

protected:
    void registerLocalCommanderActions(app::Commander& commander) override
    {
        m_controller.setCommander(&commander);
    }

private:
    // Called from the initialiser list, so it may use m_view but not m_controller, which does not
    // exist yet.
    login::LoginView& prepared(const shell::Core& core, display::DisplayObject& layer)
    {
        m_view.setIsAndroidIpadSize(core.isLargeScreen);
        m_view.place({.percentWidth = 100, .percentHeight = 100});
        layer.add(m_view);
        return m_view;
    }

    // The order of these two members is needed: the controller is built from the view and must be
    // destroyed before it.
    login::LoginView m_view;
    login::LoginViewController m_controller;
};

// The sign-in page of an identity provider.
class ProviderPage : public shell::IWebPage
{
public:
    ProviderPage(const shell::Core& core, const shell::SSORequest& request)
        : m_view(core.surroundings.browser, core.surroundings.clock, core.commander, request.setting.toMap(),
                 request.savePassword)
    {
        // The web view is created in the requested area before the address is loaded into it.
        m_view.createSSOWebView(request.area);
        m_view.load(request.url);
    }

    bool cleanUp() override { return m_view.cleanUp(); }

private:
    login::SSOLoginView m_view;
};

void joinLogin(shell::Subsystems& subsystems)
{
    // The lambdas capture nothing; core and layer come from the caller each time, and the caller
    // owns the result.
    subsystems.login = [](const shell::Core& core, display::DisplayObject& layer) {
        return std::make_unique<LoginScreen>(core, layer);
    };
    subsystems.ssoLogin = [](const shell::Core& core, const shell::SSORequest& request) {
        return std::make_unique<ProviderPage>(core, request);
    };
}

} // namespace application
