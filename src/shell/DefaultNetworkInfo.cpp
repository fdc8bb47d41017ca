/*
 * Decides whether a network can be used, first by the address of the service and then by the
 * interfaces of the device, each of which is logged as it is looked at.
 */
#include "shell/DefaultNetworkInfo.h"

#include "app/logging/Log.h"
#include "platform/device/Device.h"
#include "platform/device/Settings.h"
#include "platform/net/Address.h"

#include <algorithm>

namespace shell {

bool isNetWorkAvailable(const device::Device& device, const device::Settings& settings)
{
    if (net::isOnThisDevice(QUrl(settings.text("liveEntryPoint"))))
        return true;
    const auto interfaces = device.networkInterfaces();
    // The search ends at the first usable interface, and so does the log. An empty list gives
    // false.
    return std::any_of(interfaces.begin(), interfaces.end(), [](const device::NetworkInterface& found) {
        app::debug(QString("Network %1 (%2), address \"%3\", %4")
                       .arg(found.name, found.displayName, found.hardwareAddress,
                            QString(found.isActive ? "active" : "not active")));
        // Both signs are needed: a pseudo interface with a hardware address still counts.
        const bool isPseudo =
            found.displayName.contains("Pseudo-Interface") && found.hardwareAddress.isEmpty();
        return found.isActive && !isPseudo;
    });
}

} // namespace shell
