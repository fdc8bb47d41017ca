/*
 * Builds the shared calls of the interface on its virtual ones, so each implementation gets them
 * unchanged. Handlers are filed under the method's name plus "Action" or "ActionFault".
 * RemoteService registers and delivers with the same suffixes, so they must change together.
 */
#include "app/communication/IFramework.h"

namespace app {

Result<void> IFramework::addSource(const ServiceEntityCollection& source, const Host& host,
                                   const QString& method, const QList<Handler>& results,
                                   const QList<Handler>& faults)
{
    setUpCommander(source.alias, host, method, results, faults);
    return addSource(source);
}

void IFramework::unregisterCommands(const QString& alias, const Host& host, const QString& method,
                                    const QList<Handler>& results, const QList<Handler>& faults)
{
    // Looked up without creating, so that taking handlers back never leaves an empty bus behind.
    Commander* commander = retrieveCommander(alias);
    if (!commander)
        return;
    for (const Handler& handler : results)
        commander->unregisterAction(method + "Action", host, handler);
    for (const Handler& handler : faults)
        commander->unregisterAction(method + "ActionFault", host, handler);
}

void IFramework::unregisterAllCommands(const QString& alias, const Host& host)
{
    if (Commander* commander = retrieveCommander(alias))
        commander->clear(host);
}

} // namespace app
