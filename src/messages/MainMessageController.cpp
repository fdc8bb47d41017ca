/*
 * Lets one pop-up at a time onto the screen and keeps others for later. Requests come in as
 * commander actions; while something is open, a handler either drops the request or stores the
 * action's name and arguments in the queue. Closing resets the state and runs the first stored
 * action again, which passes through the same handler and its checks like a fresh request. The
 * open flag, the kind and the id change together in setOpen and setClosed, and a handler calls
 * setOpen before it shows its box or dialog.
 */
#include "messages/MainMessageController.h"

#include "app/actions/ActivityCommanderEnum.h"
#include "app/actions/AudioActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/TestActions.h"
#include "app/logging/Log.h"
#include "platform/alert/Dialog.h"
#include "preferences/DevicePreferenceKeyEnum.h"
#include "preferences/UserPreferenceKeyEnums.h"

namespace messages {

using app::ActivityCommanderEnum::SHOW_CREDIT_EVENT;
using app::AudioActions::STOP_PLAY_SOUND;
using app::SharedActions::SHOW_RELOGIN;
using PopupActions::SHOW_MSG_BOX;

static const QString WindowSounds = QStringLiteral("GeneralWindowSounds");

MainMessageController::MainMessageController(const Surroundings& surroundings)
    : m_dialog(surroundings.dialog)
    , m_layer(surroundings.layer)
    , m_config(surroundings.config)
    , m_loginMessager(surroundings.isNetworkAvailable, m_config, surroundings.openPage)
    , m_navigationMessager(surroundings.isNetworkAvailable, m_config)
    , m_downloadMessager(surroundings.isNetworkAvailable, m_config)
    , m_globalMessager(surroundings.isNetworkAvailable, m_config, surroundings.service)
    , m_shopCreditsBox(surroundings.makeFace)
{
    m_shade.place({.left = 0, .right = 0, .top = 0, .bottom = 0});
    m_layer.add(m_cover);
    m_layer.add(m_shade);
    for (display::Component* box :
         std::initializer_list<display::Component*>{&m_shopCreditsBox, &m_reLoginBox, &m_alertBox}) {
        box->place({.horizontalCentre = 0, .verticalCentre = 0});
        box->hide();
        m_layer.add(*box);
    }
    // The old fill is cleared first: the colour is translucent (alpha 110 of 255, about 43
    // percent), so a second fill on top of it would darken the shade at every resize.
    QObject::connect(&m_shade, &display::Component::resized, &m_shade, [this] {
        const QSizeF size = m_shade.boxSize();
        m_shade.graphics().clear();
        m_shade.graphics().beginFill(QColor(14, 43, 92, 110));
        m_shade.graphics().drawRect(0, 0, size.width(), size.height());
    });
    QObject::connect(&m_shopCreditsBox.closeButton(), &controls::Button::pressed, &m_shopCreditsBox, [this] {
        if (m_shopCreditsBox.isVisible())
            m_shopCreditsBox.onCloseSelected();
    });
    m_layer.hide();
}

// The calls that are forgotten now may ask for a message once more.
MainMessageController::~MainMessageController()
{
    ComponentBaseClass::cleanUp();
}

// An open message, or a countdown box with its Kind::None, survives this with its state untouched,
// so later requests go on waiting until it is closed.
void MainMessageController::cleanUp()
{
    m_allowPopup = true;
    m_queue.clear();
    // A message may tell why the session ended; the other boxes are for the student who has left.
    if (m_currentMessageType == Kind::ShopCredit || m_currentMessageType == Kind::ReLogin) {
        m_shopCreditsBox.hide();
        m_reLoginBox.hide();
        m_layer.hide();
        setClosed();
    }
    // One whose result has no room on the device asks for a message, which the next student must not find.
    m_globalMessager.forgetCalls();
}

void MainMessageController::registerLocalCommanderActions(app::Commander& commander)
{
    using This = MainMessageController;
    commander.registerAction(SHOW_MSG_BOX, this, &This::showMsgBoxTxt);
    commander.registerAction(SHOW_CREDIT_EVENT, this, &This::showShopCreditMsgBox);
    commander.registerAction(SHOW_RELOGIN, this, &This::showReloginBox);
    commander.registerAction(PopupActions::CLOSE, this, &This::closePOPUPBackground);
    commander.registerAction(PopupActions::CLEAR_QUEUED_POPUP_MSG, this, &This::removePopupActionsQueue);
    commander.registerAction(app::SharedActions::ALLOW_POP_UP_MODE, this, &This::allowCustomerizePopup);
    // The messagers and boxes share this commander, so that a messager's SHOW_MSG_BOX and the
    // re-login box's CLOSE come back to the handlers registered above.
    for (app::ComponentBaseClass* component : std::initializer_list<app::ComponentBaseClass*>{
             &m_loginMessager, &m_navigationMessager, &m_downloadMessager, &m_globalMessager, &m_alertBox,
             &m_shopCreditsBox, &m_reLoginBox})
        component->setCommander(&commander);
}

void MainMessageController::registerTestCommanderActions(app::Commander& commander)
{
    if (app::isQAEnvironment())
        commander.registerAction(app::TestActions::TEST_RELOGIN_BOX_ACTIONS, this,
                                 &MainMessageController::reloginBoxTestLogin);
}

// With nothing open, a countdown above 0 seconds goes straight to the application's own box. Other
// messages try the device's dialog first and fall back to the own box when there is none or it
// cannot be shown.
void MainMessageController::showMsgBoxTxt(const QString& text, const QString& title,
                                          const MessageButtons& buttons, double countDownSeconds,
                                          int defaultIndex, const QString& countDownTextKey)
{
    const CountDown countDown{countDownSeconds, defaultIndex, countDownTextKey};
    if (m_isOpen) {
        // What only informs is not worth a second box after a message.
        const bool asks = std::ranges::any_of(buttons, &MessageButtonInfo::isAction);
        // With a message open, a second one that has only a "Close" button is dropped, while one
        // with a "Go_Online" action waits. Behind a box of another kind both wait. A button with
        // just a function does not count as asking.
        if (m_currentMessageType != Kind::Message || asks)
            savePopupActionsQueue({text, SHOW_MSG_BOX.name(),
                                   SHOW_MSG_BOX.arguments(text, title, buttons, countDownSeconds,
                                                          defaultIndex, countDownTextKey)});
        return;
    }
    if (countDownSeconds > 0) {
        runCommander(STOP_PLAY_SOUND, "ShakeFeatureSounds", "popupSoundEffect");
        // Kind::None and the empty id mean that, behind a countdown, even messages that only
        // inform are queued, and one of the same text is not taken for a repeat.
        setOpen(Kind::None);
        return showCustomerizeMsgBoxTxt(title, text, buttons, countDown);
    }
    // Set before the dialog is shown: were a button answered while show() still runs, setting it
    // afterwards would mark a closed message as open for good.
    setOpen(Kind::Message, text);
    runCommander(STOP_PLAY_SOUND, WindowSounds, "popupSoundEffect");
    if (m_dialog.isSupported()) {
        if (showNativeDialog(title, text, buttons))
            return;
        if (app::isQAEnvironment())
            return showCustomerizeMsgBoxTxt("Crushed", "You have crash our notification:" + text, {});
    }
    showCustomerizeMsgBoxTxt(title, text, buttons);
}

// Takes the title before the text, the reverse of showMsgBoxTxt and SHOW_MSG_BOX; both are
// strings, so the compiler does not notice a swap.
void MainMessageController::showCustomerizeMsgBoxTxt(const QString& title, const QString& text,
                                                     const MessageButtons& buttons,
                                                     const CountDown& countDown)
{
    m_alertBox.setMsg(title, text, buttons, countDown);
    showBox(m_alertBox);
}

// The next waiting pop-up comes up before the pressed button's action runs.
bool MainMessageController::showNativeDialog(const QString& title, const QString& text,
                                             const MessageButtons& buttons)
{
    const auto close = [this] { closeClicked(); };
    const alert::Button closeButton{style::text("Close"), close};
    constexpr int mostButtons = 2;
    // Three or more buttons bring up an error notice in place of the message. Its result is
    // returned like that of a real message, so a notice that was shown also stops the fallback to
    // the own box.
    if (buttons.size() > mostButtons)
        return m_dialog.show("Developer ERROR", "cannot support " + title + " with more than 2 buttons",
                             {closeButton}, close);
    QList<alert::Button> shown;
    for (const MessageButtonInfo& button : buttons) {
        // The button is captured by copy because the handler runs after the loop variable is gone.
        shown.append({button.label, [this, button] {
                          closeClicked(button.signsOut());
                          if (button.isAction())
                              runCommander(button.actionName);
                          else if (button.func)
                              button.func();
                      }});
    }
    if (shown.isEmpty())
        shown << closeButton;
    // Each message is answered, as in the application's own box. Of two buttons the first declines.
    return m_dialog.show(title, text, shown, shown.first().pressed);
}

void MainMessageController::showShopCreditMsgBox(const QString& total, int certificateType,
                                                 const std::shared_ptr<app::wire::ShopCredit>& credit)
{
    // Unlike messages and the re-login box, credits are also held back while pop-ups are not
    // allowed, even with nothing open. A request that comes while the credits box is open is
    // dropped.
    if (m_isOpen || !m_allowPopup) {
        if (m_currentMessageType != Kind::ShopCredit)
            savePopupActionsQueue(
                {{}, SHOW_CREDIT_EVENT.name(), SHOW_CREDIT_EVENT.arguments(total, certificateType, credit)});
        return;
    }
    setOpen(Kind::ShopCredit);
    const auto store = m_config.userPref();
    m_shopCreditsBox.setFaceSetting(
        store ? amf::toText(store->getPreference(preferences::UserPreferenceKeyEnums::FACE_SETTING)) : "");
    m_shopCreditsBox.setShopCreditData(shopCreditLines(amf::toInt(total), certificateType, credit));
    runCommander(STOP_PLAY_SOUND, "ShopCreditSounds", "creditSoundEffect");
    showBox(m_shopCreditsBox);
}

void MainMessageController::showReloginBox(const QString& title, const QString& userName)
{
    if (m_isOpen) {
        if (m_currentMessageType != Kind::ReLogin)
            savePopupActionsQueue({{}, SHOW_RELOGIN.name(), SHOW_RELOGIN.arguments(title, userName)});
        return;
    }
    setOpen(Kind::ReLogin);
    runCommander(STOP_PLAY_SOUND, WindowSounds, "notifySoundEffect");
    const auto store = m_config.devicePref();
    const QString lastName =
        store ? amf::toText(store->getPreference(preferences::DevicePreferenceKeyEnum::DEFAULT_USERNAME))
              : "";
    m_reLoginBox.setTitle(title);
    showBox(m_reLoginBox);
    // Comes after showBox, as it also empties the password field and moves the focus there.
    // Without a given name the last one stored on the device is used; if that is empty too, the
    // box's login() does nothing.
    m_reLoginBox.setUserName(userName.isEmpty() ? lastName : userName);
}

void MainMessageController::showBox(display::Component& box)
{
    m_layer.show();
    box.show();
}

// The state is reset before the queue runs, or the replayed action would find m_isOpen still set
// and be queued or dropped again. When signing out, the waiting entries stay where they are until
// cleanUp clears them.
void MainMessageController::closeClicked(bool signsOut)
{
    setClosed();
    if (!signsOut)
        runPopupActionsQueue();
}

void MainMessageController::closePOPUPBackground(bool signsOut)
{
    // Hidden before closeClicked, which may at once show the layer again for the next box; the
    // other way round that box would vanish.
    m_layer.hide();
    closeClicked(signsOut);
}

void MainMessageController::savePopupActionsQueue(const PopupQueue::Entry& entry)
{
    // With message "A" open, another "A" is dropped here and "B" is queued. Entries of the other
    // boxes have an empty id and so never match an open message.
    if (m_currentMessageID.isEmpty() || entry.id != m_currentMessageID)
        m_queue.add(entry);
}

void MainMessageController::runPopupActionsQueue()
{
    // The entries are kept, and allowCustomerizePopup starts them once pop-ups are allowed again.
    if (!m_allowPopup)
        return;
    // Taken out first: what it runs may ask for further ones.
    if (const auto next = m_queue.take())
        runCommander(next->action, next->arguments);
}

void MainMessageController::allowCustomerizePopup(bool allow)
{
    // Only the change from false to true starts the queue, and just its first entry; each closing
    // brings up the next. If something is open, its closing does this instead.
    if (std::exchange(m_allowPopup, allow) != allow && allow && !m_isOpen)
        runPopupActionsQueue();
}

void MainMessageController::reloginBoxTestLogin(const QString& password, bool login)
{
    m_reLoginBox.setPassword(password);
    if (login)
        m_reLoginBox.login();
    else
        m_reLoginBox.exit();
}

// Only messages pass an id, their text; for the other kinds it stays empty, which switches off the
// check for repeats.
void MainMessageController::setOpen(Kind kind, const QString& id)
{
    m_isOpen = true;
    m_currentMessageType = kind;
    m_currentMessageID = id;
}

void MainMessageController::setClosed()
{
    m_isOpen = false;
    m_currentMessageType = Kind::None;
    m_currentMessageID.clear();
}

} // namespace messages
