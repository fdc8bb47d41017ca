/*
 * Plays sounds through Qt and turns its many reports into a single end. The subclasses translate
 * what QSoundEffect and QMediaPlayer report into move() and end() of the base, which keeps the
 * time limit and lets just the first end through. The connections that can lead to end() are
 * queued, so that no signal leaves before play() has returned.
 */
#include "platform/sound/SystemPlayback.h"

#include "platform/net/Address.h"
#include "platform/values/EventLoopEntry.h"

#include <QAudioOutput>

namespace sound {

static constexpr qint64 longestStandstill = 10'000;

SystemPlayback::SystemPlayback(values::Clock& clock, QObject* parent)
    : m_standstill(clock, [this] { end(End::Failed); })
{
    setParent(parent);
}

void SystemPlayback::expectSound()
{
    m_standstill.start(longestStandstill);
}

void SystemPlayback::stop()
{
    m_hasEnded = true;
    m_standstill.stop();
    deleteLater();
}

void SystemPlayback::end(End how)
{
    // Late reports stop here, such as an error that follows InvalidMedia. Since stop() runs before
    // the signal, a handler that calls back finds the playback ended.
    if (m_hasEnded)
        return;
    stop();
    values::fromEventLoop([&] { how == End::Finished ? emit finished() : emit failed(); });
}

void SystemPlayback::move()
{
    // Without this a late report would start the timer again after stop().
    if (m_hasEnded)
        return;
    m_hasBegun = true;
    m_standstill.start(longestStandstill);
}

EffectPlayback::EffectPlayback(const QUrl& source, double volume, values::Clock& clock, QObject* parent)
    : SystemPlayback(clock, parent)
{
    connect(&m_effect, &QSoundEffect::playingChanged, this, &EffectPlayback::update, Qt::QueuedConnection);
    connect(&m_effect, &QSoundEffect::statusChanged, this, &EffectPlayback::update, Qt::QueuedConnection);
    m_effect.setVolume(volume);
    m_effect.setSource(source);
    m_effect.play();
    expectSound();
}

// Asks for the present state, as a queued report may be out of date. The effect can count as
// playing before its samples are loaded, and not playing is the end only once move() has run.
void EffectPlayback::update()
{
    if (m_effect.status() == QSoundEffect::Error)
        end(End::Failed);
    else if (m_effect.isPlaying() && m_effect.isLoaded())
        move();
    else if (hasBegun())
        end(End::Finished);
}

MediaPlayback::MediaPlayback(const QUrl& source, double volume, net::Network& network, values::Clock& clock,
                             QObject* parent)
    : SystemPlayback(clock, parent)
{
    m_player.setAudioOutput(new QAudioOutput(&m_player));
    m_player.audioOutput()->setVolume(volume);
    connect(&m_player, &QMediaPlayer::mediaStatusChanged, this, &MediaPlayback::update, Qt::QueuedConnection);
    connect(&m_player, &QMediaPlayer::positionChanged, this, &MediaPlayback::move);
    connect(
        &m_player, &QMediaPlayer::errorOccurred, this, [this] { end(End::Failed); }, Qt::QueuedConnection);
    if (net::isWebAddress(source)) {
        fetch(source, network);
    } else {
        m_player.setSource(source);
        m_player.play();
        expectSound();
    }
}

void MediaPlayback::fetch(const QUrl& source, net::Network& network)
{
    // The handler may use this, because deleting the playback drops m_transfer and so cancels the
    // call.
    m_transfer = network.send(net::get(source), [this](const net::Outcome& outcome) {
        if (!outcome)
            return end(End::Failed);
        m_content.setData(outcome->body);
        m_content.open(QIODevice::ReadOnly);
        // The player does not own the buffer and reads from it while playing, so it must stay
        // open.
        m_player.setSourceDevice(&m_content);
        m_player.play();
        expectSound();
    });
}

void MediaPlayback::update(QMediaPlayer::MediaStatus status)
{
    if (status == QMediaPlayer::EndOfMedia)
        end(End::Finished);
    else if (status == QMediaPlayer::InvalidMedia)
        end(End::Failed);
}

} // namespace sound
