#pragma once

#include "app/Orvendel/Service.h"

// The sign-in.
namespace app::wire {

struct FastLoginRequest : amf::Record
{
    QString Username;
    QString Password;
    int ProductID = 0;

    AMF_RECORD(AuthenticationPackage, FastLoginRequest, amf::Record, Username, Password, ProductID)
};

struct MobileFastLoginRequest : FastLoginRequest
{
    QString CurrentApplicationVersion;
    bool IsReActivate = false;

    AMF_RECORD(AuthenticationPackage, MobileFastLoginRequest, FastLoginRequest, CurrentApplicationVersion,
               IsReActivate)
};

struct Profile : amf::Record
{
    QString userProfileID;
    bool IsDefault = false;
    int UserProfileTypeEnum = 0;

    AMF_RECORD(AuthenticationPackage, Profile, amf::Record, userProfileID, IsDefault, UserProfileTypeEnum)
};

struct Notification : amf::Record
{
    QString MessageText;
    QDateTime NotificationDate;
    int NotificationType = 0;
    int NotificationTypeEnum = 0;

    AMF_RECORD(AuthenticationPackage, Notification, amf::Record, MessageText, NotificationDate,
               NotificationType, NotificationTypeEnum)
};

struct FastLoginResponse : ServiceResponseBase
{
    QString AuthToken;
    QString DataCentre;
    List<std::shared_ptr<Profile>> ProfileList;
    bool IsSecondarySchoolUser = false;
    int ErrorCode = 0;

    AMF_RECORD(AuthenticationPackage, FastLoginResponse, ServiceResponseBase, AuthToken, DataCentre,
               ProfileList, IsSecondarySchoolUser, ErrorCode)
};

struct MobileFastLoginResponse : FastLoginResponse
{
    // Values of ErrorCode.
    static constexpr int WrongCredentials = 1;

    List<std::shared_ptr<Notification>> Notifications;

    AMF_RECORD(AuthenticationPackage, MobileFastLoginResponse, FastLoginResponse, Notifications)
};

} // namespace app::wire
