/*
 * Chooses a playback for each address: silent without a device, an effect for local .wav files, a
 * media player for the rest. The latter two belong to m_playbacks and go when the player goes.
 */
#include "platform/sound/SystemPlayer.h"

#include "platform/net/Address.h"
#include "platform/sound/SystemPlayback.h"

#include <QAudioDevice>
#include <QMediaDevices>

namespace sound {

SystemPlayer::SystemPlayer(net::Network& network, values::Clock& clock)
    : m_network(network)
    , m_clock(clock)
{
    // Of Qt's two backends the one that brings its decoders along.
    if (!qEnvironmentVariableIsSet("QT_MEDIA_BACKEND"))
        qputenv("QT_MEDIA_BACKEND", "ffmpeg");
}

Playback* SystemPlayer::play(const QUrl& source, double volume)
{
    // The silent playback has no parent and deletes itself, so the temporary player may go at
    // once.
    if (QMediaDevices::defaultAudioOutput().isNull())
        return SilentPlayer().play(source);
    const bool isShort = source.path().endsWith(".wav") && !net::isWebAddress(source);
    if (!isShort)
        return new MediaPlayback(source, volume, m_network, m_clock, &m_playbacks);
    auto& loaded = m_loaded[source];
    if (!loaded) {
        loaded = std::make_shared<QSoundEffect>();
        loaded->setSource(source);
    }
    return new EffectPlayback(source, volume, m_clock, &m_playbacks);
}

} // namespace sound
