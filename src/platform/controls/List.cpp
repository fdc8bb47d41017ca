/*
 * Keeps rows for the items in sight and estimates the lengths of the others. measure() adds up
 * m_lengths, with the first row's length standing in for rows not yet seen; arrange() places the
 * rows, notes their true lengths and asks for a new measure when the sum has changed. A row that
 * isn't needed waits hidden in m_spareRows until showRow() binds it to another item. A tap runs
 * from the row through choose() to selected() and then rowTapped().
 */
#include "platform/controls/List.h"

namespace controls {

List::List(MakeRow makeRow, Qt::Orientation orientation, const QString& kind)
    : ScrollView(orientation, kind)
    , m_makeRow(makeRow ? std::move(makeRow) : [] { return std::make_unique<TextRow>(); })
{
    setItems(std::make_shared<Collection>());
}

void List::setItems(std::shared_ptr<Collection> items)
{
    if (m_items)
        m_items->disconnect(this);
    m_items = std::move(items);
    connect(m_items.get(), &Collection::changed, this, &List::itemsChanged);
    // Cleared first, or itemsChanged() would look for the old item in the new collection.
    m_selected = -1;
    itemsChanged();
    setScrollPosition(0);
}

// The selection stays with its item, wherever that stands now.
void List::itemsChanged()
{
    if (m_selected >= 0)
        m_selected = m_items->indexOf(m_selectedItem);
    while (m_lengths.size() > m_items->length())
        m_lengths.removeLast();
    for (auto row = m_rows.begin(); row != m_rows.end();) {
        const int index = row->first;
        if (index < m_items->length()) {
            row->second->bind(index, m_items->at(index));
            row->second->setSelected(index == m_selected);
            ++row;
        } else {
            row->second->hide();
            m_spareRows.push_back(std::move(row->second));
            row = m_rows.erase(row);
        }
    }
    invalidateSize();
}

void List::setSelectedIndex(int index)
{
    // An index out of range selects nothing. No signal is sent from here; choose() does that for
    // taps.
    m_selected = index >= 0 && index < m_items->length() ? index : -1;
    m_selectedItem = selectedItem();
    for (const auto& [place, row] : m_rows)
        row->setSelected(place == m_selected);
}

Row* List::rowAt(int index) const
{
    const auto row = m_rows.find(index);
    return row == m_rows.end() ? nullptr : row->second.get();
}

std::unique_ptr<Row> List::makeRow()
{
    auto made = m_makeRow();
    Row* row = made.get();
    add(*row);
    connect(row, &DisplayObject::tapped, this, [this, row] {
        // A handler of selected() may delete the list, hence the guard. The index is read at the
        // time of the tap, because a row shows different items in turn.
        const QPointer<List> self(this);
        const int index = row->index();
        choose(index);
        if (self)
            emit rowTapped(index);
    });
    return made;
}

void List::choose(int index)
{
    if (index == m_selected)
        return;
    setSelectedIndex(index);
    emit selected(index);
}

Row& List::showRow(int index)
{
    if (Row* row = rowAt(index))
        return *row;
    std::unique_ptr<Row> row;
    if (m_spareRows.empty()) {
        row = makeRow();
    } else {
        row = std::move(m_spareRows.back());
        m_spareRows.pop_back();
    }
    row->bind(index, m_items->at(index));
    row->setSelected(index == m_selected);
    row->show();
    return *(m_rows[index] = std::move(row));
}

QSizeF List::measure()
{
    const int count = m_items->length();
    // The first row is shown just to be measured; arrange() puts it away again if it is out of
    // sight.
    if (count > 0 && m_typicalLength == 0) {
        Row& row = showRow(0);
        row.validateNow();
        m_typicalLength = along(row.preferredSize());
        m_widest = across(row.preferredSize());
    }
    double length = 2 * margin() + std::max(0, count - 1) * gap();
    for (int i = 0; i < count; ++i)
        length += lengthOf(i);
    m_contentSize = sizeOf(length, m_widest);
    return m_contentSize;
}

void List::arrange(QSizeF size)
{
    ScrollView::arrange(size);
    const double start = scrollPosition();
    const double end = start + along(size);
    const int count = m_items->length();

    // Rows that went out of sight serve those that come into it.
    double place = margin();
    for (int i = 0; i < count; ++i) {
        // With rows of 40, a gap of 2, no margin and 100 to 200 in sight, row 1 ends at 82 and
        // goes, row 2 ends at 124 and stays, and row 5 begins at 210 and goes.
        const bool isInSight = place + lengthOf(i) >= start && place <= end;
        if (const auto row = m_rows.find(i); row != m_rows.end() && !isInSight) {
            row->second->hide();
            m_spareRows.push_back(std::move(row->second));
            m_rows.erase(row);
        }
        place += lengthOf(i) + gap();
    }

    place = margin();
    for (int i = 0; i < count; ++i) {
        if (place + lengthOf(i) >= start && place <= end) {
            Row& row = showRow(i);
            row.validateNow();
            // Rows that were skipped unseen get the typical length, so that index i exists.
            while (m_lengths.size() <= i)
                m_lengths.append(m_typicalLength);
            m_lengths[i] = along(row.preferredSize());
            m_widest = std::max(m_widest, across(row.preferredSize()));
            row.takeSize(sizeOf(m_lengths[i], across(size)));
            row.setPos(pointAlong(place - start));
        }
        place += lengthOf(i) + gap();
    }
    // The loop adds a gap after the last row too, which is taken off here.
    const double length = place + margin() - (count > 0 ? gap() : 0);
    setContentLength(length);
    // The next measure() counts with the lengths found here; once they stay the same, the sizes
    // agree and no further layout is asked for.
    if (sizeOf(length, m_widest) != m_contentSize)
        invalidateSize();
}

} // namespace controls
