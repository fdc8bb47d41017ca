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
    bool takeParts(qint64 count)
    {
        m_parts -= count;
        return !isExceeded();
    }
    bool isExceeded() const { return m_parts < 0; }
    // False for a picture that does not fit. The movie can do without it, and others may still fit.
    bool takePixels(qint64 count)
    {
        constexpr qint64 largestPicture = 64'000'000;
        if (count > std::min(largestPicture, m_pixels))
            return false;
        m_pixels -= count;
        return true;
    }

private:
    qint64 m_parts = 4'000'000; // edges, glyphs, placements, frames
    qint64 m_pixels = 256'000'000;
};

QRectF readRect(ByteReader& in);
// Translations in pixels.
QTransform readMatrix(ByteReader& in);
enum class Channels { Rgb, Rgba };
ColorTransform readColorTransform(ByteReader& in, Channels channels);
QRgb readColor(ByteReader& in, Channels channels);
void skipFilters(ByteReader& in);

} // namespace movie
