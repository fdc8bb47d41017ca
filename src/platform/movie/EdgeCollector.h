#pragma once

#include "platform/movie/Movie.h"
#include "platform/movie/Records.h"

#include <map>

namespace movie {

struct StyleLists
{
    QList<Fill> fills;
    struct Line
    {
        LineStyle style;
        bool closes = true; // a stroke that ends where it began is joined there
    };
    QList<Line> lines;
};

// Turns the edges of a shape into paths. An edge is stored once and borders the fill on either side of it, so
// the outline of one fill comes in pieces of any order and direction, which are joined end to end.
class EdgeCollector
{
public:
    // `unit` is the length of one coordinate step in the paths.
    EdgeCollector(double unit, Qt::FillRule fillRule, Budget& budget);

    enum Side { LeftFill, RightFill, Line };

    void moveTo(qint64 x, qint64 y);
    void lineBy(qint64 x, qint64 y);
    // The end counts from the control point.
    void curveBy(qint64 controlX, qint64 controlY, qint64 x, qint64 y);
    // Indexes count from 1; 0 and those outside the lists draw nothing.
    void setStyle(Side side, int index);
    // Ends a layer and goes on with other styles.
    void setStyles(StyleLists styles);

    bool isOutOfRange() const { return m_outOfRange; }
    QList<ShapeLayer> finish();

private:
    struct Point
    {
        qint64 x = 0;
        qint64 y = 0;
        bool operator==(const Point&) const = default;
        auto operator<=>(const Point&) const = default;
    };
    struct Edge
    {
        Point from;
        Point control;
        Point to;
        bool curved = false;
    };
    using Run = QList<Edge>;

    void add(Edge edge);
    static Run reversed(Run run);
    void finishRun(Side side);
    void finishLayer();
    QPainterPath joined(const QList<Run>& runs) const;
    QPainterPath stroked(const QList<Run>& runs, bool closes) const;
    void append(QPainterPath& path, const Run& run) const;
    QPointF scaled(Point point) const { return QPointF(point.x * m_unit, point.y * m_unit); }

    double m_unit;
    Qt::FillRule m_fillRule;
    Budget& m_budget;
    StyleLists m_styles;
    Point m_pen;
    int m_index[3] = {0, 0, 0};
    Run m_run[3];
    std::map<int, QList<Run>> m_fillRuns;
    std::map<int, QList<Run>> m_lineRuns;
    QList<ShapeLayer> m_layers;
    bool m_outOfRange = false;
};

} // namespace movie
