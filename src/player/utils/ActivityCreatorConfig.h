#pragma once

#include "app/models/MainConfigModel.h"

namespace player {

// Where an author keeps activities that are being written. Nothing in the player needs the folders yet.
struct ActivityCreatorConfig
{
    QString htmlActivitiesFolder = {};
    QString amlActivitiesFolder = {};

    // One setting a line, as "AMLActivitiesFolder: /home/ann/activities"; lines beginning with "//" are
    // notes.
    static ActivityCreatorConfig fromText(const QString& text);
    // The file "activityCreator.config" among the user's documents. Testers without one use the packages of
    // the application.
    static ActivityCreatorConfig read(const app::MainConfigModel& config);
};

} // namespace player
