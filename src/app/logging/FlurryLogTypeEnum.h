#pragma once

#include <QString>

// The events that the analytics service records, with their parameters.
namespace app::FlurryLogTypeEnum {

// width, height, dpi
inline const QString SCREEN_RESOLUTION = QStringLiteral("Started Application with screen resolution");
// the login error code as text
inline const QString LOGIN_FAILED = QStringLiteral("Login Failed");
// text "actID=" + activity id + ", mappedCulture=" + culture code
inline const QString DOWNLOAD_ACTIVITY_FAILED = QStringLiteral("Download Activity Failed Information");
// text "background: " or "theme: " followed by the file's address
inline const QString SET_BACKGROUND_FAILED = QStringLiteral("Set background failed");
// the bus's report of a failed handler, as text
inline const QString CRASH_APP_DETAIL = QStringLiteral("Application Terminated");
// alias, operation
inline const QString RESEND_SERVICE_CALL = QStringLiteral("Resend service call");
// buttonName, isOffline
inline const QString HEADER_BUTTON_PRESSED = QStringLiteral("Header Button Pressed");
// buttonName, isOffline
inline const QString LOCKED_HEADER_BUTTON_PRESSED = QStringLiteral("Locked Header Button Pressed");
// view, isOffline
inline const QString REFRESH_PRESSED = QStringLiteral("Class Refresh Pressed");
// view, isOffline, buttonStatus
inline const QString PRESS_CHANGE_STATUS = QStringLiteral("Click Change Status Button");
// view, isOffline
inline const QString PRESS_LOGOUT_WINDOW = QStringLiteral("Show Logout Window");
inline const QString PRESS_FACE_BUTTON = QStringLiteral("Click on faceContainer");
// classCount, isOffline, disableForOffline
inline const QString PRESS_CHANGE_CLASS = QStringLiteral("Click Change Class");
// activityID, cultureCode, isOffline, hasInternet
inline const QString DOWNLOAD_ACTIVITY = QStringLiteral("Download Activity");
// activityCount, isOffline, hasInternet
inline const QString DOWNLOAD_TEST_COLLECTION = QStringLiteral("Download Test Collection");
// activityCount, isOffline, hasInternet
inline const QString DOWNLOAD_TOPIC = QStringLiteral("Download Topic");
// activityCount, isOffline, hasInternet
inline const QString DOWNLOAD_ALL = QStringLiteral("Download All");
// type, isOffline, hasInternet, and waitingLength and pauseLength when those lists exist
inline const QString CANCEL_DOWNLOAD = QStringLiteral("Cancel Download");
inline const QString REDOWNLOAD_LATER = QStringLiteral("Redownload activity later");
inline const QString REDOWNLOAD_NOW = QStringLiteral("Redownload activity now");
inline const QString UPDATE_APP_LATER = QStringLiteral("Update App later");
// applicationUrl
inline const QString UPDATE_APP_NOW = QStringLiteral("Update App now");
// continueOffline, remainingDay
inline const QString OFFLINE_WARNING_PERIOD = QStringLiteral("Offline warning period");
inline const QString SEARCH_ACTIVITY = QStringLiteral("Search Activity");
// isOffline, mobileTasks, totalTasks, downloadedTasks
inline const QString PRESS_CLOSE_TASKS_BUTTON = QStringLiteral("Press Close Tasks Button");
// isOffline
inline const QString PRESS_CLOSE_ASSESSMENT_BUTTON = QStringLiteral("Press Close Assessment Button");
// isOffline, mobileTasks, totalTasks, downloadedTasks
inline const QString TASK_DETAILS = QStringLiteral("Task Details");
// isOffline, view
inline const QString DEACTIVATE_APP = QStringLiteral("Deactivated app");
// isOffline, view
inline const QString ACTIVATED_APP = QStringLiteral("Activated app");
// userCount
inline const QString LOGIN_ONLINE = QStringLiteral("Press login online");
// userCount
inline const QString LOGIN_OFFLINE = QStringLiteral("Press login offline");
// isOffline
inline const QString RELOGIN = QStringLiteral("Login from relogin");
// messageType, type ("switch offline" or "switch online"), hasInternet; or type "lost internet switch
// offline" and hasInternet
inline const QString SWITCH_CONNECTION = QStringLiteral("Switch connection");
// messageType, hasInternet
inline const QString CANCEL_SWITCH_CONNECTION = QStringLiteral("Cancel switch connection");
// start: isOffline, isReActivate; end: none
inline const QString USER_LOGIN_PERIOD = QStringLiteral("Login Period");
inline const QString DOWNLOAD_ACTIVITY_PERIOD = QStringLiteral("Download Activity Period");
// start: shopCredit, certType; end: none
inline const QString SYNC_DATA_PERIOD = QStringLiteral("Sync Period");
// isOffline, at start and at end
inline const QString COURSE_VIEW_PERIOD = QStringLiteral("Course Activity View Period");

} // namespace app::FlurryLogTypeEnum
