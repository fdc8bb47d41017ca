#include "platform/movie/Blending.h"

namespace movie {

namespace {

void whiten(DeviceLayer& layer)
{
    QPainter& painter = layer.painter();
    painter.resetTransform();
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    painter.fillRect(layer.image().rect(), Qt::white);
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
    case BlendMode::Subtract: {
        // Invert, add, invert again.
        DeviceLayer white(painter, layer.pixels());
        white.painter().resetTransform();
        white.painter().drawImage(0, 0, layer.image());
        whiten(white);
        white.drawOnTarget(QPainter::CompositionMode_Difference);
        layer.drawOnTarget(QPainter::CompositionMode_Plus);
        white.drawOnTarget(QPainter::CompositionMode_Difference);
        break;
    }
    case BlendMode::Alpha:
        layer.drawOnTarget(QPainter::CompositionMode_DestinationIn);
        break;
    case BlendMode::Erase:
        layer.drawOnTarget(QPainter::CompositionMode_DestinationOut);
        break;
    }
}

} // namespace movie
