#pragma once

#include <QString>
#include <functional>

namespace values {

// Notes for developers and for authors of activity files, from all parts of the program. Switched off in
// every build until someone debugging turns it on; until then no line is even put together.
class Trace
{
public:
    static inline bool traceEnable = false;

    // Joins texts, whole numbers, and whatever has a toText().
    template <typename... Pieces>
    static void log(const Pieces&... pieces)
    {
        if (traceEnable)
            write((QString() + ... + text(pieces)));
    }

    // Takes all lines, in place of the annunciator and the debug output, and switches the trace on; none
    // switches it off.
    static void setSink(std::function<void(const QString&)> sink);

    static QString quoted(const QString& text) { return u'"' + text + u'"'; }

private:
    static void write(const QString& line);
    static QString text(const QString& piece) { return piece; }
    static QString text(const char* piece) { return QString::fromUtf8(piece); }
    static QString text(qint64 piece) { return QString::number(piece); }
    static QString text(int piece) { return QString::number(piece); }
    template <typename Piece>
    requires requires(const Piece& piece) { piece.toText(); }
    static QString text(const Piece& piece) { return piece.toText(); }
};

} // namespace values
