/*
 * Holds waiting pop-ups in order of arrival, at most one for each id.
 */
#include "messages/PopupQueue.h"

#include <algorithm>

namespace messages {

void PopupQueue::add(const Entry& entry)
{
    if (m_entries.isEmpty())
        return m_entries.append(entry);
    if (entry.id.isEmpty())
        return;
    // The newer entry takes over the older one's place, so it keeps its turn.
    const auto same = std::ranges::find(m_entries, entry.id, &Entry::id);
    if (same == m_entries.end())
        m_entries.append(entry);
    else
        *same = entry;
}

std::optional<PopupQueue::Entry> PopupQueue::take()
{
    if (m_entries.isEmpty())
        return {};
    return m_entries.takeFirst();
}

} // namespace messages
