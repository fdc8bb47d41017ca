#pragma once

#include <QPointF>
#include <QTransform>

namespace display {

// How an object is scaled and turned about its pivot. Angles are degrees, clockwise.
struct Geometry
{
    double scaleX = 1;
    double scaleY = 1;
    double rotation = 0;
    double skew = 0;               // what the vertical axis is turned beyond the horizontal one
    QPointF pivot;                 // the point in own coordinates that stays in place
    bool scalesFromOrigin = false; // the pivot stays in place only when the object is turned

    QTransform matrix() const;
    // What makes such a matrix, apart from its translation; a mirrored axis is one of negative scale.
    static Geometry of(const QTransform& matrix);

    // The scale that decides the width, or the height, in the container: on an object turned by more than 45
    // degrees, its own vertical makes the container's width.
    double& scaleAlong(Qt::Orientation side);
};

} // namespace display
