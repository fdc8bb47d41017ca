#pragma once

#include "app/Orvendel/Results.h"

// One attempt at an activity or a test.
namespace app::wire {

struct ActivityItemVideo : amf::Record
{
    QString VideoId;
    int DifficultyLevel = 0;

    AMF_RECORD(CurriculumPackage, ActivityItemVideo, amf::Record, VideoId, DifficultyLevel)
};

struct ActivityInfoRequest : ServiceRequestBase
{
    int CourseID = 0;
    int ActivityID = 0;
    QString CultureName;

    AMF_RECORD(CurriculumPackage, ActivityInfoRequest, ServiceRequestBase, CourseID, ActivityID, CultureName)
};

// Entries of the lists without a type are read by member name (amf::member): in QuestionList ID and Level, in
// QuestionSaveList ID, Answer and IsCorrect, which may be a text.
struct ActivityInfoResponse : ServiceResponseBase
{
    int ActivityID = 0;
    QString Description;
    List<QString> ActivityOptions;
    List<QVariant> LocaleList;
    QString MappedCultureCode;
    bool IsNewFramework = false;
    bool HasAudio = false;
    List<QVariant> QuestionSaveList;
    int VersionID = 0;
    bool IsMobile = false;
    List<QVariant> QuestionList;
    List<std::shared_ptr<ActivityItemVideo>> Videos;
    bool Status = false;

    AMF_RECORD(CurriculumPackage, ActivityInfoResponse, ServiceResponseBase, ActivityID, Description,
               ActivityOptions, LocaleList, MappedCultureCode, IsNewFramework, HasAudio, QuestionSaveList,
               VersionID, IsMobile, QuestionList, Videos, Status)
};

struct TestActivityInfo : amf::Record
{
    int ActivityID = 0;
    QString CultureName;

    AMF_RECORD(CurriculumPackage, TestActivityInfo, amf::Record, ActivityID, CultureName)
};

struct TestCollectionInfoRequest : ServiceRequestBase
{
    int TestCollectionID = 0;
    int CourseID = 0;
    int UnitID = 0;
    List<std::shared_ptr<TestActivityInfo>> ActivityList;

    AMF_RECORD(CurriculumPackage, TestCollectionInfoRequest, ServiceRequestBase, TestCollectionID, CourseID,
               UnitID, ActivityList)
};

struct TestInfoResponse : amf::Record
{
    int ActivityID = 0;
    QString MappedCultureCode;
    List<QVariant> LocaleList;
    bool IsNewFramework = false;
    List<QString> ActivityOptions;
    List<QVariant> QuestionSaveList;
    List<QVariant> QuestionList;
    int VersionID = 0;
    bool IsMobile = false;
    List<std::shared_ptr<ActivityItemVideo>> Videos;
    bool HasAudio = false;

    AMF_RECORD(CurriculumPackage, TestInfoResponse, amf::Record, ActivityID, MappedCultureCode, LocaleList,
               IsNewFramework, ActivityOptions, QuestionSaveList, QuestionList, VersionID, IsMobile, Videos,
               HasAudio)
};

struct TestCollectionInfoResponse : ServiceResponseBase
{
    int TestCollectionID = 0;
    int MaxQuestionsPerActivity = 0;
    List<std::shared_ptr<TestInfoResponse>> TestInfoResponseList;

    AMF_RECORD(CurriculumPackage, TestCollectionInfoResponse, ServiceResponseBase, TestCollectionID,
               MaxQuestionsPerActivity, TestInfoResponseList)
};

struct ActivityAnswer : amf::Record
{
    int Score = 0; // correct answers of the attempt so far, with this one
    QString Answer;
    bool IsCorrect = false;
    QString QuestionID;
    int QuestionIndex = 0;

    AMF_RECORD(CurriculumPackage, ActivityAnswer, amf::Record, Score, Answer, IsCorrect, QuestionID,
               QuestionIndex)
};

struct TestAnswer : ActivityAnswer
{
    int ActivityID = 0;

    AMF_RECORD(CurriculumPackage, TestAnswer, ActivityAnswer, ActivityID)
};

struct ActivityAnswerRequest : ServiceRequestBase
{
    int CourseID = 0;
    int ActivityID = 0;
    List<std::shared_ptr<ActivityAnswer>> ActivityAnswerList;

    AMF_RECORD(CurriculumPackage, ActivityAnswerRequest, ServiceRequestBase, CourseID, ActivityID,
               ActivityAnswerList)
};

struct TestCollectionAnswerRequest : ServiceRequestBase
{
    int CourseID = 0;
    int TestCollectionID = 0;
    List<std::shared_ptr<TestAnswer>> TestAnswerList;

    AMF_RECORD(CurriculumPackage, TestCollectionAnswerRequest, ServiceRequestBase, CourseID, TestCollectionID,
               TestAnswerList)
};

struct CompleteActivityRequest : ServiceRequestBase
{
    int CourseID = 0;
    int ActivityID = 0;
    List<std::shared_ptr<ActivityAnswer>> ActivityAnswerList;
    bool IsTask = false;
    int TaskID = 0;
    int ClassroomID = 0;

    AMF_RECORD(CurriculumPackage, CompleteActivityRequest, ServiceRequestBase, CourseID, ActivityID,
               ActivityAnswerList, IsTask, TaskID, ClassroomID)
};

struct CompleteActivityResponse : ServiceResponseBase
{
    std::shared_ptr<StudentActivityResult> Summary;
    int ShopCredits = 0;
    int CertificateTypeEnum = 0;

    AMF_RECORD(CurriculumPackage, CompleteActivityResponse, ServiceResponseBase, Summary, ShopCredits,
               CertificateTypeEnum)
};

struct CompleteTestCollectionRequest : ServiceRequestBase
{
    int CourseID = 0;
    int TestCollectionID = 0;
    bool IsTask = false;
    int TaskID = 0;
    int ClassroomID = 0;
    List<std::shared_ptr<TestAnswer>> TestAnswerList;

    AMF_RECORD(CurriculumPackage, CompleteTestCollectionRequest, ServiceRequestBase, CourseID,
               TestCollectionID, IsTask, TaskID, ClassroomID, TestAnswerList)
};

struct CompleteTestCollectionResponse : ServiceResponseBase
{
    std::shared_ptr<TestSummary> Summary;
    int ShopCredits = 0;
    int CertificateTypeEnum = 0;

    AMF_RECORD(CurriculumPackage, CompleteTestCollectionResponse, ServiceResponseBase, Summary, ShopCredits,
               CertificateTypeEnum)
};

} // namespace app::wire
