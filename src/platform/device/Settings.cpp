/*
 * Loads a JSON file into a Settings object, or tells why not, and works out where that file
 * usually lies.
 */
#include "platform/device/Settings.h"

#include <QFile>
#include <QJsonDocument>
#include <QStandardPaths>

namespace device {

Result<Settings> Settings::read(const QString& file)
{
    QFile source(file);
    if (!source.open(QIODevice::ReadOnly))
        return failure(Error::Kind::NotFound, "There are no settings: " + source.errorString());
    QJsonParseError error;
    const auto document = QJsonDocument::fromJson(source.readAll(), &error);
    // Covers a failed parse, which leaves a null document, as well as valid JSON whose top level
    // is an array.
    if (!document.isObject())
        return failure(Error::Kind::Damaged, "The settings cannot be read: " + error.errorString());
    return Settings(document.object());
}

QString Settings::usualFile()
{
    // A variable that is set but empty counts as not set.
    const QString named = qEnvironmentVariable("VELTRANO_SETTINGS");
    return named.isEmpty()
               ? QStandardPaths::writableLocation(QStandardPaths::AppConfigLocation) + "/settings.json"
               : named;
}

} // namespace device
