#pragma once

#include "render/IWidget.h"
#include "widgets/Calendar/CalendarButtons.h"
#include "widgets/Calendar/CalendarModel.h"
#include "widgets/parts/Parameters.h"

namespace widgets {

// The months of one year, one at a time, to leaf through by its buttons or by swiping. A page may let the
// student choose a day; the answer is what the page sets, never that day.
class Calendar : public render::IWidget
{
    Q_OBJECT

public:
    Calendar();

    void initialise() override;
    std::optional<QString> getAnswer() const override { return m_answer; }
    void setCorrectAnswer(const QString& answer) override { m_answer = answer; }

    // Invalid until a day was chosen.
    QDate getDate() const { return m_model.currentSelectedDate(); }
    int monthIndex() const { return m_model.currentMonthIndex(); }
    void setMonthIndex(Whole month);
    // At once, while slideTo() lets the grid slide.
    void previousMonth() { setMonthIndex({monthIndex() - 1}); }
    void nextMonth() { setMonthIndex({monthIndex() + 1}); }

    const display::PropertyTable& properties() const override;

private:
    void setStartDate(const QString& date);
    void setDaysOfWeek(const QVariant& names);
    void setMonths(const QVariant& names);
    void setCurrentState(const QString& state);
    void setAnswer(const QString& answer) { m_answer = answer; }

    void makeGrid();
    void reveal();
    void showMonth();
    // -1 to the month before, 1 to the one after.
    void slideTo(int direction);

    CalendarModel m_model;
    std::optional<QString> m_answer;
    Given m_allowClick;
    QStringList m_months{"January", "February", "March",     "April",   "May",      "June",
                         "July",    "August",   "September", "October", "November", "December"};
    Whole m_monthFontSize{24}, m_dayFontSize{14}, m_dateFontSize{18};
    QColor m_monthFontColour{0x99, 0x00, 0x00}, m_dayFontColour{Qt::white},
        m_dateFontColour{0x00, 0x33, 0xCC};

    controls::Label m_monthText;
    ChangeBtn m_decrementBtn{-1};
    ChangeBtn m_incrementBtn{1};
    DisplayObject m_window; // shows only what lies in the calendar while the grid slides
    DisplayObject m_dateBtnHolder;
    QList<DayBtn*> m_dayBtns;
    QList<DateBtn*> m_dateBtns;
    bool m_isSliding = false;
};

} // namespace widgets
