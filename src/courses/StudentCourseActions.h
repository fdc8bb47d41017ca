/*
 * Defines the typed messages that carry class data between the services, the store on the device
 * and the central model. New data go to the store with a STORE_OFFLINE action, and the model
 * receives them with GET_REFRESH_DATA. If the model then lacks the index of the class, it sends
 * GET_CURRENT_CLASS_DATA and fills itself from UPDATE_CURRENT_CLASS_DATA. The aliases at the top
 * keep the lists and pointers in the signatures the same on both sides.
 */
#pragma once

#include "app/Orvendel/ScheduledChallenges.h"
#include "app/Orvendel/UserProfile.h"
#include "app/actions/StudentAreaActions.h"

// Actions of the student's class data: between the services, the store on the device and the central model.
namespace courses {

using ActivityResults = amf::List<std::shared_ptr<app::wire::StudentActivityResult>>;
using TestResults = amf::List<std::shared_ptr<app::wire::StudentTestResult>>;
using Tasks = amf::List<std::shared_ptr<app::wire::StudentTaskInformation>>;
using Assessments = amf::List<std::shared_ptr<app::wire::EmberwingScheduledChallengeInfo>>;
using MobileActivities = amf::List<std::shared_ptr<app::wire::MobileActivity>>;
using ClassPointer = std::shared_ptr<app::wire::MobileStudentClassroomCourse>;
using WeeklyStatisticsPointer = std::shared_ptr<app::wire::WeeklyStatistics>;

} // namespace courses

namespace courses::StudentCourseActions {

using app::ActionType;
using app::Default;

// To the central model.
inline constexpr ActionType<void(int themeId, QVariantList certificates, WeeklyStatisticsPointer weeklyStats)>
    MOBILE_INIT_DATA_READY{"MOBILE_INIT_DATA_READY"};
// The address and id of the course come along because the model compares the address with that of
// the course it holds and has the file loaded only when they differ.
inline constexpr ActionType<void(int classroomId, QString courseUrl, int courseId, QVariantList certificates,
                                 WeeklyStatisticsPointer weeklyStats, ActivityResults activityResults,
                                 TestResults testResults, Tasks tasks)>
    GET_REFRESH_DATA{"GET_REFRESH_DATA"};
// Brings what the model needs to build its index: the excluded units and the mobile activities,
// which GET_REFRESH_DATA lacks. It names no course, so the model uses the one it has already
// loaded, or an empty one.
inline constexpr ActionType<void(int classroomId, QVariantList excludedUnitIds,
                                 MobileActivities mobileActivities, ActivityResults activityResults,
                                 TestResults testResults, Tasks tasks)>
    UPDATE_CURRENT_CLASS_DATA{"UPDATE_CURRENT_CLASS_DATA"};
// The model drops its assessments on every RESET_CLASS_DATA, so the list has to be sent again
// after one.
inline constexpr ActionType<void(Assessments assessments)> UPDATE_ASSESSMENTS{"UPDATE_ASSESSMENTS"};
// Carries a single result, where the class data carry a list, and has its own handler in the
// model.
inline constexpr ActionType<void(std::shared_ptr<app::wire::StudentActivityResult> result)>
    UPDATE_COMPLETED_ACTIVITY_SCORE_DISPLAY{"UPDATE_COMPLETED_ACTIVITY_SCORE_DISPLAY"};
inline constexpr ActionType<void(std::shared_ptr<app::wire::StudentTestResult> result)>
    UPDATE_COMPLETED_TEST_SCORE_DISPLAY{"UPDATE_COMPLETED_TEST_SCORE_DISPLAY"};

// To the store on the device.
inline constexpr ActionType<void(std::shared_ptr<app::wire::GetMobileInitialisationDataResponse> answer,
                                 int selectedIndex)>
    STORE_OFFLINE_INIT_DATA{"STORE_OFFLINE_INIT_DATA"};
// The same values as in GET_REFRESH_DATA, except for the address and id of the course.
inline constexpr ActionType<void(int classroomId, QVariantList certificates,
                                 WeeklyStatisticsPointer weeklyStats, ActivityResults activityResults,
                                 TestResults testResults, Tasks tasks)>
    STORE_OFFLINE_REFRESH_CLASS_DATA{"STORE_OFFLINE_REFRESH_CLASS_DATA"};
inline constexpr ActionType<void(Tasks tasks, int classroomId)> STORE_OFFLINE_TASKS_DATA{
    "STORE_OFFLINE_TASKS_DATA"};
// Unlike the tasks and the test results, these come without the id of a class.
inline constexpr ActionType<void(ActivityResults results)> STORE_OFFLINE_ACTIVITY_RESULTS_DATA{
    "STORE_OFFLINE_ACTIVITY_RESULTS_DATA"};
inline constexpr ActionType<void(TestResults results, int classroomId)> STORE_OFFLINE_TEST_RESULTS_DATA{
    "STORE_OFFLINE_TEST_RESULTS_DATA"};
// A refresh failed: the stored data are shown instead.
inline constexpr ActionType<void()> RETURN_OFFLINE_CLASS_DATA{"RETURN_OFFLINE_CLASS_DATA"};
using app::StudentAreaActions::RETRIEVE_DEFAULT_CLASS;
using app::StudentAreaActions::SET_DEFAULT_CLASS;
// The model sends this when a course file has arrived, and when a refresh finds the course loaded
// but no index built.
inline constexpr ActionType<void()> GET_CURRENT_CLASS_DATA{"GET_CURRENT_CLASS_DATA"};
inline constexpr ActionType<void(int activityId, int percent)> STORE_OFFLINE_COMPLETED_ACTIVITY_RESULT{
    "STORE_OFFLINE_COMPLETED_ACTIVITY_RESULT"};
// Three plain integers: the compiler will not notice two of them swapped, so keep to this order.
inline constexpr ActionType<void(int classroomId, int testCollectionId, int percent)>
    STORE_OFFLINE_COMPLETED_TEST_RESULT{"STORE_OFFLINE_COMPLETED_TEST_RESULT"};
inline constexpr ActionType<void(int classroomId, int taskId)> REMOVE_TASK{"REMOVE_TASK"};
inline constexpr ActionType<void(Default<true> write)> CLEAN_UP_OFFLINE_DATA{"CLEAN_UP_OFFLINE_DATA"};

} // namespace courses::StudentCourseActions
