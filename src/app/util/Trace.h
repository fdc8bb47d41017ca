#pragma once

#include "platform/values/Trace.h"

namespace app {
using values::Trace;
}
