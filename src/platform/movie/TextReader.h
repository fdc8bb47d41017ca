#pragma once

#include "platform/movie/Movie.h"
#include "platform/movie/Records.h"

namespace movie {

// Each reads what follows the character number.

Font readFirstFont(ByteReader& in, Budget& budget);
// `unitsPerEm` is 1024 or, in the later tag, 20480.
Font readFont(ByteReader& in, int unitsPerEm, Budget& budget);
// Gives a first font its name and the characters of its glyphs.
void readFontInfo(ByteReader& in, bool hasLanguage, Font& font);

StaticText readStaticText(ByteReader& in, Channels channels, const Movie& movie, Budget& budget);
TextField readTextField(ByteReader& in);

} // namespace movie
