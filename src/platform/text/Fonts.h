#pragma once

#include <QFont>

// The one place that names font families. Styles and activity files ask for "Arial" or "Times New Roman";
// what the system would take in their stead differs from device to device, so the stand-in is fixed here.
namespace text {

// The family that is drawn for the family asked for; an empty name gives the default one.
QString family(const QString& asked);

// A font for labels and fields, whose sizes are whole pixels. Fractional sizes need a Run.
QFont font(const QString& family, int pixelSize, bool bold = false, bool italic = false);

} // namespace text
