/*
 * Turns a fill into a QBrush in the shape's coordinates. A plain colour only passes through the
 * colour transform. A gradient becomes a table of 256 colours, which are then the stops of a Qt
 * gradient. A picture is shrunk for the screen, recoloured and, unless it is tiled, surrounded
 * with its own edge pixels. fillBrush() chooses between these and turns down a matrix without an
 * inverse before the helpers need one.
 */
#include "platform/movie/FillBrush.h"

#include "platform/movie/Shrinking.h"

#include <array>
#include <cmath>

namespace movie {

namespace {

constexpr double gradientRadius = 16384;
constexpr int rampSize = 256;

// Decodes an sRGB channel of 0 … 255 to an amount of light of 0 … 1; channelOf() is the way back.
double lightOf(double channel)
{
    const double c = channel / 255;
    return c <= 0.04045 ? c / 12.92 : std::pow((c + 0.055) / 1.055, 2.4);
}

double channelOf(double light)
{
    return 255 * (light <= 0.0031308 ? light * 12.92 : 1.055 * std::pow(light, 1 / 2.4) - 0.055);
}

// Half way from black to white gives 128 with plain mixing, but 188 in linear light. Alpha is no
// colour and is mixed plainly in both cases.
QRgb mixed(QRgb from, QRgb to, double part, bool linearLight)
{
    const auto plain = [part](double a, double b) { return a + (b - a) * part; };
    const auto channel = [&](int a, int b) {
        return qRound(linearLight ? channelOf(plain(lightOf(a), lightOf(b))) : plain(a, b));
    };
    return qRgba(channel(qRed(from), qRed(to)), channel(qGreen(from), qGreen(to)),
                 channel(qBlue(from), qBlue(to)), qRound(plain(qAlpha(from), qAlpha(to))));
}

// Stops may share a ratio or be out of order, so the colours are worked out step by step instead of being
// left to Qt.
std::array<QRgb, rampSize> ramp(const Gradient& gradient)
{
    std::array<QRgb, rampSize> colors;
    colors.fill(qRgb(0, 0, 0));
    if (gradient.stops.isEmpty())
        return colors;
    const auto& stops = gradient.stops;
    qsizetype last = 0;
    for (int t = 0; t < rampSize; ++t) {
        // Moves on by one stop at most per step. With ratios 0, 100, 100, 200, step 101 reaches
        // the second stop and step 102 the third, from where mixing goes on towards 200.
        if (last + 1 < stops.size() && t > stops[last + 1].ratio)
            ++last;
        const GradientStop& from = stops[last];
        // At the last stop both ends are the same one, so its colour fills the rest of the ramp.
        const GradientStop& to = stops[std::min(last + 1, stops.size() - 1)];
        // Equal ratios must be caught here, or the division below would be by zero. When `to` lies
        // before `from`, one of the first two branches applies, so the part mixed stays between 0
        // and 1.
        if (t <= from.ratio || from.ratio == to.ratio)
            colors[t] = from.color;
        else if (t > to.ratio)
            colors[t] = to.color;
        else
            colors[t] = mixed(from.color, to.color, double(t - from.ratio) / (to.ratio - from.ratio),
                              gradient.linearLight);
    }
    return colors;
}

QBrush gradientBrush(const Fill& fill, const ColorTransform& color)
{
    // In the order of Gradient::Spread, whose value is the index.
    constexpr QGradient::Spread spreads[] = {QGradient::PadSpread, QGradient::ReflectSpread,
                                             QGradient::RepeatSpread};
    QGradientStops stops;
    const auto colors = ramp(fill.gradient);
    // The colour transform is applied to the finished ramp, after mixing, not to the stops of the
    // movie.
    for (int t = 0; t < rampSize; ++t)
        stops.append({t / double(rampSize - 1), QColor::fromRgba(color.map(colors[t]))});
    const auto brush = [&](QGradient&& gradient) {
        gradient.setStops(stops);
        gradient.setSpread(spreads[int(fill.gradient.spread)]);
        return QBrush(gradient);
    };
    if (fill.kind == Fill::Kind::LinearGradient)
        return brush(QLinearGradient(-gradientRadius, 0, gradientRadius, 0));
    // Keeps the bright point off the rim of the circle.
    const double focus = std::clamp(fill.gradient.focus, -0.99, 0.99);
    return brush(QRadialGradient(QPointF(), gradientRadius, QPointF(focus * gradientRadius, 0)));
}

// The picture with its edge pixels repeated outwards as far as `area` reaches. Qt's own brushes only know
// tiling.
QImage extended(const QImage& picture, const QRect& area)
{
    QImage result(area.size(), QImage::Format_ARGB32_Premultiplied);
    for (int y = 0; y < area.height(); ++y) {
        // Rows and columns outside the picture fall back to the nearest edge: column -3 reads
        // column 0.
        const int fromY = std::clamp(area.top() + y, 0, picture.height() - 1);
        const auto* from = reinterpret_cast<const QRgb*>(picture.constScanLine(fromY));
        auto* to = reinterpret_cast<QRgb*>(result.scanLine(y));
        for (int x = 0; x < area.width(); ++x)
            to[x] = from[std::clamp(area.left() + x, 0, picture.width() - 1)];
    }
    return result;
}

QBrush pictureBrush(const Fill& fill, const Movie& movie, const ColorTransform& color, const QRectF& area,
                    const QTransform& toDevice)
{
    const auto* picture = movie.find<QImage>(fill.picture);
    if (!picture)
        return {};
    QImage image = color.map(shrunk(*picture, fill.matrix * toDevice));
    // Makes up for the shrinking, as the fill's matrix expects pixels of the full picture: if 400
    // pixels in width became 100, each one is scaled by 4 first.
    QTransform matrix = QTransform::fromScale(double(picture->width()) / image.width(),
                                              double(picture->height()) / image.height()) *
                        fill.matrix;
    if (!fill.tiled) {
        // Two pixels are enough for smoothing; more than this around a picture is a damaged matrix.
        constexpr int farthest = 2000;
        // Limits how large the extended image can get, whatever the matrix says.
        const QRect reach = image.rect().adjusted(-farthest, -farthest, farthest, farthest);
        // `area` is in the shape's coordinates; the inverse leads it back to pixels of the image.
        // If it misses `reach` altogether, the margin below still leaves an image of 4 × 4 pixels.
        const QRectF covered = matrix.inverted().mapRect(area) & QRectF(reach);
        const QRect needed = covered.toAlignedRect().adjusted(-2, -2, 2, 2);
        image = extended(image, needed);
        // The first pixel of the new image is the one at the corner of `needed`, so the shift has
        // to come before the scaling.
        matrix = QTransform::fromTranslate(needed.left(), needed.top()) * matrix;
    }
    QBrush brush(image);
    brush.setTransform(matrix);
    return brush;
}

} // namespace

QBrush fillBrush(const Fill& fill, const Movie& movie, const ColorTransform& color, const QRectF& area,
                 const QTransform& toDevice)
{
    if (fill.kind == Fill::Kind::Color)
        return QColor::fromRgba(color.map(fill.color));
    // pictureBrush() inverts a matrix built from this one.
    if (!fill.matrix.isInvertible())
        return {};
    if (fill.kind == Fill::Kind::Picture)
        return pictureBrush(fill, movie, color, area, toDevice);
    QBrush brush = gradientBrush(fill, color);
    brush.setTransform(fill.matrix);
    return brush;
}

} // namespace movie
