/*
 * Encodes and decodes single AMF 3 values, with a new writer or reader for each call.
 */
#include "platform/amf/Amf.h"

#include "platform/amf/Reader3.h"
#include "platform/amf/Writer3.h"

namespace amf {

QByteArray encode(const QVariant& value)
{
    QByteArray output;
    Writer3(output).value(value);
    return output;
}

Result<QVariant> decode(const QByteArray& bytes, qsizetype* length)
{
    Input input(bytes);
    const QVariant value = Reader3(input).value();
    if (!input.ok())
        return tl::unexpected(input.error());
    // Set only after success; bytes beyond the value are no error.
    if (length)
        *length = input.position();
    return value;
}

} // namespace amf
