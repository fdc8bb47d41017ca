/*
 * Starts the program: it reads the settings, builds the device, network, sound and dialog, shows a
 * splash picture and then creates the application on a stage in a window. The objects are locals
 * of main, so their order is also their lifetime: the application is built after what it uses and
 * destroyed before it. The splash closes when the root view reports that it is created.
 */
#include "main/application/AndroidWrenfold.h"
#include "platform/alert/Dialog.h"
#include "platform/device/Descriptor.h"
#include "platform/device/SystemDevice.h"
#include "platform/display/StageView.h"
#include "platform/net/HttpNetwork.h"
#include "platform/sound/SystemPlayer.h"
#include "platform/style/StyleSheet.h"
#include "platform/web/EngineBrowser.h"

#include <QApplication>
#include <QSplashScreen>
#include <cstdio>

int main(int count, char** arguments)
{
    // Stays ahead of QApplication, since Qt wants custom URL schemes registered before the
    // application object exists.
    web::EngineBrowser::registerSchemes();
    const QApplication program(count, arguments);
    QApplication::setApplicationName("Veltrano");
    const auto read = device::Settings::read(device::Settings::usualFile());
    // Settings that cannot be read do not stop the start: the reason is logged and default
    // settings are used below.
    if (!read)
        qWarning("%s", qPrintable(read.error().message));
    const device::Settings settings = read.value_or(device::Settings());

    values::SystemClock clock;
    device::SystemDevice device(settings, clock);
    const bool isForTesters = device::isForTesters(device::descriptor().versionLabel);
    // Builds for testers may use plain HTTP with any host, others only with the machine itself.
    // The network and the browser get the same rule.
    const auto plainHttp = isForTesters ? net::PlainHttp::Anywhere : net::PlainHttp::ToLoopback;
    net::HttpNetwork network(clock, plainHttp);
    sound::SystemPlayer sounds(network, clock);
    alert::SystemDialog dialog;

    // Worked out before the splash, whose picture and the stage both take their size from it.
    const application::ScreenFit fit(device.screen());
    // While the application loads, the login screen's background is there already.
    const style::Picture background = style::StyleSheet::application().picture("loginBackground");
    QSplashScreen splash(background.pixmap(style::densityFor(program.devicePixelRatio()), fit.stageSize));
    splash.show();
    // The event loop is not running yet, so this lets the splash be drawn before the long
    // construction below.
    QApplication::processEvents();

    display::Stage stage(fit.stageSize);
    display::StageView window(stage);
    window.setWindowTitle("Veltrano");
    window.setMinimumSize(955, 550);
    window.setBackgroundBrush(QColor(0x5BA5CC)); // beside the stage, where the window has another shape
    web::EngineBrowser browser(window, device.storageFolder() + "pages", plainHttp);
    application::AndroidWrenfold application({device, settings, network, clock, sounds, browser, dialog},
                                             stage, fit);
    QObject::connect(&application, &application::AndroidWrenfold::exitRequested, &program,
                     &QCoreApplication::quit);
    QObject::connect(&application.view(), &display::Component::created, &splash, &QWidget::close);
    // For testing and measuring the start: ends with the first screen.
    if (QApplication::arguments().contains("--until-shown")) {
        // Repaints at once, so the first screen has really been drawn before the message is
        // printed.
        const auto end = [&window] {
            window.viewport()->repaint();
            std::puts("The first screen is shown.");
            QApplication::quit();
        };
        // Queued, so that it runs from the event loop; a quit before exec has started would have
        // no effect.
        QObject::connect(&application.view(), &display::Component::created, &window, end,
                         Qt::QueuedConnection);
    }
    // Settings that give a size mean a window on a desk.
    if (settings.text("screen").isEmpty())
        window.showMaximized();
    else
        window.show();
    return QApplication::exec();
}
