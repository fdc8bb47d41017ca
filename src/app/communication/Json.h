#pragma once

#include <QJsonValue>
#include <QVariant>

namespace app {

// A value as JSON; records with their members.
QJsonValue jsonOf(const QVariant& value);

} // namespace app
