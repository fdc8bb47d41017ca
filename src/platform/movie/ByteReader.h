#pragma once

#include <QByteArrayView>
#include <QString>

namespace movie {

// Reads numbers, bit fields and texts from one bounded stretch of a movie file. A read past its end gives
// zeros and leaves the reader failed, so that a caller can read a whole record and ask `ok()` once.
class ByteReader
{
public:
    // The file's version decides how texts are encoded.
    ByteReader(QByteArrayView data, int fileVersion)
        : m_data(data)
        , m_version(fileVersion)
    {
    }

    bool ok() const { return !m_failed; }
    void fail() { m_failed = true; }
    bool atEnd() const { return m_position >= m_data.size(); }
    qsizetype position() const { return m_position; }
    qsizetype remaining() const { return m_data.size() - m_position; }
    int fileVersion() const { return m_version; }

    int u8();
    int u16();
    int s16() { return qint16(u16()); }
    quint32 u32();
    double fixed8() { return s16() / 256.0; }

    // Most significant bit first; whole-byte reads drop what is left of a begun byte.
    quint32 bits(int count);
    int signedBits(int count);
    bool flag() { return bits(1) != 0; }
    void align() { m_bit = 0; }

    QByteArrayView bytes(qsizetype count);
    QByteArrayView rest() { return bytes(remaining()); }
    // Up to a zero byte, which must be there.
    QString text();
    // Of a given length; a closing zero byte is dropped.
    QString text(qsizetype length);

    // A reader of the same stretch that stands elsewhere; failed when that lies outside.
    ByteReader at(qsizetype position) const;
    ByteReader slice(qsizetype length) { return {bytes(length), m_version}; }

private:
    QString decoded(QByteArrayView bytes) const;

    QByteArrayView m_data;
    int m_version;
    qsizetype m_position = 0;
    int m_bit = 0; // bits of the byte before m_position that are still to be read
    bool m_failed = false;
};

// The letter of a byte in the code page that files before version 6 were written in.
char16_t westernLetter(uchar byte);

} // namespace movie
