#pragma once

#include "platform/net/Network.h"
#include "platform/sound/Player.h"
#include "platform/values/Clock.h"

#include <QBuffer>
#include <QMediaPlayer>
#include <QSoundEffect>

class QAudioOutput;

namespace sound {

// What both kinds of playback share: a single end, and a limit on standing still, since a device without
// sound, or one whose sound system hangs, never reports the end.
class SystemPlayback : public Playback
{
public:
    SystemPlayback(values::Clock& clock, QObject* parent);

    void stop() override;
    bool hasBegun() const override { return m_hasBegun; }

protected:
    enum class End { Finished, Failed };
    void expectSound(); // everything is loaded: from now on it must move
    void move();        // the sound goes on
    void end(End how);

private:
    bool m_hasBegun = false;
    bool m_hasEnded = false;
    values::Timer m_standstill;
};

// A short uncompressed sound, whose samples stay loaded.
class EffectPlayback : public SystemPlayback
{
public:
    EffectPlayback(const QUrl& source, double volume, values::Clock& clock, QObject* parent);

private:
    void update();

    QSoundEffect m_effect;
};

// Any other sound, fetched first when it lies in the web.
class MediaPlayback : public SystemPlayback
{
public:
    MediaPlayback(const QUrl& source, double volume, net::Network& network, values::Clock& clock,
                  QObject* parent);

private:
    void fetch(const QUrl& source, net::Network& network);
    void update(QMediaPlayer::MediaStatus status);

    net::Network::Transfer m_transfer;
    QBuffer m_content;
    QMediaPlayer m_player;
};

} // namespace sound
