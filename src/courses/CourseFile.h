#pragma once

#include <QString>

namespace courses {

// Where the file of a course is kept below the storage root. Courses at two addresses can share the name of
// their files, so each address has a folder of its own.
QString courseFolder(const QString& courseUrl);

} // namespace courses
