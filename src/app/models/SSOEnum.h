#pragma once

#include <QString>

namespace app::SSOEnum {

// The user name of every student who came in by single sign-on.
inline const QString USERNAME = QStringLiteral("SSO");

} // namespace app::SSOEnum
