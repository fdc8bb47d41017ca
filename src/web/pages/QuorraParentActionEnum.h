#pragma once

#include "app/communication/util/ActionType.h"

// Actions of the live match beside those of the shell.
namespace webpages::QuorraParentActionEnum {

// Whether the class is to be loaded anew.
inline constexpr app::ActionType<void(app::Default<true> refresh)> BACKTOSTUDENT{"backToStudent"};
inline constexpr app::ActionType<void(app::Optional<QVariant> event, app::Optional<double> points)>
    APPENDUSERPOINTS{"AppendUserPoints"};
// Told to whoever wants to know.
inline constexpr app::ActionType<void()> EXIT_TO_SPLASH{"EXIT_TO_SPLASH"};

} // namespace webpages::QuorraParentActionEnum
