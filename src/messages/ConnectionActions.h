#pragma once

#include "app/communication/util/ActionType.h"

// What the buttons of messages about the connection do; the messages of several areas have them.
namespace messages::ConnectionActions {

using app::ActionType;
using app::Optional;

inline constexpr ActionType<void()> ENABLE_LOGIN_INPUT{"ENABLE_LOGIN_INPUT"};
inline constexpr ActionType<void(Optional<QString> code)> LOST_CONNECTION_LOGIN_ONLINE{
    "LOST_CONNECTION_LOGIN_ONLINE"};
inline constexpr ActionType<void()> SWITCH_ONOFFLINE_BY_INTERNET{"SWITCH_ONOFFLINE_BY_INTERNET"};
inline constexpr ActionType<void()> CANCEL_DOWNLOAD_SWITCH_ONLINE{"CANCEL_DOWNLOAD_SWITCH_ONLINE"};
inline constexpr ActionType<void()> DOWNLOAD_GO_ONLINE{"DOWNLOAD_GO_ONLINE"};

} // namespace messages::ConnectionActions
