#include "platform/net/HttpTransfer.h"

#include "platform/files/Files.h"
#include "platform/files/Unpacker.h"
#include "platform/net/BodyReadOnce.h"
#include "platform/net/HttpNetwork.h"
#include "platform/values/EventLoopEntry.h"

#include <QFileInfo>

namespace net {

// Larger things are fetched into files.
static constexpr qint64 largestBodyInMemory = 64 * 1024 * 1024;

// An answer of which so much more has come in time is given as much time again.
static constexpr qint64 sizeOfPart = 64 * 1024;

static constexpr int mostRedirects = 20;

HttpTransfer::HttpTransfer(Connections& connections, values::Clock& clock, Request request,
                           Network::Handler handler, PlainHttp plainHttp)
    : QObject(&connections)
    , m_connections(connections)
    , m_request(std::move(request))
    , m_handler(std::move(handler))
    , m_plainHttp(plainHttp)
    , m_idle(clock, [this] { fail(Error::Kind::TimedOut, "The server did not answer in time."); })
    , m_whole(clock, [this] { fail(Error::Kind::TimedOut, "The server's answer never ended."); })
{
}

void HttpTransfer::start()
{
    // Files may be large and the way to them slow.
    if (m_request.file.isEmpty())
        m_whole.start(HttpNetwork::wholeMilliseconds);
    ask(m_request.url);
}

void HttpTransfer::ask(const QUrl& url)
{
    m_request.url = madeSafe(url, m_plainHttp);
    if (mayAsk(m_request.url, m_plainHttp))
        return send();
    // Also a refusal comes from the event loop, as every caller expects.
    QMetaObject::invokeMethod(
        this, [this] { fail(Error::Kind::Refused, "The address is not a safe web address."); },
        Qt::QueuedConnection);
}

void HttpTransfer::send()
{
    QNetworkRequest request(m_request.url);
    request.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::ManualRedirectPolicy);
    if (!m_request.contentType.isEmpty())
        request.setHeader(QNetworkRequest::ContentTypeHeader, m_request.contentType);
    for (const auto& [name, value] : std::as_const(m_request.headers))
        request.setRawHeader(name, value);
    // What Qt unpacks may break off unnoticed; as it comes from the server, its announced length can be
    // checked.
    request.setRawHeader("Accept-Encoding", "identity");
    const bool isFile = m_request.method == Request::Method::Get && !m_request.file.isEmpty();
    if (!isFile)
        request.setRawHeader("Connection", "close");
    // HTTP/2 has one connection for all requests, which is always kept.
    request.setAttribute(QNetworkRequest::Http2AllowedAttribute, false);
    if (m_request.method == Request::Method::Post) {
        request.setAttribute(QNetworkRequest::DoNotBufferUploadDataAttribute, true);
        request.setHeader(QNetworkRequest::ContentLengthHeader, m_request.body.size());
        m_reply = m_connections.post(request, new BodyReadOnce(m_request.body, this));
    } else {
        m_reply = isFile ? m_connections.getFile(request) : m_connections.get(request);
    }
    m_reply->setParent(this);
    listen();
    m_idle.start(HttpNetwork::idleMilliseconds);
}

void HttpTransfer::listen()
{
    connect(m_reply, &QNetworkReply::readyRead, this, &HttpTransfer::readMore);
    connect(m_reply, &QNetworkReply::finished, this, &HttpTransfer::finish);
    connect(m_reply, &QNetworkReply::uploadProgress, this,
            [this] { m_idle.start(HttpNetwork::idleMilliseconds); });
}

// Qt would not send the body again, which it can read only once.
void HttpTransfer::followRedirect(const QUrl& target)
{
    if (++m_redirects > mostRedirects)
        return fail(Error::Kind::Refused, "The server only sent the request on.");
    // All others tell where the answer lies.
    const int status = statusOfReply();
    if (status != 307 && status != 308) {
        m_request.method = Request::Method::Get;
        m_request.contentType.clear();
    }
    ask(target);
}

void HttpTransfer::readMore()
{
    m_idle.start(HttpNetwork::idleMilliseconds);
    const QByteArray bytes = m_reply->readAll();
    if (statusOfReply() >= 300)
        return;
    const qint64 parts = m_received / sizeOfPart;
    m_received += bytes.size();
    // The line may be slow; only a mere trickle has to end.
    if (m_whole.isRunning() && m_received / sizeOfPart > parts)
        m_whole.start(HttpNetwork::wholeMilliseconds);
    if (const auto failure = take(bytes))
        return conclude(tl::unexpected(*failure));
    if (const auto progress = m_request.progress) {
        const QVariant total = m_reply->header(QNetworkRequest::ContentLengthHeader);
        values::fromEventLoop([&] { progress(m_received, total.isValid() ? total.toLongLong() : -1); });
    }
}

// Some hosts pack whatever they send, though nobody asked for it.
bool HttpTransfer::isPacked() const
{
    return QByteArrayList{"gzip", "x-gzip", "deflate"}.contains(packingOfReply());
}

QByteArray HttpTransfer::packingOfReply() const
{
    const QByteArray name = m_reply->rawHeader("Content-Encoding").trimmed().toLower();
    // Some hosts tell something else there, which says nothing of the bytes.
    return QByteArrayList{"identity", "none", "binary", "utf-8"}.contains(name) ? QByteArray() : name;
}

std::optional<Failure> HttpTransfer::take(const QByteArray& bytes)
{
    if (!isPacked())
        return keep(bytes);
    std::optional<Failure> failure;
    m_packed.unpack(bytes, [&](const QByteArray& block) {
        failure = keep(block);
        return !failure;
    });
    return failure;
}

std::optional<Failure> HttpTransfer::keep(const QByteArray& bytes)
{
    const bool isForMemory = m_request.file.isEmpty();
    m_kept += bytes.size();
    if (m_kept > (isForMemory ? largestBodyInMemory : files::Unpacker::Limits().bytes))
        return Failure{{Error::Kind::TooLarge, "The server's answer is too large."}};
    if (isForMemory) {
        m_body += bytes;
        return {};
    }
    if (!m_file) {
        files::makeFolder(QFileInfo(m_request.file).path());
        m_file = std::make_unique<QSaveFile>(m_request.file);
        if (m_file->open(QIODevice::WriteOnly))
            m_file->setPermissions(QFile::ReadOwner | QFile::WriteOwner);
    }
    if (!m_file->isOpen() || m_file->write(bytes) != bytes.size())
        return fileFailure();
    return {};
}

Failure HttpTransfer::fileFailure() const
{
    return {{Error::Kind::Unavailable, "The file cannot be stored: " + m_file->errorString()}};
}

int HttpTransfer::statusOfReply() const
{
    return m_reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
}

void HttpTransfer::finish()
{
    const QUrl target = m_reply->attribute(QNetworkRequest::RedirectionTargetAttribute).toUrl();
    if (!target.isEmpty())
        return followRedirect(m_reply->url().resolved(target));
    if (const auto failure = failureOfReply())
        return conclude(tl::unexpected(*failure));
    if (!m_request.file.isEmpty()) {
        // Also an empty answer makes a file.
        if (const auto failure = keep({}))
            return conclude(tl::unexpected(*failure));
        if (!m_file->commit())
            return conclude(tl::unexpected(fileFailure()));
    }
    const auto type = m_reply->header(QNetworkRequest::ContentTypeHeader).toByteArray();
    conclude(Answer{.status = statusOfReply(), .contentType = type, .body = m_body});
}

std::optional<Failure> HttpTransfer::failureOfReply() const
{
    const int status = statusOfReply();
    if (status >= 400)
        return statusFailure(status);
    if (m_reply->error() == QNetworkReply::SslHandshakeFailedError)
        return Failure{{Error::Kind::Refused, "The server could not prove its name."}};
    if (status >= 300)
        return Failure{{Error::Kind::Refused, "The server only sent the request on."}};
    const QVariant announced = m_reply->header(QNetworkRequest::ContentLengthHeader);
    const bool tooShort = announced.isValid() && announced.toLongLong() > m_received;
    // Qt takes a chunked answer for whole when the connection closes before its first byte.
    const bool neverBegan = m_received == 0 && m_reply->rawHeader("Transfer-Encoding").toLower() == "chunked";
    if (status != 0 && (m_reply->error() != QNetworkReply::NoError || tooShort || neverBegan))
        return Failure{{Error::Kind::Damaged, "The server's answer broke off."}};
    if (m_reply->error() != QNetworkReply::NoError)
        return Failure{{Error::Kind::Unavailable, "The server cannot be reached."}};
    // Only the announcement of an answer, no content, or a part of it.
    if (status < 200 || (m_request.method == Request::Method::Get && (status == 204 || status == 206)))
        return Failure{{Error::Kind::Damaged, "The server's answer is not the whole file."}};
    if (isPacked()) {
        // Nothing at all is whole where that was announced.
        const bool isWhole =
            m_received == 0 ? announced.isValid() : m_packed.state() == PackedBody::State::Whole;
        return isWhole
                   ? std::nullopt
                   : std::optional(Failure{{Error::Kind::Damaged, "The server's packed answer is damaged."}});
    }
    if (!packingOfReply().isEmpty())
        return Failure{{Error::Kind::Damaged, "The server's answer is packed in an unknown way."}};
    return {};
}

void HttpTransfer::fail(Error::Kind kind, const QString& message)
{
    conclude(tl::unexpected(Failure{{kind, message}}));
}

void HttpTransfer::conclude(const Outcome& outcome)
{
    const auto handler = std::exchange(m_handler, {});
    abandon();
    if (handler)
        values::fromEventLoop([&] { handler(outcome); });
}

void HttpTransfer::abandon()
{
    m_handler = {};
    m_idle.stop();
    m_whole.stop();
    m_file.reset();
    if (m_reply) {
        m_reply->disconnect(this);
        m_reply->abort();
    }
    deleteLater();
}

} // namespace net
