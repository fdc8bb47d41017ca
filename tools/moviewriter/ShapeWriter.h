#pragma once

#include "platform/movie/Movie.h"

namespace movie {

// The body of a shape's tag after the character number. All paths of a shape are filled by the rule of its
// first one.
QByteArray writtenShape(const Shape& shape);

} // namespace movie
