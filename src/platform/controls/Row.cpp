/*
 * Rows that a list fills with items again and again. bind() stores the item and its index, lets
 * the subclass take over the item's looks through itemChanged(), then asks for a new size and a
 * repaint. Touch and hover signals only switch flags and repaint; background() weighs these flags
 * when draw() runs. TextRow adds a label whose text is made from the item and which is laid out
 * between the paddings.
 */
#include "platform/controls/Row.h"

#include <QPainter>

namespace controls {

Row::Row(const QString& kind)
    : Control(kind)
{
    const auto setPressed = [this](bool isPressed) {
        m_isPressed = isPressed;
        update();
    };
    connect(this, &DisplayObject::pressed, this, [=] { setPressed(true); });
    connect(this, &DisplayObject::released, this, [=] { setPressed(false); });
    connect(this, &DisplayObject::cancelled, this, [=] { setPressed(false); });
    connect(this, &DisplayObject::hovered, this, [this](bool isInside) {
        m_isHovered = isInside;
        update();
    });
}

void Row::bind(int index, const QVariant& item)
{
    // Both are set before itemChanged(), because overrides read item() there.
    m_index = index;
    m_item = item;
    itemChanged();
    invalidateSize();
    update();
}

void Row::setSelected(bool selected)
{
    m_isSelected = selected;
    update();
}

QSizeF Row::measure()
{
    return {styleNumber("rowWidth", 100), styleNumber("rowHeight", 48)};
}

QColor Row::background() const
{
    // Pressed wins over selected, but only where the style has a downColor; without one a pressed
    // row goes on to the colours below.
    if (const QColor down = styleColour("downColor"); m_isPressed && down.isValid())
        return down;
    if (m_isSelected)
        return styleColour("selectionColor");
    if (m_isHovered && styleValue("rollOverColor").isValid())
        return styleColour("rollOverColor");
    const QVariant colours = styleValue("alternatingItemColors");
    const QVariantList list = colours.toList();
    // A value that is no list is itself the colour. An unbound row has index -1, which counts as 0
    // so that the remainder can't be negative; with two colours, index 3 takes the second.
    return style::colourOf(list.isEmpty() ? colours : list[std::max(0, m_index) % list.size()]);
}

void Row::draw(QPainter& painter)
{
    if (m_isSelected || m_isPressed) {
        if (const QColor colour = background(); colour.isValid())
            painter.fillRect(drawingArea(), colour);
    }
    Control::draw(painter);
}

TextRow::TextRow(TextOf textOf, const QString& kind)
    : Row(kind)
    , m_textOf(std::move(textOf))
{
    m_label.setStyle("verticalAlign", "middle");
    add(m_label);
}

void TextRow::itemChanged()
{
    m_label.setText(m_textOf ? m_textOf(item()) : item().toString());
}

QSizeF TextRow::measure()
{
    const double width =
        m_label.preferredSize().width() + styleNumber("paddingLeft") + styleNumber("paddingRight");
    // The text decides the width alone; the height stays the style's rowHeight, whatever the font.
    return {width, Row::measure().height()};
}

void TextRow::arrange(QSizeF size)
{
    const double left = styleNumber("paddingLeft");
    m_label.setPos(left, 0);
    // Paddings wider than the row leave the label a width of 0, not a negative one.
    m_label.takeSize({std::max(0.0, size.width() - left - styleNumber("paddingRight")), size.height()});
    Row::arrange(size);
}

} // namespace controls
