#pragma once

#include "platform/display/PropertyTable.h"

namespace widgets {

// What the properties of widgets take of activity files. Nothing is refused: what is missing or makes no
// sense reads as nothing.

// A whole number; fractions are cut off, and a text that is no number gives 0.
struct Whole
{
    int value = 0;
    operator int() const { return value; }
};

// On for anything but an empty text and the number 0, "false" included. For a text that must be "true" there
// is render::Flag.
struct Given
{
    bool isOn = false;
    operator bool() const { return isOn; }
};

// Texts separated by commas. Places past the end hold nothing.
class Texts : public QStringList
{
public:
    using QStringList::QStringList;
    explicit Texts(const QString& text);

    QString text(qsizetype place) const { return value(place); }
    // 0 for what is no number.
    double number(qsizetype place) const;
    // The same without its fraction.
    int whole(qsizetype place) const;
    // The entry is the place of a colour in a table; a wrong one gives the first colour.
    QColor colour(qsizetype place, const QList<QRgb>& table) const;
};

// Texts in the order of the numbers that they are.
QStringList sortedByNumber(QStringList texts);

// Start, start + increment … while they lie below the end. None where that would not lead to the end, and
// never more than can be told apart on a page.
QList<double> valuesBelow(double end, double start, double increment);

} // namespace widgets

template <>
std::optional<widgets::Whole> display::readAs(const QVariant& value);
template <>
std::optional<widgets::Given> display::readAs(const QVariant& value);
template <>
std::optional<widgets::Texts> display::readAs(const QVariant& value);
