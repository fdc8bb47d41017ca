/*
 * Keeps a component as large as the one object it holds. A written size passes through the base
 * class to the content, which is then aligned again and its middle taken as the new turning point.
 */
#include "render/components/CustomUIComponent.h"

namespace render {

CustomUIComponent::CustomUIComponent()
{
    keepOwnTouches();
}

void CustomUIComponent::hold(display::DisplayObject& content)
{
    add(content);
    contentResized();
}

void CustomUIComponent::turnAboutMiddle(Scaling scaling)
{
    m_scaling = scaling;
    contentResized();
}

double CustomUIComponent::width() const
{
    return content() ? content()->width() * std::abs(scaleX()) : Component::width();
}

double CustomUIComponent::height() const
{
    return content() ? content()->height() * std::abs(scaleY()) : Component::height();
}

void CustomUIComponent::setWidth(double width)
{
    // This comes first, since the content takes its width from boxSize() afterwards.
    Component::setWidth(width);
    if (content())
        content()->setWidth(boxSize().width());
    contentResized();
}

void CustomUIComponent::setHeight(double height)
{
    Component::setHeight(height);
    if (content())
        content()->setHeight(boxSize().height());
    contentResized();
}

void CustomUIComponent::align()
{
    content()->setPos(content()->pos() - content()->bounds().topLeft());
}

void CustomUIComponent::contentResized()
{
    // Versions of align() use the content unchecked, so an empty holder must stop here.
    if (!content())
        return;
    align();
    // Measured after align(), which moves the bounds.
    const QPointF middle = content()->bounds().center();
    if (m_scaling == Scaling::AboutMiddle)
        setPivot(middle);
    else if (m_scaling)
        setTurningPoint(middle);
}

} // namespace render
