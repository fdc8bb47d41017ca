#pragma once

#include "courses/AssetsUtils.h"

namespace courses {

// The activity packages that the student has asked for, in the order in which they are fetched. A package is
// here once, and in one state; a pause changes no places.
class DownloadQueue
{
public:
    enum class State { Waiting, Running, Paused };

    struct Item
    {
        ActivityPackage package;
        QString cultureCode; // asked for; the package may be another culture's
        State state = State::Waiting;
    };

    // False when the package is here already.
    bool add(const ActivityPackage& package, const QString& cultureCode);
    std::optional<Item> find(int activityId, const QString& mappedCultureCode) const;
    // The next one, which now runs; nothing when none waits or one is running.
    std::optional<Item> start();
    void setState(const ActivityPackage& package, State state);
    void remove(const ActivityPackage& package);
    void changeAll(State from, State to);
    void clear() { m_items.clear(); }

    const QList<Item>& items() const { return m_items; }
    int count(State state) const;

private:
    qsizetype placeOf(int activityId, const QString& mappedCultureCode) const;

    QList<Item> m_items;
};

} // namespace courses
