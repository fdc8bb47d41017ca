#pragma once

#include "app/communication/util/ActionType.h"

// Messages that the login screen asks for. What went wrong with a sign-in goes with
// SharedActions::LOGIN_ERROR_HANDLER.
namespace app::LoginMessageActions {

inline constexpr ActionType<void()> WAIT_FOR_ONLINE_DETECTION{"WAIT_FOR_ONLINE_DETECTION"};
inline constexpr ActionType<void()> TERMS_CONDITION_NO_INTERNET{"TERMS_CONDITION_NO_INTERNET"};
inline constexpr ActionType<void()> REQUIRE_INTERNET{"REQUIRE_INTERNET"};
inline constexpr ActionType<void()> LOW_STORAGE_SPACE{"LOW_STORAGE_SPACE"};

} // namespace app::LoginMessageActions
