/*
 * Keeps packages in the order of asking and moves them between waiting, running and paused. start
 * and find hand out copies. A change therefore comes back through setState or remove, which find
 * the entry by activity id and the package's own culture.
 */
#include "courses/DownloadQueue.h"

namespace courses {

qsizetype DownloadQueue::placeOf(int activityId, const QString& mappedCultureCode) const
{
    const auto found = std::find_if(m_items.begin(), m_items.end(), [&](const Item& item) {
        return item.package.activityId == activityId && item.package.cultureCode == mappedCultureCode;
    });
    return found == m_items.end() ? -1 : found - m_items.begin();
}

bool DownloadQueue::add(const ActivityPackage& package, const QString& cultureCode)
{
    // When two cultures of activity 7 share one package, the second request is refused and the
    // first one's culture stays.
    if (placeOf(package.activityId, package.cultureCode) >= 0)
        return false;
    m_items.append({package, cultureCode});
    return true;
}

std::optional<DownloadQueue::Item> DownloadQueue::find(int activityId, const QString& mappedCultureCode) const
{
    const qsizetype place = placeOf(activityId, mappedCultureCode);
    return place < 0 ? std::nullopt : std::optional(m_items[place]);
}

std::optional<DownloadQueue::Item> DownloadQueue::start()
{
    // The running entry must be removed or given another state before the next can start.
    if (count(State::Running) > 0)
        return {};
    for (Item& item : m_items) {
        if (item.state != State::Waiting)
            continue;
        // Set before the return copies the item, so the copy says Running too.
        item.state = State::Running;
        return item;
    }
    return {};
}

void DownloadQueue::setState(const ActivityPackage& package, State state)
{
    if (const qsizetype place = placeOf(package.activityId, package.cultureCode); place >= 0)
        m_items[place].state = state;
}

void DownloadQueue::remove(const ActivityPackage& package)
{
    if (const qsizetype place = placeOf(package.activityId, package.cultureCode); place >= 0)
        m_items.removeAt(place);
}

int DownloadQueue::count(State state) const
{
    return int(
        std::count_if(m_items.begin(), m_items.end(), [&](const Item& item) { return item.state == state; }));
}

void DownloadQueue::changeAll(State from, State to)
{
    for (Item& item : m_items) {
        if (item.state == from)
            item.state = to;
    }
}

} // namespace courses
