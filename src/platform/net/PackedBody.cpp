/*
 * Feeds each arriving piece to one zlib stream and hands the result on in blocks. The first byte
 * to arrive decides how the stream is set up, and the stream lives on between calls of unpack(),
 * so a body may be cut anywhere. After the last piece m_state tells whether the body came to its
 * end.
 */
#include "platform/net/PackedBody.h"

#include <zlib.h>

namespace net {

PackedBody::PackedBody() = default;

PackedBody::~PackedBody()
{
    if (m_stream)
        inflateEnd(m_stream.get());
}

static constexpr char gzipMark = 0x1F;

// The first byte tells the packings apart. Servers that say "deflate" mean either of the last two.
void PackedBody::begin(char first)
{
    // In zlib's window argument, 16 more asks for a gzip frame and a negative number for no frame.
    constexpr int gzip = 16 + MAX_WBITS, framed = MAX_WBITS, bare = -MAX_WBITS;
    m_stream = std::make_unique<z_stream>();
    m_mayGoOn = first == gzipMark;
    if (inflateInit2(m_stream.get(), m_mayGoOn ? gzip : (first & 0xF) == Z_DEFLATED ? framed : bare) != Z_OK)
        m_state = State::Damaged;
}

void PackedBody::unpack(const QByteArray& bytes, const Taker& take)
{
    if (bytes.isEmpty() || m_state == State::Damaged)
        return;
    if (!m_stream)
        begin(bytes.front());
    m_stream->next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    m_stream->avail_in = uInt(bytes.size());
    QByteArray block(64 * 1024, Qt::Uninitialized);
    bool isBlockFull = false;
    while (m_state != State::Damaged && (m_stream->avail_in > 0 || isBlockFull)) {
        // A packed body may be several, one after the other. Anything else behind it belongs to none.
        if (m_state == State::Whole) {
            m_mayGoOn = m_mayGoOn && *m_stream->next_in == gzipMark;
            if (!m_mayGoOn)
                return;
            inflateReset(m_stream.get());
        }
        m_stream->next_out = reinterpret_cast<Bytef*>(block.data());
        m_stream->avail_out = uInt(block.size());
        const int result = inflate(m_stream.get(), Z_NO_FLUSH);
        const bool isSound = result == Z_OK || result == Z_STREAM_END || result == Z_BUF_ERROR;
        m_state = !isSound ? State::Damaged : result == Z_STREAM_END ? State::Whole : State::Unfinished;
        // A full block may leave output waiting inside zlib although the input is used up, so the
        // loop goes round again. Z_BUF_ERROR then only says that nothing was left.
        isBlockFull = m_stream->avail_out == 0 && m_state == State::Unfinished;
        if (!take(block.first(block.size() - m_stream->avail_out)))
            return;
    }
}

} // namespace net
