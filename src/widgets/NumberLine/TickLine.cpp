#include "widgets/NumberLine/TickLine.h"

#include "widgets/parts/Parts.h"

#include <cmath>

namespace widgets {

using display::DisplayObject;

int tickLine::spacing(double steps)
{
    const double points = (Length - 45) / steps;
    return std::isfinite(points) ? int(bounded(points)) : 0;
}

void tickLine::begin(DisplayObject& widget, const QColor& colour)
{
    widget.clear();
    if (colour == Qt::white)
        addBoard(widget, {-16, -36, Length + 32, 84});
    clips::Clip& line = addArtwork(widget, "numberLine", "line");
    line.setName("NumberLine");
    line.setTint(colour);
}

clips::Clip& tickLine::addTick(DisplayObject& widget, double x, const QString& value, const QColor& colour)
{
    clips::Clip& tick = addArtwork(widget, "numberLine", "tick", {x, TickY});
    tick.setName("Tick" + value);
    tick.setTint(colour);
    return tick;
}

DisplayObject* tickLine::tick(const DisplayObject& widget, const QString& value)
{
    return widget.child("Tick" + value);
}

} // namespace widgets
