/*
 * Checks the logging side of the program: errors and usage reports that reach analytics, the
 * tracker that keeps messages and stores them in a file, the search in a log, the trace and the
 * seeded random numbers. A noting client takes the place of the analytics service and turns each
 * call into one line of text, so a test compares whole lists of strings. The current client, the
 * QA flag and the trace switch are shared by the whole process: init sets the first two anew
 * before each test, and the trace test turns its switch off itself.
 */
#include "app/actions/FlurryActions.h"
#include "app/logging/AnalyticsClient.h"
#include "app/logging/ErrorTracker.h"
#include "app/logging/Log.h"
#include "app/logging/UsageReportManager.h"
#include "app/util/Annunciator.h"
#include "app/util/RandomNumberGenerator.h"
#include "app/util/Trace.h"
#include "platform/values/EventLoopEntry.h"
#include "support/ManualClock.h"

#include <QtTest>

using namespace app;

// Writes each call as one line, its parameters in the order of their names.
class NotingClient : public AnalyticsClient
{
public:
    QStringList calls;

    void logEvent(const QString& name, const QVariantMap& parameters) override
    {
        note("event", name, parameters);
    }
    void startTimedEvent(const QString& name, const QVariantMap& parameters) override
    {
        note("start", name, parameters);
    }
    void endTimedEvent(const QString& name, const QVariantMap& parameters) override
    {
        note("end", name, parameters);
    }

private:
    // QVariantMap iterates in key order, whatever the order of insertion, so the expected lines
    // are stable: the detail alias=a and the QA flag give "event Failed alias=a isQA=true".
    void note(const QString& kind, const QString& name, const QVariantMap& parameters)
    {
        QStringList words{kind, name};
        for (auto parameter = parameters.begin(); parameter != parameters.end(); ++parameter)
            words << parameter.key() + '=' + parameter->toString();
        calls << words.join(' ');
    }
};

class LoggingTest : public QObject
{
    Q_OBJECT

private slots:
    void theTraceIsAnnouncedOnceSwitchedOn();
    void init();
    // The current client is a plain pointer to a member of this object, so it is taken back after
    // each test.
    void cleanup() { AnalyticsClient::setCurrent(nullptr); }

    void errorAlwaysTellsAnalytics();
    void trackerKeepsWhatIsSwitchedOn();
    void halfTypedSearchMatchesNothing_data();
    void halfTypedSearchMatchesNothing();
    void usageEvents_data();
    void usageEvents();
    void cleanUpEndsRunningPeriods();
    void chanceIsTheSameInEveryRun();

private:
    NotingClient m_client;
};

void LoggingTest::init()
{
    m_client.calls.clear();
    AnalyticsClient::setCurrent(&m_client);
    LogMessage::qaEnvironment = false;
}

void LoggingTest::errorAlwaysTellsAnalytics()
{
    warn("only for testers");
    error("No file to download.");
    // The list has one entry, which also shows that the warning before it did not reach analytics.
    QCOMPARE(m_client.calls, QStringList{"event 1 errorMessage=No file to download. isQA=false"});
}

void LoggingTest::trackerKeepsWhatIsSwitchedOn()
{
    LogMessage::qaEnvironment = true;
    QTemporaryDir folder;
    // A fixed clock makes the stamp predictable: 4 milliseconds are padded to ".004".
    const values::ManualClock clock(QDateTime(QDate(2026, 1, 5), QTime(7, 8, 9, 4)));
    const QString first = "[2026-01-05 07:08:09.004] [WARN] first";
    {
        // The block destroys this tracker before the next one reads the same folder.
        ErrorTracker tracker(folder.path() + '/', clock);
        tracker.setAllowWrite(true);
        warn("silent");
        tracker.setShown(LogLevel::Warn, true);
        warn("first");
        debug("silent");
        const auto fail = [] { throw std::runtime_error("no such page"); };
        // The exception is caught inside fromEventLoop and logged as an error. That level is not
        // shown yet, so the messages still hold the first warning alone.
        values::fromEventLoop(fail);
        QCOMPARE(tracker.messages(), "\r" + first + "\r");
        // Writing stops before the second failure, so that failure appears in the messages but not
        // in the file. The next tracker therefore finds only the first warning.
        tracker.setAllowWrite(false);
        tracker.setShown(LogLevel::Error, true);
        values::fromEventLoop(fail);
        QVERIFY(tracker.messages().endsWith("[ERROR] Error\nno such page\n\n\r"));
    }
    warn("nobody listens");
    ErrorTracker next(folder.path() + '/', clock);
    QCOMPARE(next.messages(), first + "\n\r");
    next.clearMessage();
    QVERIFY(QFile::exists(folder.filePath("log.txt"))); // writing is not allowed
    next.setAllowWrite(true);
    next.clearMessage();
    QVERIFY(!QFile::exists(folder.filePath("log.txt")));
}

void LoggingTest::halfTypedSearchMatchesNothing_data()
{
    QTest::addColumn<QString>("search");
    QTest::addColumn<int>("position");
    QTest::newRow("word") << "lost" << 5;
    QTest::newRow("pattern") << "l.s" << 5;
    // The open bracket makes the pattern invalid, which counts as no match. The dot in the row
    // above does work as a pattern: "l.s" finds "los" at 5.
    QTest::newRow("half a pattern") << "(lost" << -1;
    QTest::newRow("not there") << "found" << -1;
    QTest::newRow("nothing") << "" << -1;
}

void LoggingTest::halfTypedSearchMatchesNothing()
{
    QFETCH(QString, search);
    QTEST(int(findInLog("Call lost", search)), "position");
}

void LoggingTest::usageEvents_data()
{
    QTest::addColumn<QString>("action");
    // Each inner list holds the arguments of one run of the action. The runs of a row share one
    // reporter, so what an earlier run started still counts in a later one.
    QTest::addColumn<QList<QVariantList>>("runs");
    QTest::addColumn<QStringList>("calls");
    using Runs = QList<QVariantList>;
    QTest::newRow("usage") << FlurryActions::LOG_USAGE.name() << Runs{{"Search"}}
                           << QStringList{"event Search isQA=true"};
    QTest::newRow("error with a text") << FlurryActions::LOG_ERROR.name() << Runs{{"Failed", "Why"}}
                                       << QStringList{"event Failed errorMsg=Why isQA=true"};
    QTest::newRow("error with details")
        << FlurryActions::LOG_ERROR.name() << Runs{{"Failed", QVariantMap{{"alias", "a"}}}}
        << QStringList{"event Failed alias=a isQA=true"};
    // A second start of P and a second end of P add no call, while Q is ended although it was
    // never started here.
    QTest::newRow("period") << FlurryActions::LOG_PERIOD.name()
                            << Runs{{"P", true}, {"P", true}, {"P", false}, {"P", false}, {"Q", false}}
                            << QStringList{"start P isQA=true", "end P isQA=true", "end Q isQA=true"};
    // With parameters the start is passed on even though P is already running.
    QTest::newRow("period with parameters")
        << FlurryActions::LOG_PERIOD.name() << Runs{{"P", true}, {"P", true, QVariantMap{{"a", 1}}}}
        << QStringList{"start P isQA=true", "start P a=1 isQA=true"};
}

void LoggingTest::usageEvents()
{
    QFETCH(QString, action);
    QFETCH(QList<QVariantList>, runs);
    Commander bus;
    UsageReportManager reporter;
    reporter.setIsQAEvnironment(true);
    reporter.setCommander(&bus);
    for (const QVariantList& arguments : runs)
        bus.run(action, arguments);
    QTEST(m_client.calls, "calls");
}

void LoggingTest::cleanUpEndsRunningPeriods()
{
    Commander bus;
    UsageReportManager reporter;
    reporter.setCommander(&bus);
    bus.run(FlurryActions::LOG_PERIOD, "P", true);
    bus.run(FlurryActions::LOG_PERIOD, "Q", false);
    // Drops the start of P and the end of Q, so that only the calls of cleanUp are compared. The
    // second cleanUp must find nothing left to end.
    m_client.calls.clear();
    reporter.cleanUp();
    reporter.cleanUp();
    QCOMPARE(m_client.calls, QStringList{"end P"});
}

void LoggingTest::chanceIsTheSameInEveryRun()
{
    RandomNumberGenerator::setSeed(0);
    QCOMPARE(RandomNumberGenerator::randomNumber(), 1 / 16384.0);
    QCOMPARE(RandomNumberGenerator::randomNumber(), 15575 / 16384.0);
    // The range holds 16384 numbers, as many as the denominator of the two fractions above.
    QCOMPARE(RandomNumberGenerator::integer(0, 16383), 2855);
    // Bounds in the wrong order are pinned as well: 7 to 6 gives 0, and 5 to 2 gives 5 or 6.
    QCOMPARE(RandomNumberGenerator::integer(7, 6), 0);
    const int turned = RandomNumberGenerator::integer(5, 2);
    QVERIFY(turned == 5 || turned == 6);
}

void LoggingTest::theTraceIsAnnouncedOnceSwitchedOn()
{
    QSignalSpy announced(&Annunciator::instance(), &Annunciator::annunciated);
    Trace::log("unheard");
    Trace::traceEnable = true;
    Trace::log("coins: ", 3);
    // Switched off before the checks, because a failing check returns at once and would leave the
    // trace on for the following tests.
    Trace::traceEnable = false;
    QCOMPARE(announced.size(), 1);
    QVERIFY(announced[0][0].toString().endsWith(" coins: 3"));
    QCOMPARE(announced[0][1].toBool(), true);
}

QTEST_GUILESS_MAIN(LoggingTest)
#include "LoggingTest.moc"
