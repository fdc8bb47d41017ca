/*
 * Only a valid web address with a host reaches the virtual openInBrowser(); others give false.
 */
#include "platform/device/Device.h"

#include "platform/net/Address.h"

namespace device {

bool Device::openPage(const QUrl& address)
{
    return net::isWebAddress(address) && address.isValid() && !address.host().isEmpty() &&
           openInBrowser(address);
}

} // namespace device
