#pragma once

#include "plumeris/mathml/formula/Box.h"

namespace formula {

// A base with an under or sub script, an over or super script, or both. The first part is the base.
class ScriptedBox : public Box
{
public:
    using Part = std::unique_ptr<Box>;
    // A script that is not there is null.
    ScriptedBox(Part baseBox, Part subBox, Part expBox);

protected:
    Style styleFor(const Box& part) const override;
    // From the top of what stands highest to the bottom of what is meant to stand lowest.
    void spanScripts();

    Box* base;
    Box* sub;
    Box* exp;
    int steps = 3; // how much smaller scripts are, in size indexes
};

// msub, msup and msubsup: scripts beside the base.
class SideScriptBox : public ScriptedBox
{
public:
    SideScriptBox(Part baseBox, Part subBox, Part expBox);
    void calculate(const Setting& setting) override;
    void moveMyChildren() override;
    // Of two scripts, moves the lower one towards the foot of a slanted base.
    void drawInSubscript(double distance);

private:
    double m_gap = 0; // between the base and its scripts
};

// munder, mover and munderover: scripts below and above, all centred. Stretchy operators span the whole
// width.
class LimitsBox : public ScriptedBox
{
public:
    LimitsBox(Part baseBox, Part subBox, Part expBox);
    void calculate(const Setting& setting) override;
    void moveMyChildren() override;
};

} // namespace formula
