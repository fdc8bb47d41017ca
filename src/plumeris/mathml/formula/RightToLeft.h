#pragma once

#include "plumeris/mathml/formula/Document.h"

namespace formula {

// Rewrites the document of a right-to-left formula where it asks for that: elements marked with the attribute
// "direction" are reversed, mirrored, or set downwards. The drawing as a whole is mirrored later.
void restructureTree(Node& node);

} // namespace formula
