/*
 * Declares the actions that report what happens in the player: questions loaded, results reached,
 * credit earned and the connection seen. Each constant joins a name with the signature of its
 * arguments. As they are inline constexpr, the files that include them share one object per
 * action.
 */
#pragma once

#include "app/Orvendel/Results.h"
#include "app/communication/util/ActionType.h"

// Actions of the activity player and of the synchronisation of results.
namespace app::ActivityCommanderEnum {

inline constexpr ActionType<void()> SWITCH_TO_WF_EVENT{"SwitchToWFEvent"};
// The total is a whole number as text.
inline constexpr ActionType<void(QString creditTotal, Default<-1> certificateType,
                                 Optional<std::shared_ptr<wire::ShopCredit>> credit)>
    SHOW_CREDIT_EVENT{"ShowCreditEvent"};
inline constexpr ActionType<void(QString activityId)> REDOWNLOADACTIVITYEVENT{"RedownloadActivityEvent"};
inline constexpr ActionType<void()> SWITCHTORESULTEVENT{"SwitchToResultEvent"};
// The arguments are four integers, so the compiler does not notice a wrong order: percent comes
// first, then the activity, the class and the task.
inline constexpr ActionType<void(int percent, int activityId, int classId, int taskId)> ACTIVITYRESULT{
    "ActivityResultEvent"};
// Has the same shape as ACTIVITYRESULT, but the second number is the id of a test collection.
inline constexpr ActionType<void(int percent, int testCollectionId, int classId, int taskId)> TESTRESULT{
    "TestResultEvent"};
inline constexpr ActionType<void(QString questionXml)> QUESTIONLOADEDEVENT{"QuestionLoadedEvent"};
inline constexpr ActionType<void()> GOTOSUMMARYEVENT{"GotoSummaryEvent"};
inline constexpr ActionType<void()> TRYAGAINEVENT{"TryAgainEvent"};
inline constexpr ActionType<void(bool hasInternet)> CONNECTION_DETECT{"CONNECTION_DETECT"};

} // namespace app::ActivityCommanderEnum
