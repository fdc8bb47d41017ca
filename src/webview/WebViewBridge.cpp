/*
 * Carries calls between the application and one page. The page calls by trying to go to a special
 * address, which navigate catches, decodes and hands to the handler registered under the method's
 * name; the application calls by running a script in the page. Answers are ordinary messages in
 * the other direction, addressed to a name derived from the method. Both directions first check
 * that the page still belongs to the place that was loaded.
 */
#include "webview/WebViewBridge.h"

#include "platform/files/Files.h"
#include "platform/net/Address.h"

#include <QPointer>

namespace webview {

static const QString CALL = QStringLiteral("vevev:[SWVData]");

WebViewBridge::WebViewBridge(std::unique_ptr<web::View> view, const LinkedFolders& folders)
    : m_view(std::move(view))
    , m_folders(folders)
{
    m_view->isConfidential = true;
    m_view->mayNavigate = [this](const QUrl& address) { return navigate(address); };
    registerHandler("___getFilePaths", [this](const QVariantList&) { return filePaths(); });
    registerHandler("___onDeviceReady", [this](const QVariantList&) {
        emit deviceReady();
        return QVariant();
    });
    registerHandler("___onDomReady", [this](const QVariantList& arguments) {
        emit domLoaded(arguments.value(0));
        return QVariant();
    });
}

// The application serves the page that it has loaded, and not one of others that this page has led to.
bool WebViewBridge::isOwnPage() const
{
    const QUrl asked = m_view->loadedAddress(), present = m_view->address();
    // Many hosts lead from http to https, which is the safer of the two.
    const bool isMadeSafer =
        asked.scheme() == u"http" && present.scheme() == u"https" && asked.host() == present.host();
    // Other pages must match in origin, so a move from https down to http does not pass.
    return isMadeSafer || net::originOf(present) == net::originOf(asked);
}

QVariant WebViewBridge::filePaths() const
{
    // Pages of the web wait for the answer too, but have no place on the device.
    const LinkedFolders folders = m_view->address().isLocalFile() ? m_folders : LinkedFolders();
    // Empty folders give empty texts here, so the page still gets an answer with all its keys.
    const QString working = QUrl::fromLocalFile(folders.working).toString();
    return QVariantMap{{"rootPath", working},
                       {"sourcePath", working},
                       {"docsPath", QUrl::fromLocalFile(folders.documents).toString()},
                       {"extensions", QVariantList{"html", "htm", "css", "js"}}};
}

// Whether the page goes there. Calls travel as addresses, which some engines encode.
bool WebViewBridge::navigate(const QUrl& address)
{
    // Decoded first, or a call whose brackets arrive as %5B and %5D would not be found.
    const QString text = QUrl::fromPercentEncoding(address.toEncoded());
    if (const qsizetype call = text.indexOf(CALL); call >= 0) {
        // A foreign page's call is dropped, yet the navigation is refused either way, as a call is
        // no place to go to.
        if (isOwnPage())
            receive(text.mid(call + CALL.size()).toLatin1());
        return false;
    }
    // These links are settled here, opened or not, and are not put to mayOpen.
    for (const auto& [link, folder] :
         {std::pair{QString("applink:/"), m_folders.working}, {QString("doclink:/"), m_folders.documents}}) {
        if (const qsizetype start = text.indexOf(link); start >= 0) {
            openLocal(folder, text.mid(start + link.size()));
            return false;
        }
    }
    return !mayOpen || mayOpen(address);
}

void WebViewBridge::openLocal(const QString& folder, const QString& path)
{
    if (folder.isEmpty() || !m_view->address().isLocalFile())
        return;
    const auto file = files::safeJoin(folder, {}, path);
    if (file && m_view->mayRead(QUrl::fromLocalFile(*file)))
        m_view->load(QUrl::fromLocalFile(*file));
}

void WebViewBridge::receive(const QByteArray& text)
{
    const auto message = BridgeMessage::decoded(text);
    // The handler is a copy, so it stays alive while it runs even if it destroys the bridge or
    // registers its name anew.
    const Handler handler = message ? m_handlers.value(message->method) : Handler();
    if (!handler)
        return;
    const QPointer<WebViewBridge> guard(this);
    const QVariant result = handler(message->arguments);
    // The guard is null once the handler has destroyed the bridge; nothing of this object may be
    // touched then.
    if (guard && !message->callBack.isNull() && result.isValid() && !result.isNull())
        send({message->callBack, {result}});
}

void WebViewBridge::call(const QString& method, const QVariantList& arguments, const Answer& answer)
{
    BridgeMessage message{method, arguments};
    if (answer) {
        // The name depends on the method alone. A second call of the same method with an answer
        // replaces the receiver of the first, and the receiver stays registered after it was used.
        message.callBack = BridgeMessage::answerTo(method);
        registerHandler(message.callBack, [answer](const QVariantList& results) {
            answer(results.value(0));
            return QVariant();
        });
    }
    send(message);
}

void WebViewBridge::send(const BridgeMessage& message)
{
    // What is sent while another page stands there is dropped, not kept for later. Base64 has no
    // quotes or backslashes, so the text cannot end the script's string early.
    if (isOwnPage())
        m_view->run("pageBridge.receive('" + QString::fromLatin1(message.encoded()) + "')");
}

} // namespace webview
