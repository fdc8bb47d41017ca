#pragma once

#include "app/actions/StudentAreaActions.h"
#include "courses/GenericCourse.h"

// Actions of the services that fetch and read files.
namespace courses::StudentAssetActions {

using app::ActionType;
using app::Default;
using app::Optional;

inline constexpr ActionType<void(CourseNode course, QString courseUrl, int courseId)> LOAD_COURSE_ACTION{
    "LOAD_COURSE_ACTION"};

// How the download of a package ended. Whether the package is complete only the files can tell.
inline constexpr ActionType<void(int activityId, QString mappedCultureCode, QString cultureCode,
                                 Default<0> errorCode)>
    DOWNLOAD_ACTIVITY_COMPLETED{"DOWNLOAD_ACTIVITY_COMPLETED"};
inline constexpr ActionType<void(int activityId, QString mappedCultureCode, QString cultureCode, bool isBusy)>
    DOWNLOAD_ACTIVITY_CANCEL{"DOWNLOAD_ACTIVITY_CANCEL"};

// The pictures behind the student area, by the names of their files.
inline constexpr ActionType<void(Default<true> isLoaded)> LOAD_BACKGROUND{"LOAD_BACKGROUND"};
inline constexpr ActionType<void(QString previousFile, QString currentFile)> LOAD_DEFAULT_BACKGROUND{
    "LOAD_DEFAULT_BACKGROUND"};
inline constexpr ActionType<void(Default<true> isLoaded)> LOAD_THEME{"LOAD_THEME"};
inline constexpr ActionType<void(QString fileName)> STORE_DEFAULT_BACKGROUND{"STORE_DEFAULT_BACKGROUND"};
inline constexpr ActionType<void(QString fileName)> STORE_DEFAULT_THEME_FILE{"STORE_DEFAULT_THEME_FILE"};
inline constexpr ActionType<void(Optional<QString> themeName)> STORE_DEFAULT_THEME{"STORE_DEFAULT_THEME"};
inline constexpr ActionType<void(QString folderUrl, QString screenAction, QString fileName)>
    BACKGROUND_DATA_READY{"BACKGROUND_DATA_READY"};

// Texts of files, null when there is none.
inline constexpr ActionType<void(QString text)> GET_THEME_XML{"GET_THEME_XML"};
inline constexpr ActionType<void(QString text)> GET_CHARACTER_XML{"GET_CHARACTER_XML"};
inline constexpr ActionType<void(QString text)> GET_PROBLEM_SOLVING_XML{"GET_PROBLEM_SOLVING_XML"};
inline constexpr ActionType<void(QString text)> GET_MY_GAME_XML{"GET_MY_GAME_XML"};

// The status is "failed", or null when the files have arrived.
inline constexpr ActionType<void(int characterId, Optional<QString> status)> GET_CHARACTER_ASSET{
    "GET_CHARACTER_ASSET"};
inline constexpr ActionType<void(QString gameId, Optional<QString> status)> GET_PROBLEMSOLVING_CONTENT{
    "GET_PROBLEMSOLVING_CONTENT"};
using app::StudentAreaActions::DOWNLOAD_COMMON_HTML_AND_JS;

} // namespace courses::StudentAssetActions
