#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "app/models/MainConfigModel.h"
#include "messages/PopupActions.h"
#include "platform/style/Texts.h"

namespace messages {

// Whether the device has a connection; without a probe it counts as connected.
using NetworkProbe = std::function<bool()>;

// The base of those who turn the named actions of an area into messages: a title, a text and buttons.
class ParentMessageController : public app::ComponentBaseClass
{
public:
    ParentMessageController(NetworkProbe isNetworkAvailable, const app::MainConfigModel& config);

protected:
    bool isNoConnection() const { return m_isNetworkAvailable && !m_isNetworkAvailable(); }
    bool isSSO() const { return m_config.isSSO(); }
    app::PreferencesPointer devicePref() const { return m_config.devicePref(); }

    // Titles and texts are finished ones here.
    void show(const QString& title, const QString& text, const MessageButtons& buttons = {});
    // Tells testers the code, and in all other builds the analytics service.
    static QString appendTitleErrorCode(const QString& title, const QString& code);

    static MessageButtonInfo button(const QString& labelKey) { return {.label = style::text(labelKey)}; }
    template <typename Signature>
    static MessageButtonInfo button(const QString& labelKey, const app::ActionType<Signature>& action)
    {
        static_assert(app::ActionType<Signature>::required == 0, "Buttons run actions without arguments.");
        return {.label = style::text(labelKey), .actionName = action.name()};
    }

private:
    NetworkProbe m_isNetworkAvailable;
    const app::MainConfigModel& m_config;
};

} // namespace messages
