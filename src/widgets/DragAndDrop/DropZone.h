#pragma once

#include <QList>
#include <QRectF>
#include <QString>

namespace widgets {

// A region of the board that passes what is dropped on it on to its first free zone.
struct DropArea
{
    QString name;
    QRectF box;
    // Whether it counts where things are shared out; an area may also only hold things to be taken.
    bool isIsland = true;
    QString markingPosition = {}; // of its cross: "BL", "BR", "TR", or else the top left corner
};

// A place that takes one item.
struct DropZone
{
    QString name;
    QRectF box;                         // that of its picture, where it has one
    QString dropAreaName = {};          // joined when the board is complete
    const DropArea* dropArea = nullptr; // none for a zone on its own
    QString kind = {};                  // takes only items of the same kind
    int index = 0;                      // its number on the board, from 1
};

// Where a thing can be let go, and the zone that takes it then.
struct DropTarget
{
    QRectF box;
    DropZone* zone;
};

// The zone that a thing let go there belongs to: that of the target it covers most. A target around smaller
// ones takes only what is not meant for one of those. None where the thing lies over no target.
DropZone* zoneUnder(const QRectF& thing, const QList<DropTarget>& targets);

// A thing let go over a place.
struct Aim
{
    QRectF thing;
    QRectF place;
};

// Whether the first place was meant rather than the second: one within the other, else the nearer one.
bool isAimedAtMore(const Aim& one, const Aim& other);

} // namespace widgets
