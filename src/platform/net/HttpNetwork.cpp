/*
 * Starts an HttpTransfer for each request and returns a handle that abandons it when let go.
 */
#include "platform/net/HttpNetwork.h"

#include "platform/net/HttpTransfer.h"

#include <QPointer>

namespace net {

HttpNetwork::HttpNetwork(values::Clock& clock, PlainHttp plainHttp)
    : m_clock(clock)
    , m_plainHttp(plainHttp)
    , m_connections(clock)
{
}

Network::Transfer HttpNetwork::send(Request request, Handler handler)
{
    auto* transfer =
        new HttpTransfer(m_connections, m_clock, std::move(request), std::move(handler), m_plainHttp);
    transfer->start();
    // The transfer deletes itself when done; the guard is null by then, so a handle that outlives
    // it does nothing.
    return Transfer(transfer, [guarded = QPointer(transfer)](void*) {
        if (guarded)
            guarded->abandon();
    });
}

} // namespace net
