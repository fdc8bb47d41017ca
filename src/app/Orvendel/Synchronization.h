/*
 * Models the attempts that are sent in one request and the answer that tells what became of them.
 * SyncItem gives each attempt an id and a completion flag; Activity and Test add the answers, and
 * their completed forms add the task and the class. The request keeps tests and activities in
 * separate lists.
 */
#pragma once

#include "app/Orvendel/Curriculum.h"

// Attempts made offline, sent later. An item's class tells an unfinished attempt from a completed one.
namespace app::wire {

struct SyncItem : amf::Record
{
    QString SyncItemID;
    bool IsComplete = false;

    AMF_RECORD(SynchronizationPackage, SyncItem, amf::Record, SyncItemID, IsComplete)
};

struct Activity : SyncItem
{
    int CourseID = 0;
    int ActivityID = 0;
    List<std::shared_ptr<ActivityAnswer>> ActivityAnswerList;

    AMF_RECORD(SynchronizationPackage, Activity, SyncItem, CourseID, ActivityID, ActivityAnswerList)
};

struct CompletedActivity : Activity
{
    // An unfinished attempt has no place for a task or a class; these two fields exist from this
    // level on.
    int TaskID = 0;
    int ClassroomID = 0;

    AMF_RECORD(SynchronizationPackage, CompletedActivity, Activity, TaskID, ClassroomID)
};

struct Test : SyncItem
{
    int CourseID = 0;
    int TestCollectionID = 0;
    List<std::shared_ptr<TestAnswer>> TestAnswerList;

    AMF_RECORD(SynchronizationPackage, Test, SyncItem, CourseID, TestCollectionID, TestAnswerList)
};

struct CompletedTest : Test
{
    int TaskID = 0;
    int ClassroomID = 0;

    AMF_RECORD(SynchronizationPackage, CompletedTest, Test, TaskID, ClassroomID)
};

struct SynchronizeOfflineMobileActivitiesRequest : ServiceRequestBase
{
    // The elements are pointers to the base type, so a CompletedTest can stand in this list beside
    // a plain Test without losing its extra fields.
    List<std::shared_ptr<Test>> Tests;
    List<std::shared_ptr<Activity>> Activities;

    AMF_RECORD(SynchronizationPackage, SynchronizeOfflineMobileActivitiesRequest, ServiceRequestBase, Tests,
               Activities)
};

struct SynchronizeOfflineMobileActivitiesResponse : ServiceResponseBase
{
    std::shared_ptr<ShopCredit> ShopCreditDetais;
    int CertificateType = 0;
    List<QString> ItemsToRetry;
    bool DeleteProcessedItems = false;
    bool DataCorrupted = false;
    // Not a number until a value is set. Test it with qIsNaN(), because a comparison such as
    // HoursToRetryAfter == qQNaN() is false even then.
    double HoursToRetryAfter = qQNaN();

    AMF_RECORD(SynchronizationPackage, SynchronizeOfflineMobileActivitiesResponse, ServiceResponseBase,
               ShopCreditDetais, CertificateType, ItemsToRetry, DeleteProcessedItems, DataCorrupted,
               HoursToRetryAfter)
};

} // namespace app::wire
