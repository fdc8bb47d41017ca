#pragma once

#include "app/communication/util/ActionType.h"

// What the shell asks of the live match and of the maths dictionary, which are web pages in the student area.
namespace app::WebActions {

// Sizes are those of the root view, in its own points.
inline constexpr ActionType<void(int classId, double width, double height)> SHOW_QUORRA{"SHOW_QUORRA"};
inline constexpr ActionType<void()> RESET_QUORRA{"RESET_QUORRA"};
inline constexpr ActionType<void()> EXIT_QUORRA{"EXIT_QUORRA"};
inline constexpr ActionType<void(bool active)> ACTIVATE_QUORRA{"ACTIVATE_QUORRA"};

inline constexpr ActionType<void(double scale, double width, double height)> SHOW_CONCEPT_SEARCH{
    "SHOW_CONCEPT_SEARCH"};
inline constexpr ActionType<void()> HIDE_CONCEPT_SEARCH{"HIDE_CONCEPT_SEARCH"};
inline constexpr ActionType<void(bool isOffline)> UPDATE_CONCEPTSEARCH_OFFLINE_STATUS{
    "UPDATE_CONCEPTSEARCH_OFFLINE_STATUS"};

} // namespace app::WebActions
