#pragma once

#include "platform/display/Component.h"

namespace display {

// Collects the components that became stale and brings them up to date in three passes, once per turn of the
// event loop.
class LayoutQueue : public QObject
{
    Q_OBJECT

public:
    static LayoutQueue& instance();

    void add(Component& component);
    // Works off everything, or only what lies in one component.
    void validate(Component* root = nullptr);

private:
    using Components = QList<QPointer<Component>>;
    enum class Order { OuterFirst, InnerFirst };

    Components waitingIn(const Component* root, Order order, bool Component::*stale) const;
    bool updateProperties(const Component* root);
    bool updateSizes(const Component* root);
    bool updateLayouts(const Component* root);
    void announceCreated(const Component* root);
    static void measure(Component& component);

    Components m_waiting;
    bool m_isScheduled = false;
};

} // namespace display
