#include "platform/web/EngineBrowser.h"

#include "platform/web/EngineView.h"

#include <QApplication>
#include <QWebEngineProfile>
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

EngineBrowser::EngineBrowser(QWidget& window, const QString& storageFolder)
    : m_window(window)
    , m_storageFolder(storageFolder)
{
}

// Made with the first page, since it starts the engine with its processes. It belongs to the application: the
// engine wants every page gone before it.
void EngineBrowser::makeProfile()
{
    m_profile = m_storageFolder.isEmpty() ? new QWebEngineProfile(qApp) : new QWebEngineProfile("pages", qApp);
    auto* empty = new EmptyScheme(m_profile);
    for (const char* name : callSchemes)
        m_profile->installUrlSchemeHandler(name, empty);
    // The touch that opened the page was made in the application.
    m_profile->settings()->setAttribute(QWebEngineSettings::PlaybackRequiresUserGesture, false);
    if (m_storageFolder.isEmpty())
        return;
    m_profile->setPersistentStoragePath(m_storageFolder);
    m_profile->setCachePath(m_storageFolder + "/cache");
}

std::unique_ptr<View> EngineBrowser::makeView()
{
    if (!m_profile)
        makeProfile();
    auto view = std::make_unique<EngineView>(m_window, *m_profile);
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
