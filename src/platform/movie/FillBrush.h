#pragma once

#include "platform/movie/Movie.h"

#include <QBrush>

namespace movie {

// The brush that paints a fill over `area`, in the shape's coordinates, which `toDevice` leads to the screen.
// Empty when the fill shows nothing.
QBrush fillBrush(const Fill& fill, const Movie& movie, const ColorTransform& color, const QRectF& area,
                 const QTransform& toDevice);

} // namespace movie
