#pragma once

#include "platform/movie/Movie.h"
#include "platform/values/Result.h"

// Builds an asset movie from a folder. Each SVG or PNG file is a symbol named as the file; one whose name
// begins with "_" can be used by others but is not exported. The origin of an SVG is that of its view box.
// "movie.json", if there is one, adds symbols made of parts:
//
//   {"symbols": [
//     {"name": "lid", "frames": [{"label": "closed", "parts": [{"symbol": "_closed"}]},
//                                {"label": "open",   "parts": [{"symbol": "_open", "y": -12}]}]},
//     {"name": "jar", "parts": [{"symbol": "_glass"},
//                               {"symbol": "lid", "name": "top", "x": 4},
//                               {"text": "1", "name": "number_txt", "x": 10, "y": 60, "width": 50,
//                                "height": 30, "size": 20, "color": "#334455", "align": "center", "bold":
//                                true}]}]}
//
// A frame with "after": N follows N frames behind the one before it; the parts move there in the frames
// between. Parts stand from back to front. Each may have x, y, scale, scaleX, scaleY, rotation, alpha,
// visible, and "masks": the number of parts after it that show only inside it. A text may have font, wrap and
// html.
Result<movie::Movie> movieOfFolder(const QString& folder);
