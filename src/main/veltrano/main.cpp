#include "main/application/AndroidWrenfold.h"
#include "platform/alert/Dialog.h"
#include "platform/device/Descriptor.h"
#include "platform/device/SystemDevice.h"
#include "platform/display/StageView.h"
#include "platform/net/HttpNetwork.h"
#include "platform/sound/SystemPlayer.h"
#include "platform/web/EngineBrowser.h"

#include <QApplication>

int main(int count, char** arguments)
{
    web::EngineBrowser::registerSchemes();
    const QApplication program(count, arguments);
    QApplication::setApplicationName("Veltrano");
    const device::Settings settings =
        device::Settings::read(device::Settings::usualFile()).value_or(device::Settings());

    values::SystemClock clock;
    device::SystemDevice device(settings, clock);
    const bool isForTesters = device::descriptor().versionLabel.contains("QA", Qt::CaseInsensitive);
    using PlainHttp = net::HttpNetwork::PlainHttp;
    net::HttpNetwork network(clock, isForTesters ? PlainHttp::Anywhere : PlainHttp::ToLoopback);
    sound::SystemPlayer sounds(network, clock);
    alert::SystemDialog dialog;

    const application::ScreenFit fit(device.screen());
    display::Stage stage(fit.stageSize);
    display::StageView window(stage);
    window.setWindowTitle("Veltrano");
    web::EngineBrowser browser(window, device.storageFolder() + "pages");
    application::AndroidWrenfold application({device, settings, network, clock, sounds, browser, dialog},
                                             stage, fit);
    QObject::connect(&application, &application::AndroidWrenfold::exitRequested, &program,
                     &QCoreApplication::quit);
    // For measuring the start: ends with the first screen.
    if (QApplication::arguments().contains("--until-shown")) {
        const auto end = [&window] {
            window.viewport()->repaint();
            QApplication::quit();
        };
        QObject::connect(&application.view(), &display::Component::created, &window, end,
                         Qt::QueuedConnection);
    }
    window.show();
    return QApplication::exec();
}
