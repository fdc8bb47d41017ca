/*
 * Finds the device pixels a painter can reach and keeps a separate picture for such a rectangle.
 * Drawing into the layer uses the target's coordinates, shifted so that the rectangle's corner is
 * at 0, 0. Masks are applied between layers pixel by pixel, and drawOnTarget() finally puts the
 * picture back at the same place.
 */
#include "platform/movie/DeviceLayer.h"

#include <QPaintEngine>

namespace movie {

void enterDeviceSpace(QPainter& painter)
{
    painter.resetTransform();
    // Even after the reset the painter may apply a scale of its own, as for a high-resolution
    // screen; the inverse cancels it. The caller must save the painter's state.
    painter.setWorldTransform(painter.deviceTransform().inverted());
}

QRect reachablePixels(const QPainter& painter)
{
    const QPaintEngine* engine = painter.paintEngine();
    const QPaintDevice* device = engine->paintDevice();
    QRect pixels(0, 0, device->width(), device->height());
    // An empty system clip means that there is none, not that nothing can be painted.
    if (!engine->systemClip().isEmpty())
        pixels &= engine->systemClip().boundingRect();
    if (painter.hasClipping())
        pixels &= painter.deviceTransform().mapRect(painter.clipBoundingRect()).toAlignedRect();
    return pixels;
}

QRect reachablePixels(const QPainter& painter, const QRectF& area)
{
    const QRect pixels = reachablePixels(painter);
    // Cutting in floating point first keeps huge areas from overflowing when they are rounded to
    // whole pixels.
    const QRectF wanted = painter.deviceTransform().mapRect(area) & QRectF(pixels).adjusted(-1, -1, 1, 1);
    if (wanted.isEmpty())
        return {};
    // The extra pixel on each side leaves room for softened edges: 10.2 to 19.6 is rounded to 10
    // to 20 and widened to 9 to 21.
    return wanted.toAlignedRect().adjusted(-1, -1, 1, 1) & pixels;
}

DeviceLayer::DeviceLayer(QPainter& target, const QRect& pixels)
    : m_target(target)
    , m_pixels(pixels)
{
    // The picture stays null and its painter is never begun; isEmpty() tells this state.
    if (pixels.isEmpty())
        return;
    m_image = QImage(pixels.size(), QImage::Format_ARGB32_Premultiplied);
    m_image.fill(Qt::transparent);
    m_painter.begin(&m_image);
    m_painter.setRenderHints(target.renderHints());
    m_painter.setWorldTransform(target.deviceTransform() *
                                QTransform::fromTranslate(-pixels.x(), -pixels.y()));
}

void DeviceLayer::drawOnTarget(QPainter::CompositionMode mode)
{
    if (isEmpty())
        return;
    m_target.save();
    enterDeviceSpace(m_target);
    // The pixels are copied one to one, so there is nothing to smooth.
    m_target.setRenderHint(QPainter::SmoothPixmapTransform, false);
    m_target.setCompositionMode(mode);
    m_target.drawImage(m_pixels.topLeft(), m_image);
    m_target.restore();
}

void DeviceLayer::fillOutside(const DeviceLayer& silhouette)
{
    QImage outside(m_image.size(), m_image.format());
    outside.fill(Qt::white);
    QPainter cut(&outside);
    // White remains in proportion to what the silhouette lacks: its alpha of 64 leaves 191, which
    // Plus then adds to this layer.
    cut.setCompositionMode(QPainter::CompositionMode_DestinationOut);
    cut.drawImage(0, 0, silhouette.image());
    cut.end();
    m_painter.save();
    m_painter.resetTransform();
    m_painter.setCompositionMode(QPainter::CompositionMode_Plus);
    m_painter.drawImage(0, 0, outside);
    m_painter.restore();
}

void DeviceLayer::maskBy(DeviceLayer& mask)
{
    m_painter.save();
    m_painter.resetTransform();
    // Only the mask's alpha counts, not its colour; an alpha of 128 keeps about half.
    m_painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    m_painter.drawImage(0, 0, mask.image());
    m_painter.restore();
}

} // namespace movie
