/*
 * Works out the finished look of a picture: applyTo() folds the tint into the colour transform,
 * maps the pixels through it and then lays the glow underneath. The colour step works on plain
 * colour values and the glow on premultiplied ones, so the picture is converted between them. The
 * glow is a blurred copy of the coloured picture's alpha, which therefore has to be finished
 * first.
 */
#include "platform/display/Appearance.h"

#include <array>
#include <cmath>
#include <vector>

namespace display {

ColourTransform ColourTransform::tinted(const QColor& tint) const
{
    // A tint of red 200 at a quarter opacity turns the identity into factor 0.75 and offset 50, so
    // red 100 becomes 125. A fully transparent tint changes nothing.
    const double part = tint.alphaF();
    const auto mixed = [part](double own, double other) { return own * (1 - part) + other * part; };
    return {mixed(redFactor, 0),
            mixed(greenFactor, 0),
            mixed(blueFactor, 0),
            mixed(alphaFactor, 1),
            mixed(redOffset, tint.red()),
            mixed(greenOffset, tint.green()),
            mixed(blueOffset, tint.blue()),
            alphaOffset};
}

QColor ColourTransform::colour() const
{
    // Fractions are cut off, and offsets outside 0 to 255 are held at the ends.
    const auto channel = [](double offset) { return std::clamp(int(offset), 0, 255); };
    return {channel(redOffset), channel(greenOffset), channel(blueOffset)};
}

double Appearance::margin() const
{
    return glow ? glow->blur : 0;
}

using Channel = std::array<uchar, 256>;

// One table for each channel spares the arithmetic per pixel. With factor 2, a value of 200 would
// be 400 and is held at 255.
static Channel mappedChannel(double factor, double offset)
{
    Channel channel;
    for (int value = 0; value < 256; ++value)
        channel[value] = uchar(std::clamp(std::lround(value * factor + offset), 0L, 255L));
    return channel;
}

static QImage transformed(const QImage& picture, const ColourTransform& colours)
{
    const Channel red = mappedChannel(colours.redFactor, colours.redOffset);
    const Channel green = mappedChannel(colours.greenFactor, colours.greenOffset);
    const Channel blue = mappedChannel(colours.blueFactor, colours.blueOffset);
    const Channel alpha = mappedChannel(colours.alphaFactor, colours.alphaOffset);
    // Premultiplied channels are already scaled by alpha, so an offset would act too strongly on
    // half-transparent pixels. Hence plain ARGB here and premultiplied again at the end.
    QImage result = picture.convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < result.height(); ++y) {
        auto* line = reinterpret_cast<QRgb*>(result.scanLine(y));
        for (QRgb* pixel = line; pixel != line + result.width(); ++pixel) {
            // Where nothing was drawn nothing appears, whatever the offsets.
            if (qAlpha(*pixel) != 0)
                *pixel = qRgba(red[qRed(*pixel)], green[qGreen(*pixel)], blue[qBlue(*pixel)],
                               alpha[qAlpha(*pixel)]);
        }
    }
    return result.convertToFormat(QImage::Format_ARGB32_Premultiplied);
}

// Replaces each of count values, a step apart, by the mean of those within the reach.
static void blurLine(uchar* values, int count, qsizetype step, int reach, std::vector<uchar>& before)
{
    // The results overwrite the values in place, while the running sum still needs the old ones.
    before.resize(count);
    for (int i = 0; i < count; ++i)
        before[i] = values[i * step];
    // The divisor stays the same at the ends, where missing neighbours count as 0. With reach 1,
    // the values 0 0 90 0 0 become 0 30 30 30 0.
    const int width = 2 * reach + 1;
    int sum = 0;
    // Starts with the values ahead of the first place; the loop then adds the one entering the
    // window and takes off the one leaving it.
    for (int i = 0; i < std::min(reach, count); ++i)
        sum += before[i];
    for (int i = 0; i < count; ++i) {
        sum += i + reach < count ? before[i + reach] : 0;
        sum -= i - reach - 1 >= 0 ? before[i - reach - 1] : 0;
        values[i * step] = uchar(sum / width);
    }
}

static QImage glowing(const QImage& picture, const Glow& glow, double scale)
{
    QImage halo = picture.convertToFormat(QImage::Format_Alpha8);
    // A quarter, because each of the two passes spreads by the reach: a blur of 16 at scale 1
    // gives 4, so 8 pixels to each side.
    const int reach = std::max(1, int(std::lround(glow.blur * scale / 4)));
    std::vector<uchar> line;
    // Two passes make a soft edge of half the blur to each side.
    for (int pass = 0; pass < 2; ++pass) {
        for (int y = 0; y < halo.height(); ++y)
            blurLine(halo.scanLine(y), halo.width(), 1, reach, line);
        // Down a column the step is the length of a line in bytes, which may be more than the
        // width because lines are padded.
        for (int x = 0; x < halo.width(); ++x)
            blurLine(halo.bits() + x, halo.height(), halo.bytesPerLine(), reach, line);
    }
    QImage result = picture.convertToFormat(QImage::Format_ARGB32_Premultiplied);
    for (int y = 0; y < result.height(); ++y) {
        auto* pixels = reinterpret_cast<QRgb*>(result.scanLine(y));
        const uchar* shine = halo.constScanLine(y);
        for (int x = 0; x < result.width(); ++x) {
            // The glow gets only the opacity the pixel leaves free, so an opaque pixel stays as it
            // is and no sum passes 255. On an empty pixel, a shine of 10 at strength 16 gives an
            // alpha of about 160.
            const int left = 255 - qAlpha(pixels[x]);
            const double part = std::min(255.0, shine[x] * glow.strength) / 255 * left / 255;
            const auto under = [&](int channel) { return int(channel * part); };
            pixels[x] = qRgba(qRed(pixels[x]) + under(glow.colour.red()),
                              qGreen(pixels[x]) + under(glow.colour.green()),
                              qBlue(pixels[x]) + under(glow.colour.blue()), qAlpha(pixels[x]) + under(255));
        }
    }
    return result;
}

QImage Appearance::applyTo(const QImage& picture, double scale) const
{
    const ColourTransform shown = colours.tinted(tint);
    // The glow is added after this, so it keeps its own colour whatever the tint.
    const QImage coloured = shown.isIdentity() ? picture : transformed(picture, shown);
    return glow ? glowing(coloured, *glow, scale) : coloured;
}

} // namespace display
