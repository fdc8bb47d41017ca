/*
 * Turns doubles into text and text into doubles, whatever the locale. toText() takes the shortest
 * digits from the standard library and places the point or exponent itself. The readers cut white
 * space first and hand a view to readDecimal() or readInteger(), which report through length how
 * many characters they took. fromText() demands that this covers everything, while the two leading
 * functions ignore the rest.
 */
#include "platform/values/Numbers.h"

#include <charconv>
#include <cmath>
#include <limits>

using namespace Qt::StringLiterals;

namespace numbers {

static constexpr double notANumber = std::numeric_limits<double>::quiet_NaN();
static constexpr double infinity = std::numeric_limits<double>::infinity();

bool isSpace(QChar character)
{
    const char16_t c = character.unicode();
    if (c < 0x80)
        return c == ' ' || (c >= '\t' && c <= '\r');
    return c == 0xA0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200A) || c == 0x2028 || c == 0x2029 ||
           c == 0x202F || c == 0x205F || c == 0x3000 || c == 0xFEFF;
}

static QStringView trimmedView(QStringView text)
{
    while (!text.isEmpty() && isSpace(text.front()))
        text = text.sliced(1);
    while (!text.isEmpty() && isSpace(text.back()))
        text.chop(1);
    return text;
}

QString trimmed(const QString& text)
{
    const QStringView rest = trimmedView(text);
    // When nothing was cut, the same string is returned and shares its data.
    return rest.size() == text.size() ? text : rest.toString();
}

QString toText(double number)
{
    if (std::isnan(number))
        return u"NaN"_s;
    if (std::isinf(number))
        return number > 0 ? u"Infinity"_s : u"-Infinity"_s;
    // -0 equals 0 as well, so it is written without a sign.
    if (number == 0)
        return u"0"_s;

    char buffer[40];
    // 1234.5 becomes "1.2345e+03" here, which gives the digits "12345" and the point 4. The sign
    // is left out and put back at the end.
    const auto end =
        std::to_chars(buffer, buffer + sizeof buffer, std::abs(number), std::chars_format::scientific).ptr;
    const QByteArray shortest(buffer, end - buffer);
    const qsizetype mark = shortest.indexOf('e');
    QString digits = QString::fromLatin1(shortest.left(mark)).remove(u'.');
    // The decimal point stands behind this many digits.
    const int point = shortest.mid(mark + 1).toInt() + 1;
    const int count = static_cast<int>(digits.size());

    // 1e21 has the point 22 and is written "1e+21"; 0.000001 has the point -5 and is still written
    // out, while 1e-7 has -6 and is not.
    if (point > 21 || point < -5) {
        if (count > 1)
            digits.insert(1, u'.');
        digits += (point > 0 ? u"e+"_s : u"e-"_s) + QString::number(std::abs(point - 1));
    } else if (point <= 0) {
        digits.prepend(u"0."_s + QString(-point, u'0'));
    } else if (point >= count) {
        digits += QString(point - count, u'0');
    } else {
        digits.insert(point, u'.');
    }
    return number < 0 ? u'-' + digits : digits;
}

double cleaned(double number)
{
    constexpr int sureDigits = 12; // of 17: 9.4 - 9.2 leaves 0.20000000000000107
    constexpr int lostDigits = 6;  // more than rounding alone takes off 1 / 3
    const double shorter = QString::number(number, 'g', sureDigits).toDouble();
    // 0.1 + 0.2 has 19 characters and shortens to "0.3": 3 + 6 is less than 19, so 0.3 is taken. 1
    // / 3 goes from 18 characters to 14, and 14 + 6 is not less than 18, so it stays.
    return toText(shorter).size() + lostDigits < toText(number).size() ? shorter : number;
}

static bool isDigit(QChar character)
{
    return character >= u'0' && character <= u'9';
}

static qsizetype skipDigits(QStringView text, qsizetype position)
{
    while (position < text.size() && isDigit(text[position]))
        ++position;
    return position;
}

// Reads a signed decimal number at the start and sets the length taken; length 0 when there is none.
static double readDecimal(QStringView text, qsizetype& length)
{
    length = 0;
    qsizetype position = !text.isEmpty() && (text[0] == u'-' || text[0] == u'+') ? 1 : 0;
    const bool negative = position && text[0] == u'-';
    if (text.sliced(position).startsWith(u"Infinity")) {
        length = position + 8;
        return negative ? -infinity : infinity;
    }
    const qsizetype start = position;
    position = skipDigits(text, position);
    qsizetype digits = position - start;
    if (position < text.size() && text[position] == u'.') {
        const qsizetype fraction = skipDigits(text, position + 1);
        digits += fraction - position - 1;
        // The point belongs to the number when a digit stands on either side: "5." and ".5" are
        // taken whole, "." alone is no number.
        if (digits)
            position = fraction;
    }
    if (!digits)
        return notANumber;
    if (position < text.size() && (text[position] == u'e' || text[position] == u'E')) {
        qsizetype exponent = position + 1;
        if (exponent < text.size() && (text[exponent] == u'-' || text[exponent] == u'+'))
            ++exponent;
        // An exponent without digits is left over, so "2e+" takes one character.
        if (const qsizetype end = skipDigits(text, exponent); end > exponent)
            position = end;
    }
    length = position;

    // The sign is kept out, since from_chars refuses a leading plus.
    const QByteArray plain = text.sliced(start, position - start).toLatin1();
    double number = 0;
    const auto result = std::from_chars(plain.data(), plain.data() + plain.size(), number);
    if (result.ec == std::errc::result_out_of_range) {
        // Too large or too close to 0; the sign of the exponent tells, or the plain digits do.
        const qsizetype mark = plain.toLower().indexOf('e');
        const bool tiny = mark >= 0 ? plain[mark + 1] == '-' : plain.startsWith('0') || plain.startsWith('.');
        // from_chars leaves the number untouched when it is out of range, so it is set here:
        // "1e400" gives infinity, "1e-400" gives 0.
        number = tiny ? 0 : infinity;
    }
    return negative ? -number : number;
}

static int digitValue(QChar character)
{
    const char16_t c = character.unicode();
    if (c >= '0' && c <= '9')
        return c - '0';
    if (c >= 'a' && c <= 'z')
        return c - 'a' + 10;
    if (c >= 'A' && c <= 'Z')
        return c - 'A' + 10;
    // Above the radixes 2 to 36, so any other character ends the number.
    return 99;
}

static double readInteger(QStringView text, int radix, qsizetype& length)
{
    length = 0;
    while (length < text.size() && digitValue(text[length]) < radix)
        ++length;
    // Long decimal numbers are rounded once this way; multiplying digit by digit would round at
    // many steps.
    if (radix == 10 && length > 0) {
        qsizetype used = 0;
        return readDecimal(text.first(length), used);
    }
    double number = 0;
    for (const QChar digit : text.first(length))
        number = number * radix + digitValue(digit);
    return length ? number : notANumber;
}

static int prefixRadix(QStringView text)
{
    if (text.size() < 2 || text[0] != u'0')
        return 0;
    switch (text[1].toLower().unicode()) {
    case 'x':
        return 16;
    case 'o':
        return 8;
    case 'b':
        return 2;
    default:
        return 0;
    }
}

double fromText(const QString& text)
{
    const QStringView plain = trimmedView(text);
    if (plain.isEmpty())
        return 0;
    qsizetype length = 0;
    if (const int radix = prefixRadix(plain)) {
        const double number = readInteger(plain.sliced(2), radix, length);
        // "0x" alone gives NaN too, because readInteger() finds no digit.
        return length == plain.size() - 2 ? number : notANumber;
    }
    const double number = readDecimal(plain, length);
    return length == plain.size() ? number : notANumber;
}

double leadingNumber(const QString& text)
{
    qsizetype length = 0;
    return readDecimal(trimmedView(text), length);
}

double leadingInteger(const QString& text, int radix)
{
    QStringView plain = trimmedView(text);
    const bool negative = plain.startsWith(u'-');
    if (negative || plain.startsWith(u'+'))
        plain = plain.sliced(1);
    // The prefix is looked for after the sign, so "-0x1A" gives -26.
    if ((radix == 0 || radix == 16) && prefixRadix(plain) == 16) {
        plain = plain.sliced(2);
        radix = 16;
    }
    qsizetype length = 0;
    const double number = readInteger(plain, radix ? radix : 10, length);
    return negative ? -number : number;
}

qint32 toInt32(double number)
{
    if (!std::isfinite(number))
        return 0;
    const double wrapped = std::fmod(std::trunc(number), 4294967296.0);
    // The way through qint64 keeps negative numbers defined, which a direct cast to unsigned would
    // not: 4294967295 and -1 both give -1.
    return static_cast<qint32>(static_cast<quint32>(static_cast<qint64>(wrapped)));
}

} // namespace numbers
