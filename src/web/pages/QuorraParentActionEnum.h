#pragma once

#include "app/communication/util/ActionType.h"

// Actions of the live match beside those of the shell.
namespace webpages::QuorraParentActionEnum {

// Whether the class is to be loaded anew.
inline constexpr app::ActionType<void(app::Default<true> refresh)> BACKTOSTUDENT{"backToStudent"};

} // namespace webpages::QuorraParentActionEnum
