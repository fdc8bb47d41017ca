#pragma once

#include "platform/amf/Field.h"

#include <optional>
#include <stdexcept>

// How the arguments of an action travel: each as a loosely typed value in a list.
namespace app {

template <typename Type>
inline constexpr bool isOptional = false;
template <typename Type>
inline constexpr bool isOptional<std::optional<Type>> = true;

template <typename Type>
QVariant toArgument(const Type& value)
{
    if constexpr (isOptional<Type>)
        return value ? toArgument(*value) : amf::null();
    else if constexpr (requires { amf::toValue(value); })
        return amf::toValue(value);
    else
        return QVariant::fromValue(value);
}

template <typename Type>
inline constexpr bool isPointer = false;
template <typename Type>
inline constexpr bool isPointer<std::shared_ptr<Type>> = true;

// The value that a handler receives for one argument: what was sent, or the default where nothing was.
// Another type than the expected one is a failure, never a silent 0.
template <typename Type>
Type fromArgument(const QVariant& value, const Type& unset = {})
{
    if (amf::isNone(value))
        return unset;
    const auto require = [&](bool fits) {
        if (!fits)
            throw std::invalid_argument(std::string("An argument has the wrong type: ") +
                                        (value.typeName() ? value.typeName() : "unknown"));
    };
    const int type = value.typeId();
    const bool isNumber = type == QMetaType::Int || type == QMetaType::Double || type == QMetaType::UInt ||
                          type == QMetaType::LongLong || type == QMetaType::ULongLong;
    if constexpr (isOptional<Type>) {
        return fromArgument<typename Type::value_type>(value);
    } else if constexpr (std::is_same_v<Type, QVariant>) {
        return value;
    } else if constexpr (std::is_same_v<Type, bool>) {
        require(type == QMetaType::Bool);
        return value.toBool();
    } else if constexpr (std::is_arithmetic_v<Type>) {
        require(isNumber);
        return value.value<Type>();
    } else if constexpr (requires(Type & target) { amf::fromValue(value, target); }) {
        if constexpr (std::is_same_v<Type, QString>)
            require(type == QMetaType::QString || type == QMetaType::QByteArray);
        Type result{};
        amf::fromValue(value, result);
        if constexpr (isPointer<Type>)
            require(result != nullptr);
        return result;
    } else {
        require(value.canConvert<Type>());
        return value.value<Type>();
    }
}

} // namespace app
