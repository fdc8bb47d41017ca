/*
 * Checks how a text is turned into speech: the reader asks a service for the address of a sound
 * file and hands that address to a player, or builds the address of an outside service itself. The
 * network is scripted and the player is held by the test, so each step happens only when the test
 * triggers it. The reader is a single shared instance with static settings, so init connects it to
 * a fresh network before each test and cleanup cuts the connection to its failure signal.
 */
#include "app/util/ReadText.h"
#include "app/communication/RemoteSingleton.h"
#include "app/logging/LogMessage.h"
#include "support/ScriptedNetwork.h"

#include <QtTest>

using namespace app;

// A player whose sounds begin and end when the test says so.
class HeldPlayer : public sound::Player
{
public:
    class Held : public sound::Playback
    {
    public:
        bool isPlaying = false;
        // Deleting itself turns the player's current pointer to null, so cleanup may delete that
        // pointer again without harm.
        void stop() override { delete this; }
        bool hasBegun() const override { return isPlaying; }
    };

    QList<QUrl> played;
    QPointer<Held> current;

    // The playback has no parent. It lives until stop, breakOff or cleanup deletes it.
    sound::Playback* play(const QUrl& source, double) override
    {
        played << source;
        return current = new Held;
    }
    // Needs a running playback, since current is used without a check. The signal goes out first,
    // while the sender still exists.
    void breakOff()
    {
        emit current->failed();
        delete current;
    }
};

class ReadTextTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup();

    void answersOfTheService_data();
    void answersOfTheService();
    void onlyWhileASoundPlaysTheNextIsRefused();
    void outsideServiceGetsTheWholeText();

private:
    std::unique_ptr<ScriptedNetwork> m_network;
    HeldPlayer m_player;
    QStringList m_reports;
};

void ReadTextTest::init()
{
    m_network = std::make_unique<ScriptedNetwork>();
    m_player.played.clear();
    m_reports.clear();
    ReadText& reader = ReadText::Instance();
    reader.connectTo(*m_network, m_player);
    connect(&reader, &ReadText::serviceFailed, this, [this](const ServiceErrorEvent& event) {
        // One report adds two entries, the request at 0 and the response at 1, which is why the
        // tests look at value(1).
        m_reports << event.requestString << event.responseString;
    });
    ReadText::textToSpeechUrl = "https://speech";
    RemoteSingleton::instance().setUserToken("secret");
    LogMessage::qaEnvironment = true;
}

void ReadTextTest::cleanup()
{
    delete m_player.current;
    // The reader outlives each test. Without this, the connection made by the next init would come
    // on top of the old one and each failure would be noted twice.
    ReadText::Instance().disconnect(this);
    LogMessage::qaEnvironment = false;
}

void ReadTextTest::answersOfTheService_data()
{
    QTest::addColumn<QString>("answer");
    QTest::addColumn<QString>("played");
    QTest::addColumn<QString>("reported");
    const auto path = [](const QString& address) {
        return "<r>\n<SoundFilePath>" + address + "</SoundFilePath></r>";
    };
    QTest::newRow("sound") << path("https://host/a.mp3") << "https://host/a.mp3"
                           << "";
    // A file that is not an mp3 is neither played nor reported, whereas an answer without an
    // address is reported in full.
    QTest::newRow("another kind of file") << path("https://host/a.wav") << ""
                                          << "";
    QTest::newRow("no address") << "<r/>"
                                << ""
                                << "<r/>";
    QTest::newRow("a file of the device") << path("file:///a.mp3") << ""
                                          << "file:///a.mp3 Sound File is missing";
}

void ReadTextTest::answersOfTheService()
{
    QFETCH(QString, answer);
    QFETCH(QString, played);
    QFETCH(QString, reported);
    ReadText::Instance().play("Two & two");
    QCOMPARE(m_network->requests.at(0).url.toString(), "https://speech/GetTextToSpeech");
    m_network->answer(0, net::Answer{.body = answer.toUtf8()});
    // An empty column means that nothing was played. A list holding one empty address would not
    // equal the empty list.
    QCOMPARE(m_player.played, played.isEmpty() ? QList<QUrl>() : QList<QUrl>{played});
    // Without a report value(1) is an empty string, so the empty column also fits the case of no
    // report.
    QCOMPARE(m_reports.value(1), reported);
    QVERIFY(!m_reports.join(' ').contains("secret"));
}

void ReadTextTest::onlyWhileASoundPlaysTheNextIsRefused()
{
    const QByteArray answer = "<SoundFilePath>https://host/a.mp3</SoundFilePath>";
    ReadText& reader = ReadText::Instance();
    reader.play("one");
    m_network->answer(0, net::Answer{.body = answer});
    // A new playback starts as not yet begun, so the test marks it as playing before it asks for
    // the second text.
    m_player.current->isPlaying = true;
    reader.play("two");
    QCOMPARE(m_network->requests.size(), 1);
    m_player.breakOff();
    QCOMPARE(m_reports.value(1), "https://host/a.mp3 Sound File is missing");
    reader.play("three");
    QCOMPARE(m_network->requests.size(), 2);
}

void ReadTextTest::outsideServiceGetsTheWholeText()
{
    // An empty token leads away from the usual service. Without an outside address and key the
    // first text then stays silent.
    RemoteSingleton::instance().setUserToken({});
    ReadText::Instance().play("no key, no sound");
    QVERIFY(m_player.played.isEmpty());
    ReadText::iSpeechServiceUrl = "https://outside/api/rest";
    ReadText::iSpeechApiKey = "key";
    // The ampersand and the hash must arrive as %26 and %23, or the first would end the text
    // parameter and the second would start a fragment.
    ReadText::Instance().play("a & b#c");
    QCOMPARE(m_player.played.value(0).toString(QUrl::FullyEncoded),
             "https://outside/api/"
             "rest?apikey=key&action=convert&text=a%20%26%20b%23c&format=mp3&voice=ukenglishfemale");
}

QTEST_GUILESS_MAIN(ReadTextTest)
#include "ReadTextTest.moc"
