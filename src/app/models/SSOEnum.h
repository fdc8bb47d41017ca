#pragma once

#include <QString>

namespace app::SSOEnum {

// The user name of every student who came in by single sign-on.
inline const QString USERNAME = QStringLiteral("SSO");

inline bool isUsername(const QString& name)
{
    return name.toUpper() == USERNAME;
}

} // namespace app::SSOEnum
