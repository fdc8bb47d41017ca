#pragma once

#include <QString>

namespace device {

// Which application this is, as its descriptor tells.
struct Descriptor
{
    QString versionNumber;
    QString versionLabel;
};

Descriptor descriptor();

// Whether a version label is that of a build for testers: it contains "QA".
bool isForTesters(const QString& versionLabel);

} // namespace device
