/*
 * Turns the styles of a component into a box and paints it before the group's own drawing. The box
 * is read from the styles anew at each draw, so none is kept.
 */
#include "platform/controls/BorderBox.h"

#include <QPainter>

namespace controls {

// Scales the colour's own alpha instead of replacing it: 0.5 in the colour and 0.5 by style end at
// 0.25.
static QColor withAlpha(QColor colour, double alpha)
{
    colour.setAlphaF(colour.alphaF() * std::clamp(alpha, 0.0, 1.0));
    return colour;
}

style::Box boxOf(const Styled& styled)
{
    const QColor border = withAlpha(styled.styleColour("borderColor"), styled.styleNumber("borderAlpha", 1));
    const bool hasBorder = border.isValid() && styled.styleFlag("borderVisible", true);
    style::Box box;
    box.fill = withAlpha(styled.styleColour("backgroundColor"), styled.styleNumber("backgroundAlpha", 1));
    box.border = border;
    // Weight 0 means no border, for want of a valid colour as well as by borderVisible.
    box.borderWeight = hasBorder ? styled.styleNumber("borderWeight", 1) : 0;
    box.radius = styled.styleNumber("cornerRadius");
    return box;
}

// Group comes before Styled among the bases, so the Component passed on here is already built.
BorderBox::BorderBox(const QString& kind)
    : Styled(static_cast<Component&>(*this), kind)
{
}

void BorderBox::arrange(QSizeF size)
{
    Group::arrange(size);
    drawingChanged();
}

void BorderBox::draw(QPainter& painter)
{
    style::Picture(boxOf(*this)).draw(painter, drawingArea());
    Group::draw(painter);
}

const display::PropertyTable& BorderBox::baseProperties()
{
    static const auto table = display::PropertyTable(Group::baseProperties())
                                  .property("styleName", &BorderBox::styleName, &BorderBox::setStyleName);
    return table;
}

} // namespace controls
