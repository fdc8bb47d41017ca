/*
 * Checks alarms, repeating timers and the current time, with the manual clock and with the
 * system's. An alarm lives as long as its handle, and a timer as long as its object, so both have
 * to be kept until they have run.
 */
#include "platform/amf/Amf.h"
#include "support/ManualClock.h"

#include <QTest>

class ClockTest : public QObject
{
    Q_OBJECT
private slots:
    void alarmsRunInOrderOfTheirTimes()
    {
        values::ManualClock clock;
        QStringList calls;
        const auto late = clock.callAfter(20, [&] { calls << "late"; });
        const auto early = clock.callAfter(10, [&] { calls << "early"; });
        // Due at 15 and so within the first step, but its handle is dropped before that.
        auto dropped = clock.callAfter(15, [&] { calls << "dropped"; });
        dropped.reset();
        // One short of the later alarm, which was set first and yet has to run second.
        clock.advance(19);
        QCOMPARE(calls, QStringList{"early"});
        clock.advance(1);
        QCOMPARE(calls, (QStringList{"early", "late"}));
    }

    // In memory, and read from a file.
    void timesStayWhenTheZoneIsCorrected()
    {
        // The zone belongs to the whole process and is put back at the end. An unset variable is
        // kept apart from an empty one.
        const auto usual = qEnvironmentVariableIsSet("TZ") ? std::optional(qgetenv("TZ")) : std::nullopt;
        const QScopeGuard restore([&] { usual ? qputenv("TZ", *usual) : qunsetenv("TZ"); });
        const values::SystemClock clock;
        // The sign in TZ is reversed: EAST-5 is five hours ahead of UTC, WEST+3 three hours
        // behind.
        qputenv("TZ", "EAST-5");
        const QDateTime taken = clock.now();
        const QDateTime kept = amf::decode(amf::encode(taken))->toDateTime();
        qputenv("TZ", "WEST+3");
        QCOMPARE(taken.offsetFromUtc(), 5 * 60 * 60); // shown as it was on the clock
        for (const QDateTime& time : {taken, kept}) {
            // A time that followed the zone would be off by the eight hours between the two, far
            // beyond the minute allowed.
            const qint64 passed = time.msecsTo(clock.now());
            QVERIFY2(passed >= 0 && passed < 60'000, qPrintable(QString::number(passed)));
        }
    }

    void failingCallbackEndsNeitherLoopNorTimer()
    {
        values::SystemClock clock;
        int calls = 0;
        // The exception of the first round must not get out into the event loop, and the second
        // round has to come all the same.
        values::Timer timer(
            clock,
            [&] {
                if (++calls == 1)
                    throw std::runtime_error("first time");
            },
            values::Timer::Repeat::Always);
        QTest::ignoreMessage(QtWarningMsg, "A handler failed: first time");
        timer.start(1);
        QTRY_VERIFY(calls > 1);
    }

    void timerMayBeDestroyedInItsOwnCallback_data()
    {
        QTest::addColumn<bool>("systemClock");
        QTest::newRow("manual") << false;
        QTest::newRow("system") << true;
    }

    void timerMayBeDestroyedInItsOwnCallback()
    {
        QFETCH(bool, systemClock);
        values::ManualClock manual;
        values::SystemClock system;
        // The cast gives both sides of the condition one type, the base class.
        values::Clock& clock = systemClock ? static_cast<values::Clock&>(system) : manual;
        int calls = 0;
        std::unique_ptr<values::Timer> timer;
        timer = std::make_unique<values::Timer>(
            clock,
            [&] {
                if (++calls == 3)
                    timer.reset();
            },
            values::Timer::Repeat::Always);
        timer->start(1);
        // Ten rounds would fit, but the third destroys the timer. With the system clock this step
        // does nothing, and the line below waits instead.
        manual.advance(10);
        QTRY_VERIFY(!timer);
        QCOMPARE(calls, 3);
    }
};

QTEST_GUILESS_MAIN(ClockTest)
#include "ClockTest.moc"
