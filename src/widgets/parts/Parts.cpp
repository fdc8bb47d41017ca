/*
 * Makes the labels, pictures, signs, formulas and boxes that widgets put together, and does the
 * geometry for round drawings. The add functions attach what they make to the holder and return a
 * reference to it, so that the caller can go on adjusting it. The geometry works in degrees with y
 * growing downwards, which makes angles run clockwise.
 */
#include "widgets/parts/Parts.h"

#include "platform/clips/BuiltIn.h"
#include "platform/controls/Image.h"
#include "plumeris/mathml/formula/MathML.h"
#include "render/components/FormulaPart.h"

#include <QtMath>
#include <cmath>

namespace widgets {

using display::DisplayObject;

controls::Label& addText(DisplayObject& holder, const QString& text, const QRectF& box, const TextLook& look)
{
    auto& label = holder.make<controls::Label>(text);
    label.setPos(box.topLeft());
    label.setSize(box.width(), box.height());
    label.setTouchable(false); // its box is larger than the text
    label.setMaxLines(look.lines);
    label.setStyle("fontSize", look.size);
    label.setSmallestFontSize(look.smallestSize);
    label.setStyle("color", look.colour);
    label.setStyle("textAlign", look.alignment);
    label.setStyle("verticalAlign", look.isMiddle ? "middle" : "top");
    label.setStyle("fontWeight", look.isBold ? "bold" : "normal");
    if (look.hasShade)
        addShade(label);
    return label;
}

clips::Clip& addArtwork(DisplayObject& holder, const QString& movie, const QString& symbol, QPointF position)
{
    clips::Clip& clip = addOwned(holder, clips::builtIn(movie, symbol));
    clip.setPos(position);
    return clip;
}

DisplayObject& addSign(DisplayObject& holder, Sign sign, const QRectF& box)
{
    const QString picture = sign == Sign::Tick    ? "tick"
                            : sign == Sign::Cross ? "cross"
                                                  : "correctAnswerArrow";
    auto& shown = holder.make<DisplayObject>();
    shown.setPos(box.topLeft());
    shown.setName(picture);
    shown.setTouchable(false);
    auto& image = shown.make<controls::Image>(picture);
    image.setSize(box.width(), box.height());
    const QPointF middle = QPointF(box.width(), box.height()) / 2;
    if (sign == Sign::Arrow) {
        // Turned around its middle, the picture stays within the box.
        image.setPivot(middle);
        image.setRotation(-90);
    } else { // it is seen on any ground
        shown.graphics().beginFill(Qt::white);
        // The radius is half the width, so a box of 30 by 30 gets a circle of radius 15 around
        // (15, 15).
        shown.graphics().drawCircle(middle.x(), middle.y(), middle.x());
    }
    return shown;
}

QString preparedFormula(QString mathml, const QList<std::pair<QString, QString>>& exchanges)
{
    // Quotes are made double before the exchanges, whose texts are looked up exactly and may
    // contain double quotes.
    mathml.replace("&lt;", "<", Qt::CaseInsensitive)
        .replace("&gt;", ">", Qt::CaseInsensitive)
        .replace('\'', '"');
    for (const auto& [old, now] : exchanges) {
        // An exchange whose text is not found changes nothing, and a later one sees the result of
        // those before it.
        if (const auto place = mathml.indexOf(old); place >= 0)
            mathml.replace(place, old.size(), now);
    }
    return mathml;
}

display::Component& addFormula(DisplayObject& holder, const QString& text)
{
    const QString mathml = preparedFormula(text, {{R"(mathsize="12")", R"(mathsize="15")"}});
    // Text that can't be parsed as a formula becomes an ordinary label.
    if (const auto formula = formula::parse(mathml)) {
        auto& part = holder.make<render::FormulaPart>(*formula, QColor());
        part.validateNow(); // it is placed by its size
        return part;
    }
    return addText(holder, formula::plainText(mathml), {0, 0, 100, 20});
}

DisplayObject& addBox(DisplayObject& holder, const QRectF& box, const QColor& colour)
{
    auto& drawn = holder.make<DisplayObject>();
    drawn.setPos(box.topLeft());
    drawn.graphics().beginFill(colour);
    drawn.graphics().drawRect(0, 0, box.width(), box.height());
    return drawn;
}

void addShade(DisplayObject& drawn)
{
    drawn.setGlow({.colour = QColor(0x0E, 0x1A, 0x30), .blur = 10, .strength = 4});
}

void drawSector(display::Graphics& graphics, double radius, double start, double sweep)
{
    // An endless start has no remainder by 360, but an endless sweep may pass, as it is taken for
    // a whole disc below.
    if (sweep == 0 || !std::isfinite(start) || std::isnan(sweep))
        return;
    if (std::abs(sweep) >= 360)
        return graphics.drawCircle(0, 0, radius);
    QPainterPath path;
    // Qt counts arc angles anticlockwise, hence both minus signs. The path begins at the origin,
    // so arcTo() first draws a line to the arc, and closing it draws the line back. A start of 0
    // and a sweep of 90 fill the lower right quarter.
    path.arcTo(QRectF(-radius, -radius, 2 * radius, 2 * radius), -std::fmod(start, 360), -sweep);
    path.closeSubpath();
    graphics.drawPath(path);
}

double bounded(double length)
{
    // NaN is handled first because clamping would let it through.
    return std::isnan(length) ? 0 : std::clamp(length, -5'000.0, 5'000.0);
}

double directionFrom(QPointF centre, QPointF point)
{
    // atan2() gives 0 for a point to the right and -90 degrees for one above; adding 90 makes
    // these 90 and 0. A point to the left gives 270.
    return qRadiansToDegrees(std::atan2(point.y() - centre.y(), point.x() - centre.x())) + 90;
}

QPointF pointAt(double distance, double degrees)
{
    // A distance of 10 at 90 degrees gives (0, 10), below the origin. Zero lies to the right here
    // but above in directionFrom(), so a direction from there needs 90 taken off first.
    return distance * QPointF(std::cos(qDegreesToRadians(degrees)), std::sin(qDegreesToRadians(degrees)));
}

} // namespace widgets
