#pragma once

#include "platform/display/PropertyTable.h"

namespace render {

class SubTypeOperations;

// The base of what a widget leaves its drawing and its answer to: the kinds of diagrams and the answer types
// of drag and drop. Activity files call its operations by name, as "[setTypeOfGraph;Parabola]".
class SubType
{
public:
    virtual ~SubType() = default;
    // Names that are not in it reach nothing.
    virtual const SubTypeOperations& operations() const;
};

// The operations of one class, each with one argument or none. A derived class's table starts from that of
// its base:
//
//     static const auto table = SubTypeOperations(DDTypeBoard::operations())
//         .operation("submission", &DDTypeTable::submission);
class SubTypeOperations
{
public:
    template <typename Class, typename Taken>
    SubTypeOperations& operation(const QString& name, void (Class::*function)(Taken))
    {
        m_operations[name] = [function](SubType& subType, const QString& argument) {
            if (const auto taken = display::readAs<std::remove_cvref_t<Taken>>(argument))
                (dynamic_cast<Class&>(subType).*function)(*taken);
        };
        return *this;
    }
    template <typename Class>
    SubTypeOperations& operation(const QString& name, void (Class::*function)())
    {
        m_operations[name] = [function](SubType& subType, const QString&) {
            (dynamic_cast<Class&>(subType).*function)();
        };
        return *this;
    }

    // Does nothing for a name that is not there.
    void call(SubType& subType, const QString& name, const QString& argument) const
    {
        if (const auto operation = m_operations.value(name))
            operation(subType, argument);
    }

private:
    QHash<QString, std::function<void(SubType&, const QString&)>> m_operations;
};

inline const SubTypeOperations& SubType::operations() const
{
    static const SubTypeOperations none;
    return none;
}

} // namespace render
