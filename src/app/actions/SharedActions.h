#pragma once

#include <QString>

// Actions used across the application. Each comment lists the arguments, with the value a missing one takes.
namespace app::SharedActions {

inline const QString VIEW_COMPLETE = QStringLiteral("VIEW_COMPLETE");
inline const QString QUORRA_BACK_HANDLER = QStringLiteral("QUORRA_BACK_HANDLER");
// rootPath: text
inline const QString UPDATE_QA_SERVICE_TYPE = QStringLiteral("UPDATE_QA_SERVICE_TYPE");
// activityId: int, versionNumber: int, locale: text, unitId: int, topicName: text, courseId: int, classId:
// int, isHtml: Boolean, htmlVersion: HtmlFrameworkVersion, taskId: number = 0
inline const QString OPEN_ACTIVITY_COMMAND = QStringLiteral("OPEN_ACTIVITY_COMMAND");
// testCollectionId: int, items: list of course nodes, unitId: int, topicName: text, courseId: int, classId:
// int, taskId: number = 0
inline const QString OPEN_GROUP_COMMAND = QStringLiteral("OPEN_GROUP_COMMAND");
// notATask: Boolean
inline const QString UPDATE_TASK_STATUS = QStringLiteral("UPDATE_TASK_STATUS");
// class: MobileStudentClassroomCourse
inline const QString SWITCH_CLASS = QStringLiteral("SWITCH_CLASS");
inline const QString CLEAR_CLASS_SWITCH_ONLINE = QStringLiteral("CLEAR_CLASS_SWITCH_ONLINE");
// isOffline: Boolean
inline const QString SWITCH_TO_OFFLINE = QStringLiteral("SWITCH_TO_OFFLINE");
// hasInternet: Boolean
inline const QString UPDATE_CONNECTION_INDICATOR = QStringLiteral("UPDATE_CONNECTION_INDICATOR");
inline const QString CHANGE_CLASS_OFFLINE = QStringLiteral("CHANGE_CLASS_OFFLINE");
// viewType: text
inline const QString SWITCH_VIEW = QStringLiteral("SWITCH_VIEW");
// yearGroup: int
inline const QString FILTER_PROBLEM_SOLVING = QStringLiteral("FILTER_PROBLEM_SOLVING");
// filePath: text = null
inline const QString SET_THEME = QStringLiteral("SET_THEME");
// visible: Boolean
inline const QString SHOW_THEME = QStringLiteral("SHOW_THEME");
// filePath: text = null
inline const QString SET_BACKGROUND = QStringLiteral("SET_BACKGROUND");
inline const QString SET_DEFAULT_BACKGROUND = QStringLiteral("SET_DEFAULT_BACKGROUND");
inline const QString STORE_THEME_NAME = QStringLiteral("STORE_THEME_NAME");
// isOffline: Boolean, menuItems: list = null
inline const QString UPDATE_MENU_ITEMS = QStringLiteral("UPDATE_MENU_ITEMS");
// hasInternet: Boolean
inline const QString GET_CONNECTION_STATUS = QStringLiteral("GET_CONNECTION_STATUS");
inline const QString OFFLINE_DOWNLOAD_ACTIVITIES_MESSAGE =
    QStringLiteral("OFFLINE_DOWNLOAD_ACTIVITIES_MESSAGE");
inline const QString DETECT_OFFLINE_VALID_CONNECTION = QStringLiteral("DETECT_OFFLINE_VALID_CONNECTION");
// allow: Boolean
inline const QString ALLOW_POP_UP_MODE = QStringLiteral("ALLOW_POP_UP_MODE");
// displayName: text, schoolName: text, faceSetting: text, classes: list of MobileStudentClassroomCourse,
// defaultClassIndex: int, interfaceColour: uint
inline const QString GET_HEADER_RESULT_ACTION = QStringLiteral("GET_HEADER_RESULT_ACTION");
// configuration: ConfigurationVO
inline const QString UPDATE_CONFIG = QStringLiteral("UPDATE_CONFIG");
// token: text, propagate: Boolean = true
inline const QString UPDATE_USER_TOKEN = QStringLiteral("UPDATE_USER_TOKEN");
// token: text
inline const QString REACTIVATE_SESSION = QStringLiteral("REACTIVATE_SESSION");
// token: text
inline const QString LOGIN_WITH_TOKEN = QStringLiteral("LOGIN_WITH_TOKEN");
// isOffline: Boolean, userName: text, token: text, isReActivate: Boolean
inline const QString LOGIN_SUCCESS_HANDLER = QStringLiteral("LOGIN_SUCCESS_HANDLER");
// errorType: text, detail = null
inline const QString LOGIN_ERROR_HANDLER = QStringLiteral("LOGIN_ERROR_HANDLER");
// title: text, userName: text = null
inline const QString SHOW_RELOGIN = QStringLiteral("SHOW_RELOGIN");
inline const QString LOG_OFF = QStringLiteral("LOG_OFF");
// points: number
inline const QString APPEND_WEEKLY_POINT = QStringLiteral("APPEND_WEEKLY_POINT");
// themeName: text
inline const QString GET_OFFLINE_THEME_ASSETS = QStringLiteral("GET_OFFLINE_THEME_ASSETS");
inline const QString REDOWNLOAD_ACTIVITY = QStringLiteral("REDOWNLOAD_ACTIVITY");
// activityId: int = 0, cultureCode: text = null
inline const QString DOWNLOAD_ACTIVITY_FAILED = QStringLiteral("DOWNLOAD_ACTIVITY_FAILED");
inline const QString RESUME_DOWNLOAD_ACTIVITIES_MSG = QStringLiteral("RESUME_DOWNLOAD_ACTIVITIES_MSG");
// resume: Boolean = true
inline const QString RESUME_DOWNLOAD_ACTIVITIES = QStringLiteral("RESUME_DOWNLOAD_ACTIVITIES");
inline const QString PAUSE_DOWNLOAD_ACTIVITIES = QStringLiteral("PAUSE_DOWNLOAD_ACTIVITIES");
// show: Boolean, text: text = null
inline const QString SHOW_BUSY_CURSOR = QStringLiteral("SHOW_BUSY_CURSOR");
inline const QString LOST_CONNECTION_MSG = QStringLiteral("LOST_CONNECTION_MSG");
// classroomId: int
inline const QString RETRIEVE_ASSESSMENTS = QStringLiteral("RETRIEVE_ASSESSMENTS");
// assessment: EmberwingScheduledChallengeInfo, token: text
inline const QString OPEN_ASSESSMENT = QStringLiteral("OPEN_ASSESSMENT");
inline const QString CLOSE_ASSESSMENT = QStringLiteral("CLOSE_ASSESSMENT");
inline const QString CLOSE_QUORRA_WITH_REFRESH = QStringLiteral("CLOSE_QUORRA_WITH_REFRESH");
// url: text, setting: object, savePassword: Boolean, stage, area: rectangle
inline const QString OPEN_SSO_LOGIN_VIEW = QStringLiteral("OPEN_SSO_LOGIN_VIEW");
inline const QString CLOSE_SSO_LOGIN_VIEW = QStringLiteral("CLOSE_SSO_LOGIN_VIEW");

} // namespace app::SharedActions
