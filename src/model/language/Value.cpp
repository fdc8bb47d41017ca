/*
 * Builds the values that names and expressions stand for and turns them into text, type names or
 * typed contents. Each constructor picks one alternative of the variant m_value, and the accessors
 * give an empty result when another one is held, so callers may ask first and test afterwards.
 * toText() visits the variant; for a list it uses the recursive appendItems(), which asks the
 * items for their texts in turn. Copies of a value that holds a list share that list.
 */
#include "model/language/Value.h"

#include "model/actions/Blocks.h"
#include "model/page/DisplayItem.h"
#include "platform/values/Numbers.h"

using namespace Qt::StringLiterals;

namespace model {

// Lists may hold each other over and over; no joined text grows beyond this.
static constexpr qsizetype longestText = 1'000'000;

// An empty text must stay a text; only "no value" is nothing.
Value::Value(const QString& text)
    : m_value(text.isNull() ? u""_s : text)
{
}

Value::Value(const char* text)
    : Value(QString::fromUtf8(text))
{
}

Value::Value(double number)
    : m_value(number)
{
}

// Kept as a double, the variant's only number type, so readers ask for as<double>() whichever
// constructor was used.
Value::Value(int number)
    : m_value(static_cast<double>(number))
{
}

Value::Value(bool flag)
    : m_value(flag)
{
}

Value::Value(SharedList list)
    : m_value(std::move(list))
{
}

Value::Value(ValueList items)
    : m_value(std::make_shared<ValueList>(std::move(items)))
{
}

Value::Value(Range range)
    : m_value(std::move(range))
{
}

Value::Value(ConstantString text)
    : m_value(std::move(text))
{
}

Value::Value(DisplayItem* item)
{
    // A null item leaves the value at "no value", so toText() may follow the stored pointer
    // without a test.
    if (item)
        m_value = item;
}

Value::Value(std::shared_ptr<DrawnObject> object)
{
    if (object)
        m_value = std::move(object);
}

Value::Value(const Subroutine* function)
    : m_value(function)
{
}

QString Value::text() const
{
    const auto* text = as<QString>();
    return text ? *text : QString();
}

SharedList Value::list() const
{
    const auto* list = as<SharedList>();
    return list ? *list : nullptr;
}

DisplayItem* Value::item() const
{
    const auto* item = as<DisplayItem*>();
    return item ? *item : nullptr;
}

// A list inside itself contributes nothing, as in ECMA-262.
static void appendItems(QString& text, const ValueList& list, std::vector<const ValueList*>& around)
{
    // The lists being joined at present are compared by address. A list met again inside itself
    // adds nothing, and neither does one inside 101 others.
    if (std::find(around.begin(), around.end(), &list) != around.end() || around.size() > 100)
        return;
    around.push_back(&list);
    bool first = true;
    for (const Value& item : list) {
        // Tested before each item, so the text can pass the limit by the last item added. Outer
        // lists stop as well, since they all write to the same text.
        if (text.size() > longestText)
            break;
        // The comma comes even when the item adds nothing, so places stay visible: a, no value and
        // b read "a,,b".
        if (!first)
            text += u',';
        first = false;
        if (const SharedList inner = item.list())
            appendItems(text, *inner, around);
        else if (!item.isNone())
            text += item.toText();
    }
    // Taken off again, so a list that stands twice side by side is written twice.
    around.pop_back();
}

QString Value::toText() const
{
    struct Reader
    {
        QString operator()(std::monostate) const { return u"null"_s; }
        QString operator()(const QString& text) const { return text; }
        QString operator()(double number) const { return numbers::toText(number); }
        QString operator()(bool flag) const { return flag ? u"true"_s : u"false"_s; }
        QString operator()(const SharedList& list) const
        {
            QString text = u""_s;
            std::vector<const ValueList*> around;
            appendItems(text, *list, around);
            return text;
        }
        QString operator()(const Range& range) const
        {
            return u"Range{first: "_s + range.first + u" last: "_s + range.last + u" inclusive: "_s +
                   (range.inclusive ? u"true}"_s : u"false}"_s);
        }
        QString operator()(const ConstantString& constant) const { return constant.text; }
        QString operator()(DisplayItem* item) const { return item->toText(); }
        QString operator()(const std::shared_ptr<DrawnObject>&) const { return u"DisplayObject"_s; }
        QString operator()(const Subroutine* function) const
        {
            return u"Subroutine "_s + function->name + u"()"_s;
        }
    };
    return std::visit(Reader(), m_value);
}

QString Value::typeName() const
{
    // The order must follow the alternatives of m_value, whose index picks the name: a double has
    // index 2 and gives "Number". A new alternative needs its name at the same place.
    static const char* const names[] = {"null",          "String",    "Number",         "Boolean",
                                        "Array",         "Range",     "ConstantString", "DisplayItem",
                                        "DisplayObject", "Subroutine"};
    return QString::fromLatin1(names[m_value.index()]);
}

} // namespace model
