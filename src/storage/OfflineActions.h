/*
 * Declares typed action keys, each joining a name to the signature that its arguments must fit,
 * for switching online and the offline timeout.
 */
#pragma once

#include "app/communication/util/ActionType.h"

// Actions of working offline.
namespace storage::OfflineActions {

inline constexpr app::ActionType<void()> SWITCH_ONLINE{"SWITCH_ONLINE"};
inline constexpr app::ActionType<void(bool on)> ENABLE_OFFLINE_TIMEOUT{"ENABLE_OFFLINE_TIMEOUT"};
inline constexpr app::ActionType<void(bool activated, bool isOffline)> ACTIVATE_OFFLINE_TIMEOUT{
    "ACTIVATE_OFFLINE_TIMEOUT"};

} // namespace storage::OfflineActions
