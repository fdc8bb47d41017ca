#pragma once

#include "platform/clips/Artwork.h"
#include "platform/display/DisplayObject.h"

namespace clips {

// A text field inside a clip, whose text the program can write.
class TextPart : public display::DisplayObject
{
    Q_OBJECT

public:
    TextPart(std::shared_ptr<const Artwork> artwork, const movie::TextField& field);

    const QString& text() const { return m_field.text; }
    // Plain text, in the field's own style.
    void setText(const QString& text);
    // In the few tags that such fields know.
    void setHtml(const QString& html);
    double textWidth() const;
    void scaleText(double factor);
    // One of the system's fonts in place of the clip's own.
    void setFontFamily(const QString& family);
    QColor textColour() const { return QColor::fromRgba(m_field.color); }
    void setTextColour(const QColor& colour);

    const display::PropertyTable& properties() const override;

protected:
    void draw(QPainter& painter) override;
    QRectF drawingArea() const override;
    bool drawingContains(QPointF point) const override { return m_field.bounds.contains(point); }

private:
    std::shared_ptr<const Artwork> m_artwork;
    movie::TextField m_field;
};

} // namespace clips
