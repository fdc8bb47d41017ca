#pragma once

#include "platform/movie/ByteReader.h"
#include "platform/movie/ColorTransform.h"

#include <QRectF>
#include <QTransform>

namespace movie {

constexpr double twipsPerPixel = 20;

// What one file may ask for in all. Small files can describe very large movies; whoever makes something
// lasting takes it from here first.
class Budget
{
public:
    // False when it is used up, from then on for good.
    bool takeParts(qint64 count) { return take(m_parts, count); }
    bool takePixels(qint64 count) { return take(m_pixels, count); }
    bool isExceeded() const { return m_exceeded; }

private:
    bool take(qint64& left, qint64 count)
    {
        left -= count;
        m_exceeded = m_exceeded || left < 0;
        return !m_exceeded;
    }

    qint64 m_parts = 4'000'000; // edges, glyphs, placements, frames
    qint64 m_pixels = 64'000'000;
    bool m_exceeded = false;
};

QRectF readRect(ByteReader& in);
// Translations in pixels.
QTransform readMatrix(ByteReader& in);
enum class Channels { Rgb, Rgba };
ColorTransform readColorTransform(ByteReader& in, Channels channels);
QRgb readColor(ByteReader& in, Channels channels);
void skipFilters(ByteReader& in);

} // namespace movie
