#pragma once

#include "app/Orvendel/Results.h"
#include "app/communication/FrameworkEvents.h"
#include "app/communication/util/ActionType.h"

// Actions between the synchronisation and the rest of the application.
namespace storage::SynchronizeActions {

inline constexpr app::ActionType<void()> START_SYNC_OFFLINE_DATA{"START_SYNC_OFFLINE_DATA"};
// Comes once for each start.
inline constexpr app::ActionType<void(std::shared_ptr<app::wire::ShopCredit> credit, int certificateType)>
    SYNC_DATA_COMPLETE_ACTION{"SYNC_DATA_COMPLETE_ACTION"};
inline constexpr app::ActionType<void(app::FrameworkFaultEvent fault)> SYNC_SERVICE_ERROR_ACTION{
    "SYNC_SERVICE_ERROR_ACTION"};

// The service has told whose data these are. Of those who share a name at the sign-in, nothing else tells.
inline constexpr app::ActionType<void(QString profileId)> STUDENT_IDENTIFIED{"STUDENT_IDENTIFIED"};

// What the player completed did not arrive, as far as is known, or could not be stored: both are tried again.
inline constexpr app::ActionType<void()> COMPLETION_GIVEN_UP{"COMPLETION_GIVEN_UP"};

// Messages to the student.
inline constexpr app::ActionType<void()> SYNC_DATA_NO_RESPONSE_FAILURE_MSG{
    "SYNC_DATA_NO_RESPONSE_FAILURE_MSG"};
inline constexpr app::ActionType<void()> SYNC_DATA_FAILURE_MSG{"SYNC_DATA_FAILURE_MSG"};
inline constexpr app::ActionType<void()> SYNC_DATA_CORRUPTED_MSG{"SYNC_DATA_CORRUPTED_MSG"};
// Neither the device nor the service has a result: it is lost with the program.
inline constexpr app::ActionType<void()> RESULT_WAITS_FOR_ROOM_MSG{"RESULT_WAITS_FOR_ROOM_MSG"};

} // namespace storage::SynchronizeActions
