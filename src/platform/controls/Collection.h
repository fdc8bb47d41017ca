#pragma once

#include <QObject>
#include <QVariantList>
#include <functional>
#include <memory>

namespace controls {

// A filtered and sorted view of an array that others may share and see as it is. Indices count what the view
// shows.
class Collection : public QObject
{
    Q_OBJECT

public:
    using Array = std::shared_ptr<QVariantList>;
    using Filter = std::function<bool(const QVariant&)>;
    using Order = std::function<bool(const QVariant&, const QVariant&)>;

    explicit Collection(Array array = std::make_shared<QVariantList>());

    const Array& array() const { return m_array; }
    int length() const { return int(m_shown.size()); }
    QVariant at(int index) const { return m_shown.value(index); }
    int indexOf(const QVariant& item) const { return int(m_shown.indexOf(item)); }

    // None shows everything.
    void setFilter(Filter filter);
    // For a filter that remembers what it has seen: made anew each time the array is gone through.
    void setFilterMaker(std::function<Filter()> makeFilter);
    // Whether the first item stands before the second; none keeps the array's order.
    void setOrder(Order order);

    // After a change of the array or of its items by other hands.
    void refresh();

signals:
    void changed();

private:
    Array m_array;
    std::function<Filter()> m_makeFilter;
    Order m_order;
    QVariantList m_shown;
};

} // namespace controls
