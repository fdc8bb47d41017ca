/*
 * Runs a countdown while the student works offline, and asks for a new sign-in when it ends. The
 * running countdown is also the sign that the controller is armed, and goes together with an event
 * filter on the whole application, through which each press or touch starts the full length again.
 * activate() takes the time spent in the background off the length.
 */
#include "storage/OfflineTimeoutController.h"

#include "app/actions/SharedActions.h"
#include "app/actions/TestActions.h"
#include "app/logging/Log.h"
#include "platform/style/Texts.h"
#include "storage/OfflineActions.h"

#include <QCoreApplication>
#include <QEvent>

namespace storage {

static constexpr qint64 DEFAULT_OFFLINE_TIMEOUT_INTERVAL = 300'000;
static constexpr qint64 MINIMUM_OFFLINE_TIMEOUT_INTERVAL = 3'000;
// A countdown this short is over when the application comes back.
static constexpr qint64 MINIMUM_REACTIVATED_TIMEOUT_INTERVAL = 500;

OfflineTimeoutController::OfflineTimeoutController(values::Clock& clock)
    : m_clock(clock)
    , m_countdown(clock, [this] { expire(); })
{
}

void OfflineTimeoutController::registerLocalCommanderActions(app::Commander& commander)
{
    commander.registerAction(OfflineActions::ENABLE_OFFLINE_TIMEOUT, this, &OfflineTimeoutController::enable);
    commander.registerAction(OfflineActions::ACTIVATE_OFFLINE_TIMEOUT, this,
                             &OfflineTimeoutController::activate);
}

void OfflineTimeoutController::registerTestCommanderActions(app::Commander& commander)
{
    if (app::isQAEnvironment())
        commander.registerAction(app::TestActions::TEST_SHOW_OFFLINE_TIMEOUT, this,
                                 &OfflineTimeoutController::expireNow);
}

// "Not a number" fails the comparison and so gets the default, as 2,999 does, while 3,000 is taken
// as it is. The upper bound keeps a huge or infinite value within what qint64 can hold.
qint64 OfflineTimeoutController::fullLength() const
{
    return m_interval >= MINIMUM_OFFLINE_TIMEOUT_INTERVAL ? qint64(std::min(m_interval, 1e12))
                                                          : DEFAULT_OFFLINE_TIMEOUT_INTERVAL;
}

void OfflineTimeoutController::initTimeout(double interval, bool isOffline)
{
    // "Not a number" differs from itself, and so restarts the countdown each time.
    if (interval != m_interval) {
        m_interval = interval;
        if (m_countdown.isRunning())
            countDown(fullLength());
    }
    if (isOffline)
        enable(true);
}

void OfflineTimeoutController::enable(bool on)
{
    // Arming twice must not lengthen a countdown under way.
    if (on == m_countdown.isRunning())
        return;
    if (on) {
        qApp->installEventFilter(this);
        countDown(fullLength());
    } else {
        disarm();
    }
}

void OfflineTimeoutController::disarm()
{
    // The filter starts the countdown without asking whether one is running, so it has to go too,
    // or the next touch would arm the controller again.
    qApp->removeEventFilter(this);
    m_countdown.stop();
}

void OfflineTimeoutController::countDown(qint64 length)
{
    m_length = length;
    m_countdown.start(length);
}

bool OfflineTimeoutController::eventFilter(QObject*, QEvent* event)
{
    if (event->type() == QEvent::MouseButtonPress || event->type() == QEvent::TouchBegin)
        countDown(fullLength());
    return false;
}

void OfflineTimeoutController::expire()
{
    // Disarmed first, so that touches on the way to the sign-in start nothing, and a handler of
    // the command can arm again.
    disarm();
    runCommander(app::SharedActions::SHOW_RELOGIN, style::text("Your_session_timed_out"), m_username);
}

// The testers' way to the end of a countdown.
void OfflineTimeoutController::expireNow()
{
    if (m_countdown.isRunning())
        expire();
}

void OfflineTimeoutController::activate(bool isActivated, bool isOffline)
{
    // Taken out on every call, so that one absence is never counted twice.
    const QDateTime deactivated = std::exchange(m_deactivated, {});
    if (!isOffline || m_length == 0)
        return;
    if (!isActivated) {
        m_deactivated = m_clock.now();
        return;
    }
    if (!deactivated.isValid() || !m_countdown.isRunning())
        return;
    // A clock set back while away would give a negative time. With a length of 300,000 and 60,000
    // away, 240,000 are counted down anew; with 300,000 away it is over.
    const qint64 away = std::max<qint64>(0, deactivated.msecsTo(m_clock.now()));
    if (m_length <= MINIMUM_REACTIVATED_TIMEOUT_INTERVAL || away >= m_length)
        expire();
    else
        countDown(m_length - away);
}

void OfflineTimeoutController::cleanUp()
{
    disarm();
    ComponentBaseClass::cleanUp();
    // A length of 0 makes activate() do nothing until there is a new countdown.
    m_length = 0;
    m_interval = qQNaN();
    m_deactivated = {};
    m_username.clear();
}

} // namespace storage
