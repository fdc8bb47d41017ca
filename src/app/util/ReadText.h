#pragma once

#include "app/communication/FrameworkEvents.h"
#include "platform/net/Network.h"
#include "platform/sound/Player.h"

#include <QPointer>

namespace app {

// Reads texts aloud: a speech service turns them into sounds, the maker's own one for a signed-in student,
// otherwise an outside one. One text at a time; what comes while a sound plays is ignored.
class ReadText : public QObject
{
    Q_OBJECT

public:
    // Silent until it is given the network and the player.
    static ReadText& Instance();
    void connectTo(net::Network& network, sound::Player& player);

    static inline QString textToSpeechUrl;
    static inline QString lang = QStringLiteral("en-AU");
    static inline QString iSpeechLang = QStringLiteral("ukenglishfemale");
    // From the deployment's settings; without them the outside service is not used.
    static inline QString iSpeechServiceUrl;
    static inline QString iSpeechApiKey;

    void play(const QString& text);

signals:
    // In QA builds: a text could not be read.
    void serviceFailed(const app::ServiceErrorEvent& event);

private:
    void askService(const QString& text, const QString& token);
    void playAnswer(const QString& answer);
    void playFromOutside(const QString& text);
    QPointer<sound::Playback> start(const QUrl& address);
    void report();

    net::Network* m_network = nullptr;
    sound::Player* m_player = nullptr;
    net::Network::Transfer m_transfer;
    QPointer<sound::Playback> m_playback;
    ServiceErrorEvent m_last; // the request and its answer, for the report
};

} // namespace app
