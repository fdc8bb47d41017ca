#pragma once

#include <QUrl>

namespace device {

// Opens a page in the device's own browser. Only http and https addresses: any other could start a program.
bool openOutside(const QUrl& address);

} // namespace device
