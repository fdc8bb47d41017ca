/*
 * Scales each side of a picture on its own, so one that is squeezed in one direction keeps its
 * pixels in the other.
 */
#include "platform/movie/Shrinking.h"

#include <cmath>

namespace movie {

QImage shrunk(const QImage& picture, const QTransform& toDevice)
{
    const auto length = [](int pixels, double scale) {
        return scale < 0.5 ? std::max(1, int(std::ceil(pixels * scale))) : pixels;
    };
    // The length of a transformed unit step, so rotation does not count as shrinking.
    const QSize size(length(picture.width(), std::hypot(toDevice.m11(), toDevice.m12())),
                     length(picture.height(), std::hypot(toDevice.m21(), toDevice.m22())));
    return size == picture.size() ? picture
                                  : picture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

} // namespace movie
