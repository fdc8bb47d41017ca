#pragma once

#include <QHostAddress>
#include <QUrl>

// What an address says about who answers there.
namespace net {

inline bool isWebAddress(const QUrl& address)
{
    return address.scheme() == u"https" || address.scheme() == u"http";
}

// The place that an address belongs to; one for all local files.
inline QUrl originOf(const QUrl& address)
{
    QUrl origin =
        address.adjusted(QUrl::RemoveUserInfo | QUrl::RemovePath | QUrl::RemoveQuery | QUrl::RemoveFragment);
    if (origin.port() == (origin.scheme() == u"https" ? 443 : 80))
        origin.setPort(-1);
    return origin;
}

inline bool isOnThisDevice(const QUrl& address)
{
    return address.host() == u"localhost" || QHostAddress(address.host()).isLoopback();
}

// Nobody on the way can read or change what comes from there.
inline bool isSafeAddress(const QUrl& address)
{
    return address.scheme() == u"https" || (isWebAddress(address) && isOnThisDevice(address));
}

// Where a host may be asked without https: only testers meet such as are elsewhere.
enum class PlainHttp { ToLoopback, Anywhere };

inline bool mayAsk(const QUrl& address, PlainHttp plainHttp)
{
    const bool isAnyAllowed = plainHttp == PlainHttp::Anywhere;
    return !address.host().isEmpty() && (isAnyAllowed ? isWebAddress(address) : isSafeAddress(address));
}

// The same place by https, if it may not be asked otherwise.
inline QUrl madeSafe(QUrl address, PlainHttp plainHttp)
{
    if (address.scheme() != u"http" || mayAsk(address, plainHttp))
        return address;
    address.setScheme("https");
    if (address.port() == 80)
        address.setPort(-1);
    return address;
}

} // namespace net
