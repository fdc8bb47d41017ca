/*
 * Declares the actions that different parts of the application use to reach each other: opening
 * activities, groups and assessments, switching view or class, following the connection, signing
 * in and out, and steering downloads. Some carry whole records from the service answers, so this
 * header needs their definitions. Others carry nothing and only signal that something has
 * happened.
 */
#pragma once

#include "app/Orvendel/ScheduledChallenges.h"
#include "app/Orvendel/UserProfile.h"
#include "app/communication/util/ActionType.h"
#include "app/models/ConfigurationVO.h"
#include "app/models/HtmlFrameworkVersion.h"

#include <QRectF>

namespace courses {
// A declaration is enough here, because the action below only holds shared pointers to the class.
// Code that looks into an item needs the full definition.
class GenericCourse;
}

// Actions used across the application.
namespace app::SharedActions {

inline constexpr ActionType<void()> VIEW_COMPLETE{"VIEW_COMPLETE"};
inline constexpr ActionType<void()> QUORRA_BACK_HANDLER{"QUORRA_BACK_HANDLER"};
inline constexpr ActionType<void(QString rootPath)> UPDATE_QA_SERVICE_TYPE{"UPDATE_QA_SERVICE_TYPE"};
// Several neighbouring arguments are integers, so a wrong order still compiles. A task id that is
// left out becomes 0, the value an unfilled task id has in the service records.
inline constexpr ActionType<void(int activityId, int versionNumber, QString locale, int unitId,
                                 QString topicName, int courseId, int classId, bool isHtml,
                                 HtmlFrameworkVersion htmlVersion, Default<0> taskId)>
    OPEN_ACTIVITY_COMMAND{"OPEN_ACTIVITY_COMMAND"};
// A group is opened by its test collection and takes the list of its items, where
// OPEN_ACTIVITY_COMMAND takes a version, a locale and the kind of framework.
inline constexpr ActionType<void(int testCollectionId, QList<std::shared_ptr<courses::GenericCourse>> items,
                                 int unitId, QString topicName, int courseId, int classId, Default<0> taskId)>
    OPEN_GROUP_COMMAND{"OPEN_GROUP_COMMAND"};
// The flag is negative: pass false for something that is a task.
inline constexpr ActionType<void(bool notATask)> UPDATE_TASK_STATUS{"UPDATE_TASK_STATUS"};
inline constexpr ActionType<void(std::shared_ptr<wire::MobileStudentClassroomCourse> newClass)> SWITCH_CLASS{
    "SWITCH_CLASS"};
// An online sign-in with a password has begun, perhaps of a student who works offline.
inline constexpr ActionType<void()> CLEAR_CLASS_SWITCH_ONLINE{"CLEAR_CLASS_SWITCH_ONLINE"};
// True means offline here, while the flag of UPDATE_CONNECTION_INDICATOR is true when there is a
// connection. Do not pass one on as the other without turning it round.
inline constexpr ActionType<void(bool isOffline)> SWITCH_TO_OFFLINE{"SWITCH_TO_OFFLINE"};
inline constexpr ActionType<void(bool hasInternet)> UPDATE_CONNECTION_INDICATOR{
    "UPDATE_CONNECTION_INDICATOR"};
inline constexpr ActionType<void()> CHANGE_CLASS_OFFLINE{"CHANGE_CLASS_OFFLINE"};
// The view is one of ViewTypeEnum.
inline constexpr ActionType<void(QString viewType)> SWITCH_VIEW{"SWITCH_VIEW"};
inline constexpr ActionType<void(int yearGroup)> FILTER_PROBLEM_SOLVING{"FILTER_PROBLEM_SOLVING"};
inline constexpr ActionType<void(Optional<QString> filePath)> SET_THEME{"SET_THEME"};
inline constexpr ActionType<void(bool visible)> SHOW_THEME{"SHOW_THEME"};
inline constexpr ActionType<void(Optional<QString> filePath)> SET_BACKGROUND{"SET_BACKGROUND"};
inline constexpr ActionType<void()> SET_DEFAULT_BACKGROUND{"SET_DEFAULT_BACKGROUND"};
// The items are optional and untyped, so a handler must cope with a call that brings only the
// offline flag.
inline constexpr ActionType<void(bool isOffline, Optional<QVariant> menuItems)> UPDATE_MENU_ITEMS{
    "UPDATE_MENU_ITEMS"};
inline constexpr ActionType<void(bool hasInternet)> GET_CONNECTION_STATUS{"GET_CONNECTION_STATUS"};
inline constexpr ActionType<void()> OFFLINE_DOWNLOAD_ACTIVITIES_MESSAGE{
    "OFFLINE_DOWNLOAD_ACTIVITIES_MESSAGE"};
inline constexpr ActionType<void(bool allow)> ALLOW_POP_UP_MODE{"ALLOW_POP_UP_MODE"};
// Carries, in the same order, what HeaderActions::ShowHeader takes after its animated flag. Here
// every argument is required, whereas there each may be left out.
inline constexpr ActionType<void(QString displayName, QString schoolName, QString faceSetting,
                                 amf::List<std::shared_ptr<wire::MobileStudentClassroomCourse>> classes,
                                 int defaultClassIndex, int interfaceColour)>
    GET_HEADER_RESULT_ACTION{"GET_HEADER_RESULT_ACTION"};
// Hands over the configuration itself, unlike UPDATESERVICECONFIGSVALUE, which brings no argument.
inline constexpr ActionType<void(ConfigurationPointer configuration)> UPDATE_CONFIG{"UPDATE_CONFIG"};
// The configuration has new values.
inline constexpr ActionType<void()> UPDATESERVICECONFIGSVALUE{"UPDATESERVICECONFIGSVALUE"};
// Counts as the same session unless the caller passes false.
inline constexpr ActionType<void(QString token, Default<true> isSameSession)> UPDATE_USER_TOKEN{
    "UPDATE_USER_TOKEN"};
inline constexpr ActionType<void(QString token)> REACTIVATE_SESSION{"REACTIVATE_SESSION"};
inline constexpr ActionType<void(QString token)> LOGIN_WITH_TOKEN{"LOGIN_WITH_TOKEN"};
// Online and offline sign-ins share this one action, and the first flag tells them apart. The last
// flag has the same name as the one in LoginActions::OFFLINE_LOGIN_SUCCESS.
inline constexpr ActionType<void(bool isOffline, QString userName, QString token, bool isReActivate)>
    LOGIN_SUCCESS_HANDLER{"LOGIN_SUCCESS_HANDLER"};
// The detail is a number, or an object with a message.
inline constexpr ActionType<void(QString errorType, Optional<QVariant> detail)> LOGIN_ERROR_HANDLER{
    "LOGIN_ERROR_HANDLER"};
inline constexpr ActionType<void(QString title, Optional<QString> userName)> SHOW_RELOGIN{"SHOW_RELOGIN"};
inline constexpr ActionType<void()> LOG_OFF{"LOG_OFF"};
inline constexpr ActionType<void()> CLEAN_OFFLINE_PASSWORD_SWITCH_ONLINE{
    "CLEAN_OFFLINE_PASSWORD_SWITCH_ONLINE"};
inline constexpr ActionType<void(double points)> APPEND_WEEKLY_POINT{"APPEND_WEEKLY_POINT"};
inline constexpr ActionType<void(QString themeName)> GET_OFFLINE_THEME_ASSETS{"GET_OFFLINE_THEME_ASSETS"};
inline constexpr ActionType<void()> REDOWNLOAD_ACTIVITY{"REDOWNLOAD_ACTIVITY"};
// Can be run without knowing which activity failed: the id is then 0 and the culture code is
// absent.
inline constexpr ActionType<void(Default<0> activityId, Optional<QString> cultureCode)>
    DOWNLOAD_ACTIVITY_FAILED{"DOWNLOAD_ACTIVITY_FAILED"};
inline constexpr ActionType<void()> RESUME_DOWNLOAD_ACTIVITIES_MSG{"RESUME_DOWNLOAD_ACTIVITIES_MSG"};
// Run without an argument it carries true; false has to be passed explicitly.
inline constexpr ActionType<void(Default<true> resume)> RESUME_DOWNLOAD_ACTIVITIES{
    "RESUME_DOWNLOAD_ACTIVITIES"};
inline constexpr ActionType<void()> PAUSE_DOWNLOAD_ACTIVITIES{"PAUSE_DOWNLOAD_ACTIVITIES"};
// WebBrowserActions has a constant of the same name, but its string begins with WEBVIEW_, which
// keeps the two actions apart.
inline constexpr ActionType<void(bool show, Optional<QString> text)> SHOW_BUSY_CURSOR{"SHOW_BUSY_CURSOR"};
inline constexpr ActionType<void()> LOST_CONNECTION_MSG{"LOST_CONNECTION_MSG"};
inline constexpr ActionType<void(int classroomId)> RETRIEVE_ASSESSMENTS{"RETRIEVE_ASSESSMENTS"};
// Takes the whole record from the list of assessments, not just its id, and the token as a
// separate argument.
inline constexpr ActionType<void(std::shared_ptr<wire::EmberwingScheduledChallengeInfo> assessment,
                                 QString token)>
    OPEN_ASSESSMENT{"OPEN_ASSESSMENT"};
// Brings no id, so it cannot say which assessment is meant.
inline constexpr ActionType<void()> CLOSE_ASSESSMENT{"CLOSE_ASSESSMENT"};
inline constexpr ActionType<void()> CLOSE_QUORRA_WITH_REFRESH{"CLOSE_QUORRA_WITH_REFRESH"};
// The area is in points of the stage.
inline constexpr ActionType<void(QString url, QVariant setting, bool savePassword, QRectF area)>
    OPEN_SSO_LOGIN_VIEW{"OPEN_SSO_LOGIN_VIEW"};
inline constexpr ActionType<void()> CLOSE_SSO_LOGIN_VIEW{"CLOSE_SSO_LOGIN_VIEW"};

} // namespace app::SharedActions
