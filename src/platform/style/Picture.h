#pragma once

#include <QColor>
#include <QPixmap>
#include <QRectF>
#include <memory>

class QPainter;

namespace style {

// The classes of screen density that pictures are made for.
enum class Density { Dpi160, Dpi240, Dpi320 };

// Pixels to a point on a screen of that class: 1, 1.5 or 2.
qreal pixelsPerPoint(Density density);

// The smallest class that gives at least that many pixels to a point.
Density densityFor(qreal pixelsPerPoint);

// A box drawn at any size: the plain skins of buttons, fields and panels.
struct Box
{
    QColor fill;
    QColor border;
    qreal borderWeight = 0;
    bool dashed = false;
    qreal radius = 0;
    QColor lip; // the darker lower edge that makes a button look raised
    qreal lipHeight = 0;
    qreal sink = 0;    // how far a pressed box has moved down
    QSizeF size{0, 0}; // natural size
};

// A picture of the style sheet, named there: a vector drawing or a box. Cheap to copy; an empty one draws
// nothing.
class Picture
{
public:
    Picture() = default;
    explicit Picture(const Box& box);
    // Reads an SVG file. A file that is missing or damaged gives an empty picture.
    static Picture fromFile(const QString& path);

    bool isEmpty() const { return !m_source; }
    bool operator==(const Picture& other) const = default;
    // In points.
    QSizeF size() const;

    // A picture may hold several frames: the groups "frame1", "frame2", … of its drawing.
    int frames() const;

    // Fills the rectangle, as crisp as the painter's scale allows.
    void draw(QPainter& painter, const QRectF& area, int frame = 1) const;

    // The picture for one density class, at its natural size or another one in points.
    QPixmap pixmap(Density density, QSizeF size = {}, int frame = 1) const;

private:
    struct Source;
    std::shared_ptr<const Source> m_source;
};

} // namespace style
