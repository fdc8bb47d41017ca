/*
 * Names the entries of a student's own store, for the appearance, the profile, the classes and
 * cached results. Stored values are found by these exact strings, so changing one cuts off what
 * was saved under it.
 */
#pragma once

#include <QString>

namespace preferences {

// Keys of the signed-in student's own store.
namespace UserPreferenceKeyEnums {

inline const QString DEFAULT_THEME_NAME = QStringLiteral("defaultThemeName");
inline const QString DEFAULT_THEME_FILE = QStringLiteral("defaultThemeFile");
// The string has no "default" in it, unlike the two theme keys above.
inline const QString DEFAULT_BACKGROUND = QStringLiteral("backgroundFile");
// Starts with a capital, where "characterID" does not; lookup minds the difference.
inline const QString THEME_ID = QStringLiteral("ThemeID");
inline const QString FACE_SETTING = QStringLiteral("faceSetting");
inline const QString INTERFACE_COLOUR = QStringLiteral("interfaceColour");
inline const QString CONTRAST_COLOUR = QStringLiteral("ContrastColour");
inline const QString DISPLAY_NAME = QStringLiteral("displayName");
inline const QString SCHOOL_NAME = QStringLiteral("schoolName");
inline const QString COUNTRY_CODE = QStringLiteral("countryCode");
inline const QString CHARACTER_ID = QStringLiteral("characterID");
inline const QString YEAR_GROUP_ENUM = QStringLiteral("yeargroupEnum");
// Stored under a name quite unlike the constant, and all in small letters, while
// "testCollectionResults" is not.
inline const QString MAX_QUESTIONS_RULES = QStringLiteral("testcollectionquestionrules");
inline const QString MATH_CERTIFICATES = QStringLiteral("MathCertificates");
inline const QString WEEKLY_STATUS = QStringLiteral("weeklyStats");
inline const QString CLASS_LIST = QStringLiteral("classList");
// The string says "Classroom", not an id.
inline const QString DEFAULT_CLASSID = QStringLiteral("defaultClassroom");
inline const QString ACTIVITY_RESULTS = QStringLiteral("activityResults");
inline const QString TESTCOLLECTION_RESULTS = QStringLiteral("testCollectionResults");
inline const QString TASKS = QStringLiteral("tasks");

} // namespace UserPreferenceKeyEnums

} // namespace preferences
