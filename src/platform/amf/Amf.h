#pragma once

#include "platform/amf/Record.h"
#include "platform/values/Result.h"

// One value in AMF 3, as stored files hold it. Values are described in Value.h, records in Record.h.
namespace amf {

QByteArray encode(const QVariant& value);

// Reads the value that the bytes begin with. All or nothing: broken or hostile input gives an error.
// Where the end of the value matters, "length" receives the number of bytes read.
Result<QVariant> decode(const QByteArray& bytes, qsizetype* length = nullptr);

} // namespace amf
