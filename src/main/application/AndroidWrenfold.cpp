/*
 * Puts the running application together: it sets up what is shared by the whole process, sizes the
 * root view, builds the top controller with its subsystems and connects both to the device's
 * signals. The order in the constructor matters, because the controller is built on top of the
 * registrations, the page folders and the view's size. Afterwards control arrives through signals:
 * back, activated and deactivated from the device, and the controller's wish to exit, which is
 * passed on as exitRequested.
 */
#include "main/application/AndroidWrenfold.h"

#include "app/Orvendel/Records.h"
#include "app/logging/AnalyticsClient.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "app/logging/Log.h"
#include "app/util/ReadText.h"
#include "diagrams/Diagrams.h"
#include "main/application/joining/Joining.h"
#include "platform/device/Descriptor.h"
#include "platform/device/Settings.h"
#include "platform/values/EventLoopEntry.h"
#include "platform/web/View.h"
#include "webview/LocalPages.h"
#include "widgets/Widgets.h"

#include <QLocale>
#include <QStandardPaths>

namespace application {

using app::AnalyticsClient;
using shell::MainNavigatorController;

AndroidWrenfold::AndroidWrenfold(const shell::Surroundings& surroundings, display::Stage& stage,
                                 const ScreenFit& fit)
    : m_surroundings(surroundings)
    , m_faces(surroundings.device.storageFolder(), surroundings.network)
    , m_mainScreen(m_faces)
{
    QLocale::setDefault(QLocale("en_AU"));
    // Records, widgets and diagrams are registered before the controller is built, so they are
    // known by the time its subsystems start to work.
    app::wire::registerRecords();
    widgets::registerAll();
    diagrams::registerAll();
    app::ReadText::Instance().connectTo(surroundings.network, surroundings.sounds);
    // Pages lie over everything that the application draws, its messages too.
    connect(&stage, &display::Stage::coverChanged, this,
            [this, &stage] { m_surroundings.browser.setCovered(stage.isCovered()); });
    AnalyticsClient::current().startSession();
    reportScreen(app::FlurryLogTypeEnum::SCREEN_RESOLUTION);

    // The pages object is shared by the whole process. Its folders and version are filled in
    // before the controller exists, and the handlers below keep a reference to it to clear
    // temporary files.
    webview::LocalPages& pages = webview::LocalPages::Instance();
    pages.storageFolder = surroundings.device.storageFolder();
    pages.documentsFolder = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation);
    pages.version = device::descriptor().versionNumber;

    m_mainScreen.setScales(fit.scaleX, fit.scaleY);
    // The size is given after scaling. On a screen of 1024 x 600 at density 160 the view has 1280
    // x 752 points and scales of 0.8 and about 0.798, which gives 1024 x 600 again.
    m_mainScreen.setSize(fit.viewSize.width() * fit.scaleX, fit.viewSize.height() * fit.scaleY);
    m_mainScreen.setIsAndroidIpadSize(fit.isLargeScreen);
    const device::Descriptor descriptor = device::descriptor();
    // The view and the faces are members declared before the controller, so they exist when it is
    // built and are destroyed after it.
    m_mainController = std::make_unique<MainNavigatorController>(
        m_mainScreen, m_faces, m_surroundings, allSubsystems(),
        MainNavigatorController::Platform{.density = fit.density,
                                          .isLargeScreen = fit.isLargeScreen,
                                          .versionNumber = descriptor.versionNumber,
                                          .versionLabel = descriptor.versionLabel});
    connect(m_mainController.get(), &MainNavigatorController::exitApplication, this,
            &AndroidWrenfold::exitRequested);

    const device::Device& device = surroundings.device;
    const QString architecture = device.architecture();
    // The comparison is exact: with another architecture name the back signal stays unconnected
    // here.
    if (architecture == "ARM" || architecture == "x86") {
        connect(&device, &device::Device::backPressed, this, [this, &pages] {
            pages.clearTemporaryFiles();
            // Temporary files are cleared at once, while the controller's handler goes through
            // fromEventLoop instead of being called directly inside the signal.
            values::fromEventLoop([this] { m_mainController->androidBackButtonHandler(); });
        });
    }
    connect(&device, &device::Device::activated, this, [this] {
        AnalyticsClient::current().startSession();
        reportScreen("Screen Activated");
    });
    // Counterpart of the activated handler: the analytics session ends here and a new one starts
    // on return.
    connect(&device, &device::Device::deactivated, this, [&pages] {
        pages.clearTemporaryFiles();
        AnalyticsClient::current().endSession();
    });
    stage.add(m_mainScreen);
    if (app::isQAEnvironment())
        openLog();
}

void AndroidWrenfold::openLog()
{
    using app::LogLevel;
    // The tracker comes first because the debug box refers to it. The box is the later member and
    // so is destroyed before the tracker.
    m_errorTracker =
        std::make_unique<app::ErrorTracker>(m_surroundings.device.storageFolder(), m_surroundings.clock);
    m_errorTracker->setAllowWrite(true);
    for (const LogLevel level :
         {LogLevel::Debug, LogLevel::Info, LogLevel::Warn, LogLevel::Error, LogLevel::Fatal})
        m_errorTracker->setShown(level, true);
    m_debugBox = std::make_unique<shell::DebugBox>(*m_errorTracker, shell::DebugBox::Corner::BottomLeft);
    m_mainScreen.add(*m_debugBox);
}

void AndroidWrenfold::reportScreen(const QString& event)
{
    // The screen is read anew for each event, so a report carries the measures of that moment.
    const device::Screen screen = m_surroundings.device.screen();
    AnalyticsClient::current().logEvent(
        event,
        {{"width", screen.pixels.width()}, {"height", screen.pixels.height()}, {"dpi", screen.dotsPerInch}});
}

} // namespace application
