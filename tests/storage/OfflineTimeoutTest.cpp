/*
 * Drives an OfflineTimeoutController by a clock that the tests move by hand, so minutes of idling
 * pass at once. init() builds a new bus and controller before each test; commands go in over the
 * bus or by direct calls, and a SHOW_RELOGIN that comes back is noted in m_requests. The countdown
 * tests look just before a request is due and again at that moment.
 */
#include "storage/OfflineTimeoutController.h"

#include "app/actions/TestActions.h"
#include "app/logging/LogMessage.h"
#include "storage/OfflineActions.h"
#include "support/ManualClock.h"

#include <QCoreApplication>
#include <QTest>

using namespace storage;

static constexpr int SECOND = 1000;

class OfflineTimeoutTest : public QObject
{
    Q_OBJECT
private slots:
    void init()
    {
        // One test object serves all tests, so old requests must go. m_clock runs on, and a test
        // may rely only on how far it advances it.
        m_requests.clear();
        m_bus = std::make_unique<app::Commander>();
        m_bus->registerAction("SHOW_RELOGIN", this, [this](const QVariantList& arguments) {
            m_requests << arguments.value(1).toString();
        });
        m_timeout = std::make_unique<OfflineTimeoutController>(m_clock);
        m_timeout->setCommander(m_bus.get());
        m_timeout->setUsername("ann");
    }

    void intervalHasAMinimum_data()
    {
        QTest::addColumn<double>("configured");
        QTest::addColumn<int>("expected");
        QTest::newRow("none") << 0.0 << 300'000;
        QTest::newRow("not a number") << qQNaN() << 300'000;
        QTest::newRow("too short") << 2999.0 << 300'000;
        QTest::newRow("shortest") << 3000.0 << 3000;
    }

    void intervalHasAMinimum()
    {
        QFETCH(double, configured);
        QFETCH(int, expected);
        m_timeout->initTimeout(configured, true);
        // For "too short", 2999 falls back to 300'000: nothing at 299'999 ms, the request at
        // 300'000.
        m_clock.advance(expected - 1);
        QCOMPARE(m_requests, QStringList());
        m_clock.advance(1);
        QCOMPARE(m_requests, QStringList{"ann"});
        touch();
        m_clock.advance(2 * expected);
        QCOMPARE(m_requests.size(), 1);
    }

    void touchStartsAnew()
    {
        enable(true);
        m_clock.advance(200 * SECOND);
        enable(true);
        // Moves the request from 300 s to 200 + 300 = 500 s after the first arming.
        touch();
        m_clock.advance(299 * SECOND);
        QCOMPARE(m_requests.size(), 0);
        m_clock.advance(SECOND);
        QCOMPARE(m_requests.size(), 1);
    }

    // The whole countdown starts again at the return, less the time away.
    void timeAwayCounts()
    {
        enable(true);
        m_clock.advance(100 * SECOND);
        activate(false);
        m_clock.advance(60 * SECOND);
        activate(true);
        // The 60 s away are taken off 300 s, so 240 s remain from the return; the 100 s before
        // leaving no longer count.
        m_clock.advance(239 * SECOND);
        QCOMPARE(m_requests.size(), 0);
        m_clock.advance(SECOND);
        QCOMPARE(m_requests.size(), 1);
    }

    void onlineActivationForgetsTheTimeAway()
    {
        enable(true);
        activate(false);
        m_clock.advance(60 * SECOND);
        m_bus->run(OfflineActions::ACTIVATE_OFFLINE_TIMEOUT, true, false);
        activate(true);
        m_clock.advance(239 * SECOND);
        QCOMPARE(m_requests.size(), 0);
        m_clock.advance(SECOND);
        QCOMPARE(m_requests.size(), 1);
    }

    void nothingComesAfterDisarmingOrCleanUp()
    {
        enable(true);
        enable(false);
        m_clock.advance(1000 * SECOND);
        enable(true);
        m_timeout->cleanUp();
        m_clock.advance(1000 * SECOND);
        QCOMPARE(m_requests.size(), 0);
    }

    void testersNeedNotWait()
    {
        const auto expire = [&] { m_bus->run(app::TestActions::TEST_SHOW_OFFLINE_TIMEOUT); };
        // A failed QCOMPARE returns at once, so the static flag is reset by a guard.
        const QScopeGuard release([] { app::LogMessage::qaEnvironment = false; });
        enable(true);
        expire();
        QCOMPARE(m_requests.size(), 0);
        app::LogMessage::qaEnvironment = true;
        // The new controller starts with the flag set and unarmed, which is why the next expire()
        // brings nothing.
        init();
        expire();
        QCOMPARE(m_requests.size(), 0);
        enable(true);
        expire();
        QCOMPARE(m_requests, QStringList{"ann"});
    }

private:
    void enable(bool on) { m_bus->run(OfflineActions::ENABLE_OFFLINE_TIMEOUT, on); }
    void activate(bool on) { m_bus->run(OfflineActions::ACTIVATE_OFFLINE_TIMEOUT, on, true); }
    void touch()
    {
        // sendEvent() delivers before it returns, and filters installed on the application see the
        // event whatever object receives it.
        QEvent press(QEvent::MouseButtonPress);
        QCoreApplication::sendEvent(this, &press);
    }

    values::ManualClock m_clock;
    QStringList m_requests;
    std::unique_ptr<app::Commander> m_bus;
    // Declared after the clock and the bus, so it is destroyed before them.
    std::unique_ptr<OfflineTimeoutController> m_timeout;
};

QTEST_GUILESS_MAIN(OfflineTimeoutTest)
#include "OfflineTimeoutTest.moc"
