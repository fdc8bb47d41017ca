/*
 * Declares the actions that show, hide, lock and fill the header bar, and those that report a
 * change of class or a press on its refresh control. The class lists come from the initialisation
 * answer in UserProfile.h.
 */
#pragma once

#include "app/Orvendel/UserProfile.h"
#include "app/communication/util/ActionType.h"
#include "app/models/HeaderButtonInfo.h"

// Actions of the header bar.
namespace app::HeaderActions {

inline constexpr ActionType<void(QString viewType)> UPDATE_HEADER_HIGHLIGHT{"UPDATE_HEADER_HIGHLIGHT"};
inline constexpr ActionType<void(double count)> UPDATE_HEADER_DOWNLOAD{"UPDATE_HEADER_DOWNLOAD"};
// Not a number where the points are unknown.
inline constexpr ActionType<void(double points)> UPDATE_HEADER_POINT{"UPDATE_HEADER_POINT"};
inline constexpr ActionType<void(bool lock)> LOCK_HEADER{"LOCK_HEADER"};
// Without a name it only slides in.
using ShowHeader = void(Default<true> animated, Optional<QString> studentName, Optional<QString> schoolName,
                        Optional<QString> faceSetting,
                        Optional<amf::List<std::shared_ptr<wire::MobileStudentClassroomCourse>>> classes,
                        Default<0> defaultClassIndex, Default<-1> headerColour);
// SHOWHEADER uses the same ShowHeader signature, so a parameter added there changes both actions.
// Their strings differ, however, and must stay apart.
inline constexpr ActionType<ShowHeader> SHOW_HEADER{"SHOW_HEADER"};
inline constexpr ActionType<void(Default<true> animated)> HIDE_HEADER{"HIDE_HEADER"};
// The same, as the page of the live match calls them.
inline constexpr ActionType<void(Default<true> animated)> HIDEHEADER{"hideHeader"};
inline constexpr ActionType<ShowHeader> SHOWHEADER{"showHeader"};
// Both arguments may be left out: the action then carries no class and refresh is false, so a
// handler has to check for the class before using it.
inline constexpr ActionType<void(Optional<std::shared_ptr<wire::MobileStudentClassroomCourse>> newClass,
                                 Default<false> refresh)>
    CLASS_CHANGED{"CLASS_CHANGED"};
inline constexpr ActionType<void()> REFRESH_CLASS_CLICK{"REFRESH_CLASS_CLICK"};

// The whole list of buttons goes with the action, not a single button to add or remove.
inline constexpr ActionType<void(HeaderButtonList buttons)> SET_HEADER_BUTTONS{"SET_HEADER_BUTTONS"};
inline constexpr ActionType<void()> SHOW_LOGOUT{"SHOW_LOGOUT"};
inline constexpr ActionType<void()> HIDE_LOGOUT{"HIDE_LOGOUT"};

} // namespace app::HeaderActions
