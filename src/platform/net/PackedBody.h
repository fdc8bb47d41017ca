#pragma once

#include <QByteArray>
#include <functional>
#include <memory>

struct z_stream_s;

namespace net {

// Unpacks an answer's body, piece by piece as it arrives, whichever of the usual packings it has: gzip, or
// deflate with or without its frame.
class PackedBody
{
public:
    enum class State { Whole, Unfinished, Damaged };

    PackedBody();
    ~PackedBody();

    // Hands on what the bytes hold, in blocks, as long as the taker wants more.
    using Taker = std::function<bool(const QByteArray& block)>;
    void unpack(const QByteArray& bytes, const Taker& take);
    State state() const { return m_state; }

private:
    void begin(char first);

    std::unique_ptr<z_stream_s> m_stream;
    State m_state = State::Unfinished;
    bool m_mayGoOn = false; // with another part
};

} // namespace net
