/*
 * Runs lists of actions in order as one ActionRun, and gives actions without an undo() of their
 * own a trace line instead.
 */
#include "model/actions/BaseAction.h"

#include "model/language/Trace.h"

namespace model {

void BaseAction::undo()
{
    Trace::log("BaseAction.undo() - you need to add an action-specific undo() method to ", name());
}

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
