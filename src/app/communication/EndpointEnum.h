#pragma once

#include <QString>

// The namespaces of the remote services: a call names the namespace, a point and the method.
namespace app::EndpointEnum {

inline const QString STUDENT_USERPROFILE_NAMESPACE =
    QStringLiteral("Orvendel.Veltrano.Wrenfold.Service.UserProfileService");
inline const QString AUTHENTICATION_NAMESPACE =
    QStringLiteral("Orvendel.Security.AuthenticationService.AuthenticationService");
inline const QString STUDENT_CURRICULUM_NAMESPACE =
    QStringLiteral("Orvendel.Veltrano.Wrenfold.Service.CurriculumService");
inline const QString DUELRIX_SCHEDULER_SERVICE_NAMESPACE =
    QStringLiteral("Orvendel.Duelrix.Student.Service.SchedulerService");

// Of the live match.
inline const QString QUORRA_FINALIS_SERVICE_NAMESPACE =
    QStringLiteral("Orvendel.Quorra.Result.Service.FinaliseService");
inline const QString QUORRA_USERPROFILE_SERVICE_NAMESPACE =
    QStringLiteral("Orvendel.Quorra.Result.Service.UserProfileService");
inline const QString EVENTSTATS_SERVICE_NAMESPACE =
    QStringLiteral("Orvendel.EventStats.Service.EventStatsService");
inline const QString FEED_ENDPOINT = QStringLiteral("feedendpoint");

// What follows the address of every service.
inline const QString GATEWAY = QStringLiteral("Gateway.aspx");

} // namespace app::EndpointEnum
