/*
 * Runs a board from its lists to its marks. The setters only store text; initialise builds zones,
 * areas and items from it and then makes the answer type, through which answers, drops and marking
 * go. A press takes the item out of its zone, and a release hands it to the answer type, which
 * decides where it lands. Which item fills a zone is recorded in the item alone, so a zone is free
 * when no item points to it. Items, zones and marks refer to zones and areas by address, so these
 * must stay where they are in memory while the board is in use.
 */
#include "widgets/DragAndDrop/DragAndDrop.h"

#include "model/language/Trace.h"
#include "platform/clips/TextPart.h"
#include "widgets/DragAndDrop/AnswerTypes.h"
#include "widgets/parts/Parts.h"

#include <ranges>

namespace widgets {

using display::DisplayObject;
using model::Trace;

DragAndDrop::DragAndDrop(const render::WidgetSource& source)
    : WidgetBase(source)
{
}

// Defined here because the header only declares DDTypeDefault, and unique_ptr needs the whole type
// to delete it.
DragAndDrop::~DragAndDrop() = default;

void DragAndDrop::keep(List& list, lists::Add add, const QString& text)
{
    // The test looks at the function and not at the text, so even an empty list claims its group.
    if (!list.add)
        list = {add, text};
}

void DragAndDrop::setAnswerType(const QString& key)
{
    // An empty key leaves the choice open for a later one.
    if (m_answerTypeKey.isEmpty())
        m_answerTypeKey = key;
}

// Everything is made anew, so a board that was played shows nothing of it on its next page.
void DragAndDrop::initialise()
{
    WidgetBase::initialise();
    m_zones.clear();
    m_areas.clear();
    m_items.clear();
    // The keys are addresses of the zones and areas just cleared. A new zone may get an old
    // address and would then find a mark that was not made for it.
    m_pointers.clear();
    currentUserAnswer = m_storedAnswer;

    // Zones get their numbers as they are added, so changing this order can change the numbers
    // that answers refer to.
    for (const List& list : {m_zoneList, m_areaList, m_itemList})
        build(list);
    // Names can be resolved only now that all areas are built. A name that no area has leaves the
    // zone on its own.
    for (DropZone& zone : m_zones) {
        if (!zone.dropArea && !zone.dropAreaName.isEmpty())
            zone.dropArea = getDropArea(zone.dropAreaName);
    }
    m_answerType = makeAnswerType(m_answerTypeKey, *this);
    callSubTypes();
    m_answerType->initialise();
    // Comes last, since a review moves items into zones and needs the finished board.
    if (m_storedAnswer)
        m_answerType->showReviewPage(*m_storedAnswer);
}

void DragAndDrop::build(const List& list)
{
    // Groups after the 300th are dropped: a list of 350 adds 300.
    constexpr qsizetype most = 300;
    if (!list.add)
        return;
    const auto groups = matchBracketArrayString(list.text);
    for (const QStringList& group : groups.first(std::min(groups.size(), most)))
        list.add(*this, group);
}

render::SubType* DragAndDrop::subType() const
{
    return m_answerType.get();
}

std::optional<QString> DragAndDrop::getAnswer() const
{
    // There is no answer type before initialise, and no value tells that apart from an empty
    // answer.
    return m_answerType ? std::optional(m_answerType->getAnswer()) : std::nullopt;
}

bool DragAndDrop::okToSubmit() const
{
    return m_answerType && m_answerType->okToSubmit();
}

void DragAndDrop::setCorrectAnswer(const QString& answer)
{
    // An item that was placed once and then taken out still counts as an attempt, because moved
    // stays set. A board without any attempt gets no marks.
    const bool isAnswered = m_storedAnswer || std::ranges::any_of(m_items, &DropItem::moved);
    // The texts must be equal to the letter: "3, 3" does not match "3,3". The answer type also
    // gets the text itself and can judge by its parts.
    if (m_answerType && isAnswered)
        m_answerType->showStepAnswer(m_answerType->getAnswer() == answer, answer);
}

void DragAndDrop::showUserAnswer(const QString& answer)
{
    if (!m_answerType)
        return;
    // Only items in a zone go home; loose ones stay where they lie. Clearing moved makes each item
    // available again to a review that looks for unmoved ones.
    for (DropItem* item : m_items) {
        item->moved = false;
        if (std::exchange(item->zone, nullptr))
            item->moveTo(item->startPosition);
    }
    m_storedAnswer = currentUserAnswer = answer;
    m_answerType->showReviewPage(answer);
}

DropItem* DragAndDrop::itemIn(const DropZone& zone) const
{
    // An item that the file laid over the zone is not found here, as its own zone is null.
    const auto found = std::ranges::find(m_items, &zone, &DropItem::zone);
    return found == m_items.end() ? nullptr : *found;
}

static DropItem* lastNamed(const QList<DropItem*>& items, const QString& name, auto isWanted)
{
    for (DropItem* item : items | std::views::reverse) {
        // Only the wanted name is lowered, because DropItem lowers its own when it is made.
        if (item->name() == name.toLower() && isWanted(*item))
            return item;
    }
    // Also reached when items of that name exist but none of them passes the test.
    Trace::log("Error finding a DropItem with the name ", name, ", check your parameters.");
    return nullptr;
}

DropItem* DragAndDrop::getDropItem(const QString& name) const
{
    return lastNamed(m_items, name, [](const DropItem&) { return true; });
}

DropItem* DragAndDrop::getNextDropItemNameNotMoved(const QString& name) const
{
    return lastNamed(m_items, name, [](const DropItem& item) { return !item.moved; });
}

DropArea* DragAndDrop::getDropArea(const QString& name)
{
    // Areas keep the case that the file gave them, so both sides are lowered.
    const auto found =
        std::ranges::find(m_areas, name.toLower(), [](const DropArea& area) { return area.name.toLower(); });
    return found == m_areas.end() ? nullptr : &*found;
}

DropZone* DragAndDrop::getNextAvailableZone()
{
    // Remembers the first free zone that has a laid item over it, as second choice. If zone 1 is
    // taken, 2 has a laid item and 3 is empty, the result is 3; were 3 taken too, it would be 2.
    // With all taken it is null.
    DropZone* shared = nullptr;
    for (DropZone& zone : m_zones) {
        if (itemIn(zone))
            continue;
        if (std::ranges::none_of(m_items, [&](const DropItem* item) { return item->isLaidInto(zone); }))
            return &zone;
        shared = shared ? shared : &zone;
    }
    return shared;
}

DisplayObject& DragAndDrop::show(Layer layer, std::unique_ptr<DisplayObject> object, QPointF position)
{
    object->setPos(position);
    object->setDepth(int(layer));
    object->setTouchable(layer == Layer::Items);
    return addOwned(*this, std::move(object));
}

DropZone& DragAndDrop::addDropZone(DropZone zone, std::unique_ptr<DisplayObject> picture)
{
    if (picture) {
        picture->setName(zone.name);
        // Only the corner of the given box is used; the size comes from the picture.
        zone.box = show(Layer::Zones, std::move(picture), zone.box.topLeft()).bounds();
    }
    zone.index = int(m_zones.size()) + 1;
    return m_zones.emplace_back(zone);
}

DropArea& DragAndDrop::addDropArea(const DropArea& area, std::unique_ptr<DisplayObject> picture)
{
    DropArea& added = m_areas.emplace_back(area);
    if (!picture)
        return added;
    picture->setName(area.name);
    // A measure of 0 is not applied, so a file may give one side only. The box is read back from
    // the picture afterwards.
    if (area.box.height() > 0)
        picture->setHeight(area.box.height());
    if (area.box.width() > 0)
        picture->setWidth(area.box.width());
    added.box = show(Layer::Areas, std::move(picture), area.box.topLeft()).bounds();
    return added;
}

DropItem& DragAndDrop::addDropItem(std::unique_ptr<DropItem> made)
{
    // Taken before the pointer is handed over, since made is empty after that.
    DropItem& item = *made;
    show(Layer::Items, std::move(made), item.pos());
    m_items.append(&item);
    connect(&item, &DisplayObject::pressed, this, [this, &item] { pick(item); });
    connect(&item, &DisplayObject::released, this, [this, &item] { drop(item); });
    // A cancelled touch must end like a release, or the item would stay in the Held layer with its
    // held look.
    connect(&item, &DisplayObject::cancelled, this, [this, &item] { drop(item); });
    return item;
}

void DragAndDrop::pick(DropItem& item)
{
    // Given up at the press, so that the search on release sees the old zone as free and can
    // return the item to it.
    item.zone = nullptr;
    item.setDepth(int(Layer::Held));
    item.pick();
}

void DragAndDrop::drop(DropItem& item)
{
    item.letGo();
    item.setDepth(int(Layer::Items));
    item.bringToFront();
    m_answerType->handleDropItemMouseUp(item);
    // A new copy is made only if none of that name waits at the start, or moving one item from
    // zone to zone would pile up copies. The position is the destination even while a picture
    // still slides home, so a returning item counts as waiting.
    const auto waitsThere = [&](const DropItem* other) {
        return other->name() == item.name() && !other->zone && other->pos() == item.startPosition;
    };
    if (item.replace && item.zone && std::ranges::none_of(m_items, waitsThere))
        item.replace();
}

DisplayObject& DragAndDrop::addSign(Sign sign, const QRectF& box)
{
    DisplayObject& shown = widgets::addSign(*this, sign, box);
    shown.setDepth(int(Layer::Signs));
    return shown;
}

// Below the middle of a box.
static QRectF arrowBelow(const QRectF& box, double distance, double size)
{
    // For a box at (100, 100) of 60 by 40, distance 2 and size 28 give x 116 and y 142.
    return {box.center().x() - size / 2, box.bottom() + distance, size, size};
}

void DragAndDrop::mark(DropItem& item, Sign sign)
{
    delete item.sign;
    const QRectF box = item.box();
    item.sign = &addSign(sign, sign == Sign::Arrow ? arrowBelow(box, 2, 28)
                                                   : QRectF(box.topLeft() + item.signOffset, QSizeF(30, 30)));
    const QPointF way = item.sign->pos() - item.pos();
    // The distance between sign and item is fixed here and kept on each move. The sign is the
    // context of both connections, so deleting it ends them and its reference is not used again.
    const auto follow = [way, &item, &shown = *item.sign] { shown.setPos(item.pos() + way); };
    connect(&item, &DisplayObject::xChanged, item.sign, follow);
    connect(&item, &DisplayObject::yChanged, item.sign, follow);
}

void DragAndDrop::pointAt(const DropZone& zone)
{
    auto& arrow = m_pointers[&zone];
    // A second call finds the first arrow and adds none. Once that arrow is deleted, the pointer
    // reads null and a new one is made.
    if (!arrow)
        arrow = &addSign(Sign::Arrow, arrowBelow(zone.box, 2, 28));
}

void DragAndDrop::crossOut(const DropArea& area)
{
    constexpr double size = 40;
    auto& cross = m_pointers[&area];
    if (!cross)
        cross = &addSign(Sign::Cross, {area.box.topLeft(), QSizeF(size, size)});
    const QString& corner = area.markingPosition;
    // Also moves a cross that is already there. For an area from (100, 50) to (300, 150), "BR"
    // gives (260, 110) and "TR" gives (260, 50); an unknown corner gives the top left, (100, 50).
    cross->setPos(corner == "BR" || corner == "TR" ? area.box.right() - size : area.box.left(),
                  corner == "BR" || corner == "BL" ? area.box.bottom() - size : area.box.top());
}

void DragAndDrop::showVerdict(bool correct, QPointF position)
{
    delete m_verdict;
    m_verdict = &addSign(correct ? Sign::Tick : Sign::Cross, {position, QSizeF(50, 50)});
}

DisplayObject& DragAndDrop::newCorrections()
{
    delete m_corrections;
    // An empty object at the origin, so what is put into it can use the board's positions.
    m_corrections = &show(Layer::Signs, std::make_unique<DisplayObject>(), {});
    return *m_corrections;
}

void DragAndDrop::moveDropItem(const QString& call)
{
    const auto groups = matchBracketArrayString(call);
    const Fields fields(groups.value(0));
    // Changes the place only; the item's zone stays as it was. Fractions are cut towards zero:
    // 12.7 becomes 12 and -3.5 becomes -3.
    if (DropItem* item = groups.isEmpty() ? nullptr : getDropItem(fields.text(0)))
        item->moveTo({std::trunc(fields.number(1)), std::trunc(fields.number(2))});
}

void DragAndDrop::addMeasureItem(const QString& call)
{
    const auto groups = matchBracketArrayString(call);
    if (groups.isEmpty())
        return Trace::log("Error with calling addMeasureItem on a widget, check your parameters:", call);
    const Fields fields(groups[0]);
    auto picture = copyOfClip(fields.text(0));
    if (!picture)
        return;
    const double width = fields.number(1);
    // Pictures are only made smaller: one of 400 by 200 with width 100 becomes 100 by 50. A width
    // of 0 keeps the picture's size.
    if (picture->width() > width && width > 0) {
        const double height = std::round(width * picture->height() / picture->width());
        picture->setSize(width, height);
    }
    // The second number is where the bottom goes, so the height must be final by now: 500 with a
    // height of 50 puts the top at 450.
    const QPointF position(fields.number(3), fields.number(2) - picture->height());
    show(Layer::Signs, std::move(picture), position);
}

void DragAndDrop::showCorrectAnswerStep(const QString& text)
{
    if (m_answerType)
        m_answerType->showCorrectAnswerStep(text);
}

void DragAndDrop::setDropItemLabelName(const QString& call)
{
    const auto groups = matchBracketArrayString(call);
    if (groups.isEmpty())
        return Trace::log("Error with calling setDropItemLabelName on a widget, check your parameters:",
                          call);
    const Fields fields(groups[0]);
    DropItem* item = getDropItem(fields.text(0));
    // getDropItem has already left a trace.
    if (!item)
        return;
    DisplayObject* label = item->picture().child(fields.text(1));
    if (!label)
        return Trace::log("Error with calling setLabelText on a DropItem, check your parameters. labelName:",
                          fields.text(1), " labelText:", fields.text(2));
    // A child of another kind is left as it is, without a trace.
    if (auto* text = qobject_cast<clips::TextPart*>(label))
        text->setText(fields.text(2));
}

void DragAndDrop::setDropAreaMarkingPosition(const QString& call)
{
    const auto groups = matchBracketArrayString(call);
    if (groups.isEmpty())
        return Trace::log("Error with calling setDropAreaMarkingPosition on a widget, check your parameters:",
                          call);
    const QString corner = groups[0].value(1);
    DropArea* area = getDropArea(groups[0][0]);
    // "TL" is refused like any unknown corner, and the former corner then stays.
    if (!area || !QStringList{"BL", "BR", "TR"}.contains(corner))
        return;
    area->markingPosition = corner;
    // A cross already shown moves at once; otherwise the corner waits for crossOut. Reading with
    // value adds no empty entry to the hash.
    if (m_pointers.value(area))
        crossOut(*area);
}

const display::PropertyTable& DragAndDrop::properties() const
{
    // Built on the first call and shared by all boards. The script's setUserAnswer leads to
    // showUserAnswer, which changes the board at once, and not to the method setUserAnswer, which
    // only stores the answer for initialise.
    static const auto table =
        display::PropertyTable(WidgetBase::baseProperties())
            .setter("dropZones", &DragAndDrop::setDropZones)
            .setter("dropIDZones", &DragAndDrop::setDropIDZones)
            .setter("dropZoneLabels", &DragAndDrop::setDropZoneLabels)
            .setter("dropItems", &DragAndDrop::setDropItems)
            .setter("dropItemBtns", &DragAndDrop::setDropItemBtns)
            .setter("dropAreas", &DragAndDrop::setDropAreas)
            .setter("zoneDropAreas", &DragAndDrop::setZoneDropAreas)
            .setter("itemDropAreas", &DragAndDrop::setItemDropAreas)
            .setter("answerType", &DragAndDrop::setAnswerType)
            .setter("correctAnswer", &DragAndDrop::setCorrectAnswer)
            .operation("setUserAnswer", &DragAndDrop::showUserAnswer)
            .operation("moveDropItem", &DragAndDrop::moveDropItem)
            .operation("addMeasureItem", &DragAndDrop::addMeasureItem)
            .operation("showCorrectAnswerStep", &DragAndDrop::showCorrectAnswerStep)
            .operation("setDropItemLabelName", &DragAndDrop::setDropItemLabelName)
            .operation("setDropAreaMarkingPosition", &DragAndDrop::setDropAreaMarkingPosition);
    return table;
}

} // namespace widgets
