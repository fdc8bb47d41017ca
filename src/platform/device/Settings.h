#pragma once

#include "platform/values/Result.h"

#include <QJsonObject>

namespace device {

// What a deployment decides and the program's source does not hold: service addresses, keys of outside
// services, the storage folder. One JSON object of texts. A missing key reads as empty, and an empty key or
// address turns its feature off.
class Settings
{
public:
    Settings() = default;
    explicit Settings(QJsonObject values)
        : m_values(std::move(values))
    {
    }

    static Result<Settings> read(const QString& file);

    // The file named by the environment variable VELTRANO_SETTINGS, else settings.json in the user's
    // configuration folder of this program.
    static QString usualFile();

    QString text(const QString& key) const { return m_values.value(key).toString(); }

private:
    QJsonObject m_values;
};

} // namespace device
