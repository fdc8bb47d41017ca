#pragma once

#include <QString>

namespace login {

// One way to check a name and a password. The outcome comes on the bus: a success action of the service's
// own, or LoginActions::LOGIN_FAILED.
class ILoginAuthenticationService
{
public:
    virtual ~ILoginAuthenticationService() = default;

    // isReActivate goes on with a session that was lost. skipChecks goes on after a warning, where the
    // service gives any.
    virtual void login(const QString& userName, const QString& password, bool isReActivate = false,
                       bool skipChecks = false) = 0;
};

} // namespace login
