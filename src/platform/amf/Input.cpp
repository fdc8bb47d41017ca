/*
 * Checks each read against the bytes left and bounds the number and nesting of values.
 */
#include "platform/amf/Input.h"

namespace amf {

static constexpr int MaxDepth = 100;
static constexpr qsizetype MaxValues = 5'000'000;

void Input::fail(const QString& message, Error::Kind kind)
{
    // Keeps the first message and position, as later failures may only follow from it.
    if (ok())
        m_error = Error{kind, QStringLiteral("%1 (at byte %2)").arg(message).arg(m_position)};
}

QByteArray Input::bytes(quint32 length)
{
    if (!require(length, 1))
        return {};
    const QByteArray result = m_bytes.mid(m_position, length);
    m_position += length;
    return result;
}

bool Input::require(quint32 count, quint32 bytesEach)
{
    // Multiplied in 64 bits, as 0x20000000 items of 8 bytes would wrap to 0 in 32.
    if (ok() && quint64(count) * bytesEach > quint64(remaining()))
        fail(QStringLiteral("The data ends too early"));
    return ok();
}

void Input::countValues(qsizetype count)
{
    m_values += count;
    if (m_values > MaxValues)
        fail(QStringLiteral("Too many values"), Error::Kind::TooLarge);
}

bool Input::enter()
{
    // The depth rises even on failure, so callers must call leave() in either case.
    if (++m_depth > MaxDepth)
        fail(QStringLiteral("Values are nested too deeply"), Error::Kind::TooLarge);
    return ok();
}

} // namespace amf
