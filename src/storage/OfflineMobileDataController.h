#pragma once

#include "app/communication/util/Commander.h"
#include "storage/OfflineMobileDataService.h"

namespace storage {

// Through this the player records every answer and completion, online and offline alike. Each is on the disk
// when the call returns; one that could not be stored is reported, and the attempt goes on.
class OfflineMobileDataController
{
public:
    OfflineMobileDataController(OfflineDataBase& database, app::Commander& commander, const QString& user);

    OfflineMobileDataService& mobileService() { return m_service; }

    // Before each answer but the last.
    void submitActivity(const Attempt& activity, int questions);
    void submitTest(const Attempt& test, const TestSize& size);

    void activityAnswer(const Attempt& activity, const Answer& answer);
    void testAnswer(const Attempt& test, int activityId, const Answer& answer, const TestSize& size);

    // Also tells the application the result, in percent.
    void completeActivity(const Attempt& activity, const Task& task, int percent, WorkingMode mode);
    void completeTest(const Attempt& test, const Task& task, const TestSize& size, int percent,
                      WorkingMode mode);

    // Makes room for the answers that the service has kept of an attempt.
    void deleteOfflineActivitySaveList(const Attempt& activity);
    void deleteOfflineTestsSaveList(const Attempt& test);

private:
    app::Commander& m_commander;
    OfflineMobileDataService m_service;
};

} // namespace storage
