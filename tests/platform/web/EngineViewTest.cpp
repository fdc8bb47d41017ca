#include "platform/display/StageView.h"
#include "platform/web/EngineBrowser.h"
#include "support/CannedServer.h"

#include <QApplication>
#include <QDesktopServices>
#include <QNetworkProxy>
#include <QSignalSpy>
#include <QSslKey>
#include <QSslSocket>
#include <QTemporaryDir>
#include <QTest>
#include <QTimer>
#include <QWebEngineView>

// The engine's processes start slowly on a busy machine.
#define COMPARE_SOON(actual, expected) QTRY_COMPARE_WITH_TIMEOUT(actual, expected, 30'000)
#define VERIFY_SOON(condition) QTRY_VERIFY_WITH_TIMEOUT(condition, 30'000)

// Of nobody but the host that this test makes up.
static constexpr auto schoolsKey = R"(-----BEGIN PRIVATE KEY-----
MIGHAgEAMBMGByqGSM49AgEGCCqGSM49AwEHBG0wawIBAQQgobJRvsTJ9WgpfeFB
WAMKsrLN1d09N4kmlSHuNLFICIuhRANCAASwQ+0hX5iwtfbu6seb2qwoIqB/uBRn
d7q7NU5ey5nAHuQ68NubH4xawJe8lJFFTWgRVN068WOEv4QI2hfFma6J
-----END PRIVATE KEY-----)";
static constexpr auto schoolsCertificate = R"(-----BEGIN CERTIFICATE-----
MIIBgzCCASmgAwIBAgIUQInOxhN6ePmGxSa1Verw6Yyse/wwCgYIKoZIzj0EAwIw
FjEUMBIGA1UEAwwLc2Nob29sLnRlc3QwIBcNMjYxMjI1MjEzNjI4WhgPMjEyNjEy
MDEyMTM2MjhaMBYxFDASBgNVBAMMC3NjaG9vbC50ZXN0MFkwEwYHKoZIzj0CAQYI
KoZIzj0DAQcDQgAEsEPtIV+YsLX27urHm9qsKCKgf7gUZ3e6uzVOXsuZwB7kOvDb
mx+MWsCXvJSRRU1oEVTdOvFjhL+ECNoXxZmuiaNTMFEwHQYDVR0OBBYEFCyogZ1e
4GQ08DjJcwipLpzVjOk3MB8GA1UdIwQYMBaAFCyogZ1e4GQ08DjJcwipLpzVjOk3
MA8GA1UdEwEB/wQFMAMBAf8wCgYIKoZIzj0EAwIDSAAwRQIhAMXcrZ8OaX6bpZem
7ijqC9zacTAwP2H1eWj2M1Jv7zJIAiAhz/NR/eNj5LG/dVvfQrTqH164vK1d9R9m
0K2dqeTVVA==
-----END CERTIFICATE-----)";

// A proxy that answers https itself, in the place of every host, and always leads back to plain http.
class BackToPlainHttp : public QTcpServer
{
public:
    int requests = 0;
    int plainRequests = 0;

protected:
    void incomingConnection(qintptr descriptor) override
    {
        auto* socket = new QSslSocket(this);
        socket->setSocketDescriptor(descriptor);
        socket->setPrivateKey(QSslKey(schoolsKey, QSsl::Ec));
        socket->setLocalCertificate(QSslCertificate(schoolsCertificate));
        connect(socket, &QSslSocket::readyRead, this, [this, socket] {
            if (socket->readAll().startsWith("CONNECT")) {
                socket->write("HTTP/1.1 200 OK\r\n\r\n");
                socket->flush();
                return socket->startServerEncryption();
            }
            ++(socket->isEncrypted() ? requests : plainRequests);
            socket->write("HTTP/1.1 302 Go\r\nLocation: http://school.test/\r\nContent-Length: 0\r\n"
                          "Connection: close\r\n\r\n");
            socket->disconnectFromHost();
        });
    }
};

class EngineViewTest : public QObject
{
    Q_OBJECT

    QTemporaryDir m_folder;
    std::unique_ptr<QWidget> m_window;
    std::unique_ptr<web::EngineBrowser> m_browser;

    QUrl page(const QString& name, const QString& body)
    {
        QFile file(m_folder.filePath(name));
        file.open(QIODevice::WriteOnly);
        file.write(("<html><body style='margin:0;background:#c00'>" + body).toUtf8());
        return QUrl::fromLocalFile(file.fileName());
    }

    // The page tells of each click by the title, so that none can pass unseen.
    void click(const web::View& view, QPoint place)
    {
        auto* widget = m_window->findChildren<QWebEngineView*>().last();
        QCOMPARE(widget->url(), view.address());
        const QString clicks = widget->title();
        QTRY_VERIFY_WITH_TIMEOUT((QTest::mouseClick(widget->focusProxy(), Qt::LeftButton, {}, place),
                                  QTest::qWait(50), widget->title() != clicks),
                                 30'000);
    }
    static constexpr auto countingClicks =
        "<script>let n = 0; addEventListener('click', () => { document.title = ++n }, true)</script>";

public slots:
    void openElsewhere(const QUrl& address) { m_openedElsewhere << address; }

private:
    QList<QUrl> m_openedElsewhere;

private slots:
    void initTestCase()
    {
        m_window = std::make_unique<QWidget>();
        m_window->resize(400, 300);
        m_window->show();
        m_browser = std::make_unique<web::EngineBrowser>(*m_window);
    }

    void loadsShowsAndRunsScripts()
    {
        const auto view = m_browser->makeView();
        view->setRectangle({10, 10, 200, 100});
        QSignalSpy loaded(view.get(), &web::View::loaded);
        QSignalSpy failed(view.get(), &web::View::failed);
        view->load(page("first.html", ""));
        const int load = view->load(page("second.html", ""));
        COMPARE_SOON(loaded.count(), 1);
        QCOMPARE(loaded.first().first().toInt(), load);
        QVERIFY(view->address().path().endsWith("second.html"));
        COMPARE_SOON(view->snapshot().toImage().pixelColor(100, 50), QColor("#c00"));
        view->run("document.body.style.background = '#00c'");
        COMPARE_SOON(view->snapshot().toImage().pixelColor(100, 50), QColor("#00c"));
        view->load(QUrl::fromLocalFile(m_folder.filePath("missing.html")));
        COMPARE_SOON(failed.count(), 1);
    }

    void laterLoadsTakeTheRoadOver()
    {
        const auto view = m_browser->makeView();
        QSignalSpy loaded(view.get(), &web::View::loaded);
        const CannedServer slow("", CannedServer::Then::Hang);
        view->load(slow.url());
        VERIFY_SOON(!slow.received.isEmpty());
        const int load = view->load(page("later.html", ""));
        COMPARE_SOON(loaded.count(), 1);
        QCOMPARE(loaded.first().first().toInt(), load);
    }

    // Whatever a server says in place of the page, it is not the page.
    void refusalsAreFailures()
    {
        const auto view = m_browser->makeView();
        QSignalSpy loaded(view.get(), &web::View::loaded);
        QSignalSpy failed(view.get(), &web::View::failed);
        const CannedServer server("HTTP/1.1 503 Busy\r\nContent-Type: text/html\r\nContent-Length: 12\r\n"
                                  "Connection: close\r\n\r\n<h1>Busy</h1");
        view->load(server.url());
        COMPARE_SOON(failed.count() + loaded.count(), 1);
        QCOMPARE(failed.count(), 1);
    }

    // Frames hold other people's pages: theirs is not heard.
    void pagesCallTheApplication()
    {
        const QString body = "<iframe src='vevev:[SWVData]ZnJhbWU='></iframe><script>onload = () => "
                             "{ location.href = 'vevev:[SWVData]' + btoa('{\"a\":\"?>~\"}') }</script>";
        auto view = m_browser->makeView();
        QStringList calls;
        // The handler of a page's call may close the very page.
        view->mayNavigate = [&](const QUrl& address) {
            calls << QUrl::fromPercentEncoding(address.toEncoded());
            view.reset();
            return true;
        };
        view->load(page("call.html", body));
        VERIFY_SOON(!view);
        QCOMPARE(calls, QStringList{"vevev:[SWVData]eyJhIjoiPz5+In0="});
        QTest::qWait(50);
    }

    void refusedLinksLeaveThePage()
    {
        const auto view = m_browser->makeView();
        QSignalSpy loaded(view.get(), &web::View::loaded);
        QSignalSpy failed(view.get(), &web::View::failed);
        view->load(page("held.html", ""));
        COMPARE_SOON(loaded.count(), 1);
        QUrl asked;
        bool allowed = false;
        view->mayNavigate = [&](const QUrl& address) {
            asked = address;
            return allowed;
        };
        const QUrl other = page("other.html", "");
        view->run("location.href = 'other.html'");
        COMPARE_SOON(asked, other);
        QTest::qWait(100);
        QVERIFY(view->address().path().endsWith("held.html"));
        QCOMPARE(loaded.count() + failed.count(), 1);

        allowed = true;
        view->run("location.href = 'other.html'");
        COMPARE_SOON(loaded.count(), 2);
        QCOMPARE(view->address(), other);
        QVERIFY(view->goBack());
        VERIFY_SOON(view->address().path().endsWith("held.html"));
    }

    void privatePagesShareNothing()
    {
        // Cookies need an address of the web, so the page writes what it finds into its address.
        const QUrl writer = page("writer.html", "<script>"
                                                "location.hash = localStorage.getItem('who') || 'nobody';"
                                                "localStorage.setItem('who', 'ann');</script>");
        const auto found = [&](std::unique_ptr<web::View> view) {
            view->load(writer);
            (void)QTest::qWaitFor([&] { return view->address().hasFragment(); }, 30'000);
            return view->address().fragment();
        };
        QCOMPARE(found(m_browser->makeView()), "nobody");
        QCOMPARE(found(m_browser->makeView()), "ann");
        QCOMPARE(found(m_browser->makePrivateView()), "nobody");
        QCOMPARE(found(m_browser->makePrivateView()), "nobody");
        for (int student = 1; student <= 2; ++student) {
            QCOMPARE(found(m_browser->makeStudentView()), "nobody");
            QCOMPARE(found(m_browser->makeStudentView()), "ann");
            m_browser->forgetStudent();
        }
    }

    // A page that reads what it is given by every means, and writes into its address what it got.
    void localPagesReadTheirFoldersOnly()
    {
        const QDir root(m_folder.path());
        const auto write = [&](const QString& name) {
            QVERIFY(root.mkpath(QFileInfo(name).path()));
            QFile file(root.filePath(name));
            QVERIFY(file.open(QIODevice::WriteOnly));
            file.write(
                "<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'><text>hello</text></svg>");
        };
        for (const char* name : {"package/own.svg", "common/1/shared.svg", "packages/other.svg", "ann.svg"})
            write(name);
        QVERIFY(QFile::link(root.filePath("ann.svg"), root.filePath("package/link.svg")));
        QVERIFY(QFile::link(root.path(), root.filePath("package/all")));
        const QUrl reader = page("package/reader.html", R"(<script>
            const means = {
              xhr: (address, done) => {
                const request = new XMLHttpRequest();
                request.onloadend = () => done(request.responseText.includes('hello'));
                request.open('GET', address);
                request.send();
              },
              fetch: (address, done) => fetch(address).then(() => done(true), () => done(false)),
              img: (address, done) => {
                const picture = new Image();
                picture.onload = () => done(true);
                picture.onerror = () => done(false);
                picture.src = address;
              },
              sharedWorker: (address, done) => {
                if (!window.SharedWorker) return done(false);
                const script = `onconnect = ({ports: [page]}) => {
                  const request = new XMLHttpRequest();
                  request.onloadend = () => page.postMessage(request.responseText.includes('hello'));
                  request.open('GET', '${new URL(address, location.href)}');
                  request.send();
                }`;
                const worker = new SharedWorker(URL.createObjectURL(new Blob([script])));
                worker.port.onmessage = ({data}) => done(data);
                worker.onerror = () => done(false);
              },
              iframe: (address, done) => {
                const frame = document.createElement('iframe');
                frame.onload = () => {
                  let text = '';
                  try { text = frame.contentDocument.documentElement.textContent; } catch (error) {}
                  done(text.includes('hello'));
                };
                frame.src = address;
                document.body.append(frame);
              },
            };
            const read = address => Promise.all(Object.entries(means).map(([name, read]) =>
                new Promise(done => read(address, done)).then(isRead => isRead ? name : '')))
                .then(names => { location.hash = names.filter(name => name).join('+') || 'nothing'; });
            </script>)");
        const auto view = m_browser->makeView();
        view->readableFolders = {root.filePath("package"), root.filePath("common"), root.filePath("missing")};
        QSignalSpy loaded(view.get(), &web::View::loaded);
        view->load(reader);
        COMPARE_SOON(loaded.count(), 1);
        const auto read = [&](const QString& address) {
            view->run("location.hash = ''; read('" + address + "')");
            (void)QTest::qWaitFor([&] { return !view->address().fragment().isEmpty(); }, 30'000);
            const QString result = view->address().fragment();
            view->run("location.hash = ''");
            (void)QTest::qWaitFor([&] { return view->address().fragment().isEmpty(); }, 30'000);
            return result;
        };
        for (const char* allowed : {"own.svg", "../common/1/shared.svg", "all/package/own.svg"})
            QCOMPARE(read(allowed), "xhr+fetch+img+iframe");
        const QString secret = QUrl::fromLocalFile(root.filePath("ann.svg")).toString();
        for (const QString& refused :
             {secret, QString(secret).replace("file://", "file://localhost"), QString("../ann.svg"),
              QString("%2e%2e/ann.svg"), QString("../common/../ann.svg"), QString("link.svg"),
              QString("all/ann.svg"), QString("../packages/other.svg")})
            QVERIFY2(read(refused) == "nothing", qPrintable(refused));
    }

    // The dialog would show the whole device, and lets files be deleted and renamed.
    void pagesChooseNoFiles()
    {
        const auto view = m_browser->makeView();
        view->setRectangle({0, 0, 400, 300});
        QSignalSpy loaded(view.get(), &web::View::loaded);
        const QString style = "style='position:absolute;left:0;width:400px;height:50px;top:";
        view->load(page("fields.html",
                        countingClicks + QString("<input type=file %1 0'><input type=file multiple %1 50px'>"
                                                 "<input type=file webkitdirectory %1 100px'>"
                                                 "<div onclick='showOpenFilePicker()' %1 150px'></div>"
                                                 "<div onclick='showSaveFilePicker()' %1 200px'></div>"
                                                 "<div onclick='showDirectoryPicker()' %1 250px'></div>")
                                             .arg(style)));
        COMPARE_SOON(loaded.count(), 1);
        QStringList dialogs;
        QTimer watch;
        connect(&watch, &QTimer::timeout, this, [&] {
            if (QWidget* dialog = QApplication::activeModalWidget()) {
                dialogs << dialog->metaObject()->className();
                dialog->close();
            }
        });
        watch.start(10);
        for (int field = 0; field < 6; ++field) {
            click(*view, {20, 50 * field + 15});
            QTest::qWait(200);
            QVERIFY2(dialogs.isEmpty(), qPrintable(QString("%1: %2").arg(field).arg(dialogs.join(' '))));
        }
    }

    // There is no other window. What no touch has asked for does not open at all.
    void newWindowsOpenInThePage_data()
    {
        QTest::addColumn<QByteArray>("element");
        QTest::newRow("link") << QByteArray("a href='%1' target=_blank");
        QTest::newRow("script") << QByteArray("a onclick='window.open(\"%1\")'");
    }
    void newWindowsOpenInThePage()
    {
        QFETCH(QByteArray, element);
        const QByteArray head = "HTTP/1.1 200 OK\r\nContent-Type: text/html\r\nConnection: close\r\n\r\n";
        const CannedServer other(head);
        const CannedServer provider(head + "<script>open('" + other.url("/unasked").toEncoded() +
                                    "')</script><" + element.replace("%1", other.url("/asked").toEncoded()) +
                                    " style='position:absolute;width:400px;height:300px'>Sign in</a>");
        const auto view = m_browser->makeView();
        view->followsNewWindows = true;
        view->setRectangle({0, 0, 400, 300});
        QSignalSpy loaded(view.get(), &web::View::loaded);
        view->load(provider.url());
        COMPARE_SOON(loaded.count(), 1);
        VERIFY_SOON((QTest::mouseClick(m_window->findChildren<QWebEngineView*>().last()->focusProxy(),
                                       Qt::LeftButton, {}, {50, 50}),
                     QTest::qWait(200), view->address() == other.url("/asked")));
        QCOMPARE(view->loadedAddress(), provider.url());
        QVERIFY(!other.received.contains("unasked"));
    }

    // A touch on a link to some help would end an assessment.
    void otherPagesStayWhereTheyAre()
    {
        const auto view = m_browser->makeView();
        view->setRectangle({0, 0, 400, 300});
        const CannedServer help("HTTP/1.1 200 OK\r\n\r\n");
        const QUrl start =
            page("help.html",
                 countingClicks + QString("<a href='%1' target=_blank>Help").arg(help.url().toString()));
        view->load(start);
        COMPARE_SOON(view->address(), start);
        click(*view, {5, 5});
        QTest::qWait(500);
        QCOMPARE(view->address(), start);
        QCOMPARE(help.connections, 0);
    }

    // The engine would put the page's address there, which may hold a token.
    void dialogsNameTheApplication()
    {
        auto view = m_browser->makeView();
        view->load(page("dialogs.html", ""));
        QStringList titles;
        QTimer watch;
        connect(&watch, &QTimer::timeout, this, [&] {
            if (QWidget* dialog = QApplication::activeModalWidget()) {
                titles << dialog->windowTitle();
                if (titles.size() == 4)
                    view.reset();
                else
                    dialog->close();
            }
        });
        watch.start(10);
        view->run("alert('1 < 2'); confirm('1 < 2'); prompt('1 < 2'); alert('The page goes meanwhile')");
        COMPARE_SOON(titles, QStringList(4, QApplication::applicationName()));
        QTRY_VERIFY(!QApplication::activeModalWidget());
    }

    // Neither by a link nor from a frame; and the page stays as it is.
    void linksStartNoOtherProgram()
    {
        for (const char* scheme : {"mailto", "smb"})
            QDesktopServices::setUrlHandler(scheme, this, "openElsewhere");
        const auto view = m_browser->makeView();
        view->setRectangle({0, 0, 400, 300});
        QSignalSpy loaded(view.get(), &web::View::loaded);
        QSignalSpy failed(view.get(), &web::View::failed);
        const QString style = "style='position:absolute;left:0;width:400px;height:50px;top:";
        const QUrl links =
            page("links.html", countingClicks + QString("<a href='mailto:a@b.test' %1 0'>A</a>"
                                                        "<a href='smb://b.test/c' %1 50px'>B</a>"
                                                        "<a href='mailto:c@d.test' target=frame "
                                                        "%1 100px'>C</a><iframe name=frame %1 "
                                                        "200px'></iframe>")
                                                    .arg(style));
        view->load(links);
        COMPARE_SOON(loaded.count(), 1);
        for (int link = 0; link < 3; ++link) {
            click(*view, {5, 50 * link + 5});
            QTest::qWait(200);
        }
        for (const char* scheme : {"mailto", "smb"})
            QDesktopServices::unsetUrlHandler(scheme);
        QCOMPARE(m_openedElsewhere, QList<QUrl>());
        QCOMPARE(view->address(), links);
        QCOMPARE(loaded.count() + failed.count(), 1);
    }

    // The proxy sees what leaves the device: whole requests by http, only the host's name by https.
    void confidentialPagesGoBySafeWays()
    {
        CannedServer proxy("HTTP/1.1 502 No\r\nContent-Length: 0\r\nConnection: close\r\n\r\n");
        QNetworkProxy::setApplicationProxy(
            {QNetworkProxy::HttpProxy, proxy.serverAddress().toString(), proxy.serverPort()});
        const auto asked = [&](web::EngineBrowser& browser, bool isConfidential, const QUrl& address) {
            proxy.received.clear();
            const auto view = browser.makePrivateView();
            view->isConfidential = isConfidential;
            connect(view.get(), &web::View::failed, this, [&] {
                if (proxy.received.isEmpty())
                    proxy.received = "failed before";
            });
            view->load(address);
            (void)QTest::qWaitFor([&] { return !proxy.received.isEmpty(); }, 30'000);
            return proxy.received.left(proxy.received.indexOf(" HTTP/"));
        };
        const QUrl page("http://school.test:80/match?token=secret");
        CannedServer redirecting("HTTP/1.1 302 Go\r\nLocation: " + page.toEncoded() +
                                 "\r\nContent-Length: 0\r\nConnection: close\r\n\r\n");
        web::EngineBrowser forTesters(*m_window, {}, net::PlainHttp::Anywhere);
        QCOMPARE(asked(*m_browser, true, page), "CONNECT school.test:443");
        QCOMPARE(asked(*m_browser, true, redirecting.url()), "CONNECT school.test:443");
        QCOMPARE(asked(*m_browser, false, page), "GET http://school.test/match?token=secret");
        QCOMPARE(asked(forTesters, true, page), "GET http://school.test/match?token=secret");

        // What a form holds can't be sent elsewhere than it says.
        proxy.received.clear();
        const CannedServer form(
            "HTTP/1.1 200 OK\r\nContent-Type: text/html\r\nConnection: close\r\n\r\n"
            "<form method=post action='http://school.test/in'><input name=password "
            "value=secret></form><script>onload = () => document.forms[0].submit()</script>");
        const auto view = m_browser->makePrivateView();
        view->isConfidential = true;
        QUrl refused;
        view->mayNavigate = [&](const QUrl& address) {
            refused = address;
            return true;
        };
        QSignalSpy failed(view.get(), &web::View::failed);
        view->load(form.url());
        COMPARE_SOON(refused, QUrl("https://school.test/in"));
        COMPARE_SOON(failed.count(), 1);
        QVERIFY2(!proxy.received.contains("POST"), proxy.received);

        // What a host leads to by such a way is the page that was asked for; what a page leads to is not.
        const CannedServer leading("HTTP/1.1 200 OK\r\nContent-Type: text/html\r\nConnection: close\r\n\r\n"
                                   "<script>location.href = 'http://else.test/'</script>");
        for (const auto& [start, host, isAskedFor] :
             {std::tuple{redirecting.url(), "school.test", true}, {leading.url(), "else.test", false}}) {
            proxy.received.clear();
            const auto led = m_browser->makePrivateView();
            led->isConfidential = true;
            led->load(start);
            VERIFY_SOON(proxy.received.contains("CONNECT " + QByteArray(host)));
            QCOMPARE(led->loadedAddress().host() == host, isAskedFor);
        }

        // The engine keeps to the proxy's address for a while.
        BackToPlainHttp circle;
        const quint16 port = proxy.serverPort();
        proxy.close();
        QVERIFY(circle.listen(QHostAddress::LocalHost, port));
        view->load(QUrl("https://school.test/"));
        COMPARE_SOON(failed.count(), 2);
        QVERIFY(circle.requests > 1);
        QCOMPARE(circle.plainRequests, 0);
        QNetworkProxy::setApplicationProxy(QNetworkProxy::NoProxy);
    }

    void pagesFollowTheWindow()
    {
        display::Stage stage({800, 600});
        display::StageView window(stage);
        window.show();
        web::EngineBrowser browser(window);
        const auto view = browser.makeView();
        view->setRectangle({100, 100, 400, 200});
        const auto place = [&] { return window.findChild<QWebEngineView*>()->geometry(); };
        QCOMPARE(place(), QRect(100, 100, 400, 200));
        window.resize(400, 300);
        QTRY_COMPARE(place(), QRect(50, 50, 200, 100));

        // They are made for their points of the stage, whichever host they come from.
        // The first page of all may begin before the engine has scaled it.
        const CannedServer server("HTTP/1.1 200 OK\r\nContent-Type: text/html\r\nConnection: close\r\n\r\n"
                                  "<script>setInterval(() => {"
                                  "document.title = location.hostname + ' ' + innerWidth }, 20)</script>");
        const auto title = [&] { return window.findChild<QWebEngineView*>()->title(); };
        QUrl address = server.url();
        for (const char* host : {"127.0.0.1", "localhost"}) {
            address.setHost(host);
            view->load(address);
            COMPARE_SOON(title(), QString(host) + " 400");
        }
        view->placeWithin(QTransform::fromScale(0.5, 0.5), {200, 200, 800, 400});
        view->load(address);
        COMPARE_SOON(title(), "localhost 800");
        view->setRectangle({100, 100, 400, 200});
        window.resize(800, 600);
        QTRY_COMPARE(place(), QRect(100, 100, 400, 200));
    }

    void hidesWhileCovered()
    {
        const auto view = m_browser->makeView();
        view->setRectangle({0, 0, 100, 100});
        const auto isShown = [&] { return m_window->childAt(50, 50) != nullptr; };
        QVERIFY(isShown());
        m_browser->setCovered(true);
        QVERIFY(!isShown());
        const auto late = m_browser->makeView();
        late->setRectangle({0, 0, 100, 100});
        view->setVisible(false);
        QVERIFY(!isShown());
        m_browser->setCovered(false);
        QVERIFY(isShown());
        late->setVisible(false);
        QVERIFY(!isShown());
    }

    void cleanupTestCase()
    {
        m_browser.reset();
        m_window.reset();
    }
};

int main(int count, char** arguments)
{
    qputenv("QTWEBENGINE_CHROMIUM_FLAGS", "--ignore-certificate-errors"); // nobody vouches for the school's
    web::EngineBrowser::registerSchemes();
    QApplication application(count, arguments);
    EngineViewTest test;
    return QTest::qExec(&test, count, arguments);
}
#include "EngineViewTest.moc"
