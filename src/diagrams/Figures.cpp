/*
 * Draws diagrams that are only looked at, each once from the question's data and texts. Some fill
 * the text fields of ready-made pictures, one scales a pair of similar pictures, one plays a clip
 * beside a still figure, and one draws a circle with a segment. The order of steps matters
 * wherever sizes are measured, since scaling changes them.
 */
#include "diagrams/Figures.h"

#include "platform/clips/TextPart.h"
#include "platform/display/Tween.h"

#include <QtMath>
#include <cmath>

namespace diagrams {

void Diagram943::initialise()
{
    // Types other than 1 and 2 share the third picture.
    const int picture = model().currentType == 1 || model().currentType == 2 ? model().currentType : 3;
    const QString points = picture == 1 ? "abcdefg" : "acdfg";
    const int values = picture == 2 ? 2 : 3;

    auto& holder = widget().make<DisplayObject>();
    holder.setScales(0.8, 0.8);
    const DisplayObject& figure = addPicture(holder, "Image_" + QString::number(picture));
    const QStringList& texts = model().questions;
    // Texts follow the position in the string and not the letter: in "acdfg" the field point_c
    // gets text 8, which is point_b's in the first picture.
    for (int i = 0; i < points.size(); ++i)
        write(figure, QStringLiteral("point_") + points[i], texts.value(7 + i));
    writeHtml(figure, "missing_val", texts.value(3));
    // Fields count from vis2 and texts from 4, so the second picture fills vis2 and vis3 from
    // texts 4 and 5.
    for (int i = 0; i < values; ++i)
        write(figure, QStringLiteral("vis%1_text").arg(2 + i), texts.value(4 + i));
}

void Diagram493::initialise()
{
    const bool isFirstPair = model().currentType == 1;
    const double answer = Texts(model().answersEnglish.value(0)).number(0);
    const bool hidesRightAngles = answer == 1 || answer == 2 || answer == 3;
    for (int side = 0; side < 2; ++side) {
        // The second triangle of a pair has the digit doubled: triangle1_mc and triangle11_mc, or
        // triangle2_mc and triangle22_mc.
        const QString name = QString(isFirstPair ? "1" : "2").repeated(side + 1);
        const DisplayObject& triangle =
            addPicture(widget(), "triangle" + name + "_mc", {side == 0 ? 50.0 : 270.0, 5});
        const Texts labels(model().text.value(4 + side));
        for (int label = 1; label <= (isFirstPair ? 6 : 5); ++label)
            write(triangle, QStringLiteral("label%1_txt").arg(label), labels.text(label - 1));
        // Only the second pair has its right angles switched, and the answers 1, 2 and 3 hide
        // them. A picture without that child is left as it is.
        if (DisplayObject* rightAngle = triangle.child("Right_mc"); rightAngle && !isFirstPair)
            rightAngle->setVisible(!hidesRightAngles);
    }
}

void Diagram897::initialise()
{
    const auto scale = [this](int place) { return std::clamp(number(place), 0.0, 100.0); };
    const auto addLabel = [this](DisplayObject& holder, const DisplayObject& picture, const QString& name) {
        const QSizeF size(picture.width(), picture.height());
        DisplayObject& label = addPicture(holder, name);
        label.setPos((size.width() - label.width()) / 2, (size.height() - label.height()) / 2);
    };
    constexpr double baseLine = 100;
    DisplayObject& first = addPicture(widget(), "p_" + data(0) + "1");
    // The label is centred before the scaling and inside the scaled object, so it grows with the
    // picture and stays in its middle.
    addLabel(first, first, "label1");
    first.setScales(scale(2), scale(2));
    // Measured after the scaling, so that both pictures stand on the same line: a height of 60
    // gives y = 40.
    first.setPos(100, baseLine - first.height());

    // The picture and its label are siblings in a holder here, so that the tint colours the
    // picture alone.
    auto& second = widget().make<DisplayObject>();
    DisplayObject& picture = addPicture(second, "p_" + data(0) + "2");
    picture.setTint(QColor(0xFF, 0x81, 0x34));
    addLabel(second, picture, "label2");
    second.setScales(scale(4), scale(4));
    second.setPos(first.x() + first.width() + 100, baseLine - second.height());
}

clips::Clip& Diagram496::addFigure(const QString& name, double x, const Texts& labels) const
{
    clips::Clip& figure = widgets::addArtwork(widget(), "figures", name, {x, 150});
    for (int edge = 1; edge <= 5; ++edge) {
        // The dotted name reaches a field inside the edge's own clip. Figures with fewer edges
        // just lack some of them, so nothing is logged.
        if (auto* field = figure.find<clips::TextPart>(QStringLiteral("edge%1_mc.edge_txt").arg(edge)))
            field->setText(labels.text(edge - 1));
    }
    return figure;
}

void Diagram496::initialise()
{
    const double number = this->number(0);
    // There are figures 1 to 6; other numbers draw nothing. The cast below drops a fraction, so
    // 3.7 would show figure 3.
    if (number < 1 || number > 6)
        return;
    const QString name = QStringLiteral("figure_%1").arg(int(number));
    const int level = std::clamp(model().level, 1, 3);
    addFigure(name, 90, Texts(model().questions.value(3)));
    clips::Clip& copy =
        addFigure(QStringLiteral("%1_%2").arg(name).arg(level), 495, Texts(model().questions.value(2)));
    // A single frame leaves nothing to play, and the tween below would last no time.
    if (copy.frameCount() == 1)
        return;
    // Steps from the first frame to the last, at 24 a second: 25 frames take one second, and half
    // way through it frame 13 is shown.
    const int way = copy.frameCount() - 1;
    display::play({.target = &copy,
                   .seconds = way / 24.0,
                   .easing = QEasingCurve::Linear,
                   .step = [&copy, way](double progress) { copy.goTo(1 + qRound(progress * way)); }});
}

static QPointF labelPlace(double degrees)
{
    // The order and the bounds matter: 30 and 100 belong to the second place, while 0 and angles
    // from 180 on get the last one.
    if (degrees > 0 && degrees < 30)
        return {345, 160};
    if (degrees >= 30 && degrees <= 100)
        return {347, 215};
    return degrees > 100 && degrees < 180 ? QPointF(350, 215) : QPointF(350, 200);
}

void Diagram1024::initialise()
{
    constexpr double radius = 130;
    constexpr QPointF middle(350, 250);
    // The data give the angle in radians.
    const double degrees = qRadiansToDegrees(number(0));

    auto& holder = widget().make<DisplayObject>();
    holder.setX(50);
    auto& disc = holder.make<DisplayObject>();
    disc.setName("disc");
    disc.setPos(middle);
    display::Graphics& graphics = disc.graphics();
    graphics.lineStyle(2);
    graphics.beginFill(QColor(0x00, 0x99, 0xFF));
    graphics.drawCircle(0, 0, radius);
    graphics.endFill();
    graphics.beginFill(Qt::black);
    graphics.drawCircle(0, 0, 4);
    graphics.endFill();

    // From the top, the shorter way round. Below half a degree there is nothing to see.
    const double sweep = degrees < 0.5 ? 0 : std::remainder(degrees, 360);
    // The remainder lies between -180 and 180: 270 becomes -90, a quarter turn to the left, and a
    // full turn becomes 0, which draws no segment.
    if (sweep != 0) {
        // Angles here start at the right, so 90 is taken off to count from the top: a sweep of 90
        // ends at the rightmost point.
        const QPointF end = widgets::pointAt(radius, sweep - 90);
        graphics.lineStyle(1);
        graphics.moveTo(0, -radius);
        graphics.lineTo(0, 0);
        graphics.lineTo(end.x(), end.y());
        QPainterPath segment(QPointF(0, -radius));
        // Qt counts arc angles anticlockwise from the right, so 90 is the top and the minus sign
        // makes a positive sweep run clockwise.
        segment.arcTo({-radius, -radius, 2 * radius, 2 * radius}, 90, -sweep);
        // Closes with a straight chord back to the top and not through the centre, so the fill
        // covers only the part between chord and arc.
        segment.closeSubpath();
        graphics.beginFill(QColor(0x33, 0xCC, 0x00));
        graphics.drawPath(segment);
        graphics.endFill();
    }
    widgets::addFormula(holder, model().questions.value(3)).setPos(labelPlace(degrees));
}

} // namespace diagrams
