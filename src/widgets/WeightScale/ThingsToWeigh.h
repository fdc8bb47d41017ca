#pragma once

#include "platform/clips/Clip.h"

namespace widgets {

// One of the ten things that stand on the scales, by its number; its position is the middle of its foot. None
// for any other number.
clips::Clip* addThingToWeigh(display::DisplayObject& holder, int number, QPointF position);

} // namespace widgets
