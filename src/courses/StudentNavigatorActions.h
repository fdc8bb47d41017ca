#pragma once

#include "app/communication/util/ActionType.h"

// What the central model and the download queue ask of the student area around them, which hands each request
// to the service in use or to the view on the screen.
namespace courses::StudentNavigatorActions {

using app::ActionType;
using app::Default;
using app::Optional;

inline constexpr ActionType<void()> INIT_CLASS_DATA_READY{"INIT_CLASS_DATA_READY"};
inline constexpr ActionType<void(int classroomId, int courseId)> REFRESH_CLASS_DATA{"REFRESH_CLASS_DATA"};
inline constexpr ActionType<void()> REFRESH_OFFLINE_COURSE_VIEW{"REFRESH_OFFLINE_COURSE_VIEW"};
inline constexpr ActionType<void(Default<false> force, Default<false> reset)> SHOW_CURRENT_VIEW_CONTENT{
    "SHOW_CURRENT_VIEW_CONTENT"};
inline constexpr ActionType<void(QString courseUrl, int courseId)> LOAD_COURSE_CONTENT{"LOAD_COURSE_CONTENT"};
inline constexpr ActionType<void(QString fileName, Default<false> isTheme)> DOWNLOAD_THEME_FILES{
    "DOWNLOAD_THEME_FILES"};

// Handled by the central model. Without a class it refreshes the current one.
inline constexpr ActionType<void(Default<-1> classroomId, Optional<QString> courseUrl, Default<0> courseId)>
    RESET_CLASS_DATA{"RESET_CLASS_DATA"};

// Handled by the activity player.
inline constexpr ActionType<void(Default<false> isOffline)> REFRESH_ACTIVITY{"REFRESH_ACTIVITY"};

} // namespace courses::StudentNavigatorActions
