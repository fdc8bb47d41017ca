#include "platform/display/AppearanceEffect.h"

#include <QPainter>

namespace display {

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

void AppearanceEffect::draw(QPainter* painter)
{
    QPoint offset;
    const QPixmap source = sourcePixmap(Qt::DeviceCoordinates, &offset, PadToEffectiveBoundingRect);
    if (source.isNull())
        return;
    if (m_finished.isNull() || m_sourceKey != source.cacheKey()) {
        const QTransform transform = painter->worldTransform();
        const double scale = std::sqrt(std::abs(transform.determinant())) * source.devicePixelRatio();
        m_finished = QPixmap::fromImage(m_appearance.applyTo(source.toImage(), scale));
        m_sourceKey = source.cacheKey();
    }
    painter->save();
    painter->setWorldTransform({});
    painter->drawPixmap(offset, m_finished);
    painter->restore();
}

} // namespace display
