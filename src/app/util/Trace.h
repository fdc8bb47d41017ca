#pragma once

#include <QString>

// Notes for developers. Switched off in every build until someone debugging turns it on.
namespace app::Trace {

inline bool traceEnable = false;

void log(const QString& message = {});

} // namespace app::Trace
