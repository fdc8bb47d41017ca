#pragma once

#include "platform/device/Device.h"

// A device whose facts a test sets; its signals are emitted by the test.
class FakeDevice : public device::Device
{
public:
    device::Screen givenScreen{{1280, 752}, 160};
    QString givenArchitecture = "ARM";
    QList<device::NetworkInterface> givenInterfaces{{"wlan0", "wlan0", "02:00:00:00:00:01", true}};
    QString givenStorageFolder;

    device::Screen screen() const override { return givenScreen; }
    QString architecture() const override { return givenArchitecture; }
    QList<device::NetworkInterface> networkInterfaces() const override { return givenInterfaces; }
    QString storageFolder() const override { return givenStorageFolder; }

    QList<QUrl> openedPages;

protected:
    bool openInBrowser(const QUrl& address) override
    {
        openedPages << address;
        return true;
    }
};
