/*
 * Reads, compares, adds up and flips named properties of values. ownProperty() tells an absent
 * property from one that holds a none value, and find() adds the look-up of texts and the step
 * from a page item to its display object. propertiesOf() and itemsWith() build on find(), while
 * sumOfProperty() and invertProperty() take the step to the display object themselves and look up
 * no texts. Only invertProperty() changes a property.
 */
#include "model/language/ItemProperties.h"

#include "model/language/QuestionState.h"
#include "model/language/Trace.h"
#include "model/page/ItemFields.h"
#include "model/page/PageLayout.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

// What an object itself carries under the name; none when it has no such property.
static std::optional<Value> ownProperty(const Value& object, const QString& name)
{
    if (const DisplayItem* item = object.item(); item && item->fields().has(name))
        return item->fields().get(*item, name);
    const auto* drawn = object.as<std::shared_ptr<DrawnObject>>();
    if (drawn && (*drawn)->hasProperty(name))
        return (*drawn)->property(name);
    return std::nullopt;
}

namespace {

// Where a property of one list item was found.
struct Found
{
    // What the property was found on, which may be the display object and not the item that led to
    // it.
    Value owner;
    std::optional<Value> value;
    QString problem; // said in place of the value
};

} // namespace

// A text is looked up among the current layout's items and then among the symbols, so a page item
// hides a variable of the same name. The result holds a value, a problem, or neither when
// something other than a page item lacks the property.
static Found find(QuestionState& question, Value item, const QString& name)
{
    if (item.isText()) {
        DisplayItem* named =
            question.currentLayout ? question.currentLayout->displayItems.value(item.text()) : nullptr;
        item = named ? Value(named) : question.symbols.get(item.text());
    }
    if (const auto value = ownProperty(item, name))
        return {item, value, {}};
    const DisplayItem* pageItem = item.item();
    if (!pageItem)
        return {};
    if (!pageItem->displayObject)
        return {item, {}, u"[NULL DisplayObject]"_s};
    if (const auto value = ownProperty(pageItem->displayObject, name))
        return {pageItem->displayObject, value, {}};
    return {item, {}, u"[The DisplayObject does not have a property \""_s + name + u"\"]"_s};
}

// Items with neither a value nor a problem are left out, so positions in the result need not line
// up with those in the list given.
ValueList propertiesOf(QuestionState& question, const ValueList& items, const QString& property)
{
    ValueList values;
    for (const Value& item : items) {
        const Found found = find(question, item, property);
        if (found.value)
            values.push_back(*found.value);
        else if (!found.problem.isNull())
            values.emplace_back(found.problem);
    }
    return values;
}

// Swapping the sides puts a lone text on the right, so the mixed cases are written once. A number
// 5 equals a wanted "5", but a text "5" does not equal a wanted 5. Two none values or two lists do
// not match.
static bool matches(const Value& left, const Value& right)
{
    if (left.isText() && !right.isText())
        return !right.as<double>() && matches(right, left);
    if (left.isText())
        return left.text() == right.text();
    if (const bool* flag = left.as<bool>())
        return right.isText() ? left.toText() == right.text()
                              : right.as<bool>() && *flag == *right.as<bool>();
    if (const double* number = left.as<double>())
        return right.isText() ? *number == numbers::fromText(right.text())
                              : right.as<double>() && *number == *right.as<double>();
    return false;
}

ValueList itemsWith(QuestionState& question, const ValueList& items, const QString& property,
                    const Value& wanted)
{
    ValueList chosen;
    for (const Value& item : items) {
        const Found found = find(question, item, property);
        // The owner goes in, which may be the display object. A problem is added to the result as
        // well, although nothing matched.
        if (found.value && matches(*found.value, wanted))
            chosen.push_back(found.owner);
        else if (!found.problem.isNull())
            chosen.emplace_back(found.problem);
    }
    return chosen;
}

double sumOfProperty(const ValueList& items, const QString& property)
{
    // No sign is allowed, so a text "-3" is traced and not added.
    static const Pattern number("^\\d+(\\.\\d+)?$");
    double total = 0;
    int position = 0;
    for (const Value& item : items) {
        auto value = ownProperty(item, property);
        const DisplayItem* pageItem = item.item();
        if (!value && !pageItem)
            continue;
        if (!value && pageItem->displayObject)
            value = ownProperty(pageItem->displayObject, property);
        // Numbers the items looked at for the trace; those skipped above do not count, so this can
        // be less than the place in the list.
        const int place = position++;
        if (!value || value->isNone())
            Trace::log("ExpressionResolver.resove() - count(): item ", place,
                       " either did not resolve to anything or was null");
        else if (const bool* flag = value->as<bool>())
            total += *flag ? 1 : 0;
        else if (const double* amount = value->as<double>())
            total += *amount;
        else if (value->isText() && number.matches(value->text()))
            total += numbers::fromText(value->text());
        else
            Trace::log("ExpressionResolver.resolve() - count(): item ", place, " is a non-numeric string \"",
                       *value, "\"");
    }
    return numbers::cleaned(total);
}

// Any number but 0 becomes 0, so 5 turns to 0 and then to 1. For other types the caller stores the
// zero, which replaces what the property held.
static Value inverted(const Value& value)
{
    if (const bool* flag = value.as<bool>())
        return !*flag;
    if (const double* number = value.as<double>())
        return *number == 0 ? 1 : 0;
    Trace::log("ExpressionResolver.invert() - unexpected object of type ", value.typeName(),
               "; returning zero.");
    return 0;
}

Value invertProperty(const Value& object, const QString& expression, const QString& property)
{
    DisplayItem* item = object.item();
    if (item && item->fields().has(property)) {
        const Value value = inverted(item->fields().get(*item, property));
        item->fields().set(*item, property, value);
        return value;
    }
    const auto* given = object.as<std::shared_ptr<DrawnObject>>();
    // Reached only when no field of the item has the name. The object is either a drawn one itself
    // or the one its page item holds, and may be null.
    const std::shared_ptr<DrawnObject> drawn = given ? *given : item ? item->displayObject : nullptr;
    if (drawn && drawn->hasProperty(property)) {
        const Value value = inverted(drawn->property(property));
        drawn->setProperty(property, value);
        return value;
    }
    // Only page items are reported; for other values the none result comes without a trace.
    if (item && !drawn)
        Trace::log("ExpressionResolver.resolve() - invert(): the displayObject for symbol \"", expression,
                   "\" is NULL");
    else if (item)
        Trace::log("ExpressionResolver.resolve() - invert(): the DisplayObject for symbol \"", expression,
                   "\" does not have a property \"", property, "\"");
    return {};
}

} // namespace model
