#pragma once

#include "app/Orvendel/Curriculum.h"
#include "app/communication/util/Commander.h"
#include "platform/values/Clock.h"
#include "storage/OfflineMobileDataController.h"

#include <QPointer>

namespace storage {

// Answers the player's questions about an attempt from the results store while there is no service to ask:
// the same records under the same actions, so that an interrupted attempt goes on where it stopped.
class OfflineMobileSavedListService
{
public:
    struct Activity
    {
        int activityId = 0;
        int versionNumber = 0;
        QString locale;
    };

    // The answers come on the player's bus, later, from the event loop.
    OfflineMobileSavedListService(values::Clock& clock, app::Commander* playerBus,
                                  OfflineMobileDataController& results);

    void GetActivityInfo(const Attempt& attempt, const Activity& activity);
    // The rules tell how many questions each activity has, by the number of activities in the test.
    void GetTestCollectionInfo(const Attempt& attempt, const QList<Activity>& activities,
                               const QVariantList& maxQuestionsRules);

private:
    // Whether they could be read.
    bool readAnswers(auto read, const Attempt& attempt, const OfflineDataBase::RowReader& onRow);
    void post(const QString& action, const QVariant& record);

    values::Clock& m_clock;
    QPointer<app::Commander> m_playerBus;
    OfflineMobileDataController& m_results;
    values::Clock::Alarm m_posting;
};

} // namespace storage
