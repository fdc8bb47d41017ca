#pragma once

#include <QString>

namespace preferences {

// Removes what older releases left on the device. Runs at every start.
class LocalDataCleanUpController
{
public:
    explicit LocalDataCleanUpController(const QString& applicationStorage);
    void execute();

private:
    QString m_storage;
};

} // namespace preferences
