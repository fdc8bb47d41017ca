/*
 * Asks for the password again and sends the answer on as an action. Logging in and signing out
 * follow the same steps: check that the box is visible, empty the password field, close, then run
 * the action. Closing comes first so that the next pop-up can take over.
 */
#include "messages/ReLoginBox.h"

#include "app/actions/LoginActions.h"
#include "app/actions/SharedActions.h"
#include "messages/PopupActions.h"
#include "platform/style/Texts.h"

namespace messages {

using controls::Label;

ReLoginBox::ReLoginBox()
    : m_password(controls::TextInput::Echo::Masked)
    , m_exit(style::text("Sign_out"))
    , m_login(style::text("Log_in"))
{
    setStyleName("login_panel");
    const double width = styleNumber("contentWidth", 400);
    const double padding = styleNumber("padding", 32);
    layOutInColumn(Qt::AlignLeft, {padding, padding, padding, padding});
    setGap(8);

    m_title.setStyleName("messageTitle");
    m_title.setMaxLines(0);
    m_title.setWidth(width);
    add(m_title);
    const auto addCaption = [&](const QString& key) {
        auto& caption = make<Label>(style::text(key));
        caption.setStyleName("reloginCaption");
    };
    addCaption("User_name");
    m_userName.setStyleName("reloginName");
    m_userName.setSize(width, 44);
    add(m_userName);
    addCaption("Password");
    m_password.setSize(width, 52);
    add(m_password);
    make<display::Group>().setHeight(8);

    auto& buttons = make<display::Group>();
    buttons.layOutInRow();
    buttons.setGap(16);
    m_exit.setStyleName("messageQuietButton");
    m_login.setStyleName("Go_Button");
    for (auto* button : {&m_exit, &m_login}) {
        // Two buttons and the gap of 16 fill the content width: at 400 each gets (400 - 16) / 2 =
        // 192.
        button->setSize((width - 16) / 2, 56);
        buttons.add(*button);
    }
    connect(&m_exit, &DisplayObject::pressed, this, [this] { exit(); });
    connect(&m_login, &DisplayObject::pressed, this, [this] { login(); });
    connect(&m_password, &controls::TextInput::entered, this, [this] { login(); });
    m_login.answerToEnter();
}

void ReLoginBox::setUserName(const QString& name)
{
    m_userName.setText(name);
    m_password.setText({});
    m_password.takeFocus();
}

void ReLoginBox::login()
{
    const QString name = userName();
    // An empty name leaves the box open. A hidden box ignores the call, so a second press or Enter
    // sends nothing twice.
    if (name.isEmpty() || !isVisible())
        return;
    // Read before the box closes, which may bring it up again for another request.
    const QString password = m_password.text();
    m_password.setText({});
    closePopUp(false);
    runCommander(app::LoginActions::RELOGIN_CLICKED, name, password);
}

void ReLoginBox::exit()
{
    if (!isVisible())
        return;
    m_password.setText({});
    // True keeps waiting pop-ups from coming up before LOG_OFF runs.
    closePopUp(true);
    runCommander(app::SharedActions::LOG_OFF);
}

void ReLoginBox::closePopUp(bool signsOut)
{
    // Hidden before CLOSE runs, which may show this very box again for a waiting request; hiding
    // it afterwards would take that one away.
    hide();
    runCommander(PopupActions::CLOSE, signsOut);
}

} // namespace messages
