#pragma once

#include "model/language/Value.h"

namespace model {

class QuestionState;

// Properties of page items by name. An item's own fields come first, then what its display object has. Texts
// in a list stand for the items or variables of that name.

ValueList propertiesOf(QuestionState& question, const ValueList& items, const QString& property);
ValueList itemsWith(QuestionState& question, const ValueList& items, const QString& property,
                    const Value& wanted);
// Numbers are added, true counts 1.
double sumOfProperty(const ValueList& items, const QString& property);
// Flips a yes or no, or 0 and 1, and gives the new value. The expression is named in the trace.
Value invertProperty(const Value& object, const QString& expression, const QString& property);

} // namespace model
