#pragma once

#include "app/actions/PlayerActions.h"
#include "app/actions/StudentAreaActions.h"

// What the central model and the download queue ask of the student area around them, which hands each request
// to the service in use or to the view on the screen.
namespace courses::StudentNavigatorActions {

using namespace app::StudentAreaActions;
using app::PlayerActions::REFRESH_ACTIVITY;

} // namespace courses::StudentNavigatorActions
