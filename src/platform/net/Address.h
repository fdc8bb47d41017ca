#pragma once

#include <QHostAddress>
#include <QUrl>

// What an address says about who answers there.
namespace net {

inline bool isWebAddress(const QUrl& address)
{
    return address.scheme() == u"https" || address.scheme() == u"http";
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

} // namespace net
