#pragma once

#include "platform/movie/Movie.h"

namespace movie {

enum class Packing { None, Zlib };

// Writes what `readMovie` gives back as a movie file: shapes, pictures, sprites and text fields, and the
// names of system fonts. Characters may use those of a lower number only. Glyphs and static texts are not
// written: draw their outlines as shapes.
QByteArray writeMovie(const Movie& movie, Packing packing = Packing::Zlib);

} // namespace movie
