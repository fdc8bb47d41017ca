#pragma once

#include "platform/values/Annunciator.h"

namespace app {
using values::Annunciator;
}
