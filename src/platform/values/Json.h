#pragma once

#include <QJsonDocument>

namespace values {

// JSON as other programs write it: some have one byte for each letter, which is no UTF-8.
inline QJsonDocument readJson(const QByteArray& json)
{
    return QJsonDocument::fromJson(json.isValidUtf8() ? json : QString::fromLatin1(json).toUtf8());
}

} // namespace values
