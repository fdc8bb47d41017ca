/*
 * Tests the bridge between web pages and the application, partly with a silent browser that
 * records scripts and takes its navigations from the test, partly with the real engine and small
 * canned servers. A page calls by going to a vevev: address that carries a message as Base64, and
 * the application answers with a script that holds an encoded message. Where loading is slow, a
 * second server leaves a part of the page hanging, advance() moves the clock of the engine's
 * script, and closing the connection lets the loading end. Browsers and bridges are local to their
 * test, so no page state passes from one to the next.
 */
#include "Folders.h"
#include "platform/files/Files.h"
#include "platform/web/EngineBrowser.h"
#include "platform/web/SilentBrowser.h"
#include "support/CannedServer.h"
#include "webview/WebViewBridge.h"

#include <QApplication>
#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>
#include <QWebEngineScript>
#include <QWebEngineView>

using webview::BridgeMessage;
using webview::WebViewBridge;

// Moves the clock by which the engine's own script gives up what does not come, and which then stands still.
static void advance(const QWidget& window, int milliseconds)
{
    // Calls add up: at 200 ms, two calls with 1000 set the clock to 1200 and then 2200. The script
    // runs in ApplicationWorld, so the page's own scripts keep their true clock. runJavaScript()
    // does not wait for the result, so the change takes hold while the event loop runs on.
    window.findChild<QWebEngineView*>()->page()->runJavaScript(
        QString("{ const time = performance.now() + %1; performance.now = () => time; }").arg(milliseconds),
        QWebEngineScript::ApplicationWorld);
}

// Without a Content-Length the page ends where the connection does, so tests can add markup of
// whatever length behind it.
static const QByteArray pageHead =
    "HTTP/1.1 200 OK\r\nContent-Type: text/html\r\nConnection: close\r\n\r\n<!doctype html>";

static QByteArray othersBridge()
{
    // Has to stand before a test's own scripts, since those use its call().
    return "<script>" + files::readFile(SOURCE_FOLDER "/tests/webview/othersBridge.js").value() + "</script>";
}

class BridgeTest : public QObject
{
    Q_OBJECT
private slots:
    // What a page sends, and what becomes of it.
    void pageCalls_data()
    {
        // heard holds the arguments joined by spaces, or "nothing" if no handler ran. The single
        // quotes in json become double ones before it is sent.
        QTest::addColumn<QString>("json");
        QTest::addColumn<QString>("heard");
        QTest::addColumn<QString>("answer"); // the method that the page's answer goes to
        QTest::newRow("answered") << "{'method':'add','arguments':[2,3],'callBack':'[SWVMethod]add'}"
                                  << "2 3"
                                  << "[SWVMethod]add";
        // The null argument reaches the handler as an empty value, hence "2 " with its trailing
        // space. Without a callBack no script may be run in the page, though the handler does
        // return 5.
        QTest::newRow("without an answer") << "{'method':'add','arguments':[2,null]}"
                                           << "2 "
                                           << "";
        // In Latin-1 these are the bytes A3 BD D7 B0. D7 B0 alone would be valid UTF-8, but A3
        // cannot begin a sign, so the text has to be read as one byte a character.
        QTest::newRow("signs of one byte") << "{'method':'add','arguments':['£½×°',2]}"
                                           << "£½×° 2"
                                           << "";
        // Here the two characters become the bytes C2 A3, which are the UTF-8 form of £, so one
        // sign is heard instead of two.
        QTest::newRow("signs as UTF-8") << "{'method':'add','arguments':['Â£',2]}"
                                        << "£ 2"
                                        << "";
        // The handler does run, with an empty list, and so heard is "" and not "nothing". As it
        // returns an invalid QVariant, no answer goes out even though a callBack is named.
        QTest::newRow("nothing to answer") << "{'method':'none','arguments':[],'callBack':'[SWVMethod]none'}"
                                           << ""
                                           << "";
        // Neither a method without a handler nor JSON that breaks off may run a handler or bring
        // an answer.
        QTest::newRow("unknown") << "{'method':'else','arguments':[1]}"
                                 << "nothing"
                                 << "";
        QTest::newRow("damaged") << "{'method':'add','arguments"
                                 << "nothing"
                                 << "";
    }
    void pageCalls()
    {
        QFETCH(QString, json);
        web::SilentBrowser browser;
        WebViewBridge bridge(browser.makeView());
        QString heard = "nothing";
        // Makes a handler that writes down its arguments and returns the given result. The result
        // is captured by value because it is a parameter of note() and is gone when the handler
        // runs.
        const auto note = [&](const QVariant& result) {
            return [&heard, result](const QVariantList& arguments) {
                QStringList texts;
                for (const QVariant& argument : arguments)
                    texts << argument.toString();
                heard = texts.join(' ');
                return result;
            };
        };
        bridge.registerHandler("add", note(5));
        bridge.registerHandler("none", note({}));
        // Pages make Base64 of one byte a character.
        browser.views[0]->navigate(
            QUrl("vevev:%5BSWVData%5D" + QString::fromLatin1(json.replace('\'', '"').toLatin1().toBase64())));
        QTEST(heard, "heard");
        const QStringList scripts = browser.views[0]->scripts;
        QString answer;
        // The encoded answer is what stands between the first two single quotes of the script. Its
        // method has to be the callBack that the page named.
        if (!scripts.isEmpty())
            answer = BridgeMessage::decoded(scripts[0].section('\'', 1, 1).toLatin1())->method;
        QTEST(answer, "answer");
    }

    void aHandlerMayCloseThePage()
    {
        web::SilentBrowser browser;
        auto bridge = std::make_unique<WebViewBridge>(browser.makeView());
        bridge->registerHandler("exit", [&](const QVariantList&) {
            // The bridge is destroyed while it is still in the middle of calling this handler.
            // Since a result is returned and a callBack is named, there is an answer due right
            // afterwards, and the bridge must not touch its own members to send it.
            bridge.reset();
            return QVariant(1);
        });
        const BridgeMessage exit{"exit", {}, "[SWVMethod]exit"};
        browser.views[0]->navigate(QUrl("vevev:[SWVData]" + QString::fromLatin1(exit.encoded())));
        QVERIFY(!bridge);
    }

    // The application served its own page; what that leads to is not served, nor may it look at the device.
    void onlyTheLoadedPageIsServed_data()
    {
        // The application loads the first address, and the page then goes to the second by itself.
        // isServed tells whether calls are heard there, isLocal whether the page may also learn of
        // folders and open files in them.
        QTest::addColumn<QString>("loaded");
        QTest::addColumn<QString>("ledTo");
        QTest::addColumn<bool>("isServed");
        QTest::addColumn<bool>("isLocal");
        QTest::newRow("same site") << "https://match.test/a?t=1"
                                   << "https://match.test/b" << true << false;
        // 443 is the port that https uses when none is named, so both addresses belong to one
        // site. With 444 in the next row they do not.
        QTest::newRow("names its port") << "https://match.test:443/a"
                                        << "https://match.test/b" << true << false;
        QTest::newRow("other port") << "https://match.test:444/a"
                                    << "https://match.test/a" << false << false;
        QTest::newRow("other site") << "https://match.test/a"
                                    << "https://else.test/a" << false << false;
        // The step from http to https on the same host is allowed although the default port
        // changes from 80 to 443. The step back is not, nor is one to another host.
        QTest::newRow("made safer") << "http://match.test/a?t=1"
                                    << "https://match.test/a?t=1" << true << false;
        QTest::newRow("made unsafe") << "https://match.test/a"
                                     << "http://match.test/a" << false << false;
        QTest::newRow("other site, safer") << "http://match.test/a"
                                           << "https://else.test/a" << false << false;
        QTest::newRow("local") << "file:///pages/a.html"
                               << "file:///pages/b.html" << true << true;
    }
    void onlyTheLoadedPageIsServed()
    {
        QFETCH(QString, loaded);
        QFETCH(QString, ledTo);
        QFETCH(bool, isLocal);
        web::SilentBrowser browser;
        WebViewBridge bridge(browser.makeView(), {"/working", "/documents"});
        bool isServed = false;
        bridge.registerHandler("exit", [&](const QVariantList&) {
            isServed = true;
            return QVariant();
        });
        web::SilentView& page = *browser.views[0];
        // load() is the application's own request and settles which site is served, while
        // navigate() plays a step of the page. The wait lets the first address arrive before the
        // page moves on.
        bridge.view().load(QUrl(loaded));
        QTRY_COMPARE(page.address(), QUrl(loaded));
        page.navigate(QUrl(ledTo));
        const auto call = [&](const BridgeMessage& message) {
            page.navigate(QUrl("vevev:[SWVData]" + QString::fromLatin1(message.encoded())));
        };
        call({"exit"});
        QTEST(isServed, "isServed");
        // No handler is registered for this name here: the bridge answers it by itself. A page
        // that is not served gets no script at all, not even an empty answer.
        call({"___getFilePaths", {}, "[SWVMethod]___getFilePaths"});
        QCOMPARE(!page.scripts.isEmpty(), isServed);
        for (const QString& script : std::as_const(page.scripts)) {
            const auto answer = BridgeMessage::decoded(script.section('\'', 1, 1).toLatin1());
            // A served page from the web does get an answer, but its rootPath is empty. Only a
            // page from a file learns the real folder.
            QCOMPARE(answer->arguments[0].toMap()["rootPath"], isLocal ? "file:///working" : "");
        }
        // A path that climbs out of the folder with ".." must not be followed, whichever page
        // asks, so this is checked for local pages as well.
        page.navigate(QUrl("applink:/../secret.html"));
        QVERIFY(!page.requestedAddress().path().contains("secret"));
        page.navigate(QUrl("applink:/help/a.html"));
        QCOMPARE(page.requestedAddress() == QUrl("file:///working/help/a.html"), isLocal);
    }

    // Where its host sends the load on, that is the page that was asked for; where a page leads is not.
    void hostsSendTheirPagesOn_data()
    {
        QTest::addColumn<QByteArray>("answer");
        QTest::addColumn<bool>("isServed");
        // Stops after a header line and not at the end of the head. The rows therefore begin with
        // the empty line themselves, except the last, which puts one more header before it.
        const QByteArray page = "HTTP/1.1 200 OK\r\nContent-Type: text/html\r\nConnection: close\r\n";
        const QByteArray end = "\r\nContent-Length: 0\r\nConnection: close\r\n\r\n";
        // %1 becomes the address of the second server. With these statuses the host itself sends
        // the request on before there is a page, so the page at the end counts as the one asked
        // for.
        for (const char* status : {"301", "302", "307", "308"})
            QTest::newRow(status) << "HTTP/1.1 " + QByteArray(status) + " Go\r\nLocation: %1" + end << true;
        QTest::newRow("script") << page + "\r\n<script>location.replace('%1')</script>" << false;
        QTest::newRow("link") << page + "\r\n<a href='%1'></a><script>document.links[0].click()</script>"
                              << false;
        QTest::newRow("refresh") << page + "\r\n<meta http-equiv=refresh content='0;url=%1'>" << false;
        // Though this comes in the host's header, the answer is a complete page with status 200,
        // which then leads on. It is treated like the refresh in the markup.
        QTest::newRow("refresh in the header") << page + "Refresh: 0;url=%1\r\n\r\n" << false;
    }
    void hostsSendTheirPagesOn()
    {
        QFETCH(QByteArray, answer);
        QWidget window;
        web::EngineBrowser browser(window);
        const CannedServer other(
            "HTTP/1.1 200 OK\r\nContent-Type: text/html\r\nConnection: close\r\n\r\n<p>");
        QUrl address = other.url();
        address.setHost("localhost");
        const CannedServer host(answer.replace("%1", address.toEncoded()));
        WebViewBridge bridge(browser.makeView());
        bridge.view().load(host.url());
        // isOwnPage() speaks of the page that is there now, so it may be asked only once the view
        // has arrived at the second server.
        QTRY_COMPARE_WITH_TIMEOUT(bridge.view().address(), address, 30'000);
        QTEST(bridge.isOwnPage(), "isServed");
    }

    // Their last calls come when the application's own page has taken their place already.
    void otherPagesAreNotHeardWhenTheyGo()
    {
        const CannedServer other(pageHead + othersBridge() +
                                 "<script>setInterval(() => call('exit'), 10)</script>");
        QUrl elsewhere = other.url();
        elsewhere.setHost("localhost");
        // The page leads elsewhere only if its address has no query. Loaded as "/?stay" it remains
        // where it is.
        const CannedServer own(pageHead + "<script>if (!location.search) location.href = '" +
                               elsewhere.toEncoded() + "'</script>");
        QWidget window;
        window.show();
        web::EngineBrowser browser(window);
        WebViewBridge bridge(browser.makeView());
        int heard = 0;
        bridge.registerHandler("exit", [&](const QVariantList&) { return QVariant(++heard); });
        // Whether a call is still under way when the page is replaced is a matter of chance, so
        // the change is made ten times.
        for (int round = 0; round < 10; ++round) {
            // led is what the application loads and there is where the view ends up: first on the
            // other page by way of the own one, then on the own page that stays.
            for (const auto& [led, there] :
                 {std::pair{own.url(), elsewhere}, {own.url("/?stay"), own.url("/?stay")}}) {
                bridge.view().load(led);
                QTRY_COMPARE_WITH_TIMEOUT(bridge.view().address(), there, 30'000);
                // Time for the other page to make a few of its calls, one every 10 ms, so that
                // some may be pending when the next load begins. On the own page it lets late ones
                // arrive.
                QTest::qWait(50);
            }
        }
        QCOMPARE(heard, 0);
    }

    void pagesOfTheApplicationKnowTheirPlace()
    {
        QTemporaryDir packaged, storage;
        // A QVERIFY that fails in here leaves just the lambda. The test goes on, but it is marked
        // as failed.
        const auto write = [&](const QString& name, const QByteArray& content) {
            QVERIFY(files::writeFile(packaged.filePath(name), content));
        };
        const auto read = [&](const QString& name) {
            // prepare() puts the pages into wwwSource below the storage folder. A file that is not
            // there reads as "none", so that the comparison fails and shows it.
            return files::readFile(storage.filePath("wwwSource/" + name)).value_or("none");
        };
        write("help/a.html", "<head></head><a href='appfile:/b.html'><img src='docfile:/c.png'>");
        // The byte FF does not occur in UTF-8, so this content would be changed if pictures were
        // treated as text like the pages.
        write("help/ball.png", "\xff\x01");
        webview::LocalPages pages{packaged.path(), storage.path(), "/documents", "1.0"};
        // Left over from an earlier run, as it were: prepare() has to remove the folder together
        // with what is in it.
        QVERIFY(files::writeFile(storage.filePath("SWVBTmp/left/a.txt"), "x"));
        pages.prepare();
        QVERIFY(!QFile::exists(storage.filePath("SWVBTmp")));
        const QByteArray page = read("help/a.html");
        // appfile:/ turns into the prepared folder and docfile:/ into the documents folder, both
        // as file: addresses. The bridge's script goes in directly behind <head>, before anything
        // else of the page.
        QVERIFY(page.contains(("'file://" + storage.path() + "/wwwSource/b.html'").toUtf8()));
        QVERIFY(page.contains("'file:///documents/c.png'"));
        QVERIFY(page.contains("<head><script") && page.contains("pageBridge"));
        // The picture was packaged under help/ only, yet it has to be found at the top as well as
        // in its place.
        QCOMPARE(read("ball.png"), "\xff\x01");
        QCOMPARE(read("help/ball.png"), "\xff\x01");

        // With the version unchanged, prepare() keeps the copy it made, even if the packaged page
        // is a different one. Only the new version number brings the new content, and as that has
        // no <head>, it is copied without a script.
        write("help/a.html", "new");
        pages.prepare();
        QCOMPARE(read("help/a.html"), page);
        pages.version = "1.1";
        pages.prepare();
        QCOMPARE(read("help/a.html"), "new");
    }

    // Both directions with a real page and the page's own script.
    void speaksWithARealPage()
    {
        QWidget window;
        window.show();
        QTemporaryDir folder;
        QVERIFY(QFile::copy(":/webview/pageBridge.js", folder.filePath("pageBridge.js")));
        QVERIFY(QFile::copy(SOURCE_FOLDER "/tests/webview/page.html", folder.filePath("page.html")));
        web::EngineBrowser browser(window);
        WebViewBridge bridge(browser.makeView());
        QString greeted;
        bridge.registerHandler("greet", [&](const QVariantList& arguments) {
            greeted = arguments.value(0).toString();
            // This answer returns at the end of "ab½" below, which shows that it reached the page.
            // The signs are chosen so that é and ½ fit into one byte and → does not.
            return QVariant("½");
        });
        QSignalSpy domLoaded(&bridge, &WebViewBridge::domLoaded);
        QSignalSpy ready(&bridge, &WebViewBridge::deviceReady);
        bridge.view().load(QUrl::fromLocalFile(folder.filePath("page.html")));
        QTRY_COMPARE_WITH_TIMEOUT(ready.count(), 1, 30'000);
        // Not waited for: domLoaded has to have come by the time deviceReady does.
        QCOMPARE(domLoaded.count(), 1);
        QTRY_COMPARE_WITH_TIMEOUT(greeted, QString("é→"), 30'000);
        QString sum;
        bridge.call("page.sum", {"a", "b"}, [&](const QVariant& result) { sum = result.toString(); });
        QTRY_COMPARE_WITH_TIMEOUT(sum, QString("ab½"), 30'000);
    }

    void callsAreHeardOfAPageThatLeaves()
    {
        // Three changes of location follow directly on each other, and a browser would normally
        // let the last one win. Both calls have to be heard nevertheless, in their order, and the
        // page still has to get to "?next", where the query keeps it from starting again.
        const CannedServer pages(
            "HTTP/1.1 200 OK\r\nContent-Type: text/html\r\nConnection: close\r\n\r\n<script>"
            "const call = name => { location.href = 'vevev:[SWVData]' +"
            "  btoa(JSON.stringify({ method: name, arguments: [] })); };"
            "if (!location.search) { call('one'); call('two'); location.href = '?next'; }</script>");
        QWidget window;
        web::EngineBrowser browser(window);
        WebViewBridge bridge(browser.makeView());
        QStringList heard;
        for (const QString name : {"one", "two"})
            bridge.registerHandler(name, [&heard, name](const QVariantList&) {
                heard << name;
                return QVariant();
            });
        bridge.view().load(pages.url());
        QTRY_COMPARE_WITH_TIMEOUT(bridge.view().address(), pages.url("/?next"), 30'000);
        QCOMPARE(heard, QStringList({"one", "two"}));
    }

    // Each page hears once that it is loaded, whatever it calls meanwhile, and then that the device is ready.
    void latePartsKeepNothingBack_data()
    {
        // content stands in the page before the part that hangs, so its calls are made while that
        // part is still missing. calls is how often they have to be heard in the end, neither lost
        // nor repeated.
        QTest::addColumn<QString>("bridgeScript");
        QTest::addColumn<QByteArray>("part");
        QTest::addColumn<QByteArray>("content");
        QTest::addColumn<int>("comesAfter"); // milliseconds; with 0 when nobody waits any more
        QTest::addColumn<int>("calls");
        const QString own = ":/webview/pageBridge.js",
                      others = SOURCE_FOLDER "/tests/webview/othersBridge.js";
        const QByteArray picture = "img", script = "script";
        const QByteArray ownCalls =
            "<script>pageBridge.call('early', null); pageBridge.call('early', null);</script>";
        // A picture holds up only the load event, whereas a plain script stops the reading of the
        // page at its place. This is why the rows distinguish parts that are late from pages that
        // are read late.
        QTest::newRow("late") << own << picture << QByteArray() << 1500 << 0;
        QTest::newRow("late, and the page calls") << own << picture << ownCalls << 1500 << 2;
        QTest::newRow("read late, and the page calls") << own << script << ownCalls << 1500 << 2;
        QTest::newRow("too late, and the page calls") << own << picture << ownCalls << 0 << 2;
        const QByteArray calls = "<script>call('early'); call('early');</script>";
        QTest::newRow("other's") << others << picture << QByteArray() << 1500 << 0;
        QTest::newRow("other's calls") << others << picture << calls << 1500 << 2;
        QTest::newRow("other's is read late and calls") << others << script << calls << 1500 << 2;
        // A deferred script also holds up DOMContentLoaded, which an async one does not. The load
        // event waits for both.
        QTest::newRow("other's puts a slow script off")
            << others << QByteArray("script defer") << calls << 4000 << 2;
        QTest::newRow("other's is made by a slow script")
            << others << QByteArray("script async") << calls << 1500 << 2;
        QTest::newRow("other's calls, and a part comes too late") << others << picture << calls << 0 << 2;
        QTest::newRow("read too late") << own << script << QByteArray() << 0 << 0;
        QTest::newRow("other's calls and is read too late") << others << script << calls << 0 << 2;
        // This call and the one in the next row are not made while the page is read, but when it
        // is told of its loading or of the device, so they depend on these events reaching it.
        QTest::newRow("other's calls when loaded")
            << others << picture << QByteArray("<body onload=\"call('early')\">") << 1500 << 1;
        QTest::newRow("other's calls when ready")
            << others << picture << QByteArray("<script>function deviceReady() { call('early'); }</script>")
            << 1500 << 1;
        QTest::newRow("other's calls from a frame")
            << others << picture
            << QByteArray("<iframe srcdoc=\"<script>parent.call('early')</script>\"></iframe>") << 1500 << 1;
    }
    void latePartsKeepNothingBack()
    {
        QFETCH(QString, bridgeScript);
        QFETCH(QByteArray, part);
        QFETCH(QByteArray, content);
        QFETCH(int, comesAfter);
        QFETCH(int, calls);
        QWidget window;
        window.show();
        // Accepts the request and leaves it without an answer until the test closes the
        // connection.
        const CannedServer parts("", CannedServer::Then::Hang);
        // The page counts its own load events, to be asked for at the end. With "script defer" the
        // closing tag becomes </script defer>, whose attribute the HTML parser ignores, as it does
        // a lone </img>.
        const CannedServer pages("HTTP/1.1 200 OK\r\nContent-Type: text/html\r\n\r\n<!doctype html><script>" +
                                 files::readFile(bridgeScript).value() +
                                 "let loads = 0; addEventListener('load', () => { ++loads; });"
                                 "function countLoads() { return loads; }</script>" +
                                 content + '<' + part + " src='" + parts.url().toEncoded() + "'></" + part +
                                 '>');
        web::EngineBrowser browser(window);
        WebViewBridge bridge(browser.makeStudentView());
        int heard = 0;
        bridge.registerHandler("early", [&](const QVariantList&) {
            ++heard;
            return QVariant();
        });
        QSignalSpy domLoaded(&bridge, &WebViewBridge::domLoaded);
        QSignalSpy ready(&bridge, &WebViewBridge::deviceReady);
        QSignalSpy loaded(&bridge.view(), &web::View::loaded);
        bridge.view().load(pages.url());
        // Once the part is requested, the page has been read that far and the engine's script can
        // be given its new time.
        QTRY_VERIFY_WITH_TIMEOUT(!parts.received.isEmpty(), 30'000);
        // If the part is to come in time, the clock jumps to a point where the wait must still go
        // on: 10 seconds for a picture, 50 for a script. Otherwise each poll moves it on by
        // another second until the page is ready without the part.
        if (comesAfter) {
            advance(window, part == "img" ? 10'000 : 50'000);
            QTest::qWait(comesAfter); // until after the page's calls, which take their time
            QCOMPARE(ready.count(), 0);
        } else
            QTRY_VERIFY_WITH_TIMEOUT((advance(window, 1000), ready.count()), 30'000);
        // Closing the connection makes the part fail, which ends the loading just as its arrival
        // would.
        for (QTcpSocket* socket : parts.findChildren<QTcpSocket*>())
            socket->disconnectFromHost();
        QTRY_COMPARE_WITH_TIMEOUT(loaded.count(), 1, 30'000);
        QTRY_COMPARE_WITH_TIMEOUT(ready.count(), 1, 30'000);
        QTRY_COMPARE_WITH_TIMEOUT(domLoaded.count(), 1, 30'000); // it waits behind the page's own calls
        QTRY_COMPARE(heard, calls);
        // Readiness may have come before the part did, but the page still has to see exactly one
        // load event.
        int loads = 0;
        bridge.call("countLoads", {}, [&](const QVariant& result) { loads = result.toInt(); });
        QTRY_COMPARE_WITH_TIMEOUT(loads, 1, 30'000);
    }

    // Signing in at a school would be done twice.
    void onlyAStudentsPagesStartWithoutAllParts()
    {
        const CannedServer parts("", CannedServer::Then::Hang);
        const CannedServer pages(pageHead + othersBridge() +
                                 "<script>onload = () => call('signIn')</script><img src='" +
                                 parts.url().toEncoded() + "'>");
        QWidget window;
        web::EngineBrowser browser(window);
        // The hanging picture and the clock are as in the test above, but there the view comes
        // from makeStudentView(). A private view has to wait for the picture, however late it
        // gets.
        WebViewBridge bridge(browser.makePrivateView());
        int heard = 0;
        bridge.registerHandler("signIn", [&](const QVariantList&) { return QVariant(++heard); });
        bridge.view().load(pages.url());
        QTRY_VERIFY_WITH_TIMEOUT(!parts.received.isEmpty(), 30'000);
        advance(window, 100'000);
        QTest::qWait(2000);
        // The page signs in from onload, so a load event made early would show here as a call.
        // When the connection closes, the true event brings the first one.
        QCOMPARE(heard, 0);
        parts.findChild<QTcpSocket*>()->disconnectFromHost();
        QTRY_COMPARE_WITH_TIMEOUT(heard, 1, 30'000);
    }

    // Its load event never comes then, unless it is made.
    void pagesBreakOffTheirLoading_data()
    {
        QTest::addColumn<QByteArray>("script");
        QTest::newRow("stopped") << QByteArray("stop()");
        // The rewritten page contains the same script, which runs again in the same window. There
        // isBrokenOff is already set, and so the page does not break off a second time.
        QTest::newRow("written anew")
            << QByteArray("const text = document.documentElement.outerHTML;"
                          "document.open(); document.write(text); document.close()");
        // %1 is answered with 204 No Content, which makes a browser stay on the page it has.
        QTest::newRow("goes where nothing is") << QByteArray("location.href = '%1'");
        QTest::newRow("goes where it may not") << QByteArray("location.href = 'mailto:a@b.test'");
    }
    void pagesBreakOffTheirLoading()
    {
        QFETCH(QByteArray, script);
        const CannedServer parts("", CannedServer::Then::Hang), nothing("HTTP/1.1 204 No\r\n\r\n");
        // loads is declared with var because the page written anew runs this script twice in one
        // window, where a second let of the same name would be an error.
        const CannedServer pages(pageHead + othersBridge() +
                                 "<script>var loads = 0; addEventListener('load', () => { ++loads; });"
                                 "function countLoads() { return loads; }"
                                 "function breakOff() { isBrokenOff = true; " +
                                 script.replace("%1", nothing.url().toEncoded()) +
                                 "; call('late'); document.title = 'broken off'; }"
                                 "if (!window.isBrokenOff) setTimeout(breakOff, 100)</script><img src='" +
                                 parts.url().toEncoded() + "'>");
        QWidget window;
        web::EngineBrowser browser(window);
        WebViewBridge bridge(browser.makeStudentView());
        int heard = 0;
        bridge.registerHandler("late", [&](const QVariantList&) { return QVariant(++heard); });
        QSignalSpy ready(&bridge, &WebViewBridge::deviceReady);
        bridge.view().load(pages.url());
        const auto title = [&] { return window.findChild<QWebEngineView*>()->title(); };
        // breakOff() sets the title last, so the loading is broken off and the call is made before
        // the clock is moved.
        QTRY_COMPARE_WITH_TIMEOUT(title(), "broken off", 30'000);
        QTRY_VERIFY_WITH_TIMEOUT((advance(window, 1000), ready.count()), 30'000);
        QTRY_COMPARE(heard, 1);
        int loads = 0;
        bridge.call("countLoads", {}, [&](const QVariant& result) { loads = result.toInt(); });
        // The picture still hangs, so this one load event does not come from its arrival.
        QTRY_COMPARE_WITH_TIMEOUT(loads, 1, 30'000);
        QCOMPARE(ready.count(), 1);
    }

    // Nothing that the page calls meanwhile keeps it, or sends a child's answers twice.
    void theNextPageMayTakeItsTime_data()
    {
        // %1 is a server that takes the request and is silent, so the old page stays in place
        // while the next one is awaited.
        QTest::addColumn<QByteArray>("page");
        // A call is itself a change of location, so one made before or after the real one could
        // push it aside.
        QTest::newRow("by its address")
            << QByteArray("<script>call('early'); location.href = '%1'; call('late')</script>");
        QTest::newRow("by a refresh") << QByteArray("<meta http-equiv=refresh content='0;url=%1'>");
        // Were the request started again because of a call, the form would be posted twice.
        QTest::newRow("by a form") << QByteArray("<form method='post' action='%1'></form>"
                                                 "<script>document.forms[0].submit()</script>");
    }
    void theNextPageMayTakeItsTime()
    {
        QFETCH(QByteArray, page);
        const CannedServer next("", CannedServer::Then::Hang);
        const CannedServer pages(pageHead + othersBridge() +
                                 "<script>setInterval(() => call('playing'), 100)</script>" +
                                 page.replace("%1", next.url().toEncoded()));
        QWidget window;
        web::EngineBrowser browser(window);
        WebViewBridge bridge(browser.makeView());
        int heard = 0;
        bridge.registerHandler("playing", [&](const QVariantList&) { return QVariant(++heard); });
        bridge.view().load(pages.url());
        QTRY_VERIFY_WITH_TIMEOUT(!next.received.isEmpty(), 30'000);
        // Counting starts again once the next page has been requested, so the calls that follow
        // are surely made during the wait.
        heard = 0;
        QTRY_VERIFY_WITH_TIMEOUT(heard > 3, 30'000);
        // Each request has one line that ends like this, so the count tells how often the page was
        // asked for.
        QCOMPARE(next.received.count(" HTTP/1.1\r\n"), 1);
        auto* socket = next.findChild<QTcpSocket*>();
        // Now the server answers by hand with an empty page, and closing the connection marks its
        // end.
        socket->write(pageHead);
        socket->disconnectFromHost();
        QTRY_COMPARE_WITH_TIMEOUT(bridge.view().address(), next.url(), 30'000);
    }

    // Though a script of the page has not come.
    void aTouchIsHeardSoon()
    {
        const CannedServer parts("", CannedServer::Then::Hang);
        // The button stands before the script that hangs, so it is already there to be pressed. It
        // fills the whole view, and the click at 50, 50 cannot miss it.
        const CannedServer pages(pageHead + othersBridge() +
                                 "<button onclick=\"call('exit')\" style='position:absolute;inset:0'>Leave"
                                 "</button><script src='" +
                                 parts.url().toEncoded() + "'></script>");
        QWidget window;
        window.resize(400, 300);
        window.show();
        web::EngineBrowser browser(window);
        WebViewBridge bridge(browser.makeView());
        bridge.view().setRectangle({0, 0, 400, 300});
        bool isHeard = false;
        bridge.registerHandler("exit", [&](const QVariantList&) {
            isHeard = true;
            return QVariant();
        });
        bridge.view().load(pages.url());
        QTRY_VERIFY_WITH_TIMEOUT(!parts.received.isEmpty(), 30'000);
        // Mouse events go to the view's focus proxy, the widget that takes its input. The click is
        // repeated at each poll because one that comes before the button is drawn is lost, and as
        // isHeard is a mere flag, several calls do no harm.
        QTRY_VERIFY_WITH_TIMEOUT((QTest::mouseClick(window.findChild<QWebEngineView*>()->focusProxy(),
                                                    Qt::LeftButton, {}, {50, 50}),
                                  isHeard),
                                 30'000);
    }

    // A match would be over with the first call.
    void pagesSayGoodbyeWhenTheyLeave()
    {
        const CannedServer match("HTTP/1.1 200 OK\r\n\r\n");
        // beforeunload is fired when a page sets out for another address, and calls to the
        // application are such steps as well. The beacon makes it visible on the second server
        // whenever the page believes that it is leaving.
        const CannedServer pages(pageHead + othersBridge() +
                                 "<script>addEventListener('beforeunload', () => {"
                                 "  navigator.sendBeacon('" +
                                 match.url("/goodbye").toEncoded() + "'); }, true)</script>");
        QWidget window;
        web::EngineBrowser browser(window);
        WebViewBridge bridge(browser.makeView());
        QSignalSpy ready(&bridge, &WebViewBridge::deviceReady);
        bridge.view().load(pages.url());
        QTRY_COMPARE_WITH_TIMEOUT(ready.count(), 1, 30'000);
        // Gives a beacon sent by mistake the time to arrive. If there is one, the check below
        // prints the request.
        QTest::qWait(500);
        QVERIFY2(match.received.isEmpty(), match.received);
        // Now the page really is replaced, and the goodbye has to go out once.
        bridge.view().load(pages.url("/next"));
        QTRY_COMPARE_WITH_TIMEOUT(match.received.count("POST /goodbye"), 1, 30'000);
    }
};

int main(int argc, char** argv)
{
    // Has to come before QApplication, since the engine takes up custom schemes when it starts.
    web::EngineBrowser::registerSchemes();
    QApplication application(argc, argv);
    BridgeTest test;
    return QTest::qExec(&test, argc, argv);
}
#include "BridgeTest.moc"
