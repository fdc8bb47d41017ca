#include "app/Orvendel/Authentication.h"
#include "app/actions/SharedActions.h"
#include "app/communication/RemoteService.h"
#include "app/models/ConfigService.h"
#include "app/models/ConfigurationKeyEnum.h"
#include "app/models/MainConfigModel.h"
#include "main/application/joining/Joining.h"
#include "platform/controls/BorderBox.h"
#include "platform/controls/Button.h"
#include "platform/controls/TextInput.h"
#include "platform/style/Texts.h"
#include "preferences/DevicePreferenceKeyEnum.h"

namespace application {

using controls::TextInput;
using namespace app;

// A plain form that signs students in online.
class SignInForm : public shell::ILoginViewController
{
public:
    SignInForm(const shell::Core& core, display::DisplayObject& layer)
        : m_core(core)
        , m_password(TextInput::Echo::Masked)
        , m_signIn("Sign in")
        , m_configService(core.remoteService, core.surroundings.network, core.commander)
    {
        m_form.setStyle("cornerRadius", 20);
        m_form.place({.horizontalCentre = 0, .verticalCentre = 0});
        m_form.layOutInColumn(Qt::AlignHCenter, {40, 36, 40, 36});
        m_form.setGap(18);
        m_name.setPrompt("User name");
        m_password.setPrompt("Password");
        for (display::Component* part :
             std::initializer_list<display::Component*>{&m_name, &m_password, &m_signIn}) {
            part->setSize(360, 52);
            m_form.add(*part);
        }
        QObject::connect(&m_signIn, &controls::Button::tapped, &m_form, [this] { signIn(); });
        QObject::connect(&m_password, &TextInput::entered, &m_form, [this] { signIn(); });
        layer.add(m_form);
        setCommander(&core.commander);
    }

    void reset() override { m_password.setText({}); }
    void resetAnimation(bool) override {}
    bool androidBackButtonHandler() override { return false; }
    void setConfig(const std::shared_ptr<LoginServiceConfigs>&) override {}

protected:
    void registerLocalCommanderActions(Commander& commander) override
    {
        commander.registerAction("CONFIG_RETRIEVED", this, &SignInForm::configRetrieved);
        commander.registerAction("LOGIN_FAILED", this, &SignInForm::fail);
    }

private:
    void signIn()
    {
        m_configService.GetConfigurations(m_core.config.loginConfig()->defaultEntryPoint,
                                          ConfigurationKeyEnum::wrenfoldConfigList(), {}, "CONFIG_RETRIEVED",
                                          "LOGIN_FAILED");
    }

    void configRetrieved(const ConfigurationPointer& configuration)
    {
        runCommander(SharedActions::UPDATE_CONFIG, configuration);
        const auto config = m_core.config.loginConfig();
        config->authEndpoint =
            m_core.config.getServiceEndPointUrl(ConfigurationKeyEnum::AUTHENTICATIONSERVICEPATHURL);
        for (const auto& source : config->serviceSetting())
            static_cast<void>(m_core.remoteService.addSource(source));

        auto request = std::make_shared<wire::MobileFastLoginRequest>();
        request->Username = m_name.text().trimmed();
        request->Password = m_password.text();
        request->ProductID = config->productID;
        request->CurrentApplicationVersion = config->mobileVersion;
        m_core.remoteService.setUpCommander(config->alias, this, "MobileFastLogin", &SignInForm::answered);
        m_core.remoteService.sendRequest({.alias = config->alias,
                                          .method = "MobileFastLogin",
                                          .arguments = {amf::toValue(request)},
                                          .busyMessage = style::text("Busy_Login_Message")});
    }

    void answered(const FrameworkResultEvent& event)
    {
        const auto answer = std::dynamic_pointer_cast<wire::MobileFastLoginResponse>(
            event.result.value<amf::RecordPointer>());
        if (!answer || answer->IsError || answer->AuthToken.isEmpty())
            return fail("WrongUserNameOrPassword");
        const QString name = m_name.text().trimmed();
        m_core.config.devicePref()->setPreference(preferences::DevicePreferenceKeyEnum::DEFAULT_USERNAME,
                                                  name);
        runCommander(SharedActions::SWITCH_TO_OFFLINE, false);
        runCommander(SharedActions::LOGIN_SUCCESS_HANDLER, false, name, answer->AuthToken, false);
    }

    void fail(const QString& code) { runCommander(SharedActions::LOGIN_ERROR_HANDLER, code); }

    const shell::Core& m_core;
    controls::BorderBox m_form;
    TextInput m_name;
    TextInput m_password;
    controls::Button m_signIn;
    ConfigService m_configService;
};

void joinLogin(shell::Subsystems& subsystems)
{
    subsystems.login = [](const shell::Core& core, display::DisplayObject& layer) {
        return std::make_unique<SignInForm>(core, layer);
    };
}

} // namespace application
