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

} // namespace app::EndpointEnum
