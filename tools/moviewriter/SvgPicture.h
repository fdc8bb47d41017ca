#pragma once

#include "platform/movie/Movie.h"
#include "platform/values/Result.h"

namespace movie {

// The drawing of an SVG file as shapes, to be placed from back to front. Texts become outlines; filters,
// masks and embedded pictures are not taken over.
Result<QList<Shape>> shapesOfSvg(const QByteArray& svg);

} // namespace movie
