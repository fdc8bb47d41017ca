/*
 * Draws boxes and SVG drawings at any size, either straight onto a painter or through pixmaps kept
 * in QPixmapCache. A Picture only points to a shared Source, which stays unchanged once the
 * picture is built. draw() paints a box directly at full opacity; the rest goes through pixmap(),
 * which renders at one of three densities, and the painter then fits the result to the area.
 */
#include "platform/style/Picture.h"

#include <QFile>
#include <QPaintDevice>
#include <QPainter>
#include <QPixmapCache>
#include <QSvgRenderer>
#include <algorithm>
#include <cmath>

namespace style {

qreal pixelsPerPoint(Density density)
{
    return density == Density::Dpi320 ? 2 : density == Density::Dpi240 ? 1.5 : 1;
}

// A scale of 1.01 still gives Dpi160, and 1.02 gives Dpi240. Above 1.51 it is Dpi320 however large
// the scale, so at 3 the pixmap is stretched.
Density densityFor(qreal scale)
{
    // A little more than a class allows is no reason for the next one: scales come from divided sizes.
    return scale <= 1.01 ? Density::Dpi160 : scale <= 1.51 ? Density::Dpi240 : Density::Dpi320;
}

struct Picture::Source
{
    Box box;
    std::unique_ptr<QSvgRenderer> drawing; // takes the place of the box
    int frames = 1;
    // A number is not given twice, so a new picture cannot meet the cached pixmaps of a deleted
    // one.
    const quint64 serial = ++lastSerial; // names it in the pixmap cache, which outlives it

private:
    static inline quint64 lastSerial = 0;
};

static void drawBox(QPainter& painter, QRectF area, const Box& box)
{
    area.adjust(0, box.sink, 0, 0);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    if (box.lipHeight > 0) {
        // The lower half is enough, and keeps the lip's colour out of the upper corners.
        painter.save();
        // At height 40 with lipHeight 4 the lip is painted into the lower 20, and the body then
        // covers all but the last 4.
        painter.setClipRect(area.adjusted(0, std::floor(area.height() / 2), 0, 0), Qt::IntersectClip);
        painter.setBrush(box.lip);
        painter.drawRoundedRect(area, box.radius, box.radius);
        painter.restore();
        area.adjust(0, 0, 0, -box.lipHeight);
    }
    if (box.borderWeight > 0)
        painter.setPen(QPen(box.border, box.borderWeight, box.dashed ? Qt::DashLine : Qt::SolidLine));
    painter.setBrush(box.fill.isValid() ? QBrush(box.fill) : QBrush());
    // Qt centres a line on its path, so the path moves in by half the weight to keep the border
    // inside the area. Weight 2 and radius 8 give an inset of 1 and a path radius of 7, which
    // leaves the outer edge at 8.
    const qreal half = box.borderWeight / 2;
    const qreal radius = std::max(0.0, box.radius - half);
    painter.drawRoundedRect(area.adjusted(half, half, -half, -half), radius, radius);
}

static QString frameName(int frame)
{
    return "frame" + QString::number(frame);
}

static void drawDrawing(QPainter& painter, const QRectF& area, QSvgRenderer& drawing, int frame)
{
    if (frame == 0) {
        drawing.render(&painter, area);
        return;
    }
    // One group would be stretched over the whole area: give it its own part.
    const QRectF whole = drawing.viewBoxF();
    // With a view box of 100 by 50 at the origin and an area of 200 by 100 at the origin, a group
    // of 20 by 20 at (10, 10) lands at (20, 20) with 40 by 40.
    const QRectF part = drawing.boundsOnElement(frameName(frame));
    const qreal scaleX = area.width() / whole.width();
    const qreal scaleY = area.height() / whole.height();
    drawing.render(&painter, frameName(frame),
                   QRectF(area.x() + (part.x() - whole.x()) * scaleX,
                          area.y() + (part.y() - whole.y()) * scaleY, part.width() * scaleX,
                          part.height() * scaleY));
}

Picture::Picture(const Box& box)
{
    auto source = std::make_shared<Source>();
    source->box = box;
    m_source = source;
}

Picture Picture::fromFile(const QString& path)
{
    auto source = std::make_shared<Source>();
    source->drawing = std::make_unique<QSvgRenderer>();
    Picture picture;
    if (!QFile::exists(path) || !source->drawing->load(path) || source->drawing->viewBoxF().isEmpty())
        return picture;
    // Counting stops at the first gap: frame1, frame2 and frame4 give 2. A drawing without such
    // groups has one frame, which is drawn as a whole.
    while (source->drawing->elementExists(frameName(source->frames + 1)))
        ++source->frames;
    picture.m_source = source;
    return picture;
}

QSizeF Picture::size() const
{
    if (!m_source)
        return {0, 0};
    return m_source->drawing ? QSizeF(m_source->drawing->defaultSize()) : m_source->box.size;
}

int Picture::frames() const
{
    return m_source ? m_source->frames : 0;
}

void Picture::draw(QPainter& painter, const QRectF& area, int frame) const
{
    if (!m_source || area.isEmpty())
        return;
    painter.save();
    // The parts of a box lie over each other, which shows when they are drawn half transparent.
    if (!m_source->drawing && painter.opacity() == 1) {
        drawBox(painter, area, m_source->box);
    } else {
        // The root of the determinant is the mean scale of both axes, whatever the rotation:
        // doubling both gives 4, and so 2.
        const qreal scale = std::sqrt(std::abs(painter.worldTransform().determinant())) *
                            painter.device()->devicePixelRatioF();
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        painter.drawPixmap(area, pixmap(densityFor(scale), area.size(), frame), QRectF());
    }
    painter.restore();
}

QPixmap Picture::pixmap(Density density, QSizeF size, int frame) const
{
    if (size.isEmpty())
        size = this->size();
    const qreal scale = pixelsPerPoint(density);
    const QSize pixels(std::ceil(size.width() * scale), std::ceil(size.height() * scale));
    if (!m_source || pixels.isEmpty())
        return {};
    // The scale belongs in the key: 20 points at 1 and 10 points at 2 both take 20 pixels, but
    // their borders differ in pixels.
    const QString key = QString("style/%1/%2x%3/%4/%5")
                            .arg(m_source->serial)
                            .arg(pixels.width())
                            .arg(pixels.height())
                            .arg(frame)
                            .arg(scale);
    QPixmap pixmap;
    if (QPixmapCache::find(key, &pixmap))
        return pixmap;
    pixmap = QPixmap(pixels);
    pixmap.fill(Qt::transparent);
    QPainter painter(&pixmap);
    painter.scale(scale, scale);
    const QRectF area({0, 0}, size);
    if (m_source->drawing)
        drawDrawing(painter, area, *m_source->drawing, m_source->frames > 1 ? frame : 0);
    else
        drawBox(painter, area, m_source->box);
    painter.end();
    // Set only after painting, since Qt would otherwise apply the ratio on top of painter.scale().
    pixmap.setDevicePixelRatio(scale);
    QPixmapCache::insert(key, pixmap);
    return pixmap;
}

} // namespace style
