#pragma once

#include <QDateTime>

namespace app {

// What all remote calls of this process share. The names of the aliases are spelt as the services know them.
class RemoteSingleton
{
public:
    static RemoteSingleton& instance();

    // The signed-in student's session token; never to be logged. A new one begins a new session.
    QString userToken() const { return m_userToken; }
    void setUserToken(const QString& token);

    // When the last request with a token was sent; invalid after a sign-in.
    QDateTime serviceRequestTime;

    // The storage root: a folder below the application's storage, ending in "/".
    static inline QString appId = QStringLiteral("Veltrano/");

    static inline const QString AuthenticationService = QStringLiteral("authenticationSerivce");
    static inline const QString UserProfileService = QStringLiteral("userProfileSerivce");
    static inline const QString DuelrixStudentService = QStringLiteral("duelrixStudentService");
    static inline const QString CurriculumService = QStringLiteral("curriculumService");

    static inline const QString FLUORINETYPE = QStringLiteral("FLUORINE");
    static inline const QString REMOTETYPE = QStringLiteral("REMOTE");
    static inline const QString NETCONNECTIONTYPE = QStringLiteral("NETCONNECTION");
    static inline const QString JSONTYPE = QStringLiteral("JSON");
    static inline const QString HTTPTYPE = QStringLiteral("HTTP");
    static inline const QString URLSTREAMTYPE = QStringLiteral("URLSTREAM");
    static inline const QString LOCALTYPE = QStringLiteral("LOCAL");

    static inline const QString SynchronizeOfflineMobileActivities =
        QStringLiteral("SynchronizeOfflineMobileActivities");
    static inline const QString GLOBAL_SERVICE_COMMAND = QStringLiteral("GLOBAL_SERVICE_COMMAND");

private:
    QString m_userToken;
};

} // namespace app
