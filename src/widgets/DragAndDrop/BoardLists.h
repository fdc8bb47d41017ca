#pragma once

#include <QRectF>
#include <QStringList>

namespace widgets {

class DragAndDrop;

// One group of a list in an activity file, as "[apple;Apple;40;400]". What it lacks is an empty text or 0.
class Fields
{
public:
    Fields(const QStringList& fields) // NOLINT: a group is its fields
        : m_fields(fields)
    {
    }

    bool has(qsizetype place) const { return place < m_fields.size(); }
    QString text(qsizetype place, const QString& unset = {}) const { return m_fields.value(place, unset); }
    double number(qsizetype place, double unset = 0) const;
    QPointF point(qsizetype place) const { return {number(place), number(place + 1)}; }
    // Position and size.
    QRectF box(qsizetype place) const;

private:
    QStringList m_fields;
};

// What the lists of a file put on a board, one group at a time.
namespace lists {

using Add = void (*)(DragAndDrop& board, const Fields& fields);

// clip, which is also the name; x; y; width; height; area
void addZone(DragAndDrop& board, const Fields& fields);
// clip; name; x; y; width; height; area
void addNamedZone(DragAndDrop& board, const Fields& fields);
// clip; clip above the items; label; x; y; font size; colour; label height; alignments
void addZoneWithLabel(DragAndDrop& board, const Fields& fields);
// name; clip; x; y; drop offsets; drag bounds; present for a clip whose parts can be reached
void addItem(DragAndDrop& board, const Fields& fields);
// clip; clip while held; label; x; y; font size; colour; label height; alignments; drop offsets; drag bounds
void addButton(DragAndDrop& board, const Fields& fields);
// name; clip or "none"; x; y; width; height
void addArea(DragAndDrop& board, const Fields& fields);
// The same, then what the names of the clip's parts hold at whose places zones are made.
void addAreaWithZones(DragAndDrop& board, const Fields& fields);
// The same, then the same for items, and how many.
void addAreaWithItems(DragAndDrop& board, const Fields& fields);

} // namespace lists

} // namespace widgets
