#include "platform/web/View.h"

namespace web {

bool isWebAddress(const QUrl& address)
{
    return address.scheme() == u"https" || address.scheme() == u"http";
}

int View::load(const QUrl& address)
{
    m_requestedAddress = address;
    return start(address);
}

} // namespace web
