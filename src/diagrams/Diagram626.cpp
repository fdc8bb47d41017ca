/*
 * Draws two lines on a coordinate plane over four transparent regions and lets the student touch
 * one. initialise builds two planes with the same code: a large one to work on, and a hidden one
 * at half size with the right region already shaded. Regions are looked up by name, and their
 * alpha alone decides whether they are seen. choose keeps the number and has shadeChosen set the
 * alpha of all regions anew, whereas shade only adds one region to what is shaded.
 */
#include "diagrams/Diagram626.h"

#include "diagrams/Plane.h"

#include <cmath>

namespace diagrams {

constexpr int regionCount = 4;
static const Plane wholePlane{.origin = {220, 220}};

void Diagram626::initialise()
{
    m_plane = &addPlane(0, {40, 150});
    m_solution = &addPlane(1, {532, 261});
    m_solution->setScales(0.5, 0.5);
    m_solution->setTouchable(false);
    m_solution->hide();
    // Needs the regions that addPlane has made. A text that is no number gives 0, and as no region
    // has that number, nothing is shaded.
    shade(*m_solution, model().answersEnglish.value(0).toInt());

    for (int number = 1; number <= regionCount; ++number) {
        DisplayObject* touched = region(*m_plane, number);
        if (!touched)
            continue;
        connect(touched, &DisplayObject::hovered, this, [this, number](bool isInside) {
            // Clears the shade of a region the pointer has left. The chosen one stays shaded while
            // another is hovered.
            shadeChosen();
            if (isInside)
                shade(*m_plane, number);
        });
    }
    // A finger may slide from one region to another.
    connect(m_plane, &DisplayObject::released, this, [this](const display::PointerEvent& event) {
        const DisplayObject* under = m_plane->objectAt(event.positionIn(*m_plane));
        for (int number = 1; number <= regionCount; ++number) {
            // The check of under is needed: outside all objects it is null, and so is a region
            // that was not drawn, and the two would compare equal.
            if (under && under == region(*m_plane, number))
                choose(number);
        }
    });
}

// Touches pass through to the regions, which lie beneath the lines.
DisplayObject& Diagram626::addPlane(int index, QPointF position) const
{
    auto& drawn = widget().make<DisplayObject>();
    drawn.setName(index == 0 ? "GridUIComp" : "GridUIComp2");
    drawn.setPos(position);
    DisplayObject& grid = addPicture(drawn, "grid" + QString::number(index + 1), wholePlane.origin);
    labelTicks(grid, 1);
    writeHtml(grid, "xtxt", model().text.value(17));
    writeHtml(grid, "ytxt", model().text.value(18));
    addHalfAxes(drawn, 4 * index + 1, wholePlane.origin);
    addRegions(drawn);
    auto& above = drawn.make<DisplayObject>();
    above.setTouchable(false);
    // Each line has two heads: the first plane uses arrow_mc1 to arrow_mc4, the second arrow_mc5
    // to arrow_mc8.
    addLine(above, 1, 4 * index + 1);
    addLine(above, 2, 4 * index + 3);
    addTicks(above);
    return drawn;
}

void Diagram626::addLine(DisplayObject& holder, int number, int firstHead) const
{
    const Texts numbers = list(8 + number);
    const auto line = wholePlane.line(numbers.number(0), numbers.number(1));
    if (!line || numbers.size() < 2)
        return;
    const QColor colour = number == 1 ? QColor(0xFF, 0x00, 0x00) : QColor(0x00, 0xFF, 0x00);
    const bool isDashed = std::abs(numbers.number(2)) == 1;
    DisplayObject& drawn = addArrowedLine(
        holder, *line,
        {.thickness = 4, .colour = colour, .dashes = isDashed ? QList<double>{4, 10} : QList<double>()},
        "arrow_mc" + QString::number(firstHead), "arrow_mc" + QString::number(firstHead + 1));
    drawn.setName(QStringLiteral("lineQ%1_mc").arg(number));
    for (DisplayObject* head : drawn.children())
        head->setTint(colour);
}

// Three corners are given; the others are those of the plane, each region at its own one.
static QPolygonF outlineOf(int number, const QList<QPointF>& given)
{
    // Only the first and third corners decide what is added. The added corners lead from the third
    // back round to the first.
    const auto [x0, y0] = std::pair(given[0].x(), given[0].y());
    const auto [x2, y2] = std::pair(given[2].x(), given[2].y());
    QPolygonF corners = given.first(3);
    switch (number) {
    case 1: {
        // From a first corner (-10, 3) and a third (7, -10), right and top both become 10, which
        // adds (10, -10), (10, 10) and (-10, 10). Values of 0 or less stay as they are.
        const double right = 0 < x2 && x2 < 10 ? 10 : x2;
        const double top = 0 < y0 && y0 < 10 ? 10 : y0;
        corners << QPointF(right, y2) << QPointF(right, top) << QPointF(x0, top);
        break;
    }
    case 2:
        // Goes along the bottom: a third corner at y -4 puts both new corners at y -10.
        corners << QPointF(x2, std::min(y2, -10.0)) << QPointF(x0, std::min(y2, -10.0));
        break;
    case 3:
        // The same along the left edge, with x in place of y.
        corners << QPointF(std::min(x2, -10.0), y2) << QPointF(std::min(x2, -10.0), y0);
        break;
    default:
        // Goes round the upper right corner: a first corner (10, 2) and a third (-10, 7) add (-10,
        // 10), (10, 10) and (10, 2). A corner that repeats a given one adds no area.
        corners << QPointF(x2, std::max(y2, 10.0)) << QPointF(std::max(x0, 10.0), std::max(y2, 10.0))
                << QPointF(std::max(x0, 10.0), y0);
    }
    return corners;
}

static QList<QPointF> pointsOf(const QString& text)
{
    QList<QPointF> points;
    // An empty text still splits into one part and gives one point; addRegions skips it, as it
    // needs three.
    for (const QString& pair : text.split(';'))
        points.append({Texts(pair).number(0), Texts(pair).number(1)});
    return points;
}

bool Diagram626::countsBackwards() const
{
    const Texts first(data(3).section(';', 0, 0));
    const Texts second(data(3).section(';', 1, 1));
    // True for a line whose first two points are, for example, (5, -10) and (-10, 5): from the
    // bottom edge right of the middle to the left edge above it. The -10 is compared as text, so
    // it must be written exactly so.
    return first.number(0) > 0 && first.text(1) == "-10" && second.text(0) == "-10" && second.number(1) > 0;
}

// They are seen once they are shaded, but always take touches.
void Diagram626::addRegions(DisplayObject& holder) const
{
    for (int place = 1; place <= regionCount; ++place) {
        const QList<QPointF> given = pointsOf(data(4 + place));
        // A place may stay without a region, which is why users of region() check for null.
        if (given.size() < 3)
            continue;
        QPolygonF outline;
        for (const QPointF& corner : outlineOf(place, given))
            outline << wholePlane.at(corner.x(), corner.y());
        QPainterPath path;
        path.addPolygon(outline);
        path.closeSubpath();
        auto& drawn = holder.make<DisplayObject>();
        // Counting backwards, place 1 becomes region 4 and place 4 region 1. Only the name
        // changes; the outline still goes by the place.
        drawn.setName(QStringLiteral("regionQ%1_mc").arg(countsBackwards() ? 5 - place : place));
        drawn.graphics().beginFill(Qt::red);
        drawn.graphics().drawPath(path.simplified());
        drawn.graphics().endFill();
        drawn.setAlpha(0);
    }
}

void Diagram626::addTicks(DisplayObject& holder) const
{
    // Both axes get a mark at each whole unit, the origin included.
    for (int unit = -10; unit <= 10; ++unit) {
        addTurned(holder, "tickMark", wholePlane.at(unit, 0), 0);
        addTurned(holder, "tickMark", wholePlane.at(0, unit), -90);
    }
}

DisplayObject* Diagram626::region(const DisplayObject& plane, int number)
{
    return plane.child(QStringLiteral("regionQ%1_mc").arg(number));
}

void Diagram626::shade(const DisplayObject& plane, int number)
{
    if (DisplayObject* shaded = region(plane, number))
        shaded->setAlpha(0.5);
}

void Diagram626::shadeChosen() const
{
    for (int number = 1; number <= regionCount; ++number) {
        if (DisplayObject* shaded = region(*m_plane, number))
            shaded->setAlpha(number == m_chosen ? 0.5 : 0);
    }
}

void Diagram626::choose(int number)
{
    // The plane must exist here. A number without a region, such as the 0 from an answer that is
    // no number, clears the choice.
    m_chosen = region(*m_plane, number) ? number : 0;
    shadeChosen();
}

std::optional<QString> Diagram626::getAnswer() const
{
    // No choice gives an empty string, not an empty optional, so showAnswerObject can take the
    // value out unchecked.
    return m_chosen ? QString::number(m_chosen) : QString("");
}

void Diagram626::showAnswerObject(const QString& region)
{
    if (!m_plane) // called before there is a drawing
        return;
    const QString marked = region == "submission" ? *getAnswer() : region;
    // Compared as text, not as numbers.
    const bool isRight = marked == model().answersLocal.value(0);
    showVerdict(isRight, {510, 520, 50, 50});
    m_solution->setVisible(!isRight);
    // Adds to the shading: if the marked region is not the chosen one, both are shaded. An empty
    // answer becomes 0 and shades nothing.
    shade(*m_plane, marked.toInt());
}

const render::SubTypeOperations& Diagram626::operations() const
{
    static const auto table =
        render::SubTypeOperations().operation("showAnswerObject", &Diagram626::showAnswerObject);
    return table;
}

} // namespace diagrams
