/*
 * Draws an object and what it holds into an image. of() sets up the image, paintFinished() puts an
 * object's effects around paintContent(), and paintContent() draws the object and calls
 * paintFinished() for its visible children, so effects nest. Transform, alpha and visibility are
 * applied to children by their container; the object passed to of() is drawn without regard to its
 * own.
 */
#include "platform/display/Snapshot.h"

#include "platform/display/DisplayObject.h"

#include <QPainter>
#include <QStyleOptionGraphicsItem>

namespace display {

QImage Snapshot::of(const DisplayObject& object, const QRectF& area, double scale)
{
    const double longest = std::max(area.width(), area.height());
    if (longest <= 0 || !std::isfinite(longest))
        return {};
    scale = std::min(scale, LongestSide / longest);
    const auto pixels = [&](double length) {
        // The small allowance keeps a rounding error from adding a pixel: 100.0000001 gives 100,
        // not 101.
        return std::clamp(int(std::ceil(length * scale - 1e-6)), 1, LongestSide);
    };
    QImage image(pixels(area.width()), pixels(area.height()), QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform |
                           QPainter::TextAntialiasing);
    painter.scale(scale, scale);
    painter.translate(-area.topLeft());
    paintFinished(object, painter);
    return image;
}

// With its glow and colours, which need the whole picture of the object first.
void Snapshot::paintFinished(const DisplayObject& object, QPainter& painter)
{
    if (object.m_appearance.isPlain()) {
        paintContent(object, painter);
        return;
    }
    const QTransform transform = painter.worldTransform();
    // A scale of 2 both ways has a determinant of 4, which gives 2 here; a rotation does not
    // change it.
    const double scale = std::sqrt(std::abs(transform.determinant()));
    const double margin = object.m_appearance.margin() * scale;
    const QRect device(0, 0, painter.device()->width(), painter.device()->height());
    const QRect area = transform.mapRect(object.boundingRect() | object.childrenBoundingRect())
                           .adjusted(-margin, -margin, margin, margin)
                           .toAlignedRect() &
                       device;
    if (area.isEmpty())
        return;
    QImage picture(area.size(), QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    QPainter inner(&picture);
    inner.setRenderHints(painter.renderHints());
    // The shift comes after the transform, so it counts in device pixels and puts the area's
    // corner at the picture's origin.
    inner.setWorldTransform(transform * QTransform::fromTranslate(-area.x(), -area.y()));
    paintContent(object, inner);
    inner.end();
    painter.save();
    // The picture is already in device pixels. Opacity and clip stay set, and so apply once, to
    // the finished picture.
    painter.resetTransform();
    painter.drawImage(area.topLeft(), object.m_appearance.applyTo(picture, scale));
    painter.restore();
}

void Snapshot::paintContent(const DisplayObject& object, QPainter& painter)
{
    painter.save();
    if (object.m_mask)
        painter.setClipPath(*object.m_mask, Qt::IntersectClip);
    // A second save, so that what draw() sets does not reach the children while the mask still
    // does.
    painter.save();
    const_cast<DisplayObject&>(object).draw(painter);
    painter.restore();
    for (QGraphicsItem* item : object.childItems()) {
        if (!dynamic_cast<DisplayObject*>(item))
            paintForeign(*item, painter);
    }
    for (const DisplayObject* child : object.drawingOrder()) {
        if (!child->isVisible())
            continue;
        painter.save();
        painter.setWorldTransform(child->toContainer(), true);
        painter.setOpacity(painter.opacity() * child->alpha());
        paintFinished(*child, painter);
        painter.restore();
    }
    painter.restore();
}

void Snapshot::paintForeign(QGraphicsItem& item, QPainter& painter)
{
    // Filled in by hand, as no graphics view does it here: the item's whole bounds count as
    // exposed.
    QStyleOptionGraphicsItem option;
    option.exposedRect = item.boundingRect();
    option.rect = option.exposedRect.toAlignedRect();
    painter.save();
    painter.setWorldTransform(item.itemTransform(item.parentItem()), true);
    item.paint(&painter, &option, nullptr);
    painter.restore();
}

} // namespace display
