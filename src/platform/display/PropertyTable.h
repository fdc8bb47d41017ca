#pragma once

#include <QColor>
#include <QHash>
#include <QStringList>
#include <QVariant>
#include <functional>
#include <optional>

namespace display {

class DisplayObject;

// Reads a loosely typed value, usually a text of an activity file, as the type a setter takes. Numbers may be
// written in decimal or as 0xRRGGBB; yes and no as "true" and "false". None when it cannot be read so.
template <typename T>
std::optional<T> readAs(const QVariant& value);
template <>
std::optional<double> readAs(const QVariant& value);
template <>
std::optional<int> readAs(const QVariant& value);
template <>
std::optional<uint> readAs(const QVariant& value);
template <>
std::optional<bool> readAs(const QVariant& value);
template <>
std::optional<QString> readAs(const QVariant& value);
template <>
std::optional<QColor> readAs(const QVariant& value);
template <>
std::optional<QVariant> readAs(const QVariant& value);
template <>
std::optional<QStringList> readAs(const QVariant& value);
template <>
std::optional<QVariantList> readAs(const QVariant& value);

// The names under which files may set, read and call things on objects of one class. A name that is not in
// the table reaches nothing, least of all Qt's meta-object. A class's table starts from that of its base:
//
//     static const PropertyTable table = PropertyTable(Component::baseProperties())
//         .property("hour", &Clock::hour, &Clock::setHour)
//         .operation("resetClockScale", &Clock::resetClockScale);
class PropertyTable
{
public:
    PropertyTable() = default;

    template <typename Class, typename Value, typename Taken, typename Result>
    PropertyTable& property(const QString& name, Value (Class::*read)() const, Result (Class::*write)(Taken));
    // Can be read but not set.
    template <typename Class, typename Value>
    PropertyTable& getter(const QString& name, Value (Class::*read)() const);
    // Can be set but not read.
    template <typename Class, typename Taken, typename Result>
    PropertyTable& setter(const QString& name, Result (Class::*write)(Taken));
    // A member that only has to be kept until it is used.
    template <typename Class, typename Value>
    PropertyTable& field(const QString& name, Value Class::*member);
    // Operations take no argument or one.
    template <typename Class, typename Result>
    PropertyTable& operation(const QString& name, Result (Class::*function)());
    template <typename Class, typename Taken, typename Result>
    PropertyTable& operation(const QString& name, Result (Class::*function)(Taken));

    bool has(const QString& name) const { return m_setters.contains(name) || m_getters.contains(name); }
    bool hasOperation(const QString& name) const { return m_operations.contains(name); }
    QStringList names() const { return m_setters.keys(); }

    // These trace and report false (or an invalid value) when the name or the value is not accepted.
    bool set(DisplayObject& object, const QString& name, const QVariant& value) const;
    QVariant get(const DisplayObject& object, const QString& name) const;
    bool call(DisplayObject& object, const QString& name, const QVariant& argument = {}) const;

private:
    using Setter = std::function<bool(DisplayObject&, const QVariant&)>;
    using Getter = std::function<QVariant(const DisplayObject&)>;

    template <typename Class, typename Taken, typename Result>
    static Setter setterFor(Result (Class::*write)(Taken));

    QHash<QString, Setter> m_setters;
    QHash<QString, Getter> m_getters;
    QHash<QString, Setter> m_operations;
};

template <typename Class, typename Taken, typename Result>
PropertyTable::Setter PropertyTable::setterFor(Result (Class::*write)(Taken))
{
    return [write](DisplayObject& object, const QVariant& value) {
        const auto taken = readAs<std::remove_cvref_t<Taken>>(value);
        auto* target = dynamic_cast<Class*>(&object);
        if (!taken || !target)
            return false;
        (target->*write)(*taken);
        return true;
    };
}

template <typename Class, typename Value, typename Taken, typename Result>
PropertyTable& PropertyTable::property(const QString& name, Value (Class::*read)() const,
                                       Result (Class::*write)(Taken))
{
    return getter(name, read).setter(name, write);
}

template <typename Class, typename Value>
PropertyTable& PropertyTable::getter(const QString& name, Value (Class::*read)() const)
{
    m_getters[name] = [read](const DisplayObject& object) {
        const auto* target = dynamic_cast<const Class*>(&object);
        return target ? QVariant::fromValue(std::remove_cvref_t<Value>((target->*read)())) : QVariant();
    };
    return *this;
}

template <typename Class, typename Taken, typename Result>
PropertyTable& PropertyTable::setter(const QString& name, Result (Class::*write)(Taken))
{
    m_setters[name] = setterFor(write);
    return *this;
}

template <typename Class, typename Value>
PropertyTable& PropertyTable::field(const QString& name, Value Class::*member)
{
    if constexpr (std::is_constructible_v<QVariant, Value>) {
        m_getters[name] = [member](const DisplayObject& object) {
            const auto* target = dynamic_cast<const Class*>(&object);
            return target ? QVariant(target->*member) : QVariant();
        };
    }
    m_setters[name] = [member](DisplayObject& object, const QVariant& value) {
        auto* target = dynamic_cast<Class*>(&object);
        const auto taken = readAs<Value>(value);
        if (target && taken)
            target->*member = *taken;
        return target && taken;
    };
    return *this;
}

template <typename Class, typename Taken, typename Result>
PropertyTable& PropertyTable::operation(const QString& name, Result (Class::*function)(Taken))
{
    m_operations[name] = setterFor(function);
    return *this;
}

template <typename Class, typename Result>
PropertyTable& PropertyTable::operation(const QString& name, Result (Class::*function)())
{
    m_operations[name] = [function](DisplayObject& object, const QVariant&) {
        auto* target = dynamic_cast<Class*>(&object);
        if (target)
            (target->*function)();
        return target != nullptr;
    };
    return *this;
}

} // namespace display
