/*
 * Shows one text field of a movie and lets the program rewrite it. The setters change the part's
 * own copy of the field and then report a changed drawing; painting and measuring read that copy.
 */
#include "platform/clips/TextPart.h"

#include "platform/movie/TextLine.h"
#include "platform/movie/TextPainter.h"

#include <QPainter>

namespace clips {

TextPart::TextPart(std::shared_ptr<const Artwork> artwork, const movie::TextField& field)
    : m_artwork(std::move(artwork))
    , m_field(field)
{
}

void TextPart::setText(const QString& text)
{
    m_field.text = text;
    m_field.html = false;
    drawingChanged();
}

void TextPart::setHtml(const QString& html)
{
    m_field.text = html;
    m_field.html = true;
    drawingChanged();
}

// Lays the text out anew at each call, against the width of the field, and gives the widest line,
// or 0 when there are no lines.
double TextPart::textWidth() const
{
    double widest = 0;
    for (const movie::TextLine& line : movie::linesOf(m_field, m_artwork->movie(), m_field.bounds.width()))
        widest = std::max(widest, line.width);
    return widest;
}

void TextPart::scaleText(double factor)
{
    // The factor applies to the present size, so calls multiply: 2 and then 1.5 make the text
    // three times as large.
    m_field.size *= factor;
    drawingChanged();
}

void TextPart::setFontFamily(const QString& family)
{
    m_field.family = family;
    drawingChanged();
}

void TextPart::setTextColour(const QColor& colour)
{
    m_field.color = colour.rgba();
    drawingChanged();
}

const display::PropertyTable& TextPart::properties() const
{
    // htmlText can only be written; text reads back what was set last, markup included.
    static const auto table = display::PropertyTable(baseProperties())
                                  .property("text", &TextPart::text, &TextPart::setText)
                                  .setter("htmlText", &TextPart::setHtml)
                                  .property("textColor", &TextPart::textColour, &TextPart::setTextColour);
    return table;
}

void TextPart::draw(QPainter& painter)
{
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    movie::paintText(painter, m_field, m_artwork->movie(), {});
    painter.restore();
    DisplayObject::draw(painter);
}

QRectF TextPart::drawingArea() const
{
    return m_field.bounds | DisplayObject::drawingArea();
}

} // namespace clips
