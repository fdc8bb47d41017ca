/*
 * Reads the loose values of activity files as numbers, switches and lists, and gives 0, off or an
 * empty list where nothing usable is found. The readAs() specialisations at the end are what a
 * property table uses for these types, and they build on the same parsing as Texts.
 */
#include "widgets/parts/Parameters.h"

#include "platform/values/Numbers.h"

#include <cmath>

namespace widgets {

// No page shows more things of a kind than that.
constexpr qsizetype mostEntries = 500;

Texts::Texts(const QString& text)
{
    // Splitting an empty text would give a list with one empty entry.
    if (!text.isEmpty())
        append(text.split(',').mid(0, mostEntries));
}

double Texts::number(qsizetype place) const
{
    const double number = numbers::fromText(text(place));
    return std::isfinite(number) ? number : 0;
}

int Texts::whole(qsizetype place) const
{
    return numbers::toInt32(number(place));
}

QColor Texts::colour(qsizetype place, const QList<QRgb>& table) const
{
    const double index = number(place);
    // With three colours, 2 gives the last one, while 3 and -1 give the first.
    return QColor::fromRgb(table.value(index > 0 && index < double(table.size()) ? int(index) : 0));
}

QStringList sortedByNumber(QStringList texts)
{
    std::ranges::stable_sort(texts, {}, [](const QString& text) { return Texts(text).number(0); });
    return texts;
}

QList<double> valuesBelow(double end, double start, double increment)
{
    QList<double> values;
    // An increment too small to change the start, such as 1e-20 added to 1, would repeat one
    // value.
    if (!(increment > 0) || !std::isfinite(start) || start + increment == start)
        return values;
    // What a division leaves behind the point is no step.
    const double count = std::ceil((end - start) / increment - 1e-6);
    for (int step = 0; step < count && step < mostEntries; ++step)
        values.append(numbers::cleaned(start + step * increment));
    return values;
}

} // namespace widgets

using namespace widgets;

template <>
std::optional<Whole> display::readAs(const QVariant& value)
{
    return Whole{numbers::toInt32(numbers::fromText(display::readAs<QString>(value).value_or("")))};
}

template <>
std::optional<Given> display::readAs(const QVariant& value)
{
    if (value.typeId() == QMetaType::QVariantList)
        return readAs<Given>(*readAs<QString>(value));
    // Qt's toBool() would take the text "false" for off, so texts are judged by being empty.
    return Given{value.typeId() == QMetaType::QString ? !value.toString().isEmpty() : value.toBool()};
}

template <>
std::optional<Texts> display::readAs(const QVariant& value)
{
    return Texts(display::readAs<QString>(value).value_or(""));
}
