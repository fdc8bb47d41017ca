/*
 * Turns one group of fields from an activity file into zones, items, areas and labels on a board.
 * Each adder reads its fields by fixed place, fetches clips from the board and hands the finished
 * part back to it, so the order of the fields is the contract with the files. Areas with markers
 * also read where the named parts of their clip lie, to place zones and coins there.
 */
#include "widgets/DragAndDrop/BoardLists.h"

#include "model/language/Trace.h"
#include "platform/values/Numbers.h"
#include "widgets/DragAndDrop/DragAndDrop.h"
#include "widgets/parts/Parts.h"

namespace widgets {

using display::DisplayObject;
using model::Trace;

// The unset value stands in only when the group is too short. A field that is there but empty
// still goes through fromText.
double Fields::number(qsizetype place, double unset) const
{
    return has(place) ? bounded(numbers::fromText(text(place))) : unset;
}

// Takes four fields from place on. A negative width or height becomes 0, while the position may be
// negative.
QRectF Fields::box(qsizetype place) const
{
    return {point(place), QSizeF(std::max(number(place + 2), 0.0), std::max(number(place + 3), 0.0))};
}

namespace lists {

// The label of a zone or button, in a box as wide as that.
static void addLabel(DisplayObject& holder, const QRectF& box, const Fields& fields, qsizetype text,
                     qsizetype look, const QString& verticalUnset)
{
    const QString label = fields.text(text);
    if (label.isEmpty() || label == "false")
        return;
    const double height = fields.number(look + 2, 40);
    const QString vertical = fields.text(look + 4, verticalUnset);
    // In a box 100 high, a label 40 high starts 30 down for "middle" and 60 down for "bottom"; any
    // other word leaves it at the top.
    const double free = vertical == "middle"   ? (box.height() - height) / 2
                        : vertical == "bottom" ? box.height() - height
                                               : 0;
    const QString alignment = fields.text(look + 3, "center");
    addText(holder, label, {box.left(), box.top() + free, box.width(), height},
            {.size = std::clamp(int(fields.number(look, 30)), 6, 100),
             .colour = display::readAs<QColor>(fields.text(look + 1)).value_or(Qt::white),
             .alignment = alignment});
}

// The first of the four fields decides, so a group that ends after it still gives bounds, with
// zeros for the rest.
static std::optional<QRectF> dragBounds(const Fields& fields, qsizetype place)
{
    return fields.has(place) ? std::optional(fields.box(place)) : std::nullopt;
}

void addNamedZone(DragAndDrop& board, const Fields& fields)
{
    const QString clip = fields.text(0);
    board.addDropZone({.name = fields.text(1), .box = fields.box(2), .dropAreaName = fields.text(6)},
                      board.copyOfClip(clip));
}

void addZone(DragAndDrop& board, const Fields& fields)
{
    const QString clip = fields.text(0);
    board.addDropZone({.name = clip, .box = fields.box(1), .dropAreaName = fields.text(5)},
                      clip == "hidden" ? nullptr : board.copyOfClip(clip));
}

void addZoneWithLabel(DragAndDrop& board, const Fields& fields)
{
    using Layer = DragAndDrop::Layer;
    // The zone goes in without a size, and the cover and label are placed by the box of the zone
    // that comes back, so it has to be added first.
    const DropZone& zone =
        board.addDropZone({.name = {}, .box = {fields.point(3), QSizeF()}}, board.copyOfClip(fields.text(0)));
    if (!fields.text(1).isEmpty()) {
        if (auto cover = board.copyOfClip(fields.text(1)))
            board.show(Layer::Covers, std::move(cover), zone.box.topLeft());
    }
    DisplayObject& texts = board.show(Layer::Signs, std::make_unique<DisplayObject>(), {});
    addLabel(texts, zone.box, fields, 2, 5, "bottom");
}

void addItem(DragAndDrop& board, const Fields& fields)
{
    if (!fields.has(1))
        return Trace::log("Error `addDropItem` there was an issue with loading assets with the id",
                          fields.text(0));
    std::unique_ptr<DisplayObject> picture;
    // An eleventh field, whatever it holds, takes a new instance of the live clip instead of a
    // copy.
    if (!fields.has(10))
        picture = board.copyOfClip(fields.text(1));
    else if (const clips::Clip* clip = board.liveClip(fields.text(1)))
        picture = clip->another();
    if (!picture)
        return Trace::log("Error there was an issue with loading assets in addDropItem with ", fields.text(0),
                          " and ", fields.text(1));
    DropItem& item =
        board.addDropItem(std::make_unique<DropItem>(fields.text(0), std::move(picture), fields.point(2)));
    item.dropOffset = fields.point(4);
    item.dragBounds = dragBounds(fields, 6);
}

void addButton(DragAndDrop& board, const Fields& fields)
{
    auto picture = fields.has(1) ? board.copyOfClip(fields.text(0)) : nullptr;
    if (!picture)
        return Trace::log("Error there was an issue with loading assets in addDropItemLabel with ",
                          fields.text(0), " and ", fields.text(1));
    // Nobody asks for it by name, but no two may be mistaken for one another.
    const QString name = "button" + QString::number(board.items().size() + 1);
    DropItem& item = board.addDropItem(std::make_unique<DropItem>(name, std::move(picture), fields.point(3)));
    item.setHeldPicture(board.copyOfClip(fields.text(1)));
    item.dropOffset = fields.point(10);
    item.dragBounds = dragBounds(fields, 12);
    // The label is a child of the face, so the box is shifted back by the item's position: a box
    // at (300, 200) for an item there becomes one at (0, 0).
    addLabel(item.face(), item.box().translated(-item.pos()), fields, 2, 5, "middle");
}

static std::unique_ptr<DisplayObject> areaPicture(DragAndDrop& board, const QString& clip)
{
    return clip.isEmpty() || clip == "none" ? nullptr : board.copyOfClip(clip);
}

void addArea(DragAndDrop& board, const Fields& fields)
{
    board.addDropArea({.name = fields.text(0), .box = fields.box(2)}, areaPicture(board, fields.text(1)));
}

// The places of the parts whose names hold the text. The library's clip is only read.
static QList<QPointF> markers(const DragAndDrop& board, const QString& clip, const QString& text)
{
    QList<QPointF> places;
    const clips::Clip* source = board.liveClip(clip);
    if (!source) {
        Trace::log("Error loading the DropArea source clip, check your asset name.");
        return places;
    }
    for (const DisplayObject* part : source->children()) {
        if (part->name().contains(text))
            places.append(part->pos());
    }
    return places;
}

void addAreaWithZones(DragAndDrop& board, const Fields& fields)
{
    const QString marker = fields.text(6);
    const QPointF corner = fields.point(2);
    // An empty marker still makes an island; "none" does not.
    const DropArea& area =
        board.addDropArea({.name = fields.text(0), .box = fields.box(2), .isIsland = marker != "none"},
                          areaPicture(board, fields.text(1)));
    // An empty text is contained in any name, so without this stop each part of the clip would get
    // a zone.
    if (marker.isEmpty())
        return;
    // With the corner at (100, 50), a part at (30, 20) gives a zone at (130, 70). Each zone keeps
    // a pointer to the area, which must therefore stay at its address.
    for (const QPointF place : markers(board, fields.text(1), marker))
        board.addDropZone({.name = "Coin", .box = {corner + place, QSizeF(40, 40)}, .dropArea = &area});
}

void addAreaWithItems(DragAndDrop& board, const Fields& fields)
{
    addAreaWithZones(board, fields);
    const double count = fields.number(8);
    if (count < 1)
        return;
    const auto places = markers(board, fields.text(1), fields.text(7));
    // With a count of 3 and five matching parts, the first three in child order get a coin. A
    // count above the number of parts gives one for each.
    for (const QPointF place : places.first(std::min(places.size(), qsizetype(count)))) {
        if (auto picture = board.copyOfClip("Treasure"))
            board.addDropItem(
                std::make_unique<DropItem>("coin", std::move(picture), fields.point(2) + place));
    }
}

} // namespace lists

} // namespace widgets
