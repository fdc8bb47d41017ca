#include "app/communication/IFramework.h"

namespace app {

void IFramework::unregisterAllCommands(const QString& alias, const Host& host)
{
    if (Commander* commander = retrieveCommander(alias))
        commander->clear(host);
}

} // namespace app
