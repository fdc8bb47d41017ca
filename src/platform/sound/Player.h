#pragma once

#include <QObject>
#include <QUrl>

namespace sound {

// One sound that was started. It ends by itself with exactly one of the two signals, or silently by stop(),
// and is then deleted: keep it in a QPointer.
class Playback : public QObject
{
    Q_OBJECT
public:
    virtual void stop() = 0;
    // Whether anything can be heard already: loading takes its time.
    virtual bool hasBegun() const = 0;

signals:
    void finished();
    void failed();
};

// Plays sounds over one another. No signal arrives before play() has returned.
class Player
{
public:
    virtual ~Player() = default;
    // A built-in (qrc:), local or web address; the volume is 0 to 1.
    virtual Playback* play(const QUrl& source, double volume = 1) = 0;
};

// For runs that nobody hears: every sound ends at once.
class SilentPlayer : public Player
{
public:
    QList<QUrl> played;

    Playback* play(const QUrl& source, double volume = 1) override;
};

} // namespace sound
