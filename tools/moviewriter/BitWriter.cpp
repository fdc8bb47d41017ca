/*
 * Packs values into a growing byte array, either as whole bytes or bit by bit. Both share the last
 * byte and the count of its free bits: a byte write first drops the free bits, while bit fields
 * follow each other without gaps. Compound values such as rectangles first find the width their
 * largest number needs, write that width and then the numbers in it.
 */
#include "moviewriter/BitWriter.h"

#include <bit>
#include <cmath>

namespace movie {

namespace {

constexpr int longLength = 63;

int twips(double pixels)
{
    return int(std::lround(pixels * 20));
}

int fixed16(double value)
{
    return int(std::lround(value * 65536));
}

} // namespace

int bitsFor(std::initializer_list<int> values)
{
    // One bit more than the magnitude, for the sign: 8 needs 5 bits, -8 only 4, as two's
    // complement reaches one further below zero. Zero needs none, so a list of zeros gives 0.
    int most = 0;
    for (const int value : values) {
        const auto magnitude = quint32(value < 0 ? -value - 1 : value);
        most = std::max(most, value == 0 ? 0 : int(std::bit_width(magnitude)) + 1);
    }
    return most;
}

void BitWriter::u8(int value)
{
    align();
    m_data.append(char(value));
}

void BitWriter::u16(int value)
{
    // Low byte first: 0x1234 becomes 34 12.
    u8(value);
    u8(value >> 8);
}

void BitWriter::u32(quint32 value)
{
    u16(int(value & 0xffff));
    u16(int(value >> 16));
}

void BitWriter::bits(quint32 value, int count)
{
    // Highest bit first: 5 in 3 bits on a new byte gives 1010 0000. Bits above `count` are
    // dropped, which makes -3 in 3 bits 101.
    for (int i = count - 1; i >= 0; --i) {
        if (m_free == 0) {
            m_data.append('\0');
            m_free = 8;
        }
        --m_free;
        m_data.back() = char(m_data.back() | (value >> i & 1) << m_free);
    }
}

void BitWriter::bytes(const QByteArray& bytes)
{
    align();
    m_data.append(bytes);
}

void BitWriter::text(const QString& text)
{
    bytes(text.toUtf8());
    u8(0);
}

void BitWriter::rect(const QRectF& rect)
{
    // Outwards, so that nothing is cut.
    const int left = int(std::floor(rect.left() * 20));
    const int right = int(std::ceil(rect.right() * 20));
    const int top = int(std::floor(rect.top() * 20));
    const int bottom = int(std::ceil(rect.bottom() * 20));
    // A square from 0 to 10 pixels has 200 as its largest number and so takes 9 bits for each, 5 +
    // 36 = 41 bits or 6 bytes.
    const int size = bitsFor({left, right, top, bottom});
    align();
    bits(size, 5);
    for (const int value : {left, right, top, bottom})
        signedBits(value, size);
    align();
}

void BitWriter::matrix(const QTransform& matrix)
{
    const auto pair = [this](int first, int second) {
        const int size = bitsFor({first, second});
        bits(size, 5);
        signedBits(first, size);
        signedBits(second, size);
    };
    align();
    const bool scaled = matrix.m11() != 1 || matrix.m22() != 1;
    bits(scaled, 1);
    if (scaled)
        pair(fixed16(matrix.m11()), fixed16(matrix.m22()));
    const bool skewed = matrix.m12() != 0 || matrix.m21() != 0;
    bits(skewed, 1);
    if (skewed)
        pair(fixed16(matrix.m12()), fixed16(matrix.m21()));
    // The offset has no flag and is always written. The identity is thus 7 zero bits, one byte.
    pair(twips(matrix.dx()), twips(matrix.dy()));
    align();
}

void BitWriter::color(QRgb color)
{
    for (const int channel : {qRed(color), qGreen(color), qBlue(color), qAlpha(color)})
        u8(channel);
}

void BitWriter::colorTransform(const ColorTransform& transform)
{
    int multiply[4];
    int add[4];
    // All eight numbers share one width. A factor of 1 is 256 and needs 10 bits.
    int size = 0;
    for (int i = 0; i < 4; ++i) {
        multiply[i] = int(std::lround(transform.multiply[i] * 256));
        add[i] = int(std::lround(transform.add[i]));
        size = std::max(size, bitsFor({multiply[i], add[i]}));
    }
    align();
    bits(3, 2); // both lists follow
    bits(size, 4);
    for (const int value : multiply)
        signedBits(value, size);
    for (const int value : add)
        signedBits(value, size);
    align();
}

void BitWriter::tag(int code, const QByteArray& body)
{
    // The low six bits, all set, announce a 32-bit length. Short bodies use this form too, so an
    // empty tag takes 6 bytes.
    u16(code << 6 | longLength);
    u32(quint32(body.size()));
    bytes(body);
}

} // namespace movie
