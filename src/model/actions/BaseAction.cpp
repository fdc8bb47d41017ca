#include "model/actions/BaseAction.h"

#include "model/language/Trace.h"

namespace model {

void executeAll(ActionList actions)
{
    const ActionRun run;
    for (const auto& action : actions) {
        if (Trace::isOn("actions"))
            Trace::log("executing ", action->toText());
        action->execute();
    }
}

} // namespace model
