/*
 * Turns a List into a wheel by tying the selection to the scroll position: row i is in the middle
 * at i * rowStep(). Movement of the scroller selects through follow(), and its coming to rest
 * reports through tellSelection(). Setting the index in code goes the other way and moves the
 * wheel.
 */
#include "platform/controls/WheelList.h"

#include <QPainter>
#include <cmath>

namespace controls {

static std::unique_ptr<Row> makeWheelRow()
{
    return std::make_unique<TextRow>(TextRow::TextOf(), "WheelRow");
}

WheelList::WheelList(MakeRow makeRow, const QString& kind)
    : List(makeRow ? std::move(makeRow) : makeWheelRow, Qt::Vertical, kind)
{
    connect(&scroller(), &Scroller::moved, this, &WheelList::follow);
    connect(&scroller(), &Scroller::rested, this, &WheelList::tellSelection);
}

void WheelList::setSelectedIndex(int index)
{
    // With 5 items the range is 0 to 4, so -1 becomes 0; with none both limits are -1, which means
    // no selection.
    List::setSelectedIndex(std::clamp(index, std::min(0, items()->length() - 1), items()->length() - 1));
    // Noted as told, so that the next rest does not report a choice made by code.
    m_told = selectedIndex();
    setScrollPosition(m_told * rowStep());
}

void WheelList::choose(int index)
{
    // Only starts the turn; follow() selects the rows passed on the way.
    scroller().glideTo(index * rowStep());
}

void WheelList::itemsChanged()
{
    List::itemsChanged();
    setSelectedIndex(selectedIndex());
}

// Only a moving wheel selects; a change of its size or its rows does not.
void WheelList::follow()
{
    // The nearest row wins: at step 40, position 90 gives 2.25 and so row 2.
    if (scroller().isMoving() && rowStep() > 0 && items()->length() > 0)
        List::setSelectedIndex(
            std::clamp(int(std::lround(scrollPosition() / rowStep())), 0, items()->length() - 1));
}

void WheelList::tellSelection()
{
    if (std::exchange(m_told, selectedIndex()) != selectedIndex())
        emit selected(selectedIndex());
}

QSizeF WheelList::measure()
{
    const double width = List::measure().width();
    return {width, rowStep() * styleNumber("visibleRows", 5)};
}

// Rows fade towards the ends, as on a wheel that turns away.
void WheelList::arrange(QSizeF size)
{
    scroller().setSteps(rowStep());
    List::arrange(size);
    // A changed step would leave a resting wheel between rows; a moving one keeps its own
    // position.
    if (!scroller().isMoving())
        setScrollPosition(std::max(0, selectedIndex()) * rowStep());
    for (DisplayObject* child : children()) {
        // Needs the places that List::arrange() gave. At height 200, a row 50 from the middle gets
        // 1.1 - 0.4 = 0.7.
        const double away = std::abs(child->y() + child->height() / 2 - size.height() / 2);
        if (qobject_cast<Row*>(child))
            child->setAlpha(std::clamp(1.1 - away / size.height() * 1.6, 0.2, 1.0));
    }
}

void WheelList::draw(QPainter& painter)
{
    List::draw(painter);
    const double height = rowStep();
    const QRectF band(4, (boxSize().height() - height) / 2, std::max(0.0, boxSize().width() - 8), height);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(styleColour("bandColor"));
    painter.drawRoundedRect(band, 10, 10);
}

} // namespace controls
