/*
 * Builds a matrix from scale, rotation, skew and pivot, and reads those numbers, apart from the
 * pivot, back from a matrix.
 */
#include "platform/display/Geometry.h"

#include <cmath>

namespace display {

QTransform Geometry::matrix() const
{
    const QTransform horizontal = QTransform().rotate(rotation);
    const QTransform vertical = skew == 0 ? horizontal : QTransform().rotate(rotation + skew);
    const QTransform turned(horizontal.m11() * scaleX, horizontal.m12() * scaleX, vertical.m21() * scaleY,
                            vertical.m22() * scaleY, 0, 0);
    // With scalesFromOrigin, pivot x 10 and scaleX 2 give place 20: unturned, own x 0 lands on -10
    // * 2 + 20 = 0, so the origin stays put.
    const QPointF place = scalesFromOrigin ? QPointF(pivot.x() * scaleX, pivot.y() * scaleY) : pivot;
    return QTransform::fromTranslate(-pivot.x(), -pivot.y()) * turned *
           QTransform::fromTranslate(place.x(), place.y());
}

Geometry Geometry::of(const QTransform& matrix)
{
    Geometry found;
    found.rotation = qRadiansToDegrees(std::atan2(matrix.m12(), matrix.m11()));
    found.skew =
        std::remainder(qRadiansToDegrees(std::atan2(-matrix.m21(), matrix.m22())) - found.rotation, 360);
    found.scaleX = std::hypot(matrix.m11(), matrix.m12());
    found.scaleY = std::hypot(matrix.m21(), matrix.m22());
    // An axis mirrored by m22 = -1 first reads as a skew of 180 degrees either way; this turns it
    // into skew 0 with scaleY -1.
    if (std::abs(found.skew) > 90) {
        found.skew = std::remainder(found.skew - 180, 360);
        found.scaleY = -found.scaleY;
    }
    if (std::abs(found.skew) < 1e-6)
        found.skew = 0;
    return found;
}

double& Geometry::scaleAlong(Qt::Orientation side)
{
    const double turn = qDegreesToRadians(rotation);
    // At rotation 90 the sine is 1 and the cosine 0, so Qt::Horizontal picks scaleY.
    const bool isLying = std::abs(std::sin(turn)) > std::abs(std::cos(turn));
    return (side == Qt::Horizontal) != isLying ? scaleX : scaleY;
}

} // namespace display
