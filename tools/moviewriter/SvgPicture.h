#pragma once

#include "platform/movie/Movie.h"
#include "platform/values/Result.h"

namespace movie {

// The drawing of an SVG file as shapes, to be placed from back to front. Texts become outlines; filters,
// masks and embedded pictures are not taken over. The origin is that of the view box: a hand drawn in
// viewBox="-6 -62 12 80" turns about its own point 0, 0.
Result<QList<Shape>> shapesOfSvg(const QByteArray& svg);

} // namespace movie
