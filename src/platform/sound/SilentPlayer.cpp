/*
 * Records each address and returns a playback whose queued end() emits finished() after play() has
 * returned.
 */
#include "platform/sound/Player.h"

namespace sound {

namespace {

class SilentPlayback : public Playback
{
public:
    SilentPlayback() { QMetaObject::invokeMethod(this, &SilentPlayback::end, Qt::QueuedConnection); }
    void stop() override
    {
        // The queued end() still runs before the deletion and would otherwise emit finished().
        blockSignals(true);
        deleteLater();
    }
    bool hasBegun() const override { return true; }

private:
    void end()
    {
        deleteLater();
        emit finished();
    }
};

} // namespace

Playback* SilentPlayer::play(const QUrl& source, double)
{
    played << source;
    return new SilentPlayback;
}

} // namespace sound
