/*
 * Turns members of page items into language values and back; ItemFields picks the overload by the
 * member's type, and a stored value passes through its text form unless a flag is given as a flag.
 */
#include "model/page/ItemFields.h"

#include "platform/values/Numbers.h"

namespace model {

Value fieldValue(const QString& text)
{
    return text.isNull() ? Value() : Value(text);
}

Value fieldValue(const ActionList& actions)
{
    ValueList texts;
    for (const auto& action : actions)
        texts.emplace_back(action->toText());
    return texts;
}

bool storeField(QString& field, const Value& value)
{
    field = value.toText();
    return true;
}

bool storeField(int& field, const Value& value)
{
    field = numbers::toInt32(numbers::fromText(value.toText()));
    return true;
}

bool storeField(bool& field, const Value& value)
{
    const bool* flag = value.as<bool>();
    // What is no flag is read as a number: "2" sets the field, "0" clears it.
    field = flag ? *flag : numbers::fromText(value.toText()) > 0;
    return true;
}

} // namespace model
