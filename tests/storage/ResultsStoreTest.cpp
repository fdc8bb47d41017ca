/*
 * Checks what the offline answer store keeps when its disk is full, its process is killed, its
 * file is damaged or its tables were made by another release. initTestCase() makes two sample
 * stores once, one closed in order and one as a kill leaves it; damage tests copy them into the
 * folder that init() renews for each test and change bytes there. Results are mostly read back
 * with plain SQL. main() has a second mode that just writes answers, so that a test can start the
 * same program as a child and kill it.
 */
#include "Store.h"
#include "storage/Schema.h"
#include "support/Refusal.h"

#include <QFileInfo>
#include <QProcess>
#include <QRandomGenerator>
#include <QTemporaryDir>
#include <QTest>
#include <QtEndian>
#include <unistd.h>

using namespace storage;

// The places of the damage are multiples of this, so they hold only while the store uses pages of
// this size.
static constexpr int PAGE = 4096;

// Runs in the child process. A number is printed only after the store has accepted that answer, so
// each line the parent reads stands for a row that has to survive the kill. A refused answer ends
// the loop with exit code 1.
static int storeAnswersUntilKilled(const QString& file)
{
    Store store(file);
    for (int index = 1; index <= 200; ++index) {
        if (!store.service.activityAnswerData({COURSE, ACTIVITY, 1}, {0, "x", false, "Q", index}))
            return 1;
        printf("%d\n", index);
        // Output to a pipe is buffered; without the flush, confirmed numbers would be lost with
        // the child.
        fflush(stdout);
    }
    return 0;
}

// QtTest runs the slots in the order of their declaration, and one ending in _data fills the table
// for the slot it is named after. m_sound and m_answers are set once and only read afterwards;
// what a test changes lies in m_folder.
class ResultsStoreTest : public QObject
{
    Q_OBJECT
private slots:
    // A store of 300 answers as a program leaves it that ends, and one that is killed.
    void initTestCase()
    {
        Store store(m_sound.filePath("closed.db"));
        for (int index = 0; index < 300; ++index) {
            // Answers 0 to 289 are then in the main file and the last ten, 290 to 299, in the
            // journal alone, which the journal cases of the damage test rely on.
            if (index == 290) // what the journal then holds
                QVERIFY(store.database.run({"PRAGMA wal_checkpoint", {}}));
            const QString answer = QString::number(index) + QString(80, 'x');
            QVERIFY(store.service.activityAnswerData({COURSE, ACTIVITY, 1}, {0, answer, true, "Q", index}));
        }
        m_answers = store.rows(ANSWERS);
        // Copied while the store is open, since closing the last connection moves the journal into
        // the main file and deletes it. For the same reason closed.db is complete once store is
        // destroyed.
        for (const char* part : {"", "-wal"})
            QVERIFY(QFile::copy(m_sound.filePath("closed.db") + part, m_sound.filePath("killed.db") + part));
    }

    void init() { m_folder = std::make_unique<QTemporaryDir>(); }

    void filesBelongToTheirOwnerAlone()
    {
        Store store(m_folder->filePath("inner/store.db"));
        store.play(1, "a");
        const auto others = QFile::ReadGroup | QFile::WriteGroup | QFile::ReadOther | QFile::WriteOther;
        for (const char* name : {"inner", "inner/store.db", "inner/store.db-wal", "inner/store.db-shm"}) {
            QVERIFY2(QFileInfo::exists(m_folder->filePath(name)), name);
            QVERIFY2(!(QFile::permissions(m_folder->filePath(name)) & others), name);
        }
    }

    // Not the journal may fill a device that has little room left.
    void journalStaysSmall()
    {
        const qint64 size = QFileInfo(m_sound.filePath("killed.db-wal")).size();
        QVERIFY2(size > 0 && size < 1'000'000, qPrintable(QString::number(size)));
    }

    // As a program that was killed left it, when it found no room for the rows or emptied it later.
    void largeJournalIsGoneOnceTheStoreIsOpen()
    {
        const QString killed = m_folder->filePath("killed.db");
        {
            Store store(file());
            // Keeps SQLite from moving the journal into the main file, so that it grows past the
            // size checked below.
            QVERIFY(store.database.run({"PRAGMA wal_autocheckpoint = 0", {}}));
            for (int index = 0; index < 50; ++index)
                store.play(1, "a");
            for (const char* part : {"", "-wal"})
                QVERIFY(QFile::copy(file() + part, killed + part));
        }
        QVERIFY(QFileInfo(killed + "-wal").size() > 1'000'000);
        Store store(killed);
        QCOMPARE(QFileInfo(killed + "-wal").size(), 0);
        QCOMPARE(store.rows("SELECT 1 FROM ActivityAnswerList").size(), 50);
    }

    void anyAnswerComesBackAsGiven()
    {
        Store store(file());
        // Quotes, a comment mark, :Answer and ? would end the text or pass for placeholders if the
        // answer were pasted into the statement. It is also longer than the declared VARCHAR(40),
        // a length that SQLite does not enforce.
        const QString answer = "it's \"1,5\"; DROP TABLE x -- :Answer ? ½" + QString(100, 'x');
        store.play(1, answer);
        QCOMPARE(store.rows("SELECT Answer FROM ActivityAnswerList"), QStringList{answer});
    }

    void emptyTextsAreStored()
    {
        Store store(file());
        // A default QString is null, which Qt binds as SQL NULL; the store has to hold an empty
        // text instead.
        QVERIFY(store.service.activityAnswerData({COURSE, ACTIVITY, 1}, {0, QString(), false, QString(), 1}));
        QCOMPARE(store.rows("SELECT typeof(Answer), typeof(QuestionID) FROM ActivityAnswerList"),
                 QStringList{"text text"});
    }

    void storeThatCouldNotBeOpenedTakesLaterAnswers()
    {
        // A plain file where the folder should be makes opening fail until it is removed.
        // openConnection() is not called again, so the later answer itself has to open the store.
        const QString obstacle = m_folder->filePath("inner");
        QVERIFY(QFile(obstacle).open(QIODevice::WriteOnly));
        OfflineDataBase database(obstacle + "/store.db");
        OfflineMobileDataService service(database, "ann");
        QVERIFY(!database.openConnection());
        QVERIFY(!service.activityAnswerData({COURSE, ACTIVITY, 1}, {0, "a", false, "Q", 1}));
        QVERIFY(QFile::remove(obstacle));
        QVERIFY(service.activityAnswerData({COURSE, ACTIVITY, 1}, {0, "b", false, "Q", 2}));
    }

    void headerIsOnePerActivityWithNewId()
    {
        Store store(file());
        store.play(1, "a");
        const QStringList first = store.rows("SELECT UniqueID FROM SubmitActivityAnswer");
        // With another user and class, the second play replaces the header instead of adding one,
        // while both answers stay.
        store.service.setUsername("ben");
        store.play(2, "b");
        const QStringList second = store.rows("SELECT UniqueID FROM SubmitActivityAnswer");
        QCOMPARE(second.size(), 1);
        QVERIFY(first != second);
        const QRegularExpression form("^[0-9A-F]{8}(-[0-9A-F]{4}){3}-[0-9A-F]{12}$");
        QVERIFY2(form.match(second.first()).hasMatch(), qPrintable(second.first()));
        QCOMPARE(store.rows("SELECT Answer FROM ActivityAnswerList"), (QStringList{"a", "b"}));
    }

    // The number of an attempt that is still stored is never given to another, also when an earlier one has
    // been delivered meanwhile.
    void attemptNumbersStayDistinct()
    {
        Store store(file());
        const auto complete = [&](int classroom, const QString& answer) {
            store.play(classroom, answer);
            QVERIFY(store.service.completeActivityData({COURSE, ACTIVITY, classroom}, {}));
        };
        complete(1, "first");
        complete(1, "second");
        // Removes attempt 1 as if delivered. One completion remains, so counting rows would give
        // the next attempt 1 + 1 = 2, which "second" still holds; it has to get 3.
        QVERIFY(store.database.runTogether({{"DELETE FROM CompleteActivity WHERE Attempts = 1", {}},
                                            {"DELETE FROM ActivityAnswerList WHERE Attempts = 1", {}}}));
        store.play(2, "other class, in progress");
        complete(1, "third");
        QCOMPARE(store.rows("SELECT Answer, Attempts FROM ActivityAnswerList"),
                 (QStringList{"second 2", "other class, in progress 0", "third 3"}));
        QCOMPARE(store.rows("SELECT Attempts FROM CompleteActivity"), (QStringList{"2", "3"}));
        // The numbers of an activity run on across its classes: the first completion in class 2
        // gets 4, not 1.
        complete(2, "other class");
        QCOMPARE(store.rows("SELECT max(Attempts) FROM CompleteActivity"), QStringList{"4"});
        QCOMPARE(store.rows("SELECT * FROM SubmitActivityAnswer"), QStringList{});
    }

    void testsAreNumberedWithinTheirClass()
    {
        Store store(file());
        const TestSize size{5, 20};
        for (int classroom : {1, 2}) {
            const Attempt test{COURSE, TEST, classroom};
            QVERIFY(store.service.submitTestData(test, size));
            QVERIFY(store.service.testAnswerData(test, ACTIVITY, {1, "a", true, "Q", 1}, size));
            QVERIFY(store.service.completeTestData(test, {9, true}, size));
        }
        QCOMPARE(store.rows("SELECT ClassroomID, Attempts, TaskID FROM CompleteTestCollection"),
                 (QStringList{"1 1 9", "2 1 9"}));
        QCOMPARE(store.rows("SELECT ClassroomID, Attempts, ActivityID FROM TestAnswerList"),
                 (QStringList{"1 1 123", "2 1 123"}));
    }

    void acceptedCompletionClearsOnlyItsOwnAttempt()
    {
        Store store(file());
        store.play(1, "waits to be sent");
        QVERIFY(store.service.completeActivityData({COURSE, ACTIVITY, 1}, {}));
        store.play(2, "other class");
        store.play(1, "accepted");
        const QString id = OfflineMobileDataService::newItemId();
        QVERIFY(store.service.completeActivityData({COURSE, ACTIVITY, 1}, {}, id));
        store.play(1, "next attempt");
        // Takes away this completion and the answers of its attempt, here "accepted". Attempt 1
        // still waits under its own number, and the answers in progress belong to no completion.
        QVERIFY(store.service.deleteCompletion(id));
        QCOMPARE(store.rows("SELECT Answer FROM ActivityAnswerList"),
                 (QStringList{"waits to be sent", "other class", "next attempt"}));
        QCOMPARE(store.rows("SELECT Attempts FROM CompleteActivity"), QStringList{"1"});
    }

    // A full disk: nothing is half done, and once there is room again everything follows in its order.
    void whatCouldNotBeStoredFollowsInOrder()
    {
        Store store(file());
        store.play(1, "a");
        // A completion also clears SubmitActivityAnswer. When that delete is refused, its other
        // writes must be undone: "a" still has Attempts 0 and CompleteActivity stays empty.
        QVERIFY(refuse(store.database, "DELETE ON SubmitActivityAnswer"));
        const auto completed = store.service.completeActivityData({COURSE, ACTIVITY, 1}, {});
        QVERIFY(!completed);
        QVERIFY(completed.error().message.contains("disk full"));
        // Has to queue behind the failed completion. Written first, it would have Attempts 0 just
        // like "a" and be completed along with it.
        QVERIFY(!store.service.activityAnswerData({COURSE, ACTIVITY, 1}, {1, "next attempt", true, "Q", 1}));
        QCOMPARE(store.rows("SELECT Attempts FROM ActivityAnswerList"), QStringList{"0"});
        QCOMPARE(store.rows("SELECT * FROM CompleteActivity"), QStringList{});
        QVERIFY(refuseNothing(store.database));
        // One write that succeeds brings the queue with it: the completion turns "a" into attempt
        // 1, then the two later answers follow with 0.
        QVERIFY(store.service.activityAnswerData({COURSE, ACTIVITY, 1}, {2, "another", true, "Q", 2}));
        QCOMPARE(store.rows("SELECT Answer, Attempts FROM ActivityAnswerList"),
                 (QStringList{"a 1", "next attempt 0", "another 0"}));
    }

    void attemptGoesOnWithWhatCannotBeWrittenYet()
    {
        Store store(file());
        store.play(1, "stored");
        QVERIFY(refuse(store.database, "INSERT ON ActivityAnswerList"));
        const Attempt activity{COURSE, ACTIVITY, 1};
        QVERIFY(!store.service.activityAnswerData(activity, {1, "waiting", true, "Q2", 2}));
        QStringList answers;
        const auto read = [&](const QSqlQuery& row) { answers << row.value("Answer").toString(); };
        QVERIFY(store.service.readActivityAnswers(activity, read));
        QCOMPARE(answers, QStringList({"stored", "waiting"}));
        const QVariant served = QVariantMap{{"ID", "Q"}, {"Answer", "stored"}, {"IsCorrect", "True"}};
        // The service knows one answer and the store's side has two, counting the one that waits,
        // so the attempt must go on with 2.
        const auto goOnWith = store.service.resumeActivity(activity, {{ACTIVITY, {served}}});
        QCOMPARE(goOnWith.first().answers.size(), 2);
        QVERIFY(refuseNothing(store.database));
        QVERIFY(store.service.writeWaiting());
        QCOMPARE(store.rows("SELECT Answer FROM ActivityAnswerList"), QStringList({"stored", "waiting"}));
    }

    void openingOnlineKeepsWhatTheServiceLacks_data()
    {
        QTest::addColumn<QString>("served");
        QTest::addColumn<bool>("isSynced");
        QTest::addColumn<bool>("isCompletionWaiting"); // of an attempt in another class
        QTest::addColumn<QString>("resumed");
        // The store starts with q-1 q-2 q-2, and the service's questions have no dash, so the
        // resumed list shows which side the answers came from.
        QTest::newRow("it has none") << "" << false << false << "q-1 q-2 q-2";
        QTest::newRow("it has some") << "q1 q2" << false << false << "q-1 q-2 q-2";
        QTest::newRow("it has all") << "q1 q2 q2" << false << false << "q1 q2 q2";
        QTest::newRow("it has more") << "q1 q2 q2 q3" << false << false << "q1 q2 q2 q3";
        // Synced says that the service had all three answers. If it has none now, the attempt is
        // over and the local rows go too. In the next row a completion that still waits in another
        // class explains the loss, so they are kept.
        QTest::newRow("it had all, and the attempt ended elsewhere") << "" << true << false << "";
        QTest::newRow("a late completion cost it all") << "" << true << true << "q-1 q-2 q-2";
    }

    void openingOnlineKeepsWhatTheServiceLacks()
    {
        QFETCH(QString, served);
        QFETCH(bool, isSynced);
        QFETCH(bool, isCompletionWaiting);
        QFETCH(QString, resumed);
        Store store(file());
        const Attempt test{COURSE, TEST, 1};
        for (const QString question : {"q-1", "q-2", "q-2"})
            QVERIFY(store.service.testAnswerData(test, ACTIVITY, {0, "x", true, question, 1}, {}));
        QVERIFY(store.database.run({"UPDATE TestAnswerList SET Synced = :synced", {{"synced", isSynced}}}));
        if (isCompletionWaiting)
            QVERIFY(store.service.completeTestData({COURSE, TEST, 2}, {}, {}));
        SavedAnswers saved{ACTIVITY, {}};
        for (const QString& question : served.split(' ', Qt::SkipEmptyParts))
            saved.answers << QVariantMap{{"ID", question}, {"Answer", "y"}, {"IsCorrect", "True"}};
        QStringList questions;
        const QList<SavedAnswers> goOnWith = store.service.resumeTest(test, {saved}, {5, 10});
        for (const QVariant& answer : goOnWith.first().answers)
            questions << answer.toMap()["ID"].toString();
        QCOMPARE(questions.join(' '), resumed);
        // The store must end up with the very list that is resumed: it takes over q3 where the
        // service has more, and drops its three rows where the attempt has ended.
        QCOMPARE(store.rows("SELECT QuestionID FROM TestAnswerList"), questions);
    }

    // Answers are written as their class, question and mark; the store's own also as "!" where the service
    // may not have them, and as "#" where their attempt is complete.
    void attemptIsTheSameInAllClasses_data()
    {
        // The attempt is resumed in class 2 throughout, so the digits before and after show which
        // rows moved there. For example, "1a+ 1b-!" is two answers of class 1, a right and b
        // wrong, the second not yet sent.
        QTest::addColumn<QString>("before");
        QTest::addColumn<QString>("served");
        QTest::addColumn<QString>("resumed");
        QTest::addColumn<QString>("after");
        QTest::newRow("it moves") << "1a+ 1b-"
                                  << "a+ b-"
                                  << "a+ b-"
                                  << "2a+ 2b-";
        // The service lacks b, but b is unsent, so this is still the same attempt; b moves along
        // and keeps its "!".
        QTest::newRow("with unsent answers") << "1a+ 1b-!"
                                             << "a+"
                                             << "a+ b-"
                                             << "2a+ 2b-!";
        QTest::newRow("it went on elsewhere") << "1a+"
                                              << "a+ b+"
                                              << "a+ b+"
                                              << "2a+ 2b+";
        QTest::newRow("one of its own goes on") << "1a+ 2b+"
                                                << "a+"
                                                << "b+"
                                                << "1a+ 2b+";
        // Both classes have a and b, and only the mark of a tells that the service means class 1.
        // Comparing questions alone would not be enough.
        QTest::newRow("with the same questions") << "1a+ 1b+ 2a- 2b+"
                                                 << "a+ b+"
                                                 << "a- b+"
                                                 << "1a+ 1b+ 2a- 2b+";
        // Class 2 has a part of what is served, class 1 has all of it. The attempt is therefore
        // that of class 1, and class 2 goes on with its own a+ without gaining b+.
        QTest::newRow("and as far as it came") << "1a+ 1b+ 2a+"
                                               << "a+ b+"
                                               << "a+"
                                               << "1a+ 1b+ 2a+";
        QTest::newRow("and holds the other's answers too") << "1b+ 2a+ 2b+"
                                                           << "b+"
                                                           << "a+ b+"
                                                           << "1b+ 2a+ 2b+";
        // The served a+ fits class 3 exactly and class 1 with one answer left over, so the row of
        // class 3 moves.
        QTest::newRow("the nearer of two moves") << "1a+ 1b+ 3a+"
                                                 << "a+"
                                                 << "a+"
                                                 << "1a+ 1b+ 2a+";
        QTest::newRow("its own went on elsewhere") << "1a+ 2a+ 2b+"
                                                   << "a+ b+ c+"
                                                   << "a+ b+ c+"
                                                   << "1a+ 2a+ 2b+ 2c+";
        // c+ fits no stored attempt: the unsent answer stays in class 1, and c+ is added to class
        // 2 as already sent.
        QTest::newRow("the service has another") << "1a+!"
                                                 << "c+"
                                                 << "c+"
                                                 << "1a+! 2c+";
        QTest::newRow("the service has none") << "1a+!"
                                              << ""
                                              << ""
                                              << "1a+!";
        // What is served belongs to an attempt that is complete here, so class 2 must start empty
        // instead of taking it up again.
        QTest::newRow("it is complete") << "1a+# 1b-#"
                                        << "a+ b-"
                                        << ""
                                        << "1a+# 1b-#";
    }
    void attemptIsTheSameInAllClasses()
    {
        QFETCH(QString, before);
        QFETCH(QString, served);
        QFETCH(QString, resumed);
        Store store(file());
        for (const QString& answer : before.split(' ')) {
            const Attempt activity{COURSE, ACTIVITY, answer.first(1).toInt()};
            QVERIFY(store.service.activityAnswerData(activity, {0, "x", answer[2] == '+', answer[1], 1}));
            // last_insert_rowid() names the connection's latest insert, so the answer has to be
            // the last row that activityAnswerData() inserts. A "#" sets Attempts to 1.
            QVERIFY(
                store.database.run({"UPDATE ActivityAnswerList SET Synced = :sent, Attempts = :number"
                                    " WHERE ActivityAnswerId = last_insert_rowid()",
                                    {{"sent", !answer.endsWith('!')}, {"number", answer.endsWith('#')}}}));
        }
        SavedAnswers saved{ACTIVITY, {}};
        for (const QString& answer : served.split(' ', Qt::SkipEmptyParts))
            saved.answers << QVariantMap{{"ID", answer.first(1)}, {"IsCorrect", answer[1] == '+'}};
        QStringList goesOnWith;
        // first() needs an entry even where no answers are resumed, so resumeActivity() has to
        // return one for the activity in that case too.
        const auto answers = store.service.resumeActivity({COURSE, ACTIVITY, 2}, {saved}).first().answers;
        for (const QVariant& answer : answers)
            goesOnWith << answer.toMap()["ID"].toString() +
                              (answer.toMap()["IsCorrect"].toBool() ? '+' : '-');
        QCOMPARE(goesOnWith.join(' '), resumed);
        const QStringList kept = store.rows("SELECT ClassroomID || QuestionID || iif(IsCorrect, '+', '-')"
                                            " || iif(Synced, '', '!') || iif(Attempts, '#', '')"
                                            " FROM ActivityAnswerList ORDER BY ActivityAnswerId");
        QTEST(kept.join(' '), "after");
    }

    // What was accepted at once may have been ended on another device since; a receipt that comes late says
    // nothing about the answers given after it.
    void acceptedAnswersAreNotHeldAgainstTheService()
    {
        Store store(file());
        const Attempt activity{COURSE, ACTIVITY, 1};
        store.play(1, "first attempt");
        const qint64 late = store.service.newestAnswer(activityTables(), activity);
        QVERIFY(store.service.completeActivityData(activity, {}));
        store.play(1, "one");
        store.play(1, "two");
        const qint64 newest = store.service.newestAnswer(activityTables(), activity);
        store.play(1, "three");
        store.play(2, "other class");
        // A receipt covers answers up to the id it was taken at. The late one reaches "first
        // attempt" alone; the next one adds "one" and "two", but neither "three", which is newer,
        // nor the other class.
        QVERIFY(store.service.markSent(activityTables(), late));
        QCOMPARE(store.rows("SELECT Answer FROM ActivityAnswerList WHERE Synced"),
                 QStringList{"first attempt"});
        QVERIFY(store.service.markSent(activityTables(), newest));
        QCOMPARE(store.rows("SELECT Answer FROM ActivityAnswerList WHERE Synced AND Attempts = 0"),
                 (QStringList{"one", "two"}));
    }

    void attemptResumesAfterRestart()
    {
        {
            Store store(file());
            store.play(1, "one");
            store.play(2, "other class");
            store.play(1, "two");
        }
        Store store(file());
        QStringList answers;
        QVERIFY(store.service.readActivityAnswers(
            {COURSE, ACTIVITY, 1}, [&](const QSqlQuery& row) { answers << row.value("Answer").toString(); }));
        QCOMPARE(answers, (QStringList{"one", "two"}));
    }

    void confirmedAnswersSurviveAKilledProcess()
    {
        for (int round = 0; round < 5; ++round) {
            const QString path = m_folder->filePath(QString("killed%1.db").arg(round));
            QProcess child;
            child.start(QCoreApplication::applicationFilePath(), {"--store-answers", path});
            // At most 199, and the child prints 200 lines, so the loop can reach it. The random
            // number varies the moment of the kill.
            const int enough = QRandomGenerator::global()->bounded(200);
            QByteArray confirmed;
            while (confirmed.count('\n') < enough && child.waitForReadyRead())
                confirmed += child.readAll();
            child.kill();
            child.waitForFinished();
            // What the child wrote before it died can still be read from the pipe and counts as
            // confirmed.
            confirmed += child.readAll();
            QVERIFY(confirmed.count('\n') >= enough);

            Store store(path);
            // One row more than confirmed is possible, when the kill falls between storing and
            // printing, hence no test for equality.
            const int stored = store.rows("SELECT QuestionIndex FROM ActivityAnswerList").size();
            QVERIFY2(stored >= confirmed.count('\n'),
                     qPrintable(QString("%1 confirmed, %2 stored").arg(confirmed.count('\n')).arg(stored)));
        }
    }

    // Of 300 answers in about ten pages. Whatever is lost, no row is made up, changed or doubled.
    void damagedStoreKeepsItsRows_data()
    {
        QTest::addColumn<QString>("file");     // the store or the journal that a killed program leaves
        QTest::addColumn<int>("place");        // from the end where it is less than 0
        QTest::addColumn<QByteArray>("bytes"); // none: the file ends there
        QTest::addColumn<int>("lost");
        const QByteArray byte("\3", 1);
        const QByteArray nothing(PAGE, '\0');
        // Finds where a text stands in a new store, taking its schema to lie as in the sample. The
        // Store is a temporary that closes at the end of its statement, so its pages are in the
        // main file before that is read.
        const auto inSchema = [](const QByteArray& text) {
            QTemporaryDir folder;
            Store(folder.filePath("new.db"));
            QFile file(folder.filePath("new.db"));
            return file.open(QFile::ReadOnly) ? int(file.readAll().indexOf(text)) : -1;
        };
        // Where a page of half the size would begin: 900 times the place of one row that lies behind.
        const int within = 20 * PAGE + PAGE / 2;
        // A leaf page lists the places of its rows from byte 8 on, as two-byte numbers with the
        // high byte first. The loop looks for a row that begins 1800 to 1930 bytes behind the
        // middle of the page: past the 900 * 2 = 1800 bytes to be written, and with at least 118
        // bytes left to the end.
        const auto manyPlacesOfOneRow = [&] {
            QFile file(m_sound.filePath("closed.db"));
            const QByteArray content = file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
            int place = 0;
            for (qsizetype at = within - PAGE / 2 + 8; at < within && (place < 1800 || place > 1930); at += 2)
                place = qFromBigEndian<quint16>(content.mid(at, 2).data()) - PAGE / 2;
            return QByteArray().append(char(place >> 8)).append(char(place)).repeated(900);
        };
        // Reads the two bytes by which that same page lists the place of one of its rows.
        const auto placeOf = [&](int row) {
            QFile file(m_sound.filePath("closed.db"));
            return file.open(QFile::ReadOnly) ? file.readAll().mid(20 * PAGE + 8 + 2 * row, 2) : QByteArray();
        };
        const int answers = 4 * PAGE; // the page that leads to those of the answers
        QTest::newRow("name of the format") << "" << 2 << byte << 0;
        QTest::newRow("size of the pages") << "" << 16 << byte << 0;
        QTest::newRow("written by a later format") << "" << 18 << byte << 0;
        QTest::newRow("read by a later format") << "" << 19 << byte << 0;
        // Numbers in the file header take four bytes, the high one first, so 31 and 47 are the low
        // bytes of theirs.
        QTest::newRow("number of pages") << "" << 31 << byte << 0;
        QTest::newRow("format of the tables") << "" << 47 << QByteArray("\5") << 0;
        QTest::newRow("name of a column") << "" << inSchema("IsCorrect BOOLEAN") << byte << 0;
        QTest::newRow("end of a column's name")
            << "" << inSchema("IsCorrect BOOLEAN") + 8 << QByteArray(" ") << 0;
        QTest::newRow("name of a column made two")
            << "" << inSchema("IsCorrect BOOLEAN") + 4 << QByteArray(",") << 0;
        QTest::newRow("name and type made one")
            << "" << inSchema("IsCorrect BOOLEAN") + 9 << QByteArray("_") << 0;
        QTest::newRow("name of an index") << "" << inSchema("sqlite_autoindex_ActivityAnswer") << byte << 0;
        QTest::newRow("name of a table") << "" << inSchema("ActivityAnswerList") << byte << 0;
        QTest::newRow("no schema") << "" << 0 << nothing << 0;
        QTest::newRow("way to the answers") << "" << answers + 4 << byte << 0;
        QTest::newRow("no way to the answers") << "" << answers << nothing << 0;
        // Starts three pages before the end, so the last page stays. A page holds about 40
        // answers, which allows for 2 * 40 = 80 lost.
        QTest::newRow("two pages gone") << "" << -3 * PAGE << nothing + nothing << 80;
        QTest::newRow("many places of one row") << "" << within << manyPlacesOfOneRow() << 40;
        // Entry 5 now points at row 9. Nothing leads to row 5 any more, the one loss allowed, and
        // row 9 is listed twice but must come back once.
        QTest::newRow("place of a later row") << "" << 20 * PAGE + 8 + 2 * 5 << placeOf(9) << 1;
        QTest::newRow("cut off") << "" << -PAGE << QByteArray() << 40;
        // The last page is gone and the one before it lacks its last 500 bytes, so two pages may
        // lose their rows.
        QTest::newRow("cut off within a page") << "" << -PAGE - 500 << QByteArray() << 80;
        QTest::newRow("no database") << "" << 0 << QByteArray(50 * PAGE, 'z') << 300;
        // The changed header no longer fits its checksum, and SQLite then ignores the whole
        // journal. Ten answers are in it alone, so a limit of 1 demands that its pages are read
        // all the same.
        QTest::newRow("start of the journal") << "-wal" << 20 << byte << 1;
        // The journal has a header of 32 bytes and 24 more before each page: 32 + 5 * 4120 + 200 =
        // 20832 is in the sixth entry, 176 bytes into its page.
        QTest::newRow("page in the journal") << "-wal" << 32 + 5 * (PAGE + 24) + 200 << byte << 1;
    }
    void damagedStoreKeepsItsRows()
    {
        QFETCH(QString, file);
        QFETCH(int, place);
        QFETCH(QByteArray, bytes);
        QFETCH(int, lost);
        const QString path = this->file();
        for (const char* part : {"", "-wal"}) {
            const QString source = (file.isEmpty() ? "closed.db" : "killed.db") + QString(part);
            // closed.db has no journal, so a part that does not exist is passed over.
            QVERIFY(!QFile::exists(m_sound.filePath(source)) ||
                    QFile::copy(m_sound.filePath(source), path + part));
        }
        QFile damaged(path + file);
        QVERIFY(damaged.open(QFile::ReadWrite));
        place += place < 0 ? int(damaged.size()) : 0;
        damaged.seek(place);
        QVERIFY(bytes.isEmpty() ? damaged.resize(place) : damaged.write(bytes) == bytes.size());
        damaged.close();

        Store store(path);
        const QStringList kept = store.rows(ANSWERS);
        QStringList before = m_answers;
        // Each row found is struck off the list, so one that was changed, made up or returned
        // twice finds no partner and fails.
        QVERIFY(std::ranges::all_of(kept, [&](const QString& row) { return before.removeOne(row); }));
        QVERIFY2(kept.size() >= 300 - lost, qPrintable(QString::number(kept.size())));
        QVERIFY(QFile::exists(path + ".bad"));
        store.play(1, "after");
        // The new answer needs an id above those of the rescued rows, or it would not come last.
        QCOMPARE(store.rows("SELECT Answer FROM ActivityAnswerList").last(), "after");
    }

    // It still looks like one of another table, which has fewer columns.
    void damagedRowLeavesTheOthersOfItsPageInTheirTable()
    {
        {
            Store store(file());
            for (int index = 0; index < 10; ++index) {
                store.play(1, "a");
                QVERIFY(store.service.completeActivityData({COURSE, ACTIVITY, 1}, {9, true}));
            }
            // One row of ten gets a value unlike the others. It must neither be dropped nor draw
            // its neighbours into SubmitActivityAnswer, so all ten are expected back.
            QVERIFY(store.database.run({"UPDATE CompleteActivity SET Retry = '?' WHERE Attempts = 5", {}}));
        }
        damageHeader(file());
        Store store(file());
        QVERIFY(QFile::exists(file() + ".bad"));
        QCOMPARE(store.rows("SELECT 1 FROM CompleteActivity").size(), 10);
        QCOMPARE(store.rows("SELECT * FROM SubmitActivityAnswer"), QStringList{});
    }

    // They cannot be written as they are.
    void columnsOfALaterReleaseCostNoRow_data()
    {
        QTest::addColumn<QString>("columns");
        QTest::addColumn<QString>("filled");
        // Hint has no default and may not be NULL, so an INSERT that does not name it fails on
        // this table.
        QTest::newRow("one that only it fills") << "Score INT(10), Hint INTEGER NOT NULL, Answer VARCHAR(40)"
                                                << "Hint";
        QTest::newRow("another type and order") << "Answer TEXT, Score INT(10)"
                                                << "Score";
    }
    void columnsOfALaterReleaseCostNoRow()
    {
        QFETCH(QString, columns);
        QFETCH(QString, filled);
        {
            Store store(file());
            // simplified() turns line breaks into single spaces so that replace() finds its text.
            // If the wording of the schema changes, replace() does nothing and reports no error.
            QString table = schema()[1].simplified();
            table.replace("Score INT(10), Answer VARCHAR(40)", columns);
            QVERIFY(store.database.run({"DROP TABLE ActivityAnswerList", {}}));
            QVERIFY(store.database.run({table, {}}));
            QVERIFY(
                store.database.run({"INSERT INTO ActivityAnswerList (UserName, CourseID, ActivityID, " +
                                        filled + ", Answer, QuestionID) VALUES ('ann', 7, 123, 5, 'a', 'Q')",
                                    {}}));
        }
        Store store(file());
        store.play(1, "after");
        QCOMPARE(store.rows("SELECT Answer FROM ActivityAnswerList"), QStringList({"a", "after"}));
    }

    // Two tables have as many columns.
    void typesSpeltOtherwiseLeaveRowsInTheirTable()
    {
        {
            Store store(file());
            const Attempt test{COURSE, TEST, 1};
            QVERIFY(store.service.completeTestData(test, {9, true}, {5, 20}));
            // Allows the next statement to change the text of the table definitions without
            // touching a row. The next opening then reads the new text.
            QVERIFY(store.database.run({"PRAGMA writable_schema = ON", {}}));
            QVERIFY(store.database.run({"UPDATE sqlite_master SET sql ="
                                        " replace(replace(sql, 'INTEGER(20)', 'INTEGER'), 'VARCHAR', 'TEXT')",
                                        {}}));
        }
        Store store(file());
        QCOMPARE(store.rows("SELECT TaskID FROM CompleteTestCollection"), QStringList{"9"});
        QCOMPARE(store.rows("SELECT * FROM ActivityAnswerList"), QStringList{});
    }

    // By another release or another SQLite.
    void storeMadeOtherwiseKeepsAllRows_data()
    {
        QTest::addColumn<QStringList>("changes");
        // SQLite cannot change the page size in WAL mode, and a new size takes effect only when
        // VACUUM rewrites the file, so the order of the three matters.
        const auto pagesOf = [](int size) {
            return QStringList{"PRAGMA journal_mode = DELETE", QString("PRAGMA page_size = %1").arg(size),
                               "VACUUM"};
        };
        const QString answers = "ALTER TABLE ActivityAnswerList ";
        QTest::newRow("small pages") << pagesOf(1024);
        QTest::newRow("large pages") << pagesOf(65536);
        // ADD COLUMN leaves stored rows as short as they were; the UPDATE writes them out with the
        // extra value.
        QTest::newRow("a column more") << QStringList{answers + "ADD COLUMN Hint TEXT DEFAULT 'none'",
                                                      "UPDATE ActivityAnswerList SET Hint = 'x'"};
        QTest::newRow("a column fewer") << QStringList{answers + "DROP COLUMN Synced"};
        QTest::newRow("a column fewer between others") << QStringList{answers + "DROP COLUMN Score"};
        QTest::newRow("another column in place of one")
            << QStringList{answers + "DROP COLUMN Synced", answers + "ADD COLUMN Hint TEXT",
                           "UPDATE ActivityAnswerList SET Hint = 'x'"};
    }
    void storeMadeOtherwiseKeepsAllRows()
    {
        QFETCH(QStringList, changes);
        QVERIFY(QFile::copy(m_sound.filePath("closed.db"), file()));
        {
            Store store(file());
            for (const QString& change : changes)
                QVERIFY(store.database.run({change, {}}));
        }
        const QString damaged = m_folder->filePath("damaged.db");
        QVERIFY(QFile::copy(file(), damaged));
        damageHeader(damaged);
        // The sound store must be adapted without a repair and the damaged copy with one, as the
        // .bad file tells. Both have to give the same rows.
        for (const QString& path : {file(), damaged}) {
            Store store(path);
            QCOMPARE(store.rows(ANSWERS), m_answers);
            store.play(1, "after");
            // Synced is read even where a change dropped it, so opening must have brought the
            // column back.
            QCOMPARE(store.rows("SELECT Answer, Synced FROM ActivityAnswerList").last(), "after 0");
            QCOMPARE(QFile::exists(path + ".bad"), path == damaged);
            // Copied while the store is open, as a kill would leave it: what was just rebuilt must
            // open again without another repair.
            for (const char* part : {"", "-wal"})
                QVERIFY(QFile::copy(path + part, path + ".killed" + part));
            QCOMPARE(Store(path + ".killed").rows(ANSWERS), store.rows(ANSWERS));
            QVERIFY(!QFile::exists(path + ".killed.bad"));
        }
    }

    // The file was whole when it was opened.
    void damageMetLaterIsRepairedAtOnce()
    {
        makeStore();
        Store store(file());
        damageMiddle();
        // Drops the pages that SQLite has cached, so that the query below reads the damaged file.
        QVERIFY(store.database.run({"PRAGMA shrink_memory", {}}));
        // 501 rows were stored. Fewer show that the damage hit answers; more than 400 show that
        // this same query already returned the rescued ones.
        const int kept = store.rows("SELECT Answer FROM ActivityAnswerList ORDER BY Answer").size();
        QVERIFY2(kept > 400 && kept < 501, qPrintable(QString::number(kept)));
        QVERIFY(QFile::exists(file() + ".bad"));
    }

    // Wherever a kill meets the repair, the next one finds all rows.
    void repairSurvivesKills()
    {
        makeDamagedStore();
        for (int round = 0; round < 12; ++round) {
            const QString path = m_folder->filePath(QString("killed%1.db").arg(round));
            QVERIFY(QFile::copy(file(), path));
            QProcess child;
            child.start(QCoreApplication::applicationFilePath(), {"--store-answers", path});
            QVERIFY(child.waitForStarted());
            child.waitForFinished(5 + 3 * round);
            child.kill();
            child.waitForFinished();
            // The child may have added answers of its own, so only those marked Old are compared.
            QCOMPARE(oldAnswersOf(path), oldAnswersOf(file()));
        }
        // Between its last two steps, the one moment without a store.
        QVERIFY(QFile::rename(file(), file() + ".repaired"));
        // A new empty store made here would give 0, so the file ending in .repaired has to be
        // found and put in place first.
        QVERIFY(oldAnswersOf(file()) > 400);
    }

    void repairThatFoundNoRoomLeavesTheStoreAsItIs()
    {
        makeDamagedStore();
        // A folder that is not empty stands where the repair needs its file, so it can neither be
        // opened as a file nor be removed in one step.
        QVERIFY(QDir().mkpath(file() + ".repair/full"));
        OfflineDataBase database(file());
        QVERIFY(!database.openConnection());
        QVERIFY(QDir(file() + ".repair").removeRecursively());
        Store store(file());
        QVERIFY(store.rows("SELECT 1 FROM ActivityAnswerList").size() > 400);
    }

    void storeThatCanOnlyBeReadGivesItsRows()
    {
        Store(file()).play(1, "a");
        // The rights are set for others too, because after seteuid() the process no longer owns
        // the folder or the file.
        QFile::setPermissions(m_folder->path(), QFile::Permissions(0x5555)); // read and enter
        QFile::setPermissions(file(), QFile::Permissions(0x4444));
        const bool isRoot = geteuid() == 0; // who may write everywhere
        if (isRoot)
            QCOMPARE(seteuid(65534), 0);
        QStringList answers;
        {
            Store store(file());
            answers = store.rows("SELECT Answer FROM ActivityAnswerList");
        }
        if (isRoot)
            QCOMPARE(seteuid(0), 0);
        // The rights come back before the comparison, since a failed QCOMPARE returns at once and
        // the folder could then not be deleted.
        QFile::setPermissions(m_folder->path(), QFile::Permissions(0x7700));
        QCOMPARE(answers, QStringList{"a"});
    }

    // No room for the journal's index when the student signs in, and some later.
    void storeThatCouldOnlyBeReadIsWrittenOnceThereIsRoom()
    {
        Store(file()).play(1, "before");
        // SQLite keeps the journal's index in a file of this name. The folder in its place blocks
        // writing, while reading still has to work.
        QVERIFY(QDir().mkdir(file() + "-shm"));
        Store store(file());
        QCOMPARE(store.rows("SELECT Answer FROM ActivityAnswerList"), QStringList{"before"});
        const Attempt activity{COURSE, ACTIVITY, 1};
        QVERIFY(!store.service.activityAnswerData(activity, {1, "too early", true, "Q", 2}));
        QVERIFY(QDir().rmdir(file() + "-shm"));
        QVERIFY(store.service.activityAnswerData(activity, {1, "in time", true, "Q", 3}));
        QCOMPARE(store.rows("SELECT Answer FROM ActivityAnswerList"),
                 (QStringList{"before", "too early", "in time"}));
    }

private:
    // In the count of free pages, which costs no row.
    static void damageHeader(const QString& path)
    {
        QFile bytes(path);
        // Byte 39 is the low one of the four that hold this count. A failed check returns from the
        // helper alone; the calling test goes on.
        QVERIFY(bytes.open(QFile::ReadWrite) && bytes.seek(39) && bytes.putChar('\3'));
    }

    // Opens the store to count, which may itself repair or otherwise change the files at this
    // path.
    static int oldAnswersOf(const QString& path)
    {
        Store store(path);
        return store.rows("SELECT 1 FROM ActivityAnswerList WHERE QuestionID = 'Old'").size();
    }

    // Stores 501 answers, 500 of them marked Old. They are all in the main file once store is
    // destroyed, where damageMiddle() can reach them.
    void makeStore()
    {
        Store store(file());
        for (int index = 0; index < 500; ++index)
            QVERIFY(store.service.activityAnswerData({COURSE, ACTIVITY, 1},
                                                     {0, QString(90, 'x'), false, "Old", index}));
        store.play(1, "last");
    }

    // Half the size need not be the start of a page. With 25 pages it is 102400 / 2 = 51200, or
    // 12.5 pages, so the write spoils half of the 13th page and half of the 14th. Tests therefore
    // have to allow for the rows of two pages.
    void damageMiddle()
    {
        QFile damaged(file());
        QVERIFY(damaged.open(QIODevice::ReadWrite));
        damaged.seek(damaged.size() / 2);
        damaged.write(QByteArray(PAGE, '\xff'));
    }

    void makeDamagedStore()
    {
        makeStore();
        damageMiddle();
    }

    QString file() const { return m_folder->filePath("store.db"); }

    static constexpr auto ANSWERS = "SELECT ActivityAnswerId, Answer, IsCorrect FROM ActivityAnswerList";
    QTemporaryDir m_sound;
    QStringList m_answers;
    std::unique_ptr<QTemporaryDir> m_folder;
};

int main(int argc, char** argv)
{
    QCoreApplication application(argc, argv);
    // Comes before the tests, since a child that ran them instead would start children of its own.
    if (argc == 3 && qstrcmp(argv[1], "--store-answers") == 0)
        return storeAnswersUntilKilled(argv[2]);
    ResultsStoreTest test;
    return QTest::qExec(&test, argc, argv);
}

#include "ResultsStoreTest.moc"
