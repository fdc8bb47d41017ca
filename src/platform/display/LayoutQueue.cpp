/*
 * Collects components whose properties, size or layout are stale and brings them up to date
 * together in a later run of the event loop. validate() repeats rounds until none of the three
 * steps finds work or the limit is reached, then takes the components out of the queue and
 * announces the new ones. Given a root, it deals with that component and what lies in it, and the
 * others keep waiting.
 */
#include "platform/display/LayoutQueue.h"

#include "platform/display/Stage.h"
#include "platform/values/EventLoopEntry.h"

namespace display {

LayoutQueue& LayoutQueue::instance()
{
    static LayoutQueue queue;
    return queue;
}

void LayoutQueue::add(Component& component)
{
    if (!component.m_isWaiting)
        m_waiting.append(&component);
    component.m_isWaiting = true;
    if (std::exchange(m_isScheduled, true))
        return;
    QMetaObject::invokeMethod(
        this,
        [this] {
            // Cleared before the run, so that a component added during it schedules another.
            m_isScheduled = false;
            values::fromEventLoop([this] { validate(); });
        },
        Qt::QueuedConnection);
}

void LayoutQueue::validate(Component* root)
{
    // Components that make each other stale for ever are a mistake, but not one that may freeze a page.
    constexpr int mostRounds = 100;
    const QPointer<Component> guard(root);
    for (int round = 0; round < mostRounds; ++round) {
        // The first step that finds work ends the round: sizes are measured only once no
        // properties are stale, and layouts arranged only once no sizes are. It also keeps a root
        // deleted by one step from reaching the next.
        const bool isDone = !updateProperties(root) && !updateSizes(root) && !updateLayouts(root);
        if (root && !guard)
            return;
        if (isDone)
            break;
        if (round == mostRounds - 1)
            qWarning("A layout does not come to rest");
    }
    announceCreated(root);
}

static int depthOf(const DisplayObject* object)
{
    int depth = 0;
    while ((object = object->container()))
        ++depth;
    return depth;
}

// The stale ones among those in the root.
LayoutQueue::Components LayoutQueue::waitingIn(const Component* root, Order order,
                                               bool Component::*stale) const
{
    std::vector<std::pair<int, Component*>> found;
    for (const auto& component : m_waiting) {
        if (component && component->*stale && (!root || root == component || root->contains(*component)))
            found.emplace_back(order == Order::OuterFirst ? depthOf(component) : -depthOf(component),
                               component);
    }
    // Inner first sorts by negative depth, so depth 3 as -3 comes before depth 1 as -1; equal
    // depths keep the order in which they were added.
    std::ranges::stable_sort(found, {}, &std::pair<int, Component*>::first);
    Components components;
    for (const auto& [depth, component] : found)
        components.append(component);
    return components;
}

bool LayoutQueue::updateProperties(const Component* root)
{
    const Components components = waitingIn(root, Order::OuterFirst, &Component::m_propertiesStale);
    for (const auto& component : components) {
        // The flag falls before the call, so a component that becomes stale again meanwhile gets
        // another round.
        if (component && std::exchange(component->m_propertiesStale, false))
            component->updateProperties();
    }
    return !components.isEmpty();
}

bool LayoutQueue::updateSizes(const Component* root)
{
    // Inner first, since a group measures itself by the preferred sizes of its children.
    const Components components = waitingIn(root, Order::InnerFirst, &Component::m_sizeStale);
    for (const auto& component : components) {
        if (component && std::exchange(component->m_sizeStale, false))
            measure(*component);
    }
    return !components.isEmpty();
}

void LayoutQueue::measure(Component& component)
{
    const QSizeF before = component.preferredSize();
    component.m_measured = component.measureAtWidth();
    // A component sized by its current container keeps its box here; one that has moved to another
    // container goes back to its explicit or measured size.
    const bool isSizedByLayout = component.m_sizedBy && component.m_sizedBy == component.container();
    if (!isSizedByLayout) {
        component.setBox({component.m_explicitWidth.value_or(component.m_measured.width()),
                          component.m_explicitHeight.value_or(component.m_measured.height())});
    }
    if (component.preferredSize() != before)
        component.boundsChanged();
    component.m_layoutStale = true;
}

bool LayoutQueue::updateLayouts(const Component* root)
{
    // Outer first, since arranging a container may give its children new sizes.
    const Components components = waitingIn(root, Order::OuterFirst, &Component::m_layoutStale);
    for (const auto& component : components) {
        if (component && std::exchange(component->m_layoutStale, false))
            component->arrangeInBox();
    }
    return !components.isEmpty();
}

void LayoutQueue::announceCreated(const Component* root)
{
    const auto isDone = [&](const QPointer<Component>& component) {
        return !component || !root || root == component || root->contains(*component);
    };
    std::vector<std::pair<int, QPointer<Component>>> created;
    for (const auto& component : m_waiting) {
        if (!component || !isDone(component))
            continue;
        component->m_isWaiting = false;
        // A component that isn't on a stage leaves the queue without being announced.
        if (!component->m_isCreated && component->stage())
            created.emplace_back(-depthOf(component), component);
    }
    // The queue is cleared before any handler of created() runs, since a handler may add
    // components again.
    m_waiting.removeIf(isDone);
    std::ranges::stable_sort(created, {}, &std::pair<int, QPointer<Component>>::first);
    for (const auto& [depth, component] : created) {
        if (component && !std::exchange(component->m_isCreated, true))
            values::fromEventLoop([&] { emit component->created(); });
    }
}

} // namespace display
