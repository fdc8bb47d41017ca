/*
 * Applies a colour change to single colours and whole pictures, and combines nested changes into
 * one. Results are rounded and clamped only in map(), so combined changes lose nothing in between.
 */
#include "platform/movie/ColorTransform.h"

namespace movie {

QRgb ColorTransform::map(QRgb color) const
{
    const auto channel = [this](int value, int i) {
        return std::clamp(qRound(value * multiply[i] + add[i]), 0, 255);
    };
    return qRgba(channel(qRed(color), 0), channel(qGreen(color), 1), channel(qBlue(color), 2),
                 channel(qAlpha(color), 3));
}

QImage ColorTransform::map(const QImage& picture) const
{
    if (*this == ColorTransform())
        return picture;
    QImage mapped = picture.convertToFormat(QImage::Format_ARGB32_Premultiplied);
    for (int y = 0; y < mapped.height(); ++y) {
        auto* line = reinterpret_cast<QRgb*>(mapped.scanLine(y));
        // The sums hold for plain colours only, so each pixel is divided by its alpha before and
        // multiplied by the new alpha after.
        for (int x = 0; x < mapped.width(); ++x)
            line[x] = qPremultiply(map(qUnpremultiply(line[x])));
    }
    return mapped;
}

ColorTransform ColorTransform::over(const ColorTransform& child) const
{
    ColorTransform both;
    for (int i = 0; i < 4; ++i) {
        both.multiply[i] = multiply[i] * child.multiply[i];
        // The child's result passes through this one: with multiply 0.5 and add 10, a child's add
        // of 20 becomes 0.5 * 20 + 10 = 20.
        both.add[i] = multiply[i] * child.add[i] + add[i];
    }
    return both;
}

} // namespace movie
