#pragma once

#include <QString>

// The views that the application can be asked to show.
namespace app::ViewTypeEnum {

inline const QString LOGIN = QStringLiteral("login");
// The student area as it was.
inline const QString STUDENT = QStringLiteral("student");
inline const QString COURSE = QStringLiteral("course");
inline const QString DOWNLOAD = QStringLiteral("download");
inline const QString ACTIVITY = QStringLiteral("activity");
inline const QString QUORRA = QStringLiteral("quorra");
inline const QString CONCEPT_SEARCH = QStringLiteral("concept_search");
inline const QString PROBLEM_SOLVING = QStringLiteral("problem_solving");
// A message in place of a view.
inline const QString PROGRESS_REPORT = QStringLiteral("progress_report");
// No views: requests that only count as a change of view.
inline const QString CLASS_CHANGED = QStringLiteral("CLASS_CHANGED");
inline const QString RE_LOGIN = QStringLiteral("relogin");

} // namespace app::ViewTypeEnum
