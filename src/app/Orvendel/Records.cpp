#include "app/Orvendel/Records.h"

namespace app::wire {

void registerRecords()
{
    amf::registerRecords<
        FastLoginRequest, MobileFastLoginRequest, Profile, Notification, FastLoginResponse,
        MobileFastLoginResponse, GetConfigurationsRequest, GetEntryPointsRequest, StudentActivityResult,
        StudentTestResult, Result, TestSummary, WeeklyStatistics, ShopCredit, ActivityItemVideo,
        ActivityInfoRequest, ActivityInfoResponse, TestActivityInfo, TestCollectionInfoRequest,
        TestInfoResponse, TestCollectionInfoResponse, ActivityAnswer, TestAnswer, ActivityAnswerRequest,
        TestCollectionAnswerRequest, CompleteActivityRequest, CompleteActivityResponse,
        CompleteTestCollectionRequest, CompleteTestCollectionResponse, GetMobileInitialisationDataRequest,
        RefreshDataRequest, ActivityCultureCodeMapping, MobileActivity, StudentClassroomCourse,
        MobileStudentClassroomCourse, StudentTaskInformation, RefreshDataResponse,
        BaseInitialisationDataResponse, GetMobileInitialisationDataResponse, SyncItem, Activity,
        CompletedActivity, Test, CompletedTest, SynchronizeOfflineMobileActivitiesRequest,
        SynchronizeOfflineMobileActivitiesResponse, EmberwingScheduledChallengeInfo,
        EmberwingGetUserScheduledChallengeListRequest, EmberwingGetUserScheduledChallengeListResponse>();
}

} // namespace app::wire
