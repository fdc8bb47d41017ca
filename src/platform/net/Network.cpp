/*
 * Builds the requests that callers hand to a Network, and turns an HTTP error status into a
 * Failure.
 */
#include "platform/net/Network.h"

namespace net {

Request get(const QUrl& url)
{
    return {.url = url};
}

Request download(const QUrl& url, const QString& file)
{
    return {.url = url, .file = file};
}

static Request post(const QUrl& url, const QByteArray& contentType, const QByteArray& body)
{
    return {.url = url, .method = Request::Method::Post, .contentType = contentType, .body = body};
}

Request postJson(const QUrl& url, const QByteArray& json)
{
    return post(url, "application/json", json);
}

Request postAmf(const QUrl& url, const QByteArray& packet)
{
    return post(url, "application/x-amf", packet);
}

Request postForm(const QUrl& url, const FormFields& fields)
{
    // QUrlQuery would leave "+" as it is, which a form's reader takes for a blank.
    QByteArrayList pairs;
    // Names and values are encoded before they are joined, so a "&" or "=" within them cannot
    // split a pair: "a+b c" becomes "a%2Bb%20c".
    for (const auto& [name, value] : fields)
        pairs << QUrl::toPercentEncoding(name) + '=' + QUrl::toPercentEncoding(value);
    return post(url, "application/x-www-form-urlencoded", pairs.join('&'));
}

Failure statusFailure(int status)
{
    // Only 404 says that the thing is missing; 403 or 503 count as Unavailable. The number itself
    // goes along in the failure.
    const auto kind = status == 404 ? Error::Kind::NotFound : Error::Kind::Unavailable;
    return {{kind, QStringLiteral("The server answered with HTTP status %1.").arg(status)}, status};
}

} // namespace net
