/*
 * Carries out what a button does when it is pressed as an answer or dragged. A drag begins with
 * dragStart and ends with dragStop, or with returnToOriginalPosition when it is taken back. A
 * button and the target it lies on point at each other through droppedOn and droppedItem; placeOn
 * and leaveTarget change both sides together. The layout supplies the targets and the other
 * buttons, and the resolver works out the home position and receives answers.
 */
#include "model/page/Button.h"

#include "model/language/QuestionState.h"
#include "model/language/Trace.h"
#include "model/page/ItemFields.h"
#include "model/page/PageLayout.h"
#include "platform/values/Numbers.h"

using namespace Qt::StringLiterals;

namespace model {

// Compared with the square of the way from the home position, in points.
static constexpr int tapThreshold = 200;

Button::Button(QuestionState& question, PageLayout& layout)
    : Pressable(u"Button"_s)
    , m_question(question)
    , m_layout(layout)
{
}

QString Button::value() const
{
    return labels.size() == 1 ? labels[0].text : u""_s;
}

// The parameter goes before the label: a button labelled 3+4 with the value 7 is stored as 7.
QString Button::storedValue() const
{
    return hasParameter("value"_name) ? parameter("value"_name) : value();
}

QString Button::toText() const
{
    return DisplayItem::toText() + u" text=\""_s + value() + u'"';
}

const ItemFields& Button::fields() const
{
    static const auto table = ItemFields(baseFields())
                                  .field("labels", &Button::labels)
                                  .field("labelOffsets", &Button::labelOffsets)
                                  .field("font", &Button::font)
                                  .field("actions", &Button::actions)
                                  .field("originalIndex", &Button::originalIndex)
                                  .field("usedAsAnswer", &Button::usedAsAnswer)
                                  .field("value", &Button::value);
    return table;
}

void Button::answer()
{
    // Marks this button and unmarks the other answer buttons, so that one at most looks selected.
    for (Button* button : m_layout.answerButtons) {
        if (button->displayObject)
            button->displayObject->setProperty(u"styleName"_s,
                                               button == this ? u".selectedButton"_s : u".button"_s);
    }
    if (!hasParameter("value"_name)) {
        performActions();
        return;
    }
    // The index counts from 1 and answers from 0: index 3 provides answer 2. Without a number the
    // first answer is meant.
    const double number = numbers::leadingInteger(parameter("index"_name));
    m_question.resolver.provideAnswer(qIsNaN(number) ? 0 : numbers::toInt32(number - 1),
                                      parameter("value"_name));
}

static int coordinate(const DrawnObject& object, const char* name)
{
    return numbers::toInt32(numbers::fromText(object.property(QLatin1String(name)).toText()));
}

static QPoint position(const DrawnObject& object)
{
    return {coordinate(object, "x"), coordinate(object, "y")};
}

static void moveTo(DrawnObject& object, const QPoint& place)
{
    object.setProperty(u"x"_s, place.x());
    object.setProperty(u"y"_s, place.y());
}

// The coordinates are texts that the resolver works out anew at each call.
QPoint Button::home() const
{
    return {m_question.resolver.resolveToIntValue(x), m_question.resolver.resolveToIntValue(y)};
}

// Callers must have checked that there is a display object.
void Button::goHome()
{
    moveTo(*displayObject, home());
}

void Button::dragStart()
{
    if (Trace::isOn("buttons") || Trace::isOn("drag"))
        Trace::log("Button.dragStart() - initiating drag event for ", toText());
    if (!displayObject)
        return;
    // Where the drag began, which may be a target and not the home position;
    // returnToOriginalPosition goes back to this place.
    m_dragStart = position(*displayObject);
    displayObject->moveToFront();
    displayObject->startDrag(dragBounds);
}

void Button::returnToOriginalPosition()
{
    if (Trace::isOn("drag") || Trace::isOn("drop"))
        Trace::log("Button.returnToOriginalPosition()");
    if (!displayObject)
        return;
    displayObject->stopDrag();
    moveTo(*displayObject, m_dragStart);
}

// Clears both sides of the link, or the old target would still count as occupied. Does nothing to
// a button that lies nowhere.
void Button::leaveTarget()
{
    if (droppedOn)
        droppedOn->droppedItem = nullptr;
    droppedOn = nullptr;
}

// Expects a display object, and a target that the caller has cleared. The old link is undone
// before the new one is made, and the target's actions run last, when both sides of the new link
// are in place.
void Button::placeOn(Button& target)
{
    if (target.displayObject)
        moveTo(*displayObject, position(*target.displayObject));
    leaveTarget();
    target.droppedItem = this;
    droppedOn = &target;
    target.performActions();
}

void Button::dragStop()
{
    if (!displayObject)
        return;
    displayObject->stopDrag();
    const QPoint place = position(*displayObject);
    const QRect area(place, QSize(coordinate(*displayObject, "width"), coordinate(*displayObject, "height")));
    Button* target = m_layout.dropTargetFor(area);
    // The distance is compared squared and in 64 bits. From home, 10 across and 9 down make 181, a
    // tap; 10 and 10 make 200, which is already a drag.
    const qint64 across = place.x() - home().x();
    const qint64 down = place.y() - home().y();
    // What lies on a target was dragged from there, however near that is to its home.
    const bool isTap = !target && !droppedOn && across * across + down * down < tapThreshold;

    if (isTap) {
        if (Button* empty = m_layout.firstEmptyTarget()) {
            if (Trace::isOn("drop"))
                Trace::log("Button.dragStop() - button (", toText(),
                           ") has been dropped on the first empty target (", empty->toText(), ")");
            placeOn(*empty);
        }
    } else if (!target || target->droppedItem == this) {
        // Reached when the button was let go away from the targets, or on the very target where it
        // already lay: both send it home.
        leaveTarget();
        goHome();
        if (Trace::isOn("drop"))
            Trace::log("Button.dragStop() - button ", toText(), " has been returned to its default location");
    } else {
        // The target takes one button, so whatever is there goes home first. Buttons are found by
        // their link or by standing exactly at the target's position, which also catches one that
        // has no link.
        const QPoint taken = target->displayObject ? position(*target->displayObject) : place;
        for (Button* other : m_layout.buttons) {
            if (other == this || !other->isAction("drag") || !other->displayObject)
                continue;
            if (other->droppedOn == target || position(*other->displayObject) == taken) {
                other->leaveTarget();
                other->goHome();
            }
        }
        if (Trace::isOn("drop"))
            Trace::log("Button.dragStop() - button (", toText(), ") has been dropped on target (",
                       target->toText(), ")");
        placeOn(*target);
    }
    // The page may have been taken down by what the target did.
    if (displayObject)
        displayObject->setChildIndex(originalIndex);
}

} // namespace model
