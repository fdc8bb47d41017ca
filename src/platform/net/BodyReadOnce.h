#pragma once

#include <QIODevice>

namespace net {

// A body that can be read only once. Qt Network sends a request again on its own when the connection closes
// without an answer, by rewinding the body; a student's answer must not arrive twice.
class BodyReadOnce : public QIODevice
{
public:
    BodyReadOnce(const QByteArray& body, QObject* parent)
        : QIODevice(parent)
        , m_rest(body)
    {
        open(QIODevice::ReadOnly);
    }
    bool isSequential() const override { return true; }
    bool seek(qint64) override { return false; }
    bool atEnd() const override { return m_rest.isEmpty() && QIODevice::atEnd(); }
    qint64 bytesAvailable() const override { return m_rest.size() + QIODevice::bytesAvailable(); }

protected:
    qint64 readData(char* data, qint64 maximum) override
    {
        const qsizetype size = std::min<qint64>(maximum, m_rest.size());
        std::copy_n(m_rest.cbegin(), size, data);
        m_rest.remove(0, size);
        return size;
    }
    qint64 writeData(const char*, qint64) override { return -1; }

private:
    QByteArray m_rest;
};

} // namespace net
