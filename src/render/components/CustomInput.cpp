/*
 * An answer box made of two layers that fill it, a picture and a text. The text is fitted again
 * whenever the text, the size or the style changes, since the font size and side margins depend on
 * all three. Having a picture is what makes the box one for workings and turns its frame off.
 */
#include "render/components/CustomInput.h"

#include <QFontMetricsF>

namespace render {

CustomInput::CustomInput()
{
    setTouchBox(true);
    keepOwnTouches();
    setCornerRadius(10);
    // The picture is added first and so lies behind the text.
    add(m_picture);
    add(m_text);
    for (display::Component* part :
         {static_cast<display::Component*>(&m_picture), static_cast<display::Component*>(&m_text)}) {
        part->setTouchable(false);
        part->place({.left = 0, .right = 0, .top = 0, .bottom = 0});
    }
    setTextAlign("center");
    setVerticalAlign("middle");
}

void CustomInput::setText(const QString& text)
{
    m_text.setText(text);
    fitText();
}

void CustomInput::setWorkingInput()
{
    // Without this style no picture is set, and the box keeps its frame.
    if (const auto* style = style::StyleSheet::application().find(".WorkingInput"))
        m_picture.setPictureName(style->text("movie"));
    update();
}

void CustomInput::arrange(QSizeF size)
{
    // Sets the margins of the text, so it comes before the base class arranges the parts.
    fitText();
    BorderBox::arrange(size);
}

void CustomInput::draw(QPainter& painter)
{
    if (!isWorkingInput())
        BorderBox::draw(painter);
}

void CustomInput::styleChanged()
{
    Styled::styleChanged();
    fitText();
}

// An answer too long for its box is written smaller, never cut off.
void CustomInput::fitText()
{
    constexpr double margin = 6;
    const QSizeF room = boxSize() - QSizeF(2 * margin, 0);
    // Measured in the font of the box, not in the label's reduced one, so repeated calls do not
    // shrink the text further.
    const QFontMetricsF metrics(font());
    const double width = metrics.horizontalAdvance(text());
    // The tighter of width and height decides. A text 125 wide in a room of 100 gives 0.8, which
    // turns size 24 into 19; 8 is the smallest. Empty text has no width to divide by and counts as
    // fitting.
    const double part = std::min(width > 0 ? room.width() / width : 1, room.height() / metrics.height());
    const bool isTooLarge = part < 1 && room.width() > 0 && room.height() > 0;
    // The empty value replaces a reduced size left from a longer text.
    m_text.setStyle("fontSize",
                    isTooLarge ? std::max(8.0, std::floor(styleNumber("fontSize") * part)) : QVariant());
    // In a box that is too small even so, it may come nearer to the frame.
    const double free = boxSize().width() - QFontMetricsF(m_text.font()).horizontalAdvance(text());
    // With 7 left over each side gets 3; a text wider than the box gets 0.
    const double side = std::clamp(std::floor(free / 2), 0.0, margin);
    m_text.place({.left = side, .right = side, .top = 0, .bottom = 0});
}

const display::PropertyTable& CustomInput::baseProperties()
{
    // Text set by name goes through setText() and is therefore fitted too.
    static const auto table = display::PropertyTable(BorderBox::baseProperties())
                                  .property("text", &CustomInput::text, &CustomInput::setText)
                                  .property("maxChars", &CustomInput::maxChars, &CustomInput::setMaxChars)
                                  .property("editable", &CustomInput::isEditable, &CustomInput::setEditable)
                                  .setter("textAlign", &CustomInput::setTextAlign)
                                  .setter("verticalAlign", &CustomInput::setVerticalAlign)
                                  .setter("cornerRadius", &CustomInput::setCornerRadius);
    return table;
}

} // namespace render
