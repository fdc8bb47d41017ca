#include "platform/net/Connections.h"

#include <QNetworkCookieJar>
#include <QNetworkReply>

namespace net {

static constexpr qint64 longestBurst = 5'000;

QNetworkReply* Connections::getFile(const QNetworkRequest& request)
{
    // By the date, which goes on while the device sleeps.
    const QDateTime now = m_clock.now();
    const qint64 age = m_burstBegan.msecsTo(now);
    if (!m_burst || age < 0 || age > longestBurst) {
        m_burst = std::make_shared<QNetworkAccessManager>();
        m_burstBegan = now;
        // All have the same cookies, which stay here.
        m_burst->setCookieJar(cookieJar());
        cookieJar()->setParent(this);
    }
    QNetworkReply* reply = m_burst->get(request);
    // What is still under way when the next burst begins keeps its connection.
    connect(reply, &QObject::destroyed, [burst = m_burst] {});
    return reply;
}

} // namespace net
