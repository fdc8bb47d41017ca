/*
 * Checks what a player is told about answers already saved on the device. Answers are written
 * through the results controller, the list service is then asked for them, and its reply comes
 * back as an event on the bus. One handler keeps the payload of both kinds of event in m_heard,
 * from where the two helpers turn it into a typed record. The helpers advance the clock by zero
 * before they read, so that work due on it has run.
 */
#include "Store.h"
#include "app/communication/FrameworkEvents.h"
#include "storage/OfflineMobileDataController.h"
#include "storage/OfflineMobileSavedListService.h"
#include "support/ManualClock.h"

#include <QTemporaryDir>

using app::wire::ActivityInfoResponse;
using app::wire::TestCollectionInfoResponse;

class SavedListTest : public QObject
{
    Q_OBJECT
private slots:
    void init()
    {
        m_folder = std::make_unique<QTemporaryDir>();
        m_store = std::make_unique<Store>(m_folder->filePath("store.db"));
        m_results = std::make_unique<OfflineMobileDataController>(m_store->database, m_bus, "ann");
        m_lists = std::make_unique<OfflineMobileSavedListService>(m_clock, &m_bus, *m_results);
        const auto hear = [this](const QVariantList& arguments) {
            // An event without arguments yields a default event, and so an empty result, rather
            // than a failure here.
            m_heard = arguments.value(0).value<app::FrameworkResultEvent>().result;
        };
        m_bus.registerAction("GetActivityInfoResultEvent", this, hear);
        m_bus.registerAction("GetTestCollectionInfoResultEvent", this, hear);
    }

    void activityGoesOnWhereItStopped()
    {
        m_results->activityAnswer({COURSE, ACTIVITY, 1}, {0, "one", false, "Q1", 1});
        // Same activity, question and place as the first answer, but in classroom 2: the list for
        // classroom 1 must have two entries, not three.
        m_results->activityAnswer({COURSE, ACTIVITY, 2}, {1, "other class", true, "Q1", 1});
        m_results->activityAnswer({COURSE, ACTIVITY, 1}, {1, "two", true, "Q2", 2});
        const auto record = activityInfo();
        QVERIFY(!record->IsError);
        // The version is the one that activityInfo() passes in with its question, not something
        // read from the store.
        QCOMPARE(record->VersionID, 4);
        QCOMPARE(record->QuestionSaveList.size(), 2);
        const QVariantMap expected{
            {"Index", 2}, {"ID", "Q2"}, {"Answer", "two"}, {"IsCorrect", true}, {"Snapshot", amf::null()}};
        QCOMPARE(record->QuestionSaveList.last().toMap(), expected);
    }

    void unreadableStoreIsToldToThePlayer()
    {
        m_store->database.closeConnection();
        QVERIFY(activityInfo()->IsError);
        QVERIFY(testInfo(2)->IsError);
    }

    void questionsPerActivity_data()
    {
        QTest::addColumn<int>("activities");
        QTest::addColumn<int>("stored");
        QTest::addColumn<int>("expected");
        // Three activities fall in the range 1 to 3 and get 8 questions, four fall in 4 to 6 and
        // get 5. A test begun with 7 keeps 7 although the rule says 5, and nine activities match
        // no range and get 10.
        QTest::newRow("by the first rule") << 3 << 0 << 8;
        QTest::newRow("by the second rule") << 4 << 0 << 5;
        QTest::newRow("as begun") << 4 << 7 << 7;
        QTest::newRow("no rule") << 9 << 0 << 10;
    }

    void questionsPerActivity()
    {
        QFETCH(int, activities);
        QFETCH(int, stored);
        // The answer belongs to activity 102, the second in the list, so entry 0 stays empty and
        // entry 1 has one answer.
        if (stored > 0)
            m_results->testAnswer({COURSE, TEST, 1}, 102, {1, "a", true, "Q", 1}, {stored, 20});
        const auto record = testInfo(activities);
        QTEST(record->MaxQuestionsPerActivity, "expected");
        QCOMPARE(record->TestInfoResponseList.size(), activities);
        QCOMPARE(record->TestInfoResponseList[0]->QuestionSaveList.size(), 0);
        QCOMPARE(record->TestInfoResponseList[1]->QuestionSaveList.size(), stored > 0 ? 1 : 0);
    }

private:
    std::shared_ptr<ActivityInfoResponse> activityInfo()
    {
        m_lists->GetActivityInfo({COURSE, ACTIVITY, 1}, {ACTIVITY, 4, "en_AU"});
        m_clock.advance(0);
        return amf::record<ActivityInfoResponse>(m_heard);
    }

    // Of activities 101, 102 and so on.
    std::shared_ptr<TestCollectionInfoResponse> testInfo(int activities)
    {
        const auto rule = [](int from, int to, int questions) {
            return QVariantMap{{"ActivitiesCountFrom", from},
                               {"ActivitiesCountTo", to},
                               {"MaxQuestionsPerActivity", questions}};
        };
        QList<OfflineMobileSavedListService::Activity> parts;
        for (int index = 1; index <= activities; ++index)
            parts.append({100 + index, 1, "en_AU"});
        m_lists->GetTestCollectionInfo({COURSE, TEST, 1}, parts, {rule(1, 3, 8), rule(4, 6, 5)});
        m_clock.advance(0);
        return amf::record<TestCollectionInfoResponse>(m_heard);
    }

    // Members are destroyed in reverse order, so the services go before the store, bus and clock
    // that they were given.
    values::ManualClock m_clock;
    app::Commander m_bus;
    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<Store> m_store;
    std::unique_ptr<OfflineMobileDataController> m_results;
    std::unique_ptr<OfflineMobileSavedListService> m_lists;
    QVariant m_heard;
};

QTEST_GUILESS_MAIN(SavedListTest)
#include "SavedListTest.moc"
