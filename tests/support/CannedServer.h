#pragma once

#include <QTcpServer>
#include <QTcpSocket>
#include <QUrl>

// A server on a free port that sends the same bytes to whoever asks, right or wrong, and then closes, hangs,
// or keeps the connection unless it was asked to close it.
class CannedServer : public QTcpServer
{
public:
    enum class Then { Close, Hang, Keep };

    explicit CannedServer(QByteArray answer, Then then = Then::Close)
    {
        listen(QHostAddress::LocalHost);
        connect(this, &QTcpServer::newConnection, this, [this, answer = std::move(answer), then] {
            QTcpSocket* socket = nextPendingConnection();
            ++connections;
            connect(socket, &QTcpSocket::readyRead, this, [this, socket, answer, then] {
                const QByteArray request = socket->readAll();
                received += request;
                socket->write(answer);
                if (then == Then::Close || (then == Then::Keep && request.contains("Connection: close")))
                    socket->disconnectFromHost();
            });
        });
    }

    QUrl url(const QString& path = "/") const
    {
        return QUrl(QString("http://127.0.0.1:%1%2").arg(serverPort()).arg(path));
    }

    int connections = 0;
    QByteArray received;
};
