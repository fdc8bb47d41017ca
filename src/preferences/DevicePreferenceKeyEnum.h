/*
 * Names the entries of the device's shared store, so that readers and writers of a setting use the
 * same string. The strings are what identifies a stored value: if one is changed, values saved
 * under the old string are no longer found. The constants are inline, so all sources that include
 * them share one object each.
 */
#pragma once

#include <QString>

namespace preferences {

// Keys of the store that all students of the device share.
namespace DevicePreferenceKeyEnum {

inline const QString SKYBACKGROUND = QStringLiteral("skybackground");
inline const QString OFFLINE_WARNING_DAYS = QStringLiteral("offlinewarningdays");
inline const QString OFFLINE_EXPIRED_DAYS = QStringLiteral("offlineexpireddays");
inline const QString OFFLINE_TIMEOUT_TIME = QStringLiteral("offlinetimeouttime");
inline const QString DEFAULT_USERNAME = QStringLiteral("default");
// Lookup is by exact case, so the mixed spellings here, beside keys in small letters, have to stay
// as they are.
inline const QString BATCH_SIZE = QStringLiteral("batchSize");
inline const QString MAX_SYNC_RETRIES = QStringLiteral("maxSyncRetries");
inline const QString USER_DICTIONARY = QStringLiteral("userDict");
inline const QString NOTIFICATIONS = QStringLiteral("notifications");
inline const QString NOTIFICATIONS_USER = QStringLiteral("notificationsUser"); // for whom they came
inline const QString THEME_XML_URL = QStringLiteral("themexml");
inline const QString THEME_ASSETS_URL = QStringLiteral("themeasset");
inline const QString CHARACTER_ASSET_URL = QStringLiteral("characterasset");
inline const QString CHARACTER_XML_URL = QStringLiteral("characterxml");
inline const QString GAME_XML_URL = QStringLiteral("gamexml");
inline const QString PROBLEMSOLVING_XML_URL = QStringLiteral("problemsolvingxml");
inline const QString GAME_ASSET_URL = QStringLiteral("gameasset");
inline const QString QUESTION_ASSET_URL = QStringLiteral("questionasset");
inline const QString ACTIVITY_ASSET_URL = QStringLiteral("activityasset");
// Begins with the whole of the MOBILE_ACTIVITIES key. They stay two entries, because a lookup
// compares complete keys.
inline const QString ACTIVITY_FRAMEWORK_URL = QStringLiteral("mobileactivitiesframework");
inline const QString APP_DOWNLOAD_URL = QStringLiteral("appdownloadurl");
inline const QString FACE_MAKER_ASSET_URL = QStringLiteral("facemakerasset");
inline const QString CONCEPT_SEARCH_ASSET_URL = QStringLiteral("conceptsearchasset");
inline const QString CONCEPT_SEARCH_DATA_URL = QStringLiteral("conceptsearchdata");
// The string says "showgame", unlike the constant; search for both when tracing this setting.
inline const QString SHOW_PROBLEMSOLVING = QStringLiteral("showgame");
inline const QString SHOW_CONCEPT_SEARCH = QStringLiteral("showconcept");
inline const QString HTML_TEST_MODE = QStringLiteral("htmltestmode");
inline const QString HTML_SERVICE_URL = QStringLiteral("htmlserviceurl");
inline const QString LOGIN_SERVICE_URL = QStringLiteral("loginserviceurl");
// Stored as "htmlurl", a key apart from "htmlserviceurl" above.
inline const QString LOAD_INPUT_HTML_PAGE = QStringLiteral("htmlurl");
inline const QString ENABLE_HTML_PAGE = QStringLiteral("enablehtml");
// The one key written wholly in capitals.
inline const QString HTMLQZURL = QStringLiteral("HTMLQZURL");
inline const QString MOBILE_ACTIVITIES = QStringLiteral("mobileactivities");
inline const QString SSO_KEEP_SIGN_IN = QStringLiteral("ssokeepsignin");

} // namespace DevicePreferenceKeyEnum

} // namespace preferences
