#include "platform/display/AppearanceEffect.h"

#include <QPainter>

namespace display {

AppearanceEffect::AppearanceEffect(const QGraphicsItem& item)
    : m_item(item)
{
}

void AppearanceEffect::setAppearance(const Appearance& appearance)
{
    m_appearance = appearance;
    m_finished = {};
    updateBoundingRect();
    update();
}

QRectF AppearanceEffect::boundingRectFor(const QRectF& source) const
{
    const double margin = m_appearance.margin();
    return source.adjusted(-margin, -margin, margin, margin);
}

// The scene draws a half-transparent item half-transparent into the picture. Its look is worked out from the
// full one, or a glow would shine through the object.
static QImage withoutOpacity(QImage picture, double opacity)
{
    picture.convertTo(QImage::Format_ARGB32_Premultiplied);
    std::array<uchar, 256> full;
    for (int value = 0; value < 256; ++value)
        full[value] = uchar(std::min(255.0, std::round(value / opacity)));
    for (int y = 0; y < picture.height(); ++y) {
        uchar* line = picture.scanLine(y);
        std::transform(line, line + 4 * picture.width(), line, [&](uchar value) { return full[value]; });
    }
    return picture;
}

void AppearanceEffect::draw(QPainter* painter)
{
    QPoint offset;
    QPixmap source = sourcePixmap(Qt::DeviceCoordinates, &offset, PadToEffectiveBoundingRect);
    const QPointF position = painter->worldTransform().map(QPointF());
    const QPointF way = position - m_position;
    if (source.cacheKey() == m_sourceKey && way != way.toPoint()) {
        // Qt moves its picture by whole points only. Asking for another kind makes it draw anew.
        sourcePixmap(Qt::DeviceCoordinates, nullptr, NoPad);
        source = sourcePixmap(Qt::DeviceCoordinates, &offset, PadToEffectiveBoundingRect);
    }
    const double opacity = m_item.effectiveOpacity();
    if (source.isNull() || opacity <= 0)
        return;
    if (m_finished.isNull() || m_sourceKey != source.cacheKey()) {
        const double scale = std::sqrt(std::abs(painter->worldTransform().determinant()));
        const QImage picture = opacity < 1 ? withoutOpacity(source.toImage(), opacity) : source.toImage();
        m_finished = QPixmap::fromImage(m_appearance.applyTo(picture, scale * source.devicePixelRatio()));
        m_sourceKey = source.cacheKey();
        m_position = position;
    }
    painter->save();
    painter->setWorldTransform({});
    painter->setOpacity(opacity);
    painter->drawPixmap(offset, m_finished);
    painter->restore();
}

} // namespace display
