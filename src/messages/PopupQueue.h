#pragma once

#include <QVariantList>
#include <optional>

namespace messages {

// The pop-ups that wait for the open one to close.
class PopupQueue
{
public:
    struct Entry
    {
        QString id; // the text of a message; empty for all other pop-ups
        QString action;
        QVariantList arguments;
    };

    // A message replaces a waiting one of the same text. One without an id enters only an empty queue.
    void add(const Entry& entry);
    // Takes the first one out.
    std::optional<Entry> take();
    void clear() { m_entries.clear(); }
    const QList<Entry>& entries() const { return m_entries; }

private:
    QList<Entry> m_entries;
};

} // namespace messages
