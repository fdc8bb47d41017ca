#pragma once

#include "model/page/DisplayItem.h"

namespace model {

class Resolver;

// The parts of a label or button: references separated by commas, each perhaps with its format, as in
// text[1], data[2]:mathml. The parameters "format" and "fontSize" hold for all parts.
QList<ButtonLabel> buildLabelList(Resolver& resolver, const QString& text, const DisplayItem& item);

// The values of several references, joined by blanks.
QString joinedAudioText(Resolver& resolver, const QString& references);

} // namespace model
