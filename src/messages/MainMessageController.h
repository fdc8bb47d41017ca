#pragma once

#include "messages/AlertBox.h"
#include "messages/DownloadActivityMessageController.h"
#include "messages/GlobalErrorMessageController.h"
#include "messages/LoginInitViewMessageController.h"
#include "messages/NavigationMessageController.h"
#include "messages/PopupQueue.h"
#include "messages/ReLoginBox.h"
#include "messages/ShopCreditsMessage.h"
#include "platform/display/Cover.h"

namespace alert {
class Dialog;
}

namespace messages {

// Shows all pop-ups of the application, one at a time: messages, in the device's own dialog where it has one,
// the re-login box and the credits box. What is asked for meanwhile waits, takes the place of a waiting
// message of the same text, or is dropped.
class MainMessageController : public app::ComponentBaseClass
{
public:
    struct Surroundings
    {
        NetworkProbe isNetworkAvailable;
        app::IFramework& service;
        const app::MainConfigModel& config;
        alert::Dialog& dialog;
        display::Group& layer; // that the boxes lie in
        std::function<void(const QUrl&)> openPage;
        FaceMaker makeFace = {};
    };
    explicit MainMessageController(const Surroundings& surroundings);
    ~MainMessageController() override;

    // At logout: nothing waits or is held any more, and no call is sent again. Stays on the bus.
    void cleanUp() override;

    bool isOpen() const { return m_isOpen; }

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;
    void registerTestCommanderActions(app::Commander& commander) override;

private:
    enum class Kind { None, Message, ReLogin, ShopCredit };

    void showMsgBoxTxt(const QString& text, const QString& title, const MessageButtons& buttons,
                       double countDownSeconds, int defaultIndex, const QString& countDownTextKey);
    void showCustomerizeMsgBoxTxt(const QString& title, const QString& text, const MessageButtons& buttons,
                                  const CountDown& countDown = {});
    bool showNativeDialog(const QString& title, const QString& text, const MessageButtons& buttons);
    void showShopCreditMsgBox(const QString& total, int certificateType,
                              const std::shared_ptr<app::wire::ShopCredit>& credit);
    void showReloginBox(const QString& title, const QString& userName);
    void showBox(display::Component& box);
    void closeClicked(bool signsOut = false);
    void closePOPUPBackground(bool signsOut);
    void savePopupActionsQueue(const PopupQueue::Entry& entry);
    void runPopupActionsQueue();
    void removePopupActionsQueue() { m_queue.take(); }
    void allowCustomerizePopup(bool allow);
    void reloginBoxTestLogin(const QString& password, bool login);

    void setOpen(Kind kind, const QString& id = {});
    void setClosed();

    alert::Dialog& m_dialog;
    display::Group& m_layer;
    const app::MainConfigModel& m_config;
    LoginInitViewMessageController m_loginMessager;
    NavigationMessageController m_navigationMessager;
    DownloadActivityMessageController m_downloadMessager;
    GlobalErrorMessageController m_globalMessager;

    display::Cover m_cover;
    display::Component m_shade; // over all that lies beneath a box
    ShopCreditsMessage m_shopCreditsBox;
    ReLoginBox m_reLoginBox;
    AlertBox m_alertBox;

    PopupQueue m_queue;
    bool m_isOpen = false;
    bool m_allowPopup = true;
    Kind m_currentMessageType = Kind::None;
    QString m_currentMessageID; // the text of the open message
};

} // namespace messages
