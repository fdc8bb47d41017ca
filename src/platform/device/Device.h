#pragma once

#include <QObject>
#include <QSize>
#include <QUrl>

namespace device {

struct Screen
{
    QSize pixels;
    double dotsPerInch = 160;
};

struct NetworkInterface
{
    QString name;
    QString displayName;
    QString hardwareAddress;
    bool isActive = false;

    bool operator==(const NetworkInterface&) const = default;
};

// What the program asks about the device it runs on, and what the device tells it.
class Device : public QObject
{
    Q_OBJECT
public:
    virtual Screen screen() const = 0;
    virtual QString architecture() const = 0; // "x86" or "ARM"
    // Without the loopback interface.
    virtual QList<NetworkInterface> networkInterfaces() const = 0;
    // The folder, ending in "/", below which everything is kept.
    virtual QString storageFolder() const = 0;

    // Shows a web page in the device's own browser. Only http and https addresses are handed on; false when
    // the address is another or the device has no browser.
    bool openPage(const QUrl& address);

signals:
    void activated();
    void deactivated();
    void networkChanged();
    // The back key of a tablet, or Ctrl+Backspace. While anyone listens, the key has no other effect.
    void backPressed();
    // The keyboard on the screen came up or went away. On a desk there is none, and neither is told.
    void keyboardShown();
    void keyboardHidden();

protected:
    virtual bool openInBrowser(const QUrl& address) = 0;
};

} // namespace device
