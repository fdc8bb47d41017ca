/*
 * Lets files and scripts reach objects by name with loosely typed values. set() and call() look
 * the name up and hand the value to the stored function, which reads it with readAs() where the
 * member takes one and then calls or sets the member; get() runs a stored getter. The readers lean
 * on one another: whole numbers and colours go through the reading as a double, and a list is read
 * as a number by way of its text. A name or value that is not accepted leaves a trace.
 */
#include "platform/display/PropertyTable.h"

#include "platform/display/DisplayObject.h"
#include "platform/values/Numbers.h"
#include "platform/values/Trace.h"

namespace display {

using values::Trace;

// Scripts also hand over lists: one of a single number is that number.
static bool isList(const QVariant& value)
{
    return value.typeId() == QMetaType::QVariantList;
}

template <>
std::optional<double> readAs(const QVariant& value)
{
    // A list always yields a text, so the dereference holds. [5] becomes "5" and reads as 5, while
    // [1, 2] becomes "1,2" and an empty list "", neither of which is a number.
    if (isList(value))
        return readAs<double>(*readAs<QString>(value));
    if (value.typeId() == QMetaType::QColor)
        return value.value<QColor>().rgb() & 0xFFFFFF;
    if (value.typeId() != QMetaType::QString) {
        bool isNumber = false;
        const double number = value.toDouble(&isNumber);
        return isNumber && std::isfinite(number) ? std::optional(number) : std::nullopt;
    }
    const QString text = value.toString().trimmed();
    bool isNumber = false;
    const double number = text.startsWith("0x", Qt::CaseInsensitive) || text.startsWith('#')
                              ? text.mid(text.startsWith('#') ? 1 : 2).toUInt(&isNumber, 16)
                              : text.toDouble(&isNumber);
    return isNumber && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

template <>
std::optional<int> readAs(const QVariant& value)
{
    const auto number = readAs<double>(value);
    // Allows 32 bits with either sign, so that colours with a high top byte pass: 4294967295
    // becomes -1 here, and the uint reader turns it back. Going through qint64 keeps the cast from
    // double in range; fractions are cut off, 2.9 to 2.
    if (!number || !(std::abs(*number) < 4294967296.0))
        return std::nullopt;
    return int(qint64(*number));
}

template <>
std::optional<uint> readAs(const QVariant& value)
{
    const auto number = readAs<int>(value);
    return number ? std::optional(uint(*number)) : std::nullopt;
}

template <>
std::optional<bool> readAs(const QVariant& value)
{
    if (isList(value))
        return readAs<bool>(*readAs<QString>(value));
    // Any other text reads as false rather than as none, so a setter is still called.
    if (value.typeId() == QMetaType::QString)
        return value.toString() == "true" || value.toString() == "1";
    return value.canConvert<bool>() ? std::optional(value.toBool()) : std::nullopt;
}

template <>
std::optional<QString> readAs(const QVariant& value)
{
    if (isList(value))
        return readAs<QStringList>(value)->join(',');
    if (value.typeId() == QMetaType::Double)
        return numbers::toText(value.toDouble());
    return value.canConvert<QString>() ? std::optional(value.toString()) : std::nullopt;
}

template <>
std::optional<QColor> readAs(const QVariant& value)
{
    if (value.typeId() == QMetaType::QColor)
        return value.value<QColor>();
    if (value.toString() == "transparent")
        return QColor(Qt::transparent);
    const auto number = readAs<uint>(value);
    // The top byte is dropped, so 0x80FF0000 gives an opaque red.
    return number ? std::optional(QColor::fromRgb(*number & 0xFFFFFF)) : std::nullopt;
}

template <>
std::optional<QVariant> readAs(const QVariant& value)
{
    return value;
}

template <>
std::optional<QStringList> readAs(const QVariant& value)
{
    if (value.typeId() != QMetaType::QVariantList)
        return value.canConvert<QStringList>() ? std::optional(value.toStringList()) : std::nullopt;
    QStringList texts;
    // An unreadable item becomes an empty text, which keeps the others in their places.
    for (const QVariant& item : value.toList())
        texts.append(readAs<QString>(item).value_or(QString()));
    return texts;
}

template <>
std::optional<QVariantList> readAs(const QVariant& value)
{
    return value.canConvert<QVariantList>() ? std::optional(value.toList()) : std::nullopt;
}

static QString nameOf(const DisplayObject& object)
{
    return object.name().isEmpty() ? object.metaObject()->className() : object.name();
}

// Finds the name and runs it; tells the trace why nothing happened.
static bool run(const auto& table, DisplayObject& object, const QString& name, const QVariant& value)
{
    const auto entry = table.find(name);
    if (entry == table.end()) {
        Trace::log(nameOf(object), " has no \"", name, "\"");
        return false;
    }
    if ((*entry)(object, value))
        return true;
    Trace::log(nameOf(object), " does not take \"", value.toString(), "\" as \"", name, "\"");
    return false;
}

bool PropertyTable::set(DisplayObject& object, const QString& name, const QVariant& value) const
{
    return run(m_setters, object, name, value);
}

bool PropertyTable::call(DisplayObject& object, const QString& name, const QVariant& argument) const
{
    return run(m_operations, object, name, argument);
}

QVariant PropertyTable::get(const DisplayObject& object, const QString& name) const
{
    // An unknown name gives an empty function, which tests as false.
    const auto getter = m_getters.value(name);
    if (!getter)
        Trace::log(nameOf(object), " has no readable \"", name, "\"");
    return getter ? getter(object) : QVariant();
}

} // namespace display
