#pragma once

#include "platform/net/Network.h"
#include "platform/sound/Player.h"
#include "web/dictionary/TermFiles.h"

#include <QPointer>

namespace dictionary {

// Speaks a term and then its description, one recording at a time. Recordings that the device does not have
// come from the school's host, and a copy is kept.
class Sounds : public QObject
{
public:
    Sounds(net::Network& network, sound::Player& player);
    ~Sounds() override { stop(); }

    // Takes the place of what is being said.
    void play(const TermFiles& files, const TermPointer& term, bool isOffline);
    void stop();

private:
    void playRecording(TermFile recording, const TermFiles& files, const TermPointer& term, bool isOffline);

    net::Network& m_network;
    sound::Player& m_player;
    QPointer<sound::Playback> m_playing;
    net::Network::Transfer m_copy; // one at a time
};

} // namespace dictionary
