#pragma once

#include "app/communication/util/ActionType.h"

// Actions with which testers drive the application in QA builds. Nothing in the application runs them.
namespace app::TestActions {

inline constexpr ActionType<void()> TEST_SHOW_OFFLINE_TIMEOUT{"TEST_SHOW_OFFLINE_TIMEOUT"};
inline constexpr ActionType<void(QString password, Default<true> login)> TEST_RELOGIN_BOX_ACTIONS{
    "TEST_RELOGIN_BOX_ACTIONS"};
inline constexpr ActionType<void(QString viewName)> TEST_HEADER_CLICK{"TEST_HEADER_CLICK"};
inline constexpr ActionType<void()> TEST_CHANGE_CONNECTION{"TEST_CHANGE_CONNECTION"};
// So many of the missing activities; all of them when negative.
inline constexpr ActionType<void(int count)> TEST_DOWNLOAD_ACTIVITIES{"TEST_DOWNLOAD_ACTIVITIES"};

} // namespace app::TestActions
