#pragma once

#include <QColor>
#include <QImage>
#include <array>

namespace movie {

// Changes the colours of what is drawn: channel · multiply + add, on colours that are not premultiplied.
struct ColorTransform
{
    // Red, green, blue, alpha.
    std::array<double, 4> multiply{1, 1, 1, 1};
    std::array<double, 4> add{0, 0, 0, 0}; // in steps of 1/255

    // Everything solid, for silhouettes.
    static ColorTransform opaque() { return {{0, 0, 0, 0}, {0, 0, 0, 255}}; }

    QRgb map(QRgb color) const;
    QImage map(const QImage& picture) const;
    // What a child of the given transform shows under this one.
    ColorTransform over(const ColorTransform& child) const;
    bool operator==(const ColorTransform&) const = default;
};

} // namespace movie
