#include "platform/net/HttpNetwork.h"
#include "support/CannedServer.h"
#include "support/ManualClock.h"

#include <QTemporaryDir>
#include <QTest>

using Kind = Error::Kind;

class HttpNetworkTest : public QObject
{
    Q_OBJECT

    values::ManualClock m_clock;

    net::Outcome outcomeOf(const net::Request& request, net::PlainHttp plainHttp = net::PlainHttp::ToLoopback)
    {
        net::HttpNetwork network(m_clock, plainHttp);
        std::optional<net::Outcome> outcome;
        const auto transfer = network.send(request, [&](const net::Outcome& given) { outcome = given; });
        if (outcome)
            qFatal("answered inside send()");
        [&] { QTRY_VERIFY(outcome); }();
        return *outcome;
    }

private slots:
    void failures_data()
    {
        QTest::addColumn<QByteArray>("answer");
        QTest::addColumn<Kind>("kind");
        QTest::addColumn<int>("status");
        QTest::newRow("missing") << QByteArray("HTTP/1.1 404 No\r\nContent-Length: 4\r\n\r\ngone")
                                 << Kind::NotFound << 404;
        QTest::newRow("server error")
            << QByteArray("HTTP/1.1 503 No\r\nContent-Length: 0\r\n\r\n") << Kind::Unavailable << 503;
        QTest::newRow("shorter than announced")
            << QByteArray("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhalf") << Kind::Damaged << 0;
        QTest::newRow("cut off in a chunk")
            << QByteArray("HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n8\r\nhalf") << Kind::Damaged
            << 0;
        QTest::newRow("cut off before the first chunk")
            << QByteArray("HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n") << Kind::Damaged << 0;
        QTest::newRow("no content") << QByteArray("HTTP/1.1 204 No\r\n\r\n") << Kind::Damaged << 0;
        QTest::newRow("a part") << QByteArray("HTTP/1.1 206 Part\r\nContent-Length: 4\r\n\r\npart")
                                << Kind::Damaged << 0;
        QTest::newRow("packed")
            << QByteArray("HTTP/1.1 200 OK\r\nContent-Encoding: gzip\r\nContent-Length: 4\r\n\r\nxxxx")
            << Kind::Damaged << 0;
        QTest::newRow("closed without an answer") << QByteArray() << Kind::Unavailable << 0;
        QTest::newRow("sent on to nowhere")
            << QByteArray("HTTP/1.1 302 Go\r\nContent-Length: 0\r\n\r\n") << Kind::Refused << 0;
        QTest::newRow("sent on in a circle")
            << QByteArray("HTTP/1.1 302 Go\r\nLocation: /\r\nContent-Length: 0\r\n\r\n") << Kind::Refused
            << 0;
        QTest::newRow("sent on to a file") << QByteArray("HTTP/1.1 302 Go\r\nLocation: file:///etc/passwd\r\n"
                                                         "Content-Length: 0\r\n\r\n")
                                           << Kind::Refused << 0;
        QTest::newRow("sent on to plain http")
            << QByteArray("HTTP/1.1 302 Go\r\nLocation: http://example.org/\r\nContent-Length: 0\r\n\r\n")
            << Kind::Refused << 0;
    }

    void failures()
    {
        QFETCH(QByteArray, answer);
        CannedServer server(answer);
        QTemporaryDir folder;
        for (const QString& file : {QString(), folder.filePath("new/file")}) {
            const auto outcome = outcomeOf(net::download(server.url("/?token=secret"), file));
            QVERIFY(!outcome);
            QTEST(outcome.error().kind, "kind");
            QTEST(outcome.error().status, "status");
            QVERIFY(!outcome.error().message.contains("secret"));
            QVERIFY(!QFile::exists(file));
        }
    }

    void unsafeAddresses_data()
    {
        QTest::addColumn<QUrl>("url");
        for (const char* url :
             {"file:///etc/passwd", "data:text/plain,x", "ftp://localhost/x", "http://example.org/",
              "http://127.0.0.1.example.org/", "https:", "relative", ""})
            QTest::newRow(url) << QUrl(url);
    }

    void unsafeAddresses()
    {
        QFETCH(QUrl, url);
        const auto outcome = outcomeOf(net::get(url));
        QVERIFY(!outcome);
        QCOMPARE(outcome.error().kind, Kind::Refused);
    }

    void downloadsIntoAFileWithProgress()
    {
        CannedServer server("HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello");
        QTemporaryDir folder;
        QFile file(folder.filePath("a/b.txt"));
        auto request = net::download(server.url(), file.fileName());
        qint64 last = 0;
        request.progress = [&](qint64 received, qint64 total) {
            QCOMPARE(total, 5);
            last = received;
        };
        QVERIFY(outcomeOf(request));
        QCOMPARE(last, 5);
        QVERIFY(file.open(QIODevice::ReadOnly));
        QCOMPARE(file.readAll(), "hello");
    }

    void formFieldsKeepTheirCharacters()
    {
        CannedServer server("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok");
        const auto outcome = outcomeOf(net::postForm(server.url(), {{"text", "1 + 2 = 3 & é"}, {"b", ""}}));
        QCOMPARE(outcome->body, "ok");
        QVERIFY(server.received.startsWith("POST / "));
        QVERIFY(server.received.contains("Accept-Encoding: identity\r\n"));
        QVERIFY(server.received.endsWith("\r\n\r\ntext=1%20%2B%202%20%3D%203%20%26%20%C3%A9&b="));
    }

    void aPostIsSentOnce()
    {
        for (const QByteArray body : {"{}", ""}) {
            CannedServer server("");
            QVERIFY(!outcomeOf(net::postJson(server.url(), body)));
            QCOMPARE(server.connections, 1);
            QVERIFY(server.received.endsWith("\r\n\r\n" + body));
        }
    }

    void timesOutOnlyWhenNothingMoves()
    {
        CannedServer server("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhalf", CannedServer::Then::Hang);
        net::HttpNetwork network(m_clock);
        std::optional<net::Outcome> outcome;
        auto request = net::get(server.url());
        bool moved = false;
        request.progress = [&](qint64, qint64) { moved = true; };
        const auto transfer = network.send(request, [&](const net::Outcome& given) { outcome = given; });
        m_clock.advance(59'999);
        QTRY_VERIFY(moved);
        m_clock.advance(59'999);
        QVERIFY(!outcome);
        m_clock.advance(1);
        QVERIFY(outcome);
        QCOMPARE(outcome->error().kind, Kind::TimedOut);
    }

    // Also one that keeps moving; whoever asks next is answered.
    void anAnswerHasToEnd()
    {
        CannedServer endless("HTTP/1.1 200 OK\r\nX-Endless: a", CannedServer::Then::Hang);
        net::HttpNetwork network(m_clock);
        std::optional<net::Outcome> outcome;
        const auto handler = [&](const net::Outcome& given) { outcome = given; };
        auto transfer = network.send(net::get(endless.url()), handler);
        QTRY_VERIFY(!endless.received.isEmpty());
        auto* socket = endless.findChild<QTcpSocket*>();
        socket->write("\r\n\r\n");
        for (int minute = 0; minute < 5; ++minute) {
            QVERIFY(!outcome);
            socket->write("more");
            QTest::qWait(20);
            m_clock.advance(59'999);
        }
        m_clock.advance(5);
        QVERIFY(outcome);
        QCOMPARE(outcome->error().kind, Kind::TimedOut);
        outcome.reset();
        CannedServer next("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok");
        transfer = network.send(net::get(next.url()), handler);
        QTRY_VERIFY(outcome);
        QCOMPARE((*outcome)->body, "ok");
    }

    void droppingTheHandleCancels()
    {
        CannedServer server("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhalf", CannedServer::Then::Hang);
        QTemporaryDir folder;
        net::HttpNetwork network(m_clock);
        net::Network::Transfer transfer;
        auto request = net::download(server.url(), folder.filePath("file"));
        // From inside its own report, as a cancel button would.
        request.progress = [&](qint64, qint64) { transfer.reset(); };
        transfer = network.send(request, [](const net::Outcome&) { QFAIL("called after the cancel"); });
        QTRY_VERIFY(!transfer);
        QTest::qWait(20);
        m_clock.advance(100'000);
        QVERIFY(QDir(folder.path()).isEmpty());
    }
};

QTEST_GUILESS_MAIN(HttpNetworkTest)
#include "HttpNetworkTest.moc"
