#include "platform/web/EngineView.h"

#include "platform/values/EventLoopEntry.h"

#include <QApplication>
#include <QEvent>
#include <QGraphicsView>
#include <QInputDialog>
#include <QMessageBox>
#include <QTimer>
#include <QUuid>
#include <QWebEngineHistory>
#include <QWebEngineLoadingInfo>
#include <QWebEnginePage>
#include <QWebEngineProfile>
#include <QWebEngineScript>
#include <QWebEngineUrlRequestInfo>
#include <QWebEngineUrlRequestInterceptor>
#include <QWebEngineUrlScheme>
#include <QWebEngineView>

namespace web {

QString callMark()
{
    static const QString mark = QUuid::createUuid().toString();
    return mark;
}

// Keeps local pages to the folders that they may read, and confidential ones to safe ways. The engine asks
// for every frame, picture and script, and for what scripts fetch.
class RequestGuard : public QWebEngineUrlRequestInterceptor
{
public:
    RequestGuard(EngineView& view, QObject* parent)
        : QWebEngineUrlRequestInterceptor(parent)
        , m_view(&view)
    {
    }
    void interceptRequest(QWebEngineUrlRequestInfo& request) override
    {
        const QUrl address = request.requestUrl();
        const bool isPage = request.resourceType() == QWebEngineUrlRequestInfo::ResourceTypeMainFrame;
        if (address.isLocalFile() ? !(m_view && m_view->mayRead(address))
                                  : isPage && m_view && m_view->safeAddress(address) != address)
            request.block(true);
        else if (isPage && m_view &&
                 request.navigationType() == QWebEngineUrlRequestInfo::NavigationTypeTyped)
            m_view->noteRequest(address);
    }

private:
    QPointer<EngineView> m_view;
};

// Asks the view before it follows a link or a redirection. Outlives the view by one turn of the event loop.
class Page : public QWebEnginePage
{
public:
    Page(EngineView& view, QWebEngineProfile& profile, QObject* parent)
        : QWebEnginePage(&profile, parent)
        , m_view(&view)
    {
        setUrlRequestInterceptor(new RequestGuard(view, this));
        connect(this, &QWebEnginePage::loadingChanged, this, [this](const QWebEngineLoadingInfo& info) {
            if (info.status() == QWebEngineLoadingInfo::LoadSucceededStatus ||
                info.status() == QWebEngineLoadingInfo::LoadFailedStatus)
                m_detours = 0;
        });
    }

protected:
    bool acceptNavigationRequest(const QUrl& address, NavigationType type, bool isMainFrame) override
    {
        if (type == NavigationTypeTyped)
            return true;
        const bool isCall =
            QWebEngineUrlScheme::schemeByName(address.scheme().toLatin1()) != QWebEngineUrlScheme();
        if (!isMainFrame)
            return !isCall;
        const QUrl safe = m_view ? m_view->safeAddress(address) : address;
        if (!mayNavigate(safe) || !m_view || isCall)
            return false;
        // What a form sends would be lost on the other way: the guard stops it, and so the load fails.
        if (safe == address || type == NavigationTypeFormSubmitted)
            return true;
        // Some hosts lead back from there for ever. The guard hears of redirections too late to stop them,
        // but not of what is loaded anew.
        const QUrl next = ++m_detours > mostDetours ? address : safe;
        QMetaObject::invokeMethod(
            m_view, [view = m_view.data(), next] { view->goRound(next); }, Qt::QueuedConnection);
        return false;
    }

    // What the engine's own script says are the page's calls. The widget hears of a page's address up to one
    // turn of the event loop after its first calls, and then may still hear the last ones of the page before.
    void javaScriptConsoleMessage(JavaScriptConsoleMessageLevel level, const QString& message, int line,
                                  const QString& source) override
    {
        if (!message.startsWith(callMark()))
            return QWebEnginePage::javaScriptConsoleMessage(level, message, line, source);
        const QStringList pageAndCall = message.sliced(callMark().size()).split(' ');
        QTimer::singleShot(0, this, [this, pageAndCall] {
            if (net::originOf(QUrl(pageAndCall[0])) == net::originOf(url()))
                mayNavigate(QUrl(pageAndCall.value(1)));
        });
    }

    QWebEnginePage* createWindow(WebWindowType) override;

    // The engine's dialog would show the whole device, and lets files be deleted and renamed.
    QStringList chooseFiles(FileSelectionMode, const QStringList&, const QStringList&) override { return {}; }

    // The engine's dialogs have the page's address as their title, which may hold a token.
    void javaScriptAlert(const QUrl&, const QString& message) override { ask(message, QMessageBox::Ok); }
    bool javaScriptConfirm(const QUrl&, const QString& message) override
    {
        return ask(message, QMessageBox::Ok | QMessageBox::Cancel);
    }
    bool javaScriptPrompt(const QUrl&, const QString& message, const QString& given, QString* answer) override
    {
        bool isAnswered = false;
        *answer = QInputDialog::getText(QWebEngineView::forPage(this), QApplication::applicationName(),
                                        message, QLineEdit::Normal, given, &isAnswered);
        return isAnswered;
    }

private:
    bool mayNavigate(const QUrl& address)
    {
        // Copied, since the answer may come from a handler that destroys the view.
        const auto ask = m_view ? m_view->mayNavigate : nullptr;
        bool allowed = !ask;
        if (ask)
            values::fromEventLoop([&] { allowed = ask(address); });
        return allowed;
    }

    bool ask(const QString& message, QMessageBox::StandardButtons buttons)
    {
        QMessageBox box(QMessageBox::NoIcon, QApplication::applicationName(), message, buttons,
                        QWebEngineView::forPage(this));
        box.setTextFormat(Qt::PlainText);
        return box.exec() == QMessageBox::Ok;
    }

    static constexpr int mostDetours = 10;

    QPointer<EngineView> m_view;
    int m_detours = 0; // in a row
};

// Stands for another window that a page opens, and is never seen: where that would go, the page goes itself.
class NewWindow : public Page
{
public:
    NewWindow(EngineView& view, QWebEnginePage& opener)
        : Page(view, *opener.profile(), &opener)
        , m_opener(opener)
    {
    }

protected:
    bool acceptNavigationRequest(const QUrl& address, NavigationType, bool isMainFrame) override
    {
        const QString text = QString::fromLatin1(address.toEncoded().replace('\'', "%27"));
        if (isMainFrame && net::isWebAddress(address))
            m_opener.runJavaScript("location.href = '" + text + "'", QWebEngineScript::ApplicationWorld);
        deleteLater();
        return false;
    }

private:
    QWebEnginePage& m_opener;
};

QWebEnginePage* Page::createWindow(WebWindowType)
{
    return m_view && m_view->followsNewWindows ? new NewWindow(*m_view, *this) : nullptr;
}

EngineView::EngineView(QWidget& window, QWebEngineProfile& profile, net::PlainHttp plainHttp)
    : m_widget(new QWebEngineView(&window))
    , m_plainHttp(plainHttp)
{
    auto* page = new Page(*this, profile, m_widget);
    m_widget->setPage(page);
    m_widget->setContextMenuPolicy(Qt::NoContextMenu);
    connect(page, &QWebEnginePage::loadingChanged, this, &EngineView::noteLoading);
    connect(page, &QWebEnginePage::urlChanged, this,
            [this](const QUrl& address) { values::fromEventLoop([&] { emit addressChanged(address); }); });
    window.installEventFilter(this);
    updateVisibility();
}

EngineView::~EngineView()
{
    if (!m_widget)
        return;
    m_widget->page()->disconnect(this);
    m_widget->hide();
    // The engine returns to the page from a dialog that it has open.
    if (auto* dialog = m_widget->findChild<QDialog*>()) {
        connect(dialog, &QObject::destroyed, m_widget, &QObject::deleteLater);
        dialog->reject();
    } else {
        m_widget->deleteLater();
    }
}

int EngineView::start(const QUrl& address)
{
    // The engine reports the start and the end of loads that follow each other at once as those of one.
    m_isStarted = m_widget->page()->isLoading();
    m_isLedAway = false;
    ++m_load;
    m_widget->load(safeAddress(address));
    return m_load;
}

QUrl EngineView::safeAddress(const QUrl& address) const
{
    return isConfidential ? net::madeSafe(address, m_plainHttp) : address;
}

void EngineView::goRound(const QUrl& address)
{
    // Before there is a page, only the host can have sent the load on.
    m_isLedAway |= !this->address().isEmpty();
    m_widget->load(address);
}

void EngineView::noteRequest(const QUrl& address)
{
    if (!m_isLedAway)
        setLoadedAddress(address);
}

void EngineView::noteLoading(const QWebEngineLoadingInfo& info)
{
    // A refused navigation ends as "stopped", which is no news.
    if (info.status() == QWebEngineLoadingInfo::LoadStartedStatus)
        m_isStarted = true;
    else if (m_isStarted && info.status() == QWebEngineLoadingInfo::LoadSucceededStatus)
        values::fromEventLoop([&] { emit loaded(m_load); });
    else if (m_isStarted && info.status() == QWebEngineLoadingInfo::LoadFailedStatus)
        values::fromEventLoop([&] { emit failed(m_load); });
}

QUrl EngineView::address() const
{
    return m_widget->url();
}

void EngineView::stop()
{
    m_widget->stop();
}

bool EngineView::goBack()
{
    if (!m_widget->history()->canGoBack())
        return false;
    // Plain back() passes over pages that nobody has touched.
    m_widget->history()->goToItem(m_widget->history()->backItem());
    return true;
}

void EngineView::run(const QString& script)
{
    m_widget->page()->runJavaScript(script);
}

void EngineView::setRectangle(const QRectF& rectangle, double scale)
{
    m_rectangle = rectangle;
    m_scale = scale;
    place();
}

// In a window without a stage the points count as its pixels.
void EngineView::place()
{
    if (!m_widget)
        return;
    const auto* stage = qobject_cast<const QGraphicsView*>(m_widget->parentWidget());
    const QTransform toWindow = stage ? stage->viewportTransform() : QTransform();
    m_widget->setGeometry(toWindow.mapRect(m_rectangle).toAlignedRect());
    m_widget->setZoomFactor(toWindow.m11() * m_scale);
}

bool EngineView::eventFilter(QObject* window, QEvent* event)
{
    // Later, since the window fits its stage only after this.
    if (event->type() == QEvent::Resize)
        QMetaObject::invokeMethod(this, &EngineView::place, Qt::QueuedConnection);
    return View::eventFilter(window, event);
}

void EngineView::setVisible(bool visible)
{
    m_isVisible = visible;
    updateVisibility();
}

void EngineView::setCovered(bool covered)
{
    m_isCovered = covered;
    updateVisibility();
}

void EngineView::keep(std::shared_ptr<QWebEngineProfile> profile)
{
    connect(m_widget->page(), &QObject::destroyed, [profile]() mutable { profile.reset(); });
}

void EngineView::updateVisibility()
{
    m_widget->setVisible(m_isVisible && !m_isCovered);
}

QPixmap EngineView::snapshot()
{
    return m_widget->grab();
}

} // namespace web
