/*
 * Draws straight lines on coordinate planes, with their axes, labels and dots. Each initialise()
 * reads the question's values by position, adds the axes or the grid first and lays the line over
 * them. Where a slope and an intercept are given, Plane cuts the line to its square, and a line
 * that runs past is left out while the rest is still drawn. Diagram652 instead derives its line
 * from two dots that it has placed on the axes, reckoning in screen points with y downward.
 */
#include "diagrams/LineDiagrams.h"

#include "diagrams/Plane.h"
#include "platform/clips/TextPart.h"

#include <cmath>

namespace diagrams {

void Diagram732::initialise()
{
    // Axes, line and point all take this origin; with different ones they would no longer match.
    // The values 3 and -2 put the point 60 right of it and 40 below, at (280, 260).
    const Plane plane{.origin = {220, 220}};
    addHalfAxes(widget(), 1, plane.origin);
    if (const auto line = plane.line(number(2), number(3)))
        addArrowedLine(widget(), *line, {}, "arrow_mc1", "arrow_mc2");
    addPicture(widget(), "Point", plane.at(number(0), number(1)));
}

void Diagram538::initialise()
{
    const Texts line = list(5);
    const Texts titles(model().text.value(0));
    // Both axes use one step, so the slope holds as it is and only the intercept is divided. An
    // intercept of 25 gives step 3 and meets the y axis at 25 / 3, about 8.3 units up.
    const double step = tickStep(line.number(1));
    auto& holder = widget().make<DisplayObject>();
    holder.setScales(0.8, 0.8);
    DisplayObject& axes = addPicture(holder, "Axes");
    labelTicks(axes, step);
    for (int tick = 0; tick < 40; ++tick) {
        // Tick 0 is tick1_1, tick 23 is tick3_4 and tick 39 is tick4_10, so the first twenty are
        // the positive arms.
        const QString name = QStringLiteral("tick%1_%2_mc.tick_txt").arg(tick / 10 + 1).arg(tick % 10 + 1);
        auto* field = axes.find<clips::TextPart>(name);
        if (!field)
            continue;
        field->setFontFamily("Arial");
        // These axes have their positive values a little too high.
        if (tick < 20)
            field->moveBy(0, 2);
    }
    writeHtml(axes, "yTxt", titles.text(0));
    writeHtml(axes, "xTxt", titles.text(1));
    if (const auto drawn = Plane().line(line.number(0), line.number(1) / step))
        addArrowedLine(axes, *drawn, {.thickness = 4}, "arrow_mc1", "arrow_mc2");
}

// The steps of the labels and those of the line are chosen apart.
void Diagram539::initialise()
{
    const Texts line = list(0);
    const Texts titles(model().text.value(0));
    DisplayObject& axes = addPicture(widget(), "axes", {80, 230});
    labelTicks(axes, tickStep(number(5)));
    // The first title belongs to the x axis here, but to the y axis in Diagram538.
    writeHtml(axes, "xtxt", titles.text(0));
    writeHtml(axes, "ytxt", titles.text(1));
    if (const auto drawn = Plane().line(line.number(0), line.number(1) / tickStep(line.number(1))))
        addArrowedLine(axes, *drawn, {.thickness = 4}, "arrow_mc1", "arrow_mc2");
}

DisplayObject& Diagram652::labelAxes()
{
    DisplayObject& axes = addPicture(widget(), "axes");
    write(axes, "xaxis_txt", model().text.value(14));
    write(axes, "yaxis_txt", model().text.value(15));
    labelTicks(axes, 1);
    return axes;
}

// Ticks are known by the corner of their labels, which lies elsewhere on each arm.
std::optional<QPointF> Diagram652::placeDot(const DisplayObject& axes, bool isOnX, double value) const
{
    DisplayObject* dot = axes.child(isOnX ? "dot_1" : "dot_2");
    // Arm 1 or 2 for a positive value, 3 or 4 for a negative one: -3 on the y axis looks for
    // tick4_3_mc.
    const int arm = (isOnX ? 1 : 2) + (value < 0 ? 2 : 0);
    const DisplayObject* tick = axes.child(QStringLiteral("tick%1_%2_mc").arg(arm).arg(std::abs(value)));
    if (!dot)
        return std::nullopt;
    // A value that no tick carries, such as 2.5, leaves the dot hidden and initialise() without a
    // line.
    dot->setVisible(tick);
    if (!tick)
        return std::nullopt;
    dot->setScales(0.8, 0.8);
    dot->setPos(isOnX ? QPointF(tick->x() + 14, 162) : QPointF(164.65, tick->y() + (value > 0 ? 8 : 6)));
    return dot->pos();
}

void Diagram652::initialise()
{
    const DisplayObject& axes = labelAxes();
    const auto onX = placeDot(axes, true, number(9));
    const auto onY = placeDot(axes, false, number(10));
    if (!onX || !onY)
        return;
    // Whole points decide whether the line would be vertical; it is then left out, as its slope
    // would divide by zero. Dots at (214, 162) and (164.65, 62) give slope -100 / -50 = 2 and
    // offset 162 - 428 = -266.
    const QPoint first(int(onX->x()), int(onX->y()));
    const QPoint second(int(onY->x()), int(onY->y()));
    if (first.x() == second.x())
        return;
    const double slope = double(second.y() - first.y()) / (second.x() - first.x());
    const double offset = first.y() - slope * first.x();
    auto& line = widget().make<DisplayObject>();
    line.setName("line");
    // The line runs on to x = -500 and x = 500, so it is the mask that ends it at the edges.
    line.setMask(QRectF(0, 0, 330, 322));
    line.graphics().lineStyle(2, Qt::red);
    line.graphics().moveTo(-500, -500 * slope + offset);
    line.graphics().lineTo(onX->x(), onX->y());
    line.graphics().lineTo(onY->x(), onY->y());
    line.graphics().lineTo(500, 500 * slope + offset);
}

// "(3, - 2)", with or without the parentheses and blanks.
QPointF Diagram919::gridPoint(int place) const
{
    const Texts point(data(place).remove('(').remove(')').remove(' '));
    // Fractions are dropped toward zero, so the ends lie on crossings of the grid: "(3, - 2)"
    // becomes (300, 280).
    return Plane{.origin = {240, 240}}.at(std::trunc(point.number(0)), std::trunc(point.number(1)));
}

void Diagram919::initialise()
{
    // (290, 370) is the middle of the canvas below: 50 + 240 and 130 + 240.
    addPicture(widget(), "grid1", {290, 370});
    auto& canvas = widget().make<DisplayObject>();
    canvas.setPos(50, 130);
    canvas.graphics().lineStyle(0.4, QColor(0x99, 0x99, 0x99));
    // 21 lines each way, 20 apart, reach 10 units to each side of 240, the origin that gridPoint()
    // uses.
    for (int i = 40; i <= 440; i += 20) {
        canvas.graphics().moveTo(i, 40);
        canvas.graphics().lineTo(i, 440);
        canvas.graphics().moveTo(40, i);
        canvas.graphics().lineTo(440, i);
    }
    addTurned(canvas, "axis11", {0, 240}, 0, 5);
    addTurned(canvas, "axis11", {240, 0}, 90, 5);
    // Places 6 and 7 hold the ends of one line, 8 and 9 those of the other.
    for (const int start : {6, 8})
        addArrowedLine(canvas, {gridPoint(start), gridPoint(start + 1)}, {}, "arrow_mc", "arrow_mc", 5);

    static const QPointF places[]{{60, 183}, {33, 97}, {5, 168}};
    const double chosen = number(14);
    // Anything but 1 and 2 chooses the third picture, so the index below stays within 0 to 2.
    const int picture = chosen == 1 || chosen == 2 ? int(chosen) : 3;
    addPicture(widget(), "rd" + QString::number(picture), places[picture - 1]);
}

} // namespace diagrams
