/*
 * Keeps a second list, m_shown, of the items of the shared array that pass the filter, in the
 * wanted order. The setters go through refresh(), which builds it anew and tells changed().
 */
#include "platform/controls/Collection.h"

#include <algorithm>

namespace controls {

Collection::Collection(Array array)
    : m_array(std::move(array))
    , m_shown(*m_array)
{
}

void Collection::setFilter(Filter filter)
{
    setFilterMaker([filter = std::move(filter)] { return filter; });
}

void Collection::setFilterMaker(std::function<Filter()> makeFilter)
{
    m_makeFilter = std::move(makeFilter);
    refresh();
}

void Collection::setOrder(Order order)
{
    m_order = std::move(order);
    refresh();
}

void Collection::refresh()
{
    m_shown.clear();
    // One filter serves the whole pass, so it can recognise repeated items.
    const Filter filter = m_makeFilter ? m_makeFilter() : Filter();
    std::copy_if(m_array->cbegin(), m_array->cend(), std::back_inserter(m_shown),
                 [&](const QVariant& item) { return !filter || filter(item); });
    // Stable, so that items of equal rank keep the array's order.
    if (m_order)
        std::stable_sort(m_shown.begin(), m_shown.end(), m_order);
    emit changed();
}

} // namespace controls
