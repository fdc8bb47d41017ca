/*
 * Checks what the device object reports about the machine, how settings override it, and how it
 * passes on the back key, activation and web addresses. Real Qt events, signals and URL handlers
 * are used, with the test object receiving the addresses in place of a browser. The last tests
 * read the built-in descriptor and settings files in different states.
 */
#include "platform/device/SystemDevice.h"
#include "platform/device/Descriptor.h"
#include "support/ManualClock.h"

#include <QDesktopServices>
#include <QLineEdit>
#include <QRegularExpression>
#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>

class SystemDeviceTest : public QObject
{
    Q_OBJECT

    values::ManualClock m_clock;
    QStringList m_opened;

private slots:
    void tellsWhatTheProgramComparesWith()
    {
        const device::SystemDevice device({}, m_clock);
        QVERIFY(device.architecture() == "x86" || device.architecture() == "ARM");
        for (const auto& interface : device.networkInterfaces())
            QVERIFY(interface.name != "lo");
        QVERIFY(device.storageFolder().startsWith('/') && device.storageFolder().endsWith('/'));
        QVERIFY(!device.screen().pixels.isEmpty());
    }

    void followsItsSettings()
    {
        const device::Settings settings({{"screen", "2048x1536@300"}, {"storageFolder", "/somewhere/else"}});
        const device::SystemDevice device(settings, m_clock);
        QCOMPARE(device.screen().pixels, QSize(2048, 1536));
        QCOMPARE(device.screen().dotsPerInch, 300);
        // The folder was given without a slash at its end; one is added, so file names can be
        // appended directly.
        QCOMPARE(device.storageFolder(), "/somewhere/else/");
    }

    void backKeyIsTakenFromTheField()
    {
        device::SystemDevice device({}, m_clock);
        QLineEdit field("two words");
        field.show();
        field.setFocus();
        QVERIFY(QTest::qWaitForWindowActive(&field));
        QSignalSpy back(&device, &device::Device::backPressed);
        // Keys are sent to the window, not straight to the field, so the device can take them
        // first. In a line edit Ctrl+Backspace would delete a word; the unchanged text shows that
        // it never got there. Plain Backspace still does.
        QTest::keyClick(field.windowHandle(), Qt::Key_Backspace, Qt::ControlModifier);
        QTest::keyClick(field.windowHandle(), Qt::Key_Back);
        QCOMPARE(back.count(), 2);
        QCOMPARE(field.text(), "two words");
        QTest::keyClick(field.windowHandle(), Qt::Key_Backspace);
        QCOMPARE(back.count(), 2);
        QCOMPARE(field.text(), "two word");
    }

    // Stands in for the desktop's programs.
    Q_INVOKABLE void open(const QUrl& address) { m_opened << address.toString(); }

    void onlyWebPagesReachTheBrowser()
    {
        // Handlers are set for the refused schemes too, so an address let through by mistake would
        // land in m_opened and fail the final comparison. Qt calls open() by its name, which is
        // why it must be invokable.
        for (const char* scheme : {"http", "https", "file", "mailto", "market"})
            QDesktopServices::setUrlHandler(scheme, this, "open");
        device::SystemDevice device({}, m_clock);
        // Besides foreign schemes, an address without a host and one without a scheme are refused.
        for (const char* refused : {"", "file:///etc/hostname", "market://details", "mailto:a@example.org",
                                    "https:///nowhere", "example.org"})
            QVERIFY2(!device.openPage(QUrl(refused)), refused);
        QVERIFY(device.openPage(QUrl("https://example.org/trial?a=1")));
        QVERIFY(device.openPage(QUrl("HTTP://example.org/")));
        // QUrl writes the scheme in lower case, so HTTP comes back as http.
        QCOMPARE(m_opened, QStringList({"https://example.org/trial?a=1", "http://example.org/"}));
    }

    void tellsActivationOnlyWhenItChanges()
    {
        emit qGuiApp->applicationStateChanged(Qt::ApplicationInactive);
        device::SystemDevice device({}, m_clock);
        QSignalSpy activated(&device, &device::Device::activated);
        QSignalSpy deactivated(&device, &device::Device::deactivated);
        emit qGuiApp->applicationStateChanged(Qt::ApplicationActive);
        // Whatever the device took as its starting state, it is active from here on. Inactive
        // followed by Hidden is then one change, and the return to Active another.
        activated.clear();
        for (const auto state : {Qt::ApplicationInactive, Qt::ApplicationHidden, Qt::ApplicationActive})
            emit qGuiApp->applicationStateChanged(state);
        QCOMPARE(deactivated.count(), 1);
        QCOMPARE(activated.count(), 1);
    }

    void descriptorIsBuiltIn()
    {
        static const QRegularExpression number("^\\d+\\.\\d+\\.\\d+$");
        QVERIFY(number.match(device::descriptor().versionNumber).hasMatch());
        QVERIFY(!device::descriptor().versionLabel.isEmpty());
    }

    void settingsFiles()
    {
        QTemporaryDir folder;
        QFile file(folder.filePath("settings.json"));
        QCOMPARE(device::Settings::read(file.fileName()).error().kind, Error::Kind::NotFound);
        QVERIFY(file.open(QIODevice::WriteOnly));
        file.write("{\"entryPoint.LIVE\": \"https://example.org/\"");
        // The settings are read by file name while this file is still open, so buffered text must
        // be written out first. Without its closing brace the JSON is damaged; adding the brace
        // later makes it whole.
        file.flush();
        QCOMPARE(device::Settings::read(file.fileName()).error().kind, Error::Kind::Damaged);
        file.write("}");
        file.flush();
        const auto settings = device::Settings::read(file.fileName());
        QCOMPARE(settings->text("entryPoint.LIVE"), "https://example.org/");
        QCOMPARE(settings->text("speechKey"), "");
    }
};

QTEST_MAIN(SystemDeviceTest)
#include "SystemDeviceTest.moc"
