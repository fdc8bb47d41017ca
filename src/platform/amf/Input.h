#pragma once

#include "platform/values/Result.h"

#include <QtEndian>
#include <optional>

namespace amf {

// Bytes read from the front, big-endian. The first failure sticks: after it every read gives zero or nothing,
// so that readers check once at the end and in each loop.
class Input
{
public:
    explicit Input(const QByteArray& bytes)
        : m_bytes(bytes)
    {
    }

    bool ok() const { return !m_error; }
    const Error& error() const { return *m_error; }
    void fail(const QString& message, Error::Kind kind = Error::Kind::Damaged);

    qsizetype position() const { return m_position; }
    qsizetype remaining() const { return ok() ? m_bytes.size() - m_position : 0; }

    template <typename Number>
    Number number()
    {
        if (!require(1, sizeof(Number)))
            return {};
        const auto value = qFromBigEndian<Number>(m_bytes.constData() + m_position);
        m_position += sizeof(Number);
        return value;
    }
    quint8 byte() { return number<quint8>(); }
    // The next byte, which stays.
    quint8 peek() { return require(1, 1) ? quint8(m_bytes.at(m_position)) : 0; }
    QByteArray bytes(quint32 length);
    QString text(quint32 length) { return QString::fromUtf8(bytes(length)); }

    // Fails unless that many items of at least that many bytes can still follow.
    bool require(quint32 count, quint32 bytesEach);

    // Every value read passes here; a tiny input must not swell into a huge result or a deep stack.
    void countValues(qsizetype count);
    bool enter();
    void leave() { --m_depth; }

private:
    QByteArray m_bytes;
    qsizetype m_position = 0;
    qsizetype m_values = 0;
    int m_depth = 0;
    std::optional<Error> m_error;
};

} // namespace amf
