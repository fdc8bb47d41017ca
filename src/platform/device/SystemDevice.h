#pragma once

#include "platform/device/Device.h"
#include "platform/device/Settings.h"
#include "platform/values/Clock.h"

namespace device {

// The device as Qt knows it. Make it after the application object.
//
// Settings: "storageFolder", the folder for everything kept, and "screen", as in "1280x752@160" (points and
// dots per inch), which stands in for the real screen: on a desk the program runs in a window of that size.
class SystemDevice : public Device
{
    Q_OBJECT
public:
    SystemDevice(const Settings& settings, values::Clock& clock);

    Screen screen() const override;
    QString architecture() const override;
    QList<NetworkInterface> networkInterfaces() const override;
    QString storageFolder() const override { return m_storageFolder; }

protected:
    bool openInBrowser(const QUrl& address) override;
    bool eventFilter(QObject* receiver, QEvent* event) override;

private:
    void noteActivation(Qt::ApplicationState state);
    void compareNetwork();
    void noteKeyboard();

    QString m_storageFolder;
    std::optional<Screen> m_givenScreen;
    bool m_isActive;
    bool m_isKeyboardShown = false;
    QList<NetworkInterface> m_lastInterfaces;
    values::Timer m_networkCheck;
};

} // namespace device
