// Where everything on the login screen stands.

#include "login/view/LoginView.h"

#include "platform/device/Descriptor.h"
#include "platform/display/SharedClock.h"
#include "platform/style/Texts.h"

namespace login {

// Heights and distances are in the screen's own units. Each row's y is derived from the row above:
// password at 28 + 56 + 16 = 100, buttons at 100 + 56 + 22 = 178, terms at 178 + 64 + 12 = 254.
// The 64 is the height that buildButtons() gives its buttons, so the two must change together.
static constexpr double ScreenHeight = 752;
static constexpr double PanelWidth = 560;
static constexpr double Margin = 28;
static constexpr double RowHeight = 56;
static constexpr double NameY = 28;
static constexpr double PasswordY = NameY + RowHeight + 16;
static constexpr double ButtonsY = PasswordY + RowHeight + 22;
static constexpr double TermsY = ButtonsY + 64 + 12;

static QString version()
{
    const device::Descriptor descriptor = device::descriptor();
    return descriptor.versionLabel + ' ' + descriptor.versionNumber;
}

// The initialisers run in the order of the declarations, base classes first. Group precedes Styled
// there, so the component that Styled is given already exists.
LoginView::LoginView(preferences::IFileManager& files, app::TestSettings& testSettings)
    : Styled(static_cast<Component&>(*this))
    , m_versionBtn(version())
    , m_offlineUserList(m_userListButton, m_usernameInput, RowHeight)
    , m_passwordInput(controls::TextInput::Echo::Masked)
    , m_loginBtn(style::text("SignIn"))
    , m_offlineBtn(style::text("SignInOffline"))
    , m_termsBox(style::text("AgreeToTerms"))
    , m_termsLink(style::text("TermsLink"))
    , m_keepSignedIn(style::text("KeepSignedIn"))
    , m_trialButton(style::text("HomeTrial"))
    , m_qaPanel(files, testSettings)
    , m_states(*this, "loginView")
    , m_nextState("loginView")
    , m_keyboardDelay(display::clock(), [this] { settleAfterKeyboard(); })
{
    // Comes first because setIsAndroidIpadSize() and buildFields() look up style values.
    setStyleName("loginScreenStyle font20");
    setIsAndroidIpadSize(false);
    // Added from back to front: the background lies under everything, and the page frame covers
    // the panels while a web page is open.
    for (DisplayObject* part :
         std::initializer_list<DisplayObject*>{&m_background, &m_versionBtn, &m_ssoPanel, &m_loginPanel,
                                               &m_trialButton, &m_qaPanel, &m_pageFrame})
        add(*part);
    m_background.place({.percentWidth = 100, .percentHeight = 100});
    m_pageFrame.place({.horizontalCentre = 0, .verticalCentre = 0, .percentWidth = 80, .percentHeight = 80});
    m_qaPanel.setPos(10, 20);
    m_qaPanel.setVisible(false);
    m_versionBtn.setY(22);
    buildFields();
    buildButtons();
    // Needs buildFields() to have run, as it takes its y from the login panel's y and height.
    buildSSOPanel();
    initSSOButtons({});
    // Follows the builders because it moves the panels off the screen; a builder's setY() after it
    // would bring them back too early.
    defineStates();
    listenToTouches();
}

// Sets all three values on each call, so the size can be switched either way. A ratio of 1, the
// fallback, shows the logo at the pictures' own size.
void LoginView::setIsAndroidIpadSize(bool isLarge)
{
    m_background.setPictureName(styleText(isLarge ? "ipadBackgroundImage" : "backgroundImage"));
    m_versionBtn.place({.horizontalCentre = styleNumber(isLarge ? "ipadLogoXPos" : "logoXPos")});
    m_versionBtn.setRatio(styleNumber(isLarge ? "ipadHelloRatio" : "helloRatio", 1));
}

// One picture with a word before each field, so that nobody has to read.
static void addCaption(display::Group& panel, double y, const QString& picture, const QString& text)
{
    // The label is as high as a field and shares its y, which keeps the two in line. It starts at
    // x = 28 + 54 = 82 and the fields at 196, so a caption has 114 units of room.
    auto& image = panel.make<controls::Image>(picture);
    image.setPos(Margin, y + 6);
    auto& label = panel.make<controls::Label>(text);
    label.setStyleName("loginCaption");
    label.setPos(Margin + 54, y);
    label.setHeight(RowHeight);
}

void LoginView::buildFields()
{
    m_loginPanel.setStyleName("loginPanel");
    m_loginPanel.setTouchBox(true);
    m_loginPanel.place({.horizontalCentre = 0});
    m_loginPanel.setY(180);
    // Ends 12 below the terms row, which is 44 high: 254 + 44 + 12 = 310.
    m_loginPanel.setSize(PanelWidth, TermsY + 44 + 12);
    addCaption(m_loginPanel, NameY, "loginName", style::text("UserName"));
    addCaption(m_loginPanel, PasswordY, "loginKey", style::text("Password"));

    // The fields end at the right margin: 336 wide, they start at 560 - 28 - 336 = 196.
    const double fieldWidth = 0.6 * PanelWidth;
    const double fieldX = PanelWidth - Margin - fieldWidth;
    m_usernameInput.setPos(fieldX, NameY);
    m_userListButton.setStyleName("userListButton");
    // 50 wide, so it starts at 482. The name field, shortened to 280, ends at 476, which leaves a
    // gap of 6.
    m_userListButton.setSize(0.1 * PanelWidth - 6, RowHeight);
    m_userListButton.setPos(PanelWidth - Margin - m_userListButton.width(), NameY);
    m_passwordInput.setPos(fieldX, PasswordY);
    // Same place and size as m_passwordInput, so that one can stand in for the other without a
    // jump. Change both together.
    m_passwordBg.setPos(fieldX, PasswordY);
    m_passwordBg.setVisible(false);
    m_usernameInput.setPrompt(style::text("UserNamePrompt"));
    m_passwordInput.setPrompt(style::text("Password"));
    for (controls::TextInput* field : {&m_usernameInput, &m_passwordInput}) {
        field->setStyleName("loginField");
        field->setSize(fieldWidth, RowHeight);
    }
    m_passwordBg.setStyleName("loginField");
    m_passwordBg.setSize(fieldWidth, RowHeight);
    // Begins just below the name row, at 84 plus the styled gap. The password row begins at 100,
    // so the opened list runs over it.
    m_offlineUserList.setPos(fieldX, NameY + RowHeight + styleNumber("comboHGap"));
    m_offlineUserList.setWidth(fieldWidth);
    // Must follow the loop that sizes the fields, as it sets the name field's width again. Until
    // there are names, the field takes the full 336 and the button is hidden.
    makeRoomForNames(false);
    for (DisplayObject* part : std::initializer_list<DisplayObject*>{
             &m_usernameInput, &m_userListButton, &m_passwordInput, &m_passwordBg, &m_offlineUserList})
        m_loginPanel.add(*part);
}

// The button's room comes out of the name field: 0.5 of the panel's width instead of 0.6, so the
// right edge of the row stays where it was.
void LoginView::makeRoomForNames(bool areThereNames)
{
    m_userListButton.setVisible(areThereNames);
    m_usernameInput.setWidth((areThereNames ? 0.5 : 0.6) * PanelWidth);
}

void LoginView::buildButtons()
{
    // 504 between the margins. The sign-in button gets 504 - 204 - 12 = 288 and ends at 316; the
    // offline button runs from 328 to 532, the right margin.
    const double room = PanelWidth - 2 * Margin;
    const double offlineWidth = 204;
    m_loginBtn.setStyle("icon", "loginGo");
    m_loginBtn.setPos(Margin, ButtonsY);
    m_loginBtn.setSize(room - offlineWidth - 12, 64);
    m_offlineBtn.setStyle("icon", "loginOffline");
    m_offlineBtn.setPos(Margin + room - offlineWidth, ButtonsY);
    m_offlineBtn.setSize(offlineWidth, 64);
    // Agreed to by the school already; a child of eight comes here to play.
    m_termsBox.setSelected(true);
    auto& terms = m_loginPanel.make<display::Group>();
    terms.layOutInRow(Qt::AlignLeft | Qt::AlignVCenter);
    terms.setPos(Margin, TermsY);
    terms.setHeight(44);
    terms.add(m_termsBox);
    terms.add(m_termsLink);
    m_termsLink.setTouchable(true);
    m_loginPanel.add(m_loginBtn);
    m_loginPanel.add(m_offlineBtn);
    enableTermsAndConditions(true);
}

void LoginView::buildSSOPanel()
{
    m_ssoPanel.setStyleName("ssoPanel");
    m_ssoPanel.layOutInColumn(Qt::AlignHCenter | Qt::AlignTop, {Margin, 14, Margin, 10});
    m_ssoPanel.setGap(8);
    m_ssoPanel.place({.horizontalCentre = 0});
    // 16 below the login panel: 180 + 310 + 16 = 506. A higher login panel pushes this one down by
    // itself.
    m_ssoPanel.setY(m_loginPanel.y() + m_loginPanel.height() + 16);
    m_ssoButtonGroup.layOutInColumn();
    m_ssoButtonGroup.setGap(8);
    m_ssoPanel.add(m_ssoButtonGroup);
    m_ssoPanel.add(m_keepSignedIn);
    m_trialButton.setStyleName("homeTrialButton");
    m_trialButton.place({.right = 24, .bottom = 20});
    enableHomeTrialButton(false);
}

void LoginView::defineStates()
{
    // Panels wait below the lower edge and the logo above the upper one. "loginView" has no entry
    // here; its places are those that the builders set.
    m_states.define("preView", {{&m_loginPanel, "y", ScreenHeight + 20},
                                {&m_ssoPanel, "y", ScreenHeight + 360},
                                {&m_versionBtn, "y", -180.0}});
    // At y = 12 the login panel ends at 322, which leaves the lower part of the screen to the
    // keyboard. The SSO panel and the logo make way.
    m_states.define(
        "keyPadView",
        {{&m_loginPanel, "y", 12.0}, {&m_ssoPanel, "y", ScreenHeight + 20}, {&m_versionBtn, "y", -180.0}});
    m_states.go("preView");
    // Set after the first go(), so the screen starts in "preView" at once and later changes take
    // half a second.
    m_states.setTransition(0.5, QEasingCurve::OutCubic);
}

} // namespace login
