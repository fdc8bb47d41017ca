#pragma once

#include <QByteArray>
#include <QString>

// Writes the parts of a movie file by hand: numbers, bit fields and the few records that every case needs.
// Lengths are in twips, 20 to a pixel.
namespace moviebytes {

inline QByteArray u8(int value)
{
    return QByteArray(1, char(value));
}

inline QByteArray u16(int value)
{
    return u8(value) + u8(value >> 8);
}

inline QByteArray u32(quint32 value)
{
    return u16(int(value & 0xffff)) + u16(int(value >> 16));
}

inline QByteArray hex(const char* digits)
{
    return QByteArray::fromHex(digits);
}

// The lowest bits of a number, as text.
inline QString b(int value, int count)
{
    QString bits;
    for (int i = count - 1; i >= 0; --i)
        bits += (value >> i & 1) ? '1' : '0';
    return bits;
}

// Packs zeros and ones, filled up to whole bytes; blanks are for the reader.
inline QByteArray bits(QString text)
{
    text.remove(' ');
    while (text.size() % 8 != 0)
        text += '0';
    QByteArray packed;
    for (qsizetype i = 0; i < text.size(); i += 8)
        packed += char(text.mid(i, 8).toInt(nullptr, 2));
    return packed;
}

inline QByteArray rect(int left, int top, int right, int bottom)
{
    return bits("10100" + b(left, 20) + b(right, 20) + b(top, 20) + b(bottom, 20));
}

inline QByteArray matrix(int x, int y)
{
    return bits("0 0 10100" + b(x, 20) + b(y, 20));
}

inline QByteArray matrix(double scaleX, double scaleY, int x, int y)
{
    return bits("1 11110" + b(int(scaleX * 65536), 30) + b(int(scaleY * 65536), 30) + "0 10100" + b(x, 20) +
                b(y, 20));
}

// Shape records; indexes take four bits.
inline QString edge(int x, int y)
{
    return "11 1111 1" + b(x, 17) + b(y, 17);
}

inline QString curve(int controlX, int controlY, int x, int y)
{
    return "10 1111" + b(controlX, 17) + b(controlY, 17) + b(x, 17) + b(y, 17);
}

inline QString start(int x, int y, int leftFill, int rightFill, int line = 0)
{
    return "0 01111 10100" + b(x, 20) + b(y, 20) + b(leftFill, 4) + b(rightFill, 4) + b(line, 4);
}

// Clockwise, the inside on the right.
inline QString box(int x, int y, int width, int height, int fill, int line = 0)
{
    return start(x, y, 0, fill, line) + edge(width, 0) + edge(0, height) + edge(-width, 0) + edge(0, -height);
}

inline QByteArray records(const QString& text)
{
    return hex("44") + bits(text + "000000");
}

inline QByteArray tag(int code, const QByteArray& body)
{
    return u16(code << 6 | 63) + u32(quint32(body.size())) + body;
}

// Styles as text of hexadecimal digits: the fills and the lines, each with its count.
inline QByteArray shape(int id, const char* styles, const QString& edges, int code = 32)
{
    return tag(code, u16(id) + rect(0, 0, 2000, 2000) + hex(styles) + records(edges));
}

inline QByteArray place(int id, int depth, const QByteArray& where)
{
    return tag(26, u8(6) + u16(depth) + u16(id) + where);
}

const QByteArray showFrame = tag(1, {});

// A stage of 100 × 100 pixels.
inline QByteArray file(const QByteArray& tags, int version = 9)
{
    const QByteArray body = rect(0, 0, 2000, 2000) + u16(24 << 8) + u16(1) + tags;
    return "FWS" + u8(version) + u32(quint32(body.size()) + 8) + body;
}

} // namespace moviebytes
