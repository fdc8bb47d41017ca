#pragma once

#include <QString>

namespace model {

class Parser;

// A page as an author can read it: its items by kind, its sections and handlers, and how its answers are
// split.
QString dumpPage(Parser& parser, int level, int subtype);

} // namespace model
