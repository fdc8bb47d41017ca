#pragma once

#include "platform/movie/Movie.h"

class QPainter;

namespace movie {

struct ShapeStyle
{
    const Movie& movie;
    ColorTransform color;
    bool strokes = true;
    // What the widths of strokes are scaled by: the complete matrix to the device, unless nine-slice scaling
    // is to leave them as they are.
    QTransform strokeScale;
};

void paintShape(QPainter& painter, const Shape& shape, const ShapeStyle& style);

QRectF shapeBounds(const Shape& shape);

// What drawing it costs, compared with an instance.
int costOf(const Shape& shape);

} // namespace movie
