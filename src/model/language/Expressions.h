#pragma once

#include "model/language/Value.h"

#include <optional>

namespace model {

class QuestionState;

// The value of the right side of an assignment: ranges, lists, and the methods written after a value, such as
// x.split(/,/), x.choose(2) or x.sort(). Everything else is the Resolver's.
Value evaluate(QuestionState& question, const QString& expression);

// first..last or first...last, with or without parentheses around it.
std::optional<Range> rangeIn(const QString& text);

} // namespace model
