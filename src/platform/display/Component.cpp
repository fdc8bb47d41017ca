/*
 * Holds a component's size as an unscaled box: setters and layouts divide the scale out, and
 * width(), height() and preferredSize() multiply it back in. A new box goes through setBox(),
 * which marks the layout stale and tells the container. The invalidate methods only set a flag and
 * enter the component in the shared LayoutQueue.
 */
#include "platform/display/Component.h"

#include "platform/display/LayoutQueue.h"
#include "platform/values/EventLoopEntry.h"

namespace display {

Component::Component()
{
    LayoutQueue::instance().add(*this);
    connect(this, &DisplayObject::addedToStage, this, [this] {
        if (!m_isCreated)
            LayoutQueue::instance().add(*this);
    });
}

double Component::width() const
{
    return m_size.width() * std::abs(scaleX());
}

double Component::height() const
{
    return m_size.height() * std::abs(scaleY());
}

static double unscaled(double length, double scale)
{
    // A scale of 0 cannot be divided by, so the length stands as given; 100 at a scale of -2 gives
    // 50.
    return std::max(0.0, scale == 0 ? length : length / std::abs(scale));
}

void Component::setWidth(double width)
{
    m_explicitWidth = unscaled(width, scaleX());
    // measureAtWidth() prefers the width a layout gave, which would hide the one set here.
    m_givenWidth.reset();
    setBox({*m_explicitWidth, m_size.height()});
    invalidateSize();
}

void Component::setHeight(double height)
{
    m_explicitHeight = unscaled(height, scaleY());
    setBox({m_size.width(), *m_explicitHeight});
    invalidateSize();
}

QSizeF Component::preferredSize() const
{
    return {m_explicitWidth.value_or(m_measured.width()) * std::abs(scaleX()),
            m_explicitHeight.value_or(m_measured.height()) * std::abs(scaleY())};
}

void Component::takeSize(QSizeF size)
{
    m_sizedBy = container();
    setBox({unscaled(size.width(), scaleX()), unscaled(size.height(), scaleY())});
}

void Component::setBox(QSizeF size)
{
    if (size == m_size)
        return;
    m_size = size;
    invalidateLayout();
    boundsChanged();
    emit resized();
}

void Component::invalidateProperties()
{
    m_propertiesStale = true;
    LayoutQueue::instance().add(*this);
}

void Component::invalidateSize()
{
    m_sizeStale = true;
    LayoutQueue::instance().add(*this);
}

void Component::invalidateLayout()
{
    m_layoutStale = true;
    LayoutQueue::instance().add(*this);
}

void Component::validateNow()
{
    LayoutQueue::instance().validate(this);
}

void Component::childrenChanged()
{
    // arrange() resizes children, which report back here; without the flag, arranging would count
    // as new content.
    if (!m_isArranging)
        contentChanged();
}

QSizeF Component::measureAtWidth()
{
    const auto width = m_givenWidth ? m_givenWidth : m_explicitWidth;
    const auto height = width ? heightFor(*width) : std::nullopt;
    if (height && m_explicitWidth)
        return {*m_explicitWidth, *height};
    const QSizeF natural = measure();
    return {natural.width(), height.value_or(natural.height())};
}

void Component::arrangeInBox()
{
    // arrange() may end in the deletion of this component, so no member is touched before the
    // check.
    const QPointer<Component> self(this);
    m_isArranging = true;
    values::fromEventLoop([this] { arrange(m_size); });
    if (!self)
        return;
    m_isArranging = false;
    // Text measured 20 high that needs 40 at the width it got is measured again, now at that
    // width.
    if (const auto height = heightFor(m_size.width()); height && *height != m_measured.height()) {
        m_givenWidth = m_size.width();
        invalidateSize();
    }
}

bool Component::drawingContains(QPointF point) const
{
    return (m_touchBox && contentBounds().contains(point)) || DisplayObject::drawingContains(point);
}

const PropertyTable& Component::baseProperties()
{
    return DisplayObject::baseProperties();
}

} // namespace display
