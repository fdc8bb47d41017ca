/*
 * Draws the cells and arrows of the calendar and gives the cells their places. Weekday and date
 * cells choose a text and a colour and hand them to setLook(), which repaints the whole box. A
 * date cell also keeps its state, text and look, because a hover must repaint it without being
 * told the day again.
 */
#include "widgets/Calendar/CalendarButtons.h"

namespace widgets {

// A weekday box is 98 wide and a date box 97, which leaves gaps of 1 and 2 between neighbours.
constexpr double columnPitch = 99;
const QColor selectedColour(0x57, 0xAA, 0x60);
const QColor hoveredColour(0x9C, 0xFF, 0xA1);

CalendarCell::CalendarCell(const QRectF& box)
    : m_size(box.size())
{
    setPos(box.topLeft());
    setTouchedAsWhole(true);
    m_label.setSize(box.width(), box.height());
    m_label.setStyle("textAlign", "center");
    m_label.setStyle("verticalAlign", "middle");
    add(m_label);
}

void CalendarCell::setLook(const QString& text, const FontLook& look, const QColor& background)
{
    // Backgrounds would otherwise pile up, and the slightly transparent one of an empty cell would
    // let the older ones show through.
    graphics().clear();
    graphics().beginFill(background);
    graphics().drawRect(0, 0, m_size.width(), m_size.height());
    graphics().endFill();
    m_label.setText(text);
    m_label.setStyle("fontSize", look.size);
    m_label.setStyle("color", look.colour);
}

DayBtn::DayBtn(int column)
    : CalendarCell({3 + columnPitch * column, 56, 98, 34})
{
}

void DayBtn::setDay(const QString& name, bool isSelected, const FontLook& look)
{
    setLook(name, look, isSelected ? selectedColour : QColor(0x99, 0x00, 0x00));
}

// Cell 16 is in column 2 of row 2, both counted from 0, so it lies at 4 + 198 = 202 and 91 + 100 =
// 191.
DateBtn::DateBtn(int number)
    : CalendarCell({4 + columnPitch * (number % 7), 91.0 + 50 * (number / 7), 97, 48})
{
    // A chosen or empty cell keeps its colour under the pointer.
    connect(this, &DisplayObject::hovered, this, [this](bool isInside) {
        if (m_state == State::Up || m_state == State::Over)
            setState(isInside ? State::Over : State::Up);
    });
}

void DateBtn::setDay(std::optional<int> day, bool isSelected, bool isTouchable, const FontLook& look)
{
    // Text and look must be stored before setState(), which paints from them.
    m_day = day ? QString::number(*day) : QString();
    m_look = look;
    setTouchable(isTouchable && day);
    setState(!day ? State::Disabled : isSelected ? State::Selected : State::Up);
}

void DateBtn::setState(State state)
{
    m_state = state;
    QColor colour(Qt::white);
    if (state == State::Over)
        colour = hoveredColour;
    else if (state == State::Disabled)
        colour = QColor(0xE8, 0x99, 0x73, 230);
    else if (state == State::Selected)
        colour = selectedColour;
    setLook(m_day, m_look, colour);
}

ChangeBtn::ChangeBtn(int direction)
{
    setTouchMargin(12);
    draw(direction, Qt::white);
    connect(this, &DisplayObject::hovered, this,
            [this, direction](bool isInside) { draw(direction, isInside ? hoveredColour : Qt::white); });
}

void ChangeBtn::draw(int direction, const QColor& background)
{
    // The ring is drawn around the origin, so setPos() places its middle.
    constexpr double radius = 20;
    graphics().clear();
    graphics().lineStyle(3, QColor(0x99, 0x00, 0x00));
    graphics().beginFill(background);
    graphics().drawCircle(0, 0, radius);
    graphics().endFill();
    graphics().lineStyle(QPen(QColor(0x99, 0x00, 0x00), 5, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    // The tip lies at 5 * direction: 1 points right, -1 points left.
    graphics().moveTo(-4 * direction, -9);
    graphics().lineTo(5 * direction, 0);
    graphics().lineTo(-4 * direction, 9);
}

} // namespace widgets
