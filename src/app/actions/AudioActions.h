/*
 * Declares the requests to start and stop sounds. A style name and a sound property together pick
 * one; STOP_SOUND names none.
 */
#pragma once

#include "app/communication/util/ActionType.h"

// Actions of the interface sounds.
namespace app::AudioActions {

inline constexpr ActionType<void(QString styleName, QString soundProperty)> PLAY_SOUND{"PLAY_SOUND"};
inline constexpr ActionType<void()> STOP_SOUND{"STOP_SOUND"};
inline constexpr ActionType<void(QString styleName, QString soundProperty)> STOP_PLAY_SOUND{
    "STOP_PLAY_SOUND"};

} // namespace app::AudioActions
