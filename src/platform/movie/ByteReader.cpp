/*
 * Reads little-endian numbers, bit fields and texts from a stretch of bytes. Whole-byte reads go
 * through bytes(), which checks the bounds and moves the position; bits() fetches its bytes
 * through u8() and so shares that check. A failure is never taken back, so later reads fail as
 * well. Texts are cut out as bytes first and then decoded by file version.
 */
#include "platform/movie/ByteReader.h"

namespace movie {

char16_t westernLetter(uchar byte)
{
    // Code page 1252 differs from Latin 1 in these places only; 0 marks the unused ones.
    static constexpr char16_t special[32] = {0x20ac, 0,      0x201a, 0x0192, 0x201e, 0x2026, 0x2020, 0x2021,
                                             0x02c6, 0x2030, 0x0160, 0x2039, 0x0152, 0,      0x017d, 0,
                                             0,      0x2018, 0x2019, 0x201c, 0x201d, 0x2022, 0x2013, 0x2014,
                                             0x02dc, 0x2122, 0x0161, 0x203a, 0x0153, 0,      0x017e, 0x0178};
    // The range is tested first because it guards the index. 0x80 becomes 0x20ac, while the unused
    // 0x81 keeps its value.
    const bool differs = byte >= 0x80 && byte < 0xa0 && special[byte - 0x80] != 0;
    return differs ? special[byte - 0x80] : char16_t(byte);
}

QByteArrayView ByteReader::bytes(qsizetype count)
{
    align();
    // The position stays where it was on failure. A negative count, as a miscalculated length may
    // give, fails too.
    if (m_failed || count < 0 || count > remaining()) {
        m_failed = true;
        return {};
    }
    const auto found = m_data.sliced(m_position, count);
    m_position += count;
    return found;
}

int ByteReader::u8()
{
    const auto found = bytes(1);
    return found.isEmpty() ? 0 : uchar(found[0]);
}

int ByteReader::u16()
{
    const auto found = bytes(2);
    return found.isEmpty() ? 0 : uchar(found[0]) | uchar(found[1]) << 8;
}

quint32 ByteReader::u32()
{
    // The low half is read in a statement of its own, since the order of two reads within one
    // expression would not be fixed.
    const quint32 low = u16();
    return low | quint32(u16()) << 16;
}

quint32 ByteReader::bits(int count)
{
    quint64 value = 0;
    while (count > 0) {
        if (m_bit == 0) {
            u8();
            if (m_failed)
                return 0;
            m_bit = 8;
        }
        const int taken = std::min(count, m_bit);
        const int left = m_bit - taken;
        // The current byte is the one before m_position, as u8() has already moved on. From 0xB4
        // (10110100), bits(3) gives 101 = 5 and leaves five bits; a following bits(7) takes those
        // and the top two of the next byte.
        value = value << taken | (uchar(m_data[m_position - 1]) >> left & ((1 << taken) - 1));
        m_bit = left;
        count -= taken;
    }
    return quint32(value);
}

int ByteReader::signedBits(int count)
{
    // Without this the shift below would be by -1, which is undefined.
    if (count == 0)
        return 0;
    const qint64 value = bits(count);
    // A set top bit means a negative number: five bits 11101 are 29, and 29 - 32 gives -3. In 64
    // bits this also works for a count of 32.
    return int(value >> (count - 1) ? value - (qint64(1) << count) : value);
}

QString ByteReader::text()
{
    align();
    const auto end = m_data.sliced(m_position).indexOf('\0');
    if (m_failed || end < 0) {
        m_failed = true;
        return {};
    }
    const auto found = bytes(end);
    // Steps over the zero byte, so that the next read begins behind it.
    bytes(1);
    return decoded(found);
}

QString ByteReader::text(qsizetype length)
{
    auto found = bytes(length);
    // Drops however many zeros stand at the end; those in the middle stay.
    while (found.endsWith('\0'))
        found.chop(1);
    return decoded(found);
}

ByteReader ByteReader::at(qsizetype position) const
{
    ByteReader other = *this;
    other.align();
    // The position just behind the last byte is allowed and gives a reader at its end. A failure
    // of this reader passes on to the new one.
    other.m_failed = m_failed || position < 0 || position > m_data.size();
    other.m_position = other.m_failed ? m_data.size() : position;
    return other;
}

QString ByteReader::decoded(QByteArrayView bytes) const
{
    if (m_version >= 6)
        return QString::fromUtf8(bytes);
    QString text(bytes.size(), Qt::Uninitialized);
    std::transform(bytes.begin(), bytes.end(), text.begin(),
                   [](char byte) { return QChar(westernLetter(uchar(byte))); });
    return text;
}

} // namespace movie
