/*
 * Plays the recording of a term and, once that has finished, the one of its description, from the
 * kept file or else straight from the host while a copy is fetched.
 */
#include "web/dictionary/Sounds.h"

namespace dictionary {

Sounds::Sounds(net::Network& network, sound::Player& player)
    : m_network(network)
    , m_player(player)
{
}

void Sounds::stop()
{
    if (m_playing) {
        // Disconnected first, so that a finished signal from stopping cannot start the
        // description.
        m_playing->disconnect(this);
        m_playing->stop();
    }
    m_playing = nullptr;
}

void Sounds::play(const TermFiles& files, const TermPointer& term, bool isOffline)
{
    playRecording(TermFile::TermRecording, files, term, isOffline);
}

void Sounds::playRecording(TermFile recording, const TermFiles& files, const TermPointer& term,
                           bool isOffline)
{
    stop();
    const auto path = files.localPath(recording, *term);
    if (!path)
        return;
    const bool isKept = files.exists(recording, *term);
    if (!isKept && isOffline)
        return;
    const QUrl address = files.remoteAddress(recording, *term);
    // A copy under way is left alone, and this recording is then only played.
    if (!isKept && !m_copy)
        m_copy =
            m_network.send(net::download(address, *path), [this](const net::Outcome&) { m_copy.reset(); });
    m_playing = m_player.play(isKept ? QUrl::fromLocalFile(*path) : address);
    if (!m_playing || recording != TermFile::TermRecording)
        return;
    // Files and term are captured by value, as the caller's may be gone by then.
    connect(m_playing, &sound::Playback::finished, this,
            [=, this] { playRecording(TermFile::DescriptionRecording, files, term, isOffline); });
}

} // namespace dictionary
