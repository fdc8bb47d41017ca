#pragma once

#include "plumeris/mathml/formula/Box.h"
#include "plumeris/mathml/formula/Document.h"

namespace formula {

// Makes one box for each element of the tree. An element that is not known becomes a row of its children;
// one that lacks a child it cannot do without, as a fraction its denominator, is an error.
Result<std::unique_ptr<Box>> loadBoxes(const Node& root, bool rtl);

} // namespace formula
