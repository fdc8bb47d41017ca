#pragma once

#include "platform/net/Network.h"
#include "platform/sound/Player.h"
#include "platform/values/Clock.h"

#include <QHash>

class QSoundEffect;

namespace sound {

// The device's loudspeaker. Sounds of the web come through our own network, with its rules on addresses and
// certificates. Without a sound device every sound ends at once.
class SystemPlayer : public Player
{
public:
    SystemPlayer(net::Network& network, values::Clock& clock);

    Playback* play(const QUrl& source, double volume = 1) override;

private:
    net::Network& m_network;
    values::Clock& m_clock;
    // One silent effect for each short sound keeps its samples loaded, so that a pressed button sounds at
    // once.
    QHash<QUrl, std::shared_ptr<QSoundEffect>> m_loaded;
    QObject m_playbacks; // their parent
};

} // namespace sound
