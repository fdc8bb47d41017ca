#include "app/actions/MessageActions.h"
#include "app/actions/SharedActions.h"
#include "main/application/joining/Joining.h"
#include "platform/controls/BorderBox.h"
#include "platform/controls/Button.h"
#include "shell/MainNavigatorView.h"

namespace application {

using controls::BorderBox;
using controls::Button;
using controls::Label;
using namespace app;

// Says that something went wrong, with a way out, until the messages themselves are there.
class PlainMessages : public shell::IMessageController
{
public:
    explicit PlainMessages(const shell::Core& core)
        : m_layer(core.view.popUpContainer())
        , m_close("Close")
        , m_signOut("Sign out")
    {
        m_box.setStyle("cornerRadius", 20);
        m_box.place({.horizontalCentre = 0, .verticalCentre = 0});
        m_box.layOutInColumn(Qt::AlignHCenter, {32, 28, 32, 28});
        m_box.setGap(20);
        m_text.setMaxWidth(520);
        m_text.setMaxLines(0);
        m_box.add(m_text);
        m_box.add(m_close);
        m_box.add(m_signOut);
        QObject::connect(&m_close, &Button::tapped, &m_box, [this] { m_layer.remove(m_box); });
        QObject::connect(&m_signOut, &Button::tapped, &m_box, [this] {
            m_layer.remove(m_box);
            runCommander(SharedActions::LOG_OFF);
        });
    }

    void setConfig(MainConfigModel&) override {}
    void forgetFailedRequest() override {}

protected:
    void registerLocalCommanderActions(Commander& commander) override
    {
        commander.registerAction(SharedActions::LOGIN_ERROR_HANDLER, this, &PlainMessages::signInFailed);
        commander.registerAction(SharedActions::SHOW_RELOGIN, this, &PlainMessages::show);
        commander.registerAction(MessageActions::NO_INTERNET_CONNECTION, this,
                                 &PlainMessages::lostConnection);
        commander.registerAction(MessageActions::SERVICECALL_ERROR_UNKNOWN, this, &PlainMessages::failed);
    }

private:
    void signInFailed(const QString& errorType)
    {
        const bool isRefused = errorType == "WrongUserNameOrPassword";
        show(isRefused ? "This name and password do not belong together." : "Signing in did not work.");
    }
    void lostConnection() { show("There is no connection to the school."); }
    void failed() { show("Something went wrong."); }
    void show(const QString& text)
    {
        m_text.setText(text);
        m_layer.add(m_box);
    }

    display::Group& m_layer;
    BorderBox m_box;
    Label m_text;
    Button m_close;
    Button m_signOut;
};

void joinMessages(shell::Subsystems& subsystems)
{
    subsystems.messages = [](const shell::Core& core) { return std::make_unique<PlainMessages>(core); };
}

} // namespace application
