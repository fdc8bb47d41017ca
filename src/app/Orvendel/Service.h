/*
 * Holds the two base records that requests and answers build on, and the package names that the
 * records pass to AMF_RECORD. A request derived from ServiceRequestBase carries the user's token;
 * an answer derived from ServiceResponseBase carries the state of the service and its error fields
 * beside its own data. A derived record lists only its own fields and names its base, which has
 * listed the rest.
 */
#pragma once

#include "platform/amf/Record.h"

// What the requests of a signed-in user, and the answers of the services, have in common.
namespace app::wire {

using amf::List;

// The packages, which the aliases begin with.
inline constexpr char AuthenticationPackage[] = "Orvendel.Security.AuthenticationService.ProxyEntities";
inline constexpr char ConfigurationPackage[] = "Orvendel.Portavane.Service.ProxyEntities";
inline constexpr char ServicePackage[] = "Orvendel.Veltrano.Wrenfold.Service.ProxyEntities";
inline constexpr char ResponsesPackage[] = "Orvendel.Veltrano.Wrenfold.Service.ProxyEntities.Responses";
inline constexpr char CurriculumPackage[] = "Orvendel.Veltrano.Wrenfold.Service.ProxyEntities.Curriculum";
inline constexpr char SynchronizationPackage[] =
    "Orvendel.Veltrano.Wrenfold.Service.ProxyEntities.Curriculum.Synchronization";
inline constexpr char ChallengesPackage[] = "Orvendel.Duelrix.Student.Service.ProxyEntities";
inline constexpr char ChallengeRequestsPackage[] = "Orvendel.Duelrix.Student.Service.ProxyEntities.Requests";
inline constexpr char ChallengeResponsesPackage[] =
    "Orvendel.Duelrix.Student.Service.ProxyEntities.Responses";

struct ServiceRequestBase : amf::Record
{
    QString UserAuthToken;

    AMF_RECORD("entities", ServiceRequestBase, amf::Record, UserAuthToken)
};

struct ServiceResponseBase : amf::Record
{
    bool IsServiceEnabled = false;
    QString CurrentServiceVersion;
    // Starts as false, so an answer that was never filled in shows no error, although
    // IsServiceEnabled is false as well.
    bool IsError = false;
    int ResponseCode = 0;
    QString ResponseMessage;

    AMF_RECORD("entities", ServiceResponseBase, amf::Record, IsServiceEnabled, CurrentServiceVersion, IsError,
               ResponseCode, ResponseMessage)
};

} // namespace app::wire
