/*
 * Sorts labelled buttons into three parts of a set diagram, then reads, restores and marks the
 * result. The parts become drop areas, and named children of a clip become the places in them. A
 * button's label is also its item name, which the answer text and the marking rely on. The order
 * of partNames ties this together: an entry's index in the saved answer and in the model's answers
 * tells its part.
 */
#include "widgets/DragAndDrop/DDType1075.h"

#include "platform/clips/TextPart.h"
#include "widgets/parts/Parameters.h"

namespace widgets {

// Left, right, overlap.
static const QStringList partNames{"a0", "a1", "a2"};

void DDType1075::initialise()
{
    addParts();
    addButtons();
}

// The clip "venn" is not shown; its parts, named as "a0_3", tell where the places are: here in the left part.
void DDType1075::addParts()
{
    const clips::Clip* places = board().liveClip("venn");
    // Centres the clip on x 390: a width of 568 puts the left edge at 106. Without the clip the
    // areas are still made, but no places.
    const QPointF corner(390 - (places ? places->width() / 2 : 0), 120);
    board().addDropArea({.name = partNames[0], .box = {corner, QSizeF(204, 286)}});
    board().addDropArea({.name = partNames[1], .box = {corner + QPointF(354, 0), QSizeF(214, 286)}});
    board().addDropArea({.name = partNames[2], .box = {corner + QPointF(204, 10), QSizeF(150, 286)}});
    for (const DisplayObject* place : places ? places->children() : QList<DisplayObject*>()) {
        const QString& name = place->name();
        // From "a0_3" the zone gets the name "3" and the area "a0". One character is read for
        // each, so the names must keep this form.
        if (name.contains('a'))
            board().addDropZone({.name = name.mid(3, 1),
                                 .box = {corner + place->pos() + QPointF(10, 0), QSizeF(40, 40)},
                                 .dropArea = board().getDropArea("a" + name.mid(1, 1))});
    }
}

void DDType1075::addButtons()
{
    const QStringList labels = dataList(0);
    for (int i = 0; i < std::min<int>(int(labels.size()), 50); ++i) {
        // A label without its clip is passed over, but x comes from i, so its slot in the row
        // stays empty.
        const clips::Clip* clip = board().liveClip("btn" + QString::number(i + 1));
        if (!clip)
            continue;
        auto button = clip->another();
        if (auto* text = button->find<clips::TextPart>("btnLabel"))
            text->setText(labels[i]);
        DropItem& item = board().addDropItem(
            std::make_unique<DropItem>(labels[i], std::move(button), QPointF(40 + 80 * i, 480)));
        item.signOffset = {56, 30};
    }
}

// The rectangles of the parts are rough, so a place counts before them.
DropZone* DDType1075::zoneFor(const DropItem& item) const
{
    for (DropZone& zone : board().zones()) {
        if (zone.dropArea && zone.box.contains(item.box().center()) && isFree(zone))
            return &zone;
    }
    for (const DropArea& part : board().areas()) {
        if (!part.box.contains(item.box().center()))
            continue;
        // A place found under the button counts only if it belongs to this part; otherwise a free
        // one elsewhere in the part is sought.
        DropZone* zone = freeZoneUnder(item);
        return zone && zone->dropArea == &part ? zone : freeZoneIn(part);
    }
    return nullptr;
}

QString DDType1075::getAnswer() const
{
    QStringList parts;
    for (const QString& part : partNames) {
        QStringList names;
        for (const DropItem* item : board().items()) {
            if (item->zone && item->zone->dropArea == board().getDropArea(part))
                names.append(item->name());
        }
        // An empty part still adds its entry, so the others keep their index: 3 and 9 left, none
        // right and 8 in the overlap give "3 9;;8".
        parts.append(sortedByNumber(names).join(' '));
    }
    return parts.join(';');
}

void DDType1075::showReviewPage(const QString& answer)
{
    const QStringList parts = answer.split(';');
    for (int i = 0; i < std::min(partNames.size(), parts.size()); ++i) {
        for (const QString& name : parts[i].split(' ', Qt::SkipEmptyParts)) {
            // The areas are looked up by name and dereferenced, so initialise must have run. A
            // name without a button is passed over.
            if (DropItem* item = board().getDropItem(name))
                moveItemToZone(freeZoneIn(*board().getDropArea(partNames[i])), *item);
        }
    }
}

void DDType1075::submission()
{
    for (DropItem* item : board().items()) {
        const DropArea* part = item->zone ? item->zone->dropArea : nullptr;
        // A button in no part gets -1, for which value returns an empty entry, so it ends with a
        // cross.
        const auto number = part ? partNames.indexOf(part->name) : -1;
        const QStringList right = board().model().answersLocal.value(number).split('%');
        board().mark(*item, right.contains(item->name()) ? Sign::Tick : Sign::Cross);
    }
}

// The stored answer lies there since the page was built.
const render::SubTypeOperations& DDType1075::operations() const
{
    static const auto table = render::SubTypeOperations(DDTypeDefault::operations())
                                  .operation("submission", &DDType1075::submission)
                                  .operation("showReviewAnswer", &DDType1075::submission);
    return table;
}

} // namespace widgets
