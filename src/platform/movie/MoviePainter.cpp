/*
 * Draws characters by walking down from a timeline to its shapes, pictures and texts. Each
 * instance passes through drawMasked(), which collects what stands under the same masks, then
 * drawBlended(), which gives blend modes a layer of their own, and then draw(), which sets matrix
 * and colours and descends into the character. One Descent per call of paint() limits depth and
 * effort along the whole way; what it refuses is left out. The flag for masks and the count of
 * layers change what the inner steps do.
 */
#include "platform/movie/MoviePainter.h"

#include "platform/movie/Blending.h"
#include "platform/movie/Descent.h"
#include "platform/movie/DeviceLayer.h"
#include "platform/movie/NineSlice.h"
#include "platform/movie/ShapePainter.h"
#include "platform/movie/Shrinking.h"
#include "platform/movie/TextPainter.h"

namespace movie {

namespace {

// What drawing into a layer of its own costs, compared with an instance.
constexpr int layerCost = 100;

// An instance, and for how many frames it has been playing.
struct Shown
{
    // Not owned: points into a timeline or the caller's list, which must outlive the drawing.
    const Instance* instance = nullptr;
    int age = 0;

    const Instance* operator->() const { return instance; }
};

class Canvas
{
public:
    explicit Canvas(const Movie& movie)
        : m_movie(movie)
    {
    }

    void draw(QPainter& painter, int character, int age, const ColorTransform& color);
    void draw(QPainter& painter, const QList<Shown>& instances, const ColorTransform& color);

private:
    void draw(QPainter& painter, const Shown& shown, const ColorTransform& color);
    void drawBlended(QPainter& painter, const Shown& shown, const ColorTransform& color);
    QRectF boundsOf(const Shown& shown) const;
    void drawSilhouette(QPainter& painter, const Shown& shown);
    void drawMasked(QPainter& painter, const QList<Shown>& instances, const QList<Shown>& masks,
                    const ColorTransform& color);
    void drawSliced(QPainter& painter, const Timeline& timeline, int age, const NineSlice& slices,
                    const QTransform& matrix, const ColorTransform& color);
    void drawShape(QPainter& painter, const Shape& shape, const ColorTransform& color,
                   const QTransform& strokeScale)
    {
        if (m_descent.spend(costOf(shape)))
            paintShape(painter, shape, {m_movie, color, !m_isMask, strokeScale});
    }

    const Movie& m_movie;
    Descent m_descent;
    // While this is set, blend modes, backgrounds and masks further inside are ignored, since only
    // the silhouette is wanted.
    bool m_isMask = false;
    int m_layers = 0; // that what is drawn now will be laid over others with
};

QList<Shown> shownInstances(const Timeline& timeline, int age)
{
    QList<Shown> shown;
    for (const int index : timeline.after(age).shown)
        shown.append({&timeline.instances[index], timeline.ageOf(timeline.instances[index], age)});
    return shown;
}

void Canvas::draw(QPainter& painter, int character, int age, const ColorTransform& color)
{
    // Every successful enter() needs the leave() at the end, so no branch below may return early.
    if (!m_descent.enter())
        return;
    if (const Timeline* timeline = m_movie.timelineOf(character)) {
        draw(painter, shownInstances(*timeline, age), color);
    } else if (const auto* shape = m_movie.find<Shape>(character)) {
        drawShape(painter, *shape, color, painter.deviceTransform());
    } else if (const auto* picture = m_movie.find<QImage>(character)) {
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        // The target is the full size of the picture, so the shrunk image covers the same place.
        painter.drawImage(QRectF(picture->rect()), color.map(shrunk(*picture, painter.deviceTransform())));
    } else if (const auto* text = m_movie.find<StaticText>(character);
               text && m_descent.spend(int(text->glyphs.size()))) {
        paintText(painter, *text, m_movie, color);
    } else if (const auto* field = m_movie.find<TextField>(character)) {
        paintText(painter, *field, m_movie, color);
    }
    m_descent.leave();
}

void Canvas::draw(QPainter& painter, const QList<Shown>& instances, const ColorTransform& color)
{
    // What stands under the same masks is drawn together.
    QList<Shown> masks;
    QList<Shown> group;
    // Empties the group while handing it over, so that the next one starts afresh.
    const auto drawGroup = [&] { drawMasked(painter, std::exchange(group, {}), masks, color); };
    for (const Shown& instance : instances) {
        const auto hasEnded = [&](const Shown& mask) { return mask->clipDepth < instance->depth; };
        // A mask at depth 5 with clip depth 8 still covers depth 8 and ends before depth 9. The
        // group collected so far is drawn before the mask is removed, because it still stands
        // under it.
        if (std::any_of(masks.begin(), masks.end(), hasEnded)) {
            drawGroup();
            masks.removeIf(hasEnded);
        }
        // What came before the new mask is not covered by it and has to be drawn first. The mask
        // itself is never drawn as content, and it counts even when it is not visible.
        if (instance->clipDepth > 0) {
            drawGroup();
            masks.append(instance);
        } else if (instance->visible) {
            group.append(instance);
        }
    }
    drawGroup();
}

void Canvas::drawMasked(QPainter& painter, const QList<Shown>& instances, const QList<Shown>& masks,
                        const ColorTransform& color)
{
    // Paid for before any layer is made. When the effort is used up, the group is left out rather
    // than shown without its masks.
    if (instances.isEmpty() || !m_descent.spend(int(masks.size()) * layerCost))
        return;
    // While a mask is drawn, those inside it do not count.
    if (masks.isEmpty() || m_isMask) {
        for (const Shown& instance : instances)
            drawBlended(painter, instance, color);
        return;
    }
    // Content and silhouettes use the same pixels, so that they match when one masks the other.
    const QRect pixels = reachablePixels(painter);
    DeviceLayer content(painter, pixels);
    if (content.isEmpty())
        return;
    // Only the content counts as being inside a layer; there Alpha and Erase have something to
    // change.
    ++m_layers;
    for (const Shown& instance : instances)
        drawBlended(content.painter(), instance, color);
    --m_layers;
    // The content goes through each mask in turn, so masks that overlap in depth all take effect.
    for (const Shown& mask : masks) {
        DeviceLayer silhouette(painter, pixels);
        drawSilhouette(silhouette.painter(), mask);
        content.maskBy(silhouette);
    }
    content.drawOnTarget();
}

// bounds() stops at the last frame, but a sprite inside another plays over and over. So the age is
// wrapped first: with 10 frames, age 25 means frame 5. With a single frame the age is passed on
// whole, for the sprites inside.
QRectF Canvas::boundsOf(const Shown& shown) const
{
    const Timeline* timeline = m_movie.timelineOf(shown->character);
    const int count = timeline ? int(timeline->frames.size()) : 1;
    return bounds(m_movie, shown->character, count > 1 ? shown.age % count : shown.age);
}

void Canvas::drawSilhouette(QPainter& painter, const Shown& shown)
{
    const bool wasMask = std::exchange(m_isMask, true);
    // Goes past drawBlended(), as the blend mode of the mask itself has no part in its silhouette.
    // The colours around it are left out too.
    draw(painter, shown, ColorTransform::opaque());
    m_isMask = wasMask;
}

void Canvas::drawBlended(QPainter& painter, const Shown& shown, const ColorTransform& color)
{
    const BlendMode mode = shown->blendMode;
    if (mode == BlendMode::Normal || m_isMask) {
        draw(painter, shown, color);
        return;
    }
    // These two change the picture of the layer around them; without one they would cut into the page.
    const bool changesLayer = mode == BlendMode::Alpha || mode == BlendMode::Erase;
    // The order matters: an instance that is skipped for want of a layer costs nothing.
    if ((changesLayer && m_layers == 0) || !m_descent.spend(layerCost))
        return;
    DeviceLayer layer(painter, reachablePixels(painter));
    if (layer.isEmpty())
        return;
    ++m_layers;
    draw(layer.painter(), shown, color);
    --m_layers;
    // Alpha draws the instance a second time, as a silhouette, to tell the places it covers from
    // those outside it.
    if (mode == BlendMode::Alpha) {
        DeviceLayer silhouette(painter, layer.pixels());
        drawSilhouette(silhouette.painter(), shown);
        layer.fillOutside(silhouette);
    }
    // Comes after the count is back, as the result goes to the painter around this layer.
    blend(layer, painter, mode);
}

void Canvas::draw(QPainter& painter, const Shown& shown, const ColorTransform& color)
{
    const Instance& instance = *shown.instance;
    // Number 0 would be the main timeline, which would then contain itself. A matrix without an
    // inverse flattens the instance to nothing.
    if (instance.character <= 0 || !instance.matrix.isInvertible())
        return;
    painter.save();
    const ColorTransform combined = color.over(instance.color);
    // The cost is spent last, so that only boxes which are really filled use up effort.
    if (qAlpha(instance.background) > 0 && !m_isMask && m_descent.spend(layerCost)) {
        // The painter still has the coordinates of the holder, so the box is mapped by hand.
        const QRectF box = instance.matrix.mapRect(boundsOf(shown));
        painter.fillRect(box, QColor::fromRgba(combined.map(instance.background)));
    }
    // Only sprites and buttons are looked up here. Without a grid, or when NineSlice finds no
    // slices, the instance is drawn in the usual way below.
    const auto* timeline = m_movie.find<Timeline>(instance.character);
    const auto slices =
        timeline && m_movie.scalingGrids.contains(instance.character) && m_descent.spend(layerCost)
            ? NineSlice::of(boundsOf(shown), m_movie.scalingGrids[instance.character], instance.matrix)
            : std::nullopt;
    if (slices) {
        // The matrix is handed on instead of being set, because each cell replaces it with one of
        // its own.
        drawSliced(painter, *timeline, shown.age, *slices, instance.matrix, combined);
    } else {
        painter.setWorldTransform(instance.matrix, true);
        draw(painter, instance.character, shown.age, combined);
    }
    painter.restore();
}

// Only the character's own shapes are cut; what else stands in it is scaled as usual.
void Canvas::drawSliced(QPainter& painter, const Timeline& timeline, int age, const NineSlice& slices,
                        const QTransform& matrix, const ColorTransform& color)
{
    for (const Shown& instance : shownInstances(timeline, age)) {
        const auto* shape = m_movie.find<Shape>(instance->character);
        if (!shape || instance->clipDepth > 0) {
            painter.save();
            painter.setWorldTransform(matrix, true);
            draw(painter, instance, color);
            painter.restore();
            continue;
        }
        // Taken before the cells change the painter, and without `matrix`: strokes get the same
        // scale in all cells, free of the stretching of the character.
        const QTransform strokeScale = instance->matrix * painter.deviceTransform();
        for (const auto& cell : slices.cells()) {
            painter.save();
            // The target is in the coordinates of the holder, so the clip has to be set before the
            // transform. The whole shape is then drawn for each cell and cut to it.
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
    // A new Canvas for each call starts with a fresh Descent and no layers.
    Canvas(movie).draw(painter, arguments...);
    painter.restore();
}

} // namespace

void paint(QPainter& painter, const Movie& movie, int character, int frame, const ColorTransform& color)
{
    paintOn(painter, movie, character, movie.ageAt(character, frame), color);
}

void paint(QPainter& painter, const Movie& movie, const QList<Instance>& instances,
           const ColorTransform& color)
{
    QList<Shown> shown;
    // Age 0: each instance is drawn as if just placed. The pointers refer to the caller's list,
    // which stays in place for the call.
    for (const Instance& instance : instances)
        shown.append({&instance});
    paintOn(painter, movie, shown, color);
}

} // namespace movie
