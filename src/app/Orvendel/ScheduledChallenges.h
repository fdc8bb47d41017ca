/*
 * Describes how the assessments of one class are asked for and answered. The request adds a class
 * id to the token it inherits, and the answer carries a list of assessment records beside its own
 * success flag and message. SharedActions::OPEN_ASSESSMENT takes one of these records together
 * with a token.
 */
#pragma once

#include "app/Orvendel/Service.h"

// The assessments of a class.
namespace app::wire {

struct EmberwingScheduledChallengeInfo : amf::Record
{
    int ScheduledChallengeId = 0;
    QString Description;
    int TimeAllowedInMinutes = 0;
    // A default QDateTime is invalid, so check isValid() before comparing either end of the period
    // with the current time.
    QDateTime AvailableFromUTC;
    QDateTime AvailableToUTC;
    bool IsHtmlReady = false; // can be taken in the application

    AMF_RECORD(ChallengesPackage, EmberwingScheduledChallengeInfo, amf::Record, ScheduledChallengeId,
               Description, TimeAllowedInMinutes, AvailableFromUTC, AvailableToUTC, IsHtmlReady)
};

struct EmberwingGetUserScheduledChallengeListRequest : ServiceRequestBase
{
    int ClassroomID = 0;

    AMF_RECORD(ChallengeRequestsPackage, EmberwingGetUserScheduledChallengeListRequest, ServiceRequestBase,
               ClassroomID)
};

struct EmberwingGetUserScheduledChallengeListResponse : ServiceResponseBase
{
    List<std::shared_ptr<EmberwingScheduledChallengeInfo>> ScheduledChallengeInfoList;
    bool Success = false;
    QString Message;
    int Action = 0;

    AMF_RECORD(ChallengeResponsesPackage, EmberwingGetUserScheduledChallengeListResponse, ServiceResponseBase,
               ScheduledChallengeInfoList, Success, Message, Action)
};

} // namespace app::wire
