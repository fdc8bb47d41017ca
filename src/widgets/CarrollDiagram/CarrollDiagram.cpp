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
    m_cells = {};
    m_dragged = nullptr;
    addHeadings();
    addGrid();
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
    for (int cell = 0; cell < 4; ++cell) {
        auto& drawn = make<DisplayObject>();
        drawn.setName("dropSquare" + QString::number(cell + 1));
        drawn.setPos(gridCorner + QPointF(cell % 2 * cellSize.width(), cell / 2 * cellSize.height()));
        drawn.graphics().lineStyle(2, lineColour);
        drawn.graphics().beginFill(QColor(0xFF, 0xF6, 0xD6));
        drawn.graphics().drawRect(0, 0, cellSize.width(), cellSize.height());
        drawn.graphics().endFill();
    }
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
    const auto place = std::min<qsizetype>(number, 11);
    return {55 + 95.0 * double(place % 2), 130 + 76.0 * double(place / 2)};
}

static void drawPips(display::Graphics& graphics, int face)
{
    // Columns and rows of a die, each 0 to 2.
    static const QList<QPoint> pips[]{{{1, 1}},
                                      {{0, 0}, {2, 2}},
                                      {{0, 0}, {1, 1}, {2, 2}},
                                      {{0, 0}, {2, 0}, {0, 2}, {2, 2}},
                                      {{0, 0}, {2, 0}, {1, 1}, {0, 2}, {2, 2}},
                                      {{0, 0}, {2, 0}, {0, 1}, {2, 1}, {0, 2}, {2, 2}}};
    if (face < 1 || face > 6)
        return;
    graphics.beginFill(Qt::white);
    for (const QPoint& pip : pips[face - 1])
        graphics.drawCircle(14 + 16 * pip.x(), 14 + 16 * pip.y(), 6);
    graphics.endFill();
}

void CarrollDiagram::addItem(qsizetype number)
{
    const bool isDie = m_level == 1;
    const bool isWide = m_level != 1 && m_level != 2 && m_data0[number].contains('+');
    const QSizeF size = isDie ? dieSize : isWide ? QSizeF(75, 33) : QSizeF(55, 55);
    auto& item = make<DisplayObject>();
    item.setName("drag:" + m_ids.text(number));
    item.setTouchedAsWhole(true);
    item.setTouchMargin(8);
    item.graphics().beginFill(colour(number));
    item.graphics().drawRoundRect(0, 0, size.width(), size.height(), 8);
    item.graphics().endFill();
    if (isDie) {
        drawPips(item.graphics(), int(m_data0.number(number)));
        item.setPos(100 + 100.0 * double(number % 2), 150 + 100.0 * double(number / 2));
    } else {
        addText(item, m_question5.text(number), {{0, 0}, size}, {.isMiddle = true, .lines = 2});
        item.setPos(home(number));
        item.setRotation(std::round(m_random.fraction() * 45));
    }
    connect(&item, &DisplayObject::pressed, this, [this, &item] { pick(item); });
    connect(&item, &DisplayObject::released, this, [this, &item] { drop(item); });
    connect(&item, &DisplayObject::cancelled, this, [this, &item] { drop(item); });
}

void CarrollDiagram::pick(DisplayObject& item)
{
    // On its way back it is on its way to its rest.
    if (&item != m_dragged || !display::hasTweens(item))
        m_rest = {item.pos(), item.rotation()};
    display::stopTweens(item);
    m_dragged = &item;
    for (Cell& cell : m_cells) {
        for (Place& place : cell) {
            if (place.item == &item)
                m_rest = std::exchange(place, {}).former;
        }
    }
    item.bringToFront();
    item.startDrag();
}

void CarrollDiagram::drop(DisplayObject& item)
{
    for (int cell = 0; cell < 4; ++cell) {
        if (putInto(cell, item))
            return;
    }
    item.setRotation(m_rest.rotation);
    display::play(display::Tween{&item, 0.1, {{"x", m_rest.position.x()}, {"y", m_rest.position.y()}}});
}

// Into the first free place.
bool CarrollDiagram::putInto(int cell, DisplayObject& item)
{
    const DisplayObject& drawn = *child("dropSquare" + QString::number(cell + 1));
    const auto free = std::ranges::find(m_cells[cell], nullptr, &Place::item);
    if (free == m_cells[cell].end() || !drawn.overlaps(item))
        return false;
    *free = {&item, m_rest};
    const auto place = free - m_cells[cell].begin();
    item.setRotation(0);
    item.setPos(drawn.pos() + QPointF(place % 2 == 0 ? 18 : 104, place < 2 ? 22 : 104));
    return true;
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
    return answer == ",,," ? std::nullopt : std::optional(answer);
}

const display::PropertyTable& CarrollDiagram::properties() const
{
    static const auto table = display::PropertyTable(baseProperties())
                                  .field("level", &CarrollDiagram::m_level)
                                  .field("data0", &CarrollDiagram::m_data0)
                                  .field("data2", &CarrollDiagram::m_colours)
                                  .field("data4", &CarrollDiagram::m_ids)
                                  .field("text1", &CarrollDiagram::m_text1)
                                  .field("text2", &CarrollDiagram::m_text2)
                                  .field("text3", &CarrollDiagram::m_text3)
                                  .field("text4", &CarrollDiagram::m_text4)
                                  .field("question5", &CarrollDiagram::m_question5);
    return table;
}

} // namespace widgets
