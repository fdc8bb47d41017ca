#pragma once

#include "app/communication/util/Arguments.h"

namespace app {

// An argument that may be left out, and its value then.
template <auto Value>
struct Default
{
};
// An argument that may be left out, and is none or empty then.
template <typename Type>
struct Optional
{
};

template <typename Parameter>
struct ActionParameter
{
    using Type = Parameter;
    static constexpr bool isRequired = true;
    static Type unset() { return {}; }
};
template <auto Value>
struct ActionParameter<Default<Value>>
{
    using Type = std::decay_t<decltype(Value)>;
    static constexpr bool isRequired = false;
    static Type unset() { return Value; }
};
template <typename Parameter>
struct ActionParameter<Optional<Parameter>> : ActionParameter<Parameter>
{
    static constexpr bool isRequired = false;
};

template <typename Signature>
class ActionType;

// An action: its name on the bus, and what it carries. Everything is in the type, so that the compiler checks
// those who run the action and those who handle it:
//
//     inline constexpr ActionType<void(Default<true> animated)> HIDE_HEADER{"HIDE_HEADER"};
//
// A handler may take fewer arguments than the action carries, leaving out the last ones.
template <typename... Parameters>
class ActionType<void(Parameters...)>
{
public:
    static constexpr size_t required = (size_t(0) + ... + size_t(ActionParameter<Parameters>::isRequired));

    constexpr explicit ActionType(const char* name)
        : m_name(name)
    {
    }

    // For what names actions at run time: the buttons of a message, a remote answer.
    QString name() const { return QString::fromLatin1(m_name); }

    template <typename... Arguments>
    QVariantList arguments(const Arguments&... given) const
    {
        static_assert(sizeof...(Arguments) <= sizeof...(Parameters), "The action carries fewer arguments.");
        static_assert(sizeof...(Arguments) >= required, "The action needs more arguments.");
        return pack(std::index_sequence_for<Arguments...>(), given...);
    }

    // Calls with as many arguments as the function takes.
    template <typename... Taken, typename Function>
    static void spread(const Function& function, const QVariantList& arguments)
    {
        static_assert(sizeof...(Taken) <= sizeof...(Parameters), "The action carries fewer arguments.");
        if (arguments.size() > qsizetype(sizeof...(Parameters)))
            throw std::invalid_argument("The action carries fewer arguments than it was given.");
        spreadOver<Taken...>(function, arguments, std::index_sequence_for<Taken...>());
    }

private:
    template <size_t Index>
    using Parameter = ActionParameter<std::tuple_element_t<Index, std::tuple<Parameters...>>>;

    // Numbers may widen; flags are nothing but flags.
    template <typename Type, typename Given>
    static QVariant one(const Given& value)
    {
        static_assert(std::is_convertible_v<const Given&, Type>, "An argument has the wrong type.");
        static_assert(std::is_same_v<Type, bool> == std::is_same_v<Given, bool> ||
                          std::is_same_v<Type, QVariant>,
                      "A flag is needed where none is, or the other way round.");
        static_assert(!std::is_floating_point_v<Given> || !std::is_integral_v<Type>,
                      "A whole number is needed.");
        return toArgument<Type>(value);
    }

    template <size_t... Index, typename... Arguments>
    static QVariantList pack(std::index_sequence<Index...>, const Arguments&... given)
    {
        return {one<typename Parameter<Index>::Type>(given)...};
    }

    template <typename... Taken, typename Function, size_t... Index>
    static void spreadOver(const Function& function, [[maybe_unused]] const QVariantList& arguments,
                           std::index_sequence<Index...>)
    {
        static_assert((std::is_same_v<std::decay_t<Taken>, typename Parameter<Index>::Type> && ...),
                      "The handler takes other types than the action carries.");
        function(fromArgument(arguments.value(Index), Parameter<Index>::unset())...);
    }

    const char* m_name;
};

} // namespace app
