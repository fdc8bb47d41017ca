#pragma once

#include <QByteArray>
#include <QString>
#include <optional>

// The pictures of the file hosts: drawn from vector sources when a device asks for them.
namespace service::pictures {

// The picture "NAME.png" from NAME.svg of the folder.
std::optional<QByteArray> png(const QString& folder, const QString& name);

// A part of an avatar face by its key, as "M-hair-4-2" (style 4 in colour 2). There are fewer drawings and
// colours than styles, so they take turns.
std::optional<QByteArray> facePart(const QString& folder, const QString& key);

} // namespace service::pictures
