/*
 * Converts loosely typed values to plain ones, with a fallback instead of an error. toInt goes
 * through toNumber, whose NaN for what is not a number becomes 0.
 */
#include "platform/amf/Value.h"

#include <cmath>
#include <limits>

namespace amf {

bool isNone(const QVariant& value)
{
    return !value.isValid() || value.metaType() == QMetaType::fromType<std::nullptr_t>();
}

// A fraction is cut; what is beyond 32 bits wraps, as the services' clients have always done.
int toInt(const QVariant& value)
{
    if (value.typeId() == QMetaType::Int)
        return value.toInt();
    const double number = toNumber(value);
    if (!std::isfinite(number))
        return 0;
    const double range = 4294967296.0;
    // fmod keeps the sign, so a negative rest is lifted into the range: -1.5 is cut to -1, becomes
    // 4294967295 and is cast to -1, while 4294967298 gives 2.
    double wrapped = std::fmod(std::trunc(number), range);
    if (wrapped < 0)
        wrapped += range;
    return static_cast<int>(static_cast<quint32>(wrapped));
}

double toNumber(const QVariant& value)
{
    bool isNumber = false;
    const double number = value.toDouble(&isNumber);
    return isNumber ? number : std::numeric_limits<double>::quiet_NaN();
}

QString toText(const QVariant& value)
{
    return isNone(value) ? QString() : value.toString();
}

QVariantList toList(const QVariant& value)
{
    // A Collection is unwrapped; a single value does not become a list of one.
    if (value.metaType() == QMetaType::fromType<Collection>())
        return value.value<Collection>().items;
    return value.typeId() == QMetaType::QVariantList ? value.toList() : QVariantList();
}

} // namespace amf
