#pragma once

#include <QString>

// Why a sign-in, or the first steps after it, failed.
namespace app::ErrorTypeEnum {

inline const QString IS_ADMIN = QStringLiteral("IsAdmin");
inline const QString IS_PARENT = QStringLiteral("IsParent");
inline const QString CONFIG_FAILED = QStringLiteral("ConfigFailed");
inline const QString CONFIG_NULL_ERROR = QStringLiteral("CONFIG_NULL_ERROR");
inline const QString INITIALIZATION_DATA_FAILED = QStringLiteral("InitializationDataFailed");
inline const QString WRONG_USERNAME_PASSWORD = QStringLiteral("WrongUserNameOrPassword");
// With an object that holds the service's own message, if it sent one.
inline const QString ONLINE_LOGIN_ERROR = QStringLiteral("ONLINE_LOGIN_ERROR");
// With the whole days that are left.
inline const QString OFFLINE_REQ_SYNC_WARNING = QStringLiteral("OFFLINE_REQ_SYNC_WARNING");
inline const QString OFFLINE_REQ_SYNC_EXPIRED = QStringLiteral("OFFLINE_REQ_SYNC_EXPIRED");
inline const QString OFFLINE_USER_NOT_FOUND = QStringLiteral("OFFLINE_USER_NOT_FOUND");
inline const QString OFFLINE_PASSWORD_NOT_MATCH = QStringLiteral("OFFLINE_PASSWORD_NOT_MATCH");
inline const QString OFFLINE_DATABASE_OPEN_ERROR = QStringLiteral("OFFLINE_DATABASE_OPEN_ERROR");
inline const QString UNKNOWN_ERROR = QStringLiteral("UNKNOWN_ERROR");
// These two only mark the titles of messages.
inline const QString ANDROID_TIMEOUT_ERROR = QStringLiteral("ANDROID_TIMEOUT_ERROR");
inline const QString SERVICE_FAULT = QStringLiteral("SERVICE_FAULT");

} // namespace app::ErrorTypeEnum
