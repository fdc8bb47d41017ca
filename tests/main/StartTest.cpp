/*
 * Checks two things worked out from device data: how a view is fitted to a screen, and whether a
 * network counts as available for the service's address. Each _data method fills a table, and the
 * test of the same name runs once per row.
 */
#include "main/application/ScreenFit.h"
#include "platform/device/Settings.h"
#include "shell/DefaultNetworkInfo.h"
#include "support/FakeDevice.h"

#include <QTest>

using application::ScreenFit;

// What the program finds out about the device before it comes up.
class StartTest : public QObject
{
    Q_OBJECT

private slots:
    void screens_data()
    {
        QTest::addColumn<QSize>("pixels");
        QTest::addColumn<double>("dotsPerInch");
        QTest::addColumn<int>("density");
        QTest::addColumn<QSizeF>("viewSize");
        QTest::addColumn<QSizeF>("scales");
        const QSizeF one(1, 1);
        QTest::newRow("small") << QSize(1024, 600) << 160.0 << 160 << QSizeF(1280, 752)
                               << QSizeF(0.8, 600 / 752.0);
        // The same result as above: the longer side counts as the width, however the device is
        // held.
        QTest::newRow("upright") << QSize(600, 1024) << 160.0 << 160 << QSizeF(1280, 752)
                                 << QSizeF(0.8, 600 / 752.0);
        // The screen lacks 32 of the 752 units of height, and still nothing is scaled.
        QTest::newRow("a strip short") << QSize(1280, 720) << 160.0 << 160 << QSizeF(1280, 752) << one;
        QTest::newRow("usual") << QSize(1280, 800) << 213.0 << 160 << QSizeF(1280, 800) << one;
        // Density 240 is 1.5 times 160, so 1920 / 1.5 gives 1280 and 1200 / 1.5 gives 800.
        QTest::newRow("dense") << QSize(1920, 1200) << 224.0 << 240 << QSizeF(1280, 800) << one;
        QTest::newRow("dense, nearly square")
            << QSize(2048, 1536) << 264.0 << 240 << QSizeF(2048 / 1.5, 1024) << one;
        QTest::newRow("densest") << QSize(2560, 1600) << 300.0 << 320 << QSizeF(1280, 800) << one;
        // Halving the pixels would give 1024 x 768; the view is 1280 wide instead, and 1280 * 1536
        // / 2048 makes it 960 high.
        QTest::newRow("largest") << QSize(2048, 1536) << 300.0 << 320 << QSizeF(1280, 960) << one;
    }
    void screens()
    {
        QFETCH(QSize, pixels);
        QFETCH(double, dotsPerInch);
        const ScreenFit fit({pixels, dotsPerInch});
        QTEST(fit.density, "density");
        QTEST(fit.viewSize, "viewSize");
        QTEST(QSizeF(fit.scaleX, fit.scaleY), "scales");
        QCOMPARE(fit.isLargeScreen, fit.density == 320 && pixels == QSize(2048, 1536));
    }

    void network_data()
    {
        QTest::addColumn<QList<device::NetworkInterface>>("interfaces");
        QTest::addColumn<QString>("service");
        QTest::addColumn<bool>("isAvailable");
        using Interfaces = QList<device::NetworkInterface>;
        const QString far = "https://school.test/entry";
        QTest::newRow("none") << Interfaces{} << far << false;
        QTest::newRow("inactive") << Interfaces{{"wlan0", "wlan0", "02:01", false}} << far << false;
        QTest::newRow("active") << Interfaces{{"wlan0", "wlan0", "02:01", true}} << far << true;
        // An active pseudo interface counts only if it has a hardware address, as the next row
        // shows.
        QTest::newRow("pseudo") << Interfaces{{"t", "Tunnel Pseudo-Interface", "", true}} << far << false;
        QTest::newRow("pseudo with an address")
            << Interfaces{{"t", "Tunnel Pseudo-Interface", "02:01", true}} << far << true;
        // A loopback address is reached without any interface.
        QTest::newRow("service on this device") << Interfaces{} << "http://127.0.0.1:8080/entry" << true;
    }
    void network()
    {
        QFETCH(QList<device::NetworkInterface>, interfaces);
        QFETCH(QString, service);
        FakeDevice device;
        device.givenInterfaces = interfaces;
        const device::Settings settings(QJsonObject{{"liveEntryPoint", service}});
        QTEST(shell::isNetWorkAvailable(device, settings), "isAvailable");
    }
};

QTEST_GUILESS_MAIN(StartTest)
#include "StartTest.moc"
