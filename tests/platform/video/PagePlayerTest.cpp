#include "Folders.h"
#include "platform/video/Player.h"
#include "platform/web/EngineBrowser.h"
#include "support/CannedServer.h"

#include <QApplication>
#include <QFile>
#include <QSignalSpy>
#include <QTest>

class PagePlayerTest : public QObject
{
    Q_OBJECT

    QWidget m_window;
    std::unique_ptr<web::EngineBrowser> m_browser;

private slots:
    void initTestCase()
    {
        m_window.resize(480, 270);
        m_window.show();
        m_browser = std::make_unique<web::EngineBrowser>(m_window);
    }

    void playsToTheEnd()
    {
        QFile film(SOURCE_FOLDER "/demo/service/data/media/adding.mp4");
        QVERIFY(film.open(QIODevice::ReadOnly));
        const QByteArray content = film.readAll();
        CannedServer server("HTTP/1.1 200 OK\r\nContent-Type: video/mp4\r\nContent-Length: " +
                            QByteArray::number(content.size()) + "\r\n\r\n" + content);
        video::PagePlayer player(*m_browser);
        QSignalSpy started(&player, &video::Player::started);
        QSignalSpy finished(&player, &video::Player::finished);
        // An address that would like to be more than an address.
        player.load(QUrl(server.url().toString() + "?a=\"><script>document.body.remove()</script>"));
        player.show(m_window.rect());
        QTRY_VERIFY_WITH_TIMEOUT(!started.isEmpty(), 30'000);
        QTRY_COMPARE_WITH_TIMEOUT(finished.count(), 1, 30'000);
    }

    void tellsWhenThereIsNoFilm()
    {
        CannedServer server("HTTP/1.1 404 No\r\nContent-Length: 0\r\n\r\n");
        video::PagePlayer player(*m_browser);
        QSignalSpy failed(&player, &video::Player::failed);
        player.load(server.url("/film"));
        QTRY_COMPARE_WITH_TIMEOUT(failed.count(), 1, 30'000);
    }
};

int main(int count, char** arguments)
{
    web::EngineBrowser::registerSchemes();
    QApplication application(count, arguments);
    PagePlayerTest test;
    return QTest::qExec(&test, count, arguments);
}
#include "PagePlayerTest.moc"
