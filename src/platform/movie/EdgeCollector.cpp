/*
 * Collects edges into runs, one for each side that has a style, and files finished runs under
 * their style's index. A move or a change of style ends a run, so each run is connected and has
 * one style. At the end of a layer the runs of a fill are joined into outlines, while those of a
 * line stay separate. Points remain whole numbers until they are written to a path, so ends can be
 * compared exactly.
 */
#include "platform/movie/EdgeCollector.h"

namespace movie {

namespace {
constexpr qint64 farthestCoordinate = 1 << 30;
}

EdgeCollector::EdgeCollector(double unit, Qt::FillRule fillRule, Budget& budget)
    : m_unit(unit)
    , m_fillRule(fillRule)
    , m_budget(budget)
{
}

void EdgeCollector::moveTo(qint64 x, qint64 y)
{
    // The runs must end before the pen jumps, or they would contain a gap.
    for (const Side side : {LeftFill, RightFill, Line})
        finishRun(side);
    m_pen = {x, y};
}

void EdgeCollector::lineBy(qint64 x, qint64 y)
{
    const Point to{m_pen.x + x, m_pen.y + y};
    add({m_pen, m_pen, to, false});
}

void EdgeCollector::curveBy(qint64 controlX, qint64 controlY, qint64 x, qint64 y)
{
    const Point control{m_pen.x + controlX, m_pen.y + controlY};
    // From a pen at 0, 0, the arguments 10, 0, 0, 10 give the control point 10, 0 and the end 10,
    // 10.
    add({m_pen, control, {control.x + x, control.y + y}, true});
}

void EdgeCollector::add(Edge edge)
{
    for (const Point& point : {edge.control, edge.to})
        m_outOfRange |= std::max(std::abs(point.x), std::abs(point.y)) > farthestCoordinate;
    // Once a point is out of range, all later edges are dropped and the pen stands still. finish()
    // still returns what came before, so the caller has to ask isOutOfRange().
    if (m_outOfRange || !m_budget.takeParts(1))
        return;
    for (const Side side : {LeftFill, RightFill, Line}) {
        if (m_index[side] != 0)
            m_run[side].append(edge);
    }
    m_pen = edge.to;
}

void EdgeCollector::setStyle(Side side, int index)
{
    // Must come before the index changes, because the run is filed under the current one.
    finishRun(side);
    const auto known = side == Line ? m_styles.lines.size() : m_styles.fills.size();
    // An index beyond the list becomes 0, for which add() stores no edges. So no run is ever filed
    // under 0, and finishLayer() can subtract 1.
    m_index[side] = index <= known ? index : 0;
}

void EdgeCollector::setStyles(StyleLists styles)
{
    // The old runs refer to the old lists, so they are turned into paths before the lists are
    // replaced.
    finishLayer();
    m_styles = std::move(styles);
    for (int& index : m_index)
        index = 0;
}

EdgeCollector::Run EdgeCollector::reversed(Run run)
{
    std::reverse(run.begin(), run.end());
    // Both the order of the edges and the ends of each are swapped; the control point serves
    // either direction.
    for (Edge& edge : run)
        std::swap(edge.from, edge.to);
    return run;
}

void EdgeCollector::finishRun(Side side)
{
    Run run = std::exchange(m_run[side], {});
    if (run.isEmpty())
        return;
    // Turning the left side's runs puts the fill on the same side of every run, so that pieces
    // from both sides can follow each other in one outline.
    if (side == LeftFill)
        run = reversed(run);
    auto& piles = side == Line ? m_lineRuns : m_fillRuns;
    piles[m_index[side]].append(run);
}

void EdgeCollector::finishLayer()
{
    for (const Side side : {LeftFill, RightFill, Line})
        finishRun(side);
    ShapeLayer layer;
    // The map is sorted, so fills and strokes are listed by rising style index, whatever order
    // they were drawn in.
    for (const auto& [index, runs] : m_fillRuns)
        layer.fills.append({m_styles.fills[index - 1], joined(runs)});
    for (const auto& [index, runs] : m_lineRuns) {
        const auto& line = m_styles.lines[index - 1];
        layer.strokes.append({line.style, stroked(runs, line.closes)});
    }
    if (!layer.fills.isEmpty() || !layer.strokes.isEmpty())
        m_layers.append(layer);
    m_fillRuns.clear();
    m_lineRuns.clear();
}

QList<ShapeLayer> EdgeCollector::finish()
{
    finishLayer();
    return std::exchange(m_layers, {});
}

QPainterPath EdgeCollector::joined(const QList<Run>& runs) const
{
    std::multimap<Point, qsizetype> beginnings;
    std::multimap<Point, qsizetype> ends;
    for (qsizetype i = 0; i < runs.size(); ++i) {
        beginnings.emplace(runs[i].first().from, i);
        ends.emplace(runs[i].last().to, i);
    }
    // Each run is listed under its beginning and its end, but taking it erases only one entry. The
    // mark makes takeOne() pass over the other.
    QList<bool> used(runs.size(), false);
    const auto takeOne = [&](std::multimap<Point, qsizetype>& known, Point point) {
        for (auto next = known.find(point); next != known.end() && next->first == point;) {
            const qsizetype run = next->second;
            next = known.erase(next);
            if (!std::exchange(used[run], true))
                return &runs[run];
        }
        return static_cast<const Run*>(nullptr);
    };
    QPainterPath path;
    path.setFillRule(m_fillRule);
    while (!beginnings.empty()) {
        const Point start = beginnings.begin()->first;
        const Run* run = takeOne(beginnings, start);
        // All entries at this point were used already. takeOne() has erased them, so the loop
        // still comes to its end.
        if (!run)
            continue;
        path.moveTo(scaled(start));
        Run turned;
        while (run) {
            // Say the runs are A to B, C to B and C to A. After the first nothing begins at B, so
            // the second is turned and leads to C; there its own entry is skipped as used, and the
            // third returns to A.
            append(path, *run);
            const Point end = run->last().to;
            run = end == start ? nullptr : takeOne(beginnings, end);
            // Some files give the edges of one fill in mixed directions.
            if (const Run* opposite = run || end == start ? nullptr : takeOne(ends, end)) {
                turned = reversed(*opposite);
                run = &turned;
            }
        }
        // An outline whose next piece cannot be found is closed by a straight line.
        path.closeSubpath();
    }
    return path;
}

QPainterPath EdgeCollector::stroked(const QList<Run>& runs, bool closes) const
{
    QPainterPath path;
    for (const Run& run : runs) {
        path.moveTo(scaled(run.first().from));
        append(path, run);
        // Only a run that returns to its beginning needs a decision; others keep their open ends.
        if (run.last().to != run.first().from)
            continue;
        if (closes) {
            path.closeSubpath();
        } else {
            // Qt joins ends that meet exactly.
            constexpr double gap = 1e-4;
            // The last element is the end point for curves as well as lines, so moving it leaves
            // the rest of the shape alone.
            const int last = path.elementCount() - 1;
            path.setElementPositionAt(last, path.elementAt(last).x + gap, path.elementAt(last).y + gap);
        }
    }
    return path;
}

void EdgeCollector::append(QPainterPath& path, const Run& run) const
{
    // The path must already stand at the run's first point, since no edge's beginning is written
    // here.
    for (const Edge& edge : run) {
        if (edge.curved)
            path.quadTo(scaled(edge.control), scaled(edge.to));
        else
            path.lineTo(scaled(edge.to));
    }
}

} // namespace movie
