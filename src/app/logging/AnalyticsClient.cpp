/*
 * Hands out the process-wide client. Only the bare pointer is kept, so reset it before destroying
 * that client.
 */
#include "app/logging/AnalyticsClient.h"

namespace app {

static AnalyticsClient* currentClient = nullptr;

AnalyticsClient& AnalyticsClient::current()
{
    static AnalyticsClient silent;
    return currentClient ? *currentClient : silent;
}

void AnalyticsClient::setCurrent(AnalyticsClient* client)
{
    currentClient = client;
}

} // namespace app
