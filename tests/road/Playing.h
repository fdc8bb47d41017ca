#pragma once

#include "model/page/ActivityData.h"
#include "platform/controls/Button.h"
#include "player/ActivityViewer.h"
#include "road/Road.h"

// Answers the questions of an activity with the keypad.

inline player::ActivityModel& attempt(Road& road)
{
    return road.findObject<player::ActivityViewer>()->viewer().activityModel();
}

inline void typeDigit(Road& road, QChar digit)
{
    const auto key = [&] {
        return road.findObject<controls::Button>(
            [&](controls::Button& button) { return button.name() == QString("id") + digit; });
    };
    road.waitUntil("the keypad", [&] { return key(); });
    road.press(*key());
}

inline void answer(Road& road, bool isRight)
{
    road.waitFor("Check my answer");
    for (const QChar digit : isRight ? attempt(road).currentActivityData->answersLocal[0] : QString("99"))
        typeDigit(road, digit);
    road.press("Check my answer");
    road.waitFor(isRight ? "Well done!" : "Not quite. Have a look!");
}
