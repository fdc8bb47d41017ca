/*
 * Checks which stored results the outbox offers for sending, and what becomes of them once they
 * are accepted. Attempts are written through the data service, nextBatch() collects them as
 * records, and accepted() is told the batch and the ids that are wanted again. Completed attempts
 * are then deleted, while unfinished ones stay and only count as sent. startRun() begins a new
 * pass over the store, and the outbox remembers between calls what was accepted but could not be
 * deleted.
 */
#include "storage/SyncOutbox.h"
#include "Store.h"
#include "app/Orvendel/Synchronization.h"
#include "support/Refusal.h"

#include <QTemporaryDir>

using Completed = SyncOutbox::Completed;

class SyncOutboxTest : public QObject
{
    Q_OBJECT
private slots:
    void init()
    {
        m_folder = std::make_unique<QTemporaryDir>();
        m_store = std::make_unique<Store>(m_folder->filePath("store.db"));
        m_outbox = std::make_unique<SyncOutbox>(m_store->database);
    }

    // The outbox still writes to the database when it is destroyed, so it has to go before init()
    // replaces the store.
    void cleanup() { m_outbox.reset(); }

    void completedWorkGoesFirstAndActivitiesBeforeTests_data()
    {
        QTest::addColumn<int>("size");
        QTest::addColumn<QString>("items");
        // Five items are stored: three activities and two tests. The size limits both lists
        // together, so 4 leaves room for three activities and one test, and 3 for no test at all.
        QTest::newRow("all") << 50 << "CompletedActivity Activity Activity CompletedTest Test";
        QTest::newRow("exact") << 5 << "CompletedActivity Activity Activity CompletedTest Test";
        QTest::newRow("cut in the tests") << 4 << "CompletedActivity Activity Activity CompletedTest";
        QTest::newRow("no room for tests") << 3 << "CompletedActivity Activity Activity";
        QTest::newRow("cut in the activities") << 1 << "CompletedActivity";
    }

    void completedWorkGoesFirstAndActivitiesBeforeTests()
    {
        QFETCH(int, size);
        startTest(1);
        startActivity(1);
        startActivity(2);
        startActivity(3);
        // The activity started last is completed, so that its first place in the batch can't come
        // from the order of storing.
        QVERIFY(m_store->service.completeActivityData({COURSE, 3, 1}, {8, true}));
        startTest(2);
        QVERIFY(m_store->service.completeTestData({COURSE, 2, 1}, {}, {}));
        const SyncOutbox::Batch batch = next(size);
        QStringList items;
        // Joining the lists keeps activities before tests. Only the last part of each dotted alias
        // is compared, which tells the kinds of record apart.
        for (const QVariant& item : batch.activities + batch.tests)
            items << amf::record<amf::Record>(item)->alias().section('.', -1);
        QTEST(items.join(' '), "items");
    }

    void itemCarriesItsAnswersAndPlace()
    {
        const TestSize size{5, 20};
        QVERIFY(m_store->service.submitTestData({COURSE, TEST, 4}, size));
        QVERIFY(
            m_store->service.testAnswerData({COURSE, TEST, 4}, ACTIVITY, {1, "a;b", true, "Q1", 1}, size));
        // An empty, wrong answer is still an answer: the item has to carry two, not one.
        QVERIFY(m_store->service.testAnswerData({COURSE, TEST, 4}, ACTIVITY, {1, "", false, "Q2", 2}, size));
        // The 9 given here has to come out as the item's TaskID.
        QVERIFY(m_store->service.completeTestData({COURSE, TEST, 4}, {9, true}, size));
        const auto item = amf::record<app::wire::CompletedTest>(next().tests.value(0));
        QVERIFY(item);
        // The id sent to the service is the key of the completion's own row, which is how a reply
        // naming ids can be matched to the store.
        QCOMPARE(QStringList{item->SyncItemID}, m_store->rows("SELECT UniqueID FROM CompleteTestCollection"));
        QCOMPARE(item->CourseID, COURSE);
        QCOMPARE(item->TestCollectionID, TEST);
        QCOMPARE(item->ClassroomID, 4);
        QCOMPARE(item->TaskID, 9);
        QCOMPARE(item->TestAnswerList.size(), 2);
        const auto& answer = *item->TestAnswerList.first();
        QCOMPARE(answer.ActivityID, ACTIVITY);
        QCOMPARE(answer.Score, 1);
        QCOMPARE(answer.Answer, "a;b");
        QCOMPARE(answer.IsCorrect, true);
        QCOMPARE(answer.QuestionID, "Q1");
        QCOMPARE(answer.QuestionIndex, 1);
    }

    void sameTestInTwoClassesKeepsItsAnswersApart()
    {
        for (int classroom : {1, 2}) {
            QVERIFY(m_store->service.submitTestData({COURSE, TEST, classroom}, {}));
            const QString answer = QString("class %1").arg(classroom);
            QVERIFY(m_store->service.testAnswerData({COURSE, TEST, classroom}, ACTIVITY,
                                                    {0, answer, false, "Q", 1}, {}));
            QVERIFY(m_store->service.completeTestData({COURSE, TEST, classroom}, {}, {}));
        }
        const SyncOutbox::Batch batch = next();
        QCOMPARE(batch.tests.size(), 2);
        for (const QVariant& value : batch.tests) {
            const auto item = amf::record<app::wire::CompletedTest>(value);
            QCOMPARE(item->TestAnswerList.size(), 1);
            // The order of the two items is left open: each is checked against the classroom it
            // names itself.
            QCOMPARE(item->TestAnswerList.first()->Answer, QString("class %1").arg(item->ClassroomID));
        }
    }

    void answersGivenWhileTheBatchIsUnderWayAreSentNext()
    {
        startActivity(1);
        const SyncOutbox::Batch first = next();
        // This second answer is stored after the first batch was read. Accepting that batch may
        // mark only what it contained, or this answer would never be sent.
        startActivity(1);
        QVERIFY(m_outbox->accepted(first, {}));
        const SyncOutbox::Batch second = next();
        QCOMPARE(second.activities.size(), 1);
        // The service expects the whole attempt so far.
        QCOMPARE(amf::record<app::wire::Activity>(second.activities.first())->ActivityAnswerList.size(), 2);
        QVERIFY(m_outbox->accepted(second, {}));
        QVERIFY(next().isEmpty());
        // Accepted answers of an unfinished attempt are kept, since the student may still resume
        // it.
        QCOMPARE(m_store->rows("SELECT count(*) FROM ActivityAnswerList"), QStringList{"2"});
    }

    void itemWantedAgainLaterStaysForTheRetryPass()
    {
        for (int activity : {1, 2}) {
            startActivity(activity);
            QVERIFY(m_store->service.completeActivityData({COURSE, activity, 1}, {}));
        }
        const SyncOutbox::Batch batch = next();
        const QString wanted = amf::record<app::wire::SyncItem>(batch.activities.first())->SyncItemID;
        // The id is handed back in lower case, so the outbox has to match ids without regard to
        // case. Otherwise the item would be taken as accepted and deleted.
        QVERIFY(m_outbox->accepted(batch, {wanted.toLower()}));
        QVERIFY(next().isEmpty());
        // One row is left, the id with its Retry mark of 1. The other activity is gone together
        // with its answers.
        QCOMPARE(m_store->rows("SELECT UniqueID, Retry FROM CompleteActivity"), QStringList{wanted + " 1"});
        QCOMPARE(m_store->rows("SELECT ActivityID FROM ActivityAnswerList"), QStringList{"1"});

        // Even a new run doesn't offer the marked item among the new ones; it has to be asked for
        // with ToRetry.
        m_outbox->startRun();
        QVERIFY(next().isEmpty());
        const auto retried = m_outbox->nextBatch("ann", 50, Completed::ToRetry);
        QCOMPARE(retried->activities.size(), 1);
        QVERIFY(m_outbox->accepted(*retried, {}));
        // Accepted on the second try, the item and its answers are deleted like those of any other
        // completion.
        QCOMPARE(m_store->rows("SELECT * FROM CompleteActivity"), QStringList{});
        QCOMPARE(m_store->rows("SELECT * FROM ActivityAnswerList"), QStringList{});
    }

    void unfinishedAttemptWantedAgainLaterStaysUnsent()
    {
        startActivity(1);
        const SyncOutbox::Batch batch = next();
        const QString wanted = amf::record<app::wire::SyncItem>(batch.activities.first())->SyncItemID;
        QVERIFY(m_outbox->accepted(batch, {wanted}));
        // Within the same run the item is passed over, or a service that keeps asking for it would
        // be sent it without end.
        QVERIFY(next().isEmpty());
        // Being wanted again costs the student nothing: the attempt can still be resumed with its
        // answer.
        QCOMPARE(m_store->service.resumeActivity({COURSE, 1, 1}, {{1, {}}}).first().answers.size(), 1);
        m_outbox->startRun();
        // The retry pass brings back unfinished attempts as well as completed ones.
        const auto retried = m_outbox->nextBatch("ann", 50, Completed::ToRetry);
        QCOMPARE(retried->activities.size(), 1);
        QVERIFY(m_outbox->accepted(*retried, {}));
        m_outbox->startRun();
        QVERIFY(next().isEmpty());
    }

    void acceptedItemsAreNotOfferedAgainWhenTheyCannotBeCleared()
    {
        startActivity(1);
        QVERIFY(m_store->service.completeActivityData({COURSE, 1, 1}, {}));
        const SyncOutbox::Batch batch = next();
        // From here the service has the item but its row can't be deleted, so accepted() reports
        // an error.
        QVERIFY(lockStore(true));
        QVERIFY(!m_outbox->accepted(batch, {}));
        m_outbox->startRun();
        // What was accepted is remembered beyond startRun(); if it were not, the item would be
        // sent a second time.
        QVERIFY(next().isEmpty());
        QVERIFY(lockStore(false));
        // This is the only call after the store is writable again, so it is nextBatch() that
        // clears what was left over, before it looks for items.
        QVERIFY(next().isEmpty());
        QCOMPARE(m_store->rows("SELECT * FROM CompleteActivity"), QStringList{});
    }

    void acceptedItemsAreClearedAtTheLatestWhenTheSessionEnds()
    {
        startActivity(1);
        QVERIFY(m_store->service.completeActivityData({COURSE, 1, 1}, {}));
        const SyncOutbox::Batch batch = next();
        QVERIFY(lockStore(true));
        QVERIFY(!m_outbox->accepted(batch, {}));
        QVERIFY(lockStore(false));
        // Destroying the outbox is the last chance to delete the row: the next one knows nothing
        // of what was accepted.
        m_outbox.reset();
        QCOMPARE(m_store->rows("SELECT * FROM CompleteActivity"), QStringList{});
    }

    void studentsNeverShareAnItemId()
    {
        startActivity(1);
        m_store->service.setUsername("ben");
        startActivity(1);
        QStringList ids;
        // None of these batches is accepted, so ann's attempt is still waiting when she is asked
        // for the second time. Ben's attempt at the same activity in the same class must have
        // another id.
        for (const QString user : {"ann", "ben", "ann"}) {
            const auto batch = m_outbox->nextBatch(user, 50, Completed::New);
            QCOMPARE(batch->activities.size(), 1);
            const auto item = amf::record<app::wire::Activity>(batch->activities.first());
            QCOMPARE(item->ActivityAnswerList.size(), 1);
            ids << item->SyncItemID;
        }
        QVERIFY(ids.at(0) != ids.at(1));
        QCOMPARE(ids.at(2), ids.at(0)); // sent again, it is still the same item
    }

    // The device keeps one header for both; it is that of the last who answered.
    void answersInEachClassAreAnItem()
    {
        startActivity(1);
        // This class is only answered in, never submitted, and still makes an item of its own.
        QVERIFY(m_store->service.activityAnswerData({COURSE, 1, 2}, {1, "other class", true, "Q", 1}));
        m_store->service.setUsername("ben");
        // Ben has given no answer, so his start adds no item, and it must not hide the two of ann
        // although the header now names him.
        QVERIFY(m_store->service.submitActivityData({COURSE, 1, 3}, 10));
        const SyncOutbox::Batch batch = next();
        QStringList answers;
        QSet<QString> ids;
        for (const QVariant& value : batch.activities) {
            const auto item = amf::record<app::wire::Activity>(value);
            ids << item->SyncItemID;
            for (const auto& answer : item->ActivityAnswerList)
                answers << answer->Answer;
        }
        QCOMPARE(answers, (QStringList{"a", "other class"}));
        QCOMPARE(ids.size(), 2);
    }

    void answersOfOthersAreSentAfterACompletion()
    {
        startActivity(1);
        m_store->service.setUsername("ben");
        startActivity(1);
        // Only ben's answers go with his completion. Ann has one unsent item left, and the header
        // has to name her again.
        QVERIFY(m_store->service.completeActivityData({COURSE, 1, 1}, {}));
        QCOMPARE(next().activities.size(), 1);
        QCOMPARE(m_store->rows("SELECT UserName FROM SubmitActivityAnswer"), QStringList{"ann"});
    }

    // The completion has cost it the place that it had at the service.
    void answersSentInAnotherClassAreSentAgainAfterACompletion()
    {
        startActivity(1);
        QVERIFY(m_store->service.activityAnswerData({COURSE, 1, 2}, {1, "other class", true, "Q", 1}));
        // Both classes now count as sent, so only the completion in class 1 can bring class 2
        // back.
        QVERIFY(m_outbox->accepted(next(), {}));
        QVERIFY(m_store->service.completeActivityData({COURSE, 1, 1}, {}));
        QVERIFY(m_outbox->accepted(next(), {}));
        const SyncOutbox::Batch batch = next();
        QCOMPARE(batch.activities.size(), 1);
        const auto item = amf::record<app::wire::Activity>(batch.activities.first());
        QCOMPARE(item->ActivityAnswerList.first()->Answer, "other class");
    }

    void waitingAttemptsAreNotSentForTheNextStudent()
    {
        for (int activity : {1, 2}) {
            startActivity(activity);
            QVERIFY(m_store->service.completeActivityData({COURSE, activity, 1}, {}));
        }
        // A batch of one leaves the second completion of ann waiting. Asking for ben next must not
        // hand it out under his name.
        QCOMPARE(next(1).activities.size(), 1);
        QVERIFY(m_outbox->nextBatch("ben", 50, Completed::New)->isEmpty());
    }

    void onlyTheStudentsOwnAnswersAreSent()
    {
        startActivity(1);
        QVERIFY(m_store->service.completeActivityData({COURSE, 1, 1}, {}));
        QVERIFY(m_outbox->nextBatch("ben", 50, Completed::New)->isEmpty());
    }

private:
    // Each call adds one more answer, even to the same activity, so calling it twice gives an
    // attempt with two. A failed QVERIFY leaves only this helper; the test is marked as failed but
    // goes on.
    void startActivity(int activity)
    {
        QVERIFY(m_store->service.submitActivityData({COURSE, activity, 1}, 10));
        QVERIFY(m_store->service.activityAnswerData({COURSE, activity, 1}, {1, "a", true, "Q", 1}));
    }

    void startTest(int test)
    {
        QVERIFY(m_store->service.submitTestData({COURSE, test, 1}, {}));
        QVERIFY(m_store->service.testAnswerData({COURSE, test, 1}, ACTIVITY, {1, "a", true, "Q", 1}, {}));
    }

    // Then nothing that was delivered can be cleared.
    Result<void> lockStore(bool isLocked)
    {
        // Only deleting completed activities is refused. Reading, and storing new answers, still
        // work.
        return isLocked ? refuse(m_store->database, "DELETE ON CompleteActivity")
                        : refuseNothing(m_store->database);
    }

    SyncOutbox::Batch next(int size = 50)
    {
        const auto batch = m_outbox->nextBatch("ann", size, Completed::New);
        // Returning an empty batch on an error would let the many checks for "nothing left" pass
        // by mistake, so the program stops.
        if (!batch)
            qFatal("%s", qPrintable(batch.error().message));
        return *batch;
    }

    // The outbox is declared last and so destroyed first, while the database it clears is still
    // open.
    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<Store> m_store;
    std::unique_ptr<SyncOutbox> m_outbox;
};

QTEST_GUILESS_MAIN(SyncOutboxTest)
#include "SyncOutboxTest.moc"
