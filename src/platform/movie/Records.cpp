/*
 * Reads the small records that larger ones are built from. Several of them store the bit width of
 * their numbers ahead of the numbers, so the order of reads is part of the format, and the
 * bit-packed ones align to whole bytes before and after.
 */
#include "platform/movie/Records.h"

namespace movie {

QRectF readRect(ByteReader& in)
{
    in.align();
    // One width serves all four edges, which come as left, right, top, bottom. A stored 2000 is
    // 100 pixels.
    const int size = int(in.bits(5));
    const double left = in.signedBits(size);
    const double right = in.signedBits(size);
    const double top = in.signedBits(size);
    const double bottom = in.signedBits(size);
    in.align();
    return QRectF(QPointF(left, top) / twipsPerPixel, QPointF(right, bottom) / twipsPerPixel);
}

QTransform readMatrix(ByteReader& in)
{
    const auto readPair = [&in] {
        const int size = int(in.bits(5));
        // Read in a statement of its own to fix the order of the two reads.
        const double first = in.signedBits(size);
        return std::pair<double, double>(first, in.signedBits(size));
    };
    in.align();
    // Factors are fixed point with 16 fractional bits: 98304 means 1.5. A missing pair leaves the
    // identity; the translation has no flag and is read in any case.
    std::pair<double, double> scale(65536, 65536);
    std::pair<double, double> skew(0, 0);
    if (in.flag())
        scale = readPair();
    if (in.flag())
        skew = readPair();
    const auto move = readPair();
    in.align();
    return {scale.first / 65536,  skew.first / 65536,         skew.second / 65536,
            scale.second / 65536, move.first / twipsPerPixel, move.second / twipsPerPixel};
}

ColorTransform readColorTransform(ByteReader& in, Channels channels)
{
    in.align();
    // The flag for adding comes first, yet the factors to multiply by precede the summands in the
    // data.
    const bool hasAdd = in.flag();
    const bool hasMultiply = in.flag();
    const int size = int(in.bits(4));
    const int count = channels == Channels::Rgba ? 4 : 3;
    ColorTransform transform;
    for (int i = 0; hasMultiply && i < count; ++i)
        transform.multiply[i] = in.signedBits(size) / 256.0;
    for (int i = 0; hasAdd && i < count; ++i)
        transform.add[i] = in.signedBits(size);
    in.align();
    return transform;
}

QRgb readColor(ByteReader& in, Channels channels)
{
    const int red = in.u8();
    const int green = in.u8();
    const int blue = in.u8();
    return qRgba(red, green, blue, channels == Channels::Rgba ? in.u8() : 255);
}

void skipFilters(ByteReader& in)
{
    // Filters carry no overall length, so each must be skipped by its exact size or all that
    // follows is misread. An unknown kind has no known size and fails the reader, which also ends
    // the loop.
    for (int count = in.u8(); count > 0 && in.ok(); --count) {
        switch (in.u8()) {
        case 0: // shadow
            in.bytes(23);
            break;
        case 1: // blur
            in.bytes(9);
            break;
        case 2: // glow
            in.bytes(15);
            break;
        case 3: // bevel
            in.bytes(27);
            break;
        case 4: // gradient glow
        case 7: // gradient bevel
            // With three colours this skips 5 * 3 + 19 = 34 bytes.
            in.bytes(5 * in.u8() + 19);
            break;
        case 5: { // convolution
            const int columns = in.u8();
            in.bytes(4 * columns * in.u8() + 13);
            break;
        }
        case 6: // colour matrix
            in.bytes(80);
            break;
        default:
            in.fail();
        }
    }
}

} // namespace movie
