/*
 * Draws the line and ticks that the number lines share, keeps white ones readable with a shade,
 * and finds a tick again by its name.
 */
#include "widgets/NumberLine/TickLine.h"

#include "widgets/parts/Parts.h"

#include <cmath>

namespace widgets {

using display::DisplayObject;

int tickLine::spacing(double steps)
{
    const double points = (Length - 45) / steps;
    // 10 steps give 50 points after the fraction is dropped. 0 steps divide to infinity, which
    // becomes 0.
    return std::isfinite(points) ? int(bounded(points)) : 0;
}

void tickLine::begin(DisplayObject& widget, const QColor& colour)
{
    widget.clear();
    // The shades of the ticks lie between a line that has one and the line that is seen.
    if (colour == Qt::white)
        addShade(addArtwork(widget, "numberLine", "line"));
    clips::Clip& line = addArtwork(widget, "numberLine", "line");
    line.setName("NumberLine");
    line.setTint(colour);
}

clips::Clip& tickLine::addTick(DisplayObject& widget, double x, const QString& value, const QColor& colour)
{
    clips::Clip& tick = addArtwork(widget, "numberLine", "tick", {x, TickY});
    tick.setName("Tick" + value);
    tick.setTint(colour);
    if (colour == Qt::white) {
        addShade(tick);
        // Index 0 belongs to the shaded line that begin() drew first, so begin() has to come
        // before any white tick.
        widget.setIndexOf(tick, 1);
    }
    return tick;
}

DisplayObject* tickLine::tick(const DisplayObject& widget, const QString& value)
{
    return widget.child("Tick" + value);
}

} // namespace widgets
