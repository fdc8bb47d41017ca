#pragma once

#include "app/Orvendel/UserProfile.h"
#include "app/communication/util/ActionType.h"

// Actions between the student area and the course data shown in it.
namespace app::StudentAreaActions {

// Handled by the student-area navigator.
inline constexpr ActionType<void(QString viewType)> CHANGE_SELECTED_VIEW{"CHANGE_SELECTED_VIEW"};
// Without force only when the tasks have changed; a reset first forgets what was shown.
inline constexpr ActionType<void(Default<false> force, Default<false> reset)> SHOW_CURRENT_VIEW_CONTENT{
    "SHOW_CURRENT_VIEW_CONTENT"};
inline constexpr ActionType<void()> INIT_CLASS_DATA_READY{"INIT_CLASS_DATA_READY"};
inline constexpr ActionType<void(int classId, int courseId)> REFRESH_CLASS_DATA{"REFRESH_CLASS_DATA"};
inline constexpr ActionType<void()> REFRESH_OFFLINE_COURSE_VIEW{"REFRESH_OFFLINE_COURSE_VIEW"};
inline constexpr ActionType<void(QString courseUrl, int courseId)> LOAD_COURSE_CONTENT{"LOAD_COURSE_CONTENT"};
inline constexpr ActionType<void()> RETRIEVE_ACTIVITY_VIEW_SETTINGS{"RETRIEVE_ACTIVITY_VIEW_SETTINGS"};
inline constexpr ActionType<void(bool active)> ACTIVATE_STUDENT{"ACTIVATE_STUDENT"};
inline constexpr ActionType<void(QString fileName, Default<false> isTheme)> DOWNLOAD_THEME_FILES{
    "DOWNLOAD_THEME_FILES"};
inline constexpr ActionType<void()> DOWNLOAD_COMMON_HTML_AND_JS{"DOWNLOAD_COMMON_HTML_AND_JS"};

// Handled by the course data. Without a class the current one is loaded again.
inline constexpr ActionType<void(Default<-1> classId, Optional<QString> courseUrl, Default<0> courseId)>
    RESET_CLASS_DATA{"RESET_CLASS_DATA"};
inline constexpr ActionType<void(Optional<std::shared_ptr<wire::MobileStudentClassroomCourse>> newClass)>
    SET_DEFAULT_CLASS{"SET_DEFAULT_CLASS"};
inline constexpr ActionType<void()> RETRIEVE_DEFAULT_CLASS{"RETRIEVE_DEFAULT_CLASS"};

} // namespace app::StudentAreaActions
