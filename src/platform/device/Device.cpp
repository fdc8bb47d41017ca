#include "platform/device/Device.h"

namespace device {

bool Device::openPage(const QUrl& address)
{
    const bool isWebPage = address.scheme() == "http" || address.scheme() == "https";
    return isWebPage && address.isValid() && !address.host().isEmpty() && openInBrowser(address);
}

} // namespace device
