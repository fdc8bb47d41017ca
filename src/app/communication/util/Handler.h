#pragma once

#include "platform/amf/Field.h"

#include <functional>
#include <stdexcept>
#include <typeinfo>

namespace app {

class ComponentBaseClass;

// The object that registers handlers, known by its identity; its class appears in failure reports.
class Host
{
public:
    template <typename Type>
    Host(const Type* host)
        : m_address(addressOf(host))
        , m_type(&typeid(*host))
    {
    }

    QString className() const;
    bool operator==(const Host& other) const { return m_address == other.m_address; }

private:
    // A component is reached through its base too, whose address can differ.
    template <typename Type>
    static const void* addressOf(const Type* host)
    {
        if constexpr (std::is_base_of_v<ComponentBaseClass, Type>)
            return static_cast<const ComponentBaseClass*>(host);
        else
            return host;
    }

    const void* m_address;
    const std::type_info* m_type;
};

// What the bus calls. Made from a method that takes the argument list, or from one with parameters of its
// own: those the list does not fill are false, 0, none or empty; more arguments than parameters is a failure.
class Handler
{
public:
    template <typename Type, typename Base, typename Result, typename... Parameters>
    Handler(Type* object, Result (Base::*method)(Parameters...))
        : m_identity(identityOf(method))
        , m_call([object, method](const QVariantList& arguments) {
            const auto bound = [&](Parameters... parameters) {
                (object->*method)(std::forward<Parameters>(parameters)...);
            };
            callWith<Parameters...>(bound, arguments);
        })
    {
    }

    // Two functions of the same type, that is from the same place in the code, count as the same handler.
    Handler(std::invocable<const QVariantList&> auto function)
        : m_identity(typeid(function).name())
        , m_call(std::move(function))
    {
    }

    void operator()(const QVariantList& arguments) const { m_call(arguments); }
    bool operator==(const Handler& other) const { return m_identity == other.m_identity; }

private:
    template <typename Method>
    static QByteArray identityOf(Method method)
    {
        return typeid(Method).name() + QByteArray(reinterpret_cast<const char*>(&method), sizeof method);
    }

    template <typename... Parameters, typename Function>
    static void callWith(const Function& function, const QVariantList& arguments)
    {
        if constexpr ((std::is_same_v<std::decay_t<Parameters>, QVariantList> && ...) &&
                      sizeof...(Parameters) == 1) {
            function(arguments);
        } else {
            if (arguments.size() > qsizetype(sizeof...(Parameters)))
                throw std::invalid_argument("The handler takes fewer arguments than it was given.");
            spread<Parameters...>(function, arguments, std::index_sequence_for<Parameters...>());
        }
    }

    template <typename... Parameters, typename Function, size_t... Index>
    static void spread(const Function& function, [[maybe_unused]] const QVariantList& arguments,
                       std::index_sequence<Index...>)
    {
        function(argument<std::decay_t<Parameters>>(arguments.value(Index))...);
    }

    template <typename Type>
    static Type argument(const QVariant& value)
    {
        Type result{};
        if constexpr (requires { amf::fromValue(value, result); })
            amf::fromValue(value, result);
        else
            result = value.value<Type>();
        return result;
    }

    QByteArray m_identity;
    std::function<void(const QVariantList&)> m_call;
};

} // namespace app
