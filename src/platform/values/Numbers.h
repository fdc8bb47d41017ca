#pragma once

#include <QString>

// Numbers and texts by the rules of ECMA-262, for which the activity files and the service's data were
// written.
namespace numbers {

// White space as the language sees it, line ends and the byte order mark included.
bool isSpace(QChar character);
QString trimmed(const QString& text);

// 3, 0.5, 1e+21, NaN, Infinity: the shortest text that reads back as the same number.
QString toText(double number);

// What was meant by the result of a calculation: 0.1 + 0.2 is 0.3, and 0.3 / 0.1 is 3. What has no end, as
// 1 / 3, stays as it is.
double cleaned(double number);

// The whole text as a number: blank gives 0, anything left over gives NaN.
double fromText(const QString& text);
// The number at the start of the text; NaN when there is none.
double leadingNumber(const QString& text);
// The whole number at the start of the text. Radix 0 reads decimal, or hexadecimal after 0x; NaN when there
// is none.
double leadingInteger(const QString& text, int radix = 0);

// Cut towards zero and wrapped to 32 bits; NaN and the infinities give 0.
qint32 toInt32(double number);

} // namespace numbers
