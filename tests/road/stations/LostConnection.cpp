#include "courses/DownloadActions.h"
#include "road/Road.h"

// The connection goes while a topic is being downloaded, and comes back: everything arrives, and once.
STATION(250, lostConnection)
{
    using namespace courses::DownloadActions;
    const auto hasArrived = [&](int activityId) {
        return road.network.arrived.count(QString("/activities/%1/v1/en_AU.zip").arg(activityId));
    };
    road.school.expectTrouble("1009/v1/en_AU.zip", service::Trouble::Delay);
    app::Commander& bus = road.application().controller().core().commander;
    bus.run(DOWNLOAD_TESTCOLLECTION_LIST, QStringList{"1009_en_AU", "1004_en_AU"});
    road.waitUntil("half of the second activity", [&] {
        return road.network.arrived.contains("/activities/1009/v1/1009.en_AU.Activity.xml");
    });
    road.setConnected(false);
    road.settle();
    road.setConnected(true);
    road.waitFor("You are connected again");
    road.settle();
    road.picture("250-connected-again");
    road.press("OK");
    road.waitUntil("the second activity", [&] { return hasArrived(1009) > 0; });
    road.settle();
    if (hasArrived(1004) != 1 || hasArrived(1009) != 1)
        throw std::runtime_error("An activity was fetched twice.");
}
