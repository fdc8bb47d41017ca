#pragma once

#include "model/actions/BaseAction.h"
#include "model/language/Value.h"

#include <QHash>
#include <functional>

namespace model {

// A field's value as expressions see it; a null text is no value, and what is no value of the language is
// given as its text.
Value fieldValue(const QString& text);
Value fieldValue(const ActionList& actions);
template <typename Type>
Value fieldValue(const Type& field)
{
    if constexpr (std::is_constructible_v<Value, const Type&>) {
        return Value(field);
    } else if constexpr (requires { field.begin(); }) {
        ValueList items;
        for (const auto& item : field)
            items.push_back(fieldValue(item));
        return items;
    } else {
        return field.toText();
    }
}

// False for what expressions cannot change.
bool storeField(QString& field, const Value& value);
bool storeField(int& field, const Value& value);
bool storeField(bool& field, const Value& value);
template <typename Type>
bool storeField(Type&, const Value&)
{
    return false;
}

// The fields of one kind of page item, by the names under which expressions of a file read and invert them.
// A kind's table starts from that of its base:
//
//     static const auto table = ItemFields(DisplayItem::fields()).field("chars", &Input::chars);
class ItemFields
{
public:
    template <typename Item, typename Type>
    ItemFields& field(const char* name, Type Item::*member)
    {
        m_fields[QLatin1String(name)] = {
            [member](const DisplayItem& item) { return fieldValue(dynamic_cast<const Item&>(item).*member); },
            [member](DisplayItem& item, const Value& value) {
                return storeField(dynamic_cast<Item&>(item).*member, value);
            }};
        return *this;
    }
    template <typename Item, typename Type>
    ItemFields& field(const char* name, Type (Item::*read)() const)
    {
        m_fields[QLatin1String(name)] = {
            [read](const DisplayItem& item) { return fieldValue((dynamic_cast<const Item&>(item).*read)()); },
            [](DisplayItem&, const Value&) { return false; }};
        return *this;
    }

    bool has(const QString& name) const { return m_fields.contains(name); }
    Value get(const DisplayItem& item, const QString& name) const { return m_fields[name].get(item); }
    bool set(DisplayItem& item, const QString& name, const Value& value) const
    {
        return m_fields[name].set(item, value);
    }

private:
    struct Field
    {
        std::function<Value(const DisplayItem&)> get;
        std::function<bool(DisplayItem&, const Value&)> set;
    };
    QHash<QString, Field> m_fields;
};

} // namespace model
