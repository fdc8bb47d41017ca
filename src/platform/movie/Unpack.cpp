/*
 * Checks the head of a movie file and returns its body, which is copied, inflated by zlib or
 * decoded by liblzma, depending on the signature. Both decoders write through collected(), which
 * asks for one buffer after another until nothing more comes or the limit is reached. The limit is
 * the declared length, capped at largestFile, less the header. Errors within a stream are not told
 * apart: what was unpacked before them is kept, and only an empty body is a failure.
 */
#include "platform/movie/Unpack.h"

#include <array>
#include <lzma.h>
#include <zlib.h>

namespace movie {

namespace {

constexpr qsizetype largestFile = 128 << 20;
// Serves as the decoder's memory limit: a file whose properties ask for more ends without output.
constexpr quint64 largestDictionary = 192 << 20;
constexpr qsizetype headerLength = 8;
constexpr qsizetype lzmaPropertiesOffset = 12;
constexpr qsizetype lzmaDataOffset = 17;

// Appends what `step` writes into a buffer, until it writes nothing more or the limit is reached. Output
// grows as it comes, since the length that a file declares may be a lie.
template <typename Step>
QByteArray collected(qsizetype limit, Step step)
{
    QByteArray output;
    std::array<char, 1 << 16> buffer;
    while (output.size() < limit) {
        // The last piece is cut to fit: a limit of 100,000 gives 65,536 and then 34,464 bytes.
        // With a limit of zero or less the loop never starts.
        const auto room = std::min<qsizetype>(buffer.size(), limit - output.size());
        const qsizetype written = step(buffer.data(), room);
        if (written == 0)
            break;
        output.append(buffer.data(), written);
    }
    return output;
}

QByteArray unpackedLzma(const QByteArray& file, qsizetype limit)
{
    // The stand-alone decoder wants an unpacked length after the properties; all ones mean "unknown".
    const QByteArray head =
        file.mid(lzmaPropertiesOffset, lzmaDataOffset - lzmaPropertiesOffset) + QByteArray(8, '\xff');
    lzma_stream stream = LZMA_STREAM_INIT;
    if (lzma_alone_decoder(&stream, largestDictionary) != LZMA_OK)
        return {};
    stream.next_in = reinterpret_cast<const uint8_t*>(head.data());
    stream.avail_in = head.size();
    // The decoder gets its input in two parts: the 13 bytes of the head, then the file from
    // lzmaDataOffset on. The flag keeps the second part from being handed over again once it is
    // used up. The file must be longer than that offset, which unpackFile() checks.
    bool headTaken = false;
    const auto output = collected(limit, [&](char* buffer, qsizetype room) {
        stream.next_out = reinterpret_cast<uint8_t*>(buffer);
        stream.avail_out = room;
        lzma_ret state = LZMA_OK;
        while (stream.avail_out > 0 && state == LZMA_OK) {
            if (stream.avail_in == 0 && !headTaken) {
                stream.next_in = reinterpret_cast<const uint8_t*>(file.data()) + lzmaDataOffset;
                stream.avail_in = file.size() - lzmaDataOffset;
                headTaken = true;
            }
            state = lzma_code(&stream, LZMA_RUN);
        }
        return room - qsizetype(stream.avail_out);
    });
    lzma_end(&stream);
    return output;
}

} // namespace

QByteArray inflated(QByteArrayView packed, qsizetype limit)
{
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK)
        return {};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream.avail_in = uInt(packed.size());
    const auto output = collected(limit, [&](char* buffer, qsizetype room) {
        stream.next_out = reinterpret_cast<Bytef*>(buffer);
        stream.avail_out = uInt(room);
        int state = Z_OK;
        // Ends with a full buffer, the end of the stream or an error. After the latter two the
        // next step writes nothing, which stops collected().
        while (stream.avail_out > 0 && state == Z_OK)
            state = inflate(&stream, Z_NO_FLUSH);
        return room - qsizetype(stream.avail_out);
    });
    inflateEnd(&stream);
    return output;
}

Result<UnpackedFile> unpackFile(const QByteArray& file)
{
    const auto signature = file.left(3);
    const bool known = signature == "FWS" || signature == "CWS" || signature == "ZWS";
    // The length is tested before the version byte is touched; a version of zero is refused.
    if (!known || file.size() < headerLength || file[3] == 0)
        return failure(Error::Kind::Damaged, QStringLiteral("This is not a movie file."));
    // The lowest byte comes first: 0, 1, 0, 0 means 256. Without uchar, a byte from 128 up could
    // be extended with its sign and spoil the higher bits.
    quint32 declared = 0;
    for (int i = 0; i < 4; ++i)
        declared |= quint32(uchar(file[4 + i])) << (8 * i);
    const qsizetype limit = std::min<qsizetype>(declared, largestFile) - headerLength;

    UnpackedFile unpacked;
    unpacked.version = uchar(file[3]);
    // A declared length below 8 makes the limit negative, which mid() would take as "all the
    // rest"; hence the zero.
    if (signature == "FWS")
        unpacked.body = file.mid(headerLength, std::max<qsizetype>(limit, 0));
    else if (signature == "CWS")
        unpacked.body = inflated(QByteArrayView(file).sliced(headerLength), limit);
    else if (file.size() > lzmaDataOffset)
        unpacked.body = unpackedLzma(file, limit);
    if (unpacked.body.isEmpty())
        return failure(Error::Kind::Damaged, QStringLiteral("The movie file cannot be unpacked."));
    return unpacked;
}

} // namespace movie
