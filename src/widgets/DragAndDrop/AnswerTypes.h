#pragma once

#include "widgets/DragAndDrop/DDTypeDefault.h"

namespace widgets {

// The answer type of that name in activity files. An unknown one gives the default type, with a trace.
std::unique_ptr<DDTypeDefault> makeAnswerType(const QString& key, DragAndDrop& board);

} // namespace widgets
