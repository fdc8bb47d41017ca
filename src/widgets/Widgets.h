#pragma once

namespace widgets {

// Makes all question widgets known to the pages. Called once at the start of a program that shows questions.
void registerAll();

} // namespace widgets
