#pragma once

#include "platform/movie/DeviceLayer.h"
#include "platform/movie/Movie.h"

namespace movie {

// Lays a finished layer over what the painter has drawn so far.
void blend(DeviceLayer& layer, QPainter& painter, BlendMode mode);

} // namespace movie
