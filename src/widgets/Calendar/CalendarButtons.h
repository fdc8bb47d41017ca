#pragma once

#include "platform/controls/Label.h"

namespace widgets {

struct FontLook
{
    int size;
    QColor colour;
};

// A box of the calendar with a text in its middle.
class CalendarCell : public display::DisplayObject
{
    Q_OBJECT

public:
    explicit CalendarCell(const QRectF& box);

    QString text() const { return m_label.text(); }

protected:
    void setLook(const QString& text, const FontLook& look, const QColor& background);

private:
    QSizeF m_size;
    controls::Label m_label;
};

// The name of a weekday above its column.
class DayBtn : public CalendarCell
{
    Q_OBJECT

public:
    explicit DayBtn(int column);
    void setDay(const QString& name, bool isSelected, const FontLook& look);
};

// One day of the grid.
class DateBtn : public CalendarCell
{
    Q_OBJECT

public:
    enum class State { Up, Over, Disabled, Selected };

    explicit DateBtn(int number);
    State state() const { return m_state; }
    // Without a day the cell is disabled.
    void setDay(std::optional<int> day, bool isSelected, bool isTouchable, const FontLook& look);

private:
    void setState(State state);

    State m_state = State::Up;
    QString m_day;
    FontLook m_look{18, Qt::black};
};

// An arrow in a ring, to the month before or after.
class ChangeBtn : public display::DisplayObject
{
    Q_OBJECT

public:
    // -1 or 1.
    explicit ChangeBtn(int direction);

private:
    void draw(int direction, const QColor& background);
};

} // namespace widgets
