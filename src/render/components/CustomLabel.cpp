/*
 * Lets a label's colour, alignment, font size and background be set by property name; the
 * background alone is painted here, the rest goes to the label's style.
 */
#include "render/components/CustomLabel.h"

#include <QPainter>

namespace render {

void CustomLabel::setColor(const QColor& colour)
{
    m_colour = colour;
    setStyle("color", colour);
}

void CustomLabel::setBackgroundColor(const QColor& colour)
{
    m_background = colour;
    drawingChanged();
}

void CustomLabel::draw(QPainter& painter)
{
    // A default QColor is invalid, so nothing is filled until a background is set, and the text is
    // drawn over the fill.
    if (m_background.isValid())
        painter.fillRect(QRectF({0, 0}, boxSize()), m_background);
    Label::draw(painter);
}

const display::PropertyTable& CustomLabel::properties() const
{
    static const auto table = display::PropertyTable(Label::baseProperties())
                                  .property("color", &CustomLabel::color, &CustomLabel::setColor)
                                  .setter("textAlign", &CustomLabel::setTextAlign)
                                  .setter("fontSize", &CustomLabel::setFontSize)
                                  .setter("backgroundColor", &CustomLabel::setBackgroundColor);
    return table;
}

} // namespace render
