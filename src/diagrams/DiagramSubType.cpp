/*
 * Shared drawing helpers for the kinds of diagrams. Pictures come from the activity's clips by
 * name, and turned pictures, half axes and arrowed lines are built on top of that one step. A
 * missing picture becomes an empty object and a missing text field is logged and skipped, so
 * callers can go on without checking.
 */
#include "diagrams/DiagramSubType.h"

#include "diagrams/Plane.h"
#include "model/language/Trace.h"
#include "platform/clips/TextPart.h"

namespace diagrams {

using clips::TextPart;

DiagramSubType::DiagramSubType(DiagramBase& widget)
    : m_widget(widget)
{
}

// A clip of its own each time, so that a page that is shown again finds it as the file has it.
DisplayObject& DiagramSubType::addPicture(DisplayObject& holder, const QString& name, QPointF position) const
{
    const clips::Clip* original = m_widget.liveClip(name);
    DisplayObject& picture = original ? widgets::addOwned(holder, original->another())
                                      : static_cast<DisplayObject&>(holder.make<DisplayObject>());
    picture.setName(name);
    picture.setPos(position);
    return picture;
}

DisplayObject& DiagramSubType::addTurned(DisplayObject& holder, const QString& name, QPointF position,
                                         double degrees, double middle) const
{
    // Moving the picture up by middle and turning it about (0, middle) keeps that point on the
    // given position at any angle. With position (100, 50) and middle 5 the picture is placed at
    // (100, 45), and its pivot is at (100, 50).
    DisplayObject& picture = addPicture(holder, name, position - QPointF(0, middle));
    picture.setPivot({0, middle});
    picture.setRotation(degrees);
    return picture;
}

void DiagramSubType::addHalfAxes(DisplayObject& holder, int first, QPointF origin) const
{
    // The order fixes the numbering: the picture numbered first is not turned, the next one is
    // turned by 180 degrees, then come -90 and 90.
    for (const int degrees : {0, 180, -90, 90})
        addTurned(holder, "axis" + QString::number(first++), origin, degrees);
}

DisplayObject& DiagramSubType::addArrowedLine(DisplayObject& holder, const QLineF& line, const Stroke& stroke,
                                              const QString& startHead, const QString& endHead,
                                              double middle) const
{
    auto& drawn = holder.make<DisplayObject>();
    drawn.setName("line");
    drawn.graphics().lineStyle(stroke.thickness, stroke.colour, stroke.dashes);
    drawn.graphics().moveTo(line.x1(), line.y1());
    drawn.graphics().lineTo(line.x2(), line.y2());
    const double degrees = slopeAngle(line);
    // The extra half turn makes the two heads point away from each other. Both are children of the
    // line, so they move and hide with it.
    addTurned(drawn, startHead, line.p1(), 180 + degrees, middle);
    addTurned(drawn, endHead, line.p2(), degrees, middle);
    return drawn;
}

void DiagramSubType::showVerdict(bool isRight, const QRectF& box)
{
    // The QPointer is null if there was no sign or it went with its parent, and deleting null does
    // nothing.
    delete m_verdict;
    m_verdict = &widgets::addSign(m_widget, isRight ? widgets::Sign::Tick : widgets::Sign::Cross, box);
}

static TextPart* fieldOf(const DisplayObject& picture, const QString& name)
{
    auto* field = picture.find<TextPart>(name);
    // The log names both the picture and the field; the callers then leave the text out.
    if (!field)
        model::Trace::log("The picture ", picture.name(), " has no text field ", name);
    return field;
}

void write(const DisplayObject& picture, const QString& field, const QString& text)
{
    if (auto* part = fieldOf(picture, field))
        part->setText(text);
}

void writeHtml(const DisplayObject& picture, const QString& field, const QString& html)
{
    if (auto* part = fieldOf(picture, field))
        part->setHtml(html);
}

} // namespace diagrams
