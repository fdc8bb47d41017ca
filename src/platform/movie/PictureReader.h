#pragma once

#include "platform/movie/Records.h"

#include <QImage>

namespace movie {

// Each reads what follows the character number; a null image means damage.

// A JPEG that shares its tables with others of the file. The tables may be empty.
QImage readSharedTablesJpeg(ByteReader& in, QByteArrayView tables, Budget& budget);

// A JPEG, PNG or GIF, the first optionally with its transparency apart.
enum class PictureTag { Plain, WithAlpha, WithAlphaAndDeblocking };
QImage readPicture(ByteReader& in, PictureTag tag, Budget& budget);

// Pixels packed without loss.
QImage readLossless(ByteReader& in, Channels channels, Budget& budget);

} // namespace movie
