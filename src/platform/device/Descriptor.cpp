/*
 * Reads the version number and label from the JSON descriptor in the program's Qt resources, and
 * tells tester builds by their label.
 */
#include "platform/device/Descriptor.h"

#include "platform/device/Settings.h"

namespace device {

Descriptor descriptor()
{
    const auto built = Settings::read(":/device/application.json");
    Q_ASSERT(built);
    return {built->text("versionNumber"), built->text("versionLabel")};
}

bool isForTesters(const QString& versionLabel)
{
    return versionLabel.contains("QA", Qt::CaseInsensitive);
}

} // namespace device
