/*
 * Builds a board of 25 numbered cells and marks the one that the student taps. Data 0 is the
 * start, the next entries are the moves, and the one after the last move lists the shapes. The
 * path of the moves is drawn at once but stays hidden until a wrong choice is marked. Cells are
 * found again by their number, which is their object name, so they have to exist before their look
 * can change.
 */
#include "diagrams/DiagramGrids.h"

namespace diagrams {

constexpr int side = 5; // cells in a row, and rows
constexpr double cellSize = 80;
constexpr QPointF corner(80, 90);

enum Look { plain = 1, startCell, chosenCell }; // frames

static bool isCell(int number)
{
    return number >= 1 && number <= side * side;
}

static QPointF placeOf(int number)
{
    // Numbers run from 1 along the rows: 8 is in column 2 of row 1, both counted from 0, so its
    // corner is at (240, 170).
    return corner + cellSize * QPointF((number - 1) % side, (number - 1) / side);
}

static QPointF centreOf(int number)
{
    return placeOf(number) + QPointF(cellSize, cellSize) / 2;
}

int DiagramGrids::moveCount() const
{
    // Levels 1 to 3 have two to four moves. This also fixes where the shapes stand in the data.
    return std::clamp(model().level, 1, 3) + 1;
}

int DiagramGrids::end() const
{
    return Texts(model().answersEnglish.value(0)).whole(0);
}

void DiagramGrids::initialise()
{
    const Texts shapes = list(moveCount() + 1);
    for (int number = 1; number <= side * side; ++number)
        addCell(number, shapes.whole(number - 1));
    lookLike(start(), startCell);
    // Added after the cells, so that the path lies above them.
    addPath();
}

void DiagramGrids::addCell(int number, int shape)
{
    clips::Clip& cell = widgets::addArtwork(widget(), "grids", "cell", placeOf(number));
    cell.setName(QString::number(number));
    cell.setTouchedAsWhole(true);
    clips::Clip& holder = widgets::addArtwork(cell, "grids", "holder");
    // Other numbers, such as that of an entry the list lacks, leave the cell without a shape.
    if (shape >= 1 && shape <= 7)
        widgets::addArtwork(cell, "grids", "shape" + QString::number(shape), {cellSize / 2, cellSize / 2});
    // The start can't be chosen, so it gets neither the tap nor the hover connection.
    if (number == start()) {
        cell.setTouchable(false);
        return;
    }
    connect(&cell, &DisplayObject::tapped, this, [this, number] { choose(number); });
    connect(&cell, &DisplayObject::hovered, this, [&holder](bool inside) { holder.goTo(inside ? 2 : 1); });
}

// Red dashes framed in black.
static void addDottedLine(DisplayObject& holder, QPointF position, double degrees, double length)
{
    constexpr double dash = 12, period = 20, height = 5;
    auto& line = holder.make<DisplayObject>();
    line.setPos(position);
    line.setRotation(degrees);
    line.graphics().lineStyle(1);
    line.graphics().beginFill(Qt::red);
    // The outline is 1 thick and centred on the edge, so the half-point inset makes each dash fill
    // exactly 12 by 5. A length of 80 gives four dashes, at 0, 20, 40 and 60.
    for (double x = 0; x < length; x += period)
        line.graphics().drawRect(x + 0.5, 0.5, dash - 1, height - 1);
}

void DiagramGrids::addPath()
{
    // From a cell's centre, for the ways right, down, left and up, so that the lines meet at the corners.
    static const QPointF starts[]{{-3, -2}, {2, 0}, {-3, 2}, {-3, 0}};
    m_path = &widget().make<DisplayObject>();
    m_path->setTouchable(false);
    m_path->hide();
    // Outlives the loop, because the shape at the end is turned the way of the last move.
    int direction = 0;
    for (int move = 1; move <= moveCount(); ++move) {
        const Texts step = list(move);
        const int cell = step.whole(0);
        // Clamped because it is an index into starts.
        direction = std::clamp(step.whole(2), 0, 3);
        if (isCell(cell))
            addDottedLine(*m_path, centreOf(cell) + starts[direction], 90 * direction,
                          cellSize * std::clamp(step.number(1), 0.0, double(side)));
    }
    if (isCell(end()))
        widgets::addArtwork(*m_path, "grids", "shape7", centreOf(end())).setRotation(90 * direction);
}

void DiagramGrids::lookLike(int number, int frame) const
{
    if (auto* cell = widget().find<clips::Clip>(QString::number(number)))
        cell->goTo(frame);
}

void DiagramGrids::choose(int number)
{
    m_chosen = QString::number(number);
    // Goes over all cells, which also takes the look off the one chosen before.
    for (int cell = 1; cell <= side * side; ++cell)
        lookLike(cell, cell == number ? chosenCell : cell == start() ? startCell : plain);
}

void DiagramGrids::showGivenAnswer(const QString& answer)
{
    // Text that is no number gives 0, which is no cell, so nothing is chosen or marked.
    const int number = answer.toInt();
    if (!isCell(number))
        return;
    choose(number);
    showTickCross(number);
}

bool DiagramGrids::okToSubmit()
{
    if (m_chosen)
        showTickCross(m_chosen->toInt());
    return m_chosen.has_value();
}

void DiagramGrids::showTickCross(int number)
{
    if (!m_path) // called before there is a drawing
        return;
    const bool isRight = number == end();
    // A right answer needs no path; a wrong one reveals it.
    m_path->setVisible(!isRight);
    lookLike(number, chosenCell);
    lookLike(end(), chosenCell);
    // Comes last, so that the start keeps its own look even if it is also the given cell or the
    // end.
    lookLike(start(), startCell);
    if (isCell(number))
        showVerdict(isRight, {centreOf(number) - QPointF(15, 15), QSizeF(40, 40)});
}

const render::SubTypeOperations& DiagramGrids::operations() const
{
    static const auto table =
        render::SubTypeOperations().operation("showTickCross", &DiagramGrids::showTickCross);
    return table;
}

} // namespace diagrams
