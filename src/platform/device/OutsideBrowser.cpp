/*
 * Tests the scheme first, so that QDesktopServices receives nothing but http and https addresses.
 */
#include "platform/device/OutsideBrowser.h"

#include <QDesktopServices>

namespace device {

bool openOutside(const QUrl& address)
{
    const bool isPage = address.scheme() == u"https" || address.scheme() == u"http";
    return isPage && QDesktopServices::openUrl(address);
}

} // namespace device
