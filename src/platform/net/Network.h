#pragma once

#include "platform/values/Result.h"

#include <QByteArray>
#include <QUrl>
#include <functional>
#include <memory>

namespace net {

// One question to a server. The functions below build the usual kinds.
struct Request
{
    enum class Method { Get, Post };

    QUrl url;
    Method method = Method::Get;
    QByteArray contentType = {};
    QByteArray body = {};
    QList<std::pair<QByteArray, QByteArray>> headers = {};
    // Where the answer's body goes; empty: into memory. The file appears only once it is complete.
    QString file = {};
    // Bytes received so far and in all; the latter is -1 while unknown.
    std::function<void(qint64 received, qint64 total)> progress = {};
};

using FormFields = QList<std::pair<QString, QString>>;

Request get(const QUrl& url);
Request download(const QUrl& url, const QString& file);
Request postJson(const QUrl& url, const QByteArray& json);
Request postAmf(const QUrl& url, const QByteArray& packet);
Request postForm(const QUrl& url, const FormFields& fields);

struct Answer
{
    int status = 200;
    QByteArray contentType = {};
    QByteArray body = {}; // empty when the request names a file
};

// Why no answer can be used. The message never holds the address, which may carry a token.
struct Failure : Error
{
    // The HTTP status, when that is what went wrong (400 or more); 0 when no whole answer came.
    int status = 0;
};

using Outcome = tl::expected<Answer, Failure>;

// All HTTP of the program. The handler is called once, later, from the event loop. Dropping the returned
// handle cancels the transfer: the handler is not called and no file is left.
class Network
{
public:
    virtual ~Network() = default;

    using Handler = std::function<void(const Outcome&)>;
    using Transfer = std::shared_ptr<void>;
    [[nodiscard]] virtual Transfer send(Request request, Handler handler) = 0;
};

// The failure for an HTTP status of 400 or more.
Failure statusFailure(int status);

} // namespace net
