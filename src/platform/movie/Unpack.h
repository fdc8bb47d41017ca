#pragma once

#include "platform/values/Result.h"

#include <QByteArray>

namespace movie {

struct UnpackedFile
{
    int version = 0;
    QByteArray body; // what follows the first eight bytes
};

// Checks the signature and unpacks the body. A stream that breaks off gives what came before.
Result<UnpackedFile> unpackFile(const QByteArray& file);

// Unpacks a zlib stream, never more than `limit` bytes.
QByteArray inflated(QByteArrayView packed, qsizetype limit);

} // namespace movie
