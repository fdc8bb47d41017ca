#pragma once

#include "platform/display/Appearance.h"

#include <QGraphicsEffect>
#include <QGraphicsItem>
#include <QPixmap>

namespace display {

// Brings an object's appearance to the scene. The finished picture is kept while the object looks the same.
class AppearanceEffect : public QGraphicsEffect
{
    Q_OBJECT

public:
    explicit AppearanceEffect(const QGraphicsItem& item);

    void setAppearance(const Appearance& appearance);
    QRectF boundingRectFor(const QRectF& source) const override;

protected:
    void draw(QPainter* painter) override;

private:
    const QGraphicsItem& m_item;
    Appearance m_appearance;
    QPixmap m_finished;
    qint64 m_sourceKey = 0;
    QPointF m_position; // for which it was drawn
};

} // namespace display
