/*
 * Works out which day lies in which cell for the twelve months of one year, and keeps the shown
 * month and the chosen day. Setting a date or the weekday names lays out all the months anew;
 * dayIn() then turns cells into days from the stored offset and length.
 */
#include "widgets/Calendar/CalendarModel.h"

#include <QLocale>

namespace widgets {

std::optional<int> MonthData::dayIn(int cell) const
{
    // With an offset of 4 and 31 days, cell 4 is day 1, cell 34 is day 31, and cells 3 and 35 have
    // none.
    const int day = cell - dateOffset + 1;
    return day >= 1 && day <= maxdays ? std::optional(day) : std::nullopt;
}

void CalendarModel::setInitDate(const QDate& date)
{
    if (!date.isValid())
        return;
    m_initDate = date;
    m_selectedDate = {};
    // This drops the marks of all months but also their layout, so arrangeMonths() has to follow,
    // once m_initDate holds the new year.
    m_months = {};
    arrangeMonths();
    m_month = date.month() - 1;
}

void CalendarModel::setDaysOfWeek(const QStringList& names)
{
    m_daysOfWeek = names;
    arrangeMonths();
}

void CalendarModel::arrangeMonths()
{
    for (size_t month = 0; month < m_months.size(); ++month) {
        const QDate first(m_initDate.year(), int(month) + 1, 1);
        const QString weekday = QLocale::c().standaloneDayName(first.dayOfWeek());
        m_months[month].maxdays = first.daysInMonth();
        // March 2024 begins on a Friday, column 4 when Monday comes first. An unknown name gives
        // -1, which becomes 0.
        m_months[month].dateOffset = std::clamp(int(m_daysOfWeek.indexOf(weekday)), 0, 6);
    }
}

bool CalendarModel::setCurrentMonthIndex(int month)
{
    if (month < 0 || month >= int(m_months.size()))
        return false;
    m_month = month;
    return true;
}

void CalendarModel::select(int cell)
{
    const auto day = currentMonth().dayIn(cell);
    if (!day)
        return;
    // Marks in other months stay; only the date and cell below move to the new choice.
    m_months[size_t(m_month)].selectedIndex = cell;
    m_selectedDate = QDate(m_initDate.year(), m_month + 1, *day);
    m_selectedCell = cell;
}

std::optional<int> CalendarModel::selectedColumn() const
{
    const bool isShown = m_selectedDate.year() == m_initDate.year() && m_selectedDate.month() == m_month + 1;
    return isShown && m_selectedDate.isValid() ? std::optional(m_selectedCell % 7) : std::nullopt;
}

} // namespace widgets
