#include "login/view/LoginView.h"

#include "app/actions/FlurryActions.h"
#include "app/actions/LoginActions.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "platform/display/SharedClock.h"

#include <QGraphicsScene>

namespace login {

using namespace app::LoginActions;

static const QString PreView = QStringLiteral("preView");
static const QString LoginState = QStringLiteral("loginView");
static const QString KeyPadView = QStringLiteral("keyPadView");
static const QString Enabled = QStringLiteral("SignInButtonStyle");
static const QString Disabled = QStringLiteral("SignInDisableButtonStyle");

static constexpr qint64 KeyboardDelay = 100;

void LoginView::listenToTouches()
{
    const auto onPress = [this](DisplayObject& object, auto handler) {
        connect(&object, &DisplayObject::pressed, this, handler);
    };
    onPress(m_loginBtn, &LoginView::pressLogin);
    onPress(m_offlineBtn, &LoginView::pressOffline);
    onPress(m_termsLink, [this] {
        // After a sign-in the page would stay over the course.
        if (m_areFieldsEnabled)
            run(LAUNCH_TERMS_CONDITIONS);
    });
    connect(&m_trialButton, &DisplayObject::tapped, this, [this] { run(LAUNCH_VELTRANO_TRIAL); });
    connect(&m_termsBox, &controls::Toggle::toggled, this, &LoginView::updateLoginButtonsStyle);
    connect(&m_keepSignedIn, &controls::Toggle::toggled, this,
            [this](bool keep) { run(KEEP_SSO_SIGN_IN, keep); });

    connect(&m_usernameInput, &controls::TextInput::entered, this, [this] {
        m_offlineUserList.close();
        m_passwordInput.show(); // what is hidden takes no focus
        m_passwordInput.takeFocus();
    });
    connect(&m_usernameInput, &controls::TextInput::edited, this, &LoginView::filterNames);
    connect(&m_passwordInput, &controls::TextInput::entered, this, [this] {
        if (m_loginBtn.isEnabled())
            pressLogin();
    });
    connect(&m_offlineUserList, &CalloutBox::usableChanged, this, &LoginView::makeRoomForNames);
    connect(&m_offlineUserList, &CalloutBox::chosen, &m_usernameInput, &controls::TextInput::setText);
    connect(&m_offlineUserList, &CalloutBox::openChanged, this, [this](bool isOpen) {
        m_passwordInput.setVisible(!isOpen);
        m_passwordBg.setVisible(isOpen);
    });

    connect(&m_pageFrame, &PageFrame::panelsEnabled, this, &LoginView::enableAllPanels);
    connect(&m_states, &display::ViewStates::arrived, this, [this](const QString& state) {
        if (m_preState == PreView && state == m_nextState)
            m_versionBtn.play();
    });
    connect(this, &Component::created, this, [this] { showLoginPanel(true); });
}

void LoginView::setCommander(app::Commander* commander)
{
    m_commander = commander;
    m_pageFrame.setCommander(commander);
    m_qaPanel.setCommander(commander);
}

void LoginView::pressLogin()
{
    // While a sign-in is under way another press is only impatience.
    if (!m_areFieldsEnabled)
        return;
    if (m_loginBtn.styleName() == Disabled)
        return run(SHOW_ONLINE_NO_INTERNET_MESSAGE);
    run(app::FlurryActions::LOG_USAGE, app::FlurryLogTypeEnum::LOGIN_ONLINE,
        QVariantMap{{"userCount", m_userCount}});
    run(ONLINE_LOGIN_CLICKED);
}

void LoginView::pressOffline()
{
    run(app::FlurryActions::LOG_USAGE, app::FlurryLogTypeEnum::LOGIN_OFFLINE,
        QVariantMap{{"userCount", m_userCount}});
    run(OFFLINE_LOGIN_CLICKED);
}

void LoginView::pressSSO(const SSOButton& pressed)
{
    if (!m_areFieldsEnabled)
        return;
    if (pressed.button->styleName() == Disabled)
        return run(SHOW_ONLINE_NO_INTERNET_MESSAGE);
    if (pressed.url.isEmpty())
        return;
    m_pageFrame.openProvider({.label = pressed.button->label(),
                              .url = pressed.url,
                              .settings = m_ssoSettings,
                              .keepSignedIn = m_keepSignedIn.isVisible() && m_keepSignedIn.isSelected()});
}

void LoginView::enableLoginFields(bool enable)
{
    m_areFieldsEnabled = enable;
    updateLoginButtonsStyle();
    m_usernameInput.setEnabled(enable);
    m_passwordInput.setEnabled(enable);
    m_userListButton.setEnabled(enable);
}

void LoginView::enableOnlineButton(bool hasInternet)
{
    m_hasInternet = hasInternet;
    updateLoginButtonsStyle();
}

// A button that cannot help now may still be pressed, to say why.
void LoginView::updateLoginButtonsStyle()
{
    const bool isAgreed = m_termsBox.isSelected();
    const QString online = isAgreed && m_hasInternet && m_areFieldsEnabled ? Enabled : Disabled;
    QList<controls::Button*> onlineButtons{&m_loginBtn};
    for (const SSOButton& sso : std::as_const(m_ssoButtons))
        onlineButtons << sso.button;
    for (controls::Button* button : onlineButtons) {
        button->setEnabled(isAgreed);
        button->setStyleName(online);
    }
    m_offlineBtn.setEnabled(isAgreed && m_areFieldsEnabled);
    // The second choice, as long as there is a first one.
    m_offlineBtn.setStyleName(!isAgreed ? Disabled : m_hasInternet ? Enabled + " offlineButton" : Enabled);
    m_keepSignedIn.setEnabled(isAgreed);
    m_trialButton.setEnabled(isAgreed);
}

void LoginView::enableAllPanels(bool enable)
{
    for (DisplayObject* panel :
         std::initializer_list<DisplayObject*>{&m_loginPanel, &m_qaPanel, &m_versionBtn, &m_ssoPanel})
        panel->setEnabled(enable);
    m_keepSignedIn.setEnabled(enable && m_termsBox.isSelected());
    m_trialButton.setEnabled(enable && m_termsBox.isSelected());
}

void LoginView::setOfflineUserList(const QStringList& names)
{
    m_userCount = int(names.size());
    QStringList sorted = names;
    sorted.sort(Qt::CaseInsensitive);
    filterNames({}); // what the last student typed would hide the next one's name
    m_offlineUserList.setDataList(QVariantList(sorted.begin(), sorted.end()));
}

// Whether the text begins one of the name's words.
static bool beginsWord(const QString& name, const QString& text)
{
    for (qsizetype at = name.indexOf(text, 0, Qt::CaseInsensitive); at >= 0;
         at = name.indexOf(text, at + 1, Qt::CaseInsensitive)) {
        const QChar before = at > 0 ? name[at - 1] : QChar(' ');
        if (!before.isLetterOrNumber() && before != u'_')
            return true;
    }
    return false;
}

void LoginView::filterNames(const QString& typed)
{
    const QString text = typed.trimmed();
    m_offlineUserList.setFilter(text.isEmpty() ? CalloutBox::Filter() : [text](const QString& name) {
        return beginsWord(name, text);
    });
}

void LoginView::enableTermsAndConditions(bool enable)
{
    m_termsLink.setEnabled(enable);
    m_termsLink.setStyleName(enable ? "TermsConditionLinkStyle" : "");
}

void LoginView::enableHomeTrialButton(bool enable)
{
    m_trialButton.setVisible(enable);
    m_trialButton.setIncludeInLayout(enable);
}

void LoginView::initSSOButtons(const QVariantMap& settings)
{
    m_ssoSettings = settings;
    m_ssoButtons.clear();
    m_ssoButtonGroup.clear();
    const QVariantList providers = settings.value("ButtonList").toList();
    // There is room for three rows. One column is as wide as the panel above.
    const int columns = std::max(1, int(providers.size() + 2) / 3);
    const double gap = m_ssoButtonGroup.gap();
    const double width = columns == 1 ? m_offlineBtn.x() + m_offlineBtn.width() - m_loginBtn.x()
                                      : (styleNumber("ssoRowWidth") + gap) / columns - gap;
    display::Group* row = nullptr;
    for (const QVariant& entry : providers) {
        const QVariantMap values = entry.toMap();
        if (!row || row->children().size() == columns) {
            row = &m_ssoButtonGroup.make<display::Group>();
            row->layOutInRow();
            row->setGap(gap);
        }
        auto& button = row->make<controls::Button>(values.value("label").toString());
        button.setStyle("icon", "loginSchool");
        button.setSize(width, styleNumber("ssoBtnHeight"));
        if (columns > 2) { // or most names would be cut off
            button.setStyle("fontSize", styleValue("ssoNarrowFontSize"));
            button.setStyle("paddingLeft", styleValue("ssoNarrowPadding"));
            button.setStyle("paddingRight", styleValue("ssoNarrowPadding"));
        }
        const SSOButton made{&button, values.value("url").toString()};
        m_ssoButtons << made;
        connect(&button, &DisplayObject::pressed, this, [this, made] { pressSSO(made); });
    }
    updateLoginButtonsStyle();

    const bool hasButtons = !m_ssoButtons.isEmpty();
    // The setting is true or the text "true".
    const bool mayKeep = hasButtons && settings.value("KeepSignIn").toString() == u"true";
    m_ssoPanel.setVisible(hasButtons);
    m_keepSignedIn.setVisible(mayKeep);
    m_keepSignedIn.setIncludeInLayout(mayKeep);
    m_trialButton.setVisible(!settings.isEmpty() && m_trialButton.includeInLayout());
}

void LoginView::createSelectServicesPanel(const QVariantList& services)
{
    m_qaPanel.setServices(services);
    m_qaPanel.setVisible(true);
}

void LoginView::updateSelectServicesPanel(bool testMode, const QString& serverAddress)
{
    m_qaPanel.setTestMode(testMode, serverAddress);
}

void LoginView::goTo(const QString& state)
{
    m_preState = m_states.current();
    m_states.go(state);
}

void LoginView::showLoginPanel(bool show)
{
    if (!show)
        m_versionBtn.reset();
    goTo(show ? m_nextState : PreView);
}

void LoginView::softKeyboardMoved(bool isUp)
{
    if (isUp) {
        m_nextState = KeyPadView;
        return goTo(m_nextState);
    }
    if (scene())
        scene()->setFocusItem(nullptr);
    m_keyboardDelay.start(KeyboardDelay);
}

void LoginView::settleAfterKeyboard()
{
    if (m_usernameInput.isFocused() || m_passwordInput.isFocused())
        return;
    m_nextState = LoginState;
    goTo(m_nextState);
}

} // namespace login
