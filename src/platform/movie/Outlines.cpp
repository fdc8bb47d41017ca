/*
 * Walks instances down through nested timelines and turns what it finds into paths in the
 * coordinates of the outermost timeline. One collector serves both entry points: touch areas keep
 * a path for each part, while a mask leaves out lines and is merged into one path. The descent
 * counter is asked before going deeper and before taking a shape, and a refusal just leaves that
 * part out.
 */
#include "platform/movie/Outlines.h"

#include "platform/movie/Descent.h"
#include "platform/movie/ShapePainter.h"
#include "platform/movie/TextPainter.h"

#include <QPainterPathStroker>

namespace movie {

namespace {

enum class Lines { Included, LeftOut };

class OutlineCollector
{
public:
    OutlineCollector(const Movie& movie, Lines lines)
        : m_movie(movie)
        , m_lines(lines)
    {
    }

    void add(const Instance& instance, const QTransform& outer)
    {
        // The character number is tested first, so that a successful enter is what reaches the
        // leave at the end. A return added in between would break that pairing.
        if (instance.character <= 0 || !m_descent.enter())
            return;
        // Points pass through the instance's own matrix first, then through that of its parent.
        const QTransform matrix = instance.matrix * outer;
        if (const auto* timeline = m_movie.find<Timeline>(instance.character)) {
            // A nested timeline counts with what it shows in frame 0.
            for (const int index : timeline->at(0).shown) {
                const Instance& child = timeline->instances[index];
                if (child.visible && child.clipDepth == 0)
                    add(child, matrix);
            }
        } else if (const auto* shape = m_movie.find<Shape>(instance.character)) {
            if (m_descent.spend(costOf(*shape)))
                add(*shape, matrix);
        } else if (const auto* picture = m_movie.find<QImage>(instance.character)) {
            addBox(picture->rect(), matrix);
        } else if (const auto* text = m_movie.find<StaticText>(instance.character)) {
            addBox(textBounds(*text, m_movie), matrix);
        } else if (const auto* field = m_movie.find<TextField>(instance.character)) {
            addBox(field->bounds, matrix);
        }
        m_descent.leave();
    }

    QList<QPainterPath> paths;

private:
    void add(const Shape& shape, const QTransform& matrix)
    {
        for (const ShapeLayer& layer : shape.layers) {
            for (const FilledPath& fill : layer.fills)
                paths.append(matrix.map(fill.path));
            for (const StrokedPath& stroke : layer.strokes) {
                if (m_lines == Lines::LeftOut)
                    continue;
                QPainterPathStroker stroker;
                // The line is widened before mapping, so it stretches with the shape; a width of
                // 0.2 counts as 1, and as 2 under a doubling matrix.
                stroker.setWidth(std::max(1.0, stroke.line.width));
                paths.append(matrix.map(stroker.createStroke(stroke.path)));
            }
        }
    }

    void addBox(const QRectF& box, const QTransform& matrix)
    {
        QPainterPath path;
        path.addRect(box);
        paths.append(matrix.map(path));
    }

    const Movie& m_movie;
    Lines m_lines;
    Descent m_descent;
};

} // namespace

QList<QPainterPath> outlines(const Movie& movie, const QList<Instance>& instances)
{
    OutlineCollector collector(movie, Lines::Included);
    for (const Instance& instance : instances) {
        if (instance.visible && instance.clipDepth == 0)
            collector.add(instance, {});
    }
    return collector.paths;
}

QPainterPath maskOutline(const Movie& movie, const Instance& mask)
{
    OutlineCollector collector(movie, Lines::LeftOut);
    // Called directly, because the tests for visibility and clip depth in outlines would turn a
    // mask away.
    collector.add(mask, {});
    QPainterPath whole;
    for (const QPainterPath& path : collector.paths)
        whole = whole.united(path);
    return whole;
}

} // namespace movie
