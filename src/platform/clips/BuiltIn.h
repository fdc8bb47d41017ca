#pragma once

#include "platform/clips/Clip.h"

namespace clips {

// Opens a movie of the program's own artwork, which `project_artwork` has built in, and shows its symbol of
// the same name; without one, everything that it exports, each as a part. Another symbol can be asked for.
// Throws, and says which, when there is no such movie or symbol.
std::unique_ptr<Clip> builtIn(const QString& name);
std::unique_ptr<Clip> builtIn(const QString& name, const QString& symbol);

} // namespace clips
