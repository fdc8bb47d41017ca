/*
 * Turns a text into a sound in one of two ways. With a service address and a user token,
 * askService() posts the text and playAnswer() later takes the sound's address out of the reply;
 * otherwise playFromOutside() builds an address that itself stands for the sound. Both end in
 * start(), which remembers the playback that play() checks. Until connectTo() has been called,
 * play() does nothing. The last request and its answer are kept in m_last for report().
 */
#include "app/util/ReadText.h"

#include "app/communication/RemoteSingleton.h"
#include "app/logging/Log.h"
#include "platform/net/Address.h"

#include <QRegularExpression>
#include <QUrlQuery>

namespace app {

ReadText& ReadText::Instance()
{
    static ReadText instance;
    return instance;
}

void ReadText::connectTo(net::Network& network, sound::Player& player)
{
    m_network = &network;
    m_player = &player;
}

void ReadText::play(const QString& text)
{
    // A sound that has not begun, or that broke off, does not keep the next one waiting.
    if (!m_network || (m_playback && m_playback->hasBegun()))
        return;
    const QString token = RemoteSingleton::instance().userToken();
    if (textToSpeechUrl.isEmpty() || token.isEmpty())
        playFromOutside(text);
    else
        askService(text, token);
}

void ReadText::askService(const QString& text, const QString& token)
{
    m_last.requestString = QStringLiteral("speech: %1, culturecode: %2").arg(text, lang);
    const net::FormFields fields{{"speech", text}, {"culturecode", lang}, {"userToken", token}};
    m_transfer = m_network->send(net::postForm(QUrl(textToSpeechUrl + "/GetTextToSpeech"), fields),
                                 [this](const net::Outcome& outcome) {
                                     // A reply of any content goes to playAnswer(); only a failed
                                     // request is noted as a missing service.
                                     if (outcome)
                                         return playAnswer(QString::fromUtf8(outcome->body));
                                     m_last.responseString = QStringLiteral("Service missing 404");
                                     report();
                                 });
}

void ReadText::playAnswer(const QString& answer)
{
    static const QRegularExpression soundPath(QStringLiteral("<SoundFilePath>(.*)</SoundFilePath>"));
    m_last.responseString = answer;
    const QRegularExpressionMatch match = soundPath.match(answer);
    // Without the tags the whole answer is reported, as it may hold the service's own message.
    if (!match.hasMatch())
        return report();
    const QString address = match.captured(1);
    if (!address.contains(".mp3"))
        return;
    // From here on a report shows the sound's address instead of the whole answer.
    m_last.responseString = address;
    const auto fail = [this] {
        m_last.responseString += QStringLiteral(" Sound File is missing");
        report();
    };
    // An answer must not make the program open files of the device.
    const QUrl url(address);
    if (!net::isWebAddress(url))
        return fail();
    // A sound that fails later is reported in the same way as an address that was refused.
    connect(start(url), &sound::Playback::failed, this, fail);
}

void ReadText::playFromOutside(const QString& text)
{
    if (iSpeechServiceUrl.isEmpty() || iSpeechApiKey.isEmpty())
        return;
    QUrlQuery query;
    query.setQueryItems({{"apikey", iSpeechApiKey},
                         {"action", "convert"},
                         {"text", QString::fromLatin1(QUrl::toPercentEncoding(text))},
                         {"format", "mp3"},
                         {"voice", iSpeechLang}});
    QUrl url(iSpeechServiceUrl);
    url.setQuery(query);
    start(url);
}

// The QPointer becomes null when the playback is deleted, so play() does not touch a dead object.
QPointer<sound::Playback> ReadText::start(const QUrl& address)
{
    m_playback = m_player->play(address);
    return m_playback;
}

void ReadText::report()
{
    if (isQAEnvironment())
        emit serviceFailed(m_last);
}

} // namespace app
