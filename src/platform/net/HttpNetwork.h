#pragma once

#include "platform/net/Address.h"
#include "platform/net/Connections.h"
#include "platform/net/Network.h"

namespace net {

// The real network. Speaks https, also where an address says http; plain http only to this very device, or
// anywhere in a QA build. Certificate errors are never ignored, also not after a redirect.
class HttpNetwork : public Network
{
public:
    // A transfer on which nothing moves for this long fails as timed out.
    static constexpr qint64 idleMilliseconds = 60'000;
    // So does one for memory of which no more than a trickle has come in this time.
    static constexpr qint64 wholeMilliseconds = 300'000;

    explicit HttpNetwork(values::Clock& clock, PlainHttp plainHttp = PlainHttp::ToLoopback);

    Transfer send(Request request, Handler handler) override;

private:
    values::Clock& m_clock;
    PlainHttp m_plainHttp;
    Connections m_connections;
};

} // namespace net
