#include "platform/web/EngineBrowser.h"

#include "platform/files/Files.h"
#include "platform/web/EngineView.h"

#include <QApplication>
#include <QOpenGLContext>
#include <QQuickWidget>
#include <QWebEngineProfile>
#include <QWebEngineScript>
#include <QWebEngineScriptCollection>
#include <QWebEngineSettings>
#include <QWebEngineUrlRequestJob>
#include <QWebEngineUrlScheme>
#include <QWebEngineUrlSchemeHandler>

namespace web {

static constexpr std::array callSchemes = {"vevev", "applink", "doclink"};

// Nothing is ever fetched from these schemes, but the engine asks about their addresses only where a profile
// can handle them.
class EmptyScheme : public QWebEngineUrlSchemeHandler
{
public:
    using QWebEngineUrlSchemeHandler::QWebEngineUrlSchemeHandler;
    void requestStarted(QWebEngineUrlRequestJob* job) override
    {
        job->fail(QWebEngineUrlRequestJob::UrlNotFound);
    }
};

void EngineBrowser::registerSchemes()
{
    for (const char* name : callSchemes) {
        QWebEngineUrlScheme scheme(name);
        scheme.setSyntax(QWebEngineUrlScheme::Syntax::Path);
        scheme.setFlags(QWebEngineUrlScheme::SecureScheme | QWebEngineUrlScheme::CorsEnabled);
        QWebEngineUrlScheme::registerScheme(scheme);
    }
}

// They ask for files past every page's guard. The engine reads this when it starts.
static void refuseSharedWorkers()
{
    static constexpr auto FLAGS = "QTWEBENGINE_CHROMIUM_FLAGS";
    const QByteArray refusal = " --disable-shared-workers";
    if (const QByteArray flags = qgetenv(FLAGS); !flags.contains(refusal))
        qputenv(FLAGS, flags + refusal);
}

// Out of reach of the page's own scripts.
static QWebEngineScript ownScript(const QString& name)
{
    QWebEngineScript script;
    script.setSourceCode(
        QString::fromUtf8(files::readFile(":/web/" + name).value()).replace("%MARK%", callMark()));
    script.setInjectionPoint(QWebEngineScript::DocumentCreation);
    script.setWorldId(QWebEngineScript::ApplicationWorld);
    return script;
}

// Made with the first page, since it starts the engine with its processes. It belongs to the application: the
// engine wants every page gone before it. A profile without a name keeps nothing.
static QWebEngineProfile* makeProfile(const QString& name = {})
{
    refuseSharedWorkers();
    auto* profile = name.isEmpty() ? new QWebEngineProfile(qApp) : new QWebEngineProfile(name, qApp);
    auto* empty = new EmptyScheme(profile);
    for (const char* scheme : callSchemes)
        profile->installUrlSchemeHandler(scheme, empty);
    profile->scripts()->insert(ownScript("calls.js"));
    // Links to mail and the like would start other programs.
    profile->settings()->setUnknownUrlSchemePolicy(QWebEngineSettings::DisallowUnknownUrlSchemes);
    // Only a touch can.
    profile->settings()->setAttribute(QWebEngineSettings::JavascriptCanOpenWindows, false);
    // The touch that opened the page was made in the application.
    profile->settings()->setAttribute(QWebEngineSettings::PlaybackRequiresUserGesture, false);
    return profile;
}

EngineBrowser::EngineBrowser(QWidget& window, const QString& storageFolder, net::PlainHttp plainHttp)
    : m_window(window)
    , m_storageFolder(storageFolder)
    , m_plainHttp(plainHttp)
{
    // A window that comes up without one is made anew for the first page: black for a while, and elsewhere.
    // Where nothing can be drawn that way the window must do without, or there would be none.
    if (QOpenGLContext().create())
        (new QQuickWidget(&window))->hide();
}

std::unique_ptr<View> EngineBrowser::makeView()
{
    if (!m_profile && m_storageFolder.isEmpty()) {
        m_profile = makeProfile();
    } else if (!m_profile) {
        m_profile = makeProfile("pages");
        m_profile->setPersistentStoragePath(m_storageFolder);
        m_profile->setCachePath(m_storageFolder + "/cache");
    }
    return makeViewOf(*m_profile);
}

// Gone with the last of its pages.
static std::shared_ptr<QWebEngineProfile> makePrivateProfile()
{
    return {makeProfile(), [](QWebEngineProfile* profile) { profile->deleteLater(); }};
}

std::unique_ptr<View> EngineBrowser::makePrivateView()
{
    return makeViewOf(makePrivateProfile());
}

std::unique_ptr<View> EngineBrowser::makeStudentView()
{
    if (!m_studentProfile) {
        m_studentProfile = makePrivateProfile();
        m_studentProfile->scripts()->insert(ownScript("lateParts.js"));
    }
    return makeViewOf(m_studentProfile);
}

std::unique_ptr<View> EngineBrowser::makeViewOf(const std::shared_ptr<QWebEngineProfile>& profile)
{
    auto view = makeViewOf(*profile);
    view->keep(profile);
    return view;
}

std::unique_ptr<EngineView> EngineBrowser::makeViewOf(QWebEngineProfile& profile)
{
    auto view = std::make_unique<EngineView>(m_window, profile, m_plainHttp);
    view->setCovered(m_isCovered);
    m_views.removeAll(nullptr);
    m_views << view.get();
    return view;
}

void EngineBrowser::setCovered(bool covered)
{
    m_isCovered = covered;
    for (const auto& view : std::as_const(m_views)) {
        if (view)
            view->setCovered(covered);
    }
}

} // namespace web
