/*
 * Builds the records that the player expects from the answers in progress in the store, and puts
 * them on its bus as framework results. Each request first fills in what the caller knows of the
 * activities, then adds the stored answers row by row, and ends in post(). A failed read sets
 * IsError but the record is posted all the same, so that the player is not left waiting.
 */
#include "storage/OfflineMobileSavedListService.h"

#include "app/communication/FrameworkEvents.h"
#include "app/logging/Log.h"
#include "app/util/Trace.h"
#include "platform/values/EventLoopEntry.h"

namespace storage {

using app::wire::ActivityInfoResponse;
using app::wire::TestCollectionInfoResponse;
using app::wire::TestInfoResponse;

// Where neither a rule nor a stored answer tells the number; the player cannot play a test of none.
static constexpr int USUAL_QUESTIONS_PER_ACTIVITY = 10;

static void describe(auto& record, const OfflineMobileSavedListService::Activity& activity)
{
    record.ActivityID = activity.activityId;
    record.VersionID = activity.versionNumber;
    record.MappedCultureCode = activity.locale;
    record.IsMobile = record.IsNewFramework = record.HasAudio = true;
    record.ActivityOptions = {"isadaptive"};
    // The stored answers are added to this list; without any it stays empty.
    record.QuestionSaveList = QList<QVariant>();
}

// Both limits belong to the range and the first rule that fits wins. A rule from 3 to 5 with a
// maximum of 8 gives 8 for 4 activities, but does not fit 6. The result 0 means that no rule told
// a number.
static int questionsByRule(const QVariantList& rules, int activities)
{
    for (const QVariant& rule : rules) {
        if (amf::toInt(amf::member(rule, "ActivitiesCountFrom")) <= activities &&
            activities <= amf::toInt(amf::member(rule, "ActivitiesCountTo")))
            return amf::toInt(amf::member(rule, "MaxQuestionsPerActivity"));
    }
    return 0;
}

OfflineMobileSavedListService::OfflineMobileSavedListService(values::Clock& clock, app::Commander* playerBus,
                                                             OfflineMobileDataController& results)
    : m_clock(clock)
    , m_playerBus(playerBus)
    , m_results(results)
{
}

// The caller passes the reading method of the data service, for activities or for tests. An
// attempt without answers counts as read; only a failure gives false, and its message goes no
// further than the log.
bool OfflineMobileSavedListService::readAnswers(auto read, const Attempt& attempt,
                                                const OfflineDataBase::RowReader& onRow)
{
    const Result<void> done = (m_results.mobileService().*read)(attempt, onRow);
    if (!done)
        app::error("The saved answers cannot be read: " + done.error().message);
    return done.has_value();
}

void OfflineMobileSavedListService::GetActivityInfo(const Attempt& attempt, const Activity& activity)
{
    const auto record = std::make_shared<ActivityInfoResponse>();
    describe(*record, activity);
    record->IsError =
        !readAnswers(&OfflineMobileDataService::readActivityAnswers, attempt, [&](const QSqlQuery& row) {
            record->QuestionSaveList << OfflineMobileDataService::savedAnswer(row);
        });
    app::Trace::log(QString("activityInfoResponse.QuestionSaveList%1").arg(record->QuestionSaveList.size()));
    post("GetActivityInfoResultEvent", amf::toValue(record));
}

void OfflineMobileSavedListService::GetTestCollectionInfo(const Attempt& attempt,
                                                          const QList<Activity>& activities,
                                                          const QVariantList& maxQuestionsRules)
{
    const auto record = std::make_shared<TestCollectionInfoResponse>();
    record->MaxQuestionsPerActivity = questionsByRule(maxQuestionsRules, activities.size());
    for (const Activity& activity : activities) {
        const auto part = std::make_shared<TestInfoResponse>();
        describe(*part, activity);
        part->QuestionList = QList<QVariant>();
        record->TestInfoResponseList << part;
    }
    record->IsError =
        !readAnswers(&OfflineMobileDataService::readTestAnswers, attempt, [&](const QSqlQuery& row) {
            // Set from a row only, so a test without stored answers keeps the default id.
            record->TestCollectionID = attempt.workId;
            // A stored number goes before the rule, and with several rows the last one decides: a
            // rule's 8 becomes 12 when the row says 12. A row without a usable number gives 0,
            // which is replaced below.
            record->MaxQuestionsPerActivity = row.value("NoOfQuestionsPerActivity").toInt();
            // An answer whose activity is not among those asked for finds no part and is left out.
            for (const auto& part : record->TestInfoResponseList) {
                if (part->ActivityID == row.value("ActivityID").toInt()) {
                    part->QuestionSaveList << OfflineMobileDataService::savedAnswer(row);
                    break;
                }
            }
        });
    if (record->MaxQuestionsPerActivity <= 0)
        record->MaxQuestionsPerActivity = USUAL_QUESTIONS_PER_ACTIVITY;
    const auto& parts = record->TestInfoResponseList;
    const auto begun = std::count_if(parts.begin(), parts.end(),
                                     [](const auto& part) { return !part->QuestionSaveList.isEmpty(); });
    app::Trace::log(QString("testsSavedList-------%1").arg(begun));
    post("GetTestCollectionInfoResultEvent", amf::toValue(record));
}

void OfflineMobileSavedListService::post(const QString& action, const QVariant& record)
{
    if (!m_playerBus)
        return app::error("Missing commander handler for offlineSavedListService....");
    app::FrameworkResultEvent event;
    event.type = action;
    event.result = record;
    // The delay of 0 lets the caller finish before the player gets the record. The bus may be
    // destroyed until then, which empties the captured QPointer, so it is checked again. The event
    // is captured by value because the local one is gone by that time.
    m_posting = m_clock.callAfter(0, [bus = m_playerBus, action, event] {
        if (bus)
            values::fromEventLoop([&] { bus->run(action, {QVariant::fromValue(event)}); });
    });
}

} // namespace storage
