/*
 * Places scripts around a base and finds the extent of the whole. Both kinds of box calculate
 * their parts first, then set the origins in moveMyChildren, and only then call spanScripts, which
 * reads those origins. The base stays on the axis, with the lower script below it and the upper
 * one above.
 */
#include "plumeris/mathml/formula/ScriptBoxes.h"

#include "plumeris/mathml/formula/FencedBox.h"
#include "plumeris/mathml/formula/StrokedBoxes.h"

namespace formula {

namespace {

bool isFraction(const Box* box)
{
    return dynamic_cast<const FracBox*>(box);
}

// How far beside a base of this height the script's axis lies from the base's.
double sideDistance(const Box& script, double baseHeight)
{
    // Beside a base 30 high, a fraction lies 15 from the axis, another script 10.
    return isFraction(&script) ? baseHeight / 2 : baseHeight / 3;
}

} // namespace

// The plain pointers are taken before the parts are moved from. They own nothing and stay valid
// because parts keeps the boxes alive.
ScriptedBox::ScriptedBox(Part baseBox, Part subBox, Part expBox)
    : base(baseBox.get())
    , sub(subBox.get())
    , exp(expBox.get())
{
    parts.push_back(std::move(baseBox));
    if (exp)
        parts.push_back(std::move(expBox));
    if (sub)
        parts.push_back(std::move(subBox));
}

Style ScriptedBox::styleFor(const Box& part) const
{
    // Parts are told apart by address: the base keeps this style, while scripts become smaller and
    // bold.
    if (&part == base)
        return style;
    Style scriptStyle = style.smaller(steps);
    scriptStyle.fontweight = "bold";
    return scriptStyle;
}

void ScriptedBox::spanScripts()
{
    top = exp ? exp->origin.y() + exp->top : base->top;
    height = (sub ? sub->origin.y() + sub->bottom() : base->bottom()) - top;
}

// Tests the members, since the parameters have been moved from by now. With no script at all the
// cast gets null and steps stays 3.
SideScriptBox::SideScriptBox(Part baseBox, Part subBox, Part expBox)
    : ScriptedBox(std::move(baseBox), std::move(subBox), std::move(expBox))
{
    // With both scripts, the upper one decides.
    if (isFraction(exp ? exp : sub))
        steps = 5;
}

void SideScriptBox::calculate(const Setting& setting)
{
    for (const auto& part : parts)
        part->calculate(setting);

    const bool both = sub && exp;
    m_gap = both ? 0 : 1;
    double extra = both ? 0 : 1;
    // A lone upper script needs its own room: a base 20 wide and a script 8 wide make 31, or 29
    // from right to left, where the base also starts at 1. A fenced base draws the script closer.
    if (exp && !sub) {
        base->origin.setX(setting.rtl ? 1 : 0);
        extra = setting.rtl ? 1 : 3;
        if (dynamic_cast<const FencedBox*>(base))
            m_gap -= setting.rtl ? 1 : 2;
    }
    moveMyChildren();
    width = base->width + qMax(sub ? sub->width : 0, exp ? exp->width : 0) + extra;
    spanScripts();
}

void SideScriptBox::moveMyChildren()
{
    const double x = base->width + m_gap;
    if (sub)
        sub->origin = {x, sideDistance(*sub, base->height)};
    if (exp)
        exp->origin = {x, -sideDistance(*exp, base->height)};
}

// Call it after calculate, which would otherwise put the lower script back. If both scripts start
// at 20, with widths 10 below and 6 above, a distance of 5 makes them end at 25 and 26, so the
// width becomes 26.
void SideScriptBox::drawInSubscript(double distance)
{
    if (!sub || !exp)
        return;
    sub->origin.rx() -= distance;
    const auto end = [](const Box& box) { return box.origin.x() + box.left + box.width; };
    width = qMax(end(*sub), end(*exp)) - base->origin.x() - base->left;
}

LimitsBox::LimitsBox(Part baseBox, Part subBox, Part expBox)
    : ScriptedBox(std::move(baseBox), std::move(subBox), std::move(expBox))
{
    steps = 6;
}

void LimitsBox::calculate(const Setting& setting)
{
    // The widest part sets the width, which must be known before anything can be centred or
    // stretched to it.
    for (const auto& part : parts) {
        part->calculate(setting);
        width = qMax(width, part->width);
    }
    moveMyChildren();
    spanScripts();
    for (const auto& part : parts)
        part->stretchTo(width, setting);
}

void LimitsBox::moveMyChildren()
{
    // A base 30 high puts the script axes 18 above and below its own. In a width of 40, a part 10
    // wide starts at 15.
    const double distance = 0.6 * base->height;
    for (const auto& part : parts) {
        const double y = part.get() == base ? 0 : part.get() == sub ? distance : -distance;
        part->origin = {(width - part->width) / 2, y};
    }
}

} // namespace formula
