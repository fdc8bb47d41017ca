/*
 * Lays out a grid of squares, puts green circles and empty places on its first cells in random
 * order, and offers yellow circles for the places. Each yellow circle carries a callback that
 * makes its successor. On submission, the places still free are filled with new ones.
 */
#include "widgets/DragAndDrop/DDType1110.h"

namespace widgets {

using display::DisplayObject;

constexpr double cell = 120;
constexpr int most = 60; // of each kind

// Five to a row, counted from 0: number 7 is in column 2 of row 1, at (340, 250).
static QPointF placeOf(int number)
{
    constexpr int inRow = 5;
    return {100 + cell * (number % inRow), 130 + cell * (number / inRow)};
}

static std::unique_ptr<DisplayObject> square()
{
    auto drawn = std::make_unique<DisplayObject>();
    drawn->graphics().lineStyle(1, Qt::black);
    drawn->graphics().beginFill(QColor(0xC7, 0xC0, 0xC4));
    drawn->graphics().drawRect(0, 0, cell, cell);
    return drawn;
}

// In the middle of an invisible cell.
static std::unique_ptr<DisplayObject> circle(const QColor& colour)
{
    auto drawn = std::make_unique<DisplayObject>();
    // The clear square makes the drawing as large as a cell, so it can be placed by the same
    // corner as a square. The circle starts 10 inside it.
    drawn->graphics().beginFill(Qt::transparent);
    drawn->graphics().drawRect(0, 0, cell, cell);
    drawn->graphics().endFill();
    drawn->graphics().lineStyle(5, QColor(0x53, 0xA0, 0xFF));
    drawn->graphics().beginFill(colour);
    drawn->graphics().drawCircle(cell / 2, cell / 2, 50);
    return drawn;
}

void DDType1110::initialise()
{
    const int greenCount = dataNumber(0, most);
    const int poolSize = dataNumber(1, most);
    const int zoneCount = dataNumber(2, most);
    for (int i = 0; i < poolSize; ++i)
        board().show(Layer::Areas, square(), placeOf(i));

    // Three green circles and two places start as three true and two false, which the loop then
    // shuffles by swaps from the end. Squares beyond these cells stay plain.
    QList<bool> isGreen(greenCount + zoneCount, false);
    std::fill_n(isGreen.begin(), greenCount, true);
    for (int i = int(isGreen.size()) - 1; i > 0; --i)
        isGreen.swapItemsAt(i, m_random.below(i + 1));
    for (int i = 0; i < isGreen.size(); ++i) {
        if (isGreen[i]) {
            board().show(Layer::Zones, circle(QColor(0x23, 0xFF, 0x70)), placeOf(i));
            continue;
        }
        board().addDropZone({.name = {}, .box = {placeOf(i), QSizeF(cell, cell)}});
        if (auto dots = board().copyOfClip("DottedCircle"))
            board().show(Layer::Zones, std::move(dots), placeOf(i) + QPointF(10, 10));
    }
    addYellowCircle();
}

DropItem& DDType1110::addYellowCircle()
{
    DropItem& item = board().addDropItem(
        std::make_unique<DropItem>("circle", circle(QColor(0xFF, 0xF3, 0x00)), QPointF(340, 400)));
    // The callback holds this object, so it must not be called after the object is gone.
    item.replace = [this] { addYellowCircle(); };
    return item;
}

void DDType1110::submission()
{
    for (const DropZone& zone : board().zones()) {
        // A new circle is made for each free place, so the one waiting below is not used up.
        if (isFree(zone))
            moveItemToZone(&zone, addYellowCircle());
    }
}

const render::SubTypeOperations& DDType1110::operations() const
{
    static const auto table = render::SubTypeOperations(DDTypeDefault::operations())
                                  .operation("submission", &DDType1110::submission);
    return table;
}

} // namespace widgets
