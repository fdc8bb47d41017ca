#pragma once

#include "platform/web/View.h"
#include "webview/BridgeMessage.h"
#include "webview/LocalPages.h"

#include <QHash>

namespace webview {

// The application's end of the bridge to one page. Pages that carry pageBridge.js call by name what is
// registered here, and nothing else. Pages of another place than that of the address loaded, or to which its
// host has sent the load on, are not heard, and are told nothing.
class WebViewBridge : public QObject
{
    Q_OBJECT

public:
    explicit WebViewBridge(std::unique_ptr<web::View> view, const LinkedFolders& folders = {});

    web::View& view() { return *m_view; }

    // Whether it is still a page of the place that was loaded.
    bool isOwnPage() const;

    // Whether the page may go to an address; any without this.
    std::function<bool(const QUrl& address)> mayOpen;

    // An invalid result means that there is no answer. A handler may destroy the bridge.
    using Handler = std::function<QVariant(const QVariantList& arguments)>;
    void registerHandler(const QString& method, Handler handler) { m_handlers[method] = std::move(handler); }

    // Calls a global function of the page, or one by a dotted path. The answer comes later, if at all.
    using Answer = std::function<void(const QVariant& result)>;
    void call(const QString& method, const QVariantList& arguments = {}, const Answer& answer = {});

signals:
    void domLoaded(const QVariant& value);
    void deviceReady();

private:
    bool navigate(const QUrl& address);
    void receive(const QByteArray& text);
    void openLocal(const QString& folder, const QString& path);
    void send(const BridgeMessage& message);
    QVariant filePaths() const;

    std::unique_ptr<web::View> m_view;
    LinkedFolders m_folders;
    QHash<QString, Handler> m_handlers;
};

} // namespace webview
