#pragma once

#include <QString>

namespace device {

// Which application this is, as its descriptor tells.
struct Descriptor
{
    QString versionNumber;
    QString versionLabel; // contains "QA" in a build for testers
};

Descriptor descriptor();

} // namespace device
