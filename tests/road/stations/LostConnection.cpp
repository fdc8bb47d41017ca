/*
 * Starts two downloads, cuts the connection during the second and counts the arrived zip files to
 * see that each came exactly once.
 */
#include "road/Road.h"

// The connection goes while activities are being downloaded, and comes back: everything arrives, and once.
STATION(250, lostConnection)
{
    const auto hasArrived = [&](int activityId) {
        return road.network.arrived.count(QString("/activities/%1/v1/en_AU.zip").arg(activityId));
    };
    // Holds the zip of 1009 back, so the connection can be cut after its first XML file and before
    // the zip is there.
    road.school.expectTrouble("1009/v1/en_AU.zip", service::Trouble::Delay);
    road.press("Update");
    road.press("Sorting shapes");
    road.press("Angles");
    road.waitUntil("half of the second activity", [&] {
        return road.network.arrived.contains("/activities/1009/v1/1009.en_AU.Activity.xml");
    });
    road.picture("250-downloading");
    road.setConnected(false);
    road.settle();
    road.setConnected(true);
    road.waitFor("You are connected again");
    road.settle();
    road.picture("251-connected-again");
    road.press("OK");
    road.waitUntil("the second activity", [&] { return hasArrived(1009) > 0; });
    // The list drops an activity later than its file arrives, so the counts are compared only
    // after this.
    road.waitUntil("an end of the downloads", [&] { return !road.isInSight("Angles"); });
    road.settle();
    road.picture("252-downloaded");
    if (hasArrived(1004) != 1 || hasArrived(1009) != 1)
        throw std::runtime_error("An activity was fetched twice.");
    road.press("Activities");
}
