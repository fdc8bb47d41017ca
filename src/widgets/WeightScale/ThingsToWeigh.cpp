/*
 * Turns a number from 1 to 10 into the artwork symbol of that name, held by the holder.
 */
#include "widgets/WeightScale/ThingsToWeigh.h"

#include "widgets/parts/Parts.h"

namespace widgets {

clips::Clip* addThingToWeigh(display::DisplayObject& holder, int number, QPointF position)
{
    if (number < 1 || number > 10)
        return nullptr;
    return &addArtwork(holder, "thingsToWeigh", QString::number(number), position);
}

} // namespace widgets
