#pragma once

#include "app/communication/util/ActionType.h"

#include <functional>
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

// What the bus calls.
class Handler
{
public:
    // For actions named at run time: takes the argument list, or has parameters of its own. Those that the
    // list does not fill are false, 0, none or empty; more arguments than parameters is a failure.
    template <typename Type, typename Base, typename Result, typename... Parameters>
    Handler(Type* object, Result (Base::*method)(Parameters...))
        : m_identity(identityOf(method))
        , m_call([object, method](const QVariantList& arguments) {
            const auto bound = [&](auto&&... given) {
                (object->*method)(std::forward<decltype(given)>(given)...);
            };
            if constexpr (std::is_same_v<void(std::decay_t<Parameters>...), void(QVariantList)>)
                bound(arguments);
            else
                ActionType<void(Optional<std::decay_t<Parameters>>...)>::template spread<Parameters...>(
                    bound, arguments);
        })
    {
    }

    // For an action whose type tells what it carries.
    template <typename Signature, typename Type, typename Base, typename Result, typename... Parameters>
    Handler(const ActionType<Signature>&, Type* object, Result (Base::*method)(Parameters...))
        : m_identity(identityOf(method))
        , m_call([object, method](const QVariantList& arguments) {
            const auto bound = [&](auto&&... given) {
                (object->*method)(std::forward<decltype(given)>(given)...);
            };
            ActionType<Signature>::template spread<Parameters...>(bound, arguments);
        })
    {
    }

    // Two functions of the same type, that is from the same place in the code, count as the same handler.
    Handler(std::invocable<const QVariantList&> auto function)
        : m_identity(typeid(function).name())
        , m_call(std::move(function))
    {
    }

    // For what needs none of the arguments.
    Handler(std::invocable auto function)
        : m_identity(typeid(function).name())
        , m_call([function = std::move(function)](const QVariantList&) { function(); })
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

    QByteArray m_identity;
    std::function<void(const QVariantList&)> m_call;
};

} // namespace app
