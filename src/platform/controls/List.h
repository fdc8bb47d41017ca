#pragma once

#include "platform/controls/Collection.h"
#include "platform/controls/Row.h"
#include "platform/controls/ScrollView.h"

#include <map>

namespace controls {

// Shows a collection in rows, one below or beside the other, scrolled by touch. Only the rows in sight exist;
// they are made at the first layout and used again for other items.
//
// A tap selects the row before anybody else hears of the tap.
class List : public ScrollView
{
    Q_OBJECT

public:
    using MakeRow = std::function<std::unique_ptr<Row>()>;

    explicit List(MakeRow makeRow = {}, Qt::Orientation orientation = Qt::Vertical,
                  const QString& kind = "List");

    const std::shared_ptr<Collection>& items() const { return m_items; }
    // Shows the rows from the first one on. A collection that is refreshed leaves them where they are.
    void setItems(std::shared_ptr<Collection> items);

    // -1 when nothing is selected.
    int selectedIndex() const { return m_selected; }
    virtual void setSelectedIndex(int index);
    QVariant selectedItem() const { return m_items->at(m_selected); }

    // The row that shows an item now; none when it is out of sight.
    Row* rowAt(int index) const;

signals:
    // The user's tap has selected another row.
    void selected(int index);
    // After every tap on a row, also on the selected one.
    void rowTapped(int index);

protected:
    QSizeF measure() override;
    void arrange(QSizeF size) override;
    // The user's tap on a row.
    virtual void choose(int index);
    virtual void itemsChanged();
    // How much of the content lies free before the first row and after the last one.
    virtual double margin() const { return 0; }
    // The length of a row with the gap behind it; 0 before the first layout.
    double rowStep() const { return m_typicalLength > 0 ? m_typicalLength + gap() : 0; }

private:
    using Rows = std::map<int, std::unique_ptr<Row>>;

    std::unique_ptr<Row> makeRow();
    Row& showRow(int index);
    double lengthOf(int index) const { return m_lengths.value(index, m_typicalLength); }
    double gap() const { return styleNumber("gap"); }

    MakeRow m_makeRow;
    std::shared_ptr<Collection> m_items;
    Rows m_rows; // in sight
    std::vector<std::unique_ptr<Row>> m_spareRows;
    QList<double> m_lengths; // of the rows as far as they were seen, else of a typical one
    double m_typicalLength = 0;
    double m_widest = 0;
    QSizeF m_contentSize; // as last measured
    int m_selected = -1;
    QVariant m_selectedItem;
};

} // namespace controls
