#pragma once

#include <QString>

namespace app {

// What testers set on the login screen, to try HTML activities from a server of their own.
struct TestSettings
{
    bool isTestMode = false;
    QString server = QStringLiteral("127.0.0.1:2000");
};

} // namespace app
