/*
 * Plays short sounds from files and from a scripted network and watches how each playback ends. A
 * playback reports its end by one signal, finished or failed, and then deletes itself; one that is
 * stopped goes without a word. A pointer that turns null shows that it is gone, while the signal
 * spies outlive it and still hold their counts. The clock and the network move only when a test
 * says so.
 */
#include "platform/sound/SystemPlayer.h"
#include "platform/sound/SystemPlayback.h"
#include "support/ManualClock.h"
#include "support/ScriptedNetwork.h"

#include <QAudioDevice>
#include <QDataStream>
#include <QMediaDevices>
#include <QPointer>
#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>

// A tenth of a second of silence.
static QByteArray wav()
{
    constexpr quint32 rate = 8000;
    // 800 samples of two bytes each, 1600 in all.
    constexpr quint32 size = rate / 10 * 2;
    QByteArray bytes;
    QDataStream stream(&bytes, QIODevice::WriteOnly);
    // WAV files are little-endian, whereas QDataStream writes big-endian unless told otherwise.
    stream.setByteOrder(QDataStream::LittleEndian);
    stream.writeRawData("RIFF", 4);
    // Counts what follows this field: 36 more bytes of header and the samples, here 1636.
    stream << size + 36;
    stream.writeRawData("WAVEfmt ", 8);
    // The length of this block, then PCM, one channel, the samples and the bytes per second (8000
    // and 16,000), two bytes per sample, 16 bits.
    stream << quint32(16) << quint16(1) << quint16(1) << rate << rate * 2 << quint16(2) << quint16(16);
    stream.writeRawData("data", 4);
    stream << size;
    return bytes + QByteArray(size, 0);
}

class SystemPlayerTest : public QObject
{
    Q_OBJECT

    values::ManualClock m_clock;
    ScriptedNetwork m_network;

private slots:
    // With a loudspeaker or without one, as on a build machine.
    void everySoundEndsOnce_data()
    {
        QTest::addColumn<QString>("name");
        QTest::newRow("effect") << "short.wav";
        QTest::newRow("missing effect") << "missing.wav";
        QTest::newRow("missing sound") << "missing.mp3";
    }

    void everySoundEndsOnce()
    {
        QFETCH(QString, name);
        QTemporaryDir folder;
        QFile file(folder.filePath("short.wav"));
        QVERIFY(file.open(QIODevice::WriteOnly));
        file.write(wav());
        file.close();
        sound::SystemPlayer player(m_network, m_clock);
        // Only short.wav exists in the folder; the other names lead nowhere. The spies are
        // attached after this call, so a failure must not be reported inside play().
        const QPointer playback = player.play(QUrl::fromLocalFile(folder.filePath(name)), 0.5);
        QSignalSpy finished(playback, &sound::Playback::finished);
        QSignalSpy failed(playback, &sound::Playback::failed);
        QTRY_VERIFY(!playback);
        QCOMPARE(finished.count() + failed.count(), 1);
    }

    void soundsOfTheWebComeThroughTheNetwork_data()
    {
        QTest::addColumn<bool>("exists");
        QTest::newRow("missing") << false;
        QTest::newRow("found") << true;
    }

    void soundsOfTheWebComeThroughTheNetwork()
    {
        QFETCH(bool, exists);
        sound::SystemPlayer player(m_network, m_clock); // chooses the backend
        if (exists && QMediaDevices::defaultAudioOutput().isNull())
            QSKIP("This machine has no loudspeaker.");
        // Without a script the network has no such sound, and the playback has to fail.
        if (exists)
            m_network.script("https://example.org/speech.mp3", wav());
        const QPointer playback =
            new sound::MediaPlayback(QUrl("https://example.org/speech.mp3"), 1, m_network, m_clock, this);
        QSignalSpy finished(playback, &sound::Playback::finished);
        QSignalSpy failed(playback, &sound::Playback::failed);
        m_network.deliver();
        QTRY_VERIFY(!playback);
        QCOMPARE(finished.count(), exists ? 1 : 0);
        QCOMPARE(failed.count(), exists ? 0 : 1);
    }

    void nothingWaitsForeverForAnEnd()
    {
        const QPointer playback =
            new sound::MediaPlayback(QUrl("https://example.org/speech.mp3"), 1, m_network, m_clock, this);
        m_network.script("https://example.org/speech.mp3", wav());
        m_network.deliver();
        QSignalSpy failed(playback, &sound::Playback::failed);
        // The minute passes at one stroke, and the failure is expected before advance() returns.
        m_clock.advance(60'000);
        QCOMPARE(failed.count(), 1);
        QTRY_VERIFY(!playback);
    }

    void stoppingIsSilent()
    {
        // The player is a temporary and gone after this line, so the playback must not depend on
        // it.
        const QPointer playback = sound::SilentPlayer().play(QUrl("qrc:/x.wav"));
        QSignalSpy finished(playback, &sound::Playback::finished);
        playback->stop();
        QTRY_VERIFY(!playback);
        QCOMPARE(finished.count(), 0);
    }
};

QTEST_MAIN(SystemPlayerTest)
#include "SystemPlayerTest.moc"
