#pragma once

#include <QString>
#include <memory>
#include <vector>

namespace model {

class DrawnObject;

// Something that a page does: at the start, on a tap, at submission, or as a step of its support page.
class BaseAction
{
public:
    virtual ~BaseAction() = default;

    virtual void execute() = 0;
    // What comes into sight by it; most only change what is there.
    virtual const DrawnObject* broughtOut() const { return nullptr; }
    // Whether something comes into sight or goes, and nothing else changes.
    virtual bool onlyShowsOrHides() const { return false; }
    // Whether each run goes on from the last one, as a counter does.
    virtual bool isCount() const { return false; }
    // Only support pages step back; what cannot be undone says so in the trace.
    virtual void undo();
    // Blocks and waiting lines only lead to actions; they are not undone themselves.
    virtual bool onlyLeadsToActions() const { return false; }

    // The class, for the trace.
    virtual QString name() const = 0;
    virtual QString toText() const { return name(); }
};

using ActionList = std::vector<std::shared_ptr<BaseAction>>;

// Runs the actions in order. Takes a copy of the list, since an action may add to the list it stands in.
void executeAll(ActionList actions);

// One run of actions from outside, as by a tap: whatever they run in their turn belongs to it.
class ActionRun
{
public:
    ActionRun()
    {
        if (s_depth++ == 0)
            ++s_number;
    }
    ~ActionRun() { --s_depth; }
    Q_DISABLE_COPY_MOVE(ActionRun)

    static quint64 number() { return s_number; }

private:
    static inline int s_depth = 0;
    static inline quint64 s_number = 0;
};

} // namespace model
