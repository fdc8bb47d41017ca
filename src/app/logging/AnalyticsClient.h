#pragma once

#include <QVariant>

namespace app {

// The outside analytics service, as the program uses it. This one is silent, and serves in tests as the
// base of one that listens.
class AnalyticsClient
{
public:
    virtual ~AnalyticsClient() = default;

    virtual void startSession() {}
    virtual void endSession() {}
    virtual void logEvent(const QString& /*name*/, const QVariantMap& /*parameters*/ = {}) {}
    virtual void logError(const QString& /*name*/, const QString& /*message*/) {}
    virtual void startTimedEvent(const QString& /*name*/, const QVariantMap& /*parameters*/) {}
    virtual void endTimedEvent(const QString& /*name*/, const QVariantMap& /*parameters*/ = {}) {}

    // The client of this process: the silent one until another is set. The caller keeps ownership; null takes
    // it away again.
    static AnalyticsClient& current();
    static void setCurrent(AnalyticsClient* client);
};

} // namespace app
