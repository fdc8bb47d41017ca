#pragma once

#include <QString>

// Actions of the header bar.
namespace app::HeaderActions {

// viewType: text
inline const QString UPDATE_HEADER_HIGHLIGHT = QStringLiteral("UPDATE_HEADER_HIGHLIGHT");
// count: number
inline const QString UPDATE_HEADER_DOWNLOAD = QStringLiteral("UPDATE_HEADER_DOWNLOAD");
// points: number
inline const QString UPDATE_HEADER_POINT = QStringLiteral("UPDATE_HEADER_POINT");
// lock: Boolean
inline const QString LOCK_HEADER = QStringLiteral("LOCK_HEADER");
// animated: Boolean = true, studentName: text = null, schoolName: text = null, faceSetting: text = null,
// classes: list = null, defaultClassIndex: int = 0, headerColour: number = -1
inline const QString SHOW_HEADER = QStringLiteral("SHOW_HEADER");
// animated: Boolean = true
inline const QString HIDE_HEADER = QStringLiteral("HIDE_HEADER");
// class: MobileStudentClassroomCourse = null, refresh: Boolean = false
inline const QString CLASS_CHANGED = QStringLiteral("CLASS_CHANGED");
inline const QString REFRESH_CLASS_CLICK = QStringLiteral("REFRESH_CLASS_CLICK");

} // namespace app::HeaderActions
