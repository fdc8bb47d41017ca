#include "platform/movie/MoviePainter.h"

#include "platform/movie/Blending.h"
#include "platform/movie/Descent.h"
#include "platform/movie/DeviceLayer.h"
#include "platform/movie/NineSlice.h"
#include "platform/movie/ShapePainter.h"
#include "platform/movie/TextPainter.h"

namespace movie {

namespace {

// What drawing into a layer of its own costs, compared with an instance.
constexpr int layerCost = 100;

class Canvas
{
public:
    explicit Canvas(const Movie& movie)
        : m_movie(movie)
    {
    }

    void draw(QPainter& painter, int character, int frame, const ColorTransform& color);
    void draw(QPainter& painter, const QList<const Instance*>& instances, const ColorTransform& color);

private:
    void draw(QPainter& painter, const Instance& instance, const ColorTransform& color);
    void drawBlended(QPainter& painter, const Instance& instance, const ColorTransform& color);
    void drawMasked(QPainter& painter, const QList<const Instance*>& instances,
                    const QList<const Instance*>& masks, const ColorTransform& color);
    void drawSliced(QPainter& painter, const Timeline& timeline, const NineSlice& slices,
                    const QTransform& matrix, const ColorTransform& color);
    void drawShape(QPainter& painter, const Shape& shape, const ColorTransform& color,
                   const QTransform& strokeScale)
    {
        if (m_descent.spend(costOf(shape)))
            paintShape(painter, shape, {m_movie, color, !m_isMask, strokeScale});
    }

    const Movie& m_movie;
    Descent m_descent;
    bool m_isMask = false;
    int m_layers = 0; // that what is drawn now will be laid over others with
};

QList<const Instance*> shownInstances(const Timeline& timeline, int frame)
{
    QList<const Instance*> shown;
    for (const int index : timeline.at(frame).shown)
        shown.append(&timeline.instances[index]);
    return shown;
}

void Canvas::draw(QPainter& painter, int character, int frame, const ColorTransform& color)
{
    if (!m_descent.enter())
        return;
    if (const Timeline* timeline = m_movie.timelineOf(character)) {
        draw(painter, shownInstances(*timeline, frame), color);
    } else if (const auto* shape = m_movie.find<Shape>(character)) {
        drawShape(painter, *shape, color, painter.deviceTransform());
    } else if (const auto* picture = m_movie.find<QImage>(character)) {
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        painter.drawImage(0, 0, color.map(*picture));
    } else if (const auto* text = m_movie.find<StaticText>(character);
               text && m_descent.spend(int(text->glyphs.size()))) {
        paintText(painter, *text, m_movie, color);
    } else if (const auto* field = m_movie.find<TextField>(character)) {
        paintText(painter, *field, m_movie, color);
    }
    m_descent.leave();
}

void Canvas::draw(QPainter& painter, const QList<const Instance*>& instances, const ColorTransform& color)
{
    // What stands under the same masks is drawn together.
    QList<const Instance*> masks;
    QList<const Instance*> group;
    const auto drawGroup = [&] { drawMasked(painter, std::exchange(group, {}), masks, color); };
    for (const Instance* instance : instances) {
        const auto hasEnded = [&](const Instance* mask) { return mask->clipDepth < instance->depth; };
        if (std::any_of(masks.begin(), masks.end(), hasEnded)) {
            drawGroup();
            masks.removeIf(hasEnded);
        }
        if (instance->clipDepth > 0) {
            drawGroup();
            masks.append(instance);
        } else if (instance->visible) {
            group.append(instance);
        }
    }
    drawGroup();
}

void Canvas::drawMasked(QPainter& painter, const QList<const Instance*>& instances,
                        const QList<const Instance*>& masks, const ColorTransform& color)
{
    if (instances.isEmpty() || !m_descent.spend(int(masks.size()) * layerCost))
        return;
    if (masks.isEmpty()) {
        for (const Instance* instance : instances)
            drawBlended(painter, *instance, color);
        return;
    }
    const QRect pixels = reachablePixels(painter);
    DeviceLayer content(painter, pixels);
    if (content.isEmpty())
        return;
    ++m_layers;
    for (const Instance* instance : instances)
        drawBlended(content.painter(), *instance, color);
    --m_layers;
    const bool wasMask = std::exchange(m_isMask, true);
    for (const Instance* mask : masks) {
        DeviceLayer silhouette(painter, pixels);
        draw(silhouette.painter(), *mask, ColorTransform::opaque());
        content.maskBy(silhouette);
    }
    m_isMask = wasMask;
    content.drawOnTarget();
}

void Canvas::drawBlended(QPainter& painter, const Instance& instance, const ColorTransform& color)
{
    if (instance.blendMode == BlendMode::Normal || m_isMask) {
        draw(painter, instance, color);
        return;
    }
    // These two change the picture of the layer around them; without one they would cut into the page.
    const bool changesLayer =
        instance.blendMode == BlendMode::Alpha || instance.blendMode == BlendMode::Erase;
    if ((changesLayer && m_layers == 0) || !m_descent.spend(layerCost))
        return;
    DeviceLayer layer(painter, reachablePixels(painter));
    if (layer.isEmpty())
        return;
    ++m_layers;
    draw(layer.painter(), instance, color);
    --m_layers;
    blend(layer, painter, instance.blendMode);
}

void Canvas::draw(QPainter& painter, const Instance& instance, const ColorTransform& color)
{
    if (instance.character <= 0 || !instance.matrix.isInvertible())
        return;
    painter.save();
    const ColorTransform combined = color.over(instance.color);
    const auto* timeline = m_movie.find<Timeline>(instance.character);
    const auto slices =
        timeline && m_movie.scalingGrids.contains(instance.character) && m_descent.spend(layerCost)
            ? NineSlice::of(bounds(m_movie, instance.character), m_movie.scalingGrids[instance.character],
                            instance.matrix)
            : std::nullopt;
    if (slices) {
        drawSliced(painter, *timeline, *slices, instance.matrix, combined);
    } else {
        painter.setWorldTransform(instance.matrix, true);
        draw(painter, instance.character, 0, combined);
    }
    painter.restore();
}

// Only the character's own shapes are cut; what else stands in it is scaled as usual.
void Canvas::drawSliced(QPainter& painter, const Timeline& timeline, const NineSlice& slices,
                        const QTransform& matrix, const ColorTransform& color)
{
    for (const Instance* instance : shownInstances(timeline, 0)) {
        const auto* shape = m_movie.find<Shape>(instance->character);
        if (!shape || instance->clipDepth > 0) {
            painter.save();
            painter.setWorldTransform(matrix, true);
            draw(painter, *instance, color);
            painter.restore();
            continue;
        }
        const QTransform strokeScale = instance->matrix * painter.deviceTransform();
        for (const auto& cell : slices.cells()) {
            painter.save();
            painter.setClipRect(cell.target, Qt::IntersectClip);
            painter.setWorldTransform(instance->matrix * cell.matrix, true);
            drawShape(painter, *shape, color.over(instance->color), strokeScale);
            painter.restore();
        }
    }
}

// Leaves the painter as it was.
template <typename... Arguments>
void paintOn(QPainter& painter, const Movie& movie, const Arguments&... arguments)
{
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    Canvas(movie).draw(painter, arguments...);
    painter.restore();
}

} // namespace

void paint(QPainter& painter, const Movie& movie, int character, int frame, const ColorTransform& color)
{
    paintOn(painter, movie, character, frame, color);
}

void paint(QPainter& painter, const Movie& movie, const QList<Instance>& instances,
           const ColorTransform& color)
{
    QList<const Instance*> pointers;
    for (const Instance& instance : instances)
        pointers.append(&instance);
    paintOn(painter, movie, pointers, color);
}

} // namespace movie
