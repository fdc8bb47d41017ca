#pragma once

#include "platform/text/Run.h"

#include <QColor>
#include <QPainterPath>

#include <vector>

namespace formula {

// The strokes, areas and texts of a formula, in drawing order. Boxes add to it; it needs none of them to
// paint.
class Drawing
{
public:
    void stroke(const QPainterPath& path, double thickness, QRgb color, Qt::PenCapStyle cap = Qt::RoundCap);
    void fill(const QPainterPath& path, QRgb color);
    // Lies behind what is drawn after it.
    void background(const QRectF& area, QRgb color);
    // A text beginning at this point of its baseline; mirrored, it covers the same room.
    void text(const text::Run& run, const QPointF& baseline, QRgb color, bool mirrored);

    // Paints in the colours given, or all in one: the tint, where it is valid. Backgrounds keep theirs.
    void paint(QPainter& painter, const QColor& tint) const;

private:
    struct Mark
    {
        QPainterPath path;
        text::Run run;
        QPointF baseline;
        QRgb color;
        double thickness = 0;
        Qt::PenCapStyle cap = Qt::RoundCap;
        enum { Stroke, Fill, Background, Text, MirroredText } kind;
    };

    std::vector<Mark> m_marks;
};

} // namespace formula
