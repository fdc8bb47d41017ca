#pragma once

#include "platform/clips/Artwork.h"
#include "platform/display/DisplayObject.h"

#include <optional>

namespace clips {

// Shows artwork that nobody needs to reach: instances of one timeline drawn together.
class Drawing : public display::DisplayObject
{
    Q_OBJECT

public:
    explicit Drawing(std::shared_ptr<const Artwork> artwork);

    void setInstances(const QList<movie::Instance>& instances);

protected:
    const Artwork& artwork() const { return *m_artwork; }
    const std::shared_ptr<const Artwork>& sharedArtwork() const { return m_artwork; }

    void draw(QPainter& painter) override;
    QRectF drawingArea() const override;
    bool drawingContains(QPointF point) const override;

private:
    std::shared_ptr<const Artwork> m_artwork;
    QList<movie::Instance> m_instances;
    QRectF m_area;
    mutable std::optional<QList<QPainterPath>> m_outlines; // made at the first touch
};

} // namespace clips
