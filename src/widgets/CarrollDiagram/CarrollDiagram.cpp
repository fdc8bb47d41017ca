/*
 * Lets items be dragged from their waiting places into a grid of four cells with four places each,
 * and reads the answer from those places. pick() frees the place an item held and notes where it
 * should return to; drop() either gives it a place in the cell it covers most or sends it back.
 * Both share m_rest, which describes the item in hand, so pick() has to come before drop(). The
 * cells keep pointers to items that are children of the widget.
 */
#include "widgets/CarrollDiagram/CarrollDiagram.h"

#include "platform/display/Tween.h"
#include "widgets/parts/Parts.h"

namespace widgets {

constexpr QPointF gridCorner(370, 217);
constexpr QSizeF cellSize(190, 185);
constexpr QSizeF dieSize(60, 60);
const QColor lineColour(0x22, 0x30, 0x4A);

void CarrollDiagram::initialise()
{
    clear();
    createInterface();
}

void CarrollDiagram::createInterface()
{
    // The places point to items of the former build, so they are emptied before new items are
    // made.
    m_cells = {};
    m_dragged = nullptr;
    addHeadings();
    addGrid();
    // Items are made last, which puts them in front of the grid.
    for (qsizetype number = 0; number < m_data0.size(); ++number)
        addItem(number);
}

void CarrollDiagram::addHeadings()
{
    const TextLook column{.isMiddle = true, .lines = 0};
    const TextLook row{.alignment = "right", .isMiddle = true, .lines = 0};
    addText(*this, m_text1, {370, 150, 190, 60}, column);
    addText(*this, m_text2, {560, 150, 190, 60}, column);
    addText(*this, m_text3, {210, 280, 150, 60}, row);
    addText(*this, m_text4, {210, 465, 150, 60}, row);
}

void CarrollDiagram::addGrid()
{
    auto& grid = make<DisplayObject>();
    grid.graphics().lineStyle(2, lineColour);
    grid.graphics().beginFill(QColor(0xFF, 0xF6, 0xD6));
    for (const Cell& cell : m_cells) {
        const QRectF box = boxOf(cell);
        grid.graphics().drawRect(box.x(), box.y(), box.width(), box.height());
    }
    grid.graphics().endFill();
}

// Items without a colour of their own take the first one.
QColor CarrollDiagram::colour(qsizetype number) const
{
    const QString text = m_colours.text(number).isEmpty() ? m_colours.text(0) : m_colours.text(number);
    return display::readAs<QColor>(text).value_or(QColor(0x5B, 0xA5, 0xCC));
}

// What finds no room lies on the last place.
QPointF CarrollDiagram::home(qsizetype number) const
{
    // Place 3 is in the second column of the second row, at 150 by 206. Place 11, at 150 by 510,
    // is the last.
    const auto place = std::min<qsizetype>(number, 11);
    return {55 + 95.0 * double(place % 2), 130 + 76.0 * double(place / 2)};
}

// Whether dark dots are seen better on it than white ones. To the eye, most light is in the green.
static bool isLight(const QColor& ground)
{
    // Squaring roughly turns the stored values into amounts of light. The default item colour 5B
    // A5 CC gives about 0.03 + 0.29 + 0.06 = 0.38, which is above the limit, so its pips are dark.
    const double red = ground.redF(), green = ground.greenF(), blue = ground.blueF();
    return 0.2 * red * red + 0.7 * green * green + 0.1 * blue * blue > 0.25;
}

static void drawPips(display::Graphics& graphics, int face, const QColor& colour)
{
    // Columns and rows of a die, each 0 to 2.
    static const QList<QPoint> pips[]{{{1, 1}},
                                      {{0, 0}, {2, 2}},
                                      {{0, 0}, {1, 1}, {2, 2}},
                                      {{0, 0}, {2, 0}, {0, 2}, {2, 2}},
                                      {{0, 0}, {2, 0}, {1, 1}, {0, 2}, {2, 2}},
                                      {{0, 0}, {2, 0}, {0, 1}, {2, 1}, {0, 2}, {2, 2}}};
    // Other values leave the die blank; they would also index outside the table.
    if (face < 1 || face > 6)
        return;
    graphics.noLine();
    graphics.beginFill(colour);
    // Pip centres fall on 14, 30 and 46, so the middle one is at the centre of a die of 60.
    for (const QPoint& pip : pips[face - 1])
        graphics.drawCircle(14 + 16 * pip.x(), 14 + 16 * pip.y(), 6);
    graphics.endFill();
}

// At level 1 items are dice that show the number in m_data0. At other levels they carry their text
// from m_question5, and m_data0 only sets their count and, except at level 2, the shape: an entry
// with a plus sign gets a wide box.
void CarrollDiagram::addItem(qsizetype number)
{
    const bool isDie = m_level == 1;
    const bool isWide = m_level != 1 && m_level != 2 && m_data0[number].contains('+');
    const QSizeF size = isDie ? dieSize : isWide ? QSizeF(75, 33) : QSizeF(55, 55);
    auto& item = make<DisplayObject>();
    // getAnswer() reads the last character of this name.
    item.setName("drag:" + m_ids.text(number));
    item.setTouchedAsWhole(true);
    item.setTouchMargin(8);
    const QColor ground = colour(number);
    item.graphics().lineStyle(2, lineColour);
    item.graphics().beginFill(ground);
    // Drawn 1 inside the size on each side, so that the line, which is 2 wide, does not reach
    // beyond it.
    item.graphics().drawRoundRect(1, 1, size.width() - 2, size.height() - 2, 7);
    item.graphics().endFill();
    if (isDie) {
        drawPips(item.graphics(), int(m_data0.number(number)), isLight(ground) ? lineColour : Qt::white);
        item.setPos(100 + 100.0 * double(number % 2), 150 + 100.0 * double(number / 2));
    } else {
        addText(item, m_question5.text(number), {{0, 0}, size}, {.isMiddle = true, .lines = 2});
        item.setPos(home(number));
        // Waiting squares lie tilted at random; putInto() sets them straight, and m_rest keeps the
        // tilt for the way back.
        item.setRotation(std::round(m_random.fraction() * 45));
    }
    connect(&item, &DisplayObject::pressed, this, [this, &item] { pick(item); });
    connect(&item, &DisplayObject::released, this, [this, &item] { drop(item); });
    // An interrupted drag ends like a release, so the item does not stay where it was left.
    connect(&item, &DisplayObject::cancelled, this, [this, &item] { drop(item); });
}

void CarrollDiagram::pick(DisplayObject& item)
{
    // On its way back it is on its way to its rest.
    if (&item != m_dragged || !display::hasTweens(item))
        m_rest = {item.pos(), item.rotation()};
    // A return still under way would go on moving the item while it is dragged.
    display::stopTweens(item);
    m_dragged = &item;
    // An item taken out of a cell gets the rest it had before it went in, so dropped outside the
    // grid it goes back to its waiting place, not to the cell. The exchange also frees its place,
    // and the same cell can take it again.
    for (Cell& cell : m_cells) {
        for (Place& place : cell) {
            if (place.item == &item)
                m_rest = std::exchange(place, {}).former;
        }
    }
    item.bringToFront();
    item.startDrag();
}

// Cells that are full do not count, so an item over a full cell alone goes back to its rest.
void CarrollDiagram::drop(DisplayObject& item)
{
    // A script may have taken it away while it was held.
    if (item.container() != this)
        return;
    if (Cell* cell = cellFor(item))
        return putInto(*cell, item);
    item.setRotation(m_rest.rotation);
    display::play(display::Tween{&item, 0.1, {{"x", m_rest.position.x()}, {"y", m_rest.position.y()}}});
}

static auto freePlace(auto& cell)
{
    return std::ranges::find_if(cell, [](const auto& place) { return !place.item; });
}

// The number comes from the address, so the cell must be an element of m_cells, not a copy. Cell 3
// is in the second column and row, with its corner at 560 by 402.
QRectF CarrollDiagram::boxOf(const Cell& cell) const
{
    const auto number = &cell - m_cells.data();
    return {gridCorner + QPointF(number % 2 * cellSize.width(), number / 2 * cellSize.height()), cellSize};
}

// The one with room that the item covers most.
CarrollDiagram::Cell* CarrollDiagram::cellFor(const DisplayObject& item)
{
    Cell* found = nullptr;
    double most = 0;
    for (Cell& cell : m_cells) {
        // Without an overlap the common area is 0 and never beats the start value. An item of 55
        // by 55 with 30 of its width in the left cell covers 1650 there and 1375 in the right one,
        // so the left one wins. On a tie the earlier cell stays.
        const QRectF common = boxOf(cell) & item.bounds();
        const double covered = common.width() * common.height();
        if (covered > most && freePlace(cell) != cell.end()) {
            found = &cell;
            most = covered;
        }
    }
    return found;
}

// Into the first free place.
void CarrollDiagram::putInto(Cell& cell, DisplayObject& item)
{
    // The caller must have made sure of a free place, as cellFor() does; the result is used
    // unchecked.
    const auto free = freePlace(cell);
    *free = {&item, m_rest};
    const auto place = free - cell.begin();
    item.setRotation(0);
    // Places run left to right, then down: place 0 is at 18 by 22 in the cell, place 3 at 104 by
    // 104.
    item.setPos(boxOf(cell).topLeft() + QPointF(place % 2 == 0 ? 18 : 104, place < 2 ? 22 : 104));
}

// Sorts the ids within each cell but keeps the order of the cells: "3;1,2" becomes 1 and 3, then
// 2.
static QList<QStringList> inOrder(const QString& answer)
{
    QList<QStringList> cells;
    for (const QString& cell : answer.split(','))
        cells.append(cell.split(';'));
    for (QStringList& ids : cells)
        ids.sort();
    return cells;
}

std::optional<QString> CarrollDiagram::getAnswer() const
{
    QStringList cells;
    for (const Cell& cell : m_cells) {
        QStringList ids;
        for (const Place& place : cell) {
            if (place.item)
                ids.append(place.item->name().right(1));
        }
        cells.append(ids.join(';'));
    }
    const QString answer = cells.join(',');
    // Four cells are always joined by three commas, so this is the answer while nothing has been
    // placed.
    if (answer == ",,,")
        return std::nullopt;
    // With "1;3,2,,4" as the right answer, "3;1,2,,4" is returned as "1;3,2,,4", so that a
    // comparison letter by letter succeeds.
    return inOrder(answer) == inOrder(m_rightAnswer) ? m_rightAnswer : answer;
}

const display::PropertyTable& CarrollDiagram::properties() const
{
    static const auto table = display::PropertyTable(baseProperties())
                                  .field("level", &CarrollDiagram::m_level)
                                  .field("data0", &CarrollDiagram::m_data0)
                                  .field("data1", &CarrollDiagram::m_data1)
                                  .field("data2", &CarrollDiagram::m_colours)
                                  .field("data4", &CarrollDiagram::m_ids)
                                  .field("text1", &CarrollDiagram::m_text1)
                                  .field("text2", &CarrollDiagram::m_text2)
                                  .field("text3", &CarrollDiagram::m_text3)
                                  .field("text4", &CarrollDiagram::m_text4)
                                  .field("question5", &CarrollDiagram::m_question5)
                                  .operation("createInterface", &CarrollDiagram::createInterface);
    return table;
}

} // namespace widgets
