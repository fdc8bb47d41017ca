#pragma once

#include <QTcpServer>
#include <QTcpSocket>
#include <QUrl>

// A server on a free port that sends the same bytes to whoever asks, right or wrong, and then closes or
// hangs.
class CannedServer : public QTcpServer
{
public:
    enum class Then { Close, Hang };

    explicit CannedServer(QByteArray answer, Then then = Then::Close)
    {
        listen(QHostAddress::LocalHost);
        connect(this, &QTcpServer::newConnection, this, [this, answer = std::move(answer), then] {
            QTcpSocket* socket = nextPendingConnection();
            ++connections;
            connect(socket, &QTcpSocket::readyRead, this, [this, socket, answer, then] {
                received += socket->readAll();
                socket->write(answer);
                if (then == Then::Close)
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
