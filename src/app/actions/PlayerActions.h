#pragma once

#include "app/communication/util/ActionType.h"

// What the student area asks of the activity player.
namespace app::PlayerActions {

inline constexpr ActionType<void()> ACTIVITY_BACK{"ACTIVITY_BACK"};
inline constexpr ActionType<void(bool active)> ACTIVATE_ACTIVITY{"ACTIVATE_ACTIVITY"};
inline constexpr ActionType<void(Default<false> isOffline)> REFRESH_ACTIVITY{"REFRESH_ACTIVITY"};

} // namespace app::PlayerActions
