/*
 * Keeps the login screen's parts as direct members and answers ILoginView by handing values to and
 * from them: names and passwords to the text fields, web pages to the page frame, service choices
 * to the QA panel. The way out is run(), which gives an action to the commander when there is one.
 * The different looks are named states held by m_states, which move whole panels instead of
 * rebuilding them. The order of the members matters, since some are built from references to
 * earlier ones.
 */
#pragma once

#include "login/ILoginView.h"
#include "login/view/CalloutBox.h"
#include "login/view/LogoButton.h"
#include "login/view/PageFrame.h"
#include "login/view/QAPanel.h"
#include "platform/controls/TextInput.h"
#include "platform/controls/Toggle.h"
#include "platform/display/ViewStates.h"

namespace login {

// The login screen. It has three looks: before its panels have come in, with them, and with them moved up
// above the soft keyboard.
class LoginView : public display::Group, public controls::Styled, public ILoginView
{
    Q_OBJECT

public:
    LoginView(preferences::IFileManager& files, app::TestSettings& testSettings);

    // For the largest screens, which have a picture of their own.
    void setIsAndroidIpadSize(bool isLarge);
    // From the device: the soft keyboard came up or went away.
    void softKeyboardMoved(bool isUp);

    void setCommander(app::Commander* commander) override;
    bool isShown() const override { return QGraphicsItem::isVisible(); } // with all that it lies in
    void enableLoginFields(bool enable) override;
    void enableOnlineButton(bool hasInternet) override;
    QString usernameInputData() const override { return m_usernameInput.text().trimmed(); }
    // Upper-cased on the way in and trimmed on the way out: a name set as "anna " is read back as
    // "ANNA". What the user types is not upper-cased here.
    void setUsernameInputData(const QString& name) override { m_usernameInput.setText(name.toUpper()); }
    QString passwordInputData() const override { return m_passwordInput.text(); }
    void setPasswordInputData(const QString& password) override { m_passwordInput.setText(password); }
    void setKeepSignInData(bool keep) override { m_keepSignedIn.setSelected(keep); }
    void setOfflineUserList(const QStringList& names) override;
    void initSSOButtons(const QVariantMap& settings) override;
    void enableTermsAndConditions(bool enable) override;
    void enableHomeTrialButton(bool enable) override;
    void showTermsAndConditions() override { m_pageFrame.openTerms(); }
    // Closes an identity provider's page just as well as the terms, and returns false when neither
    // is open.
    bool termsConditionsBack() override { return m_pageFrame.close(); }
    void showLoginPanel(bool show) override;

    void createSelectServicesPanel(const QVariantList& services) override;
    void updateSelectServicesPanel(bool testMode, const QString& serverAddress) override;
    QString selectedServiceName() const override { return m_qaPanel.selectedServiceName(); }
    QString selectedServiceUrl() const override { return m_qaPanel.selectedServiceUrl(); }
    void setEntryPointInputData(const QString& address) override { m_qaPanel.setEntryPoint(address); }
    QString htmlPageLink() const override { return m_qaPanel.htmlPageLink(); }
    void setHtmlPageLink(const QString& address) override { m_qaPanel.setHtmlPageLink(address); }
    bool isHTMLEnabled() const override { return m_qaPanel.isHTMLEnabled(); }

private:
    // The pointer does not own the button, so an entry has to go when its button does.
    struct SSOButton
    {
        controls::Button* button;
        QString url;
    };

    void buildFields();
    void buildButtons();
    void buildSSOPanel();
    void defineStates();
    void listenToTouches();

    void updateLoginButtonsStyle();
    void enableAllPanels(bool enable);
    void makeRoomForNames(bool areThereNames);
    void filterNames(const QString& typed);
    void pressLogin();
    void pressOffline();
    void pressSSO(const SSOButton& pressed);
    void goTo(const QString& state);
    void settleAfterKeyboard();

    // Without a commander the action is dropped, not kept for later.
    template <typename Action, typename... Arguments>
    void run(const Action& action, const Arguments&... arguments)
    {
        if (m_commander)
            m_commander->run(action, arguments...);
    }

    // Turns null by itself when the commander is destroyed, so the test in run() covers that case
    // too.
    QPointer<app::Commander> m_commander;

    controls::Image m_background;
    LogoButton m_versionBtn;

    // Declared before the parts that it holds. Members are destroyed in reverse order, so these
    // parts are gone before the panel, which as a QGraphicsItem deletes the children it still has.
    controls::BorderBox m_loginPanel;
    controls::TextInput m_usernameInput;
    controls::Button m_userListButton;
    // Built from references to m_userListButton and m_usernameInput, so it must stay below both.
    CalloutBox m_offlineUserList;
    controls::TextInput m_passwordInput;
    controls::BorderBox m_passwordBg; // in the field's place while the names lie over it
    controls::Button m_loginBtn;
    controls::Button m_offlineBtn;
    controls::Toggle m_termsBox;
    controls::Label m_termsLink;

    controls::BorderBox m_ssoPanel;
    display::Group m_ssoButtonGroup;
    controls::Toggle m_keepSignedIn;
    controls::Button m_trialButton;

    PageFrame m_pageFrame;
    QAPanel m_qaPanel;

    display::ViewStates m_states;
    QString m_preState;
    // Starts as "loginView" while the screen itself starts in "preView".
    QString m_nextState;
    values::Timer m_keyboardDelay;

    bool m_hasInternet = true;
    bool m_areFieldsEnabled = true;
    int m_userCount = 0;
    QVariantMap m_ssoSettings;
    QList<SSOButton> m_ssoButtons;
};

} // namespace login
