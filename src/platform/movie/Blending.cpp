/*
 * Draws a layer onto the painter's target with the Qt composition mode that belongs to the blend
 * mode. Where Qt has a matching mode, one call of drawOnTarget() is enough. Invert and Subtract
 * have none, so they first rewrite the layer's own pixels, and the layer no longer holds its
 * former picture afterwards.
 */
#include "platform/movie/Blending.h"

namespace movie {

namespace {

// SourceIn keeps the alpha that is there and replaces the colour, so the layer becomes a white
// shape. Difference with solid white then gives 255 - value, such as 55 for 200.
void whiten(DeviceLayer& layer)
{
    QPainter& painter = layer.painter();
    painter.resetTransform();
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    painter.fillRect(layer.image().rect(), Qt::white);
}

// Inverts what is there, adds, and inverts again. Pixels that have colour but no alpha change the colours
// alone, so that whatever is see-through stays as it is.
void subtract(DeviceLayer& layer, QPainter& painter)
{
    const auto withoutAlpha = [](DeviceLayer& changed) {
        QImage& image = changed.image();
        for (int y = 0; y < image.height(); ++y) {
            auto* line = reinterpret_cast<QRgb*>(image.scanLine(y));
            for (int x = 0; x < image.width(); ++x)
                line[x] &= 0x00ffffff;
        }
    };
    DeviceLayer white(painter, layer.pixels());
    white.image().fill(Qt::white);
    withoutAlpha(white);
    withoutAlpha(layer);
    // Exclusion with white turns a value v into 255 - v. For a target of 200 and a layer of 60 the
    // three steps give 55, 115 and 140; a layer of 230 stops at 255 in the second step and ends at
    // 0.
    const auto invert = [&] {
        painter.save();
        // The painter's opacity may fade the layer, but a partial inversion would not be undone by
        // the second one.
        painter.setOpacity(1);
        white.drawOnTarget(QPainter::CompositionMode_Exclusion);
        painter.restore();
    };
    invert();
    layer.drawOnTarget(QPainter::CompositionMode_Plus);
    invert();
}

} // namespace

void blend(DeviceLayer& layer, QPainter& painter, BlendMode mode)
{
    switch (mode) {
    case BlendMode::Normal:
    case BlendMode::Layer:
        layer.drawOnTarget();
        break;
    case BlendMode::Multiply:
        layer.drawOnTarget(QPainter::CompositionMode_Multiply);
        break;
    case BlendMode::Screen:
        layer.drawOnTarget(QPainter::CompositionMode_Screen);
        break;
    case BlendMode::Lighten:
        layer.drawOnTarget(QPainter::CompositionMode_Lighten);
        break;
    case BlendMode::Darken:
        layer.drawOnTarget(QPainter::CompositionMode_Darken);
        break;
    case BlendMode::Difference:
        layer.drawOnTarget(QPainter::CompositionMode_Difference);
        break;
    case BlendMode::Add:
        layer.drawOnTarget(QPainter::CompositionMode_Plus);
        break;
    case BlendMode::Overlay:
        layer.drawOnTarget(QPainter::CompositionMode_Overlay);
        break;
    case BlendMode::HardLight:
        layer.drawOnTarget(QPainter::CompositionMode_HardLight);
        break;
    case BlendMode::Invert:
        whiten(layer);
        layer.drawOnTarget(QPainter::CompositionMode_Difference);
        break;
    case BlendMode::Subtract:
        subtract(layer, painter);
        break;
    case BlendMode::Alpha:
        layer.drawOnTarget(QPainter::CompositionMode_DestinationIn);
        break;
    // A layer alpha of 64 takes a quarter away here, where DestinationIn would leave a quarter.
    case BlendMode::Erase:
        layer.drawOnTarget(QPainter::CompositionMode_DestinationOut);
        break;
    }
}

} // namespace movie
