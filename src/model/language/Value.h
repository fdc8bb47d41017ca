#pragma once

#include <QString>
#include <memory>
#include <variant>
#include <vector>

namespace model {

class DrawnObject;
struct DisplayItem;
struct Subroutine;
class Value;

// Lists are shared by reference: whoever holds a list sees what others put into it.
using ValueList = std::vector<Value>;
using SharedList = std::shared_ptr<ValueList>;

// first..last or first...last; the bounds are worked out when a loop runs.
struct Range
{
    QString first;
    QString last;
    bool inclusive = true;
};

// A quoted item of a list: it stands for itself and is never looked up as a name.
struct ConstantString
{
    QString text;
};

// What a name or an expression of an activity file can stand for.
class Value
{
public:
    Value() = default;
    // A text, even when it is a null QString.
    Value(const QString& text);
    Value(const char* text);
    Value(double number);
    Value(int number);
    Value(bool flag);
    Value(SharedList list);
    Value(ValueList items);
    Value(Range range);
    Value(ConstantString text);
    Value(DisplayItem* item);
    Value(std::shared_ptr<DrawnObject> object);
    Value(const Subroutine* function);

    bool isNone() const { return std::holds_alternative<std::monostate>(m_value); }
    bool isText() const { return std::holds_alternative<QString>(m_value); }
    // The text itself; null when the value is not a text. Numbers are mostly texts of digits.
    QString text() const;
    SharedList list() const;
    DisplayItem* item() const;
    template <typename Type>
    const Type* as() const
    {
        return std::get_if<Type>(&m_value);
    }

    // How the value reads when it is joined into a text; no value reads "null".
    QString toText() const;
    QString typeName() const;

private:
    std::variant<std::monostate, QString, double, bool, SharedList, Range, ConstantString, DisplayItem*,
                 std::shared_ptr<DrawnObject>, const Subroutine*>
        m_value;
};

} // namespace model
