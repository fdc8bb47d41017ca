#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "platform/values/Clock.h"

#include <QObject>

namespace storage {

// Asks a student who works offline to sign in again after a time without any touch.
class OfflineTimeoutController : public QObject, public app::ComponentBaseClass
{
    Q_OBJECT
public:
    explicit OfflineTimeoutController(values::Clock& clock);

    // In milliseconds; under three seconds, or not a number, counts as five minutes. Offline it also arms.
    void initTimeout(double interval, bool isOffline);

    const QString& username() const { return m_username; }
    void setUsername(const QString& user) { m_username = user; }

    void cleanUp() override;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;
    void registerTestCommanderActions(app::Commander& commander) override;
    bool eventFilter(QObject* receiver, QEvent* event) override;

private:
    void enable(bool on);
    void disarm();
    void activate(bool isActivated, bool isOffline);
    void countDown(qint64 length);
    void expire();
    void expireNow();
    qint64 fullLength() const;

    values::Clock& m_clock;
    values::Timer m_countdown;
    qint64 m_length = 0; // of the countdown under way; 0 until there was one
    double m_interval = qQNaN();
    QDateTime m_deactivated;
    QString m_username;
};

} // namespace storage
