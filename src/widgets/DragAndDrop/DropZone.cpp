#include "widgets/DragAndDrop/DropZone.h"

#include <QLineF>
#include <algorithm>
#include <cmath>

namespace widgets {

// Which part of the place the thing covers in each direction. One that lies exactly on its place covers all
// of it, however narrow that is.
static QSizeF covered(const QRectF& thing, const QRectF& place)
{
    const QRectF common = thing & place;
    const QSizeF most = thing.size().boundedTo(place.size());
    return common.isEmpty() ? QSizeF(0, 0)
                            : QSizeF(common.width() / most.width(), common.height() / most.height());
}

static double area(const QRectF& box)
{
    return box.width() * box.height();
}

static bool liesWithin(const QRectF& place, const QRectF& larger)
{
    return area(place) <= 0.75 * area(larger) && area(place & larger) >= 0.75 * area(place);
}

static bool isHalfCovered(const QRectF& thing, const QRectF& place)
{
    const QSizeF part = covered(thing, place);
    return std::min(part.width(), part.height()) >= 0.5;
}

DropZone* zoneUnder(const QRectF& thing, const QList<DropTarget>& targets)
{
    // A thing is rarely let go exactly, and then a place around its own would always be covered more.
    const auto comesBefore = [&](const DropTarget& inner, const DropTarget& outer) {
        return isHalfCovered(thing, inner.box) && liesWithin(inner.box, outer.box);
    };
    DropZone* found = nullptr;
    std::pair<double, double> best;
    for (const DropTarget& target : targets) {
        const QSizeF part = covered(thing, target.box);
        if (part.isEmpty() ||
            std::ranges::any_of(targets, [&](const DropTarget& inner) { return comesBefore(inner, target); }))
            continue;
        // In hundredths: of those that are covered alike, the nearest.
        const std::pair rank(-std::round(100 * part.width() * part.height()),
                             QLineF(thing.center(), target.box.center()).length());
        if (!found || rank < best) {
            found = target.zone;
            best = rank;
        }
    }
    return found;
}

// How far the thing is from lying on the place. On one that is longer it may lie anywhere.
static double distance(const QRectF& thing, const QRectF& place)
{
    const QPointF way = place.center() - thing.center();
    const QSizeF room = (place.size() - thing.size()).expandedTo({0, 0}) / 2;
    return std::hypot(std::max(0.0, std::abs(way.x()) - room.width()),
                      std::max(0.0, std::abs(way.y()) - room.height()));
}

bool isAimedAtMore(const Aim& one, const Aim& other)
{
    // In whole points: smaller differences come from scaled pages, not from the finger.
    const auto missed = [](const Aim& aim, const QRectF& otherPlace) {
        return std::pair(!liesWithin(aim.place, otherPlace), std::round(distance(aim.thing, aim.place)));
    };
    return missed(one, other.place) < missed(other, one.place);
}

} // namespace widgets
