#pragma once

#include <QColor>
#include <QImage>
#include <optional>

namespace display {

// A shine around an object's outline.
struct Glow
{
    QColor colour = QColor(0x00, 0xFF, 0x00);
    double blur = 16;     // width in points
    double strength = 16; // how quickly it becomes opaque

    bool operator==(const Glow&) const = default;
};

// Maps each channel of each drawn pixel to channel * factor + offset; offsets run from -255 to 255.
struct ColourTransform
{
    double redFactor = 1, greenFactor = 1, blueFactor = 1, alphaFactor = 1;
    double redOffset = 0, greenOffset = 0, blueOffset = 0, alphaOffset = 0;

    // The same, and then everything drawn in that one colour as far as the colour is opaque. The transparency
    // stays.
    ColourTransform tinted(const QColor& tint) const;
    // The colour that the offsets make: black where nothing was ever tinted.
    QColor colour() const;
    bool isIdentity() const { return *this == ColourTransform(); }
    bool operator==(const ColourTransform&) const = default;
};

// What is done to the finished picture of an object and its children.
struct Appearance
{
    ColourTransform colours;
    QColor tint = Qt::transparent;
    std::optional<Glow> glow;

    bool isPlain() const { return !glow && colours.tinted(tint).isIdentity(); }
    // How far the glow reaches beyond the picture, in points.
    double margin() const;
    // Expects a premultiplied picture with room for the margin; scale is its pixels per point.
    QImage applyTo(const QImage& picture, double scale) const;
};

} // namespace display
