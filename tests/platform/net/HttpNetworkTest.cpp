/*
 * Sends real HTTP requests to small local servers that reply with fixed bytes, and checks what the
 * client makes of them: the content, or an error with its kind and status. Many tests go through
 * one helper that makes a fresh client, sends a single request and runs the event loop until the
 * handler has been called. Tests that move the time during a transfer, or need several requests
 * from one client, build the client themselves. Whoever sends must hold the returned handle until
 * the answer is there, since dropping it cancels the transfer. Timeouts follow a clock that moves
 * only when a test moves it.
 */
#include "platform/net/HttpNetwork.h"
#include "support/CannedServer.h"
#include "support/ManualClock.h"

#include <QTemporaryDir>
#include <QTest>
#include <zlib.h>

using Kind = Error::Kind;

// zlib chooses the wrapping by the window bits. With MAX_WBITS at 15, 31 writes a gzip header and
// trailer, 15 the zlib wrapping, and -15 bare deflate data without header or checksum.
enum Packing { Gzip = 16 + MAX_WBITS, Deflate = MAX_WBITS, BareDeflate = -MAX_WBITS };

// Takes its content by value because zlib wants a pointer to writable input.
static QByteArray packed(QByteArray content, Packing packing = Gzip)
{
    z_stream stream{};
    deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, packing, 8, Z_DEFAULT_STRATEGY);
    // The bound is the most that a single finishing call can need, so one deflate() below suffices
    // without a loop. It depends on the settings of the stream and so has to follow
    // deflateInit2().
    QByteArray result(qsizetype(deflateBound(&stream, uLong(content.size()))), 0);
    stream.next_in = reinterpret_cast<Bytef*>(content.data());
    stream.avail_in = uInt(content.size());
    stream.next_out = reinterpret_cast<Bytef*>(result.data());
    stream.avail_out = uInt(result.size());
    deflate(&stream, Z_FINISH);
    // By now avail_out is the unused rest of the buffer; cutting it off leaves just the packed
    // bytes.
    result.chop(stream.avail_out);
    deflateEnd(&stream);
    return result;
}

// An answer in each way to say where it ends: by its length, by its last chunk, by the connection's end.
static QByteArrayList answersOf(const QByteArray& body, const QByteArray& packing = "gzip")
{
    const QByteArray head = "HTTP/1.1 200 OK\r\nContent-Encoding: " + packing + "\r\n";
    // Five bytes are split into two and three. Of a body of one byte, the first half is empty.
    const QByteArray first = body.first(body.size() / 2), rest = body.sliced(first.size());
    const auto chunk = [](const QByteArray& part) {
        // An empty part must give nothing at all: a chunk of size 0 would end the body before its
        // time. Sizes are hexadecimal, so 16 bytes are announced as "10".
        return part.isEmpty() ? QByteArray() : QByteArray::number(part.size(), 16) + "\r\n" + part + "\r\n";
    };
    // The order matters to callers that pick one by its index: 0 has a length, 1 is chunked, 2
    // ends with the connection.
    return {head + "Content-Length: " + QByteArray::number(body.size()) + "\r\n\r\n" + body,
            head + "Transfer-Encoding: chunked\r\n\r\n" + chunk(first) + chunk(rest) + "0\r\n\r\n",
            head + "Connection: close\r\n\r\n" + body};
}

// Qt Test runs each private slot as a test, once for every row that the slot of the same name with
// _data has added. The clock is shared by all of them and keeps its time from one to the next, so
// tests move it by steps and don't count on a certain date.
class HttpNetworkTest : public QObject
{
    Q_OBJECT

    values::ManualClock m_clock;

    net::Outcome outcomeOf(const net::Request& request, net::PlainHttp plainHttp = net::PlainHttp::ToLoopback)
    {
        // A client of its own for each request, so that no connection or cookie of an earlier one
        // plays a part.
        net::HttpNetwork network(m_clock, plainHttp);
        std::optional<net::Outcome> outcome;
        const auto transfer = network.send(request, [&](const net::Outcome& given) { outcome = given; });
        // The handler has to wait until send() has returned, as the caller doesn't hold the handle
        // before that.
        if (outcome)
            qFatal("answered inside send()");
        // The macro leaves its function by a plain return, which a function with a result does not
        // allow; hence the lambda around it.
        [&] { QTRY_VERIFY(outcome); }();
        return *outcome;
    }

private slots:
    void failures_data()
    {
        QTest::addColumn<QByteArray>("answer");
        QTest::addColumn<Kind>("kind");
        // Only an HTTP error such as 404 or 503 hands its status on. Where the answer itself is
        // unusable, 0 is expected, whatever its status line said.
        QTest::addColumn<int>("status");
        QTest::newRow("missing") << QByteArray("HTTP/1.1 404 No\r\nContent-Length: 4\r\n\r\ngone")
                                 << Kind::NotFound << 404;
        QTest::newRow("server error")
            << QByteArray("HTTP/1.1 503 No\r\nContent-Length: 0\r\n\r\n") << Kind::Unavailable << 503;
        // Ten bytes are announced and four come.
        QTest::newRow("shorter than announced")
            << QByteArray("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhalf") << Kind::Damaged << 0;
        // The chunk promises eight bytes and holds four.
        QTest::newRow("cut off in a chunk")
            << QByteArray("HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n8\r\nhalf") << Kind::Damaged
            << 0;
        // Without the closing chunk of size 0 this is no empty body but a broken one.
        QTest::newRow("cut off before the first chunk")
            << QByteArray("HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n") << Kind::Damaged << 0;
        // A status of success, but nothing that could be handed on as content.
        QTest::newRow("no content") << QByteArray("HTTP/1.1 204 No\r\n\r\n") << Kind::Damaged << 0;
        // The interim 103 makes the request fail, even with a complete 200 right behind it.
        QTest::newRow("only announced")
            << QByteArray("HTTP/1.1 103 Soon\r\n\r\nHTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok")
            << Kind::Damaged << 0;
        // The length is right, but a part must not pass for the whole.
        QTest::newRow("a part") << QByteArray("HTTP/1.1 206 Part\r\nContent-Length: 4\r\n\r\npart")
                                << Kind::Damaged << 0;
        QTest::newRow("packed")
            << QByteArray("HTTP/1.1 200 OK\r\nContent-Encoding: gzip\r\nContent-Length: 4\r\n\r\nxxxx")
            << Kind::Damaged << 0;
        // Content whose packing can't be undone must not be handed on as if it were plain.
        QTest::newRow("packed in an unknown way") << answersOf("xxxx", "br")[0] << Kind::Damaged << 0;
        QByteArray changed = packed("hello");
        // The gzip header takes ten bytes, so index 12 lies in the packed data. One flipped bit
        // there has to be noticed.
        changed[12] = changed[12] ^ 1;
        const QByteArray whole = packed("hello");
        // The cuts fall into different places: 5 bytes end within the ten of the header, 14 within
        // the data, and without the last byte only the trailer is incomplete.
        for (const auto& [name, body] : {std::pair{"packed, begun only", whole.first(5)},
                                         {"packed, cut off in the middle", whole.first(14)},
                                         {"packed, without the last byte", whole.chopped(1)},
                                         {"packed, changed on the way", changed}}) {
            // Each damaged body is sent in three ways, which gives twelve rows. The damage has to
            // be found even where the HTTP framing is whole.
            const QByteArrayList answers = answersOf(body);
            for (qsizetype way = 0; way < answers.size(); ++way)
                QTest::addRow("%s (%d)", name, int(way)) << answers[way] << Kind::Damaged << 0;
        }
        // Even packed nothing has a header and a trailer, so no bytes at all are not an empty
        // content. The row "nothing" of packedAnswers is the counterpart.
        QTest::newRow("packed, closed before its first byte") << answersOf("")[2] << Kind::Damaged << 0;
        // Without so much as a status line the service counts as unavailable, not the answer as
        // damaged.
        QTest::newRow("closed without an answer") << QByteArray() << Kind::Unavailable << 0;
        // A redirect that lacks its Location.
        QTest::newRow("sent on to nowhere")
            << QByteArray("HTTP/1.1 302 Go\r\nContent-Length: 0\r\n\r\n") << Kind::Refused << 0;
        QTest::newRow("sent on in a circle")
            << QByteArray("HTTP/1.1 302 Go\r\nLocation: /\r\nContent-Length: 0\r\n\r\n") << Kind::Refused
            << 0;
        // A server must not be able to lead the client to files of the device.
        QTest::newRow("sent on to a file") << QByteArray("HTTP/1.1 302 Go\r\nLocation: file:///etc/passwd\r\n"
                                                         "Content-Length: 0\r\n\r\n")
                                           << Kind::Refused << 0;
    }

    void failures()
    {
        QFETCH(QByteArray, answer);
        CannedServer server(answer);
        QTemporaryDir folder;
        // The empty name comes first, then a file in a folder that doesn't exist yet. Both have to
        // fail alike.
        for (const QString& file : {QString(), folder.filePath("new/file")}) {
            const auto outcome = outcomeOf(net::download(server.url("/?token=secret"), file));
            QVERIFY(!outcome);
            QTEST(outcome.error().kind, "kind");
            QTEST(outcome.error().status, "status");
            // Messages may end up in logs or on the screen, so the query of the address has no
            // place in them.
            QVERIFY(!outcome.error().message.contains("secret"));
            // What had arrived before the failure must not stay behind as a file that looks
            // complete.
            QVERIFY(!QFile::exists(file));
        }
    }

    // Proxies and file hosts pack though nobody asked them to.
    void packedAnswers_data()
    {
        QTest::addColumn<QByteArray>("body");
        QTest::addColumn<QByteArray>("packing");
        QTest::addColumn<QByteArray>("content");
        // Of many blocks, and hard to pack, as archives are.
        QByteArray archive = "PK\3\4";
        // A fixed sequence, so each run packs the same bytes. The unsigned product wraps at 32
        // bits, and the top byte is taken because the low bits of such a sequence repeat soon.
        for (quint32 number = 1; archive.size() < 300'000; number = number * 1'664'525 + 1'013'904'223)
            archive += char(number >> 24);
        // Packs to very little and unpacks to exactly 65,536 bytes, a round size at which the end
        // of the content can fall together with the end of a buffer.
        const QByteArray even(64 * 1024, 'x');
        const QByteArray text = "hello";
        // The odd capitals are on purpose: names of packings are compared without regard to case.
        QTest::newRow("gzip") << packed(text) << QByteArray("GZip") << text;
        QTest::newRow("deflate") << packed(text, Deflate) << QByteArray("deflate") << text;
        // Servers use the name "deflate" for data with and without the zlib wrapping, so the bytes
        // themselves have to decide.
        QTest::newRow("bare deflate") << packed(text, BareDeflate) << QByteArray("deflate") << text;
        // A gzip stream may consist of several members, whose contents are joined: "hel" and "lo"
        // make "hello".
        QTest::newRow("in two parts") << packed("hel") + packed("lo") << QByteArray("gzip") << text;
        QTest::newRow("nothing") << packed("") << QByteArray("gzip") << QByteArray();
        QTest::newRow("archive") << packed(archive) << QByteArray("gzip") << archive;
        QTest::newRow("just a block") << packed(even) << QByteArray("gzip") << even;
        // The line break is no beginning of another member, so unpacking ends there and the "x"
        // packed behind it must not appear.
        QTest::newRow("with more behind it")
            << packed(text) + "\r\n" + packed("x") << QByteArray("gzip") << text;
        // Unlike gzip, deflate knows no joined members; the second stream is left out.
        QTest::newRow("deflate with more behind it")
            << packed(text, Deflate) + packed("x") << QByteArray("deflate") << text;
        // These names stand for no packing, and the body is passed on as it came. An unknown one
        // such as "br" fails instead.
        for (const char* name : {"identity", "UTF-8", "none", "binary"})
            QTest::newRow(name) << text << QByteArray(name) << text;
    }

    void packedAnswers()
    {
        QFETCH(QByteArray, body);
        QFETCH(QByteArray, packing);
        QFETCH(QByteArray, content);
        QTemporaryDir folder;
        for (const QByteArray& answer : answersOf(body, packing)) {
            CannedServer server(answer);
            const auto inMemory = outcomeOf(net::get(server.url()));
            // Only a failed outcome has an error to ask for, and the macro may evaluate its
            // message on success too; hence the condition within it.
            QVERIFY2(inMemory, qPrintable(inMemory ? QString() : inMemory.error().message));
            QCOMPARE(inMemory->body, content);
            QFile file(folder.filePath("file"));
            QVERIFY(outcomeOf(net::download(server.url(), file.fileName())));
            // The file has to exist even if the content is empty.
            QVERIFY(file.open(QIODevice::ReadOnly));
            QCOMPARE(file.readAll(), content);
            // Removed so that the next way of answering has to write it anew and can't pass with
            // the old one.
            QVERIFY(file.remove());
        }
    }

    // Tiny on the wire.
    void packedAnswersHaveALimit()
    {
        // Repeating the packed 16 MiB joins gzip members. Four of them unpack to exactly 64 MiB,
        // which is still allowed.
        const QByteArray mebibytes = packed(QByteArray(16 * 1024 * 1024, 0));
        CannedServer allowed(answersOf(mebibytes.repeated(4))[0]);
        QCOMPARE(outcomeOf(net::get(allowed.url()))->body.size(), 64 * 1024 * 1024);
        // One byte more than 64 MiB. The limit counts the unpacked bytes of all members together;
        // no single member here exceeds it.
        CannedServer endless(answersOf(mebibytes.repeated(4) + packed("x"))[0]);
        const auto outcome = outcomeOf(net::get(endless.url()));
        QVERIFY(!outcome);
        QCOMPARE(outcome.error().kind, Kind::TooLarge);
    }

    void unsafeAddresses_data()
    {
        QTest::addColumn<QUrl>("url");
        // Besides foreign schemes there are an https address without a host, one without a scheme,
        // and an empty one.
        for (const char* url :
             {"file:///etc/passwd", "data:text/plain,x", "ftp://localhost/x", "https:", "relative", ""})
            QTest::newRow(url) << QUrl(url);
    }

    void unsafeAddresses()
    {
        QFETCH(QUrl, url);
        // The refusal also has to come through the handler after send() has returned; outcomeOf()
        // insists on that.
        const auto outcome = outcomeOf(net::get(url));
        QVERIFY(!outcome);
        QCOMPARE(outcome.error().kind, Kind::Refused);
    }

    void plainHttpIsForThisDeviceOnly_data()
    {
        QTest::addColumn<QUrl>("url");
        QTest::addColumn<QUrl>("asked");
        const auto row = [](const char* url, const char* asked) {
            QTest::newRow(url) << QUrl(url) << QUrl(asked);
        };
        row("http://127.0.0.1:80/a", "http://127.0.0.1:80/a");
        row("http://localhost/a", "http://localhost/a");
        // The host only begins like a loopback address, so comparing beginnings would be wrong.
        row("http://127.0.0.1.example.org/a?b", "https://127.0.0.1.example.org/a?b");
        // Port 80 belongs to plain HTTP and goes with it, while a port of one's own, as 8080 in
        // the next row, is kept.
        row("http://example.org:80/a", "https://example.org/a");
        row("http://example.org:8080/a", "https://example.org:8080/a");
    }
    void plainHttpIsForThisDeviceOnly()
    {
        QFETCH(QUrl, url);
        QTEST(net::madeSafe(url, net::PlainHttp::ToLoopback), "asked");
        // With Anywhere, every address of the table stays as it is, even those that were changed
        // above.
        QCOMPARE(net::madeSafe(url, net::PlainHttp::Anywhere), url);
    }

    // This address leads here too, but only the system knows.
    void othersAreAskedByHttps()
    {
        CannedServer other("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok");
        QUrl address = other.url("/?token=secret");
        address.setHost("0.0.0.0");
        // A 307 makes the client repeat its POST with the body, so the secret would go along to
        // the new address.
        CannedServer sendsOn("HTTP/1.1 307 Go\r\nLocation: " + address.toEncoded() +
                             "\r\nContent-Length: 0\r\n\r\n");
        // Once asked directly and once by way of the redirect. Both use the same server, so what
        // it received is cleared in between.
        for (const QUrl& url : {address, sendsOn.url()}) {
            other.received.clear();
            // Fails because the server answers the secure greeting with plain HTTP.
            QVERIFY(!outcomeOf(net::postJson(url, "secret")));
            QVERIFY(other.received.startsWith("\x16\x03")); // begins a secure connection
            QVERIFY(!other.received.contains("secret"));
            // The greeting lists protocols with a length byte before each: 2 for "h2", 8 for
            // "http/1.1".
            QVERIFY(!other.received.contains("\x02h2\x08http/1.1")); // HTTP/2 would keep the connection
        }
        // The same address answers once plain HTTP is allowed, which shows that the failures above
        // came from the scheme and not from an unreachable server.
        QCOMPARE(outcomeOf(net::get(address), net::PlainHttp::Anywhere)->body, "ok");
    }

    void servicesMove_data()
    {
        QTest::addColumn<int>("status");
        QTest::addColumn<QByteArray>("request");
        // 307 and 308 keep the method and the body; 303 turns the POST into a GET.
        QTest::newRow("for now") << 307 << QByteArray("POST /new?a=b");
        QTest::newRow("for good") << 308 << QByteArray("POST /new?a=b");
        QTest::newRow("the answer is elsewhere") << 303 << QByteArray("GET /new?a=b");
    }
    void servicesMove()
    {
        QFETCH(int, status);
        QFETCH(QByteArray, request);
        CannedServer next("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok");
        // Has no scheme, so that of the former address applies. The header name is written small
        // below, which must make no difference.
        const QByteArray location = "//127.0.0.1:" + QByteArray::number(next.serverPort()) + "/new?a=b";
        CannedServer former("HTTP/1.1 " + QByteArray::number(status) + " Go\r\nlocation: " + location +
                            "\r\nContent-Length: 5\r\n\r\nmoved");
        const auto outcome = outcomeOf(net::postJson(former.url(), "{}"));
        QVERIFY2(outcome, qPrintable(outcome ? QString() : outcome.error().message));
        QCOMPARE(outcome->body, "ok");
        QVERIFY(next.received.startsWith(request));
        // Has to hold both ways: a repeated POST brings its body along, a GET must not.
        QCOMPARE(next.received.endsWith("\r\n\r\n{}"), request.startsWith("POST"));
        // One connection to each server, so nothing was asked twice.
        QCOMPARE(former.connections + next.connections, 2);
    }

    void servicesThatMoveToNowhere_data()
    {
        QTest::addColumn<QByteArray>("location");
        QTest::addColumn<int>("connections");
        // The first request and twenty redirects followed make 21 connections; the next redirect
        // is refused.
        QTest::newRow("in a circle") << QByteArray("Location: other\r\n") << 21;
        QTest::newRow("without an address") << QByteArray() << 1;
    }
    void servicesThatMoveToNowhere()
    {
        QFETCH(QByteArray, location);
        CannedServer server("HTTP/1.1 308 Go\r\n" + location + "Content-Length: 0\r\n\r\n");
        // The slash at the end counts: "other" leads from /some/ to /some/other, and from there to
        // itself.
        const auto outcome = outcomeOf(net::postJson(server.url("/some/"), "{}"));
        QVERIFY(!outcome);
        QCOMPARE(outcome.error().kind, Kind::Refused);
        QCOMPARE(server.received.contains("POST /some/other "), !location.isEmpty());
        QTEST(server.connections, "connections");
    }

    void downloadsIntoAFileWithProgress()
    {
        CannedServer server("HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello");
        QTemporaryDir folder;
        // The folder "a" doesn't exist yet; the download has to make it.
        QFile file(folder.filePath("a/b.txt"));
        auto request = net::download(server.url(), file.fileName());
        qint64 last = 0;
        // The first number is the sum so far, not the latest piece, so the last report has to
        // reach 5.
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
        // A blank becomes %20 and a plus sign %2B, so neither can be taken for the other. The é is
        // sent as its two UTF-8 bytes, and a field without a value keeps its name and equals sign.
        QVERIFY(server.received.endsWith("\r\n\r\ntext=1%20%2B%202%20%3D%203%20%26%20%C3%A9&b="));
    }

    void aPostIsSentOnce()
    {
        // The server closes without an answer, so the client can't know whether the POST took
        // effect. Repeating it could do things twice, with an empty body as well.
        for (const QByteArray body : {"{}", ""}) {
            CannedServer server("");
            QVERIFY(!outcomeOf(net::postJson(server.url(), body)));
            QCOMPARE(server.connections, 1);
            QVERIFY(server.received.endsWith("\r\n\r\n" + body));
        }
    }

    // A router that has forgotten a kept one tells nobody. Only the files of one burst share theirs.
    void requestsHaveTheirOwnConnections()
    {
        CannedServer server("HTTP/1.1 200 OK\r\nSet-Cookie: a=b\r\nContent-Length: 2\r\n\r\nok",
                            CannedServer::Then::Keep);
        QTemporaryDir folder;
        const net::Request file = net::download(server.url(), folder.filePath("file"));
        net::HttpNetwork network(m_clock);
        // Returns how many connections the server has seen in all, so a number that stays the same
        // means that one was used again.
        const auto connectionsAfter = [&](const net::Request& request) {
            std::optional<net::Outcome> outcome;
            const auto transfer = network.send(request, [&](const net::Outcome& given) { outcome = given; });
            [&] { QTRY_VERIFY(outcome && *outcome); }();
            return server.connections;
        };
        // The second file uses the connection of the first. The POST and the GET each open their
        // own, and the file after them returns to the shared one.
        QCOMPARE(connectionsAfter(file), 1);
        QCOMPARE(connectionsAfter(file), 1);
        QCOMPARE(connectionsAfter(net::postJson(server.url(), "{}")), 2);
        QCOMPARE(connectionsAfter(net::get(server.url())), 3);
        QCOMPARE(connectionsAfter(file), 3);
        // Time that only the date knows of: the device slept, or somebody set it.
        int connections = 3;
        // Whether the date jumps forward by seconds or an hour, or back by two, the next file
        // opens a new connection and the one after it shares that.
        for (const int seconds : {6, 3600, -7200}) {
            m_clock.set(m_clock.now().addSecs(seconds));
            QCOMPARE(connectionsAfter(file), ++connections);
            QCOMPARE(connectionsAfter(file), connections);
        }
        // Cookies are kept across connections: eleven requests were made, and only the first had
        // none to send.
        QCOMPARE(server.received.count("Cookie: a=b"), server.received.count("HTTP/1.1") - 1);
    }

    void aFileMayOutlastItsBurst()
    {
        // Three of five bytes, then silence: the download stays open until the test sends the
        // rest.
        CannedServer slow("HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhel", CannedServer::Then::Hang);
        QTemporaryDir folder;
        net::HttpNetwork network(m_clock);
        std::optional<net::Outcome> outcome;
        const auto handler = [&](const net::Outcome& given) { outcome = given; };
        const auto transfer = network.send(net::download(slow.url(), folder.filePath("slow")), handler);
        QTRY_VERIFY(!slow.received.isEmpty());
        // Six seconds are enough to end a burst, so the next file gets a new connection. That must
        // not break off the one still running.
        m_clock.set(m_clock.now().addSecs(6));
        CannedServer next("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok");
        const auto other = network.send(net::download(next.url(), folder.filePath("next")), handler);
        QTRY_VERIFY(outcome && *outcome);
        // Both transfers share the handler, so its result is cleared before waiting for the slow
        // one.
        outcome.reset();
        slow.findChild<QTcpSocket*>()->write("lo");
        QTRY_VERIFY(outcome && *outcome);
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
        // Almost the whole minute passes before the first byte. Its arrival starts the count anew,
        // so 119,998 ms go by without a timeout, and only the 60,000th of silence brings it.
        m_clock.advance(59'999);
        QTRY_VERIFY(moved);
        m_clock.advance(59'999);
        QVERIFY(!outcome);
        m_clock.advance(1);
        // Checked without waiting: the handler runs within advance().
        QVERIFY(outcome);
        QCOMPARE(outcome->error().kind, Kind::TimedOut);
    }

    // Also one that keeps moving, if it is a mere trickle; whoever asks next is answered.
    void anAnswerHasToEnd_data()
    {
        QTest::addColumn<int>("bytesAMinute");
        QTest::addColumn<int>("minutes");
        QTest::newRow("trickle") << 4 << 5;
        // 16 KiB a minute for twelve minutes must go on undisturbed, as long as bytes keep coming.
        QTest::newRow("slow line, then nothing") << 16 * 1024 << 12;
    }
    void anAnswerHasToEnd()
    {
        QFETCH(int, bytesAMinute);
        QFETCH(int, minutes);
        // The header is left open, so the body can begin when the test wants. With no length
        // given, it would end only with the connection, which stays open.
        CannedServer endless("HTTP/1.1 200 OK\r\nX-Endless: a", CannedServer::Then::Hang);
        net::HttpNetwork network(m_clock);
        std::optional<net::Outcome> outcome;
        const auto handler = [&](const net::Outcome& given) { outcome = given; };
        auto request = net::get(endless.url());
        int received = 0;
        request.progress = [&](qint64 bytes, qint64) { received = int(bytes); };
        auto transfer = network.send(request, handler);
        QTRY_VERIFY(!endless.received.isEmpty());
        auto* socket = endless.findChild<QTcpSocket*>();
        socket->write("\r\n\r\n");
        for (int minute = 0; minute < minutes; ++minute) {
            QVERIFY(!outcome);
            socket->write(QByteArray(bytesAMinute, 'x'));
            // The bytes need the real event loop to arrive. Moving the clock sooner would count
            // them to the wrong minute.
            QTRY_COMPARE(received, bytesAMinute * (minute + 1));
            m_clock.advance(59'999);
        }
        // The last bytes are now 59,999 ms old, so 5 more exceed a minute of silence. In the row
        // "trickle" they also complete 300,000 ms since the start.
        m_clock.advance(5);
        QVERIFY(outcome);
        QCOMPARE(outcome->error().kind, Kind::TimedOut);
        outcome.reset();
        CannedServer next("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok");
        // Uses the same client, which must still be able to work after the timeout.
        transfer = network.send(net::get(next.url()), handler);
        QTRY_VERIFY(outcome);
        QCOMPARE((*outcome)->body, "ok");
    }

    void droppingTheHandleCancels()
    {
        CannedServer server("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhalf", CannedServer::Then::Hang);
        QTemporaryDir folder;
        net::HttpNetwork network(m_clock);
        // Declared before the request, whose progress report refers to it, and filled only when
        // send() returns.
        net::Network::Transfer transfer;
        auto request = net::download(server.url(), folder.filePath("file"));
        // From inside its own report, as a cancel button would.
        request.progress = [&](qint64, qint64) { transfer.reset(); };
        transfer = network.send(request, [](const net::Outcome&) { QFAIL("called after the cancel"); });
        QTRY_VERIFY(!transfer);
        // Gives events that are already on their way real time to arrive; the jump after it passes
        // the timeout. Neither may call the handler.
        QTest::qWait(20);
        m_clock.advance(100'000);
        QVERIFY(QDir(folder.path()).isEmpty());
    }
};

QTEST_GUILESS_MAIN(HttpNetworkTest)
#include "HttpNetworkTest.moc"
