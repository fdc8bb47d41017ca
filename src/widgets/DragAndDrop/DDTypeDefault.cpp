/*
 * Gives the types their common handling of dragged items: a released item goes to a free zone or
 * back to its start. handleDropItemMouseUp asks zoneFor for a zone, and moveItemToZone or
 * moveItemOutOfZones then updates both the item and currentUserAnswer. That value is the number of
 * the zone filled last, which suits a question with one item; types with more override getAnswer
 * and okToSubmit. The remaining methods show a stored answer or the right one by that same number.
 */
#include "widgets/DragAndDrop/DDTypeDefault.h"

#include "platform/values/Numbers.h"

namespace widgets {

int DDTypeDefault::dataNumber(int number, int most) const
{
    // With a most of 9, "12" gives 9 and "-3" gives 0. most must not be negative, as std::clamp
    // needs ordered bounds.
    return std::clamp(numbers::toInt32(numbers::fromText(m_board.model().data.value(number))), 0, most);
}

QString DDTypeDefault::getAnswer() const
{
    return m_board.currentUserAnswer.value_or("null");
}

bool DDTypeDefault::okToSubmit() const
{
    return m_board.currentUserAnswer.has_value();
}

void DDTypeDefault::handleDropItemMouseUp(DropItem& item)
{
    // moveItemToZone refuses a null zone, so an item let go beside all zones returns to its start.
    if (!moveItemToZone(zoneFor(item), item))
        moveItemOutOfZones(item);
}

DropZone* DDTypeDefault::freeZoneIn(const DropArea& area) const
{
    for (DropZone& zone : m_board.zones()) {
        if (zone.dropArea == &area && isFree(zone))
            return &zone;
    }
    return nullptr;
}

DropZone* DDTypeDefault::freeZoneUnder(const DropItem& item) const
{
    QList<DropTarget> free;
    for (DropZone& zone : m_board.zones()) {
        if (zone.kind == item.kind && isFree(zone))
            free.append({zone.box, &zone});
    }
    // An item with an offset is let go where it will lie, or by those who don't know yet on the zone itself.
    const QRectF held = item.box();
    // An item with the offset (0, 2) lies 2 below the zone's centre, so its box is moved up by 2
    // before comparing. If both positions find a zone, the better aimed one wins.
    const QRectF laid = held.translated(-item.dropOffset);
    DropZone* below = zoneUnder(held, free);
    DropZone* ahead = zoneUnder(laid, free);
    if (!below || !ahead)
        return below ? below : ahead;
    return isAimedAtMore({held, below->box}, {laid, ahead->box}) ? below : ahead;
}

DropZone* DDTypeDefault::freeZoneOrAreaUnder(const DropItem& item) const
{
    if (DropZone* found = freeZoneUnder(item))
        return found;
    // Each area is represented by its first free zone, so an item dropped anywhere on it gets that
    // one; full areas are left out. Kinds are not compared here.
    QList<DropTarget> withRoom;
    for (const DropArea& area : m_board.areas()) {
        if (DropZone* zone = freeZoneIn(area))
            withRoom.append({area.box, zone});
    }
    return zoneUnder(item.box(), withRoom);
}

// Returns false and changes nothing if there is no zone or it is taken, so callers can pass on a
// search result unchecked.
bool DDTypeDefault::moveItemToZone(const DropZone* zone, DropItem& item)
{
    if (!zone || !isFree(*zone))
        return false;
    item.zone = zone;
    item.moved = true;
    m_board.currentUserAnswer = QString::number(zone->index);
    item.moveMiddleTo(zone->box.center() + item.dropOffset, 0.4);
    return true;
}

void DDTypeDefault::moveItemOutOfZones(DropItem& item)
{
    m_board.currentUserAnswer.reset();
    item.zone = nullptr;
    item.moveTo(item.startPosition, 0.2);
}

bool DDTypeDefault::isAnyZoneFilled() const
{
    return std::ranges::any_of(m_board.items(), [](const DropItem* item) { return item->zone != nullptr; });
}

bool DDTypeDefault::isEveryZoneFilled() const
{
    // Also true on a board without zones.
    return std::ranges::none_of(m_board.zones(), [&](const DropZone& zone) { return isFree(zone); });
}

static const DropZone* zoneNumbered(const DragAndDrop& board, const QString& text)
{
    const double number = numbers::leadingInteger(text);
    for (const DropZone& zone : board.zones()) {
        if (zone.index == number)
            return &zone;
    }
    return nullptr;
}

void DDTypeDefault::showReviewPage(const QString& answer)
{
    const DropZone* zone = zoneNumbered(m_board, answer);
    if (zone && !m_board.items().isEmpty())
        m_board.items()[0]->moveMiddleTo(zone->box.center());
}

void DDTypeDefault::showStepAnswer(bool correct, const QString& answer)
{
    m_board.showVerdict(correct);
    const DropZone* zone = correct ? nullptr : zoneNumbered(m_board, answer);
    if (zone)
        m_board.pointAt(*zone);
}

void DDTypeDefault::cleanup()
{
    for (DropItem* item : m_board.items())
        item->removeFromContainer();
}

const render::SubTypeOperations& DDTypeDefault::operations() const
{
    // showCorrectAnswerStep is virtual, so the pointer stored here leads to the override of the
    // object it is called on. Subclasses copy this table and add to it.
    static const auto table = render::SubTypeOperations()
                                  .operation("showCorrectAnswerStep", &DDTypeDefault::showCorrectAnswerStep)
                                  .operation("cleanup", &DDTypeDefault::cleanup);
    return table;
}

} // namespace widgets
