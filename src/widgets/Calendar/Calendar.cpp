/*
 * Shows one year month by month on a sheet of paper, with arrows and swipes to leaf through it. A
 * new month, start date or list of names goes to the model or a field first, and showMonth() then
 * copies the result into the month text, the weekday row and the 42 date cells. These cells are
 * made once and only get new days afterwards. The grid must exist before reveal() and showMonth()
 * index into it, so the constructor makes it before either runs.
 */
#include "widgets/Calendar/Calendar.h"

#include "platform/display/SharedClock.h"
#include "platform/display/Tween.h"

namespace widgets {

// Also the mask of the window, and its width is the length of a slide. The last date cell ends at
// 695 by 389, just inside it.
constexpr QRectF paper(0, 0, 700, 396);

Calendar::Calendar()
    : m_model(display::clock().now().date())
{
    graphics().lineStyle(3, QColor(0x99, 0x00, 0x00));
    graphics().beginFill(QColor(0xFF, 0xF6, 0xD6));
    graphics().drawRoundRect(paper.x(), paper.y(), paper.width(), paper.height(), 12);
    graphics().endFill();

    m_monthText.setSize(690, 50);
    m_monthText.setStyle("textAlign", "center");
    m_monthText.setStyle("verticalAlign", "middle");
    m_monthText.setStyle("fontWeight", "bold");
    m_decrementBtn.setPos(34, 28);
    m_incrementBtn.setPos(paper.width() - 34, 28);
    // Only the holder moves in a slide. The mask belongs to its parent, which stays still and cuts
    // off what leaves the paper.
    m_window.setMask(paper);
    m_window.add(m_dateBtnHolder);
    makeGrid();
    reveal();

    connect(&m_decrementBtn, &DisplayObject::pressed, this, [this] { slideTo(-1); });
    connect(&m_incrementBtn, &DisplayObject::pressed, this, [this] { slideTo(1); });
    // The sign is turned round: a swipe of -1 leads to the next month.
    connect(this, &DisplayObject::swiped, this,
            [this](const display::PointerEvent& event) { slideTo(-event.swipe); });
}

// A script may have emptied the calendar on an earlier page.
void Calendar::initialise()
{
    // The date cells need no adding here, as they hang in the holder inside m_window.
    for (DisplayObject* part :
         {static_cast<DisplayObject*>(&m_monthText), static_cast<DisplayObject*>(&m_decrementBtn),
          static_cast<DisplayObject*>(&m_incrementBtn), &m_window})
        add(*part);
    for (DayBtn* day : m_dayBtns)
        add(*day);
    showMonth();
}

void Calendar::makeGrid()
{
    for (int column = 0; column < 7; ++column)
        m_dayBtns.append(&make<DayBtn>(column));
    for (int cell = 0; cell < MonthData::Cells; ++cell) {
        auto& day = m_dateBtnHolder.make<DateBtn>(cell);
        // The handler keeps the number of the cell, not a day, because the day in a cell changes
        // with the month. The model works out the day at each press.
        connect(&day, &DisplayObject::pressed, this, [this, cell] {
            m_model.select(cell);
            showMonth();
        });
        m_dateBtns.append(&day);
    }
}

// The days appear one after another, once in the calendar's life.
void Calendar::reveal()
{
    // The first cell is left out and is visible from the start. Cell 41 begins after 0.03 * 41 =
    // 1.23 seconds and is done at 1.43.
    for (int cell = 1; cell < MonthData::Cells; ++cell) {
        m_dateBtns[cell]->setAlpha(0);
        display::play(display::Tween{
            .target = m_dateBtns[cell], .seconds = 0.2, .values = {{"alpha", 1}}, .delay = 0.03 * cell});
    }
}

// Cells without a day are set again too, since they may still carry the day and colour of the
// month before. A list of names that is too short gives empty texts.
void Calendar::showMonth()
{
    const int month = monthIndex();
    m_monthText.setText(m_months.value(month));
    m_monthText.setStyle("fontSize", int(m_monthFontSize));
    m_monthText.setStyle("color", m_monthFontColour);
    m_decrementBtn.setVisible(month > 0);
    m_incrementBtn.setVisible(month < 11);
    // While no chosen day is in sight selectedColumn() is empty, which equals no column, so no
    // weekday is lit.
    for (int column = 0; column < 7; ++column)
        m_dayBtns[column]->setDay(m_model.daysOfWeek().value(column), m_model.selectedColumn() == column,
                                  {m_dayFontSize, m_dayFontColour});
    const MonthData& shown = m_model.currentMonth();
    for (int cell = 0; cell < MonthData::Cells; ++cell)
        m_dateBtns[cell]->setDay(shown.dayIn(cell), shown.selectedIndex == cell, m_allowClick,
                                 {m_dateFontSize, m_dateFontColour});
}

// The model refuses an index outside 0 to 11 and the display stays as it is. slideTo() relies on
// this to notice either end of the year.
void Calendar::setMonthIndex(Whole month)
{
    if (m_model.setCurrentMonthIndex(month))
        showMonth();
}

// The grid leaves on one side and comes back from the other.
void Calendar::slideTo(int direction)
{
    // A press during a slide is dropped, not queued, so that two slides never pull at the same
    // holder.
    const int former = monthIndex();
    if (m_isSliding)
        return;
    // The cells take their new days here, before the grid moves, because the same holder serves
    // for both halves of the slide.
    setMonthIndex({former + direction});
    if (monthIndex() == former)
        return;
    m_isSliding = true;
    // For the next month this is 700: the grid goes to 700, jumps to -700 and comes back to 0. For
    // the month before, the signs are reversed.
    const double way = direction * paper.width();
    const auto slide = [this](double x) -> display::Animation& {
        return display::play(display::Tween{&m_dateBtnHolder, 0.2, {{"x", x}}});
    };
    // The second half starts when the first has ended, and only its end lifts the lock. By then
    // this function has returned, so slide and way are captured by copy.
    connect(&slide(way), &display::Animation::ended, this, [this, slide, way] {
        m_dateBtnHolder.setX(-way);
        connect(&slide(0), &display::Animation::ended, this, [this] { m_isSliding = false; });
    });
}

// As 2024-03-15 or 2024/3/15.
void Calendar::setStartDate(const QString& date)
{
    // A missing or unreadable part counts as 0, which gives no valid date; the model then keeps
    // what it had.
    const QStringList parts = QString(date).replace('/', '-').split('-');
    m_model.setInitDate(QDate(parts.value(0).toInt(), parts.value(1).toInt(), parts.value(2).toInt()));
    showMonth();
}

// Lists may come with the number of the page before them, or as one text.
static QStringList namesIn(const QVariant& value)
{
    // A single text is wrapped as a list of one, so it has no second entry and goes on to be split
    // at its commas.
    const QVariantList list =
        value.typeId() == QMetaType::QVariantList ? value.toList() : QVariantList{value};
    if (list.value(1).typeId() == QMetaType::QStringList)
        return list[1].toStringList();
    QStringList names = display::readAs<QString>(value).value_or("").split(',');
    for (QString& name : names)
        name = name.trimmed();
    return names;
}

void Calendar::setDaysOfWeek(const QVariant& names)
{
    m_model.setDaysOfWeek(namesIn(names));
    showMonth();
}

void Calendar::setMonths(const QVariant& names)
{
    m_months = namesIn(names);
    showMonth();
}

void Calendar::setCurrentState(const QString& state)
{
    setAlpha(state == "disabled" ? 0.5 : 1);
}

const display::PropertyTable& Calendar::properties() const
{
    static const auto table = display::PropertyTable(baseProperties())
                                  .setter("answer", &Calendar::setAnswer)
                                  .field("allowClick", &Calendar::m_allowClick)
                                  .setter("startDate", &Calendar::setStartDate)
                                  .property("monthIndex", &Calendar::monthIndex, &Calendar::setMonthIndex)
                                  .field("monthFontSize", &Calendar::m_monthFontSize)
                                  .field("monthFontColour", &Calendar::m_monthFontColour)
                                  .field("dayFontSize", &Calendar::m_dayFontSize)
                                  .field("dayFontColour", &Calendar::m_dayFontColour)
                                  .field("dateFontSize", &Calendar::m_dateFontSize)
                                  .field("dateFontColour", &Calendar::m_dateFontColour)
                                  .setter("daysOfWeek", &Calendar::setDaysOfWeek)
                                  .setter("months", &Calendar::setMonths)
                                  .setter("currentState", &Calendar::setCurrentState)
                                  .operation("previousMonth", &Calendar::previousMonth)
                                  .operation("nextMonth", &Calendar::nextMonth);
    return table;
}

} // namespace widgets
