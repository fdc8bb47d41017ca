/*
 * Describes the student's data as the services deliver it: profile, classes with their courses and
 * activities, tasks and results. The answers form a chain: RefreshDataResponse holds what a
 * refresh brings, BaseInitialisationDataResponse adds the profile, and
 * GetMobileInitialisationDataResponse adds the classes. Code that takes a RefreshDataResponse can
 * therefore handle the first load and a later refresh alike. The class records travel on from here
 * to the header and to the class actions as shared pointers.
 */
#pragma once

#include "app/Orvendel/Results.h"

// The student, their classes and tasks.
namespace app::wire {

struct GetMobileInitialisationDataRequest : ServiceRequestBase
{
    int CourseID = 0;
    int ClassroomGroupID = 0;
    int ClassroomID = 0;
    // This field is all that sets the request apart from RefreshDataRequest, which sends the same
    // three ids without a version.
    QString CurrentApplicationVersion;

    AMF_RECORD(ServicePackage, GetMobileInitialisationDataRequest, ServiceRequestBase, CourseID,
               ClassroomGroupID, ClassroomID, CurrentApplicationVersion)
};

struct RefreshDataRequest : ServiceRequestBase
{
    int CourseID = 0;
    int ClassroomGroupID = 0;
    int ClassroomID = 0;

    AMF_RECORD(ServicePackage, RefreshDataRequest, ServiceRequestBase, CourseID, ClassroomGroupID,
               ClassroomID)
};

struct ActivityCultureCodeMapping : amf::Record
{
    // One entry ties a wanted culture code to the code mapped to it, for the activity given by
    // ActivityID.
    QString DesiredCultureCode;
    QString MappedCultureCode;
    int ActivityID = 0;

    AMF_RECORD(ResponsesPackage, ActivityCultureCodeMapping, amf::Record, DesiredCultureCode,
               MappedCultureCode, ActivityID)
};

struct MobileActivity : amf::Record
{
    int ActivityID = 0;
    bool IsNewFramework = false;
    bool IsMobile = false;
    bool IsHtml = false;
    int CommonFrameworkVersion = 0;
    int VendorFrameworkVersion = 0;
    int MobileVersion = 0;
    QString MinimumApplicationVersion;
    // The elements are untyped and must be converted when read, unlike the mappings in the next
    // list, which are records.
    List<QVariant> CultureCodeList;
    List<std::shared_ptr<ActivityCultureCodeMapping>> MappedCultureCodeList;

    AMF_RECORD(ResponsesPackage, MobileActivity, amf::Record, ActivityID, IsNewFramework, IsMobile, IsHtml,
               CommonFrameworkVersion, VendorFrameworkVersion, MobileVersion, MinimumApplicationVersion,
               CultureCodeList, MappedCultureCodeList)
};

struct StudentClassroomCourse : amf::Record
{
    // Spelled with a small d here, but ClassroomID in the requests and in StudentTaskInformation.
    // Keep each spelling as it is when copying between them.
    int ClassroomId = 0;
    QString ClassroomName;
    QVariantList CourseUnitExclusion; // ids of units hidden in this class
    bool IsCurrent = false;
    int CourseID = 0;
    QString CourseUrl;
    bool HasGame = false;
    bool HasJinglets = false;
    QString CourseCultureCode;
    int MappedCourseID = 0;
    QString MappedCourseUrl;
    int YearGroupEnum = 0;
    bool IsSecondaryClassroom = false;

    AMF_RECORD(ResponsesPackage, StudentClassroomCourse, amf::Record, ClassroomId, ClassroomName,
               CourseUnitExclusion, IsCurrent, CourseID, CourseUrl, HasGame, HasJinglets, CourseCultureCode,
               MappedCourseID, MappedCourseUrl, YearGroupEnum, IsSecondaryClassroom)
};

struct MobileStudentClassroomCourse : StudentClassroomCourse
{
    // The base record describes the class and its course; only this form also carries the
    // activities, which is why the header and the class actions use it.
    List<std::shared_ptr<MobileActivity>> MobileActivities;

    AMF_RECORD(ResponsesPackage, MobileStudentClassroomCourse, StudentClassroomCourse, MobileActivities)
};

struct StudentTaskInformation : amf::Record
{
    int StudentTaskID = 0;
    int CourseID = 0;
    QString Name;
    int ClassroomID = 0;
    int TaskTypeEnum = 0; // 1 an activity, 2 a group
    // Read it only together with TaskTypeEnum: the code 42 is activity 42 when the type is 1, and
    // group 42 when the type is 2.
    int TaskTypeCode = 0; // the id of that activity or group

    AMF_RECORD(ResponsesPackage, StudentTaskInformation, amf::Record, StudentTaskID, CourseID, Name,
               ClassroomID, TaskTypeEnum, TaskTypeCode)
};

struct RefreshDataResponse : ServiceResponseBase
{
    List<QVariant> VeltranoCertificateItems;
    // Null until it is filled, as is Results below, so check both before use; the lists beside
    // them simply start empty.
    std::shared_ptr<WeeklyStatistics> WeeklyStats;
    List<std::shared_ptr<StudentTaskInformation>> Tasks;
    std::shared_ptr<Result> Results;

    AMF_RECORD(ResponsesPackage, RefreshDataResponse, ServiceResponseBase, VeltranoCertificateItems,
               WeeklyStats, Tasks, Results)
};

// An entry of MenuItems has Name, Url and IsEnabled; one of MaxQuestionsRules has ActivitiesCountFrom,
// ActivitiesCountTo and MaxQuestionsPerActivity.
struct BaseInitialisationDataResponse : RefreshDataResponse
{
    QString CountryCode;
    QString FullDisplayName;
    QString TeamName;
    int CharacterID = 0;
    int ThemeID = 0;
    int InterfaceColour = 0;
    int ContrastColour = 0;
    QString FaceSetting;
    int YearGroupEnum = 0;
    QString YearGroupLevel;
    QString StudentUserProfileID;
    List<QVariant> MenuItems;
    List<QVariant> MaxQuestionsRules;

    AMF_RECORD(ResponsesPackage, BaseInitialisationDataResponse, RefreshDataResponse, CountryCode,
               FullDisplayName, TeamName, CharacterID, ThemeID, InterfaceColour, ContrastColour, FaceSetting,
               YearGroupEnum, YearGroupLevel, StudentUserProfileID, MenuItems, MaxQuestionsRules)
};

struct GetMobileInitialisationDataResponse : BaseInitialisationDataResponse
{
    List<std::shared_ptr<MobileStudentClassroomCourse>> ClassroomCourses;

    AMF_RECORD(ResponsesPackage, GetMobileInitialisationDataResponse, BaseInitialisationDataResponse,
               ClassroomCourses)
};

} // namespace app::wire
