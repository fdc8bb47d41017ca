/*
 * Measures what storing answers costs and how long stored answers take to leave through the
 * outbox. The time of a bare insert stands beside that of a full answer, to show how much of it is
 * the disk's share. Each test uses a database file of its own in one temporary folder.
 */
#include "storage/Store.h"
#include "storage/SyncOutbox.h"

#include <QTemporaryDir>

class ResultsStoreBenchmark : public QObject
{
    Q_OBJECT
private slots:
    void oneAnswerStored()
    {
        Store store(m_folder.filePath("answer.db"));
        QBENCHMARK
        {
            store.play(1, "42");
        }
    }

    // What the disk itself takes for one small write that must last.
    void oneWriteOfTheDisk()
    {
        Store store(m_folder.filePath("disk.db"));
        // The test function may run more than once for one measurement, and then the table is
        // already in the file.
        QVERIFY(store.database.run({"CREATE TABLE IF NOT EXISTS single (value)", {}}));
        QBENCHMARK
        {
            QVERIFY(store.database.run({"INSERT INTO single VALUES (1)", {}}));
        }
    }

    void answersTurnedIntoBatches_data()
    {
        QTest::addColumn<int>("answers");
        QTest::newRow("1,000 answers") << 1000;
        QTest::newRow("10,000 answers") << 10000;
    }

    // All batches of a run, each accepted and cleared before the next.
    void answersTurnedIntoBatches()
    {
        QFETCH(int, answers);
        Store store(m_folder.filePath(QString("batches%1.db").arg(answers)));
        // An attempt has ten questions, so 1,000 answers make 100 attempts. The outbox hands over
        // attempts, which is why the number sent is compared with the same tenth.
        fill(store, answers / 10);
        SyncOutbox outbox(store.database);
        int sent = 0;
        QElapsedTimer first;
        first.start();
        qint64 firstBatch = 0;
        // Once only: the loop empties the outbox, and a second round would find nothing to send.
        QBENCHMARK_ONCE
        {
            while (true) {
                const auto batch = outbox.nextBatch("ann", 50, SyncOutbox::Completed::New);
                if (firstBatch == 0)
                    firstBatch = first.elapsed();
                if (batch->isEmpty())
                    break;
                sent += batch->activities.size();
                QVERIFY(outbox.accepted(*batch, {}));
            }
        }
        QCOMPARE(sent, answers / 10);
        qInfo("first batch after %lld ms", firstBatch);
    }

private:
    static void fill(Store& store, int attempts)
    {
        // SQLite no longer waits for the disk, which makes the filling quick. The setting stays
        // with the connection, so it holds for the measured batches too.
        QVERIFY(store.database.run({"PRAGMA synchronous = OFF", {}}));
        for (int attempt = 0; attempt < attempts; ++attempt) {
            // Attempts are spread over 200 activities: 100 attempts use each of theirs once, 1,000
            // use each five times.
            const Attempt activity{COURSE, attempt % 200, 1};
            for (int question = 1; question <= 10; ++question)
                QVERIFY(store.service.activityAnswerData(activity, {question, "42", true, "Q", question}));
            QVERIFY(store.service.completeActivityData(activity, {}));
        }
    }

    QTemporaryDir m_folder;
};

QTEST_GUILESS_MAIN(ResultsStoreBenchmark)
#include "ResultsStoreBenchmark.moc"
