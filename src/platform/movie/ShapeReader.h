#pragma once

#include "platform/movie/Movie.h"
#include "platform/movie/Records.h"

namespace movie {

enum class ShapeTag { Shape1, Shape2, Shape3, Shape4, Morph1, Morph2 };

// Reads what follows the character number. Of a morph, its start.
Shape readShape(ByteReader& in, ShapeTag tag, Budget& budget);

// Reads an outline without styles of its own; `unit` is the length of one coordinate step.
QPainterPath readGlyph(ByteReader& in, double unit, Budget& budget);

} // namespace movie
