#pragma once

#include "platform/movie/ColorTransform.h"

#include <QByteArray>
#include <QRectF>
#include <QString>
#include <QTransform>
#include <initializer_list>

namespace movie {

// Writes numbers and bit fields as movie files hold them.
class BitWriter
{
public:
    void u8(int value);
    void u16(int value);
    void u32(quint32 value);
    void bits(quint32 value, int count);
    void signedBits(int value, int count) { bits(quint32(value), count); }
    // Fills the begun byte with zeros.
    void align() { m_free = 0; }
    void bytes(const QByteArray& bytes);
    void text(const QString& text);

    // Lengths are in pixels.
    void rect(const QRectF& rect);
    void matrix(const QTransform& matrix);
    void color(QRgb color);
    void colorTransform(const ColorTransform& transform);

    // A whole tag with its header.
    void tag(int code, const QByteArray& body);

    const QByteArray& data() const { return m_data; }

private:
    QByteArray m_data;
    int m_free = 0; // bits of the last byte that are still to be written
};

// The bits that hold each of the values.
int bitsFor(std::initializer_list<int> values);

} // namespace movie
