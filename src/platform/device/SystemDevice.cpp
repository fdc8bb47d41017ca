/*
 * Answers questions about the device from Qt and turns Qt's notices into the signals of Device.
 * Activation and keyboard changes arrive as Qt signals, the back key through an event filter on
 * the application, and network changes by polling with a timer. For activation, keyboard and
 * network the last known state is kept, and a signal goes out only when the new one differs.
 */
#include "platform/device/SystemDevice.h"

#include "platform/values/EventLoopEntry.h"

#include <QDesktopServices>
#include <QDir>
#include <QGuiApplication>
#include <QInputMethod>
#include <QKeyEvent>
#include <QMetaMethod>
#include <QNetworkInterface>
#include <QRegularExpression>
#include <QScreen>
#include <QStandardPaths>

namespace device {

static constexpr qint64 networkCheckMilliseconds = 3000;

static QString storageFolderOf(const Settings& settings)
{
    const QString given = settings.text("storageFolder");
    const QString folder =
        given.isEmpty() ? QStandardPaths::writableLocation(QStandardPaths::AppDataLocation) : given;
    // A relative folder is taken from the current directory, and cleanPath() drops dots and a
    // trailing slash: "/srv/kept/../data/" becomes "/srv/data/".
    return QDir::cleanPath(QDir(folder).absolutePath()) + '/';
}

static std::optional<Screen> givenScreen(const QString& text)
{
    // The whole text must match: "1280x752@160" does, "80x600@160" does not, as a side needs three
    // or four digits. Without a match screen() asks the real screen.
    static const QRegularExpression pattern("^(\\d{3,4})x(\\d{3,4})@(\\d{2,3})$");
    const auto match = pattern.match(text);
    if (!match.hasMatch())
        return {};
    return Screen{QSize(match.captured(1).toInt(), match.captured(2).toInt()), match.captured(3).toDouble()};
}

// The first list of interfaces is taken here, so the first check has something to compare with and
// does not report a change merely because the program started.
SystemDevice::SystemDevice(const Settings& settings, values::Clock& clock)
    : m_storageFolder(storageFolderOf(settings))
    , m_givenScreen(givenScreen(settings.text("screen")))
    , m_isActive(qGuiApp->applicationState() == Qt::ApplicationActive)
    , m_lastInterfaces(networkInterfaces())
    , m_networkCheck(
          clock, [this] { compareNetwork(); }, values::Timer::Repeat::Always)
{
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, &SystemDevice::noteActivation);
    connect(qGuiApp->inputMethod(), &QInputMethod::visibleChanged, this, &SystemDevice::noteKeyboard);
    // A filter on the application sees the events before the objects they are meant for.
    qGuiApp->installEventFilter(this);
    m_networkCheck.start(networkCheckMilliseconds);
}

Screen SystemDevice::screen() const
{
    if (m_givenScreen)
        return *m_givenScreen;
    const QScreen* screen = qGuiApp->primaryScreen();
    // Qt gives sizes in device-independent points. At a ratio of 1.5, 1280 x 800 becomes 1920 x
    // 1200 pixels, and the density has to grow alike for physical sizes to stay right.
    return {screen->size() * screen->devicePixelRatio(),
            screen->physicalDotsPerInch() * screen->devicePixelRatio()};
}

QString SystemDevice::architecture() const
{
    // "arm" and "arm64" both count as ARM, and whatever else Qt names as x86.
    return QSysInfo::currentCpuArchitecture().startsWith("arm") ? "ARM" : "x86";
}

QList<NetworkInterface> SystemDevice::networkInterfaces() const
{
    QList<NetworkInterface> interfaces;
    for (const auto& found : QNetworkInterface::allInterfaces()) {
        const auto flags = found.flags();
        if (flags & QNetworkInterface::IsLoopBack)
            continue;
        const bool isActive =
            flags.testFlag(QNetworkInterface::IsUp) && flags.testFlag(QNetworkInterface::IsRunning);
        interfaces << NetworkInterface{found.name(), found.humanReadableName(), found.hardwareAddress(),
                                       isActive};
    }
    return interfaces;
}

bool SystemDevice::openInBrowser(const QUrl& address)
{
    return QDesktopServices::openUrl(address);
}

bool SystemDevice::eventFilter(QObject*, QEvent* event)
{
    // With no listener the key must pass, so that Ctrl+Backspace can still delete a word in a text
    // field.
    if (event->type() != QEvent::KeyPress ||
        !isSignalConnected(QMetaMethod::fromSignal(&Device::backPressed)))
        return false;
    const auto* key = static_cast<QKeyEvent*>(event);
    const bool isBack = key->key() == Qt::Key_Back ||
                        (key->key() == Qt::Key_Backspace && key->modifiers().testFlag(Qt::ControlModifier));
    if (isBack)
        values::fromEventLoop([&] { emit backPressed(); });
    // True ends the event here, so the receiver does not act on the key as well.
    return isBack;
}

void SystemDevice::noteActivation(Qt::ApplicationState state)
{
    const bool isActive = state == Qt::ApplicationActive;
    // exchange() stores the new state and gives back the old. Going from inactive to hidden is no
    // change here, as both are not active.
    if (isActive == std::exchange(m_isActive, isActive))
        return;
    values::fromEventLoop([&] { isActive ? emit activated() : emit deactivated(); });
}

void SystemDevice::noteKeyboard()
{
    // visibleChanged brings no value, so the state is asked for.
    const bool isShown = qGuiApp->inputMethod()->isVisible();
    if (isShown != std::exchange(m_isKeyboardShown, isShown))
        values::fromEventLoop([&] { isShown ? emit keyboardShown() : emit keyboardHidden(); });
}

void SystemDevice::compareNetwork()
{
    // Compared by value and in order, so an interface that comes, goes, is renamed or changes its
    // activity counts as a change.
    const auto interfaces = networkInterfaces();
    if (interfaces != std::exchange(m_lastInterfaces, interfaces))
        emit networkChanged();
}

} // namespace device
