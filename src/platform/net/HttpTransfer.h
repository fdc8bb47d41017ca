/*
 * Carries one request from start() through ask() and send(); a redirect leads back to ask().
 * Arriving bytes pass through take(), which unpacks if needed, and keep(), which stores them in
 * memory or in the file. Success and failure both end in conclude(), which cleans up through
 * abandon() before it calls the handler.
 */
#pragma once

#include "platform/net/Address.h"
#include "platform/net/Connections.h"
#include "platform/net/Network.h"
#include "platform/net/PackedBody.h"
#include "platform/values/Clock.h"

#include <QNetworkReply>
#include <QSaveFile>

namespace net {

// One request under way. Ends itself: with the handler's call, or silently when abandoned.
class HttpTransfer : public QObject
{
public:
    HttpTransfer(Connections& connections, values::Clock& clock, Request request, Network::Handler handler,
                 PlainHttp plainHttp);

    void start();
    void abandon();

private:
    // By https, unless plain http is allowed there.
    void ask(const QUrl& url);
    void send();
    void listen();
    void followRedirect(const QUrl& target);
    void readMore();
    bool isPacked() const;
    QByteArray packingOfReply() const;
    std::optional<Failure> take(const QByteArray& bytes);
    std::optional<Failure> keep(const QByteArray& bytes);
    void finish();
    std::optional<Failure> failureOfReply() const;
    Failure fileFailure() const;
    int statusOfReply() const;
    void fail(Error::Kind kind, const QString& message);
    void conclude(const Outcome& outcome);

    Connections& m_connections;
    Request m_request;
    // Emptied before it is called, so it runs at most once.
    Network::Handler m_handler;
    PlainHttp m_plainHttp;
    values::Timer m_idle;
    values::Timer m_whole;
    QNetworkReply* m_reply = nullptr;
    // Replaces the target only on commit; dropped earlier, it leaves an existing file as it was.
    std::unique_ptr<QSaveFile> m_file;
    QByteArray m_body;
    PackedBody m_packed;
    int m_redirects = 0;
    // Compared with the announced length, so bodies of redirects are not counted.
    qint64 m_received = 0; // as it came
    qint64 m_kept = 0;     // unpacked
};

} // namespace net
