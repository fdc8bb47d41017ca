#pragma once

#include "platform/values/Result.h"

#include <QByteArray>

// Files below a folder of the program's own. Everything written is readable by this user alone.
namespace files {

// The path of folder + name (joined as they are) below the root, for names that came from outside. Refuses
// whatever does not lie inside the root, links followed, and names that mean the root itself; the error tells
// the name.
Result<QString> safeJoin(const QString& root, const QString& folder, const QString& name);

// One harmless file name for any text, such as a user's name: what would mean a folder is written as "=2F".
// Different texts give different names, and ordinary ones stay as they are.
QString safeName(const QString& text);

// Makes the folder and those above it that are missing.
bool makeFolder(const QString& path);

// Puts the whole content in place at once: readers see the old file or the new one, never a part.
Result<void> writeFile(const QString& path, const QByteArray& content);

Result<QByteArray> readFile(const QString& path);

} // namespace files
