/*
 * Works out expressions that are ranges, bracketed lists or methods written after a value.
 * evaluate() walks a fixed table of forms; the first pattern that matches passes its captures to a
 * handler in a Call, and text that fits no form goes to the question's resolver. Handlers get the
 * object before the point from the resolver, except join, sort and reverse, which look it up by
 * name among the symbols. A value of the wrong type leads to a none value, an empty list, zero or
 * a message given as text.
 */
#include "model/language/Expressions.h"

#include "model/language/ItemProperties.h"
#include "model/language/QuestionState.h"
#include "model/language/Trace.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

// "(1..5)" gives "1", "5" and true; with three points the flag is false. The bounds are passed on
// unresolved, and the first can hold no point, so "1.5..3" is no range. A blank before the points
// stays in the first bound.
std::optional<Range> rangeIn(const QString& text)
{
    static const Pattern form("^(\\(){0,1}\\s*([^\\.]+)\\s*((\\.){2,3})\\s*([^\\)]+)\\s*(\\)){0,1}$");
    if (!text.contains(".."_L1))
        return std::nullopt;
    const auto match = form.match(text);
    if (!match)
        return std::nullopt;
    return Range{match->captures[2], match->captures[5], match->captures[3].size() == 2};
}

namespace {

// One method call: what stands before its point, and what its pattern took.
struct Call
{
    QuestionState& question;
    const QString& expression;
    const QStringList& captures;

    const QString& object() const { return captures[1]; }
    Value objectValue() const { return question.resolver.resolveToValue(object()); }
    Value variable() const { return question.symbols.get(object()); }
    Value argument(int group = 2) const { return question.resolver.resolveToValue(captures[group]); }
};

using CaseChange = QString (*)(const QString&);

} // namespace

// A text gives a changed text, and a list gives a new list in which each item has been turned to
// text first. For other types the message itself is the value.
static Value changeCase(const Call& call, CaseChange change)
{
    const Value value = call.objectValue();
    if (value.isText())
        return change(value.text());
    const SharedList list = value.list();
    if (!list)
        return QString(u'"' + call.object() + u"\" is not a String; it's "_s + value.typeName());
    ValueList changed;
    for (const Value& item : *list)
        changed.emplace_back(change(item.toText()));
    return changed;
}

static Value lowerCase(const Call& call)
{
    return changeCase(call, [](const QString& text) { return text.toLower(); });
}

static Value upperCase(const Call& call)
{
    return changeCase(call, [](const QString& text) { return text.toUpper(); });
}

// Raises the first character and leaves the rest, so "new SOUTH" becomes "New SOUTH".
static Value capitalised(const Call& call)
{
    return changeCase(call,
                      [](const QString& text) { return QString(text.left(1).toUpper() + text.mid(1)); });
}

// Positions count from 0 and come back as text, as does "-1" when nothing is found; of duplicates
// the first wins. An object that is no list gives a none value instead.
static Value indexOf(const Call& call)
{
    const SharedList list = call.objectValue().list();
    if (!list) {
        Trace::log("ExpressionResolver.resolve() - symbol ", call.object(), " does not resolve to an Array");
        return {};
    }
    const QString sought = call.argument().text();
    for (size_t i = 0; i < list->size(); ++i) {
        if (!sought.isNull() && !(*list)[i].isNone() && (*list)[i].toText() == sought)
            return QString::number(i);
    }
    return u"-1"_s;
}

static Value listLiteral(const Call& call)
{
    static const Pattern separator("\\s*,\\s*");
    static const Pattern quoted("^(?:'(.*)'|\"(.*)\")$");
    ValueList items;
    if (numbers::trimmed(call.captures[1]).isEmpty())
        return items;
    for (const QString& item : separator.split(call.captures[1])) {
        // The quote used decides which of the two groups is null. Testing for null and not for
        // empty lets '' stand for an empty text.
        if (const auto match = quoted.match(item))
            items.emplace_back(
                ConstantString{match->captures[1].isNull() ? match->captures[2] : match->captures[1]});
        else
            items.push_back(call.question.resolver.resolveToValue(item));
    }
    return items;
}

// A null text is a group that took no part in a match; it becomes a none value, while an empty
// text stays a text.
static Value toList(const QStringList& texts)
{
    ValueList items;
    for (const QString& text : texts)
        items.push_back(text.isNull() ? Value() : Value(text));
    return items;
}

static Value split(const Call& call)
{
    const Value value = call.objectValue();
    if (value.isText())
        return toList(Pattern(call.captures[2]).split(value.text()));
    Trace::log("ExpressionResolver.resolve() - failed to resolve \"", call.object(),
               "\" to get the item to split");
    return {};
}

// Gives the whole match and then its groups: "12cm" with /(\d+)(cm)/ gives 12cm, 12 and cm. No
// match gives an empty list, but an object that is no text gives a none value.
static Value matchPattern(const Call& call)
{
    const Value value = call.objectValue();
    if (!value.isText())
        return {};
    const auto match = Pattern(call.captures[2]).match(value.text());
    return toList(match ? match->captures : QStringList());
}

// Different positions of the list, in the order drawn.
static ValueList chooseSeveral(values::Random& random, ValueList items, int count)
{
    if (count > static_cast<int>(items.size())) {
        Trace::log("ExpressionResolver.chooseRandomItemsFromArray() - I was asked to choose ", count,
                   " item(s), but the array length is only ", qint64(items.size()));
        return {};
    }
    ValueList chosen;
    // The drawn slot is refilled with the last item still in play and the range shrinks by one, so
    // no position comes up twice. From a, b, c, d, drawing position 1 gives b and leaves a, d, c.
    // The list came by value, so the caller's order is untouched.
    for (int remaining = static_cast<int>(items.size()); count > 0; --count, --remaining) {
        const int position = random.below(remaining);
        chosen.push_back(items[position]);
        items[position] = items[remaining - 1];
    }
    return chosen;
}

// On a filled list, x.choose gives one item itself, while x.choose(1) gives a list of one.
static Value choose(const Call& call)
{
    const Value value = call.objectValue();
    const SharedList list = value.list();
    if (value.isNone()) {
        Trace::log("ExpressionResolver.resolve() - failed to resolve \"", call.object(),
                   "\" to get the array to choose random values");
        return ValueList();
    }
    if (!list) {
        Trace::log("ExpressionResolver.resolve() - the expression \"", call.object(),
                   "\" did not resolve to an array; its type is actually ", value.typeName());
        return {};
    }
    if (!call.captures[2].isEmpty())
        return chooseSeveral(call.question.random, *list,
                             call.question.resolver.resolveToIntValue(call.captures[2]));
    if (!list->empty())
        return (*list)[call.question.random.below(static_cast<int>(list->size()))];
    Trace::log("ExpressionResolver.resolve() - the array \"", call.object(),
               "\" from which we are attempting to select a single item is empty");
    return {};
}

// What a method gives for a variable that holds no list; the marker shows on the page.
static Value noList(const Call& call, const char* method, const char* marker)
{
    const Value value = call.variable();
    Trace::log("ExpressionResolver.resolve() - ignoring ", method, " on ", call.object(), " of type ",
               value.typeName());
    Trace::log("   ", call.object(), " = ", value);
    return QString(u"* NON-ARRAY "_s + QLatin1String(marker) + u" ON "_s + call.object() + u" *"_s);
}

// Each item's text is resolved once more before it is added, so items may be names of values. A
// null result is written as "null".
static Value join(const Call& call)
{
    // The length is checked before each item, so the last one added may carry the text past this
    // limit.
    constexpr qsizetype longest = 1'000'000;
    const SharedList list = call.variable().list();
    if (!list)
        return noList(call, "join", "JOIN");
    const QString separator = call.captures[3] == "\\n"_L1 ? u"\n"_s : call.captures[3];
    QString text = u""_s;
    for (size_t i = 0; i < list->size() && text.size() < longest; ++i) {
        const QString item = call.question.resolver.resolveToValue((*list)[i].toText()).text();
        text += (i ? separator : QString()) + (item.isNull() ? u"null"_s : item);
    }
    return text;
}

// The pattern has no end anchor: "3 apples" passes because it begins with a number, and sort() has
// to cope with that.
static bool isNumeric(const Value& value)
{
    static const Pattern number("^\\s*\\-?\\d+(\\.?\\d+)?");
    return value.as<double>() || (value.isText() && number.matches(value.text()));
}

// One item that is not numeric makes the whole list sort as text, where "10" comes before "9".
// That path reorders the list in place and returns it; the numeric path returns a new list of
// numbers and leaves the old one alone.
static Value sort(const Call& call)
{
    const SharedList list = call.variable().list();
    if (!list)
        return noList(call, "sort()", "SORT");
    if (!std::all_of(list->begin(), list->end(), isNumeric)) {
        std::stable_sort(list->begin(), list->end(), [](const Value& left, const Value& right) {
            return left.toText() < right.toText();
        });
        return list;
    }
    std::vector<double> sorted;
    for (const Value& item : *list)
        sorted.push_back(item.as<double>() ? *item.as<double>() : numbers::fromText(item.text()));
    // Texts such as "3 apples" are no numbers and go to the end.
    const auto middle =
        std::partition(sorted.begin(), sorted.end(), [](double number) { return !std::isnan(number); });
    // NaN compares false with everything, which breaks the ordering std::sort relies on, so only
    // the part before it is sorted.
    std::sort(sorted.begin(), middle);
    return ValueList(sorted.begin(), sorted.end());
}

// Reverses in place and returns that same list, not a copy.
static Value reverse(const Call& call)
{
    const SharedList list = call.variable().list();
    if (!list)
        return noList(call, "reverse()", "REVERSE");
    std::reverse(list->begin(), list->end());
    return list;
}

// A calculation goes to the resolver, as evaluate() would match this same form again. Lists give a
// number, texts their count of UTF-16 units as text, and anything else 0.
static Value length(const Call& call)
{
    // In 10-list.length it is the list that has a length.
    if (Resolver::isCalculation(call.object()))
        return call.question.resolver.resolveToValue(call.object() + u".length"_s);
    const Value value = call.objectValue();
    if (const SharedList list = value.list())
        return static_cast<double>(list->size());
    if (value.isText())
        return QString::number(value.text().size());
    Trace::log("addAssignment() - returning zero for \"", call.expression, "\" because \"", call.object(),
               "\" is not an Array; it has type ", value.typeName());
    return 0;
}

// The property name is used as written, whereas mapTo() and sum() resolve theirs.
static Value invert(const Call& call)
{
    return invertProperty(call.objectValue(), call.object(), call.captures[2]);
}

// Gives a null list after tracing, which the callers turn into a none value.
static SharedList listFor(const Call& call, const char* method)
{
    const SharedList list = call.objectValue().list();
    if (!list)
        Trace::log("ExpressionResolver.resolve() - symbol \"", call.object(), "\" referenced in a ", method,
                   " call does not resolve to an Array");
    return list;
}

static Value mapTo(const Call& call)
{
    const SharedList list = listFor(call, "mapTo()");
    return list ? propertiesOf(call.question, *list, call.argument().text()) : Value();
}

// The name ends at the first comma. The wanted value keeps its type, because the comparison
// depends on it.
static Value itemsWithPropertyValue(const Call& call)
{
    const SharedList list = listFor(call, "itemsWithPropertyValue()");
    return list ? itemsWith(call.question, *list, call.argument().text(), call.argument(3)) : Value();
}

static Value sum(const Call& call)
{
    const SharedList list = listFor(call, "count()");
    return list ? sumOfProperty(*list, call.argument().text()) : Value();
}

// The table's pattern only picks this case. The bounds are read again by rangeIn(), so both
// patterns have to accept the same texts.
static Value range(const Call& call)
{
    const auto found = rangeIn(call.expression);
    return found ? Value(*found) : Value();
}

Value evaluate(QuestionState& question, const QString& expression)
{
    struct Form
    {
        const char* sign; // stands in every expression of this form
        Pattern pattern;
        Value (*apply)(const Call&);
        const char* category = "assignments"; // of the trace
    };
    // Method patterns are anchored at the end, so the last method of a chain is taken:
    // "x.split(/,/).choose(2)" fails the .split form and reaches .choose with "x.split(/,/)" as
    // its object.
    static const Form forms[] = {
        {"..", Pattern("^(\\(){0,1}\\s*([^\\.]+)\\s*((\\.){2,3})\\s*([^\\)]+)\\s*(\\)){0,1}$"), range},
        {".lowerCase", Pattern("^(.*)\\.lowerCase\\s*\\(\\s*\\)$"), lowerCase},
        {".upperCase", Pattern("^(.*)\\.upperCase\\s*\\(\\s*\\)$"), upperCase},
        {".capitalised", Pattern("^(.*)\\.capitalised\\s*\\(\\s*\\)$"), capitalised},
        {".indexOf", Pattern("^(.*)\\.indexOf\\s*\\(\\s*(.*)\\s*\\)$"), indexOf},
        {"[", Pattern("^\\[(.*)\\]$"), listLiteral},
        {".split", Pattern("^(.*)\\.split\\s*\\(\\s*\\/(.*)\\/\\s*\\)$"), split, "splits"},
        {".choose", Pattern("^(.*)\\.choose\\s*(?:\\(\\s*(.*)\\s*\\))?$"), choose, "choices"},
        {".match", Pattern("^(.*)\\.match\\s*\\(\\s*\\/(.*)\\/\\s*\\)$"), matchPattern, "matches"},
        {".join", Pattern("^(.*)\\.join\\s*\\(\\s*(['\"])(.*)\\2\\s*\\)$"), join, "joins"},
        {".sort", Pattern("^(.*)\\.sort\\s*\\(\\s*\\)$"), sort, "sorts"},
        {".reverse", Pattern("^(.*)\\.reverse\\s*\\(\\s*\\)$"), reverse, "reverses"},
        {".length", Pattern("^(.*)\\.length\\s*(\\(\\s*\\))?$"), length},
        {".invert", Pattern("^(.*)\\.invert\\s*\\(\\s*(.*)\\s*\\)$"), invert},
        {".mapTo", Pattern("^(.*)\\.mapTo\\s*\\(\\s*(.*)\\s*\\)$"), mapTo},
        {".itemsWithPropertyValue",
         Pattern("^(.*)\\.itemsWithPropertyValue\\s*\\(\\s*([^,]*)\\s*\\,(.*)\\)$"), itemsWithPropertyValue},
        {".sum", Pattern("^(.*)\\.sum\\s*\\(\\s*(.*)\\s*\\)$"), sum},
    };
    for (const Form& form : forms) {
        // This cheap search rules a form out before its pattern is tried, so a sign must be text
        // that the pattern itself requires.
        if (!expression.contains(QLatin1String(form.sign)))
            continue;
        if (const auto match = form.pattern.match(expression)) {
            // A none value from the handler is final too; later forms and the resolver are not
            // tried.
            const Value value = form.apply({question, expression, match->captures});
            if (Trace::isOn(form.category))
                Trace::log("ExpressionResolver.resolve() - ", expression, " = \"", value, "\"");
            return value;
        }
    }
    const Value value = question.resolver.resolveToValue(expression);
    if (Trace::isOn("resolution"))
        Trace::log("ExpressionResolver.resolve() - ", expression, " = \"", value, "\"");
    return value;
}

} // namespace model
