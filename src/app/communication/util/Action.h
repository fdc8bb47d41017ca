#pragma once

#include "app/communication/util/Handler.h"

namespace app {

// One registration on the bus.
struct Action
{
    QString type; // the action's name
    Host host;
    Handler func;

    bool operator==(const Action&) const = default;
};

} // namespace app
