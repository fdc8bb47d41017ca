#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "platform/controls/BorderBox.h"
#include "platform/controls/Button.h"
#include "platform/controls/TextInput.h"

namespace messages {

// Asks a signed-in student for the password again, or lets them leave. The password stands in the field alone
// and is wiped after each attempt.
class ReLoginBox : public controls::BorderBox, public app::ComponentBaseClass
{
    Q_OBJECT

public:
    ReLoginBox();

    void setTitle(const QString& title) { m_title.setText(title); }
    QString userName() const { return m_userName.text().trimmed(); }
    // Empties the password and gives it the keyboard.
    void setUserName(const QString& name);
    void setPassword(const QString& password) { m_password.setText(password); }

    void login();
    void exit();

private:
    void closePopUp(bool signsOut);

    controls::Label m_title;
    controls::Label m_userName;
    controls::TextInput m_password;
    controls::Button m_exit;
    controls::Button m_login;
};

} // namespace messages
