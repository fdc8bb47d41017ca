#include "platform/net/HttpNetwork.h"

#include "platform/net/HttpTransfer.h"

#include <QPointer>

namespace net {

HttpNetwork::HttpNetwork(values::Clock& clock, PlainHttp plainHttp)
    : m_clock(clock)
    , m_plainHttp(plainHttp)
{
}

Network::Transfer HttpNetwork::send(Request request, Handler handler)
{
    const auto mayVisit = [plainHttp = m_plainHttp](const QUrl& url) { return mayAsk(url, plainHttp); };
    auto* transfer = new HttpTransfer(m_manager, m_clock, std::move(request), std::move(handler), mayVisit);
    transfer->start();
    return Transfer(transfer, [guarded = QPointer(transfer)](void*) {
        if (guarded)
            guarded->abandon();
    });
}

} // namespace net
