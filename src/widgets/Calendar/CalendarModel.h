#pragma once

#include <QDate>
#include <QStringList>
#include <array>
#include <optional>

namespace widgets {

// One month as a grid of 42 days, seven to a week.
struct MonthData
{
    static constexpr int Cells = 42;

    int maxdays = 31;
    int dateOffset = 0;               // the column of the first day
    std::optional<int> selectedIndex; // the cell chosen last while the month was shown

    // The day in a cell; none before the first and after the last.
    std::optional<int> dayIn(int cell) const;
};

// One year, the month of it that is shown, and the day that the student chose.
class CalendarModel
{
public:
    explicit CalendarModel(const QDate& initDate) { setInitDate(initDate); }

    // Shows the month of that date, with no day chosen: a date that comes again is that of another question.
    void setInitDate(const QDate& date);
    // In the order of the columns. English names tell which column is which weekday; with others each month
    // begins in the first one.
    void setDaysOfWeek(const QStringList& names);
    const QStringList& daysOfWeek() const { return m_daysOfWeek; }

    int currentMonthIndex() const { return m_month; }
    // False for what is no month.
    bool setCurrentMonthIndex(int month);
    const MonthData& currentMonth() const { return m_months[size_t(m_month)]; }

    void select(int cell);
    const QDate& currentSelectedDate() const { return m_selectedDate; }
    // The column of the chosen day while its month is shown.
    std::optional<int> selectedColumn() const;

private:
    void arrangeMonths();

    QStringList m_daysOfWeek{"Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday", "Sunday"};
    QDate m_initDate;
    std::array<MonthData, 12> m_months;
    int m_month = 0;
    QDate m_selectedDate;
    int m_selectedCell = 0;
};

} // namespace widgets
