#pragma once

#include "model/page/ActivityData.h"
#include "player/model/ActivityInfoModel.h"

namespace player {

// One answered question of the attempt, as the summary shows it.
struct ActivityAnswerModel : storage::Answer
{
    int activityId = 0;
    std::shared_ptr<model::ActivityData> activityData; // none for answers of an earlier sitting
    VideoList videos;
};

} // namespace player
