#pragma once

#include <QString>

namespace formula {

// Numbers from attributes. No page is larger than the numbers these give, so that a slip of the pen
// cannot ask for a drawing that no memory holds.
inline constexpr double LargestLength = 10'000;

// Not a number where the text is none; 0 where it is empty.
double realNumber(const QString& text);
// The fraction cut; 0 where the text is no number, as with a unit.
int wholeNumber(const QString& text);

} // namespace formula
