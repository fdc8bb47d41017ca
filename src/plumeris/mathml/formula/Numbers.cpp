/*
 * Reads attribute texts as numbers held within LargestLength either way, which also keeps
 * wholeNumber's cast to int from overflowing.
 */
#include "plumeris/mathml/formula/Numbers.h"

#include <cmath>
#include <limits>

namespace formula {

double realNumber(const QString& text)
{
    const QString trimmed = text.trimmed();
    if (trimmed.isEmpty())
        return 0;
    bool isNumber = false;
    const double number = trimmed.toDouble(&isNumber);
    if (!isNumber || std::isnan(number))
        return std::numeric_limits<double>::quiet_NaN();
    return qBound(-LargestLength, number, LargestLength);
}

int wholeNumber(const QString& text)
{
    const double number = realNumber(text);
    // The cast cuts towards zero: "-2.7" gives -2, "12px" gives 0.
    return std::isnan(number) ? 0 : int(number);
}

} // namespace formula
