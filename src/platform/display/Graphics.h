#pragma once

#include <QBrush>
#include <QPainterPath>
#include <QPen>
#include <functional>
#include <optional>
#include <vector>

class QPainter;

namespace display {

// A retained vector drawing. Lines and shapes are drawn in the current line style and, between beginFill()
// and endFill(), filled; shapes that touch or cross inside one fill cut holes into each other.
class Graphics
{
public:
    // Called after each change.
    explicit Graphics(std::function<void()> changed = {});

    // Thickness 0 is a hairline: one pixel whatever the scale. Dashes are lengths of line and gap in points.
    void lineStyle(double thickness, const QColor& colour = Qt::black, const QList<double>& dashes = {});
    void lineStyle(const QPen& pen);
    void noLine() { lineStyle(QPen(Qt::NoPen)); }

    // A colour, or any other brush; gradients are in the object's own coordinates.
    void beginFill(const QBrush& brush);
    // Repeats the picture as a tile from the origin on; it is smoothed where it is scaled.
    void beginTileFill(const QImage& tile, const QTransform& transform = {});
    void endFill();

    void moveTo(double x, double y);
    void lineTo(double x, double y);
    void curveTo(double controlX, double controlY, double x, double y);
    void drawRect(double x, double y, double width, double height);
    void drawRoundRect(double x, double y, double width, double height, double radius);
    void drawCircle(double x, double y, double radius);
    void drawPath(const QPainterPath& path);
    void drawImage(const QImage& image, const QRectF& target);
    void clear();

    bool isEmpty() const { return m_shapes.empty(); }
    // Lines included.
    QRectF bounds() const;
    // Whether a fill or a line lies there.
    bool contains(QPointF point) const;
    void paint(QPainter& painter) const;

private:
    struct Line
    {
        QPen pen;
        QPainterPath path;
    };
    // A fill with the lines above it.
    struct Shape
    {
        QBrush brush;
        QPainterPath area;
        std::vector<Line> lines;
        QImage image; // fills the area in place of the brush when there is one
    };

    void startShape();
    void startLine();
    template <typename Draw>
    void append(Draw draw);
    void changed();

    std::function<void()> m_changed;
    std::vector<Shape> m_shapes;
    QPen m_pen = QPen(Qt::NoPen);
    QBrush m_brush;
    QPointF m_position;
    bool m_shapeEnded = true;
    bool m_lineEnded = true;
    mutable std::optional<QRectF> m_bounds;
};

} // namespace display
