#pragma once

#include "app/communication/IFramework.h"
#include "app/models/MainConfigModel.h"
#include "platform/net/Network.h"
#include "platform/values/Clock.h"
#include "platform/web/View.h"
#include "preferences/MobileActivityDataLocation.h"
#include "storage/OfflineMobileDataController.h"

namespace player {

// What the player uses of the program around it.
struct Surroundings
{
    app::IFramework& remote;
    app::Commander& commander;
    net::Network& network;
    web::Browser& browser;
    values::Clock& clock;
    const app::MainConfigModel& config; // has the addresses of the services
    preferences::MobileActivityDataLocation packages;
    std::shared_ptr<storage::OfflineMobileDataController> results; // the student's
};

} // namespace player
