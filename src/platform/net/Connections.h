#pragma once

#include "platform/values/Clock.h"

#include <QNetworkAccessManager>

namespace net {

// The connections to the servers. A server or a router may have forgotten a kept one meanwhile, and tells
// nobody: what goes there is lost or hangs. So each request closes its own; only files, which come in bursts,
// share those of their burst.
class Connections : public QNetworkAccessManager
{
public:
    explicit Connections(values::Clock& clock)
        : m_clock(clock)
    {
    }

    QNetworkReply* getFile(const QNetworkRequest& request);

private:
    values::Clock& m_clock;
    std::shared_ptr<QNetworkAccessManager> m_burst;
    QDateTime m_burstBegan;
};

} // namespace net
