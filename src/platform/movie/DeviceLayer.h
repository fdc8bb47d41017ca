#pragma once

#include <QImage>
#include <QPainter>

namespace movie {

// The matrix from a painter's coordinates to the pixels it paints on, and back to drawing in those pixels.
void enterDeviceSpace(QPainter& painter);

// The pixels that a painter can reach within an area of its coordinates; empty when there are none.
QRect reachablePixels(const QPainter& painter, const QRectF& area);
QRect reachablePixels(const QPainter& painter);

// A transparent picture laid over a part of what a painter paints on, pixel upon pixel, to be drawn apart
// first.
class DeviceLayer
{
public:
    DeviceLayer(QPainter& target, const QRect& pixels);

    bool isEmpty() const { return m_image.isNull(); }
    // Has the target's coordinates.
    QPainter& painter() { return m_painter; }
    QImage& image() { return m_image; }
    const QImage& image() const { return m_image; }
    QRect pixels() const { return m_pixels; }

    void drawOnTarget(QPainter::CompositionMode mode = QPainter::CompositionMode_SourceOver);
    // Keeps this layer only where the other one is opaque; both cover the same pixels.
    void maskBy(DeviceLayer& mask);
    // Makes this layer solid where the other one shows nothing.
    void fillOutside(const DeviceLayer& silhouette);

private:
    QPainter& m_target;
    QRect m_pixels;
    QImage m_image;
    QPainter m_painter;
};

} // namespace movie
