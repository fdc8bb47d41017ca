/*
 * Changes single page items by setting properties on their drawn objects, and turns those changes
 * back where an action has an undo. An action keeps a name rather than a pointer, so it looks the
 * item up in the layout at each run and does nothing but trace when the item is missing or not
 * drawn. Names go through the question's resolver first, except where an action takes its stored
 * name as it stands. Speech and read-aloud actions touch no item.
 */
#include "model/actions/DisplayActions.h"

#include "model/language/QuestionState.h"
#include "model/language/Trace.h"
#include "model/page/PageLayout.h"
#include "platform/values/Numbers.h"

using namespace Qt::StringLiterals;

namespace model {

DisplayAction::DisplayAction(QuestionState& question, PageLayout& layout, const QString& itemName)
    : m_question(question)
    , m_layout(layout)
    , m_itemName(itemName)
{
}

DrawnObject* DisplayAction::find(const QString& itemName, const char* moment) const
{
    // A name that the map lacks gives a null pointer, so a missing item and an item without a
    // drawn object are told apart below, and both return null.
    const DisplayItem* item = m_layout.displayItems.value(itemName);
    if (!item)
        Trace::log(name(), ".", moment, "() - I can't find display item '", m_itemName, "\" (resolved as \"",
                   itemName, "\")");
    else if (!item->displayObject)
        Trace::log(name(), ".execute() - the displayObject field for item \"", m_itemName, "\" is null!");
    return item ? item->displayObject.get() : nullptr;
}

// The name is worked out anew at each call, so a name that depends on a variable can lead to
// another item once the variable has changed.
DrawnObject* DisplayAction::findResolved(const char* moment) const
{
    return find(m_question.resolver.resolveToName(m_itemName), moment);
}

MoveAction::MoveAction(QuestionState& question, PageLayout& layout, const QString& itemName,
                       const QString& newX, const QString& newY)
    : DisplayAction(question, layout, itemName)
    , m_x(newX)
    , m_y(newY)
{
}

QString MoveAction::toText() const
{
    return DisplayAction::toText() + u" ("_s + m_x + u", "_s + m_y + u')';
}

static double numberOf(const DrawnObject& object, const QString& property)
{
    return numbers::fromText(object.property(property).toText());
}

// The direction counts for signed offsets only. With x at 100, "-10" gives 100 + 1 * -10 = 90, and
// direction -1 then gives 90 + -1 * -10 = 100. An unsigned "50" sets 50 outright.
static void move(DrawnObject& object, const QString& property, const QString& offset, int direction)
{
    const double number = numbers::fromText(offset);
    const bool isRelative = offset.startsWith(u'+') || offset.startsWith(u'-');
    object.setProperty(property, isRelative ? numberOf(object, property) + direction * number : number);
}

void MoveAction::execute()
{
    if (DrawnObject* object = findResolved("execute")) {
        move(*object, u"x"_s, m_x, 1);
        move(*object, u"y"_s, m_y, 1);
    }
}

void MoveAction::undo()
{
    if (DrawnObject* object = find(m_itemName, "undo")) {
        move(*object, u"x"_s, m_x, -1);
        move(*object, u"y"_s, m_y, -1);
    }
}

ScaleAction::ScaleAction(QuestionState& question, PageLayout& layout, const QString& itemName, double factor)
    : DisplayAction(question, layout, itemName)
    , m_factor(factor)
{
}

// Multiplies the present size, so repeated runs add up: 200 by 100 with factor 0.5 becomes 100 by
// 50, and undo() multiplies by 1 / 0.5 = 2 to get back.
static void scale(DrawnObject& object, double factor)
{
    for (const QString& property : {u"width"_s, u"height"_s})
        object.setProperty(property, numberOf(object, property) * factor);
}

void ScaleAction::execute()
{
    if (DrawnObject* object = findResolved("execute"))
        scale(*object, m_factor);
}

void ScaleAction::undo()
{
    // What was scaled to nothing cannot grow again.
    if (DrawnObject* object = findResolved("undo"); object && m_factor != 0)
        scale(*object, 1 / m_factor);
}

static void setVisible(DrawnObject* object, bool visible)
{
    if (object)
        object->setProperty(u"visible"_s, visible);
}

void HideAction::execute()
{
    setVisible(findResolved("execute"), false);
}

void HideAction::undo()
{
    setVisible(findResolved("undo"), true);
}

void ShowAction::execute()
{
    // Overwrites the stored name, so that undo() turns to the item shown here even if a variable
    // in the name has changed since.
    m_itemName = m_question.resolver.resolveToName(m_itemName);
    setVisible(find(m_itemName, "execute"), true);
}

void ShowAction::undo()
{
    setVisible(findResolved("undo"), false);
}

void HighlightAction::execute()
{
    m_question.symbols.dump();
    DisplayItem* item = m_layout.displayItems.value(m_question.resolver.resolveToName(m_itemName));
    const auto* group = dynamic_cast<BaseGroup*>(item);
    // The missing item must be tested first, because the cast of a null pointer is null too and
    // would be traced as a wrong type.
    if (!item)
        Trace::log("HighlightAction.execute() - Sorry, I can't find a display object named '", m_itemName,
                   "'");
    else if (!group)
        Trace::log("HighlightAction.execute() - '", m_itemName, "' is not descended from BaseGroup");
    else if (!group->border)
        Trace::log("HighlightAction.execute() - '", m_itemName,
                   "' is descended from BaseGroup, but its 'border' property is null.");
    else
        group->border->setProperty(u"styleName"_s, u".borderContainerBlue"_s);
}

WidgetMethodCallAction::WidgetMethodCallAction(QuestionState& question, PageLayout& layout,
                                               const QString& itemName, const QString& method)
    : DisplayAction(question, layout, itemName)
    , m_method(method)
{
}

void WidgetMethodCallAction::execute()
{
    if (DrawnObject* object = find(m_itemName, "execute"))
        object->call(m_method, {});
}

// The text is fetched once, here: index 3 looks up "speech[3]". Later changes to that entry do not
// reach the action.
SpeechAction::SpeechAction(QuestionState& question, int speechIndex)
    : index(speechIndex)
    , text(question.resolver.resolveToValue(u"speech["_s + QString::number(speechIndex) + u']').text())
{
}

void SpeechAction::execute()
{
    Trace::log("SpeechAction.execute() - text is \"", text, "\"");
}

void SpeechAction::undo()
{
    Trace::log("SpeechAction.undo() - nothing to do");
}

PlayAudioAction::PlayAudioAction(QuestionState& question, const QString& text)
    : m_question(question)
    , m_text(text)
{
}

void PlayAudioAction::execute()
{
    // Without services there is nothing to read the text aloud, and the action does nothing.
    if (m_question.services)
        m_question.services->readAloud(m_text);
}

} // namespace model
