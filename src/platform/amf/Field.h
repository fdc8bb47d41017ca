#pragma once

#include "platform/amf/Value.h"

#include <concepts>

namespace amf {

class Record;

// One member of a record, seen as a loosely typed value.
class Field
{
public:
    virtual ~Field() = default;
    virtual QVariant value() const = 0;
    virtual void assign(const QVariant& value) const = 0;
};

// An ordered list that can be unset: unset it travels as null, otherwise as the gateway's list collection.
template <typename Item>
class List : public QList<Item>
{
public:
    List() = default;
    List(std::initializer_list<Item> items)
        : QList<Item>(items)
        , m_isSet(true)
    {
    }
    List(const QList<Item>& items)
        : QList<Item>(items)
        , m_isSet(true)
    {
    }
    bool isSet() const { return m_isSet || !this->isEmpty(); }

private:
    bool m_isSet = false;
};

// Conversions between the member types that records use and loosely typed values.
inline QVariant toValue(bool value)
{
    return value;
}
inline QVariant toValue(int value)
{
    return value;
}
inline QVariant toValue(double value)
{
    return value;
}
inline QVariant toValue(const QString& value)
{
    return value.isNull() ? null() : QVariant(value);
}
inline QVariant toValue(const QDateTime& value)
{
    return value.isValid() ? QVariant(value) : null();
}
inline QVariant toValue(const QVariantMap& value)
{
    return value;
}
inline QVariant toValue(const QVariantList& value)
{
    return value;
}
inline QVariant toValue(const QVariant& value)
{
    return value;
}

template <std::derived_from<Record> Type>
QVariant toValue(const std::shared_ptr<Type>& record)
{
    return record ? QVariant::fromValue(std::shared_ptr<Record>(record)) : null();
}

// Objects that are no records are carried as they are; they cannot be written.
template <typename Type>
QVariant toValue(const std::shared_ptr<Type>& object)
{
    return object ? QVariant::fromValue(object) : null();
}

template <typename Item>
QVariant toValue(const List<Item>& list)
{
    if (!list.isSet())
        return null();
    Collection collection;
    for (const Item& item : list)
        collection.items.append(toValue(item));
    return QVariant::fromValue(collection);
}

inline void fromValue(const QVariant& value, bool& target)
{
    target = value.toBool();
}
inline void fromValue(const QVariant& value, int& target)
{
    target = toInt(value);
}
inline void fromValue(const QVariant& value, double& target)
{
    target = toNumber(value);
}
inline void fromValue(const QVariant& value, QString& target)
{
    target = toText(value);
}
inline void fromValue(const QVariant& value, QDateTime& target)
{
    target = value.toDateTime();
}
inline void fromValue(const QVariant& value, QVariantMap& target)
{
    target = value.toMap();
}
inline void fromValue(const QVariant& value, QVariantList& target)
{
    target = toList(value);
}
inline void fromValue(const QVariant& value, QVariant& target)
{
    target = value;
}

// The record itself when it is of that type, otherwise nothing.
template <std::derived_from<Record> Type>
void fromValue(const QVariant& value, std::shared_ptr<Type>& target)
{
    target = std::dynamic_pointer_cast<Type>(value.value<std::shared_ptr<Record>>());
}

template <typename Type>
void fromValue(const QVariant& value, std::shared_ptr<Type>& target)
{
    target = value.value<std::shared_ptr<Type>>();
}

template <typename Item>
void fromValue(const QVariant& value, List<Item>& target)
{
    target = isNone(value) ? List<Item>() : List<Item>(QList<Item>());
    for (const QVariant& item : toList(value))
        fromValue(item, target.emplaceBack());
}

template <typename Member>
class FieldOf : public Field
{
public:
    explicit FieldOf(Member& member)
        : m_member(member)
    {
    }
    QVariant value() const override { return toValue(m_member); }
    void assign(const QVariant& value) const override { fromValue(value, m_member); }

private:
    Member& m_member;
};

// A value as the record or the list that the reader expects.
template <typename Type>
std::shared_ptr<Type> record(const QVariant& value)
{
    std::shared_ptr<Type> result;
    fromValue(value, result);
    return result;
}

} // namespace amf
