/*
 * Decodes the pictures of a movie into images with premultiplied alpha. JPEG data is mended and
 * then handed to Qt's reader, PNG and GIF go there as they are, and losslessly packed pixels are
 * inflated and converted here. Each way takes its pixels from the shared budget before decoding or
 * unpacking them, and a refusal gives a null image.
 */
#include "platform/movie/PictureReader.h"

#include "platform/movie/Unpack.h"

#include <QBuffer>
#include <QImageReader>

namespace movie {

namespace {

const QByteArray jpegStart("\xff\xd8");
const QByteArray jpegEnd("\xff\xd9");
const QByteArray strayEndAndStart("\xff\xd9\xff\xd8");

bool isFrameHeader(uchar marker)
{
    return marker >= 0xc0 && marker <= 0xc2;
}

// Old authoring programs left an end mark and a second start mark between the segments.
QByteArray repairedJpeg(QByteArrayView jpeg)
{
    QByteArray repaired;
    qsizetype at = 0;
    // Walks the segments before the frame header, each of which needs four bytes for its mark and
    // length. What follows that header is copied untouched, since compressed data may hold bytes
    // that look like marks.
    while (at + 4 <= jpeg.size() && uchar(jpeg[at]) == 0xff && !isFrameHeader(uchar(jpeg[at + 1]))) {
        if (jpeg.sliced(at).startsWith(strayEndAndStart)) {
            at += strayEndAndStart.size();
            continue;
        }
        const bool bare = uchar(jpeg[at + 1]) == 0xd8;
        // The first start mark is kept, later ones are dropped.
        if (bare && !repaired.isEmpty()) {
            at += 2;
            continue;
        }
        // The stored length counts its own two bytes but not the mark: ff db 00 43 is 2 + 67 = 69
        // bytes long. Even a stored zero moves on by two, so the loop ends.
        const qsizetype length = bare ? 2 : 2 + (uchar(jpeg[at + 2]) << 8 | uchar(jpeg[at + 3]));
        // A segment cut short by the end of the data is copied as far as it goes.
        repaired += jpeg.sliced(at, std::min(length, jpeg.size() - at));
        at = std::min(at + length, jpeg.size());
    }
    repaired += jpeg.sliced(at);
    if (!repaired.endsWith(jpegEnd))
        repaired += jpegEnd;
    return repaired;
}

QImage decoded(const QByteArray& data, const char* format, Budget& budget)
{
    QBuffer buffer;
    buffer.setData(data);
    QImageReader reader(&buffer, format);
    // The size comes from the header, so an oversized picture is turned down before its pixels are
    // decoded.
    const QSize size = reader.size();
    if (size.isEmpty() || !budget.takePixels(qint64(size.width()) * size.height()))
        return {};
    return reader.read().convertToFormat(QImage::Format_ARGB32_Premultiplied);
}

// Colours come multiplied by their alpha; rounding in the file can leave them above it.
QRgb bounded(int red, int green, int blue, int alpha)
{
    return qRgba(std::min(red, alpha), std::min(green, alpha), std::min(blue, alpha), alpha);
}

void setAlpha(QImage& picture, const QByteArray& alpha)
{
    // Without exactly one alpha byte for each pixel the picture keeps the alpha it has.
    if (alpha.size() != qsizetype(picture.width()) * picture.height())
        return;
    const char* next = alpha.data();
    for (int y = 0; y < picture.height(); ++y) {
        auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        for (int x = 0; x < picture.width(); ++x, ++next)
            line[x] = bounded(qRed(line[x]), qGreen(line[x]), qBlue(line[x]), uchar(*next));
    }
}

enum class PixelFormat { Palette = 3, Bits15 = 4, Bits32 = 5 };

// Filled up to 256 entries, so that any byte of pixel data is a valid index. A count of 0 reads
// nothing from the colours.
QList<QRgb> palette(const uchar* colors, int count, Channels channels)
{
    const int step = channels == Channels::Rgba ? 4 : 3;
    QList<QRgb> found;
    for (int i = 0; i < count; ++i, colors += step)
        found.append(bounded(colors[0], colors[1], colors[2], step == 4 ? colors[3] : 255));
    // Indexes outside the palette.
    found.resize(256, step == 4 ? qRgba(0, 0, 0, 0) : qRgb(0, 0, 0));
    return found;
}

QRgb pixel15(const uchar* pixel)
{
    // High byte first; the topmost bit is ignored. Repeating the upper bits in the lower ones
    // spreads five bits over the full range: 31 becomes 255 and 16 becomes 132.
    const int value = pixel[0] << 8 | pixel[1];
    const auto widened = [value](int shift) {
        const int channel = value >> shift & 31;
        return channel << 3 | channel >> 2;
    };
    return qRgb(widened(10), widened(5), widened(0));
}

} // namespace

QImage readSharedTablesJpeg(ByteReader& in, QByteArrayView tables, Budget& budget)
{
    auto jpeg = in.rest();
    // Four bytes have room for a start and an end mark but for no table, so the picture is read by
    // itself.
    if (tables.size() <= 4)
        return decoded(repairedJpeg(jpeg), "jpeg", budget);
    // The end mark of the tables and the start mark of the picture go, so that both join into one
    // stream.
    if (tables.endsWith(jpegEnd))
        tables.chop(2);
    if (jpeg.startsWith(jpegStart))
        jpeg = jpeg.sliced(2);
    return decoded(repairedJpeg(tables.toByteArray() + jpeg.toByteArray()), "jpeg", budget);
}

QImage readPicture(ByteReader& in, PictureTag tag, Budget& budget)
{
    // Only the plain tag lacks a length and runs to the end; with the others the alpha data
    // follows the picture, so the length must be read first.
    const qsizetype length = tag == PictureTag::Plain ? in.remaining() : in.u32();
    if (tag == PictureTag::WithAlphaAndDeblocking)
        in.u16();
    const auto data = in.bytes(length);
    // The data itself tells the format, not the tag. Separate alpha is applied to JPEG alone.
    if (data.startsWith("\x89PNG"))
        return decoded(data.toByteArray(), "png", budget);
    if (data.startsWith("GIF8"))
        return decoded(data.toByteArray(), "gif", budget);
    QImage picture = decoded(repairedJpeg(data), "jpeg", budget);
    // Asks for one byte more than there are pixels, while setAlpha accepts only an exact match.
    if (tag != PictureTag::Plain && !picture.isNull())
        setAlpha(picture, inflated(in.rest(), qsizetype(picture.width()) * picture.height() + 1));
    return picture;
}

QImage readLossless(ByteReader& in, Channels channels, Budget& budget)
{
    // The cast accepts any byte, so the range check below has to come before the format is relied
    // on.
    const auto format = PixelFormat(in.u8());
    const int width = in.u16();
    const int height = in.u16();
    // The byte holds the number of colours less one, so 255 means 256. It is present only with a
    // palette.
    const int colors = format == PixelFormat::Palette ? in.u8() + 1 : 0;
    const bool known = format >= PixelFormat::Palette && format <= PixelFormat::Bits32;
    if (!known || !in.ok() || width == 0 || height == 0 || !budget.takePixels(qint64(width) * height))
        return {};

    const int pixelSize = format == PixelFormat::Palette ? 1 : format == PixelFormat::Bits15 ? 2 : 4;
    // Rows are padded to a multiple of four bytes: five pixels of two bytes take 12, not 10.
    const qsizetype rowSize = (qsizetype(width) * pixelSize + 3) / 4 * 4;
    const qsizetype paletteSize = colors * (channels == Channels::Rgba ? 4 : 3);
    const qsizetype expected = paletteSize + rowSize * height;
    QByteArray data = inflated(in.rest(), expected);
    if (data.isEmpty())
        return {};
    // Data that ends early is filled up with zeros: the rows that did arrive are still shown, and
    // the loops below stay inside the buffer.
    data.resize(expected, '\0');

    const auto* bytes = reinterpret_cast<const uchar*>(data.constData());
    const auto table = palette(bytes, colors, channels);
    QImage picture(width, height, QImage::Format_ARGB32_Premultiplied);
    for (int y = 0; y < height; ++y) {
        const uchar* pixel = bytes + paletteSize + rowSize * y;
        auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        for (int x = 0; x < width; ++x, pixel += pixelSize) {
            // Pixels of four bytes hold alpha first, then red, green and blue; without an alpha
            // channel that first byte is ignored.
            if (format == PixelFormat::Palette)
                line[x] = table[*pixel];
            else if (format == PixelFormat::Bits15)
                line[x] = pixel15(pixel);
            else
                line[x] = bounded(pixel[1], pixel[2], pixel[3], channels == Channels::Rgba ? pixel[0] : 255);
        }
    }
    return picture;
}

} // namespace movie
