#pragma once

#include "platform/movie/Movie.h"
#include "platform/values/Result.h"

namespace movie {

// Reads an asset movie (.swf) as data: nothing that the file carries runs. Parts that are damaged or unknown
// are left out; a file that holds no movie, or more than a page can need, is an error.
Result<Movie> readMovie(const QByteArray& file);

} // namespace movie
