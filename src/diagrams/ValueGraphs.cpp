/*
 * Draws graphs whose axes take their values from the question. Diagram915 builds two Axis objects
 * that give the tick labels as well as the places of the points, so that both follow one scale.
 * Diagram928 first works out a Scale from the height of its arch, and the grid, the arch, the bars
 * and the labels all take their rows from it. Heights are negated or subtracted, as y runs
 * downward on the screen.
 */
#include "diagrams/ValueGraphs.h"

#include "diagrams/Plane.h"

namespace diagrams {

using widgets::bounded;

// One axis: the value at its first tick, and how much its ticks cover together, which is 200 points long.
struct Axis
{
    double start;
    double span;
    int ticks;

    // The first tick carries start itself, so the last one stays a step short of start + span:
    // start 10, span 50 and 5 ticks give 10, 20, 30, 40 and 50.
    double value(int tick) const { return start + (tick - 1) * span / ticks; }
    // The added tenth puts start 20 points from the origin. With start 10 and span 50, the value
    // 20 lies at (20 - 10 + 5) * 200 / 50 = 60.
    double place(double value) const { return bounded((value - start + span / 10) * 200 / span); }
};

// Pairs give the vertical value first.
void Diagram915::initialise()
{
    const Axis vertical{list(6).number(0), list(5).number(0), 10};
    const Axis horizontal{list(6).number(1), list(5).number(1), 5};
    const auto point = [&](const Texts& pair) {
        return QPointF(horizontal.place(pair.number(1)), -vertical.place(pair.number(0)));
    };
    DisplayObject& axes = addPicture(widget(), "axes", {80, 350});
    axes.setScales(1.4, 1.4);
    // Arm 1 is the horizontal axis; any other arm takes the vertical values.
    labelTicks(axes, [&](int arm, int tick) { return (arm == 1 ? horizontal : vertical).value(tick); });
    const Texts titles(model().questions.value(1));
    writeHtml(axes, "lable1_txt", titles.text(2));
    writeHtml(axes, "lable2_txt", titles.text(3));

    // The second point counts its height from the first tick.
    const double rise = vertical.start + number(4);
    // The first point stands on the vertical axis itself, so only its height is read.
    const QPolygonF points{{0, -vertical.place(number(2))},
                           point(list(0)),
                           {horizontal.place(list(1).number(1)), -vertical.place(rise)},
                           point(list(7))};
    const char* const markers[]{"point_mc", "point1_mc", "point2_mc", "point3_mc"};
    for (int i = 0; i < 4; ++i) {
        if (DisplayObject* marker = axes.child(markers[i]))
            marker->setPos(points[i]);
    }
    // The arrowhead stands for it.
    if (DisplayObject* last = axes.child(markers[3]))
        last->hide();
    addTurned(axes, "bottomArrow_mc", points[3], slopeAngle({points[2], points[3]}));

    auto& line = axes.make<DisplayObject>();
    line.setName("line");
    line.graphics().lineStyle(2, Qt::red);
    QPainterPath path;
    // The path stays open: addPolygon does not join the last point to the first.
    path.addPolygon(points);
    line.graphics().drawPath(path);
}

// The origin of the graph, for the canvas and the widget alike. The labels are added to the
// widget, so they fit the grid only while the canvas is not moved.
constexpr QPointF corner(60, 600);
constexpr double columnWidth = 30;
constexpr int columns = 10;

struct Diagram928::Scale
{
    int top; // the value that the arch reaches
    // One unit gets lower as top grows: 4 gives 380 / 45 * 10.5, about 88.7 points, and 9 gives
    // 42. It is reckoned from top, which must stay declared before it.
    double row = 380.0 / (10 * top + 5) * 10.5;

    double y(int value) const { return corner.y() - value * row; }
};

void Diagram928::initialise()
{
    constexpr int most = 100;
    // List 4 tells the place in list 0 where the height stands. Each unit costs a grid line and a
    // picture, hence the limit of 100; a negative height counts as 0, which keeps the divisor of
    // the row at 5 or more.
    const Scale scale{std::clamp(list(0).whole(list(4).whole(0)), 0, most)};
    auto& canvas = widget().make<DisplayObject>();
    addGrid(canvas, scale);
    addArch(canvas, scale);
    // One row more than the arch's height, as in the grid.
    for (int row = 1; row <= scale.top + 1; ++row) {
        DisplayObject& tick = addPicture(canvas, "Hbar");
        tick.setPos(corner.x() - tick.width() / 2, scale.y(row));
    }
    for (int column = 1; column <= columns; ++column)
        addPicture(canvas, "Vbar", corner + QPointF(column * columnWidth, -3));
    DisplayObject& axes = addPicture(canvas, "Line", {23, 625});
    if (axes.width() > 0)
        axes.setSize(400, 510);
    addLabels(scale);
}

void Diagram928::addGrid(DisplayObject& canvas, const Scale& scale) const
{
    display::Graphics& graphics = canvas.graphics();
    graphics.lineStyle(1, QColor(0x99, 0x99, 0x99));
    for (int row = 1; row <= scale.top + 1; ++row) {
        graphics.moveTo(corner.x(), scale.y(row));
        graphics.lineTo(corner.x() + columns * columnWidth, scale.y(row));
    }
    for (int column = 1; column <= columns; ++column) {
        graphics.moveTo(corner.x() + column * columnWidth, corner.y());
        graphics.lineTo(corner.x() + column * columnWidth, scale.y(scale.top + 1));
    }
}

// The curve leaves the origin and returns to the base line after as many columns as the chosen
// label says: 6 ends at 60 + 6 * 30 = 240. The 1LL makes the subtraction 64 bits wide, so that it
// cannot overflow an int.
void Diagram928::addArch(DisplayObject& canvas, const Scale& scale) const
{
    // The curve was fitted by hand for these heights.
    static const QHash<int, QPointF> corrections{{4, {-11, 28}}, {25, {8.5, -9}}, {9, {-3, 6}}};
    // Counted from 1; 0 is the origin.
    const double length = Texts(model().questions.value(2)).number(list(1).whole(0) - 1LL);
    // The control point pulls the curve and does not lie on it. With top 4, number(4) = 3 and
    // number(0) = 2 it is x = 60 + 96 - 11 = 145 and y = 217 - 177.3 + 28 = 67.7. Heights without
    // a correction of their own are lifted by 4.
    const QPointF control = QPointF(60 + (number(4) + 1) * 24, 217 - (scale.top - number(0)) * scale.row) +
                            corrections.value(scale.top, {0, -4});
    auto& arch = canvas.make<DisplayObject>();
    arch.setName("arch");
    arch.graphics().lineStyle(0);
    arch.graphics().moveTo(corner.x(), corner.y());
    arch.graphics().curveTo(bounded(control.x()), bounded(control.y()),
                            bounded(corner.x() + columnWidth * length), corner.y());
}

void Diagram928::addLabels(const Scale& scale) const
{
    const Texts across(model().questions.value(2));
    const Texts upward(model().questions.value(3));
    // Labels beyond the grid are dropped, and missing ones leave their rows bare. The box ends at
    // -20 + 70 = 50, ten points left of the axis.
    for (int row = 1; row <= std::min<qsizetype>(upward.size(), scale.top + 1); ++row)
        widgets::addText(widget(), upward.text(row - 1), {-20, scale.y(row) - 38, 70, 70},
                         {.alignment = "right", .isMiddle = true});
    // Each box is centred on the line of its column: the first runs from 70 to 110, around 60 + 30
    // = 90.
    for (int column = 1; column <= std::min<qsizetype>(across.size(), columns); ++column)
        widgets::addText(widget(), across.text(column - 1),
                         {corner.x() + columnWidth * (column - 1) + 10, 610, 40, 30}, {.isMiddle = true});
}

} // namespace diagrams
